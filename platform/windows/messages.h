// What controls are told. A message goes through one procedure of its receiver, which descendants extend; it can be
// sent (a plain call with a result) or posted (it waits in the queue of the window thread).
#pragma once

#include "platform/drawing/geometry.h"

#include <QFlags>
#include <QString>
#include <cstdint>

namespace kwv {

class TCanvas;
class TControl;
class TPersistent;
struct THintInfo;

enum class MouseButton : std::uint8_t { None, Left, Right, Middle };

enum class Shift { Shift = 1, Alt = 2, Ctrl = 4, Left = 8, Right = 16, Middle = 32, Double = 64 };
Q_DECLARE_FLAGS(ShiftState, Shift)
Q_DECLARE_OPERATORS_FOR_FLAGS(ShiftState)
constexpr ShiftState AnyButton = Shift::Left | Shift::Right | Shift::Middle;
constexpr ShiftState StateOf(MouseButton button) {
    return button == MouseButton::Left     ? Shift::Left
           : button == MouseButton::Right  ? Shift::Right
           : button == MouseButton::Middle ? ShiftState(Shift::Middle)
                                           : ShiftState();
}

struct TMessage {
    int Msg = 0;
    std::int64_t WParam = 0;  // the key or character; the wheel's turn; otherwise as the message says
    std::int64_t LParam = 0;
    std::int64_t Result = 0;
    TPoint At{};  // the pointer, in the receiver's coordinates
    ShiftState Shift{};
    TControl* Control = nullptr;     // the other one: who gets or loses the focus, who was entered, who notifies
    TCanvas* Canvas = nullptr;       // to paint on
    TPersistent* Dragged = nullptr;  // what is dragged over the receiver
    THintInfo* Hint = nullptr;       // the hint that is about to be shown; the receiver may change it
    QString* Text = nullptr;         // that is set, asked for, inserted or looked for; never in a posted one
};

// The numbers that other layers rely on are fixed, and new ones keep to the same ranges.
enum : int {
    WM_NULL = 0x0000,
    WM_DESTROY = 0x0002,
    WM_MOVE = 0x0003,
    WM_SIZE = 0x0005,
    WM_ACTIVATE = 0x0006,
    WM_SETFOCUS = 0x0007,
    WM_KILLFOCUS = 0x0008,
    WM_ENABLE = 0x000A,
    WM_SETREDRAW = 0x000B,
    WM_SETTEXT = 0x000C,
    WM_GETTEXT = 0x000D,  // WParam: room for so many characters and a final zero; Result: their number
    WM_GETTEXTLENGTH = 0x000E,
    WM_PAINT = 0x000F,
    WM_CLOSE = 0x0010,
    WM_ERASEBKGND = 0x0014,
    WM_SYSCOLORCHANGE = 0x0015,
    WM_SHOWWINDOW = 0x0018,
    WM_SETTINGCHANGE = 0x001A,
    WM_ACTIVATEAPP = 0x001C,
    WM_TIMECHANGE = 0x001E,
    WM_CANCELMODE = 0x001F,
    WM_SETCURSOR = 0x0020,
    WM_NEXTDLGCTL = 0x0028,
    WM_DRAWITEM = 0x002B,
    WM_MEASUREITEM = 0x002C,
    WM_WINDOWPOSCHANGING = 0x0046,
    WM_WINDOWPOSCHANGED = 0x0047,
    WM_CONTEXTMENU = 0x007B,
    WM_NCCALCSIZE = 0x0083,
    WM_NCPAINT = 0x0085,
    WM_GETDLGCODE = 0x0087,
    WM_KEYDOWN = 0x0100,
    WM_KEYUP = 0x0101,
    WM_CHAR = 0x0102,
    WM_SYSKEYDOWN = 0x0104,
    WM_SYSKEYUP = 0x0105,
    WM_SYSCHAR = 0x0106,
    WM_COMMAND = 0x0111,
    WM_TIMER = 0x0113,
    WM_HSCROLL = 0x0114,
    WM_VSCROLL = 0x0115,
    WM_MOUSEMOVE = 0x0200,
    WM_LBUTTONDOWN = 0x0201,
    WM_LBUTTONUP = 0x0202,
    WM_LBUTTONDBLCLK = 0x0203,
    WM_RBUTTONDOWN = 0x0204,
    WM_RBUTTONUP = 0x0205,
    WM_RBUTTONDBLCLK = 0x0206,
    WM_MBUTTONDOWN = 0x0207,
    WM_MBUTTONUP = 0x0208,
    WM_MBUTTONDBLCLK = 0x0209,
    WM_MOUSEWHEEL = 0x020A,
    WM_CUT = 0x0300,
    WM_COPY = 0x0301,
    WM_PASTE = 0x0302,
    WM_CLEAR = 0x0303,
    WM_UNDO = 0x0304,
    WM_PRINT = 0x0317,
    WM_PRINTCLIENT = 0x0318,
    WM_THEMECHANGED = 0x031A,

