// Closed shapes: the outline with the pen, the inside with the brush.
#include "platform/drawing/canvas_state.h"

namespace kwv {

namespace {

// How far a row of an ellipse begins from its left edge. A pixel belongs to the ellipse when its middle does, which
// makes all four quarters equal, in small circles too.
int EllipseInset(int row, int width, int height) {
    const double across = width / 2.0, down = height / 2.0;
    const double from_middle = (down - row - 0.5) / down;
    const double half = across * std::sqrt(std::max(0.0, 1 - from_middle * from_middle));
    return std::clamp(int(std::ceil(across - half - 0.5)), 0, (width - 1) / 2);
}

// In the rows of an area.
QRegion Rounded(const QRect& rect, int width, int height, const QRect& area) {
    if (rect.isEmpty())
        return {};
    width = std::clamp(width, 1, rect.width());
    height = std::clamp(height, 1, rect.height());
    QRegion rounded;
    for (int y = area.top(); y <= area.bottom(); ++y) {
        const int row = std::min(y - rect.top(), rect.bottom() - y);
        const int inset = row < height / 2 ? EllipseInset(row, width, height) : 0;
        rounded += QRect(rect.left() + inset, y, rect.width() - 2 * inset, 1);
    }
    return rounded;
}

// The pixels that have a neighbour outside.
QRegion Outline(const QRegion& region) {
    return region -
           (region.translated(1, 0) & region.translated(-1, 0) & region.translated(0, 1) & region.translated(0, -1));
}

}  // namespace

void TCanvas::Rectangle(const TRect& rect) {
    const QRegion region(state_->WithinReach(state_->ToDevice(rect), Pen.Width));
    state_->DrawShape(*this, region, Outline(region));
}

void TCanvas::RoundRect(const TRect& rect, int width, int height) {
    const QRect whole = state_->ToDevice(rect);
    const QRegion region = Rounded(whole, width, height, state_->WithinReach(whole, Pen.Width));
    state_->DrawShape(*this, region, Outline(region));
}

void TCanvas::Ellipse(const TRect& rect) { RoundRect(rect, rect.Width(), rect.Height()); }

QRect TCanvas::State::WithinReach(const QRect& shape, int pen_width) {
    // One pixel more, since what is cut off there looks like an edge.
    const int margin = std::max(pen_width, 1) + 1;
    const QRect seen = Gathered.IsOpen ? Path::Reach : Visible().boundingRect();
    // Qt would turn an inverted shape the right way round.
    return seen.isEmpty() || shape.isEmpty() ? QRect() : shape & seen.adjusted(-margin, -margin, margin, margin);
}

void TCanvas::State::DrawShape(const TCanvas& canvas, const QRegion& inside, const QRegion& outline) {
    if (Gathered.IsOpen) {
        Gathered.Inside += inside;
        return;
    }
    const auto pen = PenInk(canvas);
    const int width = canvas.Pen.Width;
    const QRegion drawn = !pen ? QRegion() : width > 1 ? Thickened({outline.begin(), outline.end()}, width) : outline;
    const RasterOp rop = PenRop(canvas.Pen.Mode);
    if (const auto brush = BrushInk(canvas))
        Fill(inside - drawn, *brush, rop);
    if (pen)
        Fill(drawn, *pen, rop);
}

}  // namespace kwv
