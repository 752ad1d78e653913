// The records of a source, as a data controller counts them. Without a source nothing happens here.
#pragma once

#include "library/data/controller/table/record_shift.h"
#include "library/data/controller/table/record_source.h"
#include "library/data/storage/gap_list.h"

#include <optional>

namespace kwv {

class SourceRecords {
public:
    explicit SourceRecords(TqvCustomDataController& controller) : controller_(controller) {}

    TqvCustomRecordSource* Source() const { return source_; }
    void Attach(TqvCustomRecordSource* source);
    bool IsBusy() const { return is_busy_; }  // the source is making a change for this controller

    int Count() const { return numbers_.Count(); }
    RecordShift Load();       // says where the former ones are now
    void Insert(int record);  // before that one, or as the last
    void Delete(int record);
    int Find(int number) const;  // −1

    Variant GetValue(int record, int item) const { return source_->GetValue(NumberOf(record), item); }
    QString GetDisplayText(int record, int item) const { return source_->GetDisplayText(NumberOf(record), item); }
    Variant GetRecordID(int record) const { return source_->GetRecordID(NumberOf(record)); }
    void SetValue(int record, int item, const Variant& value);
    int Compare(int record1, int record2, int item) const;
    bool HasDetails(int record, int relation) const;

    // The place of each record, if the source sorts by itself.
    std::optional<std::vector<int>> Sort() const;

private:
    int NumberOf(int record) const { return numbers_[record]; }

    TqvCustomDataController& controller_;
    TqvCustomRecordSource* source_ = nullptr;
    GapList numbers_;  // by which the source knows them
    bool is_busy_ = false;
};

}  // namespace kwv