    // Edits. What they tell their parent comes as WM_COMMAND, with the notice in WParam and themselves in Control.
    EM_GETSEL = 0x00B0,      // Result: the start; LParam becomes the end
    EM_SETSEL = 0x00B1,      // WParam: anchor, LParam: caret
    EM_LINESCROLL,           // WParam: pixels to the right, LParam: rows down
    EM_LINEINDEX,            // WParam: a row, −1 the caret's; Result: where it begins, −1: there is none
    EM_REPLACESEL = 0x00C2,  // WParam: 1 when a person does it, who is limited
    EN_CHANGE = 0x0300,
    EN_HSCROLL = 0x0601,
    EN_VSCROLL = 0x0602,

    // Lists. An index in WParam, unless it says otherwise; −1 is none.
    LB_FIRST = 0x0180,
    LB_ADDSTRING = LB_FIRST,  // Result: its index
    LB_INSERTSTRING,
    LB_DELETESTRING,
    LB_RESETCONTENT,
    LB_SETCURSEL,
    LB_SETTOPINDEX,
    LB_SETCARETINDEX,
    LB_FINDSTRING,           // the next one behind WParam that begins with the text; Result: its index
    LB_SELITEMRANGE,         // LParam: the last one; WParam: the first one
    LB_SETITEMHEIGHT,        // LParam: the height
    LB_SETHORIZONTALEXTENT,  // WParam: the width that can be scrolled to
    LB_LAST = 0x01B0,
    LBN_SELCHANGE = 1,

    // Buttons.
    BM_SETCHECK = 0x00F1,  // a radio button's mark has changed; WParam: it is checked
    BN_CLICKED = 0,
    BN_DOUBLECLICKED = 5,

    // Between controls.
    CM_BASE = 0xB000,
    CM_ACTIVATE = CM_BASE + 0,
    CM_DEACTIVATE = CM_BASE + 1,
    CM_FOCUSCHANGED = CM_BASE + 7,  // Control: who has the focus now
    CM_PARENTFONTCHANGED = CM_BASE + 8,
    CM_PARENTCOLORCHANGED = CM_BASE + 9,
    CM_PARENTSHOWHINTCHANGED = CM_BASE + 10,
    CM_VISIBLECHANGED = CM_BASE + 11,
    CM_ENABLEDCHANGED = CM_BASE + 12,
    CM_COLORCHANGED = CM_BASE + 13,
    CM_FONTCHANGED = CM_BASE + 14,
    CM_CURSORCHANGED = CM_BASE + 15,
    CM_CTL3DCHANGED = CM_BASE + 16,
    CM_PARENTCTL3DCHANGED = CM_BASE + 17,
    CM_TEXTCHANGED = CM_BASE + 18,
    CM_MOUSEENTER = CM_BASE + 19,
    CM_MOUSELEAVE = CM_BASE + 20,
    CM_DIALOGKEY = CM_BASE + 22,
    CM_DIALOGCHAR = CM_BASE + 23,
    CM_ENTER = CM_BASE + 27,
    CM_EXIT = CM_BASE + 28,
    CM_DESIGNHITTEST = CM_BASE + 29,
    CM_WANTSPECIALKEY = CM_BASE + 31,
    CM_SHOWHINTCHANGED = CM_BASE + 34,
    CM_SHOWINGCHANGED = CM_BASE + 35,
    CM_SYSCOLORCHANGE = CM_BASE + 36,
    CM_CONTROLCHANGE = CM_BASE + 54,  // WParam: 1 inserted, 0 removed
    CM_BIDIMODECHANGED = CM_BASE + 58,
    CM_PARENTBIDIMODECHANGED = CM_BASE + 59,
    CM_HINTSHOW = CM_BASE + 61,       // Result: anything but 0 refuses the hint
    CM_DRAG = CM_BASE + 64,           // WParam: a DragMessage; Result: accepted or not
    CM_BUTTONPRESSED = CM_BASE + 69,  // to all siblings; WParam: the group
    CM_RECREATEWND = CM_BASE + 72,

