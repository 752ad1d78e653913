// Lines with the pen, without their end point, and the paths that are made of them.
#include "platform/drawing/canvas_state.h"

namespace kwv {

namespace {

// The truth table of each mode, by the bits of pen and picture.
constexpr std::uint8_t ModeTables[] = {
    0x00,  // Black
    0xFF,  // White
    0xAA,  // Nop
    0x55,  // Not
    0xF0,  // Copy
    0x0F,  // NotCopy
    0xF5,  // MergePenNot
    0x50,  // MaskPenNot
    0xAF,  // MergeNotPen
    0x0A,  // MaskNotPen
    0xFA,  // Merge
    0x05,  // NotMerge
    0xA0,  // Mask
    0x5F,  // NotMask
    0x5A,  // Xor
    0xA5,  // NotXor
};

// from + way * step / steps. Halves go to the smaller number, so that a line covers the same pixels from either end.
int Along(int from, int way, int step, int steps) {
    const std::int64_t twice = 2 * std::int64_t(way) * step + steps - 1;
    const std::int64_t floor = twice >= 0 ? twice / (2 * steps) : -((2 * steps - 1 - twice) / (2 * steps));
    return from + int(floor);
}

// The pixels of a thin line, as rectangles.
template <class Visit>
void ForEachRun(QPoint from, QPoint to, Visit visit) {
    const QPoint way = to - from;
    const int steps = std::max(std::abs(way.x()), std::abs(way.y()));
    if (way.x() == 0 || way.y() == 0) {
        const int x = way.x() < 0 ? to.x() + 1 : from.x(), y = way.y() < 0 ? to.y() + 1 : from.y();
        if (steps > 0)
            visit(QRect(x, y, std::max(1, std::abs(way.x())), std::max(1, std::abs(way.y()))));
        return;
    }
    for (int step = 0; step < steps; ++step)
        visit(QRect(Along(from.x(), way.x(), step, steps), Along(from.y(), way.y(), step, steps), 1, 1));
}

QRegion LineRegion(QPoint from, QPoint to) {
    QRegion region;
    ForEachRun(from, to, [&](const QRect& run) { region += run; });
    return region;
}

}  // namespace

RasterOp PenRop(PenMode mode) { return RasterOp(ModeTables[int(mode)]) << 16; }

std::optional<Ink> PenInk(const TCanvas& canvas) {
    if (canvas.Pen.Style == PenStyle::Clear)
        return {};
    return Ink{ToPixel(canvas.Pen.Color), {}};
}

QRegion Thickened(const QRegion& line, int width) {
    if (width <= 1)
        return line;
    const int before = width / 2, behind = width - 1 - before;
    QRegion thick;
    for (const QRect& piece : line)
        thick += piece.adjusted(-before, -before, behind, behind);
    return thick;
}

void TCanvas::MoveTo(int x, int y) { state_->Now.PenAt = {x, y}; }

void TCanvas::LineTo(int x, int y) {
    const TPoint from = state_->Now.PenAt;
    Line(from.X, from.Y, x, y);
    MoveTo(x, y);
}

void TCanvas::Line(int x1, int y1, int x2, int y2) {
    const QPoint from = ToDevice({x1, y1}).ToQt(), to = ToDevice({x2, y2}).ToQt();
    if (state_->Gathered.IsOpen)
        return state_->Gathered.AddLine(from, to);
    const auto ink = PenInk(*this);
    if (!ink)
        return;
    const RasterOp rop = PenRop(Pen.Mode);
    if (Pen.Width > 1)
        return state_->Fill(Thickened(LineRegion(from, to), Pen.Width), *ink, rop);
    ForEachRun(from, to, [&](const QRect& run) { state_->Fill(run, *ink, rop); });
}

void TCanvas::Polyline(std::span<const TPoint> points) {
    for (std::size_t i = 1; i < points.size(); ++i)
        Line(points[i - 1].X, points[i - 1].Y, points[i].X, points[i].Y);
}

void TCanvas::Lines(std::span<const std::pair<TPoint, TPoint>> lines) {
    for (const auto& [from, to] : lines)
        Line(from.X, from.Y, to.X, to.Y);
}

void TCanvas::Polygon(std::span<const TPoint> points) {
    const QPolygon corners = state_->ToDevice(points);
    QRegion outline;
    for (qsizetype i = 0; i < corners.size(); ++i)
        outline += LineRegion(corners[i], corners[(i + 1) % corners.size()]);
    state_->DrawShape(*this, QRegion(corners, Qt::WindingFill), outline);
}

void TCanvas::BeginPath() { state_->Gathered = {true, {}, {}}; }

void TCanvas::EndPath() {
    state_->Gathered.EndFigure();
    state_->Gathered.IsOpen = false;
}

QRegion TCanvas::PathToRegion() { return std::exchange(state_->Gathered.Inside, {}); }

void TCanvas::State::Path::AddLine(QPoint from, QPoint to) {
    if (Figure.isEmpty() || Figure.last() != from) {
        EndFigure();
        Figure.push_back(from);
    }
    Figure.push_back(to);
}

void TCanvas::State::Path::EndFigure() {
    Inside += QRegion(Figure, Qt::WindingFill);
    Figure.clear();
}

}  // namespace kwv
