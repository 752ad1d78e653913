#include "library/data/controller/table/source_records.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "platform/base/scope.h"

#include <unordered_map>

namespace kwv {

namespace {

// Where each of the wanted numbers stands among all; −1 when it isn't there.
std::vector<int> PlacesIn(const std::vector<int>& all, std::vector<int> wanted) {
    if (wanted.empty())
        return {};
    std::unordered_map<int, int> places(all.size());
    for (int place = 0; const int number : all)
        places.emplace(number, place++);
    for (int& number : wanted) {
        const auto found = places.find(number);
        number = found == places.end() ? -1 : found->second;
    }
    return wanted;
}

}  // namespace

void SourceRecords::Attach(TqvCustomRecordSource* source) {
    source_ = source;
    numbers_ = {};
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
    RecordShift shift(PlacesIn(numbers, numbers_.All()));
    numbers_ = GapList(std::move(numbers));
    return shift;
}

void SourceRecords::Insert(int record) {
    if (!source_)
        return;
    const InScope busy(is_busy_, true);
    const int made = record == Count() ? source_->AppendSourceRecord(controller_)
                                       : source_->InsertRecord(controller_, NumberOf(record));
    numbers_.Insert(record, made);
}

void SourceRecords::Delete(int record) {
    if (!source_)
        return;
    const InScope busy(is_busy_, true);
    source_->DeleteSourceRecord(NumberOf(record));
    numbers_.Remove(record);
}

int SourceRecords::Find(int number) const {
    for (int record = 0; record < Count(); ++record)
        if (NumberOf(record) == number)
            return record;
    return -1;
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
    std::vector<int> sorted = numbers_.All();
    if (!source_ || !source_->Sort(controller_, sorted))
        return std::nullopt;
    return PlacesIn(sorted, numbers_.All());
}

}  // namespace kwv
