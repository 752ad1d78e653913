// Insets and shapes of tabs are written for tabs on top: x runs along the row, y from the tab's outer edge towards the
// page. These functions turn them to the side on which a tab lies.
#pragma once

#include "library/base/geometry.h"
#include "library/pagecontrol/tab_types.h"
#include "platform/drawing/canvas.h"

namespace kwv {

constexpr bool IsLeftOrRight(TqvTabPosition side) { return TabOrientation{side}.AreRowsVertical(); }
constexpr bool IsBottomOrRight(TqvTabPosition side) { return TabOrientation{side}.IsOnFarSide(); }

// Picks from a table whose rows stand in the order top, bottom, left, right.
template <class Row>
constexpr const Row& ForSide(const Row (&table)[4], TqvTabPosition side) {
    return table[std::size_t(side)];
}

constexpr TRect TurnInsets(const TRect& insets, TqvTabPosition side) {
    const auto [left, top, right, bottom] = insets;
    return ForSide<TRect>({{left, top, right, bottom},
                           {right, bottom, left, top},
                           {top, right, bottom, left},
                           {bottom, left, top, right}},
                          side);
}

// What TurnInsets makes these insets of.
constexpr TRect TurnInsetsBack(const TRect& insets, TqvTabPosition side) {
    using enum TqvTabPosition;
    return TurnInsets(insets, ForSide<TqvTabPosition>({Top, Bottom, Right, Left}, side));
}

// Negative insets let the rectangle grow.
inline TRect Deflated(const TRect& rect, const TRect& insets, TqvTabPosition side) {
    return RectInsideMargins(rect, TurnInsets(insets, side));
}

// The edge of a tab that faces the page, and the opposite one.
constexpr Sides PageEdge(TqvTabPosition side) {
    return ForSide<Sides>({Sides::Bottom, Sides::Top, Sides::Right, Sides::Left}, side);
}
constexpr Sides OuterEdge(TqvTabPosition side) {
    return ForSide<Sides>({Sides::Top, Sides::Bottom, Sides::Left, Sides::Right}, side);
}

// A strip along the inside of one edge.
constexpr TRect EdgeStrip(const TRect& rect, Sides edge, int width) {
    return {edge == Sides::Right ? rect.Right - width : rect.Left,
            edge == Sides::Bottom ? rect.Bottom - width : rect.Top,
            edge == Sides::Left ? rect.Left + width : rect.Right, edge == Sides::Top ? rect.Top + width : rect.Bottom};
}

// The strip that touches a tab on its page side.
inline TRect StripTowardsPage(const TRect& rect, TqvTabPosition side, int width) {
    return EdgeStrip(Deflated(rect, {0, 0, 0, -width}, side), PageEdge(side), width);
}

// Width along the row, Height across it.
inline TSize GetOrientedSize(const TRect& rect, TqvTabPosition side) {
    return IsLeftOrRight(side) ? TSize{rect.Height(), rect.Width()} : TSize{rect.Width(), rect.Height()};
}

// Where a pixel of a shape comes to lie in the tab's rectangle. On the left and right, shapes begin at the bottom.
constexpr TPoint TransformPoint(const TRect& rect, TPoint point, TqvTabPosition side) {
    return ForSide<TPoint>({{rect.Left + point.X, rect.Top + point.Y},
                            {rect.Left + point.X, rect.Bottom - 1 - point.Y},
                            {rect.Left + point.Y, rect.Bottom - 1 - point.X},
                            {rect.Right - 1 - point.Y, rect.Bottom - 1 - point.X}},
                           side);
}

// Where the page is for someone who reads the caption: Top above the letters, Left before the first one.
constexpr Sides PageSeenFromCaption(TqvTabPosition side, Rotation direction) {
    using enum Sides;
    // clang-format off
    constexpr Sides Table[4][3] = {
        // upright  upwards  downwards
        {Bottom,    Left,    Right},   // tab on top
        {Top,       Right,   Left},    // at the bottom
        {Right,     Bottom,  Top},     // on the left
        {Left,      Top,     Bottom},  // on the right
    };
    // clang-format on
    return Table[std::size_t(side)][std::size_t(direction)];
}

}  // namespace kwv
