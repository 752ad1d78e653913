// The mouse on a table view. The cell below it comes first, and moves the focus; the selection follows that.
#include "library/foundation/controls/input.h"
#include "library/grid/data/record.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/rows/column_cell_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/pull_focusing.h"
#include "library/grid/table/record_drags.h"
#include "library/grid/table/record_selection.h"
#include "library/grid/view/own_hit_test.h"
#include "library/grid/view/site.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"

namespace kwv {

// --- press, move and release

void TqvCustomGridTableController::BeforeMouseDown(ShiftState shift, TPoint at) { MouseAim().Take(at, shift); }

void TqvCustomGridTableController::MouseDown(MouseButton button, ShiftState shift, TPoint at) {
    EditingController().StopShowTimer();
    EditingController().Interrupted().Forget();
    const std::optional<TPoint> aimed = MouseAim().FollowPress(at);
    if (!aimed)
        return MouseAim().Arrive();
    TqvGridHitTest hit = MouseAim().HitAt(*aimed);
    const auto select = [&] {
        if (GridView().IsReleased())
            return;
        const AtScopeEnd check_aim([this] {
            if (!GridView().IsReleased() && !Site().MouseCapture())
                MouseAim().LetGo();
        });
        // The record that the focus has left may have moved the pressed one to another row, or has gone.
        const bool is_in_rows = hit.RecordKind == TqvGridRecordKind::Normal;
        const TqvCustomGridRecord* const focused = is_in_rows ? FocusedRecord() : nullptr;
        if (focused && MouseAim().IsAt(*focused))
            hit.RowIndex = focused->Index();

        Selection().FollowMouseDown(hit, shift);
        if (is_in_rows && hit.CanFocusRecordOnClick() && IsLeftButtonOnly(shift, false) && Site().MouseCapture() &&
            Site().DragDropPhase() == TqvControl::DragPhase::None && GridView().DragMode() == DragMode::Manual &&
            PullFocusing().IsEnabled())
            PullFocusing().Begin(hit);
    };
    const auto press = [&] {
        const AtScopeEnd pressed([this] { MouseAim().Arrive(); });
        TqvCustomGridController::MouseDown(button, shift, *aimed);
    };
    TryFinally(press, select);
}

void TqvCustomGridTableController::MouseMove(ShiftState shift, TPoint at) {
    TqvCustomGridController::MouseMove(shift, at);
    if (PullFocusing().IsActive() && !GridView().IsReleased())
        PullFocusing().Follow(MouseAim().HitAt(at));
}

void TqvCustomGridTableController::MouseUp(MouseButton button, ShiftState shift, TPoint at) {
    const AtScopeEnd forget([this] { ForgetPress(); });
    MouseAim().Arrive();  // the focus may have been refused
    PullFocusing().End();
    TqvCustomGridController::MouseUp(button, shift, at + MouseAim().Shift());
    if (button == MouseButton::Left && !GridView().IsReleased())
        Selection().FollowMouseUp(MouseAim().HitAt(at + MouseAim().Shift()), shift);
}

void TqvCustomGridTableController::CancelMouseOperations() {
    TqvCustomGridController::CancelMouseOperations();
    ForgetPress();
}

void TqvCustomGridTableController::ForgetPress() {
    MouseAim().Forget();
    PullFocusing().End();
    Selection().ClearPostponedUnselect();
}

// --- drags between controls

bool TqvCustomGridTableController::CanDrag(TPoint at) const {
    return ViewInfo().GetHitTest(at).CanFocusRecordOnClick();
}

void TqvCustomGridTableController::BeforeStartDrag() { RecordDrags().BeforeStartDrag(); }

void TqvCustomGridTableController::StartDrag() { RecordDrags().StartDrag(); }

TSize TqvCustomGridTableController::GetDragImagesSize() { return RecordDrags().GetDragImagesSize(); }

void TqvCustomGridTableController::DrawDragImage(TCanvas& canvas, const TRect& bounds) {
    RecordDrags().DrawDragImage(canvas, bounds);
}

void TqvCustomGridTableController::EndDrag() { RecordDrags().Leave(); }

void TqvCustomGridTableController::DragOver(TPersistent&, TPoint at, DragState state, bool&) {
    RecordDrags().DragOver(at, state);
}

void TqvCustomGridTableController::DragDrop(TPersistent&, TPoint at) { RecordDrags().DragDrop(at); }

void TqvCustomGridTableController::DragOpen(const TqvGridDragOpenTarget& target) { RecordDrags().Open(target); }

}  // namespace kwv
