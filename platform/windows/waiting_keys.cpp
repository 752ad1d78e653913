#include "platform/windows/waiting_keys.h"

#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/form.h"
#include "platform/windows/keyboard_question.h"
#include "platform/windows/surface_widget.h"

#include <QEvent>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QTimer>
#include <QWidget>
#include <QWindow>

namespace kwv {

struct KeysWait::Input {
    QPointer<QWidget> Widget;  // for a key the window
    std::unique_ptr<QEvent> Event;
    bool IsElsewhere = false;  // of the mouse, and not on the control whose value is being stored

    bool IsOfMouse() const { return Event->isSinglePointEvent(); }
    // A release ends what is known already.
    bool IsRelease() const {
        const QEvent::Type type = Event->type();
        return type == QEvent::KeyRelease || type == QEvent::MouseButtonRelease || type == QEvent::MouseMove;
    }
    bool IsPressElsewhere() const { return IsElsewhere && !IsRelease(); }
};

KeysWait* KeysWait::innermost_ = nullptr;
std::vector<KeysWait::Input> KeysWait::due_;
const QEvent* KeysWait::coming_ = nullptr;

namespace {

// Data is also worked on in programs without windows.
TWinControl* Focus() {
    return qobject_cast<QGuiApplication*>(QCoreApplication::instance()) ? Desk::Get().Focus() : nullptr;
}

// The editor of a cell stands inside its table, and may have handed the focus on to that.
bool AreOne(const TWinControl* a, const TWinControl* b) {
    return a && b && (a->ContainsControl(b) || b->ContainsControl(a));
}

// A dialog closes with the next turn of its loop. What was typed behind its last key isn't for it any more.
bool IsDialogOver() {
    const TCustomForm* const form = Desk::Get().ActiveForm();
    return form && form->IsModal() && form->Result != mrNone;
}

// After a dialog nobody has the keyboard until the display answers, or a window has it that the next dialog blocks.
bool IsKeyboardOnItsWay() {
    const QWindow *const holder = QGuiApplication::focusWindow(), *const dialog = QGuiApplication::modalWindow();
    if (!holder || !holder->isVisible())
        return true;
    return dialog && dialog != holder && dialog->modality() == Qt::ApplicationModal &&
           !dialog->isAncestorOf(holder, QWindow::IncludeTransients);
}

}  // namespace

// What still waits was typed earlier than all that comes from now on.
KeysWait::KeysWait()
    : outer_(std::exchange(innermost_, this)), focus_(Focus()), exceptions_before_(std::uncaught_exceptions()),
      input_(std::exchange(due_, {})) {}

KeysWait::~KeysWait() {
    innermost_ = outer_;
    const bool is_refused = std::uncaught_exceptions() > exceptions_before_;
    if (is_refused)
        Drop(input_);
    std::vector<Input>& heir = IsOn() ? outer_->input_ : due_;
    std::ranges::move(input_, std::back_inserter(heir));
    ComeInTurn();
}

bool KeysWait::IsOn() { return innermost_ && AreOne(innermost_->focus_.Get(), Focus()); }

bool KeysWait::Keep(QWidget& widget, const QEvent& event) {
    if (&event == coming_ || !(IsOn() || !due_.empty() || IsDialogOver()))
        return false;
    KeepForNext(widget, event);
    return true;
}

void KeysWait::KeepForNext(QWidget& widget, const QEvent& event) {
    std::vector<Input>& input = IsOn() ? innermost_->input_ : due_;
    input.push_back({widget.window(), std::unique_ptr<QEvent>(event.clone())});
    ComeInTurn();
}

// What follows a click that waits, waits behind it. So does a press behind what was typed before it.
bool KeysWait::Keep(QWidget& widget, const QMouseEvent& event, const TWinControl* below) {
    if (&event == coming_)
        return false;
    const bool is_on = IsOn();
    std::vector<Input>& input = is_on ? innermost_->input_ : due_;
    const bool is_first = event.type() == QEvent::MouseButtonPress || event.type() == QEvent::MouseButtonDblClick;
    const bool is_inside = event.type() != QEvent::MouseMove && is_on && AreOne(innermost_->focus_.Get(), below);
    const bool is_behind = std::ranges::any_of(input, [&](const Input& earlier) {
        return earlier.IsOfMouse() || (is_first && !earlier.IsRelease() && earlier.Widget == widget.window());
    });
    if (!is_inside && !is_behind) {
        if (is_first)
            TakePress();
        return false;
    }
    input.push_back({&widget, std::unique_ptr<QEvent>(event.clone()), is_on && !is_inside});
    if (input.back().IsPressElsewhere())
        QTimer::singleShot(KeyboardQuestion::AnswerTime, &Desk::Get(), &KeysWait::LetPressGo);
    ComeInTurn();
    return true;
}

// The handler is still at work, and may be waiting for this very click.
void KeysWait::LetPressGo() {
    for (KeysWait* scope = innermost_; scope; scope = scope->outer_) {
        const auto press = std::ranges::find_if(scope->input_, &Input::IsPressElsewhere);
        if (press == scope->input_.end())
            continue;
        std::vector<Input> click(std::make_move_iterator(press), std::make_move_iterator(scope->input_.end()));
        scope->input_.erase(press, scope->input_.end());
        TakePress();
        due_ = std::move(click);
        return ComeInTurn();
    }
}

bool KeysWait::HasMouse() {
    bool has_mouse = std::ranges::any_of(due_, &Input::IsOfMouse);
    for (const KeysWait* scope = innermost_; scope && !has_mouse; scope = scope->outer_)
        has_mouse = std::ranges::any_of(scope->input_, &Input::IsOfMouse);
    return has_mouse;
}

void KeysWait::TakePress() {
    std::vector<Input> typed = std::exchange(due_, {});
    for (KeysWait* scope = IsOn() ? innermost_ : nullptr; scope; scope = scope->outer_) {
        scope->has_seen_press_ = true;
        std::ranges::move(std::exchange(scope->input_, {}), std::back_inserter(typed));
    }
    Drop(typed);
}

// The release of the key that has begun all this is no loss.
void KeysWait::Drop(std::vector<Input>& input) {
    if (!std::ranges::all_of(std::exchange(input, {}), &Input::IsRelease))
        SystemDialogs().Beep();
}

bool KeysWait::MayCome() { return !due_.empty() && (due_.front().IsElsewhere || !IsOn()); }

// One with each turn of the event loop: a handler of the first may run a loop in which the others are to come.
void KeysWait::ComeInTurn() {
    if (MayCome())
        QMetaObject::invokeMethod(&Desk::Get(), &KeysWait::Come, Qt::QueuedConnection);
}

void KeysWait::ComeWithKeyboard() {
    const auto once = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, &Desk::Get(), &KeysWait::ComeInTurn, once);
}

void KeysWait::Come() {
    if (!MayCome() || IsDialogOver())
        return;
    const bool is_of_mouse = due_.front().IsOfMouse();
    if (!is_of_mouse && IsKeyboardOnItsWay())
        return ComeWithKeyboard();
    const Input next = std::move(due_.front());
    due_.erase(due_.begin());
    ComeInTurn();
    QWidget* receiver = next.Widget;
    if (!is_of_mouse) {
        const bool has_closed = !receiver || !receiver->isVisible();
        receiver = has_closed || receiver->isActiveWindow() ? FocusWidget() : nullptr;
    }
    if (!receiver)
        return Drop(due_);
    const InScope<const QEvent*> coming(coming_, next.Event.get());
    QCoreApplication::sendEvent(receiver, next.Event.get());
}

}  // namespace kwv
