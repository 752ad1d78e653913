#include "library/data/controller/source_records.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/data_details.h"
#include "platform/base/scope.h"

#include <unordered_map>

void SourceRecords::Attach(TqvCustomRecordSource* source) {
    source_ = source;
    numbers_.clear();
    if (!source)
        return;
    auto& controllers = source->controllers_;
    std::erase_if(controllers, [this](const auto& known) { return !known || known == &controller_; });
    controllers.emplace_back(controller_);
}

void SourceRecords::Load() {
    if (source_)
        numbers_ = controller_.Details().IsPattern() ? std::vector<int>() : source_->LoadRecords(controller_);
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
    std::unordered_map<int, int> place_of;
    for (const int number : sorted)
        place_of.emplace(number, int(place_of.size()));
    std::vector<int> places;
    for (const int number : numbers_)
        places.push_back(place_of[number]);
    return places;
}
