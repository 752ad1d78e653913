#include "platform/windows/held_keys.h"

#include "platform/base/scope.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QTimer>
#include <QWindow>
#include <memory>

namespace kwv {

namespace {

// Each release waits a moment: the press that makes it a repetition follows at once. One that a program sends doesn't:
// another plugin with a copy of this class may have held it up before, and the two would pass it to and fro for ever.
class HeldKeys : public QObject {
public:
    explicit HeldKeys(QObject& application) : QObject(&application) {
        constexpr int Moment = 20;  // milliseconds
        patience_.setSingleShot(true);
        patience_.setInterval(Moment);
        connect(&patience_, &QTimer::timeout, this, [this] { PassRelease(); });
        application.installEventFilter(this);
    }

protected:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        // Before each press of a key Qt asks who needs it, and that is when our forms handle it.
        const bool asks = event->type() == QEvent::ShortcutOverride;
        const bool is_press = asks || event->type() == QEvent::KeyPress || event->type() == QEvent::MouseButtonPress;
        const bool is_release = event->type() == QEvent::KeyRelease && event->spontaneous();
        if (event == passed_ || !receiver->isWindowType() || (!is_press && !is_release))
            return false;
        if (asks && IsRepetition(static_cast<QKeyEvent&>(*event)))
            return false;
        const QPointer<QObject> window(receiver);
        if (event->type() == QEvent::KeyPress && IsRepetition(static_cast<QKeyEvent&>(*event)))
            return PassRepetition(*receiver, static_cast<QKeyEvent&>(*event));
        PassRelease();
        if (is_press || !window || static_cast<QKeyEvent&>(*event).isAutoRepeat())
            return !window;
        release_.reset(static_cast<QKeyEvent*>(event->clone()));
        window_ = receiver;
        patience_.start();
        return true;
    }

private:
    bool IsRepetition(const QKeyEvent& press) const {
        return release_ && release_->timestamp() == press.timestamp() &&
               release_->nativeScanCode() == press.nativeScanCode();
    }

    bool PassRepetition(QObject& window, QKeyEvent& press) {
        patience_.stop();
        release_.reset();
        QKeyEvent repetition(press.type(), press.key(), press.modifiers(), press.nativeScanCode(),
                             press.nativeVirtualKey(), press.nativeModifiers(), press.text(), true,
                             quint16(press.count()), press.device());
        repetition.setTimestamp(press.timestamp());
        Pass(window, repetition);
        press.setAccepted(repetition.isAccepted());
        return true;
    }

    void PassRelease() {
        patience_.stop();
        const std::unique_ptr<QKeyEvent> release = std::move(release_);
        if (release && window_)
            Pass(*window_, *release);
    }

    void Pass(QObject& window, QKeyEvent& event) {
        const InScope<const QEvent*> passed(passed_, &event);
        QCoreApplication::sendEvent(&window, &event);
    }

    std::unique_ptr<QKeyEvent> release_;
    QPointer<QObject> window_;
    QTimer patience_;
    const QEvent* passed_ = nullptr;  // on from here: it isn't held up again
};

}  // namespace

void MarkRepeatedKeys() {
    static QPointer<HeldKeys> keys;
    if (!keys && QGuiApplication::platformName() == u"xcb")
        keys = new HeldKeys(*QCoreApplication::instance());
}

}  // namespace kwv
