#include "library/grid/view/site.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/view/design.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/view_info.h"
#include "platform/base/change_lock.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/menu.h"
#include "platform/windows/press_ahead.h"

namespace kwv {

namespace {

const TqvGridSite* SiteAround(const TControl* control) {
    while (control && !dynamic_cast<const TqvGridSite*>(control))
        control = control->Parent();
    return static_cast<const TqvGridSite*>(control);
}

// Whether the rows of a grid have moved, and with them one of its views away from the mouse.
bool HasMadeWayFor(const TqvGridSite& pressed, const TqvGridSite* now_below) {
    return now_below && now_below != &pressed && pressed.IsWindowVisible() && !pressed.IsParked() &&
           pressed.GridView().Control() == now_below->GridView().Control();
}

// The keys of rows and cells. Their commands leave a key as it is, since the selection follows it afterwards, and so
// it doesn't tell that it was used.
bool IsKeyOfCells(int key, ShiftState shift) {
    const bool is_for_clipboard = shift == Shift::Ctrl && (key == 'A' || key == 'C');
    return (key >= VK_PRIOR && key <= VK_DOWN) || key == VK_INSERT || is_for_clipboard;
}

}  // namespace

const ClassInfo& TqvGridSite::Info() {
    static const ClassInfo info("TqvGridSite", &TqvControl::Info());
    return info;
}

TqvGridSite::TqvGridSite(TComponent* owner, TqvCustomGridView& view) : TqvControl(owner), view_(view) {
    Transient = true;
    Style.ParentBackground = false;
    Style.Opaque = true;
}

void TqvGridSite::Initialize() {
    TqvControl::Initialize();
    SetWantsTab(false);
    SetParentColor(false);
    ForwardEventsToView();
}

void TqvGridSite::ForwardEventsToView() {
    const auto forward = [](auto& own, const auto& of_view) {
        own = [&of_view](auto&&... arguments) { of_view(arguments...); };
    };
    forward(OnDblClick, view_.OnDblClick);
    forward(OnDragDrop, view_.OnDragDrop);
    forward(OnEndDrag, view_.OnEndDrag);
    forward(OnKeyDown, view_.OnKeyDown);
    forward(OnKeyPress, view_.OnKeyPress);
    forward(OnKeyUp, view_.OnKeyUp);
    forward(OnMouseDown, view_.OnMouseDown);
    forward(OnMouseEnter, view_.OnMouseEnter);
    forward(OnMouseLeave, view_.OnMouseLeave);
    forward(OnMouseMove, view_.OnMouseMove);
    forward(OnMouseUp, view_.OnMouseUp);
    forward(OnMouseWheel, view_.OnMouseWheel);
    forward(OnMouseWheelDown, view_.OnMouseWheelDown);
    forward(OnMouseWheelUp, view_.OnMouseWheelUp);
    forward(OnStartDrag, view_.OnStartDrag);
}

TqvCustomGridController& TqvGridSite::Controller() const { return view_.Controller(); }

void TqvGridSite::WndProc(TMessage& message) {
    const KeepLateObjects keep;
    const bool is_key_of_cells = message.Msg == WM_KEYDOWN && IsKeyOfCells(int(message.WParam), message.Shift);
    if (!view_.IsDestroying())
        Controller().WndProc(message);
    if (message.Msg == CM_PRESSAHEAD && !view_.IsDestroying())
        Controller().BeforeMouseDown(message.Shift, message.At);
    if (OfferKey(message))
        message.Result = 1;
    else
        TqvControl::WndProc(message);
    if (is_key_of_cells)
        message.Result = 1;
    if (message.Msg == CM_PRESSAGAIN)
        message.Result = HasMadeWayFor(*this, SiteAround(message.Control));
    if (message.Msg == CM_DESIGNHITTEST && message.Result == 0 && !view_.IsDestroying())
        message.Result = GetDesignHitTest(message.At, message.Shift);
}

// The mouse stays with the view for as long as something is under way that a press has begun.
bool TqvGridSite::GetDesignHitTest(TPoint at, ShiftState shift) const {
    if (DragDropPhase() != DragPhase::None || MouseCapture())
        return true;
    if (shift.testFlag(Shift::Right) || (view_.Control() && view_.Control()->IsChangeLocked()))
        return false;
    return Controller().IsDesignHitTest(view_.GetHitTest(at));
}

// An accelerator comes here from the site's editor too.
bool TqvGridSite::OfferKey(const TMessage& message) {
    if (view_.IsDestroying() || !view_.Control())
        return false;
    // The grid's menu is that of its cells. A key comes here only if none of them is being edited.
    if (message.Msg == CN_KEYDOWN || message.Msg == CN_SYSKEYDOWN)
        return view_.Control()->SendNotifications(TqvGridNotificationKind::KeyDown, int(message.WParam)) ||
               std::ranges::any_of(std::array{PopupMenu(), view_.Control()->PopupMenu()},
                                   [&](TPopupMenu* menu) { return menu && menu->IsShortCut(message); });
    return message.Msg == CM_DIALOGCHAR && message.Shift.testFlag(Shift::Alt) && HoldsFocus() &&
           Controller().ProcessDialogChar(QChar(char16_t(message.WParam)));
}

void TqvGridSite::DoContextPopup(TPoint at, bool& handled) {
    TqvControl::DoContextPopup(at, handled);
    if (TqvGridControl* const grid = view_.Control(); grid && !handled)
        handled = grid->SendNotifications(TqvGridNotificationKind::ContextPopup, at == TPoint{-1, -1});
}

// --- place

// A site that goes leaves the focus inside the grid.
void TqvGridSite::SetParent(TWinControl* parent) {
    TWinControl* const old = Parent();
    if (parent == old)
        return;
    if (parent) {
        LookAndFeel().SetMaster(view_.LookAndFeel());
        view_.UpdateTabStop(view_.Focused());
    } else if (TCustomForm* const form = GetParentForm(this);
               form && ContainsControl(form->ActiveControl()) && old->CanFocus()) {
        // The focus may be on its way to another view; a master that took it in passing would keep it.
        TqvGridControl* const grid = view_.Control();
        TqvCustomGridView* const next = grid && !view_.Focused() ? grid->FocusedView() : nullptr;
        TWinControl* const heir =
            next && !ContainsControl(&next->Site()) && next->Site().CanFocus() ? &next->Site() : old;
        Guarded([&] { form->SetActiveControl(heir); });
    }
    TqvControl::SetParent(parent);
}

TRect TqvGridSite::GetClientBounds() const {
    TRect bounds = TqvControl::GetClientBounds();
    view_.ViewInfo().AdjustClientBounds(bounds);
    return bounds;
}

// A scroll bar that comes or goes changes the room too. A master has foreseen that.
void TqvGridSite::BoundsChanged() {
    const TqvCustomGridViewInfo& layout = view_.ViewInfo();
    if (!layout.IsCalculating() && GetClientBounds() != layout.SiteClientBounds())
        view_.NotifySizeChanged({.ViewOnly = true, .KeepMaster = view_.IsDetail()});
    TqvControl::BoundsChanged();
}

// --- painting

void TqvGridSite::Paint(TCanvas& canvas) {
    TqvCustomGridViewInfo& layout = view_.ViewInfo();
    TqvGridControl* const grid = view_.Control();
    const bool has_picture = std::exchange(painted_size_, {Width(), Height()}) == TSize{Width(), Height()};
    if (!grid || view_.IsUpdateLocked() || layout.IsCalculating()) {
        has_refused_painting_ = true;
        if (!has_picture)
            canvas.FillRect(GetBounds(), layout.GetBackgroundColor());
        return;
    }
    if (layout.IsOutdated())
        layout.Recalculate();
    // What the handlers of a painting change waits for its end.
    const Updating lock(*grid);
    TqvControl::Paint(canvas);
    const bool was_outdated = layout.IsOutdated();
    if (view_.Painter().Paint(canvas))
        return;
    if (!has_picture)
        canvas.FillRect(GetBounds(), layout.GetBackgroundColor());
    if (!was_outdated)
        view_.PostLayoutChange();
}

void TqvGridSite::UpdateUnlocked() {
    if (std::exchange(has_refused_painting_, false))
        Invalidate();
}

// --- focus and keys

bool TqvGridSite::MayFocus() const { return !Parent() || Controller().MayFocus(); }

bool TqvGridSite::CanFocusOnClickAt(TPoint at) const {
    return TqvControl::CanFocusOnClickAt(at) && Controller().CanFocusOnClick(at);
}

bool TqvGridSite::CanFocusOnScrollBarClick() const {
    return TqvControl::CanFocusOnScrollBarClick() && !view_.IsControlFocused();
}

bool TqvGridSite::IsFocused() const { return TqvControl::IsFocused() || Controller().IsFocused(); }

bool TqvGridSite::HoldsFocus() const { return SiteAround(Desk::Get().Focus()) == this; }

void TqvGridSite::TakeFocusOfGrid() {
    TCustomForm* const form = GetParentForm(this);
    const TqvGridControl* const grid = view_.Control();
    if (form && grid && grid->HasFocusInForm() && SiteAround(form->ActiveControl()) != this && CanFocusInForm())
        form->SetActiveControl(this);
}

// Who may refuse is asked before the focus moves: the view that has it, and each master that goes on to another record
// with this detail.
void TqvGridSite::SetFocus() {
    const KeepLateObjects keep;
    const TqvGridControl* const grid = view_.Control();
    if (TqvCustomGridView* const left = grid && !view_.Focused() ? grid->FocusedView() : nullptr) {
        left->FinishTyping();
        const TqvCustomGridView* detail = &view_;
        while (TqvCustomGridView* const master = detail->MasterGridView()) {
            if (master != left && master->DataController().GetFocusedRecordIndex() != detail->MasterRecordIndex())
                master->FinishTyping();
            detail = master;
        }
    }
    TqvControl::SetFocus();
}

void TqvGridSite::FocusChanged() {
    TqvControl::FocusChanged();
    if (Focused())
        view_.SetFocused(true);
    if (TqvGridControl* const grid = view_.Control())
        grid->UpdateContainsFocus();
}

void TqvGridSite::DoEnter() {
    TqvControl::DoEnter();
    if (!view_.IsDestroying())
        Controller().DoEnter();
}

void TqvGridSite::DoExit() {
    if (!view_.IsDestroying())
        Controller().DoExit();
    TqvControl::DoExit();
}

void TqvGridSite::StoreOwnTyping() {
    if (!view_.IsDestroying())
        view_.StoreTyping();
}

void TqvGridSite::DropOwnTyping() {
    if (!view_.IsDestroying())
        view_.DropTyping();
}

bool TqvGridSite::NeedsKey(int key, ShiftState shift) {
    if (view_.IsDestroying())
        return false;
    return Controller().ComesBeforeButtons(key, shift) ||
           (TqvControl::NeedsKey(key, shift) && Controller().HasUseFor(key, shift));
}

// Enter is for the focused record. A default button of the form comes before it, unless Enter goes from cell to cell.
bool TqvGridSite::AnswersKey(int key, ShiftState shift) {
    return (key == VK_RETURN && Focused()) || TqvControl::AnswersKey(key, shift);
}

void TqvGridSite::KeyDown(int& key, ShiftState shift) {
    TqvControl::KeyDown(key, shift);
    if (key != 0 && !IsReleased())
        Controller().KeyDown(key, shift);
}

void TqvGridSite::KeyPress(QChar& key) {
    TqvControl::KeyPress(key);
    if (!key.isNull() && !IsReleased())
        Controller().KeyPress(key);
}

void TqvGridSite::KeyUp(int& key, ShiftState shift) {
    TqvControl::KeyUp(key, shift);
    if (key != 0 && !IsReleased())
        Controller().KeyUp(key, shift);
}

bool TqvGridSite::ExecuteAction(TAction& action) {
    return TqvControl::ExecuteAction(action) || (view_.Focused() && view_.ExecuteAction(action));
}

bool TqvGridSite::UpdateAction(TAction& action) {
    return TqvControl::UpdateAction(action) || (view_.Focused() && view_.UpdateAction(action));
}

// --- mouse

void TqvGridSite::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    if (!view_.IsDestroying() && !WasToldAhead(*this))
        Controller().BeforeMouseDown(shift, {x, y});
    if (!IsReleased())
        TqvControl::MouseDown(button, shift, x, y);
}

