// The edges and the small pictures of the system's controls: check and radio boxes, buttons, arrows, the size grip.
#include "platform/drawing/canvas.h"

#include <string_view>

namespace kwv {

namespace {

struct Ring {
    TColor TopLeft, BottomRight;
};
constexpr Ring RaisedOuter = {cl3DLight, cl3DDkShadow}, RaisedInner = {clBtnHighlight, clBtnShadow};
constexpr Ring SunkenOuter = {clBtnShadow, clBtnHighlight}, SunkenInner = {cl3DDkShadow, cl3DLight};
constexpr Ring None = {clNone, clNone};

struct Edge {
    EdgeStyle Style;
    Ring First, Second;
};
// clang-format off
constexpr Edge Edges[] = {
    {EdgeStyle::Raised,      RaisedOuter, RaisedInner},
    {EdgeStyle::Sunken,      SunkenOuter, SunkenInner},
    {EdgeStyle::Etched,      SunkenOuter, RaisedInner},
    {EdgeStyle::Bump,        RaisedOuter, SunkenInner},
    {EdgeStyle::RaisedOuter, RaisedOuter, None},
    {EdgeStyle::SunkenOuter, SunkenOuter, None},
    {EdgeStyle::RaisedInner, RaisedInner, None},
    {EdgeStyle::SunkenInner, SunkenInner, None},
};
// clang-format on

// Right and bottom come last and so have the corners. Answers what is inside.
TRect DrawRing(TCanvas& canvas, const TRect& rect, Ring ring, SideSet sides = Sides::All) {
    TRect inside = rect;
    if (sides & Sides::Left)
        canvas.FillRect({rect.Left, rect.Top, ++inside.Left, rect.Bottom}, ring.TopLeft);
    if (sides & Sides::Top)
        canvas.FillRect({rect.Left, rect.Top, rect.Right, ++inside.Top}, ring.TopLeft);
    if (sides & Sides::Right)
        canvas.FillRect({--inside.Right, rect.Top, rect.Right, rect.Bottom}, ring.BottomRight);
    if (sides & Sides::Bottom)
        canvas.FillRect({rect.Left, --inside.Bottom, rect.Right, rect.Bottom}, ring.BottomRight);
    return inside;
}

// Pictures are rows of letters. A letter without a colour leaves what is there.
using Letters = std::initializer_list<std::pair<char, TColor>>;

// clang-format off
constexpr std::string_view CheckMark[] = {
    "      m",
    "     mm",
    "m   mmm",
    "mm mmm ",
    "mmmmm  ",
    " mmm   ",
    "  m    ",
};
// clang-format on

// The four quarters are equal. The rings change their colours where light and shadow meet.
// clang-format off
constexpr std::string_view RadioBox[] = {
    "    sssss    ",
    "  ssdddddss  ",
    " sddfffffdlh ",
    " sdffffffflh ",
    "sdfffmmmffflh",
    "sdffmmmmmfflh",
    "sdffmmmmmfflh",
    "sdffmmmmmfflh",
    "sdfffmmmffflh",
    " sdffffffflh ",
    " sdlfffffllh ",
    "  hhlllllhh  ",
    "    hhhhh    ",
};
// clang-format on

void DrawLetters(TCanvas& canvas, TPoint at, std::span<const std::string_view> rows, Letters letters) {
    for (const std::string_view row : rows) {
        for (int x = at.X; const char letter : row) {
            for (const auto& [name, color] : letters)
                if (name == letter)
                    canvas.SetPixel(x, at.Y, color);
            ++x;
        }
        ++at.Y;
    }
}

constexpr int BoxSize = 13;

void DrawCheckBox(TCanvas& canvas, TPoint at, TColor face, TColor mark, FrameControlState state) {
    const TRect box = RectFromBounds(at.X, at.Y, BoxSize, BoxSize);
    const TRect inside =
        state.Flat ? DrawRing(canvas, box, {clWindowFrame, clWindowFrame}) : canvas.DrawEdge(box, EdgeStyle::Sunken);
    canvas.FillRect(inside, face);
    if (state.Checked)
        DrawLetters(canvas, at + TPoint{3, 3}, CheckMark, {{'m', mark}});
}

void DrawRadioButton(TCanvas& canvas, TPoint at, TColor face, TColor mark, FrameControlState state) {
    const TColor dot = state.Checked ? mark : face;
    if (state.Flat)
        DrawLetters(canvas, at, RadioBox,
                    {{'s', clWindowFrame}, {'h', clWindowFrame}, {'d', face}, {'l', face}, {'f', face}, {'m', dot}});
    else
        DrawLetters(canvas, at, RadioBox,
                    {{'s', SunkenOuter.TopLeft},
                     {'h', SunkenOuter.BottomRight},
                     {'d', SunkenInner.TopLeft},
                     {'l', SunkenInner.BottomRight},
                     {'f', face},
                     {'m', dot}});
}

void DrawButton(TCanvas& canvas, const TRect& rect, FrameControlState state) {
    constexpr Ring Up[] = {{clBtnHighlight, cl3DDkShadow}, {cl3DLight, clBtnShadow}};
    constexpr Ring Down[] = {{cl3DDkShadow, clBtnHighlight}, {clBtnShadow, cl3DLight}};
    TRect inside = rect;
    if (state.Flat)
        inside = DrawRing(canvas, inside, {clBtnShadow, clBtnShadow});
    else
        for (const Ring& ring : state.Pressed ? Down : Up)
            inside = DrawRing(canvas, inside, ring);
    canvas.FillRect(inside, clBtnFace);
}

// A triangle of whole rows, each one pixel longer at both ends than the one before it.
void DrawArrow(TCanvas& canvas, const TRect& rect, FrameControl direction, TColor color) {
    const bool upright = direction == FrameControl::ScrollUp || direction == FrameControl::ScrollDown;
    const bool from_tip = direction == FrameControl::ScrollUp || direction == FrameControl::ScrollLeft;
    const int rows = std::max(1, (std::min(rect.Width(), rect.Height()) - 1) / 4);
    const TPoint middle{rect.Left + (rect.Width() - 1) / 2, rect.Top + (rect.Height() - 1) / 2};
    const int first = (upright ? rect.Top + (rect.Height() - rows) / 2 : rect.Left + (rect.Width() - rows) / 2);
    for (int row = 0; row < rows; ++row) {
        const int half = from_tip ? row : rows - 1 - row;
        const int at = first + row;
        canvas.FillRect(upright ? TRect{middle.X - half, at, middle.X + half + 1, at + 1}
                                : TRect{at, middle.Y - half, at + 1, middle.Y + half + 1},
                        color);
    }
}

void DrawScrollButton(TCanvas& canvas, const TRect& rect, FrameControl direction, FrameControlState state) {
    DrawButton(canvas, rect, state);
    const TRect shifted = rect.MovedBy(1, 1);
    if (state.Disabled)
        DrawArrow(canvas, shifted, direction, clBtnHighlight);
    DrawArrow(canvas, state.Pressed ? shifted : rect, direction, state.Disabled ? clBtnShadow : clBtnText);
}

// Three slanted grooves in the lower right corner, four pixels apart.
void DrawSizeGrip(TCanvas& canvas, const TRect& rect) {
    constexpr int Grooves = 3, Distance = 4;
    constexpr TColor Colors[Distance] = {clNone, clBtnShadow, clBtnShadow, clBtnHighlight};
    for (int line = 0; line < Grooves * Distance; ++line)
        for (int x = 0; x <= line; ++x)
            canvas.SetPixel(rect.Right - 1 - x, rect.Bottom - 1 - (line - x), Colors[line % Distance]);
}

}  // namespace

TRect TCanvas::DrawEdge(const TRect& rect, EdgeStyle style, SideSet sides) {
    const Edge& edge = *std::ranges::find(Edges, style, &Edge::Style);
    const TRect inside = DrawRing(*this, rect, edge.First, sides);
    return edge.Second.TopLeft == clNone ? inside : DrawRing(*this, inside, edge.Second, sides);
}

void TCanvas::DrawFrameControl(const TRect& rect, FrameControl control, FrameControlState state) {
    const TPoint box{rect.Left + (rect.Width() - BoxSize) / 2, rect.Top + (rect.Height() - BoxSize) / 2};
    const TColor face = state.Pressed || state.Disabled || state.Grayed ? clBtnFace : clWindow;
    const TColor mark = state.Disabled || state.Grayed ? clBtnShadow : clWindowText;
    switch (control) {
        case FrameControl::CheckBox: return DrawCheckBox(*this, box, face, mark, state);
        case FrameControl::RadioButton: return DrawRadioButton(*this, box, face, mark, state);
        case FrameControl::PushButton: return DrawButton(*this, rect, state);
        case FrameControl::ScrollUp:
        case FrameControl::ScrollDown:
        case FrameControl::ScrollLeft:
        case FrameControl::ScrollRight: return DrawScrollButton(*this, rect, control, state);
        case FrameControl::SizeGrip: return DrawSizeGrip(*this, rect);
    }
}

}  // namespace kwv
