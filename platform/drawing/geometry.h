// Points and rectangles in whole pixels. Right and bottom lie outside the rectangle, as everywhere in this system;
// QRect, whose right() lies inside, is used only in the last call to Qt.
#pragma once

#include <QRect>
#include <algorithm>

namespace kwv {

struct TPoint {
    int X = 0;
    int Y = 0;

    bool operator==(const TPoint&) const = default;
    TPoint operator+(TPoint other) const { return {X + other.X, Y + other.Y}; }
    TPoint operator-(TPoint other) const { return {X - other.X, Y - other.Y}; }
    TPoint operator-() const { return {-X, -Y}; }
    QPoint ToQt() const { return {X, Y}; }
};

struct TSize {
    int Width = 0;
    int Height = 0;

    bool operator==(const TSize&) const = default;
};

struct TRect {
    int Left = 0;
    int Top = 0;
    int Right = 0;
    int Bottom = 0;

    static TRect FromQt(const QRect& rect) {
        return {rect.left(), rect.top(), rect.left() + rect.width(), rect.top() + rect.height()};
    }
    QRect ToQt() const { return {Left, Top, Right - Left, Bottom - Top}; }

    bool operator==(const TRect&) const = default;
    int Width() const { return Right - Left; }
    int Height() const { return Bottom - Top; }
    bool IsEmpty() const { return Right <= Left || Bottom <= Top; }
    bool Contains(TPoint at) const { return at.X >= Left && at.X < Right && at.Y >= Top && at.Y < Bottom; }
    TPoint TopLeft() const { return {Left, Top}; }

    TRect Inflated(int dx, int dy) const { return {Left - dx, Top - dy, Right + dx, Bottom + dy}; }
    TRect MovedBy(int dx, int dy) const { return {Left + dx, Top + dy, Right + dx, Bottom + dy}; }
    TRect MovedBy(TPoint way) const { return MovedBy(way.X, way.Y); }
    TRect Intersected(const TRect& other) const {
        const TRect common{std::max(Left, other.Left), std::max(Top, other.Top), std::min(Right, other.Right),
                           std::min(Bottom, other.Bottom)};
        return common.IsEmpty() ? TRect{} : common;
    }
};

inline TRect RectFromBounds(int left, int top, int width, int height) {
    return {left, top, left + width, top + height};
}
inline TRect RectFromBounds(TPoint corner, TSize size) {
    return RectFromBounds(corner.X, corner.Y, size.Width, size.Height);
}

}  // namespace kwv
