// The mouse on an editor, its buttons, and their hints. The layout finds which button is pressed and which is hot; from
// the changes of these two come DoButtonDown, DoButtonUp and DoButtonClick.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "library/editors/view/edit_view_info.h"
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/hints.h"

namespace kwv {

namespace {

// The index of the first visible button that passes the test, or −1.
template <class Test>
int FindButton(const TqvCustomEditViewInfo& info, Test test) {
    for (int index = 0; index < info.ButtonCount(); ++index)
        if (test(info.Button(index)))
            return index;
    return -1;
}

bool IsEnabled(const TqvEditButtonViewInfo& button) { return button.State != TqvEditButtonState::Disabled; }

}  // namespace

// --- Clicks

void TqvCustomEdit::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    const bool is_left = button == MouseButton::Left;
    if (is_left && double_click_timer_.Enabled()) {
        double_click_timer_.SetEnabled(false);
        if (!shift.testFlag(Shift::Double) && GetButtonIndexAt({x, y}) < 0)
            DblClick();
    }
    TqvCustomEditContainer::MouseDown(button, shift, x, y);
    if (!is_left || !MouseCapture())
        return;
    const int index = GetButtonIndexAt({x, y});
    if (index >= 0 && ViewInfo().Button(index).IsPressedOrHot())
        pressed_button_ = index;
}

void TqvCustomEdit::DoClick() {
    const bool is_too_early = Is(ComponentState::Loading) && !CanClickWhileLoading();
    if (!IsClickLocked() && !is_too_early && !Is(ComponentState::Destroying))
        TqvCustomEditContainer::DoClick();
}

// Two quick clicks on a button are two clicks.
void TqvCustomEdit::DblClick() {
    const Desk& desk = Desk::Get();
    const TPoint at = ScreenToClient(desk.Pointer());
    if (GetButtonIndexAt(at) < 0)
        return TqvCustomEditContainer::DblClick();
    MouseDown(MouseButton::Left, desk.Shift() | Shift::Left, at.X, at.Y);
    Click();
}

bool TqvCustomEdit::IsMouseWheelAllowed(ShiftState shift) const {
    return !IsInplace() || ActiveProperties().WheelChangesValue || shift.testFlag(Shift::Ctrl);
}

// --- Drags. An editor in place only covers a cell: what is dragged there is for the control that has the cell, unless
// the program takes it in the editor.

TControl* TqvCustomEdit::DropTarget() { return IsInplace() && Parent() && !OnDragOver ? Parent() : this; }

void TqvCustomEdit::DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) {
    TControl* const target = DropTarget();
    if (target == this)
        return TqvCustomEditContainer::DragOver(source, at, state, accept);
    accept = target->Perform({.Msg = CM_DRAG,
                              .WParam = int(state),
                              .At = target->ScreenToClient(ClientToScreen(at)),
                              .Dragged = &source}) != 0;
}

void TqvCustomEdit::DragDrop(TPersistent& source, TPoint at) {
    TControl* const target = DropTarget();
    if (target == this)
        return TqvCustomEditContainer::DragDrop(source, at);
    target->Perform({.Msg = CM_DRAG,
                     .WParam = int(DragMessage::Drop),
                     .At = target->ScreenToClient(ClientToScreen(at)),
                     .Dragged = &source});
}

// --- Buttons

int TqvCustomEdit::GetButtonIndexAt(TPoint at) const {
    return FindButton(ViewInfo(), [at](const auto& button) { return button.ButtonBounds.Contains(at); });
}

int TqvCustomEdit::GetDefaultButtonIndex() const {
    return FindButton(ViewInfo(), [](const auto& button) { return button.IsDefault; });
}

// Each call may lay the editor out anew, so all is read first.
void TqvCustomEdit::HandleMouseStateUpdate() {
    const TqvCustomEditViewInfo& info = ViewInfo();
    const int before = info.PreviousPressedButton, pressed = info.PressedButton, hot = info.HotButton;
    if (before == pressed)
        return;
    if (before < 0)
        return DoButtonDown(pressed);
    DoButtonUp(before);
    if (before == hot)
        DoButtonClick(before);
}

// What the handler sets in a cell's editor has been chosen by the person, and is stored like a typed value.
void TqvCustomEdit::DoButtonClick(int visible_index) {
    if (visible_index < 0 || visible_index >= ViewInfo().ButtonCount())
        return;
    const auto by_person = AsUserAction(IsInplace() || IsUserAction());
    Fire(&TqvCustomEditProperties::OnButtonClick, int(ViewInfo().Button(visible_index).ButtonIndex));
}

void TqvCustomEdit::ClickDefaultButton() {
    const int index = GetDefaultButtonIndex();
    if (index >= 0 && IsEnabled(ViewInfo().Button(index)))
        DoButtonClick(index);
}

bool TqvCustomEdit::ProcessButtonAccelerator(QChar key) {
    const int index = FindButton(ViewInfo(), [key](const auto& button) {
        return button.ButtonKind == TqvEditButtonKind::Text && IsEnabled(button) &&
               IsAccelerator(key, button.CaptionText);
    });
    if (index < 0 || !CanFocus())
        return false;
    DoButtonClick(index);
    return true;
}

// --- Hints

QString TqvCustomEdit::GetHintText(int part) const {
    const QString of_button = ViewInfo().GetButtonHint(part);
    return of_button.isEmpty() && ShowHint() ? Hint : of_button;
}

// Each button has a hint of its own, and so has the rest of the editor.
bool TqvCustomEdit::PrepareHint(THintInfo& hint) const {
    const int part = ViewInfo().GetPartAt(hint.CursorPos);
    if (part == EditPartNone)
        return false;
    hint.HintStr = GetShortHint(GetHintText(part));
    hint.CursorRect = ViewInfo().GetPartBounds(part);
    return true;
}

}  // namespace kwv
