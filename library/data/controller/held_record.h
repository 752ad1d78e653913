// The number of a record, for whoever goes on with that record after others have run: a handler, a source, the person.
//
//     const HeldRecord record(data, data.GetFocusedRecordIndex());
//     AskThePerson();
//     if (record != NoRecord)  // it is still there, under whichever number
//         data.DeleteRecordAt(record);
//
// It is used like an int. When records come, go or change places, it follows by itself, and it is NoRecord once its own
// has gone. Internal records, such as that of the new-item row, keep their negative numbers. A copy means the same
// record. To hold another one, assign a new HeldRecord.
#pragma once

#include "library/data/controller/table/record_shift.h"
#include "platform/base/listeners.h"

namespace kwv {

class TqvCustomDataController;

class HeldRecord {
public:
    HeldRecord() = default;  // none
    HeldRecord(const TqvCustomDataController& data, int record);

    operator int() const { return number_ ? *number_ : NoRecord; }

private:
    std::shared_ptr<const int> number_;
    Listening following_;
};

}  // namespace kwv
