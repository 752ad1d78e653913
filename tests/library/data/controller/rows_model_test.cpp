// Ten thousand random steps beside a plain model, which works out groups and rows from scratch each time.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/values/order.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sample_controller.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>

#include <random>
#include <ranges>
#include <set>

namespace kwv::rows_model {

namespace {

using Operator = TqvFilterOperatorKind;
using Order = TqvDataSortOrder;
using Path = std::vector<int>;  // the values of a group and of those around it

enum Items { First, Second, Third, Amount, Number, ItemsInAll };  // each record has a number of its own
constexpr int Groupable = 3, Null = -1;

struct Record {
    std::array<int, Groupable> Values;  // few different ones
    double Amount;
    int Number;
};

struct Row {
    Path Group;         // of a record: the group it is in
    int Record = Null;  // its number; Null: the row of a group
    int FirstRecord = Null;
    double Sum = 0;
    int Level() const { return Record == Null ? int(Group.size()) - 1 : int(Group.size()); }
    bool operator==(const Row& other) const { return Group == other.Group && Record == other.Record; }
};

class Model {
public:
    explicit Model(bool has_source)
        : table_({&TqvIntegerValueType, &TqvIntegerValueType, &TqvIntegerValueType, &TqvFloatValueType,
                  &TqvIntegerValueType}) {
        if (has_source)
            table_.SetCustomDataSource(&source_);
        table_.SetMultiSelect(true);
        table_.Summary().DefaultGroupSummaryItems().AddItemFor(table_.GetItem(Amount), TqvSummaryPosition::Group,
                                                               TqvSummaryKind::Sum);
        table_.Summary().FooterSummaryItems().AddItemFor(table_.GetItem(Amount), TqvSummaryPosition::Footer,
                                                         TqvSummaryKind::Sum);
        for (int i = 0; i < 30; ++i)
            Insert();
        for (int item = 0; item < Groupable; ++item)
            Group(item, item);
    }

    int Below(int count) { return int(random_() % unsigned(std::max(count, 1))); }

    void Step() {
        switch (records_.size() < FewRecords ? 0 : Below(19)) {
            case 0: return Insert();
            case 1: return DeleteFocused();
            case 2: return Below(4) ? Select() : DeleteSelected();
            case 3: return Sort(Below(ItemsInAll), Order(Below(3)));
            case 4: return Below(3) ? Expand() : Group(Below(Groupable), Below(Groupable + 1) - 1);
            case 5: return Filter();
            case 6: return ExpandAll(Below(2));
            case 7: return Select();
            case 8:
            case 9: return Focus();
            case 10:
            case 11: return Change();
            case 12: return Edit();
            case 13: return SelectRange();
            case 14: return EditAndFilter();
            case 15: return EditAmount();
            case 16: return DeleteAny();
            default: return Expand();
        }
    }

    void Compare() {
        const std::vector<Row> rows = Rows();
        ASSERT_EQ(table_.RowCount(), int(rows.size()));
        for (int i = 0; i < int(rows.size()); ++i) {
            const TqvRowInfo info = table_.GetRowInfo(i);
            const Row& row = rows[std::size_t(i)];
            ASSERT_EQ(info.Level, row.Level()) << i;
            ASSERT_EQ(table_.GetValue(info.RecordIndex, Number), Variant(row.FirstRecord)) << i;
            ASSERT_EQ(table_.IsRowSelected(i), std::ranges::find(selected_, row) != selected_.end()) << i;
            if (row.Record == Null) {
                ASSERT_EQ(info.IsExpanded, expanded_.contains(row.Group)) << i;
                ASSERT_EQ(table_.Groups()[table_.Groups().GroupOfRow(i)].Summaries.at(0), Variant(row.Sum)) << i;
            }
        }
        ASSERT_EQ(table_.GetFocusedRowIndex(), IndexOf(rows, focus_));
        ASSERT_EQ(table_.GetSelectionAnchorRowIndex(), IndexOf(rows, anchor_));
        const std::vector<const Record*> all = Listed(false);
        const double sum = std::accumulate(all.begin(), all.end(), 0.0,
                                           [](double total, const Record* record) { return total + record->Amount; });
        ASSERT_EQ(table_.Summary().GetFooterSummaryValue(0), all.empty() ? Variant::Null() : Variant(sum));
    }

private:
    // ---- the model: which rows there are ----

