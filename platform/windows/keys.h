// Key codes, shortcuts as numbers, and how Qt's keys become both.
#pragma once

#include "platform/windows/messages.h"

#include <QKeyEvent>
#include <QString>

namespace kwv {

enum : int {
    VK_BACK = 8,
    VK_TAB = 9,
    VK_RETURN = 13,
    VK_SHIFT = 16,
    VK_CONTROL = 17,
    VK_MENU = 18,
    VK_ESCAPE = 27,
    VK_SPACE = 32,
    VK_PRIOR = 33,
    VK_NEXT = 34,
    VK_END = 35,
    VK_HOME = 36,
    VK_LEFT = 37,
    VK_UP = 38,
    VK_RIGHT = 39,
    VK_DOWN = 40,
    VK_INSERT = 45,
    VK_DELETE = 46,
    VK_APPS = 93,
    VK_NUMPAD0 = 96,
    VK_MULTIPLY = 106,
    VK_ADD = 107,
    VK_SUBTRACT = 109,
    VK_DECIMAL = 110,
    VK_DIVIDE = 111,
    VK_F1 = 112,
    VK_F2 = 113,
    VK_F4 = 115,
    VK_F9 = 120,
    VK_F10 = 121,
    VK_F12 = 123,
    VK_PROCESSKEY = 229,  // an input method has taken the key
};

int KeyCode(const QKeyEvent& event);  // 0: a key that nothing here knows
// The character that the key gives, computed from key and modifiers; none for arrows, Delete and function keys.
QString KeyCharacters(const QKeyEvent& event);
ShiftState ToShift(Qt::KeyboardModifiers modifiers, Qt::MouseButtons buttons = {});
MouseButton ToButton(Qt::MouseButton button);

// A shortcut: the key plus 0x2000 for Shift, 0x4000 for Ctrl, 0x8000 for Alt.
using TShortCut = std::uint16_t;
TShortCut MakeShortCut(int key, ShiftState shift);
QString ShortCutToText(TShortCut shortcut);
TShortCut TextToShortCut(const QString& text);

}  // namespace kwv
