// Rectangles and numbers beyond what platform/drawing/geometry.h has.
#pragma once

#include "platform/drawing/geometry.h"

#include <cstdint>

namespace kwv {

inline TRect InflateRectEdges(const TRect& r, int left, int top, int right, int bottom) {
    return {r.Left - left, r.Top - top, r.Right + right, r.Bottom + bottom};
}
inline TRect RectInsideMargins(const TRect& r, const TRect& margins) {
    return InflateRectEdges(r, -margins.Left, -margins.Top, -margins.Right, -margins.Bottom);
}
inline TRect RectTransposed(const TRect& r) { return {r.Top, r.Left, r.Bottom, r.Right}; }

// The middle between two numbers. A half goes down, also below zero: what is scrolled out of view keeps its pixels.
constexpr int RangeMidpoint(int a, int b) { return int((std::int64_t(a) + b) >> 1); }

inline TPoint RectCenterPoint(const TRect& r) {
    return {RangeMidpoint(r.Left, r.Right), RangeMidpoint(r.Top, r.Bottom)};
}
inline TRect CenterRectInRect(const TRect& r, TSize size) {
    return RectFromBounds(RangeMidpoint(r.Left, r.Right - size.Width), RangeMidpoint(r.Top, r.Bottom - size.Height),
                          size.Width, size.Height);
}

// The largest rectangle of these proportions in the upper left corner. Empty if either has no area.
TRect RectFitAspect(const TRect& r, TSize proportions);

constexpr int DivRoundUp(int a, int b) { return a / b + (a % b != 0 ? 1 : 0); }
constexpr int FloatSign(double value) { return value >= 0 ? 1 : -1; }

}  // namespace kwv