void TqvGridSite::BeforeMouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::BeforeMouseDown(button, shift, x, y);
    if (HandleAllocated())
        Controller().MouseDown(button, shift, {x, y});
}

void TqvGridSite::MouseMove(ShiftState shift, int x, int y) {
    TqvControl::MouseMove(shift, x, y);
    if (!IsReleased() && DragDropPhase() != DragPhase::Running)
        Controller().MouseMove(shift, {x, y});
}

// A cell must see the release before it loses the capture; a drag must end before the cell below takes it for a click.
void TqvGridSite::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    const auto tell_control = [&] {
        if (!IsReleased())
            TqvControl::MouseUp(button, shift, x, y);
    };
    const auto tell_controller = [&] {
        if (!IsReleased())
            Controller().MouseUp(button, shift, {x, y});
    };
    if (DragDropPhase() == DragPhase::Running)
        TryFinally(tell_control, tell_controller);
    else
        TryFinally(tell_controller, tell_control);
}

// The pointer may rest here since before, and a menu, a dialog or another page has gone.
void TqvGridSite::MouseEnter(TControl* child) {
    TqvControl::MouseEnter(child);
    if (!child)
        PostMouseMove();
}

void TqvGridSite::MouseLeave(TControl* child) {
    TqvControl::MouseLeave(child);
    Controller().MouseLeave();
}

