// Track bars.
#include "library/foundation/look/painter.h"

namespace kwv {

namespace {

// Whether a thumb covers a pixel. Its pointed end gets narrower by a pixel on both sides in each row.
bool Covers(const TrackBarThumb& thumb, int x, int y) {
    if (!thumb.Rect.Contains({x, y}))
        return false;
    const bool is_upright = thumb.Orientation == Qt::Horizontal;
    const int breadth = is_upright ? thumb.Rect.Width() : thumb.Rect.Height();
    const int length = is_upright ? thumb.Rect.Height() : thumb.Rect.Width();
    const int across = is_upright ? x - thumb.Rect.Left : y - thumb.Rect.Top;
    const int from_start = is_upright ? y - thumb.Rect.Top : x - thumb.Rect.Left;
    const int from_point = thumb.Kind == TrackBarThumbKind::PointsUpOrLeft ? from_start : length - 1 - from_start;
    const int indent = std::max(0, (breadth - 1) / 2 - from_point);
    return across >= indent && across < breadth - indent;
}

}  // namespace

TRect TqvCustomLookAndFeelPainter::TrackBarThumbBounds(const TrackBarThumb& thumb) const {
    const TRect& rect = thumb.Rect;
    return {rect.Left, rect.Top, rect.Right - 1, rect.Bottom - 1};
}

void TqvCustomLookAndFeelPainter::DrawTrackBarTrack(TCanvas& canvas, const TRect& rect, Qt::Orientation,
                                                    TColor color) const {
    canvas.FillRect(rect, color);
    DrawTrackBarTrackFrame(canvas, rect);
}

void TqvCustomLookAndFeelPainter::DrawTrackBarThumb(TCanvas& canvas, const TrackBarThumb& thumb) const {
    if (thumb.Kind == TrackBarThumbKind::Rectangular) {
        canvas.FillRect(thumb.Rect, thumb.Color);
        return DrawTrackBarThumbFrame(canvas, thumb.Rect);
    }
    const ThumbEdges edges = EdgesOfThumb();
    const auto color_at = [&](int x, int y) {
        if (edges.Darkest != clNone && !(Covers(thumb, x + 1, y) && Covers(thumb, x, y + 1)))
            return edges.Darkest;
        if (edges.Light != clNone && !(Covers(thumb, x - 1, y) && Covers(thumb, x, y - 1)))
            return edges.Light;
        if (edges.Dark != clNone && !(Covers(thumb, x + 2, y) && Covers(thumb, x, y + 2)))
            return edges.Dark;
        return thumb.Color;
    };
    for (int y = thumb.Rect.Top; y < thumb.Rect.Bottom; ++y)
        for (int x = thumb.Rect.Left; x < thumb.Rect.Right; ++x)
            if (Covers(thumb, x, y))
                canvas.SetPixel(x, y, color_at(x, y));
}

}  // namespace kwv
