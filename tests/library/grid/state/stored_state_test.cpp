// A view's state through an INI file.
#include "library/data/controller/summaries/data_summary.h"
#include "library/editors/description/edit_properties.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/filter/recent_filters.h"
#include "library/grid/options/preview.h"
#include "platform/base/library_texts.h"
#include "platform/objects/class_info.h"
#include "platform/objects/string_list.h"
#include "platform/system/settings_store.h"
#include "platform/values/dates.h"
#include "tests/library/grid/sample_grid.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

using testing::HasSubstr;

class StoredState : public SampleGrid {
protected:
    StoredState() { GiveNames(); }

    void GiveNames() {
        view->SetName(u"People"_s);
        for (TqvGridColumn* const column : {name, city, qty})
            column->SetName(column->Caption());
    }
    void MakeFreshSample() {
        Release(grid);
        MakeSample();
    }

    void FilterBy(TqvFilterOperatorKind kind, int value) {
        Data().Filter().ClearConditions();
        Data().Filter().AddCondition(nullptr, qty, kind, value, QString::number(value));
        Data().Filter().SetActive(true);
    }

    void Arrange() {
        qty->SetIndex(0);
        name->SetWidth(77);
        qty->SetSortOrder(TqvDataSortOrder::Descending);
        city->ChangeGroupIndex(0);
        view->OptionsView().SetGroupFooters(TqvGridGroupFootersMode::AlwaysVisible);
        view->OptionsView().SetFooter(true);
        qty->Summary().SetFooterKind(TqvSummaryKind::Sum);
        qty->Summary().SetFooterFormat(u"000"_s);
        for (const int least : {20, 6}) {
            FilterBy(TqvFilterOperatorKind::Greater, least);
            view->Filtering().MRUItems().AddItem(Data().Filter());
        }
        FilterBy(TqvFilterOperatorKind::Greater, 2);
    }

    // Which groups are open, and where the focus is, are no part of the state.
    QImage Picture() {
        view->ViewData().ExpandAll(Recurse::Yes);
        Controller().SetFocusedRowIndex(0);
        Controller().FocusFirstCell();
        return Site().Picture();
    }

    QString Stored() {
        QFile file(path);
        file.remove();
        TIniStore store(path);
        view->StoreTo(store);
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    }
    void Restore(const QString& text) {
        if (QFile file(path); file.open(QIODevice::WriteOnly))
            file.write(text.toUtf8());
        TIniStore store(path);
        view->RestoreFrom(store);
    }
    std::string ErrorOfRestoring(const QString& text) {
        Guarded([&] { Restore(text); });
        return errors.size() == 1 ? std::exchange(errors, {}).front() : "not one error";
    }

    std::string Order() const {
        QStringList names;
        for (const TqvCustomGridTableItem* const item : view->Items())
            names << item->Name();
        return names.join(u' ').toStdString();
    }
    static std::string KeysOf(IqvGridStoredObject& object) {
        TStringList keys;
        object.GetStoredProperties(keys);
        return keys.Lines().join(u' ').toStdString();
    }

    const QTemporaryDir folder;
    const QString path = folder.filePath(u"state.ini"_s);
};

TEST_F(StoredState, ObjectsListTheirKeys) {
    Arrange();
    EXPECT_EQ(KeysOf(*view),
              "Footer GroupByBox GroupFooters NewItemRow FilterActive Filter FilterMRUItem1 FilterMRUItem0 Version");
    EXPECT_EQ(KeysOf(*qty),
              "GroupIndex Width AlignmentHorz Index Visible SortOrder SortIndex WasVisibleBeforeGrouping");
    view->Filtering().SetMRUItemsList(false);
    EXPECT_EQ(KeysOf(*view), "Footer GroupByBox GroupFooters NewItemRow FilterActive Filter Version");

    const QString with_all = Stored();
    view->StorageOptions = {};
    EXPECT_EQ(KeysOf(*view), "Footer GroupByBox GroupFooters NewItemRow Version");
    EXPECT_FALSE(Stored().contains(u"Summary"));

    MakeFreshSample();
    GiveNames();
    view->StorageOptions = {};
    Restore(with_all);
    EXPECT_EQ(Order(), "Qty Name City");
    EXPECT_TRUE(Data().Filter().IsBlank());
    EXPECT_EQ(Data().Summary().FooterSummaryItems().Count(), 0);
}

