// The next version of a program meets what the present one has stored, and the other way round: the arrangement of its
// table, its records with their details, and a filter in a file of its own. All is stored as the examples do it.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/groups/radio_group.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/filtercontrol/filter_control.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/stored_records.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/base/replace_file.h"
#include "platform/objects/object_text.h"
#include "platform/system/settings_store.h"
#include "platform/values/dates.h"
#include "tests/platform/windows/witness.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

struct MadeColumn {
    const char* Name;
    const TqvValueType& Type;
    std::function<void(TqvGridColumn&)> UseEditor = [](auto&) {};
};
using Version = std::vector<MadeColumn>;

void AddColumns(TqvGridTableView& view, const Version& version) {
    for (const auto& [name, type, use_editor] : version) {
        TqvGridColumn& column = view.CreateColumn();
        column.SetName(QString::fromLatin1(name));
        column.SetCaption(column.Name());
        column.DataBinding().SetValueTypeClass(&type);
        use_editor(column);
    }
}

template <class Properties>
void Use(TqvGridColumn& column) {
    column.UseProperties<Properties>();
}

class Program {
public:
    Program(const QString& folder, const Version& orders, const Version& parts) : folder_(folder) {
        grid_.SetParent(form_.get());
        builder_.SetParent(form_.get());
        orders_.SetName(u"Orders"_s);
        parts_.SetName(u"Parts"_s);
        grid_.Levels().Add().SetGridView(&orders_);
        grid_.Levels().Item(0).Add().SetGridView(&parts_);
        AddColumns(orders_, orders);
        AddColumns(parts_, parts);
    }

    void EnterAndArrange() {
        for (const auto& [city, quantity] : {std::pair{u"Wuhan"_s, 5}, {u"Xian"_s, 7}}) {
            const int record = Data().AppendNewRecord();
            Data().SetValue(record, Column(u"City"_s).Index(), city);
            Data().SetValue(record, Column(u"Ordered"_s).Index(), DateValue{Today()});
            Data().SetValue(record, Column(u"Qty"_s).Index(), quantity);
        }
        TqvCustomDataController& parts = PartsOf(1).DataController();
        parts.AppendNewRecord();
        parts.SetValue(0, 0, u"Fuse"_s);

        Column(u"Qty"_s).SetIndex(0);
        Column(u"Qty"_s).SetWidth(99);
        Column(u"Qty"_s).SetSortOrder(TqvDataSortOrder::Descending);
        Column(u"Qty"_s).Summary().SetFooterKind(TqvSummaryKind::Sum);
        TqvDataFilterCriteria& filter = Data().Filter();
        filter.AddCondition(nullptr, &Column(u"Ordered"_s), TqvFilterOperatorKind::ThisYear, Variant::Null(), {});
        filter.SetActive(true);
        builder_.SetLinkComponent(&orders_);
        builder_.SaveToFile(folder_ + u"/this_year.flt"_s);
    }

    void Save() {
        TIniStore store(folder_ + u"/orders.ini"_s);
        orders_.StoreTo(store);
        TMemoryStream stream;
        WriteRecords(stream, orders_);
        WriteRecords(stream, PartsOf(1));
        ASSERT_FALSE(ReplaceFile(folder_ + u"/orders"_s, stream.Bytes()));
    }

    // Answers what couldn't be taken.
    std::string Load() {
        QStringList left_out;
        TFileStream stream(folder_ + u"/orders"_s, TFileStream::Mode::Read);
        left_out += ReadRecords(stream, orders_);
        left_out += ReadRecords(stream, PartsOf(1));
        TIniStore store(folder_ + u"/orders.ini"_s);
        if (!Guarded([&] { orders_.RestoreFrom(store); }))
            left_out += u"filter"_s;
        builder_.SetLinkComponent(&orders_);
        if (!Guarded([&] { builder_.LoadFromFile(folder_ + u"/this_year.flt"_s); }))
            left_out += u"file"_s;
        return left_out.join(u' ').toStdString();
    }

