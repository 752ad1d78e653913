#include "library/data/controller/table/source_records.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "platform/base/scope.h"

#include <unordered_map>

namespace kwv {

namespace {

std::unordered_map<int, int> PlacesIn(const std::vector<int>& numbers) {
    std::unordered_map<int, int> places;
    for (const int number : numbers)
        places.emplace(number, int(places.size()));
    return places;
}

}  // namespace

void SourceRecords::Attach(TqvCustomRecordSource* source) {
    source_ = source;
    numbers_.clear();
    if (!source)
        return;
    auto& controllers = source->controllers_;
    std::erase_if(controllers, [this](const auto& known) { return !known || known == &controller_; });
    controllers.emplace_back(controller_);
}

RecordShift SourceRecords::Load() {
    std::vector<int> numbers;
    if (!controller_.Details().IsPattern())
        numbers = source_->LoadRecords(controller_);
    const std::vector<int> before = std::exchange(numbers_, std::move(numbers));
    const std::unordered_map<int, int> places = PlacesIn(numbers_);
    std::vector<int> moved;
    for (const int number : before)
        moved.push_back(places.contains(number) ? places.at(number) : -1);
    return RecordShift(std::move(moved));
}

void SourceRecords::Insert(int record) {
    if (!source_)
        return;
    const InScope busy(is_busy_, true);
    const int made = record == Count() ? source_->AppendSourceRecord(controller_)
                                       : source_->InsertRecord(controller_, NumberOf(record));
    numbers_.insert(numbers_.begin() + record, made);
}

void SourceRecords::Delete(int record) {
    if (!source_)
        return;
    const InScope busy(is_busy_, true);
    source_->DeleteSourceRecord(NumberOf(record));
    numbers_.erase(numbers_.begin() + record);
}

int SourceRecords::Find(int number) const {
    const auto found = std::ranges::find(numbers_, number);
    return found == numbers_.end() ? -1 : int(found - numbers_.begin());
}

void SourceRecords::SetValue(int record, int item, const Variant& value) {
    const InScope busy(is_busy_, true);
    source_->SetValue(NumberOf(record), item, value);
}

int SourceRecords::Compare(int record1, int record2, int item) const {
    return source_->CompareValues(NumberOf(record1), NumberOf(record2), item);
}

bool SourceRecords::HasDetails(int record, int relation) const {
    return source_ && source_->HasDetailRecords(NumberOf(record), relation);
}

std::optional<std::vector<int>> SourceRecords::Sort() const {
    std::vector<int> sorted = numbers_;
    if (!source_ || !source_->Sort(controller_, sorted))
        return std::nullopt;
    std::unordered_map<int, int> places = PlacesIn(sorted);
    std::vector<int> place_of_each;
    for (const int number : numbers_)
        place_of_each.push_back(places[number]);
    return place_of_each;
}

}  // namespace kwv
