// Somebody types numbers into a table, steps from record to record, begins and deletes some, and presses a button
// beside it, while the program saves, posts, sorts, filters and groups. A plain model says in which record each number
// stands, which records are listed, and on which of them he is.
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/rows/data_row_view_info.h"
#include "platform/controls/button.h"
#include "platform/windows/dialogs.h"
#include "tests/library/grid/editing/edited_grid.h"
#include "tests/library/grid/grid_walk.h"

namespace kwv {
namespace {

enum Column { Amount, Count, None };  // he types into two
using Values = std::array<int, 2>;

struct Record {
    int ID, Kind;
    Values Posted, Typed;  // by which it has its place, and which it has
};

constexpr int NoRow = 0, GroupRow = -1;  // in place of the ID of a record that has the focus

// The table as he knows it: what he types belongs to the record on which he is, until he leaves that.
class PlainTable {
public:
    std::vector<Record> Records;  // as they are stored
    int Most = 1000;              // the filter lets no greater amounts through
    Column Order = None;
    bool IsGrouped = false, PostsAtOnce = false;

    int Here = NoRow;
    bool HasTyped = false;  // into this record, which stays in sight
    bool IsTyping = false;  // a number that isn't finished
    bool IsInEdit = false;  // there are numbers that haven't been posted
    int Before = NoRow;     // it is a new one, and stands before this one until it is posted

    std::function<int()> Seen;  // what has the focus: asked only where more than one answer is right

    static auto& At(auto& records, int id) { return *std::ranges::find(records, id, &Record::ID); }
    bool IsWanted(const Values& values) const { return values[Amount] <= Most; }

    std::vector<int> Rows() const {
        std::vector<Record> rows = Records;
        if (Before)
            At(rows, Here).Posted = At(rows, Before).Posted;
        std::erase_if(rows, [this](const Record& each) {
            return !IsWanted(each.Posted) && !(each.ID == Here && (HasTyped || Before));
        });
        std::ranges::stable_sort(rows, {}, [this](const Record& each) {
            return std::pair(IsGrouped ? each.Kind : 0, Order == None ? 0 : each.Posted[Order]);
        });
        std::vector<int> ids;
        std::ranges::transform(rows, std::back_inserter(ids), &Record::ID);
        return ids;
    }
    int Beside(int way) const {
        const std::vector<int> rows = Rows();
        const std::ptrdiff_t row = std::ranges::find(rows, Here) - rows.begin() + way;
        return row >= 0 && row < std::ssize(rows) ? rows[std::size_t(row)] : NoRow;
    }
    // Who has the focus when this one goes: the next one, but rather the one before it than one of another group.
    int Heir() const {
        const int next = Beside(1), previous = Beside(-1);
        const bool is_near = next && (!IsGrouped || At(Records, next).Kind == At(Records, Here).Kind);
        return is_near || !previous ? next : previous;
    }

    // --- what he does

    void Type(Column column, int number) {
        At(Records, Here).Typed[column] = number;
        HasTyped = IsTyping = IsInEdit = true;
    }
    void FinishNumber() {
        IsTyping = false;
        if (PostsAtOnce)
            Post();
    }
    void GoTo(int id) {
        Post();
        if (Before)  // nothing was typed into it
            Remove(Here);
        HasTyped = IsTyping = false;
        Here = id;
    }
    // Whether there was another record. It goes on from where this one stands now, or stood, if it is filtered out.
    bool Step(int way) {
        const bool goes = IsInEdit && !IsWanted(At(Records, Here).Typed);
        const int neighbours[] = {Beside(way), Beside(-way)};
        IsTyping = false;
        Post();
        const int next = goes ? neighbours[0] : Beside(way);
        if (next || goes)
            GoTo(next ? next : neighbours[1]);
        return next;
    }
    void TakeBack() {
        At(Records, Here).Typed = At(Records, Here).Posted;
        IsTyping = IsInEdit = false;
        DropBlank();
    }
    void Insert(Record record) {
        const int before = IsInEdit && !IsWanted(At(Records, Here).Typed) ? Heir() : Here;
        GoTo(before);
        record.Kind = At(Records, before).Kind;
        Records.insert(std::ranges::find(Records, before, &Record::ID), record);
        Here = record.ID;
        Before = before;
    }
    void Delete(int id, int heir) {
        if (id == Here) {
            IsInEdit = false;
            Before = NoRow;
            GoTo(heir);
        }
        Remove(id);
    }

    // --- what the program does

