// Somebody at the mouse and the keyboard, for tests of controls. Each call returns when everything has happened that it
// set off: events, messages, paint jobs, deletions.
//
//     Hand hand;
//     hand.Click(edit, 5, 5);
//     hand.Type(u"abc"_s);
//     hand.Key(u"Ctrl+A"_s);
//
// On a real display (QT_QPA_PLATFORM=xcb) the events come from outside, through xdotool.
#pragma once

#include "platform/windows/control.h"
#include "tests/support/input.h"

#include <QElapsedTimer>
#include <QPointer>

namespace kwv {

class Hand {
public:
    ~Hand();  // lets go of what it still holds

    // Points lie in the client area of the control.
    void Move(const TControl& control, int x, int y) { Move(control.ClientToScreen({x, y})); }
    void Move(TPoint screen);
    void Press(MouseButton button = MouseButton::Left);
    void Release(MouseButton button = MouseButton::Left);
    void Click(const TControl& control, int x, int y, MouseButton button = MouseButton::Left);
    void Click(TPoint screen, MouseButton button = MouseButton::Left);
    void DoubleClick(const TControl& control, int x, int y);
    void Drag(const TControl& control, TPoint from, TPoint to);
    void Wheel(int steps);  // positive: away from the person

    void Key(const QString& keys);  // "Tab", "Shift+Left", "Ctrl+A", "Return", "Esc", "F4"
    void Hold(const QString& key);  // until it has repeated itself a few times
    void Type(const QString& text);

    ShiftState Keys;  // held down while the mouse acts

private:
    void SendMouse(const std::function<void(QWidget& widget, QPoint at)>& send);
    void PressOutside(const QString& command);

    TPoint at_;
    std::vector<MouseButton> held_;
    QPointer<QWidget> grabbing_;
    int pause_ = MouseManner().Pause;
    QElapsedTimer since_press_;
};

// Lets everything happen that waits.
void Settle();
// The same after a window was shown: a window manager takes its time to frame, place and activate it.
void SettleActive();
// Runs the work once the next loop is at it: the one of a modal form, a menu, a dialog.
void InNextLoop(std::function<void()> work);
// Whether the tests run on a display with a window manager.
bool IsRealDisplay();

}  // namespace kwv
