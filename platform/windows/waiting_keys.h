// Keys that come before an editor has put a letter in its place, or while a typed value is on its way into the data.
//
// The handlers that are called then may run an event loop, until a database or an instrument answers. Who goes on
// typing means the place that the focus is going to. So the keys wait until the present event is over, and then come in
// their order. A value that is refused takes them along, with a beep: the place that they were meant for isn't reached.
//
// The same goes for what is typed behind the key that closes a dialog. It comes to whoever has the keyboard next.
//
// They only wait while the focus stands still. Where a handler or the person has moved it meanwhile, such as into a
// dialog, they come at once, as they do with Qt.
//
// A click on the very control whose value is being stored waits as well: in a table it would change or leave the record
// that is just being saved. One elsewhere may be what the handler waits for: it comes at once, or half a second after
// keys that still wait. So what was typed before it mostly reaches its place.
#pragma once

#include "platform/base/scope.h"
#include "platform/base/weak_link.h"

#include <memory>
#include <vector>

class QEvent;
class QMouseEvent;
class QWidget;

namespace kwv {

class TWinControl;

// On the stack of whoever takes a letter, checks or stores a value, or closes a dialog.
class KeysWait {
public:
    KeysWait();
    ~KeysWait();
    KeysWait(const KeysWait&) = delete;
    KeysWait& operator=(const KeysWait&) = delete;

    // While it lives, they come at once: for a loop in which the person is asked, as of an open popup.
    class Pause {
        const InScope<KeysWait*> none_{innermost_, nullptr};
    };

    // Whether this event of a key or an input method, which has come to the widget, is kept for later.
    static bool Keep(QWidget& widget, const QEvent& event);
    // Keeps it in any case, for whoever has the keyboard next. A dialog of Qt's calls this when it has its answer.
    static void KeepForNext(QWidget& widget, const QEvent& event);
    // The same for the mouse, which is above that control.
    static bool Keep(QWidget& widget, const QMouseEvent& event, const TWinControl* below);
    // Whether a click waits. Who has had its press gets the release later.
    static bool HasMouse();
    // Called before each press of the mouse that comes at once. It may lead elsewhere, so the keys that were typed
    // before it go, with a beep.
    static void TakePress();
    // Whether the mouse was pressed since this scope began. Who then moves the focus on looks where it is first.
    bool HasSeenPress() const { return has_seen_press_; }

private:
    struct Input;
    static bool IsOn();
    static void LetPressGo();
    static void Drop(std::vector<Input>& input);
    static bool MayCome();
    static void ComeInTurn();
    static void ComeWithKeyboard();
    static void Come();

    KeysWait* const outer_;
    const WeakLink<TWinControl> focus_;
    const int exceptions_before_;
    std::vector<Input> input_;
    bool has_seen_press_ = false;

    static KeysWait* innermost_;
    static std::vector<Input> due_;  // nobody stores a value any more
    static const QEvent* coming_;
};

}  // namespace kwv
