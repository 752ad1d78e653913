// What mouse and keys do to a push button: they click it, hold it down in its group, or open its menu.
#include "library/editors/push_button/push_button.h"
#include "platform/base/scope.h"
#include "platform/windows/action.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// The menu opens from the queue, when the press or the key that asked for it is done with.
constexpr int DropDownMenuMessage = 0x8098;
constexpr int ArrowWidth = 15;

// Below the button, or above it if there is no room.
TPoint MenuPoint(const TqvCustomButton& button, TPopupMenu& menu, const TRect& work_area) {
    const std::array offsets = {0, button.Width(), button.Width() / 2};
    TPoint at = button.ClientToScreen({offsets[std::size_t(button.PopupAlignment)], button.Height()});
    if (const int height = menu.Height(); at.Y + height > work_area.Bottom)
        at.Y -= height + button.Height() + 2;
    return at;
}

}  // namespace

bool TqvCustomButton::CanFocus() const {
    return TButton::CanFocus() && (CanBeFocused() || Is(ComponentState::Designing));
}

void TqvCustomButton::SetFocus() {
    if (CanBeFocused())
        TButton::SetFocus();
}

void TqvCustomButton::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case DropDownMenuMessage: return ShowDropDownMenu();
        case CM_BUTTONPRESSED:
            if (const auto* const sender = dynamic_cast<const TqvCustomButton*>(message.Control))
                options_.Follow(sender->options_);
            return;
        case WM_LBUTTONDBLCLK:
            if (CanBeFocused())
                message.Msg = WM_LBUTTONDOWN;
            break;
        case CM_MOUSEENTER: Change(is_mouse_inside_, !Is(ComponentState::Designing)); break;
        case WM_CANCELMODE: EndPress(); [[fallthrough]];
        case CM_MOUSELEAVE:
        case CM_ENABLEDCHANGED: Change(is_mouse_inside_, false); break;
        case WM_WINDOWPOSCHANGED: Invalidate(); break;  // Another piece of the parent may show through.
        default: break;
    }
    TButton::Dispatch(message);
}

// --- The mouse

TRect TqvCustomButton::DropDownArea() const {
    TRect area = kind_ == TqvButtonKind::Standard ? TRect() : ClientRect();
    if (kind_ == TqvButtonKind::DropDownButton)
        area.Left = area.Right - ArrowWidth;
    return area;
}

void TqvCustomButton::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    if (button == MouseButton::Left) {
        Change(pressed_, DropDownArea().Contains({x, y}) ? Part::Arrow : Part::Main);
        if (pressed_ == Part::Arrow && kind_ == TqvButtonKind::DropDownButton)
            AskForDropDownMenu();
    }
    TButton::MouseDown(button, shift, x, y);
}

void TqvCustomButton::MouseMove(ShiftState shift, int x, int y) {
    Change(is_mouse_inside_, ClientRect().Contains({x, y}) && !Is(ComponentState::Designing));
    TButton::MouseMove(shift, x, y);
}

void TqvCustomButton::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    if (button == MouseButton::Left)
        EndPress();
    TButton::MouseUp(button, shift, x, y);
}

void TqvCustomButton::EndPress() {
    Change(pressed_, Part::None);
    if (menu_state_ == Menu::JustClosed)
        menu_state_ = Menu::Closed;
}

// --- Clicks

// A button that takes no focus goes down or up only by the mouse. The others do with each click, even one from code.
void TqvCustomButton::Clicked() {
    if (pressed_ == Part::Arrow && kind_ == TqvButtonKind::DropDownButton)
        return;
    const AtScopeEnd released([this] { EndPress(); });  // No MouseUp follows if a handler throws.
    if (!CanBeFocused())
        SetDown(!Down());
    Click();
}

void TqvCustomButton::AcceleratorPressed() {
    const InScope by_accelerator(is_accelerator_click_, true);
    Click();
}

void TqvCustomButton::DoClick() {
    if (CanBeFocused() && pressed_ != Part::Arrow && !is_accelerator_click_)
        SetDown(!Down());
    if (kind_ == TqvButtonKind::DropDown)
        AskForDropDownMenu();
    else
        TButton::DoClick();
}

void TqvCustomButton::DblClick() {
    if (GroupIndex() != 0)
        TButton::DblClick();
}

bool TqvCustomButton::OpensMenu(int key, ShiftState shift) const {
    return kind_ == TqvButtonKind::DropDownButton && (key == VK_UP || key == VK_DOWN) &&
           shift.testAnyFlags(Shift::Alt | Shift::Shift);
}

bool TqvCustomButton::NeedsKey(int key, ShiftState shift) {
    return OpensMenu(key, shift) || TButton::NeedsKey(key, shift);
}

void TqvCustomButton::KeyDown(int& key, ShiftState shift) {
    if (!OpensMenu(key, shift))
        return TButton::KeyDown(key, shift);
    key = 0;
    AskForDropDownMenu();
}

// --- The menu

void TqvCustomButton::AskForDropDownMenu() {
    if (menu_state_ == Menu::Closed && !Desk::Get().IsPending(*this, DropDownMenuMessage))
        Desk::Get().Post(*this, DropDownMenuMessage);
}

bool TqvCustomButton::DoDropDownMenuPopup(TPopupMenu*& menu) {
    bool handled = false;
    OnDropDownMenuPopup(*this, menu, handled);
    return handled;
}

void TqvCustomButton::ShowDropDownMenu() {
    TPopupMenu* const offered = DropDownMenu();
    TPopupMenu* chosen = offered;
    if (kind_ == TqvButtonKind::Standard || DoDropDownMenuPopup(chosen) || IsReleased())
        return;
    const WeakLink<TPopupMenu> menu(chosen == offered ? DropDownMenu() : chosen);  // The handler may have ended it.
    if (!menu)
        return;

    const TRect work_area = Desk::Get().WorkArea(ClientToScreen({}));
    const TPoint at = MenuPoint(*this, *menu, work_area);
    const AtScopeEnd closed([this, &menu, alignment = menu->Alignment] {
        if (menu)
            menu->Alignment = alignment;
        MenuClosed();
    });
    menu->Alignment = at.X <= work_area.Left    ? kwv::PopupAlignment::Right
                      : at.X >= work_area.Right ? kwv::PopupAlignment::Left
                                                : PopupAlignment;
    menu->PopupComponent = this;
    Perform(WM_CANCELMODE);  // The menu gets the release of the press that opened it.
    Change(menu_state_, Menu::Showing);
    Update();
    menu->Popup(at.X, at.Y);
}

// The press that has closed a menu waits in the queue for what lies below it.
void TqvCustomButton::MenuClosed() {
    const Desk& desk = Desk::Get();
    const bool is_press_waiting = desk.IsPending(*this, WM_LBUTTONDOWN) || desk.IsPending(*this, WM_LBUTTONDBLCLK);
    const bool is_on_arrow = DropDownArea().Contains(ScreenToClient(desk.Pointer()));
    Change(menu_state_, pressed_ == Part::Arrow || (is_press_waiting && is_on_arrow) ? Menu::JustClosed : Menu::Closed);
}

}  // namespace kwv
