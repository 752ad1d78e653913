#include "library/data/controller/table/record_source.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "platform/base/guard.h"

namespace kwv {

template <class Work>
void TqvCustomRecordSource::ForEachController(const Work& work) {
    const auto present = controllers_;
    for (const auto& controller : present)
        if (controller && controller->CustomDataSource() == this)
            work(*controller);
}

// One source may serve many tables of a window, and what shows one of them lays out the others too. None is worked out
// or shown before all have let go of the source, which has no answers left.
TqvCustomRecordSource::~TqvCustomRecordSource() {
    std::vector<WeakLink<TqvCustomDataController>> updated;
    ForEachController([&](TqvCustomDataController& controller) {
        updated.emplace_back(controller);
        controller.BeginUpdate();
    });
    ForEachController(
        [](TqvCustomDataController& controller) { Guarded([&] { controller.SetCustomDataSource(nullptr); }); });
    for (const auto& controller : updated)
        if (controller)
            Guarded([&] { controller->EndUpdate(); });
}

int TqvCustomRecordSource::GetItemHandle(const TqvCustomDataController& controller, int item) const {
    return controller.GetItemID(controller.FieldOf(item).Item());
}

void TqvCustomRecordSource::RecordsChanged() {
    ForEachController([](TqvCustomDataController& controller) { controller.ReloadData(); });
}

void TqvCustomRecordSource::ValueChanged(int record, int item) {
    ForEachController([=](TqvCustomDataController& controller) { controller.SourceValueChanged(record, item); });
}

void TqvCustomRecordSource::RecordChanged(int record) {
    ForEachController([=](TqvCustomDataController& controller) { controller.SourceRecordChanged(record); });
}

void TqvCustomRecordSource::RecordsInserted(int first, int count) {
    ForEachController([=](TqvCustomDataController& controller) { controller.SourceRecordsInserted(first, count); });
}

void TqvCustomRecordSource::RecordsDeleted(int first, int count) {
    ForEachController([=](TqvCustomDataController& controller) { controller.SourceRecordsDeleted(first, count); });
}

void TqvCustomRecordSource::RegisterHandle(int record, const TqvCustomDataController* only) {
    ForEachController([=](TqvCustomDataController& controller) {
        if ((!only || only == &controller) && !controller.Details().IsPattern())
            controller.SourceRecordAdded(record);
    });
}

}  // namespace kwv