TEST_F(StoredState, ComesBackToTheSamePictureAndTheSameFile) {
    for (const bool by_ids : {false, true}) {
        const auto make_sample = [&] {
            MakeFreshSample();
            if (by_ids)
                view->StoringName = u"Table"_s;
            else
                GiveNames();
        };
        make_sample();
        Arrange();
        const QImage picture = Picture();
        const QString text = Stored();
        EXPECT_TRUE(text.contains(by_ids ? u"[Table\\2]" : u"[People\\Qty]")) << text.toStdString();

        make_sample();
        Restore(text);
        EXPECT_EQ(Picture(), picture);
        EXPECT_EQ(Rows(), "[Wuhan] Bo Li [Xian] An [Yulin] Di");
        ASSERT_EQ(view->Filtering().MRUItems().Count(), 2);
        EXPECT_EQ(view->Filtering().MRUItems().Get(0).Caption(), "(Qty > 6)");
        EXPECT_EQ(view->RestoredVersion(), 1);
        EXPECT_EQ(Stored().toStdString(), text.toStdString());
    }
}

TEST_F(StoredState, ReplacesAnotherArrangement) {
    const QString plain = Stored();
    Arrange();
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    name->SetSortIndex(0);
    const QString arranged = Stored();

    Restore(plain);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(Order(), "Name City Qty");
    EXPECT_EQ(qty->Summary().FooterKind(), TqvSummaryKind::None);
    Restore(arranged);
    EXPECT_EQ(Stored().toStdString(), arranged.toStdString());
}

TEST_F(StoredState, CreatesTheColumnsThatAreMissingForAHandler) {
    qty->SetIndex(0);
    qty->Summary().SetFooterKind(TqvSummaryKind::Count);
    const QString by_names = Stored();
    view->StoringName = u"Table"_s;
    const QString by_ids = Stored();
    view->ClearItems();
    Restore(by_ids);
    EXPECT_EQ(view->ColumnCount(), 0) << "nobody would give them a caption";
    view->OnInitStoredObject = [&](auto&, TPersistent& object) { log.push_back(object.Class().Name().toStdString()); };

    view->ClearItems();
    Restore(by_ids);
    EXPECT_EQ(view->Column(0).ID(), 2);
    EXPECT_EQ(view->Column(0).Name(), "");
    EXPECT_EQ(view->Column(0).Summary().FooterKind(), TqvSummaryKind::Count);
    EXPECT_EQ(view->CreateColumn().ID(), 3);

    view->ClearItems();
    view->StoringName.clear();
    log.clear();
    Restore(by_names);
    EXPECT_EQ(Order(), "Qty Name City");
    EXPECT_EQ(view->Column(0).Width(), 64);
    EXPECT_EQ(view->Column(2).Width(), 100);
    EXPECT_EQ(std::ranges::count(log, "TqvGridColumn"), 3);
}

TEST_F(StoredState, ThatOfAPatternReachesItsDetails) {
    auto& pattern = grid->CreateView<TqvGridTableView>();
    pattern.StoringName = u"Orders"_s;
    pattern.CreateColumn();
    view->Level()->Add().SetGridView(&pattern);
    auto* const detail = dynamic_cast<TqvGridTableView*>(view->ViewData().GetRecordDetailView(*pattern.Level()));
    ASSERT_TRUE(detail);

    TIniStore store(path);
    pattern.StoreTo(store);
    detail->Column(0).SetWidth(140);
    detail->Column(0).SetSortOrder(TqvDataSortOrder::Descending);
    pattern.RestoreFrom(store);
    EXPECT_EQ(detail->Column(0).Width(), 64);
    EXPECT_EQ(detail->Column(0).SortOrder(), TqvDataSortOrder::None);
}

