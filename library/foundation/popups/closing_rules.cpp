#include "library/foundation/popups/closing_rules.h"

#include "library/foundation/popups/custom_popup_window.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/windows/desk.h"
#include "platform/windows/surface.h"

namespace kwv {

namespace {

int activation_holders = 0;

class ClosingRules {
public:
    ClosingRules();

private:
    static void Sent(SeenMessage seen);
    static void Fetched(SeenMessage seen);
    static bool Pointed(SeenMessage seen);  // true: the message ends here
    static bool Pressed(SeenMessage seen);
    static void FollowOwners();

    Listening sent_, fetched_, mouse_, idle_;
};

std::unique_ptr<ClosingRules> rules;

// The newest first. Each may be gone by the time that it is its turn.
template <class Condition>
void CloseWhere(const Condition& must_close) {
    const std::vector<TqvCustomPopupWindow*>& open = OpenPopupWindows();
    const std::vector<WeakLink<TqvCustomPopupWindow>> popups(open.rbegin(), open.rend());
    for (const auto& popup : popups)
        if (popup && popup->IsOpen() && must_close(*popup) && popup)
            popup->CloseUp();
}

// Which window has the keys while this one is open: a popup may leave them where they are.
const TCustomForm* WindowWithKeys(const TCustomForm* form) {
    while (form && !form->TakesFocus()) {
        const auto* const popup = dynamic_cast<const TqvCustomPopupWindow*>(form);
        form = popup ? GetParentForm(popup->OwnerControl()) : nullptr;
    }
    return form;
}

bool StandInOneWindow(const TWinControl& control, const TWinControl& other) {
    const auto window_of = [](const TWinControl& inner) {
        const TCustomForm* const form = GetParentForm(&inner);
        return form ? Surface::WindowOf(*form) : nullptr;
    };
    return ControlHasWindow(GetParentForm(&control), &other) || window_of(control) == window_of(other);
}

// Where the focus follows the mouse, a pointer that slips over another form takes the keys there. No popup closes for
// that: a press or a key in the other form shows that the person has turned to it. The display has made that window the
// active one by then. When the program turns to a form, it hasn't yet; and the window around the popup always was.
bool HasLostKeysByPointer(const TqvCustomPopupWindow& popup, const TCustomForm* form) {
    const QWidget* const window = form ? Surface::WindowOf(*form) : nullptr;
    return window && window->isActiveWindow() && Desk::Get().FormAt(Desk::Get().Pointer()) == form &&
           !(popup.OwnerControl() && StandInOneWindow(*popup.OwnerControl(), *form));
}

// A popup that has had the keys stays below the dialog that was opened from it. One that leaves them to its owner would
// lie above the dialog.
bool WaitsForDialog(const TqvCustomPopupWindow& popup) { return popup.IsBlocked() && popup.TakesFocus(); }

bool HasLostKeys(const TqvCustomPopupWindow& popup, const TCustomForm* form_with_keys) {
    return !WaitsForDialog(popup) && !ControlHasWindow(&popup, form_with_keys) &&
           WindowWithKeys(&popup) != form_with_keys;
}

// Alt+Enter, Alt alone and Alt+Space are meant for windows with a title bar.
bool IsForTitleBar(int key) { return key == VK_RETURN || key == VK_MENU || key == VK_SPACE; }

ClosingRules::ClosingRules()
    : sent_(Desk::Get().HookSent([](SeenMessage seen) { Guarded([&] { Sent(seen); }); })),
      fetched_(Desk::Get().HookFetched(Fetched)), mouse_(Desk::Get().HookMouse(Pointed)),
      idle_(Desk::Get().Idle.Add(FollowOwners)) {}

void ClosingRules::Sent(SeenMessage seen) {
    if (OpenPopupWindows().empty())
        return;
    TMessage& message = seen.Message;
    const auto close_those_of_receiver = [&] {
        CloseWhere([&](const auto& popup) { return seen.Receiver->ContainsControl(popup.OwnerControl()); });
    };
    switch (message.Msg) {
        case CM_ACTIVATE:
        case CM_DEACTIVATE:
            if (activation_holders == 0)
                CloseWhere([active = Desk::Get().ActiveForm()](const auto& popup) {
                    return HasLostKeys(popup, active) && !HasLostKeysByPointer(popup, active);
                });
            return;
        case WM_ACTIVATE:  // to a dialog of Qt's, or to a widget of the window that hosts this one
            if (message.WParam == 0 && !Desk::Get().ActiveForm())
                CloseWhere(
                    [&](const auto& popup) { return !popup.TakesFocus() && WindowWithKeys(&popup) == seen.Receiver; });
            return;
        case WM_ACTIVATEAPP:
            if (message.WParam == 0)
                CloseWhere(
                    [](const auto& popup) { return !popup.IsBlocked() && !(popup.TakesFocus() && popup.Active()); });
            return;
        case WM_ENABLE:
        case WM_SHOWWINDOW: return message.WParam == 0 ? close_those_of_receiver() : void();
        case WM_MOVE:  // by the person or with its host; the program may do as it likes
        case WM_CLOSE:
        case WM_DESTROY: return close_those_of_receiver();
        default: return;
    }
}

void ClosingRules::Fetched(SeenMessage seen) {
    const int msg = seen.Message.Msg;
    if (OpenPopupWindows().empty() || (msg != WM_KEYDOWN && msg != WM_SYSKEYDOWN))
        return;
    Guarded([&] { CloseWhere([&](const auto& popup) { return HasLostKeys(popup, GetParentForm(seen.Receiver)); }); });
    if (OpenPopupWindows().empty() || OpenPopupWindows().back()->IsBlocked() || msg != WM_SYSKEYDOWN)
        return;
    const TqvCustomPopupWindow& popup = *OpenPopupWindows().back();
    const int key = int(seen.Message.WParam);
    const bool has_loop = popup.TakesFocus() && popup.RunsMessageLoop;
    if (has_loop ? IsForTitleBar(key) : !popup.AcceptsSysKey(key))
        seen.Message.Msg = WM_NULL;
}

// The oldest first: the others stand in it.
void ClosingRules::FollowOwners() {
    const std::vector<TqvCustomPopupWindow*>& open = OpenPopupWindows();
    const std::vector<WeakLink<TqvCustomPopupWindow>> popups(open.begin(), open.end());
    for (const auto& popup : popups)
        if (popup && popup->IsOpen())
            popup->FollowOwner();
}

// What scrolled around a popup would leave it behind, over something that it has nothing to do with. On a host the
// message names a form that stands there, too.
bool IsWheelKept(const SeenMessage& seen) {
    const TControl* const below = seen.Receiver ? seen.Receiver : seen.Message.Control;
    const auto* const turned = dynamic_cast<const TWinControl*>(below);
    return turned && std::ranges::any_of(OpenPopupWindows(), [&](const TqvCustomPopupWindow* popup) {
               const TWinControl* const owner = popup->OwnerControl();
               const bool is_handed_on = seen.Message.Msg == WM_MOUSEWHEEL && popup->LeavesWheelTo(*turned);
               return owner && StandInOneWindow(*owner, *turned) && !ControlHasWindow(popup, turned) && !is_handed_on;
           });
}

bool ClosingRules::Pointed(SeenMessage seen) {
    const int msg = seen.Message.Msg;
    if (msg == WM_MOUSEWHEEL || msg == WM_HSCROLL)
        return IsWheelKept(seen);
    return IsPress(msg) && !OpenPopupWindows().empty() && Pressed(seen);
}

// A popup is asked whether it uses up a press in its owner's window. On the place where the owner shows it the press
// goes on even so: the owner may close it itself, or not open it again.
bool ClosingRules::Pressed(SeenMessage seen) {
    if (!seen.Receiver) {
        const bool is_on_host = seen.Message.Control;  // else on a menu or a dialog, which a popup may have opened
        CloseWhere([&](const auto& popup) { return is_on_host && !popup.IsBlocked(); });
        return false;
    }
    const WeakLink<TWinControl> pressed(seen.Receiver);
    const TPoint screen = pressed->ClientToScreen(seen.Message.At);
    const bool is_left = ButtonOf(seen.Message.Msg) == MouseButton::Left;
    bool used = false;
    CloseWhere([&](auto& popup) {
        if (!pressed || popup.IsBlocked() || ControlHasWindow(&popup, pressed.Get()))
            return false;
        const bool on_owner = is_left && ControlHasWindow(popup.OwnerControl(), pressed.Get()) &&
                              popup.GetOwnerScreenBounds().Contains(screen);
        const bool is_asked = popup.OwnerControl() && StandInOneWindow(*popup.OwnerControl(), *pressed);
        used |= is_asked && popup.ConsumesOutsideClick(*pressed, seen.Message) && !on_owner;
        return true;
    });
    return used || !pressed || !pressed->IsWindowVisible();
}

}  // namespace

void StartClosingRules() { rules = std::make_unique<ClosingRules>(); }
void StopClosingRules() { rules.reset(); }

ActivationHeld::ActivationHeld() : held_(activation_holders) {}

}  // namespace kwv
