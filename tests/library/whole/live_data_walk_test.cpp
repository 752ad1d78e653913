// Records come, change and go by the second in a table that is sorted, grouped, filtered and summed up, while somebody
// types into it and into a form beside it, chooses from lists, selects, makes and deletes records. After each key the
// typed text stands where the person typed it, and the same records are selected; in the end exactly what the person
// meant has changed.
//
// KWV_WALK_STEPS and KWV_WALK_SEED make it another walk. When it fails, it prints its last steps.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/grid_data_controller.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "library/start_up.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/windows/form.h"
#include "tests/support/hand.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>

#include <iostream>
#include <random>
#include <set>

namespace kwv::live_data_walk {
namespace {

enum Columns { Number, Name, City, Kind, Amount, ColumnsInAll };  // each record has a number of its own
const QStringList Cities{u"Chengdu"_s, u"Harbin"_s, u"Wuhan"_s, u"Xian"_s};

class LiveDataWalk {
public:
    explicit LiveDataWalk(unsigned seed);
    void Run(int steps);

private:
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    bool OneIn(int chances) { return Below(chances) == 0; }
    void Note(const std::string& words) { steps_.back() += " " + words; }

    // The other side, of which the person knows nothing.
    void AddRecord();
    void ChangeRecord();
    void LetDataCome();
    void Rearrange();

    void TakeStep();
    void TypeIntoCell();
    void TypeBeside();
    void TypeIntoNewRecord();
    void ChooseFromList();
    void Select();
    void ExtendSelection();
    void Delete();
    void ScrollAway();
    int ClickRecord(Columns column = Name, ShiftState keys = {});
    QString Type(const std::function<void(const QString& typed)>& check);
    void Leave();

    int NumberOf(int record) const { return data_.GetValue(record, Number).ToInt(); }
    int FocusedNumber() const;
    int RowOf(int number) const;
    void CheckCell(int number, const QString& typed) const;
    void CheckSelection();
    void CheckRecords() const;

