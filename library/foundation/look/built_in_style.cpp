#include "library/foundation/look/built_in_style.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/gradients.h"
#include "library/foundation/look/built_in_parts.h"
#include "library/foundation/look/pixel_art.h"
#include "library/foundation/look/shapes.h"
#include "platform/drawing/text.h"

#include <cmath>

namespace kwv {

namespace {

// How far from the left edge a row of a circle begins. Rows outside have no pixels.
int Indent(int diameter, int row) {
    if (row < 0 || row >= diameter)
        return (diameter + 1) / 2;
    const double radius = diameter / 2.0, from_middle = row + 0.5 - radius;
    return int(radius - 0.5) - int(std::sqrt(radius * radius - from_middle * from_middle));
}

// Row by row, so that the ring has no gaps and no double corners. Its light comes from above, too.
void DrawCircle(TCanvas& canvas, const TRect& rect, const PartFace& face) {
    const int diameter = std::min(rect.Width(), rect.Height());
    const TRect place = CenterRectInRect(rect, {diameter, diameter});
    for (int row = 0; row < diameter; ++row) {
        const int begin = Indent(diameter, row);
        const int inside = std::max({begin + 1, Indent(diameter, row - 1), Indent(diameter, row + 1)});
        const int y = place.Top + row;
        canvas.FillRect({place.Left + begin, y, place.Right - begin, y + 1}, face.Border);
        canvas.FillRect({place.Left + inside, y, place.Right - inside, y + 1},
                        BlendColorsPercent(face.Bottom, face.Top, 100 * row / diameter));
    }
}

void DrawTab(TCanvas& canvas, const TRect& rect, const PartFace& face) {
    canvas.Gradient(InflateRectEdges(rect, -1, -1, -1, 0), face.Top, face.Bottom, false);
    FrameRect(canvas, rect.Inflated(-1, 0), face.Border, 1, Sides::Top);
    FrameRect(canvas, InflateRectEdges(rect, 0, -1, 0, 0), face.Border, 1, Sides::Left | Sides::Right);
}

void DrawFace(TCanvas& canvas, const TRect& rect, const PartRow& row, const PartFace& face) {
    if (row.Shape == PartShape::PageTab)
        return DrawTab(canvas, rect, face);
    if (row.Shape == PartShape::CurrentPageTab)
        return DrawTab(canvas, InflateRectEdges(rect, 0, 0, 0, -1), face);
    if (row.Shape == PartShape::Round)
        return DrawCircle(canvas, rect, face);
    const bool is_rounded = row.Shape == PartShape::Rounded;
    if (face.Top != clNone)
        canvas.Gradient(is_rounded ? rect.Inflated(-1, -1) : rect, face.Top, face.Bottom, false);
    if (face.Border == clNone)
        return;
    const int corner = is_rounded ? 1 : 0;
    FrameRect(canvas, rect.Inflated(-corner, 0), face.Border, 1, row.Borders & (Sides::Top | Sides::Bottom));
    FrameRect(canvas, rect.Inflated(0, -corner), face.Border, 1, row.Borders & (Sides::Left | Sides::Right));
}

// clang-format off
constexpr std::string_view CheckPicture[] = {
    "       kk",
    "      kk ",
    "k    kk  ",
    "kk  kk   ",
    " kkkk    ",
    "  kk     ",
};
// clang-format on

void DrawGrip(TCanvas& canvas, const TRect& rect, bool across, TColor color) {
    const TRect lines = CenterRectInRect(rect, {7, 7});
    for (int line = 0; line < 7; line += 3)
        canvas.FillRect(across ? RectFromBounds(lines.Left + line, lines.Top, 1, 7)
                               : RectFromBounds(lines.Left, lines.Top + line, 7, 1),
                        color);
}

void DrawGlyph(TCanvas& canvas, const TRect& rect, PartGlyph glyph, TColor color) {
    const auto arrow = [&](ArrowDirection direction) { DrawArrow(canvas, rect, direction, color); };
    switch (glyph) {
        case PartGlyph::None: return;
        case PartGlyph::Check:
            return DrawPixelArt(canvas, CenterRectInRect(rect, {9, 6}).TopLeft(), CheckPicture, {{'k', color}});
        case PartGlyph::Mixed: return canvas.FillRect(CenterRectInRect(rect, {7, 7}), color);
        case PartGlyph::Dot: return DrawCircle(canvas, CenterRectInRect(rect, {5, 5}), {color, color, color});
        case PartGlyph::Up: return arrow(ArrowDirection::Up);
        case PartGlyph::Down: return arrow(ArrowDirection::Down);
        case PartGlyph::Left: return arrow(ArrowDirection::Left);
        case PartGlyph::Right: return arrow(ArrowDirection::Right);
        case PartGlyph::Plus: return DrawExpanderCross(canvas, rect, false, color);
        case PartGlyph::Minus: return DrawExpanderCross(canvas, rect, true, color);
        case PartGlyph::Open: return DrawGroupExpanderMark(canvas, rect, true, color);
        case PartGlyph::Close: return DrawGroupExpanderMark(canvas, rect, false, color);
        case PartGlyph::Cross: return DrawCloseCross(canvas, rect.MovedBy(-1, 0), 7, color);
        case PartGlyph::GripAcross: return DrawGrip(canvas, rect, true, color);
        case PartGlyph::GripAlong: return DrawGrip(canvas, rect, false, color);
        case PartGlyph::LineAcross: return canvas.FillRect(CenterBandInRect(rect, 1, Qt::Horizontal), color);
        case PartGlyph::LineAlong: return canvas.FillRect(CenterBandInRect(rect, 1, Qt::Vertical), color);
        case PartGlyph::SizeGrip: return DrawOffice11SizeGrip(canvas, rect, color, clWhite);
    }
}

class BuiltInStyle : public VisualStyleEngine {
public:
    QString Name() const override { return QStringLiteral("built-in"); }
    bool Knows(StyleClass style_class) const override { return HasParts(style_class); }