TEST_F(StoredState, KeepsSummaryGroups) {
    Restore(u"[People\\SummaryGroup7]\n[People\\SummaryGroup7_Item0]\n[People\\SummaryGroupX]\n"
            "[People\\SummaryGroup0_Item0]\nColumn=Qty\nKind=skMax\n[People\\SummaryGroup0_Link0]\nColumn=City\n"_s);
    const QString text = Stored();
    Data().Summary().SummaryGroups().Clear();
    Restore(text);

    ASSERT_EQ(Data().Summary().SummaryGroups().Count(), 1);
    TqvDataSummaryGroup& group = Data().Summary().SummaryGroups()[0];
    ASSERT_EQ(std::pair(group.SummaryItems().Count(), group.Links().Count()), std::pair(1, 1));
    EXPECT_EQ(group.SummaryItems()[0].Kind(), TqvSummaryKind::Max);
    EXPECT_EQ(group.SummaryItems()[0].LinkedItem(), qty);
    EXPECT_EQ(group.Links()[0].LinkedItem(), city);
}

TEST_F(StoredState, OrdersColumnsByTheNumbersTheyAskFor) {
    const std::pair<const char*, const char*> cases[] = {
        {"2 0 1", "City Qty Name"}, {"2000000000 - -", "City Qty Name"}, {"-3 -5 99999999999", "City Name Qty"},
        {"1 1 0", "Qty Name City"}, {"- - 1", "Name Qty City"},
    };
    const QString plain = Stored();
    for (const auto& [indexes, order] : cases) {
        Restore(plain);
        QString text;
        for (int column = 0; const QString& index : QString::fromLatin1(indexes).split(u' '))
            if (const QString key = view->Column(column++).Name(); index != u"-")
                text += u"[People\\%1]\nIndex=%2\n"_s.arg(key, index);
        Restore(text);
        EXPECT_EQ(Order(), order) << indexes;
    }
}

TEST_F(StoredState, TakesOldAndSingleValues) {
    Restore(u"[People]\nGroupFooters=True\n[People\\City]\nAlignmentHorz=1\n[People\\Name]\nAlignmentHorz=0\n"_s);
    EXPECT_EQ(view->OptionsView().GroupFooters(), TqvGridGroupFootersMode::VisibleWhenExpanded);
    EXPECT_EQ(city->GetPropertiesForDisplay()->Alignment().Horz(), Alignment::Right);
    EXPECT_EQ(name->GetPropertiesForDisplay()->Alignment().Horz(), Alignment::Left) << "they shared an editor";
    EXPECT_FALSE(name->Properties());

    const QString before = Stored();
    Restore(u"[Others]\nFooter=True\n"_s);
    TIniStore missing(folder.filePath(u"missing.ini"_s));
    view->RestoreFrom(missing);
    EXPECT_EQ(Stored(), before);
}