    std::vector<const Record*> Listed(bool sorted) const {
        std::vector<const Record*> listed;
        for (const Record& record : records_)
            if (!filter_ || (filter_ == Operator::Less) == (record.Amount < Limit))
                listed.push_back(&record);
        std::vector<std::pair<int, Order>> fields;
        for (const int item : grouped_)
            fields.push_back({item, DirectionOf(item)});
        fields.insert(fields.end(), sorted_.begin(), sorted_.end());
        if (sorted)
            std::ranges::stable_sort(listed, [&](const Record* a, const Record* b) {
                for (const auto& [item, order] : fields)
                    if (ValueOf(*a, item) != ValueOf(*b, item))
                        return (ValueOf(*a, item) < ValueOf(*b, item)) == (order == Order::Ascending);
                return false;
            });
        return listed;
    }
    static double ValueOf(const Record& record, int item) {
        return item == Amount ? record.Amount : item == Number ? record.Number : record.Values[std::size_t(item)];
    }
    Order OrderOf(int item) const {
        const auto found = std::ranges::find(sorted_, item, &std::pair<int, Order>::first);
        return found == sorted_.end() ? Order::None : found->second;
    }
    Order DirectionOf(int item) const { return OrderOf(item) == Order::None ? Order::Ascending : OrderOf(item); }

    std::vector<Row> Rows() const {
        std::vector<Row> rows;
        AddRows(rows, Listed(true), {});
        return rows;
    }
    void AddRows(std::vector<Row>& rows, const std::vector<const Record*>& listed, const Path& around) const {
        if (around.size() == grouped_.size()) {
            for (const Record* record : listed)
                rows.push_back({around, record->Number, record->Number});
            return;
        }
        const std::size_t item = std::size_t(grouped_[around.size()]);
        for (std::size_t first = 0, last = 0; first < listed.size(); first = last) {
            while (last < listed.size() && listed[last]->Values[item] == listed[first]->Values[item])
                ++last;
            const std::vector<const Record*> inside(listed.begin() + long(first), listed.begin() + long(last));
            Path path = around;
            path.push_back(listed[first]->Values[item]);
            rows.push_back({path, Null, inside[0]->Number});
            for (const Record* record : inside)
                rows.back().Sum += record->Amount;
            if (expanded_.contains(path))
                AddRows(rows, inside, path);
        }
    }

    Path PathOf(int number) const {
        const Record& record = *std::ranges::find(records_, number, &Record::Number);
        Path path;
        for (const int item : grouped_)
            path.push_back(record.Values[std::size_t(item)]);
        return path;
    }
    static int IndexOf(const std::vector<Row>& rows, const Row& row) {
        return row.FirstRecord == Null ? -1 : int(std::ranges::find(rows, row) - rows.begin());
    }

    // ---- the model: what happens to states when records or their order change ----

    template <class Work>
    void Changing(Work work, int changed = Null) {
        const int level = focus_.Level();
        const std::vector<int> rest =
            changed != Null && changed == focus_.FirstRecord ? RestOfFocusedGroup() : std::vector<int>();
        work();

        const std::vector<const Record*> listed = Listed(true);
        const auto is_listed = [&](int number) {
            return std::ranges::find(listed, number, &Record::Number) != listed.end();
        };
        std::erase_if(expanded_, [&](const Path& path) {
            return std::ranges::none_of(listed, [&](const Record* record) {
                const Path own = PathOf(record->Number);
                return path.size() <= own.size() && std::equal(path.begin(), path.end(), own.begin());
            });
        });
        if (const auto staying = std::ranges::find_if(rest, is_listed); staying != rest.end())
            focus_.FirstRecord = *staying;
        if (!is_listed(focus_.FirstRecord))
            focus_ = {};
        else
            FocusOn(focus_.FirstRecord, level);
        if (former_focus_ != Null && !IsInFocusedGroup(former_focus_))
            former_focus_ = Null;
        KeepVisibleSelection();
    }
    // The focused group without its first record, which may go to another group. The focus doesn't go with it.
    std::vector<int> RestOfFocusedGroup() const {
        std::vector<int> rest;
        for (const Record* const record : Listed(true)) {
            const Path path = PathOf(record->Number);
            if (focus_.Record == Null && record->Number != focus_.FirstRecord &&
                std::equal(focus_.Group.begin(), focus_.Group.end(), path.begin()))
                rest.push_back(record->Number);
        }
        return rest;
    }
    // The row of a record, or of its group at that level; collapsed groups around it open.
    void FocusOn(int number, int level) {
        const Path path = PathOf(number);
        const int depth = std::min(level + 1, int(path.size()));
        const bool is_record = level >= int(path.size());
        for (int i = 1; i < depth + is_record; ++i)
            expanded_.insert(Path(path.begin(), path.begin() + i));
        const std::vector<Row> rows = Rows();
        const Row wanted{Path(path.begin(), path.begin() + depth), is_record ? number : Null};
        focus_ = *std::ranges::find(rows, wanted);
    }
    void KeepVisibleSelection() {
        const std::vector<Row> rows = Rows();
        const auto is_hidden = [&](const Row& row) { return std::ranges::find(rows, row) == rows.end(); };
        const auto follow = [&](Row& row) {
            if (std::ranges::find(records_, row.Record, &Record::Number) != records_.end())
                row.Group = PathOf(row.Record);
        };
        std::ranges::for_each(selected_, follow);
        std::erase_if(selected_, is_hidden);
        follow(anchor_);
        if (is_hidden(anchor_))
            anchor_ = GroupThatHides(anchor_);
    }
    // The collapsed group around a row. None when its records are gone.
    Row GroupThatHides(Row row) const {
        const auto is_in_row = [&](const Record* record) {
            const Path path = PathOf(record->Number);
            return (row.Record == Null || row.Record == record->Number) && row.Group.size() <= path.size() &&
                   std::equal(row.Group.begin(), row.Group.end(), path.begin());
        };
        if (std::ranges::none_of(Listed(false), is_in_row))
            return {};
        row.Record = Null;
        const std::vector<Row> rows = Rows();
        while (!row.Group.empty() && std::ranges::find(rows, row) == rows.end())
            row.Group.pop_back();
        return row.Group.empty() ? Row() : *std::ranges::find(rows, row);
    }

