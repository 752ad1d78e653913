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

// A detail hears of nothing while its masters are changing. It loads all its records afterwards.
template <class Work>
void TqvCustomRecordSource::TellEach(const Work& work) {
    ForEachController([&](TqvCustomDataController& controller) {
        if (!controller.Details().AwaitMasters())
            work(controller);
    });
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
    TellEach([](TqvCustomDataController& controller) { controller.ReloadData(); });
}

void TqvCustomRecordSource::ValueChanged(int record, int item) {
    TellEach([=](TqvCustomDataController& controller) { controller.SourceValueChanged(record, item); });
}

void TqvCustomRecordSource::RecordChanged(int record) {
    TellEach([=](TqvCustomDataController& controller) { controller.SourceRecordChanged(record); });
}

void TqvCustomRecordSource::RecordsInserted(int first, int count) {
    TellEach([=](TqvCustomDataController& controller) { controller.SourceRecordsInserted(first, count); });
}

void TqvCustomRecordSource::RecordsDeleted(int first, int count) {
    TellEach([=](TqvCustomDataController& controller) { controller.SourceRecordsDeleted(first, count); });
}

void TqvCustomRecordSource::RegisterHandle(int record, const TqvCustomDataController* only) {
    TellEach([=](TqvCustomDataController& controller) {
        if ((!only || only == &controller) && !controller.Details().IsPattern())
            controller.SourceRecordAdded(record);
    });
}

}  // namespace kwv
