// How a view locks, posts and carries out its changes.
#include "library/data/controller/data_controller.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/details/synchronization.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"
#include "library/grid/view/view_info_cache.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

namespace kwv {

// --- updates. The data controller of a view begins the view's update with its own, so its base class is called here.

void TqvCustomGridView::BeginUpdate() {
    if (grid_ && !is_changing_)
        BringUpToDate();
    if (update_count_++ == 0 && grid_) {
        locked_grid_ = grid_;
        if (locked_grid_)
            locked_grid_->LockChanges();
    }
    if (data_controller_)
        data_controller_->TqvCustomDataController::BeginUpdate();
}

void TqvCustomGridView::EndUpdate() { LeaveUpdate(&TqvGridControl::UnlockChanges); }

void TqvCustomGridView::CancelUpdate() { LeaveUpdate(&TqvGridControl::CancelChanges); }

void TqvCustomGridView::LeaveUpdate(void (TqvGridControl::*unlock)()) {
    if (update_count_ == 0)
        return;
    const auto report = [&] {
        if (data_controller_)
            data_controller_->TqvCustomDataController::EndUpdate();
        if (update_count_ == 1)
            unlock == &TqvGridControl::UnlockChanges ? synchronizer_->UpdateEnding() : synchronizer_->UpdateCancelled();
    };
    TryFinally(report, [&] {
        if (--update_count_ > 0)
            return;
        if (site_ && !IsReleased()) {
            site_->UpdateUnlocked();
            controller_->RefreshCustomizationForm();
            if (std::exchange(have_records_changed_, false))
                controller_->RefreshCustomizationFormData();
        }
        if (TqvGridControl* const grid = std::exchange(locked_grid_, {}).Get())
            (grid->*unlock)();
    });
}

// --- posting

void TqvCustomGridView::Changed(TqvViewChangeKind kind) {
    if (!site_ || IsDestroying() || data_controller_->IsProviderLocked())
        return;
    {
        const ChangingGridView changing(*this);
        switch (kind) {
            case TqvViewChangeKind::Properties: PostRepaint(); break;
            case TqvViewChangeKind::Layout: {
                TqvGridChange change(TqvGridChange::Layout, this);
                change.MayWait = true;
                PostChange(std::move(change));
                break;
            }
            case TqvViewChangeKind::Size: PostSizeChange(); break;
        }
        synchronizer_->Changed();
    }
    if (!IsReleased())
        DoChanged(kind);
}

// A new handler may decide what cells show, how high they are and how they look. It is first called when the program
// has come to rest, so that an assignment never throws, nor releases what it is made to. One that is set in the middle
// of that layout waits for the next: a handler that always sets another one would never let the program rest.
void TqvCustomGridView::HandlerChanged() {
    synchronizer_->HandlerChanged();
    if (!grid_ || synchronizer_->IsTakingOverQuietly() || std::exchange(has_new_handlers_, true))
        return;
    Desk::Get().PostWork([link = WeakLink<TqvCustomGridView>(this)] {
        const auto lay_out = [&] {
            if (link)
                link->PostSizeChange();  // the other details have the handler, and see to themselves
        };
        const auto forget = [link] {
            if (link)
                link->has_new_handlers_ = false;
        };
        TryFinally(lay_out, [&] { Desk::Get().PostWork(forget); });
    });
}

bool TqvCustomGridView::PostChange(TqvGridChange change) {
    if (!site_ || IsDestroying())
        return false;
    if (view_info_->IsCalculating()) {
        // The layout would go on with rows that are no longer there.
        if (change.Kind == TqvGridChange::Data) {
            view_info_->has_missed_data_change_ = true;
            view_info_->MarkOutdated();
        }
        return false;
    }
    if (grid_) {
        grid_->AddChange(std::move(change));
    } else if (change.GridView) {
        const KeepLateObjects keep;
        change.GridView->ExecuteChange(change);
    }
    return true;
}

void TqvCustomGridView::PostLayoutChange() { PostChange(TqvGridChange(TqvGridChange::Layout, this)); }

void TqvCustomGridView::PostSizeChange(TqvGridSizeScope scope) {
    TqvGridChange change(TqvGridChange::Size, this);
    change.MayWait = true;
    change.Scope = {scope.ViewOnly || !grid_, scope.KeepMaster};
    PostChange(std::move(change));
}

void TqvCustomGridView::PostRepaint() { PostChange(TqvGridChange(TqvGridChange::Repaint, this)); }

void TqvCustomGridView::PostRepaintRect(const TRect& rect) {
    if (rect.IsEmpty())
        return;
    TqvGridChange change(TqvGridChange::Repaint, this);
    change.Region = rect.ToQt();
    PostChange(std::move(change));
}

bool TqvCustomGridView::CanPostChanges() const { return grid_ && (IsVisible() || IsPattern()); }

void TqvCustomGridView::NotifySizeChanged(TqvGridSizeScope scope) {
    if (ChangesSizeOnLayout())
        PostSizeChange(scope);
    else
        PostChange(TqvGridChange(TqvGridChange::Layout, scope.ViewOnly ? this : nullptr));
}

void TqvCustomGridView::ForgetMeasures() { view_info_cache_->UnassignValues(true); }

// Sorting, groups, filter and summaries are settings too.
void TqvCustomGridView::DataChanged(const TqvUpdateControlInfo& info) {
    const auto* const change = std::get_if<TqvDataChangedInfo>(&info);
    if (data_controller_->IsReportingNewRules() && (change || std::holds_alternative<TqvLayoutChangedInfo>(info)))
        synchronizer_->Changed();
    have_records_changed_ |= change != nullptr;
    if (!change || !grid_ || IsLoading() || IsPattern())
        return;
    if (TqvCustomGridView* const master = MasterGridView())
        master->DetailDataChanged(*this);
    else if (!IsClone())
        grid_->ViewDataChanged(*this);
}

// --- carrying out

void TqvCustomGridView::ExecuteChange(const TqvGridChange& change) {
    if (change.Kind == TqvGridChange::Layout)
        ExecuteLayoutChange();
    else if (change.Kind == TqvGridChange::Size)
        ExecuteSizeChange(change.Scope);
    else if (change.Kind == TqvGridChange::Repaint && change.Region.isEmpty())
        painter_->Invalidate();
    else if (change.Kind == TqvGridChange::Repaint)
        painter_->InvalidateRegion(change.Region);
}

void TqvCustomGridView::ExecuteLayoutChange() {
    if (CanPostChanges() && !IsLoading() && !site_->BoundsRect().IsEmpty()) {
        const AtScopeEnd repaint([this] { painter_->Invalidate(); });
        view_info_->Recalculate();
    }
    if (grid_)
        grid_->ViewLayoutChanged(this);
}

// A view's size is its master's business, and that of a top view the grid's. A detail that is scrolled out of view
// still counts, for how far its master can scroll.
void TqvCustomGridView::ExecuteSizeChange(TqvGridSizeScope scope) {
    TqvCustomGridView* const master = MasterGridView();
    if (!CanPostChanges() && !(master && IsOpen()))
        return;
    view_info_cache_->UnassignValues(scope.KeepMaster);
    if ((scope.ViewOnly && scope.KeepMaster) || (!master && IsPattern()))
        return PostLayoutChange();
    if (!master)
        return grid_->LayoutNeeded();
    TqvGridChange of_master(TqvGridChange::Size, master);
    of_master.Scope.KeepMaster = scope.KeepMaster;
    if (!IsPattern() && !master->PostChange(std::move(of_master)))
        PostLayoutChange();
}

}  // namespace kwv