    std::mt19937 random_;
    const Owned<TForm> form_ = MakeOwned<TForm>();
    TqvTextEdit& beside_ = *Create<TqvTextEdit>(form_.get());
    TqvGridControl& grid_ = *Create<TqvGridControl>(form_.get());
    TqvGridTableView& view_ = grid_.CreateView<TqvGridTableView>();
    TqvGridDataController& data_ = view_.DataController();
    bool is_showing_ = false;
    int last_number_ = 0;
    std::map<int, std::array<QString, 2>> texts_;  // the names and cities, as they should be
    std::set<int> selected_;
    std::vector<std::string> steps_{""};
    Hand hand_;
};

LiveDataWalk::LiveDataWalk(unsigned seed) : random_(seed) {
    form_->SetClientSize(420, 330);
    beside_.SetParent(form_.get());
    beside_.SetAlign(Align::Top);
    grid_.SetParent(form_.get());
    grid_.SetAlign(Align::Client);
    grid_.Levels().Add().SetGridView(&view_);
    view_.OptionsView().SetGroupByBox(false);
    view_.OptionsBehavior().SetImmediateEditor(false);
    view_.OptionsSelection().SetMultiSelect(true);
    view_.OptionsData().SetDeletingConfirmation(false);
    view_.OptionsData().SetCancelOnExit(false);
    for (int column = 0; column < ColumnsInAll; ++column)
        if (TqvGridColumn& made = view_.CreateColumn(); column != Name && column != City)
            made.DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    view_.Column(City).UseProperties<TqvComboBoxProperties>().Items().SetLines(Cities);
    view_.Column(Amount).Summary().SetFooterKind(TqvSummaryKind::Sum);
    view_.Column(Amount).Summary().SetGroupKind(TqvSummaryKind::Sum);
    data_.OnNewRecord = [this](auto&, int record) { data_.SetValue(record, Number, ++last_number_); };
    for (int count = 0; count < 60; ++count)
        AddRecord();

    // As the guide has it.
    beside_.Properties().OnEditValueChanged = [this](auto&) {
        if (!is_showing_)
            view_.Column(Name).SetEditValue(beside_.EditValue());
    };
    const auto show = [this](bool drops_typing) {
        const InScope showing(is_showing_, true);
        const TqvCustomGridRecord* const record = view_.Controller().FocusedRecord();
        const Variant value = record && record->IsData() ? view_.Column(Name).GetEditValue() : Variant::Null();
        if (drops_typing || (!beside_.EditModified() && beside_.EditValue() != value))
            beside_.SetEditValue(value);
    };
    view_.OnFocusedRecordChanged = [=](auto&, auto* previous, auto* focused, bool) {
        const bool has_only_moved = focused && previous == focused;
        show(!has_only_moved);
    };
    data_.OnDataChanged = [=](auto&) { show(false); };
    form_->Show();
    SettleActive();
}

void LiveDataWalk::Run(int steps) {
    for (int step = 0; step < steps && !::testing::Test::HasFailure(); ++step) {
        steps_.push_back(std::to_string(step) + ":");
        TakeStep();
        LetDataCome();
        CheckRecords();
    }
    if (::testing::Test::HasFailure())
        for (std::size_t step = steps_.size() - std::min<std::size_t>(steps_.size(), 12); step < steps_.size(); ++step)
            std::cout << steps_[step] << std::endl;
}

// --- the data

void LiveDataWalk::AddRecord() {
    const Updating update(data_);
    const int record = data_.AppendNewRecord();
    data_.SetValue(record, Number, ++last_number_);
    texts_[last_number_] = {u"arrived %1"_s.arg(last_number_), Cities[0]};
    data_.SetValue(record, Name, texts_[last_number_][0]);
    data_.SetValue(record, City, texts_[last_number_][1]);
    data_.SetValue(record, Kind, Below(3));
    data_.SetValue(record, Amount, Below(100));
}

// A record that the person is at may change as well, but isn't taken away.
void LiveDataWalk::ChangeRecord() {
    const int record = Below(data_.RecordCount());
    const bool is_in_use = record == data_.GetFocusedRecordIndex() || record == data_.GetEditingRecordIndex();
    const int change = Below(20);
    if (change == 0 && data_.RecordCount() < 80)
        return AddRecord();
    if (change == 1 && !is_in_use && data_.RecordCount() > 40) {
        texts_.erase(NumberOf(record));
        return data_.DeleteRecordAt(record);
    }
    if (change < 5)
        return data_.SetValue(record, Kind, Below(3));
    if (!is_in_use || data_.IsEditing())
        data_.SetValue(record, Amount, Below(100));
}

// Some changes come alone, others together. A record that is hidden in between is no longer selected.
void LiveDataWalk::LetDataCome() {
    for (int count = 0; count < 10; ++count) {
        {
            const Updating update(data_);
            for (int together = OneIn(4) ? 15 : 1; together > 0; --together)
                ChangeRecord();
        }
        std::erase_if(selected_, [this](int number) { return RowOf(number) < 0; });
        if (OneIn(3))
            Settle();
    }
    CheckSelection();
}

void LiveDataWalk::Rearrange() {
    Note("rearrange");
    data_.Post(true);
    view_.Column(Kind).ChangeGroupIndex(OneIn(3) ? 0 : -1);
    view_.Column(1 + Below(3)).SetSortOrder(TqvDataSortOrder(Below(3)));
    TqvDataFilterCriteria& filter = data_.Filter();
    filter.ClearConditions();
    filter.AddCondition(nullptr, &view_.Column(Amount), TqvFilterOperatorKind::Less, 80, u"80"_s);
    filter.SetActive(OneIn(2));
    data_.FullExpand();
    data_.ClearSelection();
    selected_.clear();
}

// --- the person

void LiveDataWalk::TakeStep() {
    switch (Below(14)) {
        case 0: return Rearrange();
        case 1: return ScrollAway();
        case 2:
        case 3: return Select();
        case 4: return ExtendSelection();
        case 5: return Delete();
        case 6:
        case 7: return TypeBeside();
        case 8: return TypeIntoNewRecord();
        case 9:
        case 10: return ChooseFromList();
        default: return TypeIntoCell();
    }
}

// Answers its number, or 0 when no record is in view. Without keys it is the only one selected then.
int LiveDataWalk::ClickRecord(Columns column, ShiftState keys) {
    Clock::Advance(1000);  // or two clicks would be a double one
    Settle();
    const int top = view_.Controller().TopRowIndex(), bottom = view_.Controller().LastVisibleRowIndex();
    const TqvCustomGridRecord* const record = view_.ViewData().RecordAt(top + Below(std::max(bottom - top + 1, 1)));
    if (!record || !record->IsData() || !record->ViewInfo())
        return 0;
    const int number = NumberOf(record->RecordIndex());
    const TRect cell = record->ViewInfo()->GetBoundsForItem(&view_.Column(column));
    if (keys || selected_.empty())  // an open editor would take the click for itself
        view_.Controller().EditingController().HideEditor(TypedValue::Accept);
    hand_.Keys = keys;
    hand_.Click(view_.Site(), cell.Left + 5, cell.Top + 5);
    hand_.Keys = {};
    if (RowOf(number) < 0)
        return 0;  // what the click has posted may have brought a filter's verdict
    if (!keys)
        selected_ = {number};
    return number;
}

QString LiveDataWalk::Type(const std::function<void(const QString& typed)>& check) {
    QString typed;
    for (int left = 1 + Below(4); left > 0 && !::testing::Test::HasFailure(); --left) {
        const QChar letter(u'a' + Below(26));
        hand_.Type(letter);
        typed += letter;
        LetDataCome();
        check(typed);
    }
    Note("type " + typed.toStdString());
    return typed;
}

void LiveDataWalk::TypeIntoCell() {
    const int number = ClickRecord();
    if (number == 0)
        return;
    Note("into record " + std::to_string(number));
    hand_.Key(u"F2"_s);
    hand_.Key(u"Ctrl+A"_s);
    texts_[number][0] = Type([&](const QString& typed) { CheckCell(number, typed); });
    Leave();
}

void LiveDataWalk::TypeBeside() {
    const int number = ClickRecord();
    if (number == 0)
        return;
    Note("beside record " + std::to_string(number));
    hand_.Click(beside_, 5, 5);
    hand_.Key(u"Ctrl+A"_s);
    texts_[number][0] = Type([&](const QString& typed) { EXPECT_EQ(beside_.Text(), typed); });
    view_.Site().SetFocus();
}

void LiveDataWalk::TypeIntoNewRecord() {
    if (ClickRecord() == 0)
        return;
    hand_.Key(u"Ins"_s);
    const int number = last_number_;
    selected_ = {number};
    Note("new record " + std::to_string(number));
    view_.Column(Name).SetFocused(true);
    texts_[number][0] = Type([&](const QString& typed) { CheckCell(number, typed); });
    Leave();
}

void LiveDataWalk::ChooseFromList() {
    const int number = ClickRecord(City);
    if (number == 0)
        return;
    Note("choose for record " + std::to_string(number));
    hand_.Key(u"F2"_s);
    hand_.Key(u"F4"_s);
    QString& city = texts_[number][1];
    for (int count = 1 + Below(3); count > 0; --count) {
        LetDataCome();
        hand_.Key(u"Down"_s);
        city = Cities[std::min(Cities.indexOf(city) + 1, Cities.size() - 1)];
    }
    LetDataCome();
    hand_.Key(u"Return"_s);
    Leave();
}

// By a key that stays in the record, or by a click elsewhere.
void LiveDataWalk::Leave() {
    hand_.Key(u"Return"_s);
    if (const int next = OneIn(2) ? ClickRecord() : 0)
        selected_ = {next};
}

void LiveDataWalk::Select() {
    const int first = ClickRecord();
    if (first == 0)
        return;
    for (int more = Below(3); more > 0; --more) {
        LetDataCome();
        const int number = ClickRecord(Name, Shift::Ctrl);
        if (number > 0 && !selected_.erase(number))
            selected_.insert(number);
        Note("select " + std::to_string(number));
    }
}

void LiveDataWalk::ExtendSelection() {
    const int first = data_.GetGroupedItemCount() > 0 ? 0 : ClickRecord();
    if (first == 0)
        return;
    LetDataCome();
    data_.Post(true);  // leaving the record does so, and may move it before the next row is looked for
    const bool goes_down = OneIn(2);
    const int row = RowOf(first), next = row + (goes_down ? 1 : -1);
    if (row < 0 || next < 0 || next >= data_.RowCount())
        return;
    selected_.insert(NumberOf(data_.GetRowInfo(next).RecordIndex));
    hand_.Key(goes_down ? u"Shift+Down"_s : u"Shift+Up"_s);
    Note("extend the selection from " + std::to_string(first));
}

void LiveDataWalk::Delete() {
    if (selected_.empty())
        return;
    view_.Site().SetFocus();
    LetDataCome();
    for (const int number : std::exchange(selected_, {})) {
        Note("delete " + std::to_string(number));
        texts_.erase(number);
    }
    hand_.Key(u"Delete"_s);
    data_.ClearSelection();  // the next row may be that of a group
}

// Who looks at the records on top isn't called back by those that come.
void LiveDataWalk::ScrollAway() {
    Note("scroll up");
    hand_.Move(view_.Site(), 100, 100);
    hand_.Wheel(100);
    const TqvGridTableController& controller = view_.Controller();
    const bool is_away = controller.FocusedRowIndex() > controller.LastVisibleRowIndex();
    LetDataCome();
    if (is_away)
        EXPECT_EQ(controller.TopRowIndex(), 0);
}

// --- what holds

int LiveDataWalk::FocusedNumber() const {
    return data_.GetFocusedRecordIndex() < 0 ? 0 : NumberOf(data_.GetFocusedRecordIndex());
}

int LiveDataWalk::RowOf(int number) const {
    for (int record = 0; record < data_.RecordCount(); ++record)
        if (NumberOf(record) == number)
            return const_cast<TqvGridDataController&>(data_).GetRowIndexByRecordIndex(record, false);
    return -1;
}

void LiveDataWalk::CheckCell(int number, const QString& typed) const {
    const TqvGridTableController& controller = view_.Controller();
    EXPECT_EQ(FocusedNumber(), number);
    const auto* const editor = dynamic_cast<const TqvTextEdit*>(controller.EditingController().Editor());
    ASSERT_TRUE(editor);
    EXPECT_EQ(editor->Text(), typed);
    const int row = controller.FocusedRowIndex();
    EXPECT_TRUE(row >= controller.TopRowIndex() && row <= controller.LastVisibleRowIndex()) << "one types blind";
}

void LiveDataWalk::CheckSelection() {
    std::set<int> seen;
    data_.ForEachRow(TqvGridDataController::Rows::Selected,
                     [&](int, const TqvRowInfo& row) { seen.insert(NumberOf(row.RecordIndex)); });
    EXPECT_EQ(seen, selected_);
}

void LiveDataWalk::CheckRecords() const {
    std::map<int, std::array<QString, 2>> seen;
    for (int record = 0; record < data_.RecordCount(); ++record)
        seen[NumberOf(record)] = {data_.GetDisplayText(record, Name), data_.GetDisplayText(record, City)};
    for (const auto& [number, texts] : texts_)
        for (const int column : {0, 1})
            EXPECT_EQ(seen[number][column].toStdString(), texts[column].toStdString()) << "record " << number;
    EXPECT_EQ(seen.size(), texts_.size());
}

}  // namespace

TEST(LiveData, LeavesThePersonAlone) {
    const StartUp library = StartLibrary();
    Clock::Hold(Clock::Now());
    LiveDataWalk(unsigned(NumberFromOutside("KWV_WALK_SEED", 1))).Run(NumberFromOutside("KWV_WALK_STEPS", 25));
    Clock::Release();
}

}  // namespace kwv::live_data_walk
