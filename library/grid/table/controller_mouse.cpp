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

namespace {

// Wherever it is hit, a merged cell stands for its first row: a click focuses that one, and so it selects that one.
TqvGridHitTest HitForSelecting(TqvCustomGridViewInfo& layout, TPoint at) {
    TqvGridHitTest hit = OwnHitTestAt(layout, at);
    if (const auto* const cell = dynamic_cast<TqvGridDataCellViewInfo*>(hit.Cell.Get()); cell && cell->IsMerged())
        hit.RowIndex = cell->MergingCell()->GridRecord().Index();
    return hit;
}

}  // namespace

// --- press, move and release

void TqvCustomGridTableController::MouseDown(MouseButton button, ShiftState shift, TPoint at) {
    EditingController().StopShowTimer();
    TqvGridHitTest hit = HitForSelecting(ViewInfo(), at);
    TqvRowInfo pressed = hit.Record() ? hit.Record()->RowInfo() : TqvRowInfo();
    const int edited = DataController().GetEditingRecordIndex(), count = DataController().RecordCount();
    const auto select = [&] {
        if (GridView().IsReleased())
            return;
        // The record that the focus has left may have gone, if it was a new one without values. Or it was posted, which
        // may have moved the pressed one to another row.
        if (edited >= 0 && edited < pressed.RecordIndex && DataController().RecordCount() < count)
            --pressed.RecordIndex;
        const bool is_in_rows = hit.RecordKind == TqvGridRecordKind::Normal;
        const TqvCustomGridRecord* const focused = is_in_rows ? FocusedRecord() : nullptr;
        if (focused && focused->RecordIndex() == pressed.RecordIndex && focused->Level() == pressed.Level)
            hit.RowIndex = focused->Index();

        Selection().FollowMouseDown(hit, shift);
        if (is_in_rows && hit.CanFocusRecordOnClick() && IsLeftButtonOnly(shift, false) && Site().MouseCapture() &&
            Site().DragDropPhase() == TqvControl::DragPhase::None && GridView().DragMode() == DragMode::Manual &&
            PullFocusing().IsEnabled())
            PullFocusing().Begin(hit);
    };
    TryFinally([&] { TqvCustomGridController::MouseDown(button, shift, at); }, select);
}

void TqvCustomGridTableController::MouseMove(ShiftState shift, TPoint at) {
    TqvCustomGridController::MouseMove(shift, at);
    if (PullFocusing().IsActive() && !GridView().IsReleased())
        PullFocusing().Follow(HitForSelecting(ViewInfo(), at));
}

void TqvCustomGridTableController::MouseUp(MouseButton button, ShiftState shift, TPoint at) {
    const AtScopeEnd forget([this] { ForgetPress(); });
    at = at + MouseDownCell.Shift;
    PullFocusing().End();
    TqvCustomGridController::MouseUp(button, shift, at);
    if (button == MouseButton::Left && !GridView().IsReleased())
        Selection().FollowMouseUp(HitForSelecting(ViewInfo(), at), shift);
}

void TqvCustomGridTableController::CancelMouseOperations() {
    TqvCustomGridController::CancelMouseOperations();
    ForgetPress();
}

void TqvCustomGridTableController::ForgetPress() {
    MouseDownCell = {};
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
