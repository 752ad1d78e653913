#include "library/grid/view/grid_controller.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_hints.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/own_hit_test.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

namespace kwv {

TqvCustomGridController::TqvCustomGridController(TqvCustomGridView& view)
    : TqvGridViewHandler(view), hints_(std::make_unique<GridHints>(*this)) {}

TqvCustomGridController::~TqvCustomGridController() = default;

// --- accelerators

bool TqvCustomGridController::ProcessDialogChar(QChar key) {
    const TqvCustomGridView* const master = GridView().MasterGridView();
    return master && master->Controller().ProcessDetailDialogChar(GridView(), key);
}

bool TqvCustomGridController::ProcessDetailDialogChar(TqvCustomGridView&, QChar key) {
    return TqvCustomGridController::ProcessDialogChar(key);
}

// --- mouse

void TqvCustomGridController::MouseDown(MouseButton button, ShiftState shift, TPoint at) {
    is_double_click_ = shift.testFlag(Shift::Double);
    const TqvGridHitTest hit = ViewInfo().GetHitTest(at);
    if (hit.Cell)
        hit.Cell->MouseDown(hit, button, shift);
}

void TqvCustomGridController::MouseMove(ShiftState shift, TPoint at) {
    const TqvGridHitTest hit = OwnHitTestAt(ViewInfo(), at);
    if (TqvCustomGridCellViewInfo* const cell = MouseReceiver(hit))
        cell->MouseMove(hit, shift);
}

void TqvCustomGridController::MouseUp(MouseButton button, ShiftState shift, TPoint at) {
    const TqvGridHitTest hit = OwnHitTestAt(ViewInfo(), at);
    if (TqvCustomGridCellViewInfo* const cell = MouseReceiver(hit))
        cell->MouseUp(hit, button, shift);
}

void TqvCustomGridController::MouseLeave() { hints_->HideHint(); }

TqvCustomGridCellViewInfo* TqvCustomGridController::MouseReceiver(const TqvGridHitTest& hit) const {
    TqvCustomGridCellViewInfo* const holder = GetMouseCaptureCell();
    return holder ? holder : hit.Cell.Get();
}

TqvCustomGridCellViewInfo* TqvCustomGridController::GetMouseCaptureCell() const {
    return dynamic_cast<TqvCustomGridCellViewInfo*>(Site().CaptureHolder());
}

int TqvCustomGridController::GetCursor(TPoint at) const {
    const TqvGridHitTest hit = ViewInfo().GetHitTest(at);
    return IsOwnHitTest(hit) ? hit.Cursor() : crDefault;
}

bool TqvCustomGridController::IsOwnHitTest(const TqvGridHitTest& hit) const {
    return !hit.GridView || hit.GridView == &GridView();
}

bool TqvCustomGridController::CanShowHint() const {
    const Desk& desk = Desk::Get();
    const TCustomForm* const form = GetParentForm(&Site());
    const bool is_active = !form || (desk.ApplicationActive() && form->Active());
    return is_active && Site().IsWindowVisible() && desk.WindowAt(desk.Pointer()) == &Site();
}

const ClassInfo& TqvCustomGridController::GetHintWindowClass() const { return HintWindowClass(); }

// --- focus

void TqvCustomGridController::ControlFocusChanged() {
    ViewInfo().ChangeCells([this] { ViewInfo().ControlFocusChanged(); });
}

void TqvCustomGridController::FocusChanged() {
    const InScope focusing(is_focusing_, true);
    DoFocusChanged();
}

void TqvCustomGridController::DoFocusChanged() {
    GridView().UpdateTabStop(true);
    ViewInfo().UpdateVisibility(true);
    Site().TakeFocusOfGrid();
}

void TqvCustomGridController::ViewLostFocus() {
    GridView().StoreOrDropTyping();  // it has been asked before
    GridView().UpdateTabStop(false);
    if (!GridView().IsVisible())
        ViewInfo().UpdateVisibility(false);
}

void TqvCustomGridController::FocusedDetailChanged(TqvCustomGridView&) {
    if (const TqvCustomGridView* const master = GridView().MasterGridView())
        master->Controller().FocusedDetailChanged(GridView());
}

// --- design time

bool TqvCustomGridController::IsDesignHitTest(const TqvGridHitTest& hit) const {
    return hit.DragKind() != TqvGridDragKind::None || hit.Code == TqvGridHitCode::DesignSelector;
}

TPersistent& TqvCustomGridController::GetDesignObject(TPersistent& object) const {
    return &object == &GridView() ? GridView().PatternGridView() : object;
}

// --- scrolling

void TqvCustomGridController::UpdateScrollBars() { Site().UpdateScrollBars(); }

void TqvCustomGridController::UpdateScrollBarsForced() { Site().UpdateScrollBarsForced(); }

void TqvCustomGridController::SetScrollBarInfo(ScrollBarKind kind, const ScrollBarInfo& info) {
    Site().SetScrollBarInfo(kind, info);
}

}  // namespace kwv