// A slip in the file, or a value that the next version of the program has no use for.
TEST_F(StoredState, WhatCannotBeTakenIsNamedAndTheRestComesBack) {
    const QString plain = Stored();
    const auto filter_by = [&](TqvGridColumn& column, TqvFilterOperatorKind kind, const Variant& value) {
        Data().Filter().ClearConditions();
        Data().Filter().AddCondition(nullptr, &column, kind, value, u"x"_s);
        return u"[People]\nFilterActive=True\nFilter=%1\n"_s.arg(view->GetStoredPropertyValue(u"Filter"_s).ToString());
    };
    using enum TqvFilterOperatorKind;
    const QString more = u"[People\\Extra]\nStoredClass=TqvGridColumn\n"_s, filter = filter_by(*qty, Greater, 2);
    const std::pair<QString, const char*> cases[] = {
        {u"[People\\Name]\nSortOrder=7\n"_s, "[People\\Name] SortOrder: \"7\" is not a valid stored value"},
        {u"[People\\Name]\nAlignmentHorz=-1\n"_s, "AlignmentHorz"},
        {u"[People\\Name]\nWidth=wide\n"_s, "Width"},
        {more + u"Width=wide\n"_s, "[People\\Extra] Width"},
        {u"[People\\FooterSummaryItem0]\nColumn=Qty\nKind=skAll\n"_s, "Kind"},
        {u"[People\\1st]\nStoredClass=TqvGridColumn\n"_s, "[People\\1st]: "},
        {u"[People]\nGroupFooters=3\n"_s, "GroupFooters"},
        {u"[People]\nFilterActive=maybe\n"_s, "FilterActive"},
        {filter.left(filter.size() / 2) + u'\n', "Filter is damaged"},
        {u"[People]\nFilterMRUItem0=Hex:\n"_s, "FilterMRUItem is damaged"},
        {filter_by(*qty, Between, Variant::Array{1}), "doesn't suit the values of \"Qty\""},
        {filter_by(*qty, Less, u"many"_s), "doesn't suit"},
        {filter_by(*city, ThisYear, Variant::Null()), "(City is this year) doesn't suit the values of \"City\""},
    };
    for (const auto& [fault, message] : cases) {
        MakeFreshSample();
        GiveNames();
        view->OnInitStoredObject = [](auto&&...) {};
        Arrange();
        // Of two values with one key the first counts.
        const std::string error = ErrorOfRestoring(fault + plain);
        EXPECT_THAT(error, HasSubstr(message));
        EXPECT_THAT(error, HasSubstr(path.toStdString()));
        EXPECT_EQ(Order().substr(0, 13), "Name City Qty") << message;
        EXPECT_EQ(qty->SortOrder(), TqvDataSortOrder::None) << message;
        EXPECT_FALSE(view->IsUpdateLocked() || grid->IsChangeLocked());
        EXPECT_FALSE(Picture().isNull());
    }
}

TEST_F(StoredState, AFilterSaysDatesAndFractionsAsTheyAreWrittenHere) {
    const AtScopeEnd own_locale([] { SetLocaleForTests({}); });
    SetLocaleForTests(u"en_US"_s);
    const auto say = [this] {
        return Data().Filter().GetFilterCaption().toStdString() + " " +
               view->Filtering().MRUItems().Get(0).Caption().toStdString();
    };
    const auto add_columns = [this] {
        for (const auto& [caption, type] :
             {std::pair{u"Free"_s, &TqvDateTimeValueType}, {u"Area"_s, &TqvFloatValueType}}) {
            TqvGridColumn& column = view->CreateColumn();
            column.SetName(caption);
            column.SetCaption(caption);
            column.DataBinding().SetValueTypeClass(type);
        }
    };
    add_columns();
    const DateValue may{EncodeDate(2026, 5, 6)}, june{EncodeDate(2026, 6, 5)};
    TqvDataFilterCriteria& filter = Data().Filter();
    filter.AddCondition(nullptr, &view->Column(3), TqvFilterOperatorKind::Between, Variant::Array{may, june},
                        u"5/6/2026;6/5/2026"_s);
    filter.AddCondition(nullptr, &view->Column(4), TqvFilterOperatorKind::Greater, 80.5, u"80.5"_s);
    filter.AddCondition(nullptr, &view->Column(4), TqvFilterOperatorKind::Less, 100.0, u"a lot"_s);
    view->Filtering().AddFilterToMRUItems();
    const std::string american = "(Free between 5/6/2026 and 6/5/2026) and (Area > 80.5) and (Area < a lot)";
    ASSERT_EQ(say(), american + ' ' + american);
    const QString stored = Stored();

    SetLocaleForTests(u"de_DE"_s);
    const std::string german = "(Free between 06.05.2026 and 05.06.2026) and (Area > 80,5) and (Area < a lot)";
    EXPECT_EQ(say(), german + ' ' + german) << "the country has changed while it shows";
    MakeFreshSample();
    GiveNames();
    add_columns();
    Restore(stored);
    EXPECT_EQ(say(), german + ' ' + german);
}

