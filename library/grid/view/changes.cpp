#include "library/grid/view/changes.h"

#include "library/grid/view/grid_view.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"

#include <algorithm>

namespace kwv {

// --- a change

bool TqvGridChange::IsSameChange(const TqvGridChange& other) const {
    if (Kind != other.Kind || GridView != other.GridView)
        return false;
    switch (Kind) {
        case Repaint: return Region == other.Region;
        case Size: return Scope == other.Scope;
        case Record: return RecordKind == other.RecordKind && RowIndex == other.RowIndex && Item == other.Item.Get();
        default: return true;
    }
}

bool TqvGridChange::IsCoveredBy(const TqvGridChange& other) const {
    const bool is_same_view = GridView == other.GridView;
    const bool lays_out = other.Kind == Layout || other.Kind == Size;
    switch (Kind) {
        case Repaint: return is_same_view && lays_out;
        case Layout:
            return lays_out && (!other.GridView || (is_same_view && other.Kind == Size) ||
                                (GridView && GridView->IsDetailOf(*other.GridView)));
        case Size:
            return is_same_view && (other.Kind == Data || (other.Kind == Size && Scope.ViewOnly &&
                                                           Scope.KeepMaster == other.Scope.KeepMaster));
        case Record: return is_same_view && (lays_out || other.Kind == Data);
        default: return false;
    }
}

// --- the queue

namespace {

// Two moves of the focus are one, from where the first began to where the second ended.
void Join(TqvGridFocusMove& first, const TqvGridFocusMove& second) {
    first.Row = second.Row;
    first.Record = second.Record;
    first.NewItemRowChanged |= second.NewItemRowChanged;
}

void DropCovered(std::vector<TqvGridChange>& changes) {
    for (auto change = changes.begin(); change != changes.end();) {
        const auto covers = [&](const TqvGridChange& other) {
            return &other != &*change && change->IsCoveredBy(other);
        };
        change = std::ranges::any_of(changes, covers) ? changes.erase(change) : change + 1;
    }
}

}  // namespace

void GridChangeQueue::Add(TqvGridChange change) {
    if (!IsLocked() || change.Kind == TqvGridChange::Data)
        return execute_(change);
    const auto same =
        std::ranges::find_if(waiting_, [&](const TqvGridChange& old) { return old.IsSameChange(change); });
    if (same == waiting_.end())
        waiting_.push_back(std::move(change));
    else if (change.Kind == TqvGridChange::FocusedRecord)
        Join(same->Focus, change.Focus);
}

void GridChangeQueue::Unlock() {
    if (locks_ > 0 && --locks_ == 0 && !waiting_.empty())
        Process();
}

void GridChangeQueue::Cancel() {
    if (locks_ > 0 && --locks_ == 0)
        waiting_.clear();
}

void GridChangeQueue::RemoveViewChanges(const TqvCustomGridView& view) {
    const auto is_of_view = [&](const TqvGridChange& change) { return change.GridView == &view; };
    std::erase_if(waiting_, is_of_view);
    for (std::vector<TqvGridChange>* const batch : running_)
        std::erase_if(*batch, is_of_view);
}

// A batch holds the lock, so that what its changes post is gathered in turn.
void GridChangeQueue::Process() {
    std::vector<TqvGridChange> batch = std::exchange(waiting_, {});
    DropCovered(batch);
    if (batch.size() == 1)
        return execute_(batch.front());

    std::ranges::reverse(batch);
    running_.push_back(&batch);
    const AtScopeEnd done([this] { running_.pop_back(); });
    std::exception_ptr failure;
    const auto attempt = [&](const auto& work) {
        try {
            work();
        } catch (...) {
            if (failure)
                ReportCurrentException();
            else
                failure = std::current_exception();
        }
    };
    Lock();
    while (!batch.empty()) {
        const bool needs_no_lock = batch.back().Kind == TqvGridChange::FocusedRecord;
        if (needs_no_lock)
            attempt([this] { Unlock(); });
        if (!batch.empty()) {  // its view may have died just now
            const TqvGridChange change = std::move(batch.back());
            batch.pop_back();
            attempt([&] { execute_(change); });
        }
        if (needs_no_lock)
            Lock();
    }
    attempt([this] { Unlock(); });
    if (failure)
        std::rethrow_exception(failure);
}

}  // namespace kwv
