#include "library/data/controller/held_record.h"

#include "library/data/controller/data_controller.h"

namespace kwv {

HeldRecord::HeldRecord(const TqvCustomDataController& data, int record) {
    const auto number = std::make_shared<int>(record);
    number_ = number;
    if (record >= 0)
        following_ = data.followers_.Add([number](const RecordShift& shift) { shift.Follow(*number); });
}

}  // namespace kwv
