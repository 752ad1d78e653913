#include "platform/windows/waiting_keys.h"

#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/dialogs.h"

#include <QEvent>
#include <QGuiApplication>
#include <QPointer>
#include <QWidget>

namespace kwv {

struct KeysWait::Key {
    QPointer<QWidget> Window;
    std::unique_ptr<QEvent> Event;
};

KeysWait* KeysWait::innermost_ = nullptr;
std::vector<KeysWait::Key> KeysWait::due_;
const QEvent* KeysWait::coming_ = nullptr;

namespace {

// Data is also worked on in programs without windows.
TWinControl* Focus() {
    return qobject_cast<QGuiApplication*>(QCoreApplication::instance()) ? Desk::Get().Focus() : nullptr;
}

}  // namespace

// What still waits was typed earlier than all that comes from now on.
KeysWait::KeysWait()
    : outer_(std::exchange(innermost_, this)), focus_(Focus()), exceptions_before_(std::uncaught_exceptions()),
      keys_(std::exchange(due_, {})) {}

KeysWait::~KeysWait() {
    innermost_ = outer_;
    const bool is_refused = std::uncaught_exceptions() > exceptions_before_;
    if (is_refused)
        Drop(keys_);
    std::vector<Key>& heir = IsOn() ? outer_->keys_ : due_;
    std::ranges::move(keys_, std::back_inserter(heir));
    ComeInTurn();
}

// The editor of a cell stands inside its table, and may have handed the focus on to that.
bool KeysWait::IsOn() {
    const TWinControl* const before = innermost_ ? innermost_->focus_.Get() : nullptr;
    const TWinControl* const now = before ? Focus() : nullptr;
    return now && (before->ContainsControl(now) || now->ContainsControl(before));
}

bool KeysWait::Keep(QWidget& widget, const QEvent& event) {
    if (&event == coming_ || !(IsOn() || !due_.empty()))
        return false;
    std::vector<Key>& keys = IsOn() ? innermost_->keys_ : due_;
    keys.push_back({widget.window(), std::unique_ptr<QEvent>(event.clone())});
    ComeInTurn();
    return true;
}

void KeysWait::TakePress() {
    for (KeysWait* scope = IsOn() ? innermost_ : nullptr; scope; scope = scope->outer_)
        scope->has_seen_press_ = true;
    Drop(IsOn() ? innermost_->keys_ : due_);
}

// The release of the key that has begun all this is no loss.
void KeysWait::Drop(std::vector<Key>& keys) {
    const auto is_release = [](const Key& key) { return key.Event->type() == QEvent::KeyRelease; };
    if (!std::ranges::all_of(std::exchange(keys, {}), is_release))
        SystemDialogs().Beep();
}

// One with each turn of the event loop: a handler of the first may run a loop in which the others are to come.
void KeysWait::ComeInTurn() {
    if (!due_.empty() && !IsOn())
        QMetaObject::invokeMethod(&Desk::Get(), &KeysWait::Come, Qt::QueuedConnection);
}

// After a dialog nobody has the keyboard until the display answers.
void KeysWait::ComeWithKeyboard() {
    const auto once = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, &Desk::Get(), &KeysWait::ComeInTurn, once);
}

void KeysWait::Come() {
    if (due_.empty() || IsOn())
        return;
    if (!QGuiApplication::focusWindow())
        return ComeWithKeyboard();
    const Key key = std::move(due_.front());
    due_.erase(due_.begin());
    ComeInTurn();
    QWidget* const receiver = key.Window && key.Window->isActiveWindow() ? key.Window->focusWidget() : nullptr;
    if (!receiver)
        return Drop(due_);
    const InScope<const QEvent*> coming(coming_, key.Event.get());
    QCoreApplication::sendEvent(receiver, key.Event.get());
}

}  // namespace kwv
