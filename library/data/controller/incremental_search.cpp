#include "library/data/controller/incremental_search.h"

#include "library/data/controller/data_controller.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"

#include <numeric>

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
    return FocusMatch(record, [&] {
        if (!field)
            return false;
        field_ = field.Get();
        text_ = text;
        controller_.Send(Report::Search);
        return true;
    });
}

bool TqvDataControllerSearch::LocateNext(bool forward) {
    const int place = controller_.GetFocusedDataRowIndex();
    if (!IsSearching() || place < 0)
        return false;
    const int start = place + (forward ? 1 : -1);
    const TqvCustomDataController::TextSearch search{
        .Start = start, .Item = GetItemIndex(), .Text = text_, .GoesForward = forward};
    int record = -1;
    {  // a source may move its window away from the last match
        const InScope locked(controller_, lock_count_, lock_count_ + 1);
        record = controller_.FindMatch(search, true);
    }
    return FocusMatch(record, [] { return true; });
}

// Moving the focus may post a record, and a handler may note in the match that it was looked at. Neither is a reason to
// stop.
bool TqvDataControllerSearch::FocusMatch(int record, const std::function<bool()>& accept) {
    if (record < 0)  // perhaps because the controller is gone
        return false;
    const WeakLink<TqvCustomDataController> alive(controller_);
    bool is_found = false;
    Lock();
    const auto focus = [&] {
        const Updating update(controller_);
        if (!controller_.ChangeFocusedRecordIndex(record) || !accept())
            return;
        found_record_ = controller_.GetFocusedRecordIndex();  // the post may have changed its number
        controller_.SyncSelectionWithFocus();
        is_found = true;
    };
    TryFinally(focus, [&] {
        if (alive)
            Unlock();
    });
    return is_found && alive;
}

void TqvDataControllerSearch::Unlock() {
    lock_count_ -= lock_count_ > 0;
    if (IsSearching() && lock_count_ == 0)
        found_values_ = FoundValues();
}

Variant TqvDataControllerSearch::FoundValues() const {
    std::vector<int> items(std::size_t(controller_.ItemCount()));
    std::iota(items.begin(), items.end(), 0);
    return found_record_ < 0 ? Variant() : controller_.GetRecordKeyValue(found_record_, items);
}

void TqvDataControllerSearch::FollowData() {
    if (!IsSearching() || lock_count_ > 0)
        return;
    const int row = controller_.GetRowIndexByRecordIndex(found_record_, false);
    if (row < 0 || row != controller_.GetFocusedRowIndex() || !FoundValues().IsSameAs(found_values_))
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