// A detail that can't scroll any further leaves the wheel to its master: its records would else stand still wherever a
// detail lies below the pointer.
bool TqvGridSite::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    const ScrollDirection direction = delta < 0 ? ScrollDirection::Down : ScrollDirection::Up;
    if (!view_.IsDestroying() && view_.IsDetail() && !Controller().CanScrollInDirection(direction))
        return TCustomControl::DoMouseWheel(shift, delta, screen);
    return TqvControl::DoMouseWheel(shift, delta, screen);
}

void TqvGridSite::CancelMouseOperations() {
    TqvControl::CancelMouseOperations();
    if (!view_.IsDestroying())
        Controller().CancelMouseOperations();
}

TCursor TqvGridSite::GetCurrentCursor(TPoint at) const {
    const TCursor cursor = Controller().GetCursor(at);
    return cursor != crDefault ? cursor : TqvControl::GetCurrentCursor(at);
}

// --- drags between controls

bool TqvGridSite::CanDragAt(TPoint at) const {
    return !IsReleased() && TqvControl::CanDragAt(at) && Controller().CanDrag(at);
}

void TqvGridSite::DoStartDrag(TDragObject*& object) {
    const KeepLateObjects keep;
    Controller().BeforeStartDrag();
    if (!IsReleased())
        TqvControl::DoStartDrag(object);
    if (!IsReleased())
        Controller().StartDrag();
}