    void Post() {
        if (std::exchange(IsInEdit, false)) {
            At(Records, Here).Posted = At(Records, Here).Typed;
            Before = NoRow;
        }
    }
    void PostAndLetGo() {
        const int heir = Heir();
        Post();
        LetGo(heir);
    }
    // A record that is filtered out goes, but not while he is typing. Between two numbers either is right.
    void LetGo(int heir) {
        const bool stays = IsInEdit || Before || IsTyping || (HasTyped && Seen() == Here);
        if (!stays && !IsWanted(At(Records, Here).Posted))
            GoTo(heir);
    }
    void DropBlank() {
        if (Before && !IsInEdit)
            GoTo(Before);
        LeaveHidden();
    }
    void Filter(int most) {
        Post();
        Most = most;
        HasTyped = IsTyping || (HasTyped && Seen() == Here);
        LeaveHidden();
    }
    // The rest of his number isn't meant for another record.
    void DeleteThis() {
        const bool may_lose_focus = HasTyped || Before;
        Delete(Here, IsTyping || (may_lose_focus && Seen() == NoRow) ? NoRow : Heir());
    }

private:
    // Some row gets the focus.
    void LeaveHidden() {
        const std::vector<int> rows = Rows();
        const auto has = [&](int id) { return std::ranges::find(rows, id) != rows.end(); };
        if (!has(Here))
            Here = rows.empty() ? NoRow : has(Seen()) || (IsGrouped && Seen() == GroupRow) ? Seen() : rows[0];
    }
    void Remove(int id) {
        Before = NoRow;
        std::erase_if(Records, [id](const Record& each) { return each.ID == id; });
    }
};

class TypedNumbers : public GridWalk<EditedGrid> {
protected:
    void Begin(int seed) {
        BeginWalk(seed);
        form->SetClientSize(440, 460);
        grid->SetBounds(0, 0, 340, 450);
        button_ = button_ ? button_ : Create<TButton>(form.get());
        button_->SetBounds(350, 10, 80, 25);
        button_->SetParent(form.get());
        name->DataBinding().SetValueTypeClass(&TqvIntegerValueType);
        city->Options().SetFocusing(false);
        id_ = &AddColumn(u"ID"_s, 40, TqvIntegerValueType);
        id_->SetVisible(false);

        last_number_ = last_id_ = 0;
        table_ = {};
        table_.Seen = [this] { return FocusedID(); };
        table_.PostsAtOnce = Noted("ImmediatePost", OneIn(3));
        Data().SetOptions(Data()
                              .Options()
                              .setFlag(TqvDataControllerOption::GroupsAlwaysExpanded)
                              .setFlag(TqvDataControllerOption::ImmediatePost, table_.PostsAtOnce));
        view->OnCanFocusRecord = [](auto&, TqvCustomGridRecord& record, bool& allow) { allow = record.IsData(); };
        view->OptionsBehavior().SetFocusCellOnTab(true);
        view->OptionsBehavior().SetFocusCellOnCycle(true);
        view->OptionsData().SetDeletingConfirmation(Noted("asks before it deletes", OneIn(2)));
        SystemDialogs().ShowMessage = [this](const MessageDialog&) { return Answer(); };
        Fill();
        Settle();
        ClickRecord();
        if (!OneIn(4))
            Filter();
        if (OneIn(2))
            Sort();
        if (OneIn(3))
            Group();
    }

    void TakeStep() {
        if (!view->IsControlFocused())
            return OneIn(2) ? PressButton() : ClickRecord();
        if (table_.Here <= 0)
            return ClickRecord();
        switch (Below(24)) {
            case 0:
            case 1:
            case 2: return Press("Down"), void(table_.Step(1));
            case 3: return Press("Up"), void(table_.Step(-1));
            case 4:
            case 5: return PressTab(1);
            case 6: return PressTab(-1);
            case 7: return Press("Esc"), Press("Esc"), table_.TakeBack();
            case 8: return Editor() ? Press("Return"), table_.FinishNumber() : TypeNumber();
            case 9: return table_.Heir() ? Press("Ins") : TypeNumber();  // OnNewRecord does the rest
            case 10: return DeleteRecord();
            case 11: return PressButton();
            case 12: return ClickRecord();
            case 13:
            case 14:
            case 15:
            case 16: return LetProgramWork();
            default: return TypeNumber();
        }
    }

