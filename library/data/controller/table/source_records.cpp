#include "library/data/controller/table/source_records.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/values/order.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <ranges>

namespace kwv {

namespace {

// Where each of the wanted numbers stands among all; −1 when it isn't there.
std::vector<int> PlacesIn(const std::vector<int>& all, std::vector<int> wanted) {
    if (wanted.empty())
        return {};
    const GapList list(all);
    const NumberPlaces places(list);
    for (int& number : wanted)
        number = places.Find(list, number);
    return wanted;
}

// The same by their IDs. Mostly a few have come or gone in one place, so only what lies between those that still begin
// and end both lists is searched.
std::vector<int> PlacesByID(const std::vector<Variant>& all, const std::vector<Variant>& wanted) {
    const auto is_same = [](const Variant& a, const Variant& b) { return a.HasValue() && SortOrder(a, b) == 0; };
    const auto [from, wanted_from] = std::ranges::mismatch(all, wanted, is_same);
    const auto [to, wanted_to] = std::mismatch(all.rbegin(), std::make_reverse_iterator(from), wanted.rbegin(),
                                               std::make_reverse_iterator(wanted_from), is_same);
    const int first = int(wanted_from - wanted.begin()), last = int(wanted_to.base() - wanted.begin());
    std::vector<int> found(wanted.size(), -1);
    std::iota(found.begin(), found.begin() + first, 0);
    std::iota(found.begin() + last, found.end(), int(to.base() - all.begin()));

    const auto comes_before = [](const Variant& a, const Variant& b) { return SortOrder(a, b) < 0; };
    std::multimap<Variant, int, decltype(comes_before)> places(comes_before);
    for (auto id = from; id != to.base(); ++id)
        if (id->HasValue())
            places.emplace(*id, int(id - all.begin()));
    for (int i = first; i < last; ++i) {
        const auto place = places.find(wanted[std::size_t(i)]);
        if (place == places.end())
            continue;
        found[std::size_t(i)] = place->second;
        places.erase(place);  // no two records come to one place
    }
    return found;
}

std::vector<int> RecordsWithoutID(const std::vector<Variant>& ids) {
    std::vector<int> records;
    for (int record = 0; record < int(ids.size()); ++record)
        if (!ids[std::size_t(record)].HasValue())
            records.push_back(record);
    return records;
}

// These records are where none of the others is: each where its number is, or when numbers are places in a list and
// have moved, the one that comes as late among them.
void FindByNumber(const std::vector<int>& records, const std::vector<int>& free,
                  const std::vector<int>& places_by_number, bool may_have_moved, std::vector<int>& places) {
    const auto keeps_number = [&](int record) {
        return std::ranges::binary_search(free, places_by_number[std::size_t(record)]);
    };
    const bool have_moved =
        may_have_moved && free.size() == records.size() && !std::ranges::all_of(records, keeps_number);
    for (std::size_t i = 0; i < records.size(); ++i)
        if (const std::size_t record = std::size_t(records[i]); have_moved || keeps_number(records[i]))
            places[record] = have_moved ? free[i] : places_by_number[record];
}

// Where no record has come to yet.
std::vector<int> FreePlaces(const std::vector<int>& places, int count) {
    std::vector<bool> is_taken(std::size_t(count), false);
    for (const int place : places)
        if (place >= 0)
            is_taken[std::size_t(place)] = true;
    std::vector<int> free;
    for (int place = 0; place < count; ++place)
        if (!is_taken[std::size_t(place)])
            free.push_back(place);
    return free;
}

// With its value, or when it was saved, a record may have got another ID.
void FindRenamed(int record, std::vector<int>& places, int count) {
    int& place = places[std::size_t(record)];
    if (place < 0 && int(places.size()) == count && std::ranges::count(places, -1) == 1)
        place = FreePlaces(places, count).front();
}

}  // namespace

// All changes of the numbers pass here.
GapList& SourceRecords::ChangeNumbers() {
    index_.reset();
    searches_ = 0;
    are_places_ = false;
    return numbers_;
}

void SourceRecords::Attach(TqvCustomRecordSource* source) {
    source_ = source;
    ChangeNumbers() = {};
    ids_ = {};
    is_outdated_ = false;
    if (!source)
        return;
    auto& controllers = source->controllers_;
    std::erase_if(controllers, [this](const auto& known) { return !known || known == &controller_; });
    controllers.emplace_back(controller_);
}

// When it fails, the former ones stay.
SourceRecords::Listed SourceRecords::AskForAll() {
    const InScope busy(is_busy_, true);
    is_outdated_ = false;
    Listed listed;
    if (!controller_.Details().IsPattern() && !controller_.Details().HasLostMaster())
        listed.Numbers = source_->LoadRecords(controller_);
    is_outdated_ = false;  // these are the newest
    if (HasIDs())
        for (const int number : listed.Numbers)
            listed.IDs.push_back(source_->GetRecordID(number));
    return listed;
}

std::optional<SourceRecords::Listed> SourceRecords::AskForOthers(std::optional<int> made) {
    const bool has_told = is_outdated_;
    is_outdated_ |= HasIDs();
    if (IsAsked() || !std::exchange(is_outdated_, false) || IsWindow())  // else when it has returned
        return {};
    Listed listed = AskForAll();
    const auto is_same = [](const Variant& a, const Variant& b) { return a.IsSameAs(b); };
    const bool has_others =
        (has_told && HasIDs()) || listed.Numbers != numbers_.All() || !std::ranges::equal(listed.IDs, ids_, is_same);
    const bool has_made = !made || std::ranges::find(listed.Numbers, *made) != listed.Numbers.end();
    return has_others && has_made ? std::optional(std::move(listed)) : std::nullopt;
}

RecordShift SourceRecords::Load(std::optional<Listed> listed) {
    auto [numbers, ids] = listed ? std::move(*listed) : AskForAll();
    std::optional<int> renamed = std::exchange(renamed_, std::nullopt);
    if (!renamed)
        renamed = controller_.RecordBeingSaved();
    std::vector<int> places = PlacesIn(numbers, numbers_.All());
    if (HasIDs()) {
        const std::vector<int> places_by_number = std::exchange(places, PlacesByID(ids, ids_));
        std::vector<int> made = RecordsWithoutID(ids_);  // a new record may have no ID until it is saved
        FindByNumber(made, RecordsWithoutID(ids), places_by_number, true, places);
        // What was saved has one now. What is still typed has none, and so has gone. Another one in edit may have, too.
        const int in_edit = controller_.IsEditing() ? controller_.GetEditingRecordIndex() : -1;
        const int unsaved = controller_.IsEditingUnsaved() && in_edit != renamed ? in_edit : -1;
        std::erase_if(made, [&](int record) { return record == unsaved || places[std::size_t(record)] >= 0; });
        if (!made.empty())
            FindByNumber(made, FreePlaces(places, int(ids.size())), places_by_number,
                         std::ranges::find(made, in_edit) == made.end(), places);
        if (renamed)
            FindRenamed(*renamed, places, int(ids.size()));
        ids_ = std::move(ids);
    }
    const bool are_places = std::ranges::equal(numbers, std::views::iota(0, int(numbers.size())));
    ChangeNumbers() = GapList(std::move(numbers));
    are_places_ = are_places;
    return RecordShift(std::move(places));
}

bool SourceRecords::IsWindow() const { return controller_.IsGridMode(); }

int SourceRecords::Insert(int record) {
    if (!source_)
        return 0;
    const InScope busy(is_busy_, true);
    const int made = record == Count() ? source_->AppendSourceRecord(controller_)
                                       : source_->InsertRecord(controller_, NumberOf(record));
    Variant id = Variant::Null();
    if (HasIDs())
        Guarded([&] { id = source_->GetRecordID(made); });              // else it is asked for when all are loaded
    const bool are_places = HasIDs() && are_places_ && made == record;  // then those behind it have the next ones now
    ChangeNumbers().Insert(are_places ? Count() : record, are_places ? Count() : made);
    are_places_ = are_places;
    if (HasIDs())
        ids_.insert(ids_.begin() + record, id);
    return made;
}

void SourceRecords::Register(int number) {
    ChangeNumbers().Insert(Count(), number);
    if (HasIDs())
        ids_.push_back(source_->GetRecordID(number));
}

void SourceRecords::Delete(int record) {
    if (!source_)
        return;
    const InScope busy(is_busy_, true);
    source_->DeleteSourceRecord(NumberOf(record));
    const bool are_places = HasIDs() && are_places_;
    ChangeNumbers().Remove(are_places ? Count() - 1 : record);
    are_places_ = are_places;
    if (HasIDs())
        ids_.erase(ids_.begin() + record);
}

// Only some of the records stand below one of another table.
bool SourceRecords::FollowsPlaces(int first, int count) const {
    return are_places_ && !IsAsked() && !IsWindow() && !controller_.Details().IsDetailMode() && first >= 0 &&
           count >= 0 && first <= Count();
}

bool SourceRecords::MakeRoom(int first, int count) {
    if (!FollowsPlaces(first, count))
        return false;
    for (int i = 0; i < count; ++i)
        ChangeNumbers().Insert(Count(), Count());
    are_places_ = true;
    if (!HasIDs())
        return true;
    std::vector<Variant> ids;
    for (int number = first; number < first + count; ++number)
        ids.push_back(source_->GetRecordID(number));
    ids_.insert(ids_.begin() + first, ids.begin(), ids.end());
    return true;
}

bool SourceRecords::CloseGap(int first, int count) {
    if (!FollowsPlaces(first, count) || first + count > Count())
        return false;
    ChangeNumbers().Remove(Count() - count, count);
    are_places_ = true;
    if (HasIDs())
        ids_.erase(ids_.begin() + first, ids_.begin() + first + count);
    return true;
}

bool SourceRecords::SetCount(int count) {
    const InScope busy(is_busy_, true);
    return source_->SetRecordCount(controller_, count);
}

// After a change of the numbers a few are found by a walk, beginning with the newest record. Only for more than that it
// pays to sort all.
int SourceRecords::Find(int number) const {
    constexpr int FewSearches = 8;
    if (written_ && NumberOf(*written_) == number)
        return *written_;
    if (!index_ && ++searches_ > FewSearches)
        index_.emplace(numbers_);
    if (index_)
        return index_->Find(numbers_, number);
    int record = Count() - 1;
    while (record >= 0 && NumberOf(record) != number)
        --record;
    return record;
}

int SourceRecords::HandleOf(int item) const { return source_->GetItemHandle(controller_, item); }

int SourceRecords::FindItem(int handle) const {
    for (int item = 0; item < controller_.ItemCount(); ++item)
        if (HandleOf(item) == handle)
            return item;
    return -1;
}

// The source may tell of other records while it is asked.
Variant SourceRecords::GetValue(int record, int item) const {
    Variant value = source_->GetValue(NumberOf(record), HandleOf(item));
    controller_.StopIfOvertaken();
    return value.IsEmpty() ? Variant::Null() : value;
}

QString SourceRecords::GetDisplayText(int record, int item) const {
    QString text = source_->GetDisplayText(NumberOf(record), HandleOf(item));
    controller_.StopIfOvertaken();
    return text;
}

void SourceRecords::SetValue(int record, int item, const Variant& value) {
    const InScope writing(written_, std::optional(record));
    source_->SetValue(NumberOf(record), HandleOf(item), value);
    if (is_outdated_)
        renamed_ = record;
    AskForID(record);
}

void SourceRecords::AskForID(int record) {
    if (HasIDs() && !is_outdated_)
        ids_[std::size_t(record)] = source_->GetRecordID(NumberOf(record));
}

int SourceRecords::Compare(int record1, int record2, int item) const {
    const int order = source_->CompareValues(NumberOf(record1), NumberOf(record2), HandleOf(item));
    controller_.StopIfOvertaken();
    return order;
}

bool SourceRecords::HasDetails(int record, int relation) const {
    return source_ && source_->HasDetailRecords(NumberOf(record), relation);
}

std::optional<std::vector<int>> SourceRecords::Sort() const {
    std::vector<int> sorted = numbers_.All();
    const bool is_sorted = source_ && source_->Sort(controller_, sorted);
    controller_.StopIfOvertaken();
    if (!is_sorted)
        return std::nullopt;
    return PlacesIn(sorted, numbers_.All());
}

}  // namespace kwv