TSize TqvGridSite::GetDragImagesSize() const { return Controller().GetDragImagesSize(); }

void TqvGridSite::DrawDragImage(TCanvas& canvas, const TRect& bounds) { Controller().DrawDragImage(canvas, bounds); }

// The controller must hear that the drag has left, whatever the handler does.
void TqvGridSite::DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) {
    accept = bool(view_.OnDragOver);
    TryFinally([&] { CallHandler(view_.OnDragOver, *this, source, at, state, accept); },
               [&] {
                   if (!IsReleased())
                       Controller().DragOver(source, at, state, accept);
               });
}

void TqvGridSite::DragDrop(TPersistent& source, TPoint at) {
    Controller().DragDrop(source, at);
    TqvControl::DragDrop(source, at);
}

void TqvGridSite::DoEndDrag(TControl* target, TPoint at) {
    const KeepLateObjects keep;
    Controller().EndDrag();
    TqvControl::DoEndDrag(target, at);
}

// --- drags inside the view

std::unique_ptr<TqvDragAndDropObject> TqvGridSite::StartDragAndDrop(TPoint at) {
    return Controller().StartDragAndDrop(at);
}

// Both steps reach handlers, which may end the drag. One that throws ends it too.
void TqvGridSite::BeginDragAndDrop() {
    const KeepLateObjects keep;
    try {
        Controller().BeginDragAndDrop();
        if (!IsReleased() && DragAndDropObject())
            TqvControl::BeginDragAndDrop();
    } catch (...) {
        Guarded([this] { FinishDragAndDrop(false); });
        throw;
    }
}

