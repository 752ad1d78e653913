// The next version of a program meets what the present one has stored, and the other way round: the arrangement of its
// table, a filter in a file of its own, and what was changed on a form.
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
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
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
    Program(const QString& folder, const Version& orders) : folder_(folder) {
        grid_.SetParent(form_.get());
        builder_.SetParent(form_.get());
        orders_.SetName(u"Orders"_s);
        grid_.Levels().Add().SetGridView(&orders_);
        AddColumns(orders_, orders);
        for (const int quantity : {5, 7}) {
            const int record = Data().AppendNewRecord();
            Data().SetValue(record, Column(u"Qty"_s).Index(), quantity);
            if (const auto* const ordered = orders_.FindItemByName(u"Ordered"_s))
                Data().SetValue(record, ordered->Index(), DateValue{Today()});
        }
    }

    void Arrange() {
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
    }

    // Answers what couldn't be taken.
    std::string Load() {
        QStringList left_out;
        TIniStore store(folder_ + u"/orders.ini"_s);
        if (!Guarded([&] { orders_.RestoreFrom(store); }))
            left_out += u"filter"_s;
        builder_.SetLinkComponent(&orders_);
        if (!Guarded([&] { builder_.LoadFromFile(folder_ + u"/this_year.flt"_s); }))
            left_out += u"file"_s;
        return left_out.join(u' ').toStdString();
    }

    // The records in their order, and the arrangement.
    std::string Shown() {
        QStringList texts;
        for (int row = 0; row < Data().RowCount(); ++row)
            texts += Data().GetDisplayText(Data().GetRowInfo(row).RecordIndex, Column(u"Qty"_s).Index());
        texts += QString::number(Column(u"Qty"_s).Width());
        for (int column = 0; column < orders_.ColumnCount(); ++column)
            if (orders_.Column(column).Summary().FooterKind() == TqvSummaryKind::Sum)
                texts += u"sum of "_s + orders_.Column(column).Name();
        return texts.join(u' ').toStdString();
    }

private:
    TqvGridDataController& Data() { return orders_.DataController(); }
    TqvGridColumn& Column(const QString& name) { return dynamic_cast<TqvGridColumn&>(*orders_.FindItemByName(name)); }

    const QString folder_;
    const Owned<TForm> form_ = MakeOwned<TForm>();
    TqvGridControl& grid_ = *Create<TqvGridControl>(form_.get());
    TqvFilterControl& builder_ = *Create<TqvFilterControl>(form_.get());
    TqvGridTableView& orders_ = grid_.CreateView<TqvGridTableView>();
};

class NextVersion : public WindowTest {
protected:
    const StartUp library = StartLibrary();
    const MadeColumn city{"City", TqvWideStringValueType}, ordered{"Ordered", TqvDateTimeValueType},
        qty{"Qty", TqvIntegerValueType}, note{"Note", TqvWideStringValueType};
};

TEST_F(NextVersion, ReadsWhatThePresentOneHasStoredAndBack) {
    const struct {
        const char* Change;
        Version Orders;
        const char* LeftOut;
    } cases[] = {
        {"none", {city, ordered, qty}, ""},
        {"a column more in the middle", {city, note, ordered, qty}, ""},
        {"one less", {city, qty}, "filter file"},
        {"dates become texts", {city, {"Ordered", TqvWideStringValueType}, qty}, "filter file"},
        {"texts become numbers", {{"City", TqvIntegerValueType}, ordered, qty}, ""},
        {"whole numbers become others", {city, ordered, {"Qty", TqvFloatValueType}}, ""},
        {"other editors",
         {{"City", TqvWideStringValueType, Use<TqvComboBoxProperties>},
          {"Ordered", TqvDateTimeValueType, Use<TqvMaskEditProperties>},
          {"Qty", TqvIntegerValueType, Use<TqvCalcEditProperties>}},
         ""},
    };
    for (const auto& [change, orders, left_out] : cases) {
        SCOPED_TRACE(change);
        const QTemporaryDir folder;
        const Version present = {city, ordered, qty};
        std::string shown;
        {
            Program program(folder.path(), present);
            program.Arrange();
            shown = program.Shown();
            program.Save();
        }
        {
            Program next(folder.path(), orders);
            EXPECT_EQ(next.Load(), left_out);
            EXPECT_EQ(next.Shown(), shown);
            next.Save();
        }
        Program former(folder.path(), present);
        EXPECT_EQ(former.Load(), "");
        EXPECT_EQ(former.Shown(), shown);
        errors.clear();
    }
}

// Last year's answers are the start of a form, and some of them no longer hold.
TEST_F(NextVersion, LeavesEmptyWhatWasEmptiedOnAForm) {
    const auto make = [](const QString& changes = {}) {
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
            end )"_s + changes,
                      *card);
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
    const auto before = make(), emptied = make();
    for (TComponent* const field : emptied->Components())
        if (auto* const edit = dynamic_cast<TqvCustomEdit*>(field))
            edit->Clear();
    dynamic_cast<TqvCheckListBox&>(*before->FindComponent(u"Damaged"_s)).SetEditValue(3);
    dynamic_cast<TqvCheckListBox&>(*emptied->FindComponent(u"Damaged"_s)).SetEditValue(2);

    const auto next = make(WriteComponent(*emptied, before.get()));
    EXPECT_THAT(answers(*next), ::testing::ElementsAre("0", "", "", "00:00:00", "", "", "False", "2"));
}

}  // namespace
}  // namespace kwv
