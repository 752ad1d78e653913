#include "library/data/controller/incremental_search.h"

#include "library/data/controller/data_controller.h"
#include "library/data/values/text_match.h"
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
    if (!field)
        return false;
    const Updating update(controller_);
    if (!FocusMatch(record) || !field)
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
    const Updating update(controller_);
    return FocusMatch(
        controller_.FindMatch({.Start = start, .Item = GetItemIndex(), .Text = text_, .GoesForward = forward}, true));
}

// Moving the focus may post a record, which is no reason to stop.
bool TqvDataControllerSearch::FocusMatch(int record) {
    if (record < 0)  // perhaps because the controller is gone
        return false;
    const InScope locked(controller_, lock_count_, lock_count_ + 1);
    if (!controller_.ChangeFocusedRecordIndex(record))
        return false;
    found_record_ = controller_.GetFocusedRecordIndex();  // the post may have changed its number
    controller_.SyncSelectionWithFocus();
    return true;
}

void TqvDataControllerSearch::StopIfNotAtMatch() {
    if (!IsSearching())
        return;
    // In grid mode the source has its own way to compare texts.
    const auto matches = [this] {
        return controller_.IsGridMode() ||
               TextMatchesPattern(controller_.GetIncrementalSearchText(found_record_, GetItemIndex()), text_, true);
    };
    const int row = controller_.GetRowIndexByRecordIndex(found_record_, false);
    if (row < 0 || row != controller_.GetFocusedRowIndex() || !matches())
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