void TqvGridSite::DragAndDrop(TPoint at, bool& accepted) {
    TqvControl::DragAndDrop(at, accepted);
    if (!IsReleased())
        Controller().DragAndDrop(at, accepted);
}

void TqvGridSite::UpdateDragAndDrop() {
    if (DragDropPhase() != DragPhase::Running)
        return;
    const KeepLateObjects keep;
    bool accepted = false;
    DragAndDrop(ScreenToClient(Desk::Get().Pointer()), accepted);
}

void TqvGridSite::EndDragAndDrop(bool accepted) {
    const auto tell_controller = [&] {
        if (!view_.IsDestroying())
            Controller().EndDragAndDrop(accepted);
    };
    TryFinally(tell_controller, [&] { TqvControl::EndDragAndDrop(accepted); });
    if (accepted)
        GridDesigner(view_).Modified();
}

// --- scroll bars

void TqvGridSite::UpdateScrollBars() {
    const TqvGridControl* const grid = view_.Control();
    const TqvCustomGridViewInfo& layout = view_.ViewInfo();
    if (!grid || layout.IsCalculating() || layout.IsOutdated() || !view_.IsVisible())
        return;
    if (is_scroll_bar_update_forced_ || !grid->IsChangeLocked())
        TqvControl::UpdateScrollBars();
}

void TqvGridSite::UpdateScrollBarsForced() {
    const InScope forced(is_scroll_bar_update_forced_, true);
    UpdateScrollBars();
}

void TqvGridSite::InitScrollBarsParameters() {
    if (!view_.IsDestroying())
        Controller().InitScrollBarsParameters();
}

void TqvGridSite::Scroll(ScrollBarKind kind, ScrollCode code, int& position) {
    const KeepLateObjects keep;
    if (!view_.IsDestroying())
        Controller().Scroll(kind, code, position);
}

bool TqvGridSite::IsPixelScrollBar(ScrollBarKind kind) const { return Controller().IsPixelScrollBar(kind); }

std::optional<ScrollBarKind> TqvGridSite::GetMouseWheelScrollingKind() const {
    return Controller().GetMouseWheelScrollingKind();
}

TRect TqvGridSite::GetScrollBarBounds(ScrollBarKind kind) const {
    TRect bounds = TqvControl::GetScrollBarBounds(kind);
    if (kind == ScrollBarKind::Horizontal)
        view_.ViewInfo().AdjustHScrollBarBounds(bounds);
    return bounds;
}

}  // namespace kwv
