#include "library/data/controller/table/record_source.h"

#include "library/data/controller/data_controller.h"
#include "platform/base/guard.h"

namespace kwv {

template <class Work>
void TqvCustomRecordSource::ForEachController(const Work& work) {
    const auto present = controllers_;
    for (const auto& controller : present)
        if (controller && controller->CustomDataSource() == this)
            work(*controller);
}

TqvCustomRecordSource::~TqvCustomRecordSource() {
    ForEachController(
        [](TqvCustomDataController& controller) { Guarded([&] { controller.SetCustomDataSource(nullptr); }); });
}

void TqvCustomRecordSource::RecordsChanged() {
    ForEachController([](TqvCustomDataController& controller) { controller.ReloadData(); });
}

void TqvCustomRecordSource::ValueChanged(int record, int item) {
    ForEachController([=](TqvCustomDataController& controller) { controller.SourceValueChanged(record, item); });
}

}  // namespace kwv
