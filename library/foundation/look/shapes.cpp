#include "library/foundation/look/shapes.h"

#include "library/base/geometry.h"

namespace kwv {

void FillArrow(TCanvas& canvas, TPoint corner, int depth, ArrowDirection direction, TColor color) {
    const bool is_upright = direction == ArrowDirection::Up || direction == ArrowDirection::Down;
    const bool begins_with_tip = direction == ArrowDirection::Up || direction == ArrowDirection::Left;
    for (int row = 0; row < depth; ++row) {
        const int indent = begins_with_tip ? depth - 1 - row : row;
        const int length = 2 * (depth - indent) - 1;
        canvas.FillRect(is_upright ? RectFromBounds(corner.X + indent, corner.Y + row, length, 1)
                                   : RectFromBounds(corner.X + row, corner.Y + indent, 1, length),
                        color);
    }
}

void DrawArrow(TCanvas& canvas, const TRect& rect, ArrowDirection direction, TColor color, bool proportional) {
    const bool is_upright = direction == ArrowDirection::Up || direction == ArrowDirection::Down;
    const int across = is_upright ? rect.Width() : rect.Height();
    const int extent = proportional ? std::min(rect.Width(), rect.Height()) : across;
    if (extent <= 0)
        return;
    const int depth = (extent - 1) / 4 + 1;
    const int base = 2 * depth - 1;
    const TRect arrow = CenterRectInRect(rect, is_upright ? TSize{base, depth} : TSize{depth, base});
    FillArrow(canvas, arrow.TopLeft(), depth, direction, color);
}

void DrawExpanderCross(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) {
    const TPoint center{rect.Left + rect.Width() / 2, rect.Top + rect.Height() / 2};  // also left of the origin
    const int half = (rect.Width() - 4) / 2;
    canvas.FillRect({center.X - half, center.Y, center.X + half + 1, center.Y + 1}, color);
    if (!expanded)
        canvas.FillRect({center.X, center.Y - half, center.X + 1, center.Y + half + 1}, color);
}

void DrawGroupExpanderMark(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) {
    constexpr int Arm = 3, Thickness = 2, Distance = 3;
    const TRect mark = CenterRectInRect(rect, {2 * Arm - 1, Arm + Thickness - 1 + Distance});
    for (int chevron = 0; chevron < 2; ++chevron)
        for (int x = 0; x < mark.Width(); ++x) {
            const int from_middle = std::abs(x - (Arm - 1));
            const int y = mark.Top + chevron * Distance + (expanded ? from_middle : Arm - 1 - from_middle);
            canvas.FillRect(RectFromBounds(mark.Left + x, y, 1, Thickness), color);
        }
}

void DrawCloseCross(TCanvas& canvas, const TRect& rect, int size, TColor color) {
    constexpr int Thickness = 2;
    const TRect square = CenterRectInRect(rect, {size, size});
    for (int i = 0; i < size; ++i) {
        canvas.FillRect(RectFromBounds(square.Left + i, square.Top + i, Thickness, 1), color);
        canvas.FillRect(RectFromBounds(square.Right - 1 - i, square.Top + i, Thickness, 1), color);
    }
}

void DrawSortMarkOutline(TCanvas& canvas, const TRect& rect, TSize size, bool ascending, TColor light, TColor dark) {
    const TRect mark = CenterRectInRect(rect, size);
    const int last = mark.Height() - 1;
    const int base = ascending ? mark.Bottom - 1 : mark.Top;
    canvas.FillRect({mark.Left, base, mark.Right, base + 1}, ascending ? dark : light);
    for (int row = 0; row <= last; ++row) {
        const int y = ascending ? mark.Top + row : mark.Bottom - 1 - row;  // from the tip to the base
        const int half = (mark.Width() - 1) / 2 * row / std::max(1, last);
        canvas.SetPixel(mark.Left + (mark.Width() - 1) / 2 - half, y, light);
        canvas.SetPixel(mark.Left + mark.Width() / 2 + half, y, dark);
    }
}

TRect CenterBandInRect(const TRect& rect, int width, Qt::Orientation orientation) {
    if (orientation == Qt::Horizontal) {
        const int top = RangeMidpoint(rect.Top, rect.Bottom) - width / 2;
        return {rect.Left, top, rect.Right, top + width};
    }
    const int left = RangeMidpoint(rect.Left, rect.Right) - width / 2;
    return {left, rect.Top, left + width, rect.Bottom};
}

}  // namespace kwv