TEST_F(StoredState, AFilterKeepsTheNamesThatTheProgramHasForValues) {
    const auto add_day = [this] {
        TqvGridColumn& day = view->CreateColumn();
        day.SetName(u"Bought"_s);
        day.SetCaption(u"Bought"_s);
        day.DataBinding().SetValueTypeClass(&TqvDateTimeValueType);
        day.OnGetFilterDisplayText = [](auto&, const Variant&, QString& text) { text = u"Easter"_s; };
    };
    add_day();
    const DateValue easter{EncodeDate(2024, 3, 31)};
    Data().Filter().AddCondition(nullptr, &view->Column(3), TqvFilterOperatorKind::Equal, easter, u"3/31/2024"_s);
    LibraryTextsChanged().Tell();
    EXPECT_EQ(Data().Filter().GetFilterCaption(), u"(Bought = Easter)");
    const QString stored = Stored().replace(u"Easter"_s, u"Ostern"_s);
    MakeFreshSample();
    GiveNames();
    add_day();
    Restore(stored);
    EXPECT_EQ(Data().Filter().GetFilterCaption(), u"(Bought = Easter)");
}

// Texts may be dates, so it shows only at the records that one of them isn't.
TEST_F(StoredState, AFilterThatFailsAtTheRecordsIsSwitchedOff) {
    city->SetPropertiesClass(&TqvDateEditProperties::Info());
    Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::ThisYear, Variant::Null(), {});
    const QString filter = view->GetStoredPropertyValue(u"Filter"_s).ToString();
    Data().Filter().ClearConditions();
    EXPECT_THAT(ErrorOfRestoring(u"[People]\nFilterActive=True\nFilter=%1\n[People\\Qty]\nWidth=99\n"_s.arg(filter)),
                HasSubstr("can't be converted to Date"));
    EXPECT_EQ(qty->Width(), 99);
    EXPECT_FALSE(Data().Filter().Active());
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
}

// What a person has arranged, the next version of the program has as well, beside what is new in it.
TEST_F(StoredState, TheNextVersionMayHaveOtherColumnsAndSums) {
    const auto sums = [&] {
        std::string text;
        for (TqvCustomGridTableItem* const item : view->Items())
            if (const auto& column = dynamic_cast<TqvGridColumn&>(*item);
                column.Summary().FooterKind() != TqvSummaryKind::None)
                text += column.Name().toStdString() + std::to_string(int(column.Summary().FooterKind())) + ' ';
        return text;
    };
    const auto sum = [](TqvGridColumn& column, TqvSummaryKind kind) { column.Summary().SetFooterKind(kind); };
    for (const bool had_names : {true, false}) {  // once the columns were stored by their IDs
        MakeFreshSample();
        GiveNames();
        view->StoringName = had_names ? u""_s : u"People"_s;
        sum(*qty, TqvSummaryKind::Max);
        sum(*city, TqvSummaryKind::Count);
        qty->SetWidth(99);
        const QString stored = Stored();

        MakeFreshSample();
        GiveNames();
        Release(city);
        auto& added = view->CreateColumn();
        added.SetName(u"Added"_s);
        added.SetIndex(1);
        sum(added, TqvSummaryKind::Min);
        sum(*qty, TqvSummaryKind::Max);
        Restore(stored);
        EXPECT_EQ(view->ColumnCount(), 3) << "nobody could give City its caption";
        EXPECT_EQ(qty->Width(), 99);
        EXPECT_EQ(Data().Summary().FooterSummaryItems().Count(), 2);
        EXPECT_EQ(sums(),
                  u"Added%1 Qty%2 "_s.arg(int(TqvSummaryKind::Min)).arg(int(TqvSummaryKind::Max)).toStdString());
    }
}

