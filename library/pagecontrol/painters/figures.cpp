#include "library/pagecontrol/painters/figures.h"

#include "library/pagecontrol/painters/tab_sides.h"

#include <QPolygon>

namespace kwv {
namespace {

using enum TLinePosition;

// How an end of an edge moves. That depends on whether the figure has the edge that would meet it there.
struct Nudge {
    TLinePosition Neighbour;
    TPoint With;
    TPoint Without;
};
struct EdgeRule {
    FigurePart Part;
    Nudge Start;
    Nudge End;
    TPoint Direction;  // in which the edge runs
};

constexpr FigurePart Inside = FigurePart::InsideOutline;
constexpr FigurePart Whole = FigurePart::WithOutline;

// clang-format off
// In the order of TLinePosition.
constexpr EdgeRule EdgeRules[] = {
    {Inside, {LB, { 1, 1}, {1,  0}}, {LT, {1, -1}, {1, 0}}, { 0, -1}},
    {Inside, {L,  { 0, 1}, {1,  0}}, {T,  {1,  0}, {0, 1}}, { 1, -1}},
    {Inside, {LT, {-1, 1}, {0,  1}}, {RT, {1,  1}, {0, 1}}, { 1,  0}},
    {Whole,  {T,  { 1, 0}, {0, -1}}, {R,  {0, -1}, {1, 0}}, { 1,  1}},
    {Whole,  {RT, { 1, 1}, {1,  0}}, {RB, {1, -1}, {1, 0}}, { 0,  1}},
    {Whole,  {R,  { 0, 1}, {1,  0}}, {B,  {1,  0}, {0, 1}}, {-1,  1}},
    {Whole,  {RB, {-1, 1}, {0,  1}}, {LB, {1,  1}, {0, 1}}, {-1,  0}},
    {Inside, {B,  { 1, 0}, {0, -1}}, {L,  {0, -1}, {1, 0}}, {-1, -1}},
};

// What becomes of each edge of a tab on top.
constexpr TLinePosition TurnedEdges[4][8] = {
    {L, LT, T, RT, R, RB, B, LB},  // on top
    {L, LB, B, RB, R, RT, T, LT},  // at the bottom
    {B, LB, L, LT, T, RT, R, RB},  // on the left
    {B, RB, R, RT, T, LT, L, LB},  // on the right
};
// clang-format on

const EdgeRule& RuleFor(TLinePosition edge) { return EdgeRules[std::size_t(edge)]; }

}  // namespace

void DrawPolyline(TCanvas& canvas, std::span<const TPoint> points, TColor color) {
    canvas.Pen = {.Color = color};
    canvas.Polyline(points);
    if (!points.empty())
        canvas.SetPixel(points.back().X, points.back().Y, color);
}

TPoints TransformPoints(const TRect& rect, TPoints points, TqvTabPosition side) {
    for (TPoint& point : points)
        point = TransformPoint(rect, point, side);
    return points;
}

void DrawTransformedPolyline(TCanvas& canvas, const TRect& rect, TPoints points, TqvTabPosition side, TColor color) {
    DrawPolyline(canvas, TransformPoints(rect, std::move(points), side), color);
}

void DrawStroke(TCanvas& canvas, const TRect& rect, const Stroke& stroke) {
    TPoints points = stroke.Points;
    for (TPoint& point : points)
        point = point + TPoint{point.X < 0 ? rect.Right : rect.Left, point.Y < 0 ? rect.Bottom : rect.Top};
    DrawPolyline(canvas, points, stroke.Color);
}

TRect DrawBorderLines(TCanvas& canvas, TRect rect, std::initializer_list<BorderLine> lines) {
    for (const auto& [edge, color] : lines) {
        canvas.FillRect(EdgeStrip(rect, edge, 1), color);
        rect = RectInsideMargins(
            rect, {edge == Sides::Left, edge == Sides::Top, edge == Sides::Right, edge == Sides::Bottom});
    }
    return rect;
}

QRegion CreateFigureRegion(Figure figure, FigurePart part) {
    const auto move = [&](TPoint& point, const Nudge& nudge) {
        const bool has_neighbour = std::ranges::find(figure.Edges, nudge.Neighbour) != figure.Edges.end();
        point = point + (has_neighbour ? nudge.With : nudge.Without);
    };
    for (std::size_t i = 0; i < figure.Edges.size(); ++i) {
        const EdgeRule& rule = RuleFor(figure.Edges[i]);
        if (rule.Part != part)
            continue;
        move(figure.Points[i], rule.Start);
        move(figure.Points[i + 1], rule.End);
    }
    return PolygonRegion(figure.Points);
}

QRegion CreateTransformedFigureRegion(const TRect& rect, Figure figure, TqvTabPosition side, FigurePart part) {
    figure.Points = TransformPoints(rect, std::move(figure.Points), side);
    for (TLinePosition& edge : figure.Edges)
        edge = ForSide(TurnedEdges, side)[std::size_t(edge)];
    if (IsBottomOrRight(side)) {  // it was mirrored, and is to run clockwise again
        std::ranges::reverse(figure.Points);
        std::ranges::reverse(figure.Edges);
    }
    // The ends reach beyond the open side, so that its last row of pixels lies inside.
    figure.Points.back() = figure.Points.back() + RuleFor(figure.Edges.back()).Direction;
    if (side == TqvTabPosition::Left && figure.Edges.front() == LB)
        figure.Points.front() = figure.Points.front() + TPoint{1, 1};
    return CreateFigureRegion(std::move(figure), part);
}

QRegion PolygonRegion(const TPoints& points) {
    QPolygon polygon;
    for (const TPoint point : points)
        polygon.push_back(point.ToQt());
    return {polygon, Qt::WindingFill};
}

}  // namespace kwv
