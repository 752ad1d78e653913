#include "library/pagecontrol/painters/navigator_glyphs.h"

#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_sides.h"

namespace kwv {
namespace {

struct Arrow {
    std::array<TPoint, 3> Corners;
    TSize Size;
    TPoint FixedOffset;
};

// clang-format off
// In the order of NavigatorGlyph.
constexpr Arrow Arrows[] = {
    {{{{0, 4}, {4, 0}, {8, 4}}}, {9, 5}, {5, 7}},
    {{{{0, 0}, {8, 0}, {4, 4}}}, {9, 5}, {5, 7}},
    {{{{0, 4}, {4, 0}, {4, 8}}}, {5, 9}, {6, 5}},
    {{{{0, 0}, {4, 4}, {0, 8}}}, {5, 9}, {8, 5}},
    {{{{0, 0}, {6, 0}, {3, 3}}}, {7, 4}, {2, 8}},
};

using Line = std::array<TPoint, 2>;
constexpr Line ThickCross[] = {{{{1, 0}, {8, 7}}}, {{{0, 0}, {8, 8}}}, {{{0, 1}, {7, 8}}},
                               {{{0, 7}, {7, 0}}}, {{{0, 8}, {8, 0}}}, {{{1, 8}, {8, 1}}}};
constexpr Line WideThinCross[] = {{{{1, 0}, {7, 6}}}, {{{0, 0}, {6, 6}}}, {{{0, 6}, {6, 0}}}, {{{1, 6}, {7, 0}}}};
constexpr Line TallThinCross[] = {{{{0, 0}, {6, 6}}}, {{{0, 1}, {6, 7}}}, {{{0, 6}, {6, 0}}}, {{{0, 7}, {6, 1}}}};
// clang-format on

const Arrow& ArrowOf(NavigatorGlyph glyph) { return Arrows[std::size_t(glyph)]; }

std::span<const Line> CrossFor(const TqvPCNavigatorGlyphInfo& info, TqvTabPosition side) {
    if (!info.ThinCloseGlyph)
        return ThickCross;
    return IsLeftOrRight(side) ? TallThinCross : WideThinCross;
}

}  // namespace

NavigatorGlyph GlyphOf(TqvPCNavigatorButton button, TqvTabPosition side) {
    using enum NavigatorGlyph;
    switch (button) {
        case TqvPCNavigatorButton::TopLeft: return IsLeftOrRight(side) ? Up : Left;
        case TqvPCNavigatorButton::BottomRight: return IsLeftOrRight(side) ? Down : Right;
        case TqvPCNavigatorButton::GoDialog: return GoDialog;
        default: return Close;
    }
}

void DrawNavigatorGlyph(TCanvas& canvas, TPoint origin, NavigatorGlyph glyph, const TqvPCNavigatorGlyphInfo& info,
                        TqvTabPosition side) {
    const auto draw = [&](TPoint at, TColor pen, TColor brush) {
        const SavedState saved(canvas);
        canvas.SetViewportOrigin(canvas.ViewportOrigin() + at);
        if (glyph == NavigatorGlyph::Close) {
            for (const Line& line : CrossFor(info, side))
                DrawPolyline(canvas, line, pen);
            return;
        }
        canvas.Pen = {.Color = pen};
        canvas.Brush.Color = brush;
        canvas.Brush.Style = BrushStyle::Solid;
        canvas.Polygon(ArrowOf(glyph).Corners);
    };
    if (info.Enabled)
        return draw(origin, info.PenColor, info.BrushColor);
    draw(origin + TPoint{1, 1}, clBtnHighlight, clBtnHighlight);
    draw(origin, clBtnShadow, clBtnShadow);
}

TPoint GetCenteredNavigatorGlyphOffset(NavigatorGlyph glyph, TqvPCNavigatorButtonState state, TSize button,
                                       TqvTabPosition side) {
    const TSize size = glyph == NavigatorGlyph::Close ? GetOrientedSize({0, 0, 8, 7}, side) : ArrowOf(glyph).Size;
    const TPoint middle{(button.Width - size.Width) / 2, (button.Height - size.Height) / 2};
    const int pressed = state == TqvPCNavigatorButtonState::Pressed ? 1 : 0;
    return middle + (glyph == NavigatorGlyph::GoDialog ? TPoint{0, 1 + pressed} : TPoint{pressed, pressed});
}

TPoint GetFixedNavigatorGlyphOffset(NavigatorGlyph glyph, TqvPCNavigatorButtonState state, TqvTabPosition side) {
    const TPoint pressed = state == TqvPCNavigatorButtonState::Pressed ? TPoint{1, 1} : TPoint{};
    if (glyph == NavigatorGlyph::Close)
        return TPoint{5, 5} + pressed;
    if (glyph == NavigatorGlyph::GoDialog && IsLeftOrRight(side))
        return TPoint{6, 4} + pressed;
    return ArrowOf(glyph).FixedOffset + pressed;
}

}  // namespace kwv
