// The mouse on its way from Qt to a control: who gets it, what a double click is, and who has the capture.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/hints.h"
#include "platform/windows/press_ahead.h"
#include "platform/windows/surface.h"
#include "platform/windows/waiting_keys.h"

#include <QApplication>

namespace kwv {

namespace {

// The innermost enabled window at a point of the client area.
TWinControl& InnermostWindow(TWinControl& outer, TPoint screen) {
    TWinControl* window = &outer;
    while (auto* const inner = dynamic_cast<TWinControl*>(window->ControlAtPos(window->ScreenToClient(screen), false)))
        window = inner;
    return *window;
}

// Nobody is found on this one.
const TCustomForm* looked_through = nullptr;

// Who got CM_PRESSAHEAD, and for which place, until the press itself has come there.
struct ToldAhead {
    const TWinControl* Control = nullptr;
    TPoint Screen = {};
    bool operator==(const ToldAhead&) const = default;
};
ToldAhead told_ahead;

}  // namespace

bool WasToldAhead(const TWinControl& pressed) {
    if (told_ahead.Control != &pressed)
        return false;
    told_ahead = {};
    return true;
}

void TellAhead(TWinControl& pressed, TPoint screen, ShiftState shift) {
    told_ahead = {&pressed, screen};
    pressed.Perform({.Msg = CM_PRESSAHEAD, .At = pressed.ScreenToClient(screen), .Shift = shift});
}

// --- who is below the pointer

TControl* ControlBehind(const TCustomForm* form, TPoint screen) {
    const InScope looking_through(looked_through, form);
    return Desk::Get().ControlAt(screen);
}

// What doesn't take the focus lies above all others, and what stays on top above the usual ones, each with the windows
// that it has opened; clicks go through hints. A form lies above its owner, whichever was active last. Nobody is to be
// found on a form that a modal one blocks. What is dragged can also come to windows that aren't ours.
TCustomForm* Desk::FormAt(TPoint screen) const {
    enum class Layer { Passive, OnTop, Usual };
    const auto layer_of = [](const TCustomForm* form) {
        Layer layer = Layer::Usual;
        for (; form && layer != Layer::Passive; form = form->owner_form_.Get())
            if (form->Kind() == WindowKind::Passive)
                layer = Layer::Passive;
            else if (form->surface_ && form->surface_->IsOnTop())
                layer = Layer::OnTop;
        return layer;
    };
    const auto is_hit = [screen](const TCustomForm* form) {
        return form != looked_through && form->Kind() != WindowKind::Hint && form->surface_->IsSeen() &&
               form->IsWindowVisible() && form->HitTest(form->ScreenToClient(screen)) &&
               form->surface_->CanHaveMouse() && form->surface_->IsInSight(screen);
    };
    const auto is_covered = [&](const TCustomForm* form) {
        return std::ranges::any_of(forms_, [&](auto* other) { return other->owner_form_ == form && is_hit(other); });
    };
    if (drag_ && drag_->IsRunning() && Surface::IsOthersAt(screen))
        return nullptr;
    for (const Layer layer : {Layer::Passive, Layer::OnTop, Layer::Usual})
        for (auto place = forms_.rbegin(); place != forms_.rend(); ++place)
            if (TCustomForm* const form = *place; layer_of(form) == layer && is_hit(form) && !is_covered(form))
                return form->IsBlocked() ? nullptr : form;
    return nullptr;
}

TWinControl* Desk::WindowAt(TPoint screen) const {
    TCustomForm* const form = FormAt(screen);
    return form && form->Enabled() ? &InnermostWindow(*form, screen) : nullptr;
}

TControl* Desk::ControlAt(TPoint screen) const {
    TControl* control = FormAt(screen);
    while (const auto* const window = dynamic_cast<const TWinControl*>(control)) {
        TControl* const inner = window->ControlAtPos(window->ScreenToClient(screen), true);
        if (!inner)
            break;
        control = inner;
    }
    return control;
}

// The capture decides first. While a button is down, Qt reports to the form where it went down, wherever the pointer
// is.
TWinControl* Desk::PointerReceiver(TCustomForm& form) const {
    if (auto* const window = dynamic_cast<TWinControl*>(capture_))
        return window;
    if (capture_)
        return capture_->Parent();
    if (shift_ & AnyButton)
        return WindowAt(pointer_);
    return form.Enabled() ? &InnermostWindow(form, pointer_) : nullptr;
}

TMessage Desk::PointerMessage(const TWinControl& receiver, int msg) const {
    TMessage message{.Msg = msg, .At = receiver.ScreenToClient(pointer_), .Shift = shift_};
    return message;
}

// --- what Qt reports

// A finger trembles. Until it has gone as far as Qt asks of a drag, it rests where it came down.
TPoint Desk::PlaceOf(const PointerEvent& event) {
    if (event.Action == PointerAction::Press) {
        finger_rests_ = event.ByFinger;
        finger_came_down_ = event.Screen;
    }
    const TPoint way = event.Screen - finger_came_down_;
    finger_rests_ = finger_rests_ && std::abs(way.X) + std::abs(way.Y) < QApplication::startDragDistance();
    return finger_rests_ ? finger_came_down_ : event.Screen;
}

void Desk::TakePointer(TCustomForm& form, const PointerEvent& event) {
    pointer_ = PlaceOf(event);
    const WeakLink<TCustomForm> alive(form);

    // A menu or another program may have swallowed a release. Whoever still waits for it gets it now. A button that
    // goes down again has been up, too.
    const ShiftState changed = event.Action == PointerAction::Move ? ShiftState() : StateOf(event.Button);
    const ShiftState held = event.Action == PointerAction::Release ? event.Shift | changed : event.Shift & ~changed;
    for (const MouseButton button : {MouseButton::Left, MouseButton::Right, MouseButton::Middle})
        if ((capture_ || drag_) && alive && shift_ & ~held & StateOf(button)) {
            if (const auto drag = drag_)
                drag->MissRelease(StateOf(button));
            if (alive)
                Release(form, button);
        }
    if (!alive)
        return;
    if (event.Action == PointerAction::Release) {
        told_ahead = {};  // the press may have come to nobody
        return Release(form, event.Button);
    }
    const WeakLink<TWinControl> receiver(PointerReceiver(form));
    shift_ = event.Shift;
    if (event.Action == PointerAction::Press)
        Press(receiver, event);
    else
        Move(receiver);
}

void Desk::Move(const WeakLink<TWinControl>& receiver) {
    const std::shared_ptr<DragOperation> drag = drag_;
    if (receiver && !(drag && drag->IsRunning())) {
        RemovePending(*receiver, WM_MOUSEMOVE);  // a posted one would lead back to an older place
        TMessage message = PointerMessage(*receiver, WM_MOUSEMOVE);
        if (IsFilteredOut(receiver.Get(), message))
            return;
        FetchPointer(receiver, message);
    }
    if (drag)
        return drag->Move();
    if (!receiver || screen_cursor_ != crDefault)
        return;
    TMessage cursor = PointerMessage(*receiver, WM_SETCURSOR);
    receiver->Perform(cursor);
}

void Desk::Press(const WeakLink<TWinControl>& receiver, const PointerEvent& event) {
    CancelHint();
    CommitComposition();  // a press may give the focused control another value without moving the focus
    if (!receiver || (drag_ && drag_->IsRunning()))
        return;

    // It goes on what the last press began when it comes to the same window, or to one that this press has opened
    // there, such as a cell's editor. Else the one that was pressed first may know that it is still meant.
    const PressCount::Press press{event.Button, pointer_, event.Time};
    int number = press_count_.NumberOf(press, PressLimits());
    const WeakLink<TWinControl> last = last_press_.Receiver;
    const bool has_opened_it =
        last && last->ContainsControl(receiver.Get()) && WindowAt(press_count_.LastPlace()) == receiver.Get();
    if (number > 1 && last != receiver.Get() && !has_opened_it) {
        if (number == 2 && last && last->Perform({.Msg = CM_PRESSAGAIN, .Control = receiver.Get()}) != 0 && last)
            return Press(last, event);
        number = 1;
    }
    press_count_.Take(press, number);
    last_press_ = {receiver};
    TMessage message = PointerMessage(*receiver, number == 2 ? DoubleClickOf(event.Button) : PressOf(event.Button));
    message.WParam = number == 3 ? 3 : 0;  // in a text it selects the line
    if (!IsFilteredOut(receiver.Get(), message))
        FetchPress(receiver, message);
}

// A press in another form activates that form first, and ends if a control there can't be left. Only below an open
// popup hooks come before: they may close it, and use the press up. One whose handler fails leaves no capture behind.
void Desk::FetchPress(const WeakLink<TWinControl>& receiver, TMessage& message) {
    const WeakLink<TCustomForm> form(GetParentForm(receiver.Get()));
    const ToldAhead by_host = std::exchange(told_ahead, {});
    const bool is_told = by_host == ToldAhead{receiver.Get(), pointer_};
    const InScope telling_ahead(told_ahead, is_told ? by_host : ToldAhead());
    if (form && form.Get() != ActiveForm()) {
        ShiftState shift = message.Shift;
        shift.setFlag(Shift::Double, IsDoubleClick(message.Msg));
        TellAhead(*receiver, pointer_, shift);
    }
    // False: the focus was to go to the form's active control, and is back where it can't leave.
    const auto activate = [&] {
        if (!form || form.Get() == ActiveForm())
            return true;
        const WeakLink<TWinControl> wanted(form->ActiveControl()), entered(form->focus_.Entered());
        const bool changes_control = wanted && entered && !entered->ContainsControl(wanted.Get());
        if (form->focus_.HasRefusal())  // the person was elsewhere, and clicks on what shows there by now
            form->focus_.Oust(*form->focus_.Entered());
        Activate(*form);
        return !changes_control || !entered || !entered->ContainsControl(focus_);
    };
    {
        // A dialog that opens meanwhile has the release, and Qt's own dialogs tell nobody.
        const AtScopeEnd forget_released([this, held = ToShift({}, QGuiApplication::mouseButtons())] {
            if (!KeysWait::HasMouse())
                shift_ &= ~held | ToShift({}, QGuiApplication::mouseButtons());
        });
        const TCustomForm* const active = ActiveForm();
        if ((!active || active->owner_form_ != form.Get()) && !activate())
            return;
        if (IsUsedByHook(receiver.Get(), message) || !receiver || !activate() || !receiver)
            return;
        message.At = receiver->ScreenToClient(pointer_);  // it may have moved by now
        try {
            receiver->Perform(message);
        } catch (...) {
            CancelCapture();
            throw;
        }
    }
    // Who still waits for such a release gets it now. The left button takes the mouse: who has lost it to the dialog
    // before it knew what it was pressed for is told again.
    const MouseButton button = ButtonOf(message.Msg);
    if (!form || shift_ & StateOf(button))
        return;
    if (capture_ || drag_)
        Release(*form, button);
    else if (receiver && button == MouseButton::Left)
        receiver->Perform(WM_CANCELMODE);
}

void Desk::FetchPointer(const WeakLink<TWinControl>& receiver, TMessage& message) {
    if (!IsUsedByHook(receiver.Get(), message) && receiver)
        receiver->Perform(message);
}

bool Desk::IsUsedByHook(TWinControl* receiver, TMessage& message) {
    bool used = false;
    mouse_hooks_.Tell({receiver, message}, used);
    if (!used)
        fetched_hooks_.Tell({receiver, message});
    return used || message.Msg == WM_NULL;
}

void Desk::Release(TCustomForm& form, MouseButton button) {
    const WeakLink<TWinControl> receiver(PointerReceiver(form));
    const std::shared_ptr<DragOperation> drag = drag_;
    shift_ &= ~StateOf(button);
    if (receiver && !(drag && drag->IsRunning())) {
        TMessage message = PointerMessage(*receiver, ReleaseOf(button));
        try {
            if (!IsFilteredOut(receiver.Get(), message))
                FetchPointer(receiver, message);
        } catch (...) {
            // The button is up, whatever a handler thinks of it.
            if (drag && !(drag->Buttons() & shift_))
                Guarded([&] { drag->End(false); });
            if (!(shift_ & AnyButton))
                Guarded([&] { CancelCapture(); });
            throw;
        }
    }
    if (drag && !(drag->Buttons() & shift_))
        drag->End(true);
    else if (button == MouseButton::Left)
        ShowScreenKeyboard();
    GrabMouse();
}

void Desk::ReadButtons() { shift_ = (shift_ & ~AnyButton) | ToShift({}, QGuiApplication::mouseButtons()); }

// The press that closed a menu still waits when the menu call returns: whoever opened the menu can find it, and take
// it back so that it doesn't open the menu again.
void Desk::HandPressOn(MouseButton button, TPoint screen) {
    pointer_ = screen;
    TWinControl* const receiver = WindowAt(screen);
    if (!receiver)
        return;
    queue_.push_back({receiver, PointerMessage(*receiver, PressOf(button)), {}, true});
    Wake();
}

void Desk::FetchWaitingPress(const WeakLink<TWinControl>& receiver, TMessage& message) {
    const MouseButton button = ButtonOf(message.Msg);
    TCustomForm* const form = GetParentForm(receiver.Get());
    if (!form)
        return;
    const WeakLink<TCustomForm> alive(form);
    press_count_.Interrupt();
    last_press_ = {receiver, true};
    shift_ |= StateOf(button);
    message.Shift = shift_;
    FetchPress(receiver, message);
    if (alive && shift_ & StateOf(button) & ~ToShift({}, QGuiApplication::mouseButtons()))
        Release(*form, button);  // it came while the menu was closing
}

// On a menu, a dialog, or a widget of the window that hosts a form: nobody of ours gets it, but hooks want to know.
// For a host the message names the form that stands in it.
bool Desk::PressElsewhere(QWindow& window, const QMouseEvent& event) {
    const QPoint screen = event.globalPosition().toPoint();
    const TPoint at{screen.x(), screen.y()};
    const MouseButton button = ToButton(event.button());
    if (button == MouseButton::None || Surface::IsOurs(window, at))
        return false;
    KeysWait::TakePress();
    press_count_.Interrupt();
    press_count_.StandsForBoth(event.type() == QEvent::MouseButtonDblClick, std::int64_t(event.timestamp()),
                               PressLimits());
    last_press_.IsHandedOn = false;
    // The person has chosen this window, whichever the display was asked for.
    if (question_.IsOpen() && !QApplication::activePopupWidget()) {
        question_.Drop();
        window.requestActivate();
    }
    const QWidget* const popup = QApplication::activePopupWidget();
    const QWindow& host = popup ? *popup->windowHandle() : window;
    bool used = false;
    Enter([&] {
        TMessage message{.Msg = PressOf(button), .At = at, .Control = Surface::FormIn(host)};
        used = IsUsedByHook(nullptr, message);
    });
    return used;
}

void Desk::PointerLeft() { pointer_ = {-32000, -32000}; }

// --- who was entered. Things may also have moved under a resting pointer.

void Desk::TrackPointer() {
    if (drag_ && drag_->IsRunning())
        return;
    TControl* const below = capture_ ? capture_ : ControlAt(pointer_);
    if (!capture_)
        hints_->PointerOver(below, pointer_);
    if (below == hot_)
        return;
    const WeakLink<TControl> entered(below);
    if (TControl* const left = std::exchange(hot_, nullptr))
        left->Perform(CM_MOUSELEAVE);
    if (!entered || hot_)
        return;
    hot_ = below;
    below->Perform(CM_MOUSEENTER);
}

// --- capture

void Desk::SetCapture(TControl* control) {
    if (control == capture_ || (control && control->IsReleased()))
        return;
    const WeakLink<TControl> before(std::exchange(capture_, control));
    GrabMouse();
    if (control && before)
        before->Perform(WM_CANCELMODE);
}

void Desk::CancelCapture() {
    const WeakLink<TControl> before(std::exchange(capture_, nullptr));
    GrabMouse();
    if (before)
        before->Perform(WM_CANCELMODE);
}

// While a button is down the display reports to the window where it went down. Without one the mouse has to be held,
// and also when that window has gone, during a drag or because it was a menu: nobody would hear of the release.
void Desk::GrabMouse() {
    const TCustomForm* holder = GetParentForm(capture_);
    if (shift_ & AnyButton) {
        const WeakLink<TWinControl>& pressed = last_press_.Receiver;
        const bool is_lost = drag_ ? !(pressed && pressed->IsWindowVisible()) : capture_ && last_press_.IsHandedOn;
        holder = is_lost ? ActiveForm() : nullptr;
    }
    Surface::GrabMouse(holder ? holder->surface_.get() : nullptr);
}

void Desk::ReplayPress(TWinControl& to) {
    const WeakLink<TWinControl> receiver(to);
    CancelCapture();
    if (!receiver)
        return;
    TMessage message = PointerMessage(to, WM_LBUTTONDOWN);
    to.Perform(message);
}

// --- wheel. It is meant for what lies below the pointer, and goes from there outwards, wherever the focus is.

auto Desk::TakeWheel(TCustomForm& form, TPoint screen, int delta) -> WheelUse {
    constexpr int step = 120;
    pointer_ = screen;
    press_count_.Interrupt();
    if ((wheel_ > 0) != (delta > 0))
        wheel_ = 0;
    wheel_ += delta;
    WheelUse use = WheelUse::Waits;
    for (const WeakLink<TCustomForm> alive(form); alive && std::abs(wheel_) >= step;) {
        const int turn = wheel_ > 0 ? step : -step;
        wheel_ -= turn;
        use = OfferWheel(PointerReceiver(form), turn) ? WheelUse::Full : WheelUse::None;
    }
    return use;
}

bool Desk::OfferWheel(TWinControl* from, int turn) {
    for (WeakLink<TWinControl> window(from); window; window = window->Parent()) {
        TMessage message = PointerMessage(*window, WM_MOUSEWHEEL);
        message.WParam = turn;
        if (IsFilteredOut(window.Get(), message) || IsUsedByHook(window.Get(), message))
            return true;
        if (window && window->Perform(message) != 0)
            return true;
        if (!window)
            return true;
    }
    return false;
}

}  // namespace kwv
