// A view's state through an INI file.
#include "library/data/controller/summaries/data_summary.h"
#include "library/editors/description/edit_properties.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/filter/recent_filters.h"
#include "platform/objects/class_info.h"
#include "platform/objects/string_list.h"
#include "platform/system/settings_store.h"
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
    EXPECT_EQ(qty->Summary().FooterKind(), TqvSummaryKind::Sum) << "what the store doesn't have is left alone";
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

TEST_F(StoredState, ARefusedValueLeavesTheViewAsItWas) {
    const QString plain = Stored();
    Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Between, Variant::Array{1}, u"1"_s);
    const QString unsuitable = view->GetStoredPropertyValue(u"Filter"_s).ToString();
    Arrange();
    const QString arranged = Stored();
    const QImage picture = Picture();
    const QString filter = view->GetStoredPropertyValue(u"Filter"_s).ToString();
    const QString more = u"[People\\Extra]\nStoredClass=TqvGridColumn\n"_s;
    view->OnInitStoredObject = [](auto&&...) {};

    const std::pair<QString, const char*> cases[] = {
        {more + u"SortOrder=7\n"_s, "\"7\" is not a valid stored value of SortOrder"},
        {more + u"AlignmentHorz=-1\n"_s, "AlignmentHorz"},
        {more + u"Width=wide\n"_s, "Width"},
        {u"[People\\FooterSummaryItem0]\nFormat=0\nKind=skAll\n"_s, "Kind"},
        {u"[People\\1st]\nStoredClass=TqvGridColumn\n"_s, "component name"},
        {u"[People]\nGroupFooters=3\n"_s, "GroupFooters"},
        {u"[People]\nFilterActive=maybe\n"_s, "FilterActive"},
        {u"[People]\nFilterActive=False\nFilter=%1\n"_s.arg(filter.left(filter.size() / 2)), "Filter is damaged"},
        {u"[People]\nFilterActive=True\nFilter=%1\n"_s.arg(unsuitable), "needs two values"},
        {u"[People]\nFilterMRUItem0=Hex:\n"_s, "FilterMRUItem is damaged"},
    };
    for (const auto& [fault, message] : cases) {
        // Of two values with one key the first counts.
        EXPECT_THAT(ErrorOfRestoring(fault.startsWith(u"[People]") ? fault + plain : plain + fault),
                    HasSubstr(message));
        EXPECT_FALSE(view->IsUpdateLocked() || grid->IsChangeLocked());
        EXPECT_EQ(Stored().toStdString(), arranged.toStdString()) << message;
        EXPECT_EQ(Picture(), picture) << message;
    }
}

TEST_F(StoredState, StoringReplacesOnlyItsOwnKeys) {
    Arrange();
    TIniStore store(path);
    view->StoreTo(store, u"Left"_s);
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