    // The first records in their order, with what belongs to the last one, and the arrangement.
    std::string Shown() {
        QStringList texts;
        for (int row = 0; row < Data().RowCount(); ++row)
            texts += Data().GetDisplayText(Data().GetRowInfo(row).RecordIndex, Column(u"Qty"_s).Index());
        TqvGridTableView& parts = PartsOf(1);
        texts += parts.DataController().GetDisplayText(0, parts.ColumnCount() - 1);
        texts += QString::number(Column(u"Qty"_s).Width());
        for (int column = 0; column < orders_.ColumnCount(); ++column)
            if (orders_.Column(column).Summary().FooterKind() == TqvSummaryKind::Sum)
                texts += u"sum of "_s + orders_.Column(column).Name();
        return texts.join(u' ').toStdString();
    }

    void EnterNote() {
        if (TqvCustomGridTableItem* const note = orders_.FindItemByName(u"Note"_s))
            Data().SetValue(0, note->Index(), u"new"_s);
    }

private:
    TqvGridDataController& Data() { return orders_.DataController(); }
    TqvGridColumn& Column(const QString& name) { return dynamic_cast<TqvGridColumn&>(*orders_.FindItemByName(name)); }
    TqvGridTableView& PartsOf(int record) {
        return dynamic_cast<TqvGridTableView&>(*orders_.Details().View(record, 0));
    }

    const QString folder_;
    const Owned<TForm> form_ = MakeOwned<TForm>();
    TqvGridControl& grid_ = *Create<TqvGridControl>(form_.get());
    TqvFilterControl& builder_ = *Create<TqvFilterControl>(form_.get());
    TqvGridTableView& orders_ = grid_.CreateView<TqvGridTableView>();
    TqvGridTableView& parts_ = grid_.CreateView<TqvGridTableView>();
};

class NextVersion : public WindowTest {
protected:
    const StartUp library = StartLibrary();
    const MadeColumn city{"City", TqvWideStringValueType}, ordered{"Ordered", TqvDateTimeValueType},
        qty{"Qty", TqvIntegerValueType}, note{"Note", TqvWideStringValueType}, part{"Part", TqvWideStringValueType},
        price{"Price", TqvCurrencyValueType};
};

TEST_F(NextVersion, ReadsWhatThePresentOneHasStoredAndBack) {
    const struct {
        const char* Change;
        Version Orders;
        const char *LeftOut, *LeftOutByTheFormer;
    } cases[] = {
        {"none", {city, ordered, qty}, "", ""},
        {"a column more in the middle", {city, note, ordered, qty}, "", "Note"},
        {"one less", {city, qty}, "Ordered filter file", ""},
        {"dates become texts", {city, {"Ordered", TqvWideStringValueType}, qty}, "filter file", ""},
        {"texts become numbers", {{"City", TqvIntegerValueType}, ordered, qty}, "City", ""},
        {"whole numbers become others", {city, ordered, {"Qty", TqvFloatValueType}}, "", ""},
        {"other editors",
         {{"City", TqvWideStringValueType, Use<TqvComboBoxProperties>},
          {"Ordered", TqvDateTimeValueType, Use<TqvMaskEditProperties>},
          {"Qty", TqvIntegerValueType, Use<TqvCalcEditProperties>}},
         "",
         ""},
    };
    for (const auto& [change, orders, left_out, left_out_by_former] : cases) {
        SCOPED_TRACE(change);
        const QTemporaryDir folder;
        const Version present = {city, ordered, qty};
        std::string shown;
        {
            Program program(folder.path(), present, {part});
            program.EnterAndArrange();
            shown = program.Shown();
            program.Save();
        }
        {
            Program next(folder.path(), orders, {price, part});
            EXPECT_EQ(next.Load(), left_out);
            EXPECT_EQ(next.Shown(), shown);
            next.EnterNote();
            next.Save();
        }
        Program former(folder.path(), present, {part});
        EXPECT_EQ(former.Load(), left_out_by_former);
        EXPECT_EQ(former.Shown(), shown);
        errors.clear();
    }
}

