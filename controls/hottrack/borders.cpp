#include "controls/hottrack/borders.h"

#include "controls/hottrack/color_arithmetic.h"
#include "controls/hottrack/fill.h"

#include <array>

namespace kwv::hottrack {

namespace {

enum class Build { Nothing, OneFrame, TwoFrames, Groove };

// Upper left and lower right of the outer frame, then of the inner one.
using FourColors = std::array<TColor, 4>;

struct BorderRow {
    Build build;
    FourColors colors;
    std::array<int, 4> shades;  // against the face: how much lighter, or darker where negative
};

constexpr BorderRow Rows[] = {
    /* None          */ {Build::Nothing, {}, {}},
    /* Flat          */ {Build::OneFrame, {cl3DDkShadow, cl3DDkShadow}, {-50, -50}},
    /* Etched        */ {Build::Groove, {clBtnShadow, clBtnHighlight}, {-50, 100}},
    /* Bump          */ {Build::Groove, {clBtnHighlight, clBtnShadow}, {100, -50}},
    /* Lowered       */
    {Build::TwoFrames, {clBtnShadow, clBtnHighlight, cl3DDkShadow, cl3DLight}, {-50, 100, -100, 50}},
    /* LoweredButton */ {Build::TwoFrames, {clBtnText, clBtnText, clBtnShadow, clBtnShadow}, {-100, -100, -50, -50}},
    /* Raised        */
    {Build::TwoFrames, {cl3DLight, cl3DDkShadow, clBtnHighlight, clBtnShadow}, {50, -100, 100, -50}},
    /* RaisedButton  */
    {Build::TwoFrames, {clBtnHighlight, cl3DDkShadow, cl3DLight, clBtnShadow}, {100, -100, 40, -50}},
    /* ThinLowered   */ {Build::OneFrame, {clBtnShadow, clBtnHighlight}, {-50, 100}},
    /* ThinRaised    */ {Build::OneFrame, {clBtnHighlight, clBtnShadow}, {100, -50}},
    /* DoubleFlat    */ {Build::TwoFrames, {clBtnShadow, clBtnShadow, clBtnShadow, clBtnShadow}, {-50, -50, -50, -50}},
};

const BorderRow& RowOf(Border border) { return Rows[int(border)]; }

TRect Inside(TRect rect, int sides, int width) {
    if (sides & LeftSide)
        rect.Left += width;
    if (sides & TopSide)
        rect.Top += width;
    if (sides & RightSide)
        rect.Right -= width;
    if (sides & BottomSide)
        rect.Bottom -= width;
    return rect;
}

// Two frames of one colour each, the second one pixel further up and to the left. The pixels that neither
// reaches, at the corners and where a side is missing, are set on their own.
TRect DrawGroove(QPainter& painter, const TRect& rect, TColor upper, TColor lower, int sides) {
    const bool left = sides & LeftSide;
    const bool top = sides & TopSide;
    const bool right = sides & RightSide;
    const bool bottom = sides & BottomSide;
    const struct {
        bool drawn;
        int x, y;
        TColor color;
    } pixels[] = {
        {right, rect.Right - 1, rect.Top, lower},
        {top && !right, rect.Right - 1, rect.Top, upper},
        {bottom, rect.Left, rect.Bottom - 1, lower},
        {left && !bottom, rect.Left, rect.Bottom - 1, upper},
        {top && !left, rect.Left, rect.Top + 1, lower},
        {left && !top, rect.Left + 1, rect.Top, lower},
        {bottom && !right, rect.Right - 1, rect.Bottom - 2, upper},
        {right && !bottom, rect.Right - 2, rect.Bottom - 1, upper},
    };
    for (const auto& pixel : pixels) {
        if (pixel.drawn)
            FillPixel(painter, pixel.x, pixel.y, pixel.color);
    }
    const TRect lower_frame{rect.Left + 1, rect.Top + 1, rect.Right, rect.Bottom};
    DrawFrameSides(painter, lower_frame, lower, lower, sides);
    DrawFrameSides(painter, lower_frame.MovedBy(-1, -1), upper, upper, sides);
    return Inside(rect, sides, 2);
}

TRect Draw(QPainter& painter, const TRect& rect, Build build, const FourColors& colors, int sides) {
    if (build == Build::Nothing)
        return rect;
    if (build == Build::Groove)
        return DrawGroove(painter, rect, colors[0], colors[1], sides);
    const TRect inside = DrawFrameSides(painter, rect, colors[0], colors[1], sides);
    return build == Build::OneFrame ? inside : DrawFrameSides(painter, inside, colors[2], colors[3], sides);
}

}  // namespace

TRect DrawFrameSides(QPainter& painter, TRect rect, TColor upper_left, TColor lower_right, int sides) {
    if (upper_left != clNone) {
        if (sides & LeftSide)
            Fill(painter, {rect.Left, rect.Top, rect.Left + 1, rect.Bottom}, upper_left);
        if (sides & TopSide)
            Fill(painter, {rect.Left, rect.Top, rect.Right, rect.Top + 1}, upper_left);
    }
    if (lower_right != clNone) {
        if (sides & RightSide)
            Fill(painter, {rect.Right - 1, rect.Top, rect.Right, rect.Bottom}, lower_right);
        if (sides & BottomSide)
            Fill(painter, {rect.Left, rect.Bottom - 1, rect.Right, rect.Bottom}, lower_right);
    }
    return Inside(rect, sides, 1);
}

TRect DrawStyledBorder(QPainter& painter, const TRect& rect, Border border, int sides) {
    const BorderRow& row = RowOf(border);
    return Draw(painter, rect, row.build, row.colors, sides);
}

TRect DrawColorStyledBorder(QPainter& painter, const TRect& rect, Border border, TColor face, int sides) {
    const BorderRow& row = RowOf(border);
    FourColors colors;
    std::transform(row.shades.begin(), row.shades.end(), colors.begin(),
                   [face](int shade) { return shade < 0 ? DarkenColor(face, -shade) : LightenColor(face, shade); });
    return Draw(painter, rect, row.build, colors, sides);
}

TRect DrawDottedFocusRect(QPainter& painter, const TRect& rect) {
    for (int y = rect.Top + 1; y < rect.Bottom; y += 2) {
        FillPixel(painter, rect.Left, y, clBlack);
        FillPixel(painter, rect.Right - 1, y, clBlack);
    }
    for (int x = rect.Left + 1; x < rect.Right; x += 2) {
        FillPixel(painter, x, rect.Top, clBlack);
        FillPixel(painter, x, rect.Bottom - 1, clBlack);
    }
    return rect.Inflated(-1, -1);
}

}  // namespace kwv::hottrack
