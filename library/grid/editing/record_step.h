// A step from the record in edit to its neighbour, around something that may post the record. Where the filter hides it
// then, the neighbour has the focus already, and another step would pass that one by.
#pragma once

#include "library/data/controller/data_controller.h"
#include "library/grid/table/custom_table_controller.h"

namespace kwv {

class RecordStep {
public:
    explicit RecordStep(const TqvCustomDataController& data)
        : data_(&data), record_(data.IsEditing() ? data.GetEditingRecordIndex() : NoRecord),
          place_(data.GetFocusedDataRowIndex()) {}

    bool IsDone(Way way) const {
        const bool is_hidden = record_ >= 0 && data_->GetFilteredIndex(record_) < 0 && data_->GetFocusedRowIndex() >= 0;
        return is_hidden && (way == Way::Forward) == (data_->GetFocusedDataRowIndex() >= place_);
    }

private:
    const TqvCustomDataController* data_;
    int record_, place_;
};

}  // namespace kwv