TEST_F(StoredState, ASumThatSomebodyHasTakenAwayStaysAway) {
    const auto start = [&](const QString& summed_up) {
        MakeFreshSample();
        GiveNames();
        for (TqvGridColumn* const column : {name, city, qty})
            if (summed_up.contains(column->Name()))
                column->Summary().SetFooterKind(TqvSummaryKind::Count);
    };
    const auto sums = [&] {
        QStringList names;
        for (const TqvGridColumn* const column : {name, city, qty})
            if (column->Summary().FooterKind() != TqvSummaryKind::None)
                names += column->Name();
        return names.join(u' ').toStdString();
    };
    start(u"City Qty"_s);
    Restore({});  // the first start
    city->Summary().SetFooterKind(TqvSummaryKind::None);
    QString stored = Stored();
    for (int next_start = 0; next_start < 2; ++next_start) {
        start(u"Name City Qty"_s);
        Restore(stored);
        EXPECT_EQ(sums(), "Name Qty") << "that of the name is new in the program";
        stored = Stored();
    }
    start(u"City Qty"_s);
    Restore(stored.replace(u"RemovedSummaries"_s, u"Unknown"_s));
    EXPECT_EQ(sums(), "Name City Qty") << "as a former version has stored it";
}

TEST_F(StoredState, AColumnThatIsThePreviewIsNotHiddenAtTheNextStart) {
    view->Preview().SetColumn(city);
    const QString stored = Stored();
    MakeFreshSample();
    GiveNames();
    Restore(stored);
    EXPECT_TRUE(city->Visible());
}

// A plan with a column for each day drops the first ones each week, and has new ones at the end.
TEST_F(StoredState, NewColumnsStandWhereTheProgramHasPutThem) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"A B C D", "C D E F", "C D E F"},
        {"D A B C", "X A B Y C D", "X D A B Y C"},
        {"B A", "X Y", "X Y"},
    };
    const auto make_columns = [&](const QString& names) {
        MakeFreshSample();
        view->SetName(u"People"_s);
        view->ClearItems();
        for (const QString& name : names.split(u' '))
            view->CreateColumn().SetName(name);
    };
    for (const auto& [arranged, next, expected] : cases) {
        make_columns(QString::fromLatin1(arranged));
        const QString stored = Stored();
        make_columns(QString::fromLatin1(next));
        Restore(stored);
        QStringList names;
        for (const TqvCustomGridTableItem* const item : view->Items())
            names += item->Name();
        EXPECT_EQ(names.join(u' '), QString::fromLatin1(expected)) << arranged;
    }
}

// So another group before it, or one less, doesn't give a column the sums of another one.
TEST_F(StoredState, AGroupOfSummariesIsKnownByItsColumn) {
    const auto add_groups = [&](const QString& columns) {
        MakeFreshSample();
        GiveNames();
        for (const QString& column : columns.split(u' ')) {
            Data().Summary().SummaryGroups().Add();
            TqvDataSummaryGroups& groups = Data().Summary().SummaryGroups();
            TqvDataSummaryGroup& group = groups[groups.Count() - 1];
            group.Links().Add();
            group.Links()[0].SetLinkedItem(view->FindItemByName(column));
            group.SummaryItems().AddItemFor(qty, TqvSummaryPosition::Group,
                                            column == u"City" ? TqvSummaryKind::Min : TqvSummaryKind::Max);
        }
    };
    for (const auto& [former, next] :
         {std::pair{u"City"_s, u"Name City"_s}, {u"Name City"_s, u"City"_s}, {u"Name City"_s, u"City Name"_s}}) {
        add_groups(former);
        const QString stored = Stored();
        add_groups(next);
        Restore(stored);
        TqvDataSummaryGroups& groups = Data().Summary().SummaryGroups();
        ASSERT_EQ(groups.Count(), 2);
        for (int index = 0; index < 2; ++index) {
            ASSERT_EQ(std::pair(groups[index].Links().Count(), groups[index].SummaryItems().Count()), std::pair(1, 1));
            EXPECT_EQ(groups[index].SummaryItems()[0].Kind(),
                      groups[index].Links()[0].LinkedItem() == city ? TqvSummaryKind::Min : TqvSummaryKind::Max);
        }
    }
}