// What was typed on a form, and how a person has placed it, goes from one to the other.
TEST_F(NextVersion, ReadsWhatWasChangedOnAFormAndBack) {
    const auto make = [](const char* fields) {
        auto card = MakeOwned<TForm>();
        ReadComponent(u"object Card: TForm %1 end"_s.arg(QLatin1String(fields)), *card);
        return card;
    };
    const auto shown = [](const TForm& card) {
        QStringList texts = {QString::number(card.Width())};
        for (const QString& name : {u"Serial"_s, u"Checked"_s})
            if (const auto* const edit = dynamic_cast<TqvCustomTextEdit*>(card.FindComponent(name)))
                texts += edit->Text();
        return texts.join(u' ').toStdString();
    };
    const auto read = [](const QString& text, TForm& card) { return ReadChanges(text, card).join(u' ').toStdString(); };
    const char* const present = "object Serial: TqvMaskEdit Text = 'FG-2041' end object Checked: TqvDateEdit end";
    const struct {
        const char *Change, *Fields, *Shown, *LeftOut, *LeftOutByTheFormer;
    } cases[] = {
        {"none", present, "444 PA-1130 3/4/2026", "", ""},
        {"a field more in the middle",
         "object Serial: TqvMaskEdit end object Note: TqvTextEdit end object Checked: TqvDateEdit end",
         "444 PA-1130 3/4/2026", "", "Line 6: There is no component Note"},
        {"one less", "object Checked: TqvDateEdit end", "444 3/4/2026", "Line 3: There is no component Serial", ""},
        {"another editor, on a panel",
         "object Panel: TPanel object Serial: TqvComboBox end object Checked: TqvDateEdit end end",
         "444 PA-1130 3/4/2026", "", ""},
        {"dates become texts", "object Serial: TqvMaskEdit end object Checked: TqvTextEdit end", "444 PA-1130 ",
         "Line 7: A TqvTextEdit has no property EditValue", ""},
    };
    for (const auto& [change, fields, shown_by_next, left_out, left_out_by_former] : cases) {
        SCOPED_TRACE(change);
        const auto typed = make(present), next = make(fields), from_whole = make(fields), former = make(present);
        typed->SetWidth(444);
        dynamic_cast<TqvMaskEdit&>(*typed->FindComponent(u"Serial"_s)).SetEditValue(u"PA-1130"_s);
        dynamic_cast<TqvDateEdit&>(*typed->FindComponent(u"Checked"_s)).SetDate(EncodeDate(2026, 3, 4));

        EXPECT_EQ(read(WriteComponent(*typed, make(present).get()), *next), left_out);
        EXPECT_EQ(shown(*next), shown_by_next);
        read(WriteComponent(*typed), *from_whole);
        EXPECT_EQ(shown(*from_whole), shown_by_next) << "from a text that holds the whole form";

        if (auto* const note = dynamic_cast<TqvTextEdit*>(next->FindComponent(u"Note"_s)))
            note->SetEditValue(u"new"_s);
        EXPECT_EQ(read(WriteComponent(*next, make(fields).get()), *former), left_out_by_former);
        EXPECT_EQ(former->Width(), 444);
    }
}

// Last year's answers are the start of a form, and some of them no longer hold.
TEST_F(NextVersion, LeavesEmptyWhatWasEmptiedOnAForm) {
    const auto make = [] {
        auto card = MakeOwned<TForm>();
        ReadComponent(uR"(object Card: TForm
            object Sum: TqvSpinEdit Value = 211 end
            object Premium: TqvCurrencyEdit EditValue = 5.5 end
            object ValidFrom: TqvDateEdit EditValue = Date(46000.0) end
            object Accident: TqvTimeEdit EditValue = Date(0.5) end
            object Country: TqvImageComboBox
                Properties.Items = < item Description = 'France' Value = 33 end > EditValue = 33 end
            object House: TqvRadioGroup Properties.Items = < item Caption = 'Flat' end > ItemIndex = 0 end
            object Insured: TqvCheckBox State = cbsChecked end
            object Damaged: TqvCheckListBox Items = < item Text = 'Roof' end item Text = 'Floor' end > end
            end)"_s,
                      *card);
        dynamic_cast<TqvCheckListBox&>(*card->FindComponent(u"Damaged"_s)).SetEditValue(3);
        return card;
    };
    const auto answers = [](const TForm& card) {
        std::vector<std::string> texts;
        for (const TComponent* const field : card.Components())
            if (const auto* const edit = dynamic_cast<const TqvCustomEdit*>(field))
                texts.push_back(edit->ComposeDisplayText().toStdString());
            else if (const auto* const list = dynamic_cast<const TqvCheckListBox*>(field))
                texts.push_back(list->EditValue().ToString().toStdString());
        return texts;
    };
    const auto before = make(), emptied = make(), next = make();
    for (TComponent* const field : emptied->Components())
        if (auto* const edit = dynamic_cast<TqvCustomEdit*>(field))
            edit->Clear();
    dynamic_cast<TqvCheckListBox&>(*emptied->FindComponent(u"Damaged"_s)).SetEditValue(2);

    EXPECT_TRUE(ReadChanges(WriteComponent(*emptied, before.get()), *next).isEmpty());
    EXPECT_THAT(answers(*next), ::testing::ElementsAre("0", "", "", "00:00:00", "", "", "False", "2"));
}

