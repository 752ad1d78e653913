#include "library/editors/view/edit_drawing.h"

#include "library/base/geometry.h"
#include "library/editors/description/edit_style.h"
#include "library/editors/view/edit_view_info.h"
#include "library/foundation/drawing/color_schemes.h"
#include "library/foundation/drawing/glyphs.h"
#include "library/foundation/look/painters.h"
#include "library/foundation/look/shapes.h"
#include "platform/base/scope.h"

namespace kwv {

namespace {

bool IsUpright(ArrowDirection direction) {
    return direction == ArrowDirection::Up || direction == ArrowDirection::Down;
}

}  // namespace

// --- Lines and frames

void DrawEdgeLines(TCanvas& canvas, TRect& rect, SideSet sides, TColor color) {
    FrameRect(canvas, rect, color, 1, sides);
    rect = InflateRectAtEdges(rect, -1, sides);
}

void DrawFrameAndShrink(TCanvas& canvas, TRect& rect, TColor color) { DrawEdgeLines(canvas, rect, Sides::All, color); }

void Draw3DFrameAndShrink(TCanvas& canvas, TRect& rect, TColor left_top, TColor right_bottom) {
    DrawTwoColorFrame(canvas, rect, left_top, right_bottom);
    rect = rect.Inflated(-1, -1);
}

void FillFrameRegion(TCanvas& canvas, const TRect& rect, const TRect& inner, TColor color) {
    const TRect hole = inner.Intersected(rect);
    if (hole.IsEmpty())
        return canvas.FillRect(rect, color);
    for (const TRect& strip :
         {TRect{rect.Left, rect.Top, hole.Left, rect.Bottom}, TRect{hole.Left, rect.Top, hole.Right, hole.Top},
          TRect{hole.Left, hole.Bottom, hole.Right, rect.Bottom}, TRect{hole.Right, rect.Top, rect.Right, rect.Bottom}})
        if (!strip.IsEmpty())
            canvas.FillRect(strip, color);
}

void DrawPolyLine(TCanvas& canvas, std::span<const TPoint> points, TColor color) {
    if (points.empty())
        return;
    const InScope pen(canvas.Pen, TPen{.Color = color});
    canvas.Polyline(points);
    canvas.SetPixel(points.back().X, points.back().Y, color);
}

// --- Arrows

TSize CalculateArrowSize(TSize room, ArrowDirection direction) {
    const int base = (std::min(room.Width, room.Height) - 1) / 2 | 1;
    const int depth = base / 2 + 1;
    return IsUpright(direction) ? TSize{base, depth} : TSize{depth, base};
}

void DrawEditArrow(TCanvas& canvas, const TRect& rect, const EditArrow& arrow, TColor color) {
    const bool is_upright = IsUpright(arrow.Direction);
    const int base = 2 * arrow.Size - 1;
    const int length = (arrow.ExtraArrows + 1) * arrow.Size;
    const int shift = arrow.Shifted ? 1 : 0;
    const TSize size = is_upright ? TSize{base, length} : TSize{length, base};
    const TPoint corner =
        rect.TopLeft() + TPoint{(rect.Width() - size.Width) / 2 + shift, (rect.Height() - size.Height) / 2 + shift};
    for (int along = 0; along < length; along += arrow.Size)
        FillArrow(canvas, corner + (is_upright ? TPoint{0, along} : TPoint{along, 0}), arrow.Size, arrow.Direction,
                  color);
}

// --- Pictures

void DrawTransparentGlyph(TCanvas& canvas, TPoint at, const TBitmap& glyph, TColor background) {
    const TRect rect = RectFromBounds(at.X, at.Y, glyph.Width(), glyph.Height());
    canvas.FillRect(rect, background);
    DrawGlyphOrImage(canvas, rect, glyph);
}

void DrawImageListImage(TCanvas& canvas, TPoint at, const TCustomImageList& images, int index, TColor background) {
    const TRect rect = RectFromBounds(at.X, at.Y, images.Width(), images.Height());
    canvas.FillRect(rect, background);
    DrawGlyphOrImage(canvas, rect, images, index);
}

bool IsImageListNotEmpty(const TCustomImageList* images) {
    return images && images->Width() > 0 && images->Height() > 0;
}

// --- Looks

TColor GetEditHighlightColor(bool is_office11) {
    return is_office11 ? Office11Color(Office11::HotBorder) : clHighlight;
}

TColor GetFlatButtonStateColor(TqvEditButtonState state, bool is_office11) {
    return (is_office11 ? Office11Painter() : UltraFlatPainter()).ButtonFaceColor(ToPainterState(state));
}

const TqvCustomLookAndFeelPainter& GetLookAndFeelPainter(TqvLookAndFeelKind kind, bool native) {
    constexpr std::array Painters = {FlatPainter, StandardPainter, UltraFlatPainter, Office11Painter};
    return native && VisualStyle() ? NativePainter() : Painters[std::size_t(kind)]();
}

TqvEditButtonStyle ButtonStyleOf(TqvLookAndFeelKind kind) {
    using enum TqvEditButtonStyle;
    constexpr std::array Styles = {Flat, ThreeD, UltraFlat, Office11};
    return Styles[std::size_t(kind)];
}

TqvLookAndFeelKind ButtonStyleToLookAndFeelKind(TqvEditButtonStyle style) {
    using enum TqvLookAndFeelKind;
    constexpr std::array Kinds = {Standard, Standard, Flat, Flat, Flat, UltraFlat, Office11};
    return Kinds[std::size_t(style)];
}

TqvLookAndFeelKind ButtonStyleToLookAndFeelKind(const TqvCustomEditViewInfo& info, const TqvCustomEditStyle& style) {
    if (info.IsInplace)
        return style.LookAndFeel().Kind();
    return ButtonStyleToLookAndFeelKind(info.ButtonCount() > 0 ? info.Button(0).DrawStyle
                                                               : TqvEditButtonStyle::Default);
}

}  // namespace kwv