    // Only this layer has these. To the control below the mouse, before it gets a press: it is about to
    // (press_ahead.h).
    CM_PRESSAHEAD = CM_BASE + 200,
    // To the control of the first press, when the second one of a double click finds another one below the mouse, which
    // is named in Control. A result says that the first one has moved away, and is still meant.
    CM_PRESSAGAIN,
    // To a popup, with what WM_KEYDOWN had: a key that nothing in it has a use for may still mean the popup, as F4
    // closes what F4 has opened. Result: whether the key was of use.
    CM_UNUSEDKEY,
    // To an edit that shows a value: asks for that as a text.
    CM_GETVALUETEXT,
    // To the same: has a half typed Text shown again.
    CM_SHOWHALFTYPED,

    // A message that a control hears before it gets it itself (keys), or in place of its parent (notices).
    CN_BASE = 0xBC00,
    CN_COMMAND = CN_BASE + WM_COMMAND,
    CN_HSCROLL = CN_BASE + WM_HSCROLL,
    CN_VSCROLL = CN_BASE + WM_VSCROLL,
    CN_DRAWITEM = CN_BASE + WM_DRAWITEM,
    CN_MEASUREITEM = CN_BASE + WM_MEASUREITEM,
    CN_KEYDOWN = CN_BASE + WM_KEYDOWN,
    CN_KEYUP = CN_BASE + WM_KEYUP,
    CN_CHAR = CN_BASE + WM_CHAR,
    CN_SYSKEYDOWN = CN_BASE + WM_SYSKEYDOWN,
    CN_SYSCHAR = CN_BASE + WM_SYSCHAR,
};

// Which keys a control wants for itself (answer to WM_GETDLGCODE).
enum : int { DLGC_WANTARROWS = 1, DLGC_WANTTAB = 2, DLGC_WANTALLKEYS = 4, DLGC_WANTCHARS = 0x80 };

// WM_HSCROLL and WM_VSCROLL: one of these in WParam, the position in LParam.
enum : int {
    SB_LINEUP,
    SB_LINEDOWN,
    SB_PAGEUP,
    SB_PAGEDOWN,
    SB_THUMBPOSITION,
    SB_THUMBTRACK,
    SB_TOP,
    SB_BOTTOM,
    SB_ENDSCROLL
};

// What has changed, in the WParam of WM_SETTINGCHANGE.
enum : int { SETTING_LOCALE = 1, SETTING_METRICS = 0x2A };

// The messages of the buttons stand in groups of three: down, up, double click.
constexpr bool IsMouseMessage(int msg) { return msg >= WM_MOUSEMOVE && msg <= WM_MOUSEWHEEL; }
constexpr bool IsButtonMessage(int msg) { return msg >= WM_LBUTTONDOWN && msg <= WM_MBUTTONDBLCLK; }
constexpr bool IsRelease(int msg) { return IsButtonMessage(msg) && (msg - WM_LBUTTONDOWN) % 3 == 1; }
constexpr bool IsDoubleClick(int msg) { return IsButtonMessage(msg) && (msg - WM_LBUTTONDOWN) % 3 == 2; }
constexpr bool IsPress(int msg) { return IsButtonMessage(msg) && !IsRelease(msg); }
constexpr MouseButton ButtonOf(int msg) { return MouseButton((msg - WM_LBUTTONDOWN) / 3 + 1); }
constexpr int PressOf(MouseButton button) { return WM_LBUTTONDOWN + (int(button) - 1) * 3; }
constexpr bool IsLeftPress(int msg) { return IsPress(msg) && ButtonOf(msg) == MouseButton::Left; }
constexpr int ReleaseOf(MouseButton button) { return PressOf(button) + 1; }
constexpr int DoubleClickOf(MouseButton button) { return PressOf(button) + 2; }

}  // namespace kwv
