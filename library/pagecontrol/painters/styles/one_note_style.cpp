#include "library/pagecontrol/painters/styles/one_note_style.h"

#include "library/foundation/drawing/color_mixing.h"
#include "library/pagecontrol/painters/tab_colors.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {
namespace {

struct OutlineColors {
    TColor Outer;
    TColor InnerLight;
    TColor InnerDark;
};

OutlineColors OutlineColorsOf(const TqvTab& tab, TColor color) {
    const NotebookColors& scheme = OneNoteColors();
    if (tab.IsHot())
        return {scheme.HotOutline, scheme.HotOutline, scheme.HotOutline};
    if (tab.IsMain()) {
        const TColor light = BlendColorsPercent(clWhite, color, 60);
        return {scheme.Border, light, BlendColorsPercent(light, color, 70)};
    }
    return {scheme.Outline, BlendColorsPercent(BlendColorsPercent(clWhite, scheme.InnerLine, 50), color, 50),
            BlendColorsPercent(scheme.InnerLine, color, 50)};
}

// A polygon's region lacks its right and lower edges, so each side needs corners of its own to meet the same outline.
QRegion RegionWithOutline(const TRect& tab, TqvTabPosition side) {
    const TRect rect = tab.Inflated(1, 1);
    const auto [w, h] = GetOrientedSize(rect, side);
    const int corner = side == TqvTabPosition::Left ? 4 : 3;
    TPoints points = side == TqvTabPosition::Right ? TPoints{{-1, h - 1}, {-1, h - 3}, {2, h - 3}, {h - 2, 2}}
                                                   : TPoints{{0, h - 2}, {1, h - 2}, {h - 3, 3}};
    points.insert(points.end(), {{h + 2, 0}, {w - 1 - corner, 0}, {w - 1, corner}, {w - 1, h - 1}});
    return PolygonRegion(TransformPoints(rect, std::move(points), side));
}

QRegion RegionInsideOutline(const TRect& tab, TqvTabPosition side) {
    struct Corners {
        TRect Insets;
        TPoint SlopeEnd;  // these two count from where a diagonal from the foot would meet the top
        TPoint ShoulderEnd;
    };
    // clang-format off
    constexpr Corners Table[4] = {
        {{0, 1,  0, -1}, {-2, 3}, {2, 1}},  // on top
        {{1, 0,  0,  0}, {-3, 4}, {2, 1}},  // at the bottom
        {{1, 1, -1,  0}, {-2, 3}, {2, 1}},  // on the left
        {{0, 1,  0,  0}, {-1, 3}, {3, 1}},  // on the right
    };
    // clang-format on
    const Corners& corners = ForSide(Table, side);
    const TRect rect = RectInsideMargins(tab, corners.Insets);
    const auto [w, h] = GetOrientedSize(rect, side);
    const TPoint top{h, 0};
    return PolygonRegion(TransformPoints(
        rect, {{2, h - 1}, top + corners.SlopeEnd, top + corners.ShoulderEnd, {w - 2, 1}, {w - 2, h - 1}}, side));
}

}  // namespace

int TqvPCOneNotePainter::SlantWidth() const { return Control().Layout().TabHeight + 2; }

TabMargins TqvPCOneNotePainter::GetUprightMargins() const {
    const MarginPair ends{SlantWidth(), 4};
    return {.Image = {3, 1}, .Text = {4, 1}, .Content = ends, .MinContent = ends, .ImageTextGap = 3};
}

TRect TqvPCOneNotePainter::GetTabsAreaMargins() const { return TurnInsets({4, 0, 4, 0}, TabPosition()); }

NavigatorMetrics TqvPCOneNotePainter::GetNavigatorMetrics() const {
    NavigatorMetrics metrics = TqvPCSlantedPainter::GetNavigatorMetrics();
    metrics.OffsetAcross = Control().EmbeddedLook() ? 2 : 0;
    return metrics;
}

TColor TqvPCOneNotePainter::GetBorderColor() const { return OneNoteColors().Border; }

QRegion TqvPCOneNotePainter::GetTabFigureRegion(const TqvTab& tab, FigurePart part) const {
    const auto region = part == FigurePart::WithOutline ? RegionWithOutline : RegionInsideOutline;
    return region(tab.GetAdjustedRect(), tab.GetEffectiveSide());
}

TColor TqvPCOneNotePainter::GetColorAt(TPoint at) const {
    const int index = Control().VisibleIndexOfTabAt(at.X, at.Y);
    return index < 0 ? Control().Color() : GetTabColor(Control().VisibleTab(index));
}

void TqvPCOneNotePainter::DrawTabOutline(TCanvas& canvas, const TqvTab& tab) const {
    const TRect rect = tab.GetAdjustedRect();
    const TqvTabPosition side = tab.GetEffectiveSide();
    const auto [w, h] = GetOrientedSize(rect, side);
    const OutlineColors colors = OutlineColorsOf(tab, GetTabColor(tab));
    const auto draw = [&](TPoints points, TColor color) {
        DrawTransformedPolyline(canvas, rect, std::move(points), side, color);
    };
    const auto soften = [&](TPoint point, int percent) {
        const TColor behind = GetColorAt(TransformPoint(rect, point - TPoint{1, 0}, side));
        draw({point}, BlendColorsPercent(colors.Outer, behind, percent));
    };
    soften({0, h - 1}, 25);
    draw({{1, h - 1}, {h - 3, 3}, {h + 2, 0}, {w - 3, 0}, {w - 1, 2}, {w - 1, h - 1}}, colors.Outer);
    soften({h + 2, 0}, 60);
    draw({{2, h - 1}, {h - 3, 4}, {h + 2, 1}, {w - 4, 1}}, colors.InnerLight);
    draw({{w - 3, 1}, {w - 2, 2}, {w - 2, h - 1}}, colors.InnerDark);
}

void TqvPCOneNotePainter::DrawMainTabJoint(TCanvas& canvas, const TqvTab& tab) const {
    const TRect rect = tab.GetAdjustedRect();
    const TqvTabPosition side = tab.GetEffectiveSide();
    const auto [w, h] = GetOrientedSize(rect, side);
    const TColor color = GetTabColor(tab);
    DrawTransformedPolyline(canvas, rect, {{0, h}}, side, BlendColorsPercent(GetBorderColor(), color, 50));
    DrawTransformedPolyline(canvas, rect, {{1, h}, {w - 1, h}}, side, color);
}

}  // namespace kwv
