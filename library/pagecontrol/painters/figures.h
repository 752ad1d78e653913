// Lines and polygons that the styles of tabs have in common.
#pragma once

#include "library/pagecontrol/tab_types.h"
#include "platform/drawing/canvas.h"

#include <initializer_list>
#include <vector>

namespace kwv {

// Unlike the canvas's own, these lines include their last point.
void DrawPolyline(TCanvas& canvas, std::span<const TPoint> points, TColor color);

using TPoints = std::vector<TPoint>;
// Turns a shape that is written for a tab on top into the rectangle of a tab on that side.
TPoints TransformPoints(const TRect& rect, TPoints points, TqvTabPosition side);
void DrawTransformedPolyline(TCanvas& canvas, const TRect& rect, TPoints points, TqvTabPosition side, TColor color);

// A line that holds on to the corners of a rectangle of any size. Negative coordinates count from the right or bottom
// edge: {-1, -1} is the last pixel.
struct Stroke {
    TColor Color;
    std::initializer_list<TPoint> Points;
};
void DrawStroke(TCanvas& canvas, const TRect& rect, const Stroke& stroke);

struct BorderLine {
    Sides Edge;
    TColor Color;
};
// Draws each line along the inside of what the ones before have left, and answers what is left in the end.
TRect DrawBorderLines(TCanvas& canvas, TRect rect, std::initializer_list<BorderLine> lines);

// Where an edge lies in a figure: left, top, right, bottom, or on a diagonal between two of them. Clockwise.
enum class TLinePosition : std::uint8_t { L, LT, T, RT, R, RB, B, LB };

// An outline that is open on one side. Edge i runs from point i to point i + 1.
struct Figure {
    TPoints Points;
    std::vector<TLinePosition> Edges;

    void LineTo(TPoint point, TLinePosition edge) {
        Points.push_back(point);
        Edges.push_back(edge);
    }
};

enum class FigurePart : std::uint8_t { WithOutline, InsideOutline };

// The region of a figure whose points run clockwise. A polygon's region holds the pixels of its left and upper edges
// but not those of its right and lower ones; so one group of edges is moved by a pixel first.
QRegion CreateFigureRegion(Figure figure, FigurePart part);
// The same for a figure that is written for a tab on top, in the rectangle of a tab on that side.
QRegion CreateTransformedFigureRegion(const TRect& rect, Figure figure, TqvTabPosition side, FigurePart part);
QRegion PolygonRegion(const TPoints& points);

}  // namespace kwv
