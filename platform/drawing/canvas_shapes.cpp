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

QRegion Rounded(const QRect& rect, int width, int height) {
    if (rect.isEmpty())
        return {};
    width = std::clamp(width, 1, rect.width());
    height = std::clamp(height, 1, rect.height());
    QRegion rounded;
    for (int y = 0; y < rect.height(); ++y) {
        const int row = std::min(y, rect.height() - 1 - y);
        const int inset = row < height / 2 ? EllipseInset(row, width, height) : 0;
        rounded += QRect(rect.left() + inset, rect.top() + y, rect.width() - 2 * inset, 1);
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
    const QRegion region(state_->ToDevice(rect));
    state_->DrawShape(*this, region, Outline(region));
}

void TCanvas::RoundRect(const TRect& rect, int width, int height) {
    const QRegion region = Rounded(state_->ToDevice(rect), width, height);
    state_->DrawShape(*this, region, Outline(region));
}

void TCanvas::Ellipse(const TRect& rect) { RoundRect(rect, rect.Width(), rect.Height()); }

void TCanvas::State::DrawShape(const TCanvas& canvas, const QRegion& inside, const QRegion& outline) {
    if (Gathered.IsOpen) {
        Gathered.Inside += inside;
        return;
    }
    const auto pen = PenInk(canvas);
    const QRegion drawn = pen ? Thickened(outline, canvas.Pen.Width) : QRegion();
    const RasterOp rop = PenRop(canvas.Pen.Mode);
    if (const auto brush = BrushInk(canvas))
        Fill(inside - drawn, *brush, rop);
    if (pen)
        Fill(drawn, *pen, rop);
}

}  // namespace kwv
