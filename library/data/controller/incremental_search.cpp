#include "library/data/controller/incremental_search.h"

#include "library/data/controller/data_controller.h"
#include "platform/base/scope.h"

namespace kwv {

int TqvDataControllerSearch::GetItemIndex() const { return field_ ? field_->Index() : -1; }

bool TqvDataControllerSearch::Locate(int item, const QString& text) {
    // The handlers of a post may remove it, also together with the controller.
    const WeakLink<TqvCustomDataField> field(controller_.FieldOf(item));
    if (text.isEmpty())
        return false;
    const int start = std::max(controller_.GetFocusedDataRowIndex(), 0);
    const int record = controller_.FindMatch({.Start = start, .Item = item, .Text = text, .Wraps = true}, false);
    if (!field || !FocusMatch(record) || !field)
        return false;
    field_ = field.Get();
    text_ = text;
    controller_.Send(Report::Search);
    return true;
}

bool TqvDataControllerSearch::LocateNext(bool forward) {
    const int place = controller_.GetFocusedDataRowIndex();
    if (!IsSearching() || place < 0)
        return false;
    const int start = place + (forward ? 1 : -1);
    return FocusMatch(
        controller_.FindMatch({.Start = start, .Item = GetItemIndex(), .Text = text_, .GoesForward = forward}, true));
}

// Moving the focus may post a record, and a handler may note in the match that it was looked at. Neither is a reason to
// stop.
bool TqvDataControllerSearch::FocusMatch(int record) {
    if (record < 0)  // perhaps because the controller is gone
        return false;
    const WeakLink<TqvCustomDataController> alive(controller_);
    bool is_found = false;
    {
        const InScope locked(controller_, lock_count_, lock_count_ + 1);
        const Updating update(controller_);
        is_found = controller_.ChangeFocusedRecordIndex(record);
        if (is_found) {
            found_ = HeldRecord(controller_, controller_.GetFocusedRecordIndex());  // the post may have moved it
            controller_.SyncSelectionWithFocus();
        }
    }
    return is_found && alive;
}

void TqvDataControllerSearch::FollowFocus() {
    const int row = IsSearching() ? controller_.GetRowIndexByRecordIndex(found_, false) : -1;
    if (row < 0 || row != controller_.GetFocusedRowIndex())
        StopSearch();
}

void TqvDataControllerSearch::StopSearch() {
    if (End())
        controller_.Send(Report::Search);
}

bool TqvDataControllerSearch::Forget() {
    text_.clear();
    return std::exchange(field_, nullptr) != nullptr;
}

}  // namespace kwv
