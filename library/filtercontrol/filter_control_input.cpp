// What keys and the mouse do in the filter builder.
#include "library/editors/dropdown/combo_box.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_view_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

namespace {

using Part = TqvFilterControlPart;

// Whether it looks different below the mouse.
bool LightsUp(Part part) {
    return part == Part::Button || part == Part::Value || part == Part::AddCondition || part == Part::AddValue;
}

}  // namespace

void TqvCustomFilterControl::ActivatePart(const ValueActivation& activation) {
    switch (focus_.Part) {
        case Part::None: return;
        case Part::Button: return ShowRowMenu();
        case Part::GroupOperator: return ShowGroupOperatorList();
        case Part::Item: return ShowItemList();
        case Part::Operator: return ShowOperatorList();
        case Part::Value: return ShowValueEditor(activation);
        case Part::AddCondition: return AddConditionRow();
        case Part::AddValue: return AppendValue();
    }
}

// --- Keys

void TqvCustomFilterControl::Dispatch(TMessage& message) {
    if (message.Msg == CM_WANTSPECIALKEY && (message.WParam == VK_RETURN || message.WParam == VK_ESCAPE))
        message.Result = 1;
    else
        TqvControl::Dispatch(message);
}

void TqvCustomFilterControl::KeyDown(int& key, ShiftState shift) {
    TqvControl::KeyDown(key, shift);
    if (IsReleased())
        return;
    const bool is_back = shift.testFlag(Shift::Shift), has_ctrl = shift.testFlag(Shift::Ctrl);
    const bool is_own_tab = key == VK_TAB && want_tabs_;
    if (is_own_tab && has_ctrl)
        Parent()->SelectNext(this, !is_back, true);
    else if (is_own_tab)
        is_back ? FocusPrev(Wrap::Yes) : FocusNext(Wrap::Yes);
    else if (key == VK_LEFT || key == VK_RIGHT)
        key == VK_LEFT ? FocusPrev(Wrap::No) : FocusNext(Wrap::No);
    else if (key == VK_UP || key == VK_DOWN)
        key == VK_UP ? FocusUp(Wrap::No) : FocusDown(Wrap::No);
    else if (key == VK_INSERT && !(shift & (Shift::Shift | Shift::Ctrl | Shift::Alt)))
        AddConditionRow(focus_.Row.Get());
    else if (key == VK_DELETE && has_ctrl)
        RemoveFocused();
    else
        return;
    key = 0;
}

// One key may bring several characters. The first opens the editor, and the others still arrive here.
void TqvCustomFilterControl::KeyPress(QChar& key) {
    TqvControl::KeyPress(key);
    if (IsReleased() || key.isNull() || key == u'\t' || key.unicode() == VK_ESCAPE)
        return;
    if (value_edit_)
        value_edit_->Perform(WM_CHAR, key.unicode());
    else if (key == u'\r' || key == u' ')
        ActivatePart();
    else if (focus_.Part == Part::Value)
        ShowValueEditor({.Key = key});
}

// --- The keyboard focus

bool TqvCustomFilterControl::IsFocused() const {
    return Focused() || (value_edit_ && value_edit_->Focused()) || (IsChoosing() && chooser_->Focused());
}

void TqvCustomFilterControl::FocusChanged() {
    const Desk& desk = Desk::Get();
    if (desk.WindowAt(desk.Pointer()) == this)
        TrackMouse(ScreenToClient(desk.Pointer()));
    Relayout();
    TqvControl::FocusChanged();
}

// Before a list or an editor is hidden. It has nothing left to validate, and an inactive form isn't activated.
void TqvCustomFilterControl::TakeFocusFrom(TqvCustomEdit& edit) {
    edit.SetModifiedAfterEnter(false);
    TCustomForm* const form = GetParentForm(this);
    if (form && edit.IsFocusedOrActive())
        form->SetActiveControl(this);
}

// --- The mouse

bool TqvCustomFilterControl::IsHotTrackActive() const {
    return Enabled() && HasItems() && (HotTrackOnUnfocused || IsFocused());
}

void TqvCustomFilterControl::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseDown(button, shift, x, y);
    if (IsReleased() || !HasItems())
        return;
    const TqvFilterControlHitTest pressed = view_info_->GetHitTestInfo({x, y});
    SetHot(pressed);
    if (button != MouseButton::Left || pressed.Part == Part::None || mode_ != TqvFilterChooserMode::None)
        return;
    const TPoint in_part = TPoint{x, y} - view_info_->RectOf(pressed).TopLeft();
    FocusElement(pressed);  // It may scroll, and the press is to stay on its letter.
    ActivatePart({.PressedAt = view_info_->RectOf(focus_).TopLeft() + in_part, .Held = shift});
}

void TqvCustomFilterControl::MouseMove(ShiftState shift, int x, int y) {
    TqvControl::MouseMove(shift, x, y);
    TrackMouse({x, y});
}

void TqvCustomFilterControl::MouseEnter(TControl* child) {
    TqvControl::MouseEnter(child);
    if (!child)
        PostMouseMove();
}

void TqvCustomFilterControl::MouseLeave(TControl* child) {
    TqvControl::MouseLeave(child);
    mouse_tracking_.Stop();
    SetHot({});
}

void TqvCustomFilterControl::TrackMouse(TPoint at) {
    if (Is(ComponentState::Destroying))
        return;
    mouse_tracking_.Start(this, GetBounds(), [this] { SetHot({}); });
    SetHot(view_info_->GetHitTestInfo(at));
}

void TqvCustomFilterControl::SetHot(const TqvFilterControlHitTest& element) {
    const TqvFilterControlHitTest before = std::exchange(hot_, element);
    if (before.IsOn(hot_.Row.Get(), hot_))
        return;
    if (before.Part == Part::Value || hot_.Part == Part::Value)  // Its row grows or shrinks.
        Relayout();
    for (const TqvFilterControlHitTest& changed : {before, hot_})
        if (LightsUp(changed.Part))
            InvalidateRect(view_info_->RectOf(changed));
}

TCursor TqvCustomFilterControl::GetCurrentCursor(TPoint at) const {
    const bool is_on_part = IsHotTrackActive() && view_info_->GetHitTestInfo(at).Part != Part::None;
    return is_on_part ? crHandPoint : TqvControl::GetCurrentCursor(at);
}

}  // namespace kwv