    // A group that has the focus from one of its records gives it back when all groups open, or when there are none.
    void FocusGivenBack() {
        const int former = std::exchange(former_focus_, Null);
        if (former != Null && IsInFocusedGroup(former))
            FocusOn(former, int(grouped_.size()));
    }
    bool IsInFocusedGroup(int number) const {
        const std::vector<const Record*> listed = Listed(false);
        if (focus_.Record != Null || focus_.FirstRecord == Null ||
            std::ranges::find(listed, number, &Record::Number) == listed.end())
            return false;
        const Path path = PathOf(number);
        return focus_.Group.size() <= path.size() && std::equal(focus_.Group.begin(), focus_.Group.end(), path.begin());
    }

    // ---- steps ----

    void Insert() {
        const int at = Below(int(records_.size()) + 1);
        const Record made{{Below(3), Below(3), Below(3)}, Below(100) / 7.0, next_number_++};
        Changing([&] { records_.insert(records_.begin() + at, made); });
        const Updating update(table_);
        table_.InsertNewRecord(at);
        for (int item = 0; item < Groupable; ++item)
            table_.SetValue(at, item, made.Values[std::size_t(item)]);
        table_.SetValue(at, Amount, made.Amount);
        table_.SetValue(at, Number, made.Number);
    }

    void Change() {
        if (records_.empty())
            return;
        const std::size_t at = std::size_t(Below(int(records_.size())));
        const int item = Below(Groupable + 1), value = Below(3);
        const auto change = [&] {
            if (item == Amount)
                records_[at].Amount = value * 30.1;
            else
                records_[at].Values[std::size_t(item)] = value;
        };
        Changing(change, records_[at].Number);
        table_.SetValue(int(at), item, item == Amount ? Variant(value * 30.1) : Variant(value));
    }

    void Edit() {
        const int number = focus_.FirstRecord, item = Below(Groupable), value = Below(3);
        if (number == Null)
            return;
        table_.SetEditValue(item, value, TqvEditValueSource::Value);
        const bool posts = Below(2) == 0;
        const auto change = [&] {
            if (posts)
                std::ranges::find(records_, number, &Record::Number)->Values[std::size_t(item)] = value;
        };
        Changing(change, number);
        posts ? table_.Post() : table_.Cancel();
    }

    // When the filter hides the record, the focus goes where it would go if the record were deleted.
    void EditAmount() {
        const int number = focus_.FirstRecord, amount = Below(3) * 10;
        if (number == Null)
            return;
        if (filter_ && (filter_ == Operator::Less) != (amount < Limit))
            focus_ = RowToFocus({number}), former_focus_ = Null;
        Changing([&] { std::ranges::find(records_, number, &Record::Number)->Amount = amount; });
        table_.SetEditValue(Amount, amount, TqvEditValueSource::Value);
        table_.Post();
    }

    // Another filter posts what is being edited, and the focus goes where it would have gone without that.
    void EditAndFilter() {
        const int number = focus_.FirstRecord;
        if (number == Null)
            return;
        table_.SetEditValue(Amount, 20, TqvEditValueSource::Value);
        std::ranges::find(records_, number, &Record::Number)->Amount = 20;
        Filter(number);
    }

