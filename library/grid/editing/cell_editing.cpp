// A data cell and its editor: where that stands, and which press or release opens it.
//
//     the press      opens it on a button of the cell, and anywhere with AlwaysShowEditor
//     the release    opens it with ImmediateEditor; without, it does so after a while if the cell had the focus before
#include "library/editors/description/edit_properties.h"
#include "library/editors/view/edit_view_info.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

namespace {

// Shift and Ctrl make a click one that selects.
bool IsPlainLeft(MouseButton button, ShiftState shift) {
    return button == MouseButton::Left && !(shift & (Shift::Shift | Shift::Ctrl));
}

}  // namespace

// --- the editor's place

bool TqvGridTableDataCellViewInfo::IsEditing() const { return item_.Editing() && GridRecord().IsFocused(); }

TRect TqvGridTableDataCellViewInfo::GetEditBounds() const {
    const TRect bounds = GetEditViewDataBounds().Inflated(-GridCellEditorMargin, -GridCellEditorMargin);
    return item_.CanScroll() ? bounds.Intersected(GridViewInfo().GetEditAreaBounds()) : bounds;
}

bool TqvGridTableDataCellViewInfo::IsScrolledOut() const {
    const TRect area = GridViewInfo().GetEditAreaBounds(), seen = Bounds().Intersected(area);
    return item_.CanScroll() && (seen.IsEmpty() || seen.Width() < std::min(Bounds().Width(), area.Width()) ||
                                 (seen.Height() < Bounds().Height() && !RecordViewInfo().GetFullyVisible()));
}

// --- buttons that follow the mouse

bool TqvGridTableDataCellViewInfo::ShowButtons() const { return item_.ShowButtons(RecordViewInfo().Focused()); }

bool TqvGridTableDataCellViewInfo::IsPressable() const {
    const TqvCustomEditProperties* const properties = edit_view_info_ ? edit_view_info_->Properties.Get() : nullptr;
    if (!properties || IsDestroying())
        return false;
    return ShowButtons() || (properties->GetSupportedOperations().testFlag(TqvEditSupportedOperation::MouseTracking) &&
                             (GridView().OptionsBehavior().ImmediateEditor() || IsFocused()));
}

bool TqvGridTableDataCellViewInfo::MouseMove(const TqvGridHitTest& hit, ShiftState shift) {
    const bool is_handled = TqvGridTableCellViewInfo::MouseMove(hit, shift);
    if (GetState() != TqvGridCellState::Normal)
        UpdateHotTrackState(hit.Pos);
    return is_handled;
}

void TqvGridTableDataCellViewInfo::StateChanged(TqvGridCellState previous) {
    TqvGridTableCellViewInfo::StateChanged(previous);
    if (GetState() == TqvGridCellState::Normal)
        UpdateHotTrackState({});
}

// Most moves of the mouse change nothing, so the editor's picture is compared with the one before.
void TqvGridTableDataCellViewInfo::UpdateHotTrackState(std::optional<TPoint> mouse) {
    if (std::exchange(mouse_, mouse) == mouse || IsDestroying() || !edit_view_info_)
        return;
    GridViewInfo().WorkOnCells([this] {
        const EditViewInfoClass class_before = edit_view_info_class_;
        const std::unique_ptr<TqvCustomEditViewInfo> before = class_before();
        before->Assign(*edit_view_info_);
        LayOutValue();
        if (edit_view_info_class_ == class_before)
            edit_view_info_->Repaint(GridView().Site(), before.get());
        else
            Invalidate();
    });
}

// --- press and release

bool TqvGridTableDataCellViewInfo::ShowsEditorOnMouseDown(const TqvGridHitTest& hit, MouseButton button,
                                                          ShiftState shift) const {
    return CanShowEditorByMouse() && IsPlainLeft(button, shift) && IsEditorActivationPoint(hit);
}

bool TqvGridTableDataCellViewInfo::IsEditorActivationPoint(const TqvGridHitTest& hit) const {
    return GridView().OptionsBehavior().AlwaysShowEditor() || (IsPressable() && edit_view_info_->IsButtonAt(hit.Pos));
}

// Focusing may scroll, post a record, and lay the view out anew. So all that is needed of this cell is read first, and
// the press is remembered by its record and item.
bool TqvGridTableDataCellViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    TqvCustomGridTableView& view = GridView();
    TqvGridEditingController& editing = Controller().EditingController();
    GridMouseAim& aim = Controller().MouseAim();
    const GridMouseAim::Click click = IsFocused() ? GridMouseAim::Click::OnFocusedCell : GridMouseAim::Click::OnCell;
    const WeakLink<TqvCustomGridTableItem> item(item_);
    const WeakLink<TqvCustomGridRecord> record(GridRecord());
    const bool opens = ShowsEditorOnMouseDown(hit, button, shift), is_repeated = IsPressable();
    const TPoint inside = hit.Pos - Bounds().TopLeft();

    const AtScopeEnd check([&] { editing.PostponeEditCheck(); });
    const InScope no_check(editing.EditCheckEnabled, false);
    const InScope in_place(view.KeepsMasterInPlace, true);
    if (aim.IsSecondPressOn(*this) && (view.FireCellDblClick(*this, button, shift) || IsDestroying()))
        return false;
    const KeysWait wait;  // what is typed next is meant for this cell, and its handlers may let events come
    if (!TqvGridTableCellViewInfo::MouseDown(hit, button, shift))
        return false;
    if (editing.ExitFailed() || !item)
        return true;
    item->SetFocused(true);

    const bool has_focus = item && item->Focused() && (!record || record->IsFocused());
    if (const auto* const cell = opens && has_focus ? item->GetFocusedCellViewInfo() : nullptr) {
        const TPoint at = cell->Bounds().TopLeft() + inside;
        const bool has_moved = aim.Shift() != TPoint();
        view.Site().FinishDragAndDrop(false);
        is_repeated ? editing.ShowEditorByMouse(nullptr, shift, at) : editing.ShowEditor();
        if (has_moved && !view.IsReleased())
            editing.ReleaseMouseAt(view.Site().ClientToScreen(at));
    }
    if (item && !item->Editing())
        aim.Await(click);
    return !view.IsDestroying();
}

bool TqvGridTableDataCellViewInfo::MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    TqvGridTableCellViewInfo::MouseUp(hit, button, shift);
    if (IsDestroying())
        return false;
    using enum GridMouseAim::Click;
    TqvCustomGridTableController& controller = Controller();
    const GridMouseAim::Click click = controller.MouseAim().TakeClickOn(*this);
    if (click != None && GridView().FireCellClick(*this, button, shift))
        return true;
    if (!IsPlainLeft(button, shift) || IsDestroying() || !IsFocused() || !CanShowEditorByMouse())
        return false;
    if (click == None || IsEditing())
        return true;
    const InScope in_place(GridView().KeepsMasterInPlace, true);
    if (GridView().OptionsBehavior().ImmediateEditor())
        controller.EditingController().ShowEditorByMouse(&item_, shift, hit.Pos);
    else if (click == OnFocusedCell && !controller.IsDblClick())
        controller.EditingController().ShowEditorDelayed(item_);
    return true;
}

}  // namespace kwv
