#include "library/grid/view/changes.h"

#include "library/grid/view/grid_view.h"
#include "platform/base/finally.h"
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

// --- those that wait

namespace {

// Two moves of the focus are one, from where the first began to where the second ended. The first may lead nowhere: the
// filter row leaves the focus to the record that has just got it.
void Join(TqvGridFocusMove& first, const TqvGridFocusMove& second) {
    if (first.Row == first.PreviousRow && first.Record == first.PreviousRecord) {
        first.PreviousRow = second.PreviousRow;
        first.PreviousRecord = second.PreviousRecord;
    }
    first.Row = second.Row;
    first.Record = second.Record;
    first.NewItemRowChanged |= second.NewItemRowChanged;
}

}  // namespace

void WaitingGridChanges::Add(TqvGridChange change) {
    const bool lays_out = change.Kind == TqvGridChange::Layout || change.Kind == TqvGridChange::Size;
    has_layout_ |= lays_out;
    is_urgent_ |= change.Kind == TqvGridChange::FocusedRecord || (lays_out && !change.MayWait);
    std::vector<Numbered>& of_view = by_view_[change.GridView];
    const auto same =
        std::ranges::find_if(of_view, [&](const Numbered& old) { return old.Change.IsSameChange(change); });
    if (same == of_view.end())
        of_view.emplace_back(count_++, std::move(change));
    else if (change.Kind == TqvGridChange::FocusedRecord)
        Join(same->Change.Focus, change.Focus);
}

// By one of its own view, of the whole grid, or of a master.
bool WaitingGridChanges::IsCovered(const TqvGridChange& change) const {
    const auto has_wider = [&](const TqvCustomGridView* view) {
        const auto found = by_view_.find(view);
        return found != by_view_.end() && std::ranges::any_of(found->second, [&](const Numbered& other) {
                   return &other.Change != &change && change.IsCoveredBy(other.Change);
               });
    };
    for (const TqvCustomGridView* view = change.GridView; view; view = view->MasterGridView())
        if (has_wider(view))
            return true;
    return has_wider(nullptr);
}

std::vector<TqvGridChange> WaitingGridChanges::Take() {
    std::vector<Numbered*> uncovered;
    for (auto& [view, changes] : by_view_)
        for (Numbered& each : changes)
            if (!IsCovered(each.Change))
                uncovered.push_back(&each);
    std::ranges::sort(uncovered, {}, &Numbered::Number);
    std::vector<TqvGridChange> taken;
    for (Numbered* const each : uncovered)
        taken.push_back(std::move(each->Change));
    *this = {};
    return taken;
}

void WaitingGridChanges::RemoveOf(const TqvCustomGridView& view, int since) {
    const auto of_view = by_view_.find(&view);
    if (of_view == by_view_.end())
        return;
    std::erase_if(of_view->second, [&](const Numbered& each) { return each.Number >= since; });
    if (of_view->second.empty())
        by_view_.erase(of_view);
}

void WaitingGridChanges::RemoveAll(int since) {
    for (auto& [view, changes] : by_view_)
        std::erase_if(changes, [&](const Numbered& each) { return each.Number >= since; });
    std::erase_if(by_view_, [](const auto& of_view) { return of_view.second.empty(); });
    is_urgent_ = false;  // or the others wouldn't have waited
}

// --- the queue

void GridChangeQueue::Add(TqvGridChange change) {
    if (change.Kind == TqvGridChange::Data) {
        const auto follow = [&] {
            const CountInScope following(following_data_);
            execute_(change);
        };
        return TryFinally(follow, [this] { Settle(); });
    }
    if (!IsLocked() && change.Kind == TqvGridChange::Repaint)
        return execute_(change);
    // What a layout brings about belongs to it. But a handler that answers each layout with another change would fill
    // the stack, so from a certain depth on the change waits until somebody looks.
    constexpr std::size_t MostNested = 16;
    change.MayWait &= running_.empty() || running_.size() >= MostNested;
    waiting_.Add(std::move(change));
    Settle();
}

void GridChangeQueue::Lock() {
    if (locks_++ == 0)
        first_gathered_ = waiting_.Count();
}

void GridChangeQueue::Unlock() {
    if (locks_ > 0)
        --locks_;
    Settle();
}

void GridChangeQueue::Cancel() {
    if (locks_ > 0 && --locks_ == 0)
        waiting_.RemoveAll(first_gathered_);
    Settle();  // what had waited before
}

void GridChangeQueue::RemoveView(const TqvCustomGridView& view) {
    waiting_.RemoveOf(view);
    for (std::vector<TqvGridChange>* const batch : running_)
        std::erase_if(*batch, [&](const TqvGridChange& change) { return change.GridView == &view; });
}

void GridChangeQueue::Settle() {
    if (waiting_.IsEmpty() || IsLocked() || following_data_ > 0)
        return;
    if (!waiting_.MayWait())
        return Process();
    if (running_.empty() && !std::exchange(is_awaited_, true))
        await_();
}

void GridChangeQueue::CatchUp() {
    is_awaited_ = false;
    if (IsBehind())
        Guarded([this] { Process(); });
}

// A batch of several holds the lock, so that what its changes post is gathered in turn.
void GridChangeQueue::Process() {
    std::vector<TqvGridChange> batch = waiting_.Take();
    std::ranges::reverse(batch);
    running_.push_back(&batch);
    const AtScopeEnd done([this] { running_.pop_back(); });
    if (batch.size() == 1)
        return execute_(TqvGridChange(std::move(batch.back())));

    CallAll calls;
    Lock();
    while (!batch.empty()) {
        const bool needs_no_lock = batch.back().Kind == TqvGridChange::FocusedRecord;
        if (needs_no_lock)
            calls([this] { Unlock(); });
        if (!batch.empty()) {  // its view may have died just now
            const TqvGridChange change = std::move(batch.back());
            batch.pop_back();
            calls([&] { execute_(change); });
        }
        if (needs_no_lock)
            Lock();
    }
    calls([this] { Unlock(); });
    calls.ThrowFirst();
}

}  // namespace kwv
