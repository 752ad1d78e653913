#include "library/data/controller/groups/record_list.h"

namespace kwv {

namespace {

constexpr int ManySearches = 8;  // from then on an index of all places is worth making

// The outermost level at which the two are in different groups.
int Difference(const RecordOrder& order, const EditedRecord& edited, int record1, int record2) {
    for (int* const record : {&record1, &record2}) {
        if (*record != edited.Record)
            continue;
        if (edited.SavedCopy == NoRecord && edited.Previous != NoRecord)
            return order.GroupLevels();
        if (const int stand_in = edited.SavedCopy != NoRecord ? edited.SavedCopy : edited.Next; stand_in != NoRecord)
            *record = stand_in;
    }
    return order.FirstDifference(record1, record2);
}

}  // namespace

std::vector<int> RecordsIn(const Bits& bits) {
    int count = 0;
    for (const std::uint64_t word : bits.Words())
        count += std::popcount(word);
    std::vector<int> records;
    records.reserve(std::size_t(count));
    for (std::size_t i = 0; i < bits.Words().size(); ++i)
        for (std::uint64_t word = bits.Words()[i]; word != 0; word &= word - 1)
            records.push_back(int(i) * Bits::WordSize + std::countr_zero(word));
    return records;
}

int RecordList::PlaceOf(int record) const {
    if (places_.empty() && ++searches_ <= ManySearches) {
        const auto found = std::ranges::find(records_, record);
        return found == records_.end() ? -1 : int(found - records_.begin());
    }
    if (places_.empty() && !records_.empty()) {
        places_.resize(std::size_t(*std::ranges::max_element(records_)) + 1, -1);
        for (int place = 0; place < Count(); ++place)
            places_[std::size_t(records_[std::size_t(place)])] = place;
    }
    return record >= 0 && std::size_t(record) < places_.size() ? places_[std::size_t(record)] : -1;
}

void RecordList::Assign(std::vector<int> records) {
    records_ = std::move(records);
    places_.clear();
    searches_ = 0;
    Groups.Clear();
    Groups.Number(Count());
}

std::vector<int> RecordList::InAscendingOrder() const {
    if (std::ranges::is_sorted(records_))
        return records_;
    Bits listed;
    listed.Resize(*std::ranges::max_element(records_) + 1);
    for (const int record : records_)
        listed.Set(record, true);
    return RecordsIn(listed);
}

void RecordList::Sort(const RecordOrder& order, const EditedRecord& edited) {
    std::vector<int> sorted = records_;
    const bool has_edited = edited.Record >= 0 && std::erase(sorted, edited.Record) > 0;
    const std::vector<std::uint16_t> differences = order.Sort(sorted);
    Assign(std::move(sorted));
    Groups.Build(order.GroupLevels(), differences);
    if (has_edited)
        Insert(edited.Record, order, edited);
    Groups.Number(Count());
}

void RecordList::SortGroups(const GroupTree::GroupOrder& order) {
    Groups.SortGroups(order, records_);
    places_.clear();
    searches_ = 0;
}

bool RecordList::Replace(std::span<const int> changed, const IsAccepted& is_accepted, const RecordOrder& order,
                         const EditedRecord& edited) {
    places_.clear();
    searches_ = 0;
    std::vector<int> moving(changed.begin(), changed.end());
    std::erase(moving, edited.Record);
    if (edited.Record >= 0)  // last, because its place depends on that of another one
        moving.push_back(edited.Record);
    ForgetSummaries(moving);
    std::vector<int> listed;
    for (const int record : moving)
        if (const auto found = std::ranges::find(records_, record); found != records_.end()) {
            listed.push_back(record);
            Remove(int(found - records_.begin()), order, edited);
        }
    std::vector<int> accepted;
    std::ranges::copy_if(moving, std::back_inserter(accepted),
                         [&](int record) { return record == edited.Record || is_accepted(record); });
    for (const int record : accepted)
        Insert(record, order, edited);
    Groups.Number(Count());
    ForgetSummaries(accepted);
    return accepted != listed;
}

// Those of the groups in which these records are.
void RecordList::ForgetSummaries(std::span<const int> records) {
    if (Groups.Levels() == 0)
        return;
    for (const int record : records)
        if (const auto found = std::ranges::find(records_, record); found != records_.end())
            for (int i = Groups.GroupOfRecord(int(found - records_.begin())); i >= 0; i = Groups[i].Parent)
                Groups[i].Summaries.clear();
}

int RecordList::PlaceFor(int record, const RecordOrder& order, const EditedRecord& edited) const {
    if (record == edited.Record && edited.Previous != NoRecord)
        return Count();
    const int compared = record == edited.Record && edited.Next != NoRecord ? edited.Next : record;
    const auto comes_before = [&](int listed) { return order.Compare(listed, compared) < 0; };
    return int(std::ranges::partition_point(records_, comes_before) - records_.begin());
}

void RecordList::Insert(int record, const RecordOrder& order, const EditedRecord& edited) {
    const int place = PlaceFor(record, order, edited);
    if (order.GroupLevels() > 0) {
        const int difference = place == 0 ? 0 : Difference(order, edited, (*this)[place - 1], record);
        const int difference_of_next =
            place == Count() ? order.GroupLevels() : Difference(order, edited, record, (*this)[place]);
        Groups.InsertRecord(place, difference, difference_of_next);
    }
    records_.insert(records_.begin() + place, record);
}

void RecordList::Remove(int place, const RecordOrder& order, const EditedRecord& edited) {
    const bool is_edited = (*this)[place] == edited.Record;
    // The values of records that are still to be moved say nothing about the groups in which they lie.
    int difference = std::min(Groups.DifferenceAt(place), Groups.DifferenceAt(place + 1));
    records_.erase(records_.begin() + place);
    if (order.GroupLevels() == 0)
        return;
    if (place == Count())
        difference = order.GroupLevels();
    else if (is_edited && place > 0)
        difference = Difference(order, edited, (*this)[place - 1], (*this)[place]);
    Groups.RemoveRecord(place, difference);
}

}  // namespace kwv
