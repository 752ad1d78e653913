#include "platform/windows/keys.h"

#include <array>
#include <utility>

namespace kwv {

namespace {

struct KeyRow {
    int Qt;
    int Code;
};

// Shifted signs give the code of their key, as on the keyboards of this system's users.
constexpr KeyRow KeyCodes[] = {
    {Qt::Key_Backspace, VK_BACK},
    {Qt::Key_Tab, VK_TAB},
    {Qt::Key_Backtab, VK_TAB},
    {Qt::Key_Clear, 12},
    {Qt::Key_Return, VK_RETURN},
    {Qt::Key_Enter, VK_RETURN},
    {Qt::Key_Shift, VK_SHIFT},
    {Qt::Key_Control, VK_CONTROL},
    {Qt::Key_Alt, VK_MENU},
    {Qt::Key_AltGr, VK_MENU},
    {Qt::Key_Pause, 19},
    {Qt::Key_CapsLock, 20},
    {Qt::Key_Escape, VK_ESCAPE},
    {Qt::Key_Space, VK_SPACE},
    {Qt::Key_PageUp, VK_PRIOR},
    {Qt::Key_PageDown, VK_NEXT},
    {Qt::Key_End, VK_END},
    {Qt::Key_Home, VK_HOME},
    {Qt::Key_Left, VK_LEFT},
    {Qt::Key_Up, VK_UP},
    {Qt::Key_Right, VK_RIGHT},
    {Qt::Key_Down, VK_DOWN},
    {Qt::Key_Print, 44},
    {Qt::Key_Insert, VK_INSERT},
    {Qt::Key_Delete, VK_DELETE},
    {Qt::Key_Help, 47},
    {Qt::Key_Meta, 91},
    {Qt::Key_Menu, VK_APPS},
    {Qt::Key_NumLock, 144},
    {Qt::Key_ScrollLock, 145},
    {Qt::Key_ParenRight, '0'},
    {Qt::Key_Exclam, '1'},
    {Qt::Key_At, '2'},
    {Qt::Key_NumberSign, '3'},
    {Qt::Key_Dollar, '4'},
    {Qt::Key_Percent, '5'},
    {Qt::Key_AsciiCircum, '6'},
    {Qt::Key_Ampersand, '7'},
    {Qt::Key_Asterisk, '8'},
    {Qt::Key_ParenLeft, '9'},
    {Qt::Key_Semicolon, 186},
    {Qt::Key_Colon, 186},
    {Qt::Key_Equal, 187},
    {Qt::Key_Plus, 187},
    {Qt::Key_Comma, 188},
    {Qt::Key_Less, 188},
    {Qt::Key_Minus, 189},
    {Qt::Key_Underscore, 189},
    {Qt::Key_Period, 190},
    {Qt::Key_Greater, 190},
    {Qt::Key_Slash, 191},
    {Qt::Key_Question, 191},
    {Qt::Key_QuoteLeft, 192},
    {Qt::Key_AsciiTilde, 192},
    {Qt::Key_BracketLeft, 219},
    {Qt::Key_BraceLeft, 219},
    {Qt::Key_Backslash, 220},
    {Qt::Key_Bar, 220},
    {Qt::Key_BracketRight, 221},
    {Qt::Key_BraceRight, 221},
    {Qt::Key_Apostrophe, 222},
    {Qt::Key_QuoteDbl, 222},
};

constexpr KeyRow KeypadCodes[] = {
    {Qt::Key_Asterisk, VK_MULTIPLY}, {Qt::Key_Plus, VK_ADD},      {Qt::Key_Minus, VK_SUBTRACT},
    {Qt::Key_Period, VK_DECIMAL},    {Qt::Key_Comma, VK_DECIMAL}, {Qt::Key_Slash, VK_DIVIDE},
};

int Find(std::span<const KeyRow> rows, int key) {
    const auto row = std::ranges::find(rows, key, &KeyRow::Qt);
    return row == rows.end() ? 0 : row->Code;
}

bool IsBetween(int value, int first, int last) { return value >= first && value <= last; }

// As menus show them. Of two names for a key the first one is shown, and both are read.
struct KeyName {
    int Code;
    const char* Name;
};
// clang-format off
constexpr KeyName KeyNames[] = {
    {VK_BACK, "BkSp"}, {VK_TAB, "Tab"},     {VK_ESCAPE, "Esc"}, {VK_RETURN, "Enter"}, {VK_SPACE, "Space"},
    {VK_PRIOR, "PgUp"}, {VK_NEXT, "PgDn"},  {VK_END, "End"},    {VK_HOME, "Home"},    {VK_LEFT, "Left"},
    {VK_UP, "Up"},      {VK_RIGHT, "Right"}, {VK_DOWN, "Down"}, {VK_INSERT, "Ins"},   {VK_DELETE, "Del"},
    {186, ";"}, {187, "+"}, {187, "="}, {188, ","},  {189, "-"}, {190, "."},
    {191, "/"}, {192, "`"}, {219, "["}, {220, "\\"}, {221, "]"}, {222, "'"},
};
// clang-format on

struct Modifier {
    TShortCut Bit;
    Shift Key;
    const char* Name;
};
constexpr Modifier Modifiers[] = {
    {0x4000, Shift::Ctrl, "Ctrl+"},
    {0x2000, Shift::Shift, "Shift+"},
    {0x8000, Shift::Alt, "Alt+"},
};

QString NameOfKey(int code) {
    for (const KeyName& row : KeyNames)
        if (row.Code == code)
            return QString::fromLatin1(row.Name);
    if (IsBetween(code, VK_F1, VK_F1 + 23))
        return QStringLiteral("F%1").arg(code - VK_F1 + 1);
    if (IsBetween(code, '0', '9') || IsBetween(code, 'A', 'Z'))
        return QChar(code);
    return {};
}

}  // namespace

int KeyCode(const QKeyEvent& event) {
    const int key = event.key();
    if (event.modifiers() & Qt::KeypadModifier) {
        if (IsBetween(key, Qt::Key_0, Qt::Key_9))
            return VK_NUMPAD0 + key - Qt::Key_0;
        if (const int code = Find(KeypadCodes, key))
            return code;
    }
    if (IsBetween(key, Qt::Key_0, Qt::Key_9) || IsBetween(key, Qt::Key_A, Qt::Key_Z))
        return key;
    if (IsBetween(key, Qt::Key_F1, Qt::Key_F24))
        return VK_F1 + key - Qt::Key_F1;
    return Find(KeyCodes, key);
}

QString KeyCharacters(const QKeyEvent& event) {
    const int key = event.key();
    const bool ctrl = event.modifiers() & Qt::ControlModifier;
    const bool alt = event.modifiers() & Qt::AltModifier;
    switch (key) {
        case Qt::Key_Backspace: return QChar(8);
        case Qt::Key_Tab:
        case Qt::Key_Backtab: return QChar(9);
        case Qt::Key_Return:
        case Qt::Key_Enter: return QChar(ctrl ? 10 : 13);
        case Qt::Key_Escape: return QChar(27);
        // With Ctrl it turns an input method on, or marks something. In a text it would replace what is selected.
        case Qt::Key_Space: return ctrl && !alt ? QString() : QString(u' ');
        case Qt::Key_Delete: return {};
        default: break;
    }
    if (ctrl && !alt) {
        // Ctrl+H, I, J and M would be taken for Backspace, Tab and Enter.
        const bool is_of_another_key = key == Qt::Key_H || key == Qt::Key_I || key == Qt::Key_J || key == Qt::Key_M;
        return IsBetween(key, Qt::Key_A, Qt::Key_Z) && !is_of_another_key ? QString(QChar(key - Qt::Key_A + 1))
                                                                          : QString();
    }
    const QString text = event.text();
    return !text.isEmpty() && text[0] >= u' ' && text[0] != QChar(127) ? text : QString();
}

MouseButton ToButton(Qt::MouseButton button) {
    switch (button) {
        case Qt::LeftButton: return MouseButton::Left;
        case Qt::RightButton: return MouseButton::Right;
        case Qt::MiddleButton: return MouseButton::Middle;
        default: return MouseButton::None;
    }
}

ShiftState ToShift(Qt::KeyboardModifiers modifiers, Qt::MouseButtons buttons) {
    ShiftState shift;
    shift.setFlag(Shift::Left, buttons & Qt::LeftButton);
    shift.setFlag(Shift::Right, buttons & Qt::RightButton);
    shift.setFlag(Shift::Middle, buttons & Qt::MiddleButton);
    shift.setFlag(Shift::Shift, modifiers & Qt::ShiftModifier);
    shift.setFlag(Shift::Ctrl, modifiers & Qt::ControlModifier);
    shift.setFlag(Shift::Alt, modifiers & Qt::AltModifier);
    return shift;
}

TShortCut MakeShortCut(int key, ShiftState shift) {
    TShortCut shortcut = TShortCut(key & 0xFF);
    for (const Modifier& modifier : Modifiers)
        if (shift & modifier.Key)
            shortcut |= modifier.Bit;
    return shortcut;
}

QString ShortCutToText(TShortCut shortcut) {
    const QString key = NameOfKey(shortcut & 0xFF);
    if (key.isEmpty())
        return {};
    QString text;
    for (const Modifier& modifier : Modifiers)
        if (shortcut & modifier.Bit)
            text += QLatin1String(modifier.Name);
    return text + key;
}

TShortCut TextToShortCut(const QString& text) {
    QString key = text.trimmed();
    ShiftState shift;
    for (bool found = true; found;) {
        found = false;
        for (const Modifier& modifier : Modifiers) {
            if (!key.startsWith(QLatin1String(modifier.Name), Qt::CaseInsensitive))
                continue;
            shift |= modifier.Key;
            key.remove(0, int(qstrlen(modifier.Name)));
            found = true;
        }
    }
    if (key.isEmpty())
        return 0;
    for (const KeyName& row : KeyNames)
        if (key.compare(QLatin1String(row.Name), Qt::CaseInsensitive) == 0)
            return MakeShortCut(row.Code, shift);
    for (int code = 1; code < 256; ++code)
        if (NameOfKey(code).compare(key, Qt::CaseInsensitive) == 0)
            return MakeShortCut(code, shift);
    return 0;
}

}  // namespace kwv