    void Draw(TCanvas& canvas, StylePart part, const TRect& rect, const TRect* clip) override {
        const PartRow* const row = FindPart(part);
        if (!row || rect.IsEmpty())
            return;
        const SavedState restore(canvas);
        if (clip)
            canvas.IntersectClip(*clip);
        const PartFace& face = FaceOf(*row, part.State);
        DrawFace(canvas, rect, *row, face);
        DrawGlyph(canvas, rect, GlyphOf(*row, part.State), face.Ink);
    }

    void DrawEdge(TCanvas& canvas, StylePart part, const TRect& rect, EdgeStyle, SideSet sides) override {
        FrameRect(canvas, rect, Color(part, StyleColor::Border).value_or(clBtnShadow), 1, sides);
    }

    void DrawText(TCanvas& canvas, StylePart, const QString& text, const TRect& rect, int format) override {
        kwv::DrawText(canvas, text, rect, TextFormats(format));
    }

    TRect ContentRect(StylePart part, const TRect& rect) override {
        const PartRow* const row = FindPart(part);
        return row ? rect.Inflated(-row->Inset, -row->Inset) : rect;
    }

    std::optional<TSize> PartSize(StylePart part, bool smallest) override {
        const PartRow* const row = FindPart(part);
        const TSize size = !row ? TSize{} : smallest ? row->Smallest : row->Size;
        return size == TSize{} ? std::nullopt : std::optional(size);
    }

    QRegion Region(StylePart part, const TRect& rect) override {
        const PartRow* const row = FindPart(part);
        return {rect.ToQt(), row && row->Shape == PartShape::Round ? QRegion::Ellipse : QRegion::Rectangle};
    }

    bool IsPartlyTransparent(StylePart part) override {
        const PartRow* const row = FindPart(part);
        return !row || row->Shape != PartShape::Square || FaceOf(*row, part.State).Top == clNone;
    }

    std::optional<TColor> Color(StylePart part, StyleColor which) override {
        const PartRow* const row = FindPart(part);
        if (!row || which == StyleColor::Face)
            return {};
        const PartFace& face = FaceOf(*row, part.State);
        const TColor color = which == StyleColor::Border ? face.Border
                             : which == StyleColor::Fill ? face.Top
                                                         : face.Ink;
        return color == clNone ? std::nullopt : std::optional(color);
    }
};

}  // namespace

std::unique_ptr<VisualStyleEngine> MakeBuiltInStyle() { return std::make_unique<BuiltInStyle>(); }

void StartBuiltInStyle() { SetVisualStyle(MakeBuiltInStyle()); }
void StopBuiltInStyle() { SetVisualStyle(nullptr); }

}  // namespace kwv
