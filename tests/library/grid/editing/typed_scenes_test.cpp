// Somebody types three records, number by number. Each way to lead on meets each setting and each handler, since faults
// lie where several of them meet: the random walks come there too seldom.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/text/text_edit.h"
#include "tests/library/grid/editing/edited_grid.h"

namespace kwv {
namespace {

enum class LeadsOn { Tab, Enter, Down, Click, Ins, Append };  // the last two begin new records
constexpr const char* Names[] = {"Tab", "Enter", "Down", "Click", "Ins", "Append"};

class TypedScenes : public EditedGrid, public ::testing::WithParamInterface<LeadsOn> {
protected:
    struct Setting {
        const char* Name;
        std::function<void()> Set;
    };

    void Begin(const Setting& setting, const Setting& handler, bool posts_at_once) {
        Release(grid);
        MakeSample();
        name->DataBinding().SetValueTypeClass(&TqvIntegerValueType);
        city->Options().SetFocusing(false);
        id = &AddColumn("ID", 40, TqvIntegerValueType);
        id->SetVisible(false);
        last_id = 0;
        for (int record = 0; record < Data().RecordCount(); ++record) {
            Data().SetValue(record, name->Index(), 10 + record);
            Data().SetValue(record, id->Index(), ++last_id);
        }
        Data().OnNewRecord = [this](auto&, int record) { Data().SetValue(record, id->Index(), ++last_id); };
        Data().SetOptions(Data().Options().setFlag(TqvDataControllerOption::ImmediatePost, posts_at_once));
        view->OptionsData().SetAppending(GetParam() == LeadsOn::Append);
        view->OptionsBehavior().SetFocusCellOnTab(true);
        view->OptionsBehavior().SetGoToNextCellOnEnter(true);
        view->OptionsBehavior().SetFocusCellOnCycle(true);
        view->OptionsBehavior().SetFocusFirstCellOnNewRecord(true);
        setting.Set();
        handler.Set();
        FocusCell(GetParam() == LeadsOn::Append ? Data().RowCount() - 1 : 0, *name);
    }
    void HideTyped(TqvGridColumn* column) {
        Data().Filter().AddCondition(nullptr, column, TqvFilterOperatorKind::Less, 100, u"few"_s);
        Data().Filter().SetActive(true);
    }
    // Of both columns into which he types.
    void HandleValue(const std::function<void()>& handler) {
        for (TqvGridColumn* const column : {name, qty})
            column->UseProperties<TqvTextEditProperties>().OnEditValueChanged = [handler](auto&) { handler(); };
    }

    int IDOf(int record) const { return Data().GetValue(record, id->Index()).ToInt(); }
    int ValueOf(int record_id, const TqvGridColumn& column) const {
        int record = 0;
        while (record < Data().RecordCount() && IDOf(record) != record_id)
            ++record;
        return record < Data().RecordCount() ? Data().GetValue(record, column.Index()).ToInt() : 0;
    }
    bool HasTypedInto(int record_id) const { return std::ranges::count(typed, record_id, &Typed::ID) > 0; }
    void ClickCell(int row, TqvGridColumn& column) {
        const auto* const cell = view->ViewData().GetRecord(row).ViewInfo()->GetCellViewInfoByItem(column);
        Click(cell->Bounds().Left + 5, cell->Bounds().Top + 5);
    }
    void ClickNewRow() {
        for (int row = 0; row < Data().RowCount(); ++row)
            if (!HasTypedInto(IDOf(Data().GetRowInfo(row).RecordIndex)))
                return ClickCell(row, *name);
    }

    void GoOn(bool to_next_record) {
        switch (GetParam()) {
            case LeadsOn::Enter: return hand.Key(u"Return"_s);
            case LeadsOn::Click: return to_next_record ? ClickNewRow() : ClickCell(Data().GetFocusedRowIndex(), *qty);
            case LeadsOn::Down:
            case LeadsOn::Ins:
                if (to_next_record) {
                    hand.Key(GetParam() == LeadsOn::Ins ? u"Ins"_s : u"Down"_s);
                    return name->SetFocused(true);
                }
                [[fallthrough]];
            default: return hand.Key(u"Tab"_s);
        }
    }

    // Two numbers for each record. Answers what went wrong.
    std::string TypeRecords() {
        std::string faults;
        typed.clear();
        for (int number = 101; number <= 106; ++number) {
            const bool is_first = number % 2 == 1;
            TqvGridColumn* const column = is_first ? name : qty;
            const int here = Data().GetFocusedRowIndex() < 0 ? 0 : IDOf(Data().GetFocusedRecordIndex());
            const bool begins_records = number > 102 && GetParam() >= LeadsOn::Ins;
            if (here == 0 || Controller().FocusedItem() != column || HasTypedInto(here) == is_first ||
                begins_records != (here > SampleRecords))
                faults += std::to_string(number) + " comes to record " + std::to_string(here) + "; ";
            typed.push_back({here, column, number});
            hand.Type(QString::number(number));
            GoOn(!is_first);
            Settle();
        }
        form->StoreTyping();
        for (const Typed& each : typed)
            if (ValueOf(each.ID, *each.Column) != each.Number)
                faults += std::to_string(each.Number) + " isn't in record " + std::to_string(each.ID) + "; ";
        return faults;
    }

    static constexpr int SampleRecords = 5;
    struct Typed {
        int ID;
        TqvGridColumn* Column;
        int Number;
    };
    TqvGridColumn* id = nullptr;
    int last_id = 0;
    std::vector<Typed> typed;
};

TEST_P(TypedScenes, EachNumberStandsInItsRecord) {
    const Setting settings[] = {
        {"a filter hides what has its first number", [this] { HideTyped(name); }},
        {"it hides what has both, and all are sorted",
         [this] {
             HideTyped(qty);
             qty->SetSortOrder(TqvDataSortOrder::Ascending);
         }},
        {"and the editor always shows",
         [this] {
             HideTyped(qty);
             qty->SetSortOrder(TqvDataSortOrder::Ascending);
             view->OptionsBehavior().SetAlwaysShowEditor(true);
         }},
    };
    const Setting handlers[] = {
        {"no handler", [] {}},
        {"each value is posted", [this] { HandleValue([this] { Data().Post(); }); }},
        {"each value changes another",
         [this] {
             HandleValue([this] {
                 Data().Edit();
                 Data().SetEditValue(city->Index(), u"Rome"_s, TqvEditValueSource::Value);
             });
         }},
        {"each value filters anew", [this] { HandleValue([this] { Data().Filter().MarkChanged(); }); }},
        {"each post filters anew", [this] { Data().OnAfterPost = [this](auto&) { Data().Filter().MarkChanged(); }; }},
    };
    for (const Setting& setting : settings)
        for (const Setting& handler : handlers)
            for (const bool posts_at_once : {false, true}) {
                Begin(setting, handler, posts_at_once);
                EXPECT_EQ(TypeRecords(), "")
                    << setting.Name << ", " << handler.Name << (posts_at_once ? ", ImmediatePost" : "");
            }
}

INSTANTIATE_TEST_SUITE_P(, TypedScenes,
                         ::testing::Values(LeadsOn::Tab, LeadsOn::Enter, LeadsOn::Down, LeadsOn::Click, LeadsOn::Ins,
                                           LeadsOn::Append),
                         [](const auto& each) { return std::string(Names[int(each.param)]); });

}  // namespace
}  // namespace kwv