TEST_F(NextVersion, SaysWhichNumbersItHasRounded) {
    auto& grid = *Create<TqvGridControl>(form.get());
    const auto make = [&](const TqvValueType& type) -> TqvGridTableView& {
        auto& view = grid.CreateView<TqvGridTableView>();
        AddColumns(view, {{"Length", type}, {"Pieces", type}});
        return view;
    };
    TqvGridTableView& old = make(TqvFloatValueType);
    old.DataController().AppendNewRecord();
    old.DataController().SetValue(0, 0, 2.5);
    old.DataController().SetValue(0, 1, 7);
    TMemoryStream stream;
    WriteRecords(stream, old);
    stream.SetPosition(0);
    Release(&old);
    TqvGridTableView& next = make(TqvIntegerValueType);
    EXPECT_EQ(ReadRecords(stream, next), QStringList(u"Length"_s));
    EXPECT_EQ(next.DataController().GetDisplayText(0, 0), u"2");
    EXPECT_EQ(next.DataController().GetDisplayText(0, 1), u"7");
}

// Columns without names go by their IDs. Before there were names, these stood before the records.
TEST_F(NextVersion, ReadsRecordsWithoutNamesWhereNoColumnCanBeMistaken) {
    auto& grid = *Create<TqvGridControl>(form.get());
    grid.SetParent(form.get());
    const auto make = [&](const Version& version) -> TqvGridTableView& {
        auto& view = grid.CreateView<TqvGridTableView>();
        for (const auto& [name, type, use_editor] : version)
            view.CreateColumn().DataBinding().SetValueTypeClass(&type);
        return view;
    };
    TqvGridTableView& old = make({city, qty});
    old.Column(1).SetIndex(0);
    old.DataController().AppendNewRecord();
    old.DataController().SetValue(0, 0, 5);
    old.DataController().SetValue(0, 1, u"Wuhan"_s);
    TMemoryStream stream;
    for (int column = 0; column < old.ColumnCount(); ++column)
        stream.WriteNumber(old.Column(column).ID());
    old.DataController().WriteRecordsToStream(stream);

    TMemoryStream present;
    WriteRecords(present, old);

    for (const QByteArray& bytes : {stream.Bytes(), present.Bytes()}) {
        TMemoryStream whole(bytes);
        TqvGridTableView& longer = make({city, qty, note});
        EXPECT_EQ(ReadRecords(whole, longer), QStringList());
        EXPECT_EQ(longer.DataController().GetDisplayText(0, 0), u"Wuhan");
        EXPECT_EQ(longer.DataController().GetDisplayText(0, 1), u"5");

        TqvGridTableView& mixed = make({city, note, qty});
        mixed.DataController().AppendNewRecord();
        for (qsizetype size = 0; size <= bytes.size(); ++size) {  // a damaged one, and last the whole
            TMemoryStream part_of_it(bytes.first(size));
            EXPECT_THROW(std::ignore = ReadRecords(part_of_it, mixed), Exception) << size;
            EXPECT_EQ(mixed.DataController().RecordCount(), 1);
        }
    }
}

}  // namespace
}  // namespace kwv
