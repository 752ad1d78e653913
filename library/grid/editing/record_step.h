// A step from the record in edit to its neighbour, around something that may post the record. Where the filter hides it
// then, the neighbour has the focus already, and another step would pass that one by. And while a handler is busy with
// the value, somebody may click on a third one.
#pragma once

#include "library/data/controller/data_controller.h"
#include "library/grid/table/custom_table_controller.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

class RecordStep {
public:
    explicit RecordStep(const TqvCustomDataController& data) : data_(data) {}

    // Called when the record is still in edit, but its source may have moved it.
    void Follow() { place_ = data_.GetFocusedDataRowIndex(); }
    // Whether somebody, or a handler of the value, has gone to another record by now, or has begun one.
    bool IsOvertaken() const {
        return data_.GetFocusedRecordIndex() != left_ && (wait_.HasSeenPress() || data_.GetFilteredIndex(left_) >= 0 ||
                                                          data_.GetEditState() == TqvDataEditState::Inserting);
    }
    bool IsDone(Way way) const {
        const bool is_hidden = edited_ >= 0 && data_.GetFilteredIndex(edited_) < 0 && data_.GetFocusedRowIndex() >= 0;
        return IsOvertaken() || (is_hidden && (way == Way::Forward) == (data_.GetFocusedDataRowIndex() >= place_));
    }

private:
    const TqvCustomDataController& data_;
    const KeysWait wait_;
    const HeldRecord left_{data_, data_.GetFocusedRecordIndex()};
    const HeldRecord edited_{data_, data_.IsEditing() ? data_.GetEditingRecordIndex() : NoRecord};
    int place_ = data_.GetFocusedDataRowIndex();
};

}  // namespace kwv
