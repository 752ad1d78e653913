// The mouse and keyboard of a test. Events go in where the display's own would, at the window of a widget.
#pragma once

#include <QWidget>

namespace kwv {

// Shows the window and waits until it is the active one, which a real display takes a moment for.
void ShowActive(QWidget& window);

void MoveMouse(QWidget& over, QPoint at);
void PressMouse(QWidget& widget, QPoint at, Qt::MouseButton button = Qt::LeftButton);
// The button is up, though no window is there to hear of it.
void LiftButton(Qt::MouseButton button);
void ReleaseMouse(QWidget& widget, QPoint at, Qt::MouseButton button = Qt::LeftButton);
void ClickMouse(QWidget& widget, QPoint at);

// How the mouse is used from now on: keys that are held down meanwhile, and the time from one event to the next. The
// usual time is too long for a double click.
struct MouseManner {
    Qt::KeyboardModifiers Keys;
    int Pause = 1000;
};
void SetMouseManner(const MouseManner& manner);

// Keys go to the control that has the focus in the widget's window.
void PressKey(QWidget& widget, int key, Qt::KeyboardModifiers modifiers = {}, const QString& text = {},
              bool repeated = false);
void ReleaseKey(QWidget& widget, int key, Qt::KeyboardModifiers modifiers = {});
void TypeKey(QWidget& widget, int key, Qt::KeyboardModifiers modifiers = {}, const QString& text = {});

}  // namespace kwv