TEST_F(StoredState, StoringReplacesOnlyItsOwnKeys) {
    Arrange();
    TIniStore store(path);
    store.OpenKey(u"Window"_s);
    view->StoreTo(store, u"Left"_s);
    view->RestoreFrom(store, u"Left"_s);
    store.Write(u"Width"_s, 1200);  // the program's, and no column's
    view->StoreTo(store, u"Right"_s);
    Data().Summary().FooterSummaryItems().Clear();
    view->StoreTo(store, u"Left"_s);

    name->SetName({});
    EXPECT_THROW(view->StoreTo(store, u"Left"_s), EInvalidOperation);
    TIniStore saved(path);
    saved.OpenKey(u"Left\\People"_s);
    EXPECT_EQ(saved.SubKeys().join(u' '), "Qty Name City");
    saved.OpenKey(u"Right\\People"_s);
    EXPECT_EQ(saved.SubKeys().join(u' '), "Qty Name City FooterSummaryItem0");
    saved.OpenKey(u"Window"_s);
    EXPECT_EQ(saved.Read(u"Width"_s).ToInt(), 1200);
}

TEST_F(StoredState, HandlersAddKeys) {
    const auto list = [](auto&, TStrings& names) { names.Add(u"Note"_s); };
    const auto answer = [](auto& sender, const QString& key, Variant& value) {
        if (key == u"Note")
            value = u"of "_s + sender.Name();
    };
    const auto take = [&](auto&, const QString& key, const Variant& value) {
        log.push_back((key + u'=' + value.ToString()).toStdString());
    };
    view->OnGetStoredProperties = list, view->OnGetStoredPropertyValue = answer, view->OnSetStoredPropertyValue = take;
    city->OnGetStoredProperties = list, city->OnGetStoredPropertyValue = answer, city->OnSetStoredPropertyValue = take;
    Restore(Stored());
    EXPECT_THAT(log, testing::ElementsAre("Version=1", "Note=of People", "Note=of City"));
}

TEST_F(StoredState, HandlersMayThrowOrReleaseAnything) {
    Arrange();
    const QString text = Stored().replace(u"[People\\Name]"_s, u"[People\\Name]\nNote=1"_s) +
                         u"[People\\Extra]\nStoredClass=TqvGridColumn\n"_s;
    const std::function<void()> misdeeds[] = {
        [] { throw EAbort(); }, [&] { Release(name); }, [&] { Release(view); },
        [&] { Release(grid); }, [&] { Restore(text); },
    };
    for (const auto& misdeed : misdeeds)
        for (int event = 0; event < 6; ++event) {
            MakeFreshSample();
            GiveNames();
            const WeakLink<TqvGridControl> its_grid(grid);
            bool has_fired = false;
            const auto misbehave = [&](auto&&...) {
                if (!std::exchange(has_fired, true))
                    misdeed();
            };
            const auto arm = [&](auto&... handlers) {
                int number = 0;
                ((number++ == event ? void(handlers = misbehave) : void()), ...);
            };
            arm(view->OnGetStoredProperties, view->OnGetStoredPropertyValue, view->OnSetStoredPropertyValue,
                view->OnInitStoredObject, name->OnGetStoredProperties, name->OnSetStoredPropertyValue);
            Guarded([&] { Restore(text); });
            Settle();
            errors.clear();
            EXPECT_TRUE(has_fired) << event;
            EXPECT_FALSE(its_grid && grid->IsChangeLocked()) << event;
            grid = its_grid.Get();
        }
}

}  // namespace
}  // namespace kwv