    testing::AssertionResult EqualsModel() {
        std::string faults;
        const auto called = [](int id) {
            return id == NoRow ? "no row" : id == GroupRow ? "a group" : "record " + std::to_string(id);
        };
        for (const Column column : {Amount, Count}) {
            std::map<int, std::string> shown;  // by the records' IDs
            for (int record = 0; record < Data().RecordCount(); ++record)
                shown[IDOf(record)] = Shown(record, column);
            for (const Record& each : table_.Records)
                if (const std::string typed = std::to_string(each.Typed[column]); shown[each.ID] != typed) {
                    const auto found = std::ranges::find(shown, typed, [](const auto& one) { return one.second; });
                    faults += "typed " + typed + " into " + called(each.ID) + ", found " +
                              (found == shown.end() ? shown[each.ID] + " there" : "it in " + called(found->first)) +
                              "\n";
                }
        }
        std::vector<int> rows;
        for (int row = 0; row < Data().RowCount(); ++row)
            if (IsRecord(row))
                rows.push_back(IDOf(Data().GetRowInfo(row).RecordIndex));
        if (rows != table_.Rows() || Data().RecordCount() != int(table_.Records.size()))
            faults += "lists " + testing::PrintToString(rows) + " of " + std::to_string(Data().RecordCount()) +
                      " records, and not " + testing::PrintToString(table_.Rows()) + "\n";
        if (FocusedID() != table_.Here)
            faults += called(FocusedID()) + " has the focus, and not " + called(table_.Here) + "\n";
        return faults.empty() ? testing::AssertionSuccess() : testing::AssertionFailure() << faults;
    }

private:
    // --- the records

    void Fill() {
        Data().SetRecordCount(10);
        for (int record = 0; record < Data().RecordCount(); ++record) {
            table_.Records.push_back(NewRecord(Below(3)));
            Store(record, table_.Records.back());
        }
        Data().OnNewRecord = [this](auto&, int record) {
            table_.Insert(NewRecord(0));
            Store(record, table_.At(table_.Records, last_id_));
        };
    }
    // No two are the same. The first digit says where it stands, and the others count.
    int NewNumber() { return 100 * (1 + Below(9)) + ++last_number_; }
    Record NewRecord(int kind) {
        const Values values{NewNumber(), NewNumber()};
        return {++last_id_, kind, values, values};
    }
    void Store(int record, const Record& values) {
        Data().SetValue(record, id_->Index(), values.ID);
        Data().SetValue(record, city->Index(), u"kind %1"_s.arg(values.Kind));
        for (const Column column : {Amount, Count})
            Data().SetValue(record, Of(column).Index(), values.Typed[column]);
    }
    TqvGridColumn& Of(Column column) const { return column == Amount ? *qty : *name; }
    int IDOf(int record) const { return Data().GetValue(record, id_->Index()).ToInt(); }
    bool IsRecord(int row) const { return Data().GetRowInfo(row).Level == Data().GetGroupedItemCount(); }
    int FocusedID() const {
        const int row = Data().GetFocusedRowIndex();
        return row < 0 ? NoRow : IsRecord(row) ? IDOf(Data().GetFocusedRecordIndex()) : GroupRow;
    }
    std::string Shown(int record, Column column) const {
        const bool is_open = Editor() && Controller().EditingItem() == &Of(column);
        return is_open && record == Data().GetFocusedRecordIndex() ? EditorText() : Text(record, Of(column));
    }
    void Note(const std::string& words) { trace += words + "; "; }

    // --- what he does