    void Focus() {
        const std::vector<Row> rows = Rows();
        const int row = Below(int(rows.size()) + 1) - 1;
        former_focus_ = Null;
        focus_ = row < 0 ? Row() : rows[std::size_t(row)];
        table_.ChangeFocusedRowIndex(row);
    }

    void Select() {
        const std::vector<Row> rows = Rows();
        if (rows.empty())
            return;
        const int row = Below(int(rows.size()));
        const bool select = std::ranges::find(selected_, rows[std::size_t(row)]) == selected_.end();
        if (select)
            selected_.push_back(rows[std::size_t(row)]);
        else
            std::erase(selected_, rows[std::size_t(row)]);
        if (!select && anchor_ == rows[std::size_t(row)])
            anchor_ = {};
        table_.ChangeRowSelection(row, select);
    }

    void SelectRange() {
        const std::vector<Row> rows = Rows();
        if (rows.empty())
            return;
        const int row = Below(int(rows.size())), anchor = IndexOf(rows, anchor_);
        if (anchor < 0 || Below(2) == 0) {
            anchor_ = rows[std::size_t(row)];
            return table_.SetSelectionAnchor(row);
        }
        selected_.assign(rows.begin() + std::min(row, anchor), rows.begin() + std::max(row, anchor) + 1);
        table_.SelectFromAnchor(row, false);
    }

    void Expand() {
        const std::vector<Row> rows = Rows();
        if (rows.empty() || grouped_.empty())
            return;
        const int at = Below(int(rows.size()));
        const Path& path = rows[std::size_t(at)].Group;
        const bool expand = !expanded_.contains(path);
        if (expand)
            expanded_.insert(path);
        else
            expanded_.erase(path);
        AfterCollapsing();
        table_.ChangeExpanding(at, expand, false);
    }

    void ExpandAll(bool expand) {
        if (grouped_.empty())
            return;
        expanded_.clear();
        for (const Record* record : Listed(false))
            for (Path path = PathOf(record->Number); expand && !path.empty(); path.pop_back())
                expanded_.insert(path);
        AfterCollapsing();
        if (expand)
            FocusGivenBack();
        expand ? table_.FullExpand() : table_.FullCollapse();
    }

    // The group around a hidden row gets the focus.
    void AfterCollapsing() {
        const std::vector<Row> rows = Rows();
        if (focus_.FirstRecord != Null && std::ranges::find(rows, focus_) == rows.end()) {
            focus_.Record = former_focus_ = Null;
            while (std::ranges::find(rows, focus_) == rows.end())
                focus_.Group.pop_back();
            focus_ = *std::ranges::find(rows, focus_);
        }
        KeepVisibleSelection();
    }

    void Sort(int item, Order order) {
        if (OrderOf(item) == order)
            return;
        Changing([&] {
            const auto found = std::ranges::find(sorted_, item, &std::pair<int, Order>::first);
            if (order == Order::None)
                std::erase_if(sorted_, [&](const auto& entry) { return entry.first == item; });
            else if (found != sorted_.end())
                found->second = order;
            else
                sorted_.push_back({item, order});
        });
        table_.SetItemSortOrder(item, order);
    }

    void Group(int item, int level) {
        std::vector<int> grouped = grouped_;
        std::erase(grouped, item);
        if (level >= 0)
            grouped.insert(grouped.begin() + std::min(level, int(grouped.size())), item);
        if (grouped == grouped_)
            return;
        const int focused = focus_.Record;
        Changing([&] {
            expanded_.clear();
            std::erase_if(selected_, [&](const Row& row) { return !grouped.empty() || row.Record == Null; });
            if (!grouped.empty() || anchor_.Record == Null)
                anchor_ = {};
            grouped_ = grouped;
        });
        if (focused != Null)
            former_focus_ = focused;
        if (grouped.empty())
            FocusGivenBack();
        table_.ChangeGroupIndex(item, level);
    }

    void Filter(int changed = Null) {
        const std::optional<Operator> filters[] = {std::nullopt, Operator::Less, Operator::GreaterEqual};
        const auto filter = filters[Below(3)];
        if (filter == filter_ && !table_.IsEditing())
            return;
        Changing([&] { filter_ = filter; }, changed);
        if (focus_.FirstRecord == Null && !Rows().empty() && Listed(false).size() < records_.size())
            focus_ = Rows()[0];
        const Updating update(table_.Filter());
        table_.Filter().ClearConditions();
        if (filter)
            table_.Filter().AddCondition(nullptr, table_.GetItem(Amount), *filter, Limit, {});
        table_.Filter().SetActive(true);
        table_.Filter().MarkChanged();
    }

