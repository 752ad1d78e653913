#include "library/editors/set/groups/button_group.h"

#include "library/editors/set/groups/button_group_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomButtonGroup::Info() {
    static const ClassInfo info("TqvCustomButtonGroup", &TqvCustomGroupBox::Info());
    return info;
}

void TqvCustomButtonGroup::Initialize() {
    TqvCustomGroupBox::Initialize();
    SetAutoSize(false);
    SetTabStop(true);
}

// --- A button for each item. Whatever is done to a button may run handlers, which may change the items.

void TqvCustomButtonGroup::ApplyPropertiesChange() {
    if (!Is(ComponentState::Reading))
        SynchronizeButtons();
    TqvCustomGroupBox::ApplyPropertiesChange();
}

void TqvCustomButtonGroup::SynchronizeButtons() {
    const auto surplus = [this] { return IsReleased() ? 0 : ButtonCount() - ActiveProperties().Items().Count(); };
    if (const int deleted = ActiveProperties().Items().DeletedIndex(); deleted >= 0 && surplus() == 1)
        ReleaseButton(deleted);
    while (surplus() > 0)
        ReleaseButton(ButtonCount() - 1);
    while (surplus() < 0) {
        buttons_.push_back(&CreateButton());
        InitializeButton(*buttons_.back());
    }
    PassSettingsToButtons();
}

void TqvCustomButtonGroup::ReleaseButton(int index) {
    TWinControl* const button = buttons_[std::size_t(index)];
    buttons_.erase(buttons_.begin() + index);
    Release(button);
}

void TqvCustomButtonGroup::Notification(TComponent& component, Operation operation) {
    TqvCustomGroupBox::Notification(component, operation);
    if (operation == Operation::Remove)
        std::erase(buttons_, &component);
}

void TqvCustomButtonGroup::InitializeButton(TWinControl& button) {
    const auto in_group = [](const TControl& child, TPoint at) { return at + child.BoundsRect().TopLeft(); };
    button.Transient = true;
    button.SetParentShowHint(false);
    button.OnKeyDown = [this](TWinControl&, int& key, ShiftState shift) { KeyDown(key, shift); };
    button.OnKeyUp = [this](TWinControl&, int& key, ShiftState shift) { KeyUp(key, shift); };
    button.OnKeyPress = [this](TWinControl&, QChar& key) { KeyPress(key); };
    button.OnMouseDown = [this](TControl& child, MouseButton which, ShiftState shift, int x, int y) {
        MouseDown(which, shift, child.Left() + x, child.Top() + y);
    };
    button.OnMouseMove = [this](TControl& child, ShiftState shift, int x, int y) {
        MouseMove(shift, child.Left() + x, child.Top() + y);
    };
    button.OnMouseUp = [this](TControl& child, MouseButton which, ShiftState shift, int x, int y) {
        MouseUp(which, shift, child.Left() + x, child.Top() + y);
    };
    button.OnDragOver = [this, in_group](TControl& child, TPersistent& source, TPoint at, DragState state,
                                         bool& accept) { DragOver(source, in_group(child, at), state, accept); };
    button.OnDragDrop = [this, in_group](TControl& child, TPersistent& source, TPoint at) {
        DragDrop(source, in_group(child, at));
    };
    button.SetParent(this);
}

// --- What the buttons take from the group

void TqvCustomButtonGroup::PassSettingsToButtons() {
    for (int index = 0; index < ButtonCount() && index < ActiveProperties().Items().Count(); ++index) {
        TWinControl& button = *buttons_[std::size_t(index)];
        const TqvButtonGroupItem& item = ActiveProperties().Items()[index];
        button.SetCaption(item.Caption());
        button.SetCursor(Cursor());
        button.SetDragMode(DragMode());
        button.SetDragKind(DragKind());
        button.SetEnabled(Enabled() && item.Enabled());
    }
}

void TqvCustomButtonGroup::SetDragMode(kwv::DragMode value) {
    TqvCustomGroupBox::SetDragMode(value);
    PassSettingsToButtons();
}

void TqvCustomButtonGroup::SetDragKind(kwv::DragKind value) {
    TqvCustomGroupBox::SetDragKind(value);
    PassSettingsToButtons();
}

void TqvCustomButtonGroup::EnabledChanged() {
    TqvCustomGroupBox::EnabledChanged();
    PassSettingsToButtons();
}

// The mouse changes neither the places nor the colours.
void TqvCustomButtonGroup::DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) {
    TqvCustomGroupBox::DoUpdateState(at, button, shift, is_mouse_event);
    if (is_mouse_event)
        return;
    for (int index = 0; index < std::min(ButtonCount(), ViewInfo().ButtonCount()); ++index)
        UpdateButton(index);
}

void TqvCustomButtonGroup::UpdateButton(int index) {
    TWinControl& button = *buttons_[std::size_t(index)];
    button.SetBounds(ViewInfo().Button(index).ButtonBounds);
    button.SetColor(GetBackgroundColor());
    button.SetFont(GetActiveDisplayFont());
    button.Invalidate();
}

// --- Focus, keys and mouse

int TqvCustomButtonGroup::GetFocusedButtonIndex() const {
    const auto found = std::ranges::find_if(buttons_, &TWinControl::Focused);
    return found == buttons_.end() ? -1 : int(found - buttons_.begin());
}

bool TqvCustomButtonGroup::TryFocusButton(int index) {
    if (index < 0 || index >= ButtonCount() || !buttons_[std::size_t(index)]->CanFocus())
        return false;
    buttons_[std::size_t(index)]->SetFocus();
    return true;
}

// An arrow that finds no enabled neighbour goes on to the owner of the cells.
void TqvCustomButtonGroup::DoEditKeyDown(int& key, ShiftState shift) {
    const ButtonGrid grid = ActiveProperties().Grid();
    const int focused = GetFocusedButtonIndex();
    if (focused >= 0 && focused < grid.Count && TryFocusButton(grid.Neighbor(focused, key)))
        key = 0;
    TqvCustomGroupBox::DoEditKeyDown(key, shift);
}

void TqvCustomButtonGroup::ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) {
    Activate(edit_data);
    const int index = GetButtonIndexAt(at - BoundsRect().TopLeft());
    if (index < 0 || index >= ButtonCount())
        return;
    TWinControl& button = *buttons_[std::size_t(index)];
    if (button.Enabled())
        ReplayMouse(button, shift, {button.Width() / 2, button.Height() / 2});
}

}  // namespace kwv
