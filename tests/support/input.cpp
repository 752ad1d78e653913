#include "tests/support/input.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEnterEvent>
#include <QPointer>
#include <QWindow>

// What Qt's own test library uses; no header declares them without pulling in that library.
Q_GUI_EXPORT void qt_handleMouseEvent(QWindow* window, const QPointF& local, const QPointF& global,
                                      Qt::MouseButtons state, Qt::MouseButton button, QEvent::Type type,
                                      Qt::KeyboardModifiers modifiers, int timestamp);
Q_GUI_EXPORT void qt_handleKeyEvent(QWindow* window, QEvent::Type type, int key, Qt::KeyboardModifiers modifiers,
                                    const QString& text, bool repeated, ushort count);

namespace kwv {

namespace {

Qt::MouseButtons held;
int now = 0;
MouseManner manner;
QPointer<QWindow> window_under_mouse;

// A display announces the window before it tells of moves in it.
void EnterWindow(QWindow* window, QPointF local, QPointF global) {
    if (window == window_under_mouse)
        return;
    if (window_under_mouse) {
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(window_under_mouse, &leave);
    }
    window_under_mouse = window;
    QEnterEvent enter(local, local, global);
    QCoreApplication::sendEvent(window, &enter);
}

void SendMouse(QWidget& widget, QPoint at, Qt::MouseButton button, QEvent::Type type) {
    now += manner.Pause;
    QWindow* window = widget.window()->windowHandle();
    const QPointF local = widget.mapTo(widget.window(), at);
    const QPointF global = widget.mapToGlobal(at);
    if (held == Qt::NoButton)
        EnterWindow(window, local, global);
    qt_handleMouseEvent(window, local, global, held, button, type, manner.Keys, now);
}

}  // namespace

void ShowActive(QWidget& window) {
    window.show();
    window.activateWindow();
    const QDeadlineTimer soon(5000);
    do
        QCoreApplication::processEvents();
    while (!window.isActiveWindow() && !soon.hasExpired());
}

void SetMouseManner(const MouseManner& wanted) { manner = wanted; }

void MoveMouse(QWidget& over, QPoint at) { SendMouse(over, at, Qt::NoButton, QEvent::MouseMove); }

void PressMouse(QWidget& widget, QPoint at, Qt::MouseButton button) {
    held |= button;
    SendMouse(widget, at, button, QEvent::MouseButtonPress);
}

void LiftButton(Qt::MouseButton button) { held &= ~Qt::MouseButtons(button); }

void ReleaseMouse(QWidget& widget, QPoint at, Qt::MouseButton button) {
    LiftButton(button);
    SendMouse(widget, at, button, QEvent::MouseButtonRelease);
}

void ClickMouse(QWidget& widget, QPoint at) {
    const QPointer<QWidget> alive(&widget);
    PressMouse(widget, at);
    if (alive)
        ReleaseMouse(widget, at);
}

void PressKey(QWidget& widget, int key, Qt::KeyboardModifiers modifiers, const QString& text, bool repeated) {
    QWindow* window = widget.window()->windowHandle();
    qt_handleKeyEvent(window, QEvent::KeyPress, key, modifiers, text, repeated, 1);
}

void ReleaseKey(QWidget& widget, int key, Qt::KeyboardModifiers modifiers) {
    qt_handleKeyEvent(widget.window()->windowHandle(), QEvent::KeyRelease, key, modifiers, {}, false, 1);
}

void TypeKey(QWidget& widget, int key, Qt::KeyboardModifiers modifiers, const QString& text) {
    const QPointer<QWidget> alive(&widget);
    PressKey(widget, key, modifiers, text);
    if (alive)
        ReleaseKey(widget, key, modifiers);
}

}  // namespace kwv