    void DeleteFocused() {
        if (focus_.FirstRecord != Null)
            Delete({focus_});
        table_.DeleteFocused();
    }
    // As a program does. A focused record leaves no focus, and a focused group goes on with the rest of its records.
    void DeleteAny() {
        const int at = Below(int(records_.size()));
        const int number = records_[std::size_t(at)].Number;
        Changing([&] { records_.erase(records_.begin() + at); }, number);
        table_.DeleteRecordAt(at);
    }
    void DeleteSelected() {
        if (!selected_.empty())
            Delete(selected_);
        table_.DeleteSelection();
    }
    // The row of a group stands for all its records, unless it is open and some of them are marked, or the one above.
    void Delete(const std::vector<Row>& marked) {
        std::set<int> gone;
        for (const Row& row : marked)
            if (row.Record != Null)
                gone.insert(row.Record);
        std::vector<Row> rows = Rows();
        for (const Row& row : rows | std::views::reverse) {
            if (row.Record != Null || std::ranges::find(marked, row) == marked.end())
                continue;
            std::vector<int> inside;
            int above = Null;
            for (const Record* record : Listed(true)) {
                const Path path = PathOf(record->Number);
                if (std::equal(row.Group.begin(), row.Group.end(), path.begin()))
                    inside.push_back(record->Number);
                else if (inside.empty())
                    above = record->Number;
            }
            const auto is_gone = [&](int number) { return gone.contains(number); };
            if (!expanded_.contains(row.Group) || !(std::ranges::any_of(inside, is_gone) || is_gone(above)))
                gone.insert(inside.begin(), inside.end());
        }
        if (gone.contains(focus_.FirstRecord))
            former_focus_ = Null;
        focus_ = RowToFocus(gone);
        selected_.clear();
        Changing([&] { std::erase_if(records_, [&](const Record& record) { return gone.contains(record.Number); }); });
    }
    // The next row that stays, or the previous one, whichever stands at the same level. From a record to a record.
    Row RowToFocus(const std::set<int>& gone) const {
        const std::vector<Row> rows = Rows();
        const std::vector<const Record*> listed = Listed(true);
        const auto first_left = [&](const Row& row) {
            for (const Record* record : listed) {
                const Path path = PathOf(record->Number);
                const bool is_inside = row.Record == Null ? std::equal(row.Group.begin(), row.Group.end(), path.begin())
                                                          : row.Record == record->Number;
                if (is_inside && !gone.contains(record->Number))
                    return record->Number;
            }
            return Null;
        };
        if (focus_.FirstRecord == Null)
            return {};
        const int at = IndexOf(rows, focus_);
        Row next, previous;
        for (int i = at; i < int(rows.size()) && next.FirstRecord == Null; ++i) {
            next = rows[std::size_t(i)];
            next.FirstRecord = first_left(next);
        }
        for (int i = at - 1; i >= 0 && previous.FirstRecord == Null; --i) {
            previous = rows[std::size_t(i)];
            previous.FirstRecord = first_left(previous);
        }
        const bool has_next = next.FirstRecord != Null, has_previous = previous.FirstRecord != Null;
        if (has_next && (next == focus_ || next.Level() == focus_.Level()))
            return next;
        const Row& row = has_previous && (!has_next || previous.Level() == focus_.Level()) ? previous : next;
        const int number = row.FirstRecord;
        return focus_.Record == Null || number == Null ? row : Row{PathOf(number), number, number};
    }

    static constexpr double Limit = 10;
    static constexpr std::size_t FewRecords = 12;

    std::mt19937 random_{WalkSeed(11)};
    ListSource source_{ItemsInAll};
    SampleController table_;
    std::vector<Record> records_;
    std::vector<int> grouped_;
    std::vector<std::pair<int, Order>> sorted_;
    std::set<Path> expanded_;
    std::vector<Row> selected_;
    Row focus_, anchor_;
    int former_focus_ = Null;
    std::optional<Operator> filter_;
    int next_number_ = 1;
};

}  // namespace

void CompareSteps(bool has_source, int steps) {
    Model model(has_source);
    for (int step = 0; step < steps; ++step) {
        model.Step();
        ASSERT_NO_FATAL_FAILURE(model.Compare()) << "after step " << step;
    }
}

TEST(DataRows, EqualAPlainModel) { CompareSteps(false, 10'000); }
TEST(DataRows, OfASourceDoSoToo) { CompareSteps(true, 3'000); }

}  // namespace kwv::rows_model