    void Press(const char* key) {
        Note(key);
        Keys({key});
    }
    // In one go, or in pieces.
    void TypeNumber() {
        if (rest_.empty() || !table_.IsTyping) {
            typed_ = "";
            rest_ = std::to_string(NewNumber());
            if (Editor())
                Press("Ctrl+A");
        }
        const std::string piece = rest_.substr(0, std::size_t(1 + Below(3)));
        rest_.erase(0, piece.size());
        typed_ += piece;
        Note("types " + piece + " into record " + std::to_string(table_.Here));
        Type(piece.c_str());
        table_.Type(column_, std::stoi(typed_));
    }
    // Behind the last cell comes another record, or the button.
    void PressTab(int way) {
        Press(way > 0 ? "Tab" : "Shift+Tab");
        const bool leaves_record = column_ == (way > 0 ? Amount : Count);
        if (!leaves_record)
            table_.FinishNumber();
        if (!leaves_record || table_.Step(way))
            column_ = column_ == Amount ? Count : Amount;
        else if (!view->IsControlFocused())
            LeaveTable();
    }
    void LeaveTable() {
        if (table_.Here <= 0)
            return;
        const int heir = table_.Heir();  // beside the place that the record had until now
        table_.FinishNumber();
        table_.DropBlank();
        table_.LetGo(heir);
    }
    void ClickRecord() {
        std::vector<int> rows;
        for (int row = 0; row < Data().RowCount(); ++row)
            if (IsRecord(row))
                rows.push_back(row);
        if (rows.empty())
            return;
        const int row = rows[std::size_t(Below(int(rows.size())))], id = IDOf(Data().GetRowInfo(row).RecordIndex);
        const Column column = Column(Below(2));
        Note("clicks record " + std::to_string(id));
        const auto* const cell = view->ViewData().GetRecord(row).ViewInfo()->GetCellViewInfoByItem(Of(column));
        Click(cell->Bounds().Left + 5, cell->Bounds().Top + 5);
        rest_ = "";  // the caret has moved
        if (id != table_.Here)
            table_.GoTo(id);
        else if (column != column_)
            table_.FinishNumber();
        column_ = column;
    }
    void DeleteRecord() {
        const int id = table_.Here;
        is_refused_ = false;
        Press("Ctrl+Del");
        if (!is_refused_)
            table_.Delete(id, table_.Heir());
    }
    DialogButton Answer() {
        if (OneIn(3))
            LetProgramWork();
        is_refused_ = Noted("refuses", OneIn(3));
        return is_refused_ ? DialogButton::Cancel : DialogButton::Ok;
    }
    void PressButton() {
        Note("presses the button");
        button_->OnClick = [this](auto&) {
            LeaveTable();
            LetProgramWork();
        };
        hand.Click(*button_, 5, 5);
    }

    // --- what the program does, by itself or since he has pressed the button

    void LetProgramWork() {
        if (table_.Here <= 0)
            return;
        switch (Below(8)) {
            case 0: return Save();
            case 1: return Post();
            case 2: return Sort();
            case 3: return Filter();
            case 4: return Group();
            case 5: return DeleteThis();
            default: return Change();
        }
    }
    void Save() {
        Note("the program saves");
        view->StoreTyping();
        table_.Post();
    }
    void Post() {
        Note("the program posts");
        Data().Post();
        table_.DropBlank();
        table_.PostAndLetGo();
    }
    void Change() {
        const Column column = table_.IsTyping && column_ == Amount ? Count : Amount;
        const int number = NewNumber();
        Note("the program enters " + std::to_string(number));
        Data().Edit();
        Data().SetEditValue(Of(column).Index(), number, TqvEditValueSource::Value);
        Data().Post();
        table_.At(table_.Records, table_.Here).Typed[column] = number;
        table_.IsInEdit = true;
        table_.PostAndLetGo();
    }
    void DeleteThis() {
        Note("the program deletes this record");
        Data().DeleteFocused();
        table_.DeleteThis();
    }
    void Sort() {
        Note("the program sorts");
        const Column order = Column((table_.Order + 1 + Below(2)) % 3);
        {
            const Updating together(*view);
            for (const Column column : {Amount, Count})
                Of(column).SetSortOrder(order == column ? TqvDataSortOrder::Ascending : TqvDataSortOrder::None);
        }
        table_.PostAndLetGo();
        table_.Order = order;
    }
    void Group() {
        Note("the program groups");
        city->SetGroupIndex(table_.IsGrouped ? -1 : 0);
        table_.PostAndLetGo();
        table_.IsGrouped = !table_.IsGrouped;
    }
    void Filter() {
        const int most = Noted("the program filters", table_.Most == 1000 ? 600 : 1000);
        {
            TqvDataFilterCriteria& filter = Data().Filter();
            const Updating together(filter);
            filter.ClearConditions();
            filter.AddCondition(nullptr, qty, TqvFilterOperatorKind::LessEqual, most, u"few"_s);
            filter.SetActive(true);
        }
        table_.Filter(most);
    }

    PlainTable table_;
    TqvGridColumn* id_ = nullptr;
    TButton* button_ = nullptr;
    Column column_ = Amount;
    std::string typed_, rest_;  // of the number
    int last_number_ = 0, last_id_ = 0;
    bool is_refused_ = false;
};

TEST_F(TypedNumbers, StandInTheRecordsForWhichTheyWereTyped) {
    for (const int seed : Seeds()) {
        Begin(seed);
        for (int step = 0; step < 40; ++step) {
            TakeStep();
            Settle();
            ASSERT_TRUE(EqualsModel()) << "seed " << seed << ": " << trace;
        }
    }
}

}  // namespace
}  // namespace kwv
