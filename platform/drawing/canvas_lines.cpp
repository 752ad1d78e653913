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
int Along(int from, int way, int step, std::int64_t steps) {
    const std::int64_t twice = 2 * std::int64_t(way) * step + steps - 1;
    const std::int64_t floor = twice >= 0 ? twice / (2 * steps) : -((2 * steps - 1 - twice) / (2 * steps));
    return from + int(floor);
}

QRect Between(QPoint one, QPoint other) {
    return {QPoint(std::min(one.x(), other.x()), std::min(one.y(), other.y())),
            QPoint(std::max(one.x(), other.x()), std::max(one.y(), other.y()))};
}

// The pixels of a thin line, as rectangles. Those outside the area may be left out.
template <class Visit>
void ForEachRun(QPoint from, QPoint to, const QRect& area, Visit visit) {
    const QRect part = area & Between(from, to);
    if (part.isEmpty())
        return;
    const QPoint way = to - from;
    const int steps = std::max(std::abs(way.x()), std::abs(way.y()));
    if (way.x() == 0 || way.y() == 0) {
        const int x = way.x() < 0 ? to.x() + 1 : from.x(), y = way.y() < 0 ? to.y() + 1 : from.y();
        if (steps > 0)
            visit(QRect(x, y, std::max(1, std::abs(way.x())), std::max(1, std::abs(way.y()))) & area);
        return;
    }
    // Each step is one pixel along the longer way.
    const bool is_flat = std::abs(way.x()) == steps;
    const int start = is_flat ? from.x() : from.y();
    const int low = is_flat ? part.left() : part.top(), high = is_flat ? part.right() : part.bottom();
    const bool is_forward = (is_flat ? way.x() : way.y()) > 0;
    const int first = is_forward ? low - start : start - high;
    const int last = std::min(steps - 1, is_forward ? high - start : start - low);
    for (int step = first; step <= last; ++step)
        visit(QRect(Along(from.x(), way.x(), step, steps), Along(from.y(), way.y(), step, steps), 1, 1));
}

// One region of pieces that may overlap. Added one by one, each would be compared with all before it.
QRegion Joined(std::span<const QRect> pieces) {
    struct Run {
        int Y, Left, Right;
        auto operator<=>(const Run&) const = default;
    };
    std::vector<Run> runs;
    for (const QRect& piece : pieces)
        for (int y = piece.top(); y <= piece.bottom(); ++y)
            runs.push_back({y, piece.left(), piece.right()});
    std::ranges::sort(runs);
    std::vector<QRect> rows;
    for (const auto& [y, left, right] : runs) {
        if (!rows.empty() && rows.back().top() == y && left <= rows.back().right() + 1)
            rows.back().setRight(std::max(rows.back().right(), right));
        else
            rows.emplace_back(QPoint(left, y), QPoint(right, y));
    }
    QRegion region;
    region.setRects(rows.data(), int(rows.size()));
    return region;
}

// The inside of a polygon, as far as it lies in an area. What is enclosed twice belongs to it as well.
QRegion InsideOf(const QPolygon& corners, const QRect& area) {
    struct Crossing {
        int Y, X, Turn;
        auto operator<=>(const Crossing&) const = default;
    };
    std::vector<Crossing> crossings;  // of each row with the edges
    for (qsizetype i = 0; i < corners.size(); ++i) {
        const QPoint from = corners[i], to = corners[(i + 1) % corners.size()];
        const int turn = from.y() < to.y() ? 1 : -1;
        const auto [upper, lower] = turn > 0 ? std::pair(from, to) : std::pair(to, from);
        const std::int64_t across = std::int64_t(lower.x()) - upper.x(), down = std::int64_t(lower.y()) - upper.y();
        for (int y = std::max(upper.y(), area.top()); y < lower.y() && y <= area.bottom(); ++y) {
            const std::int64_t way = across * (y - upper.y());
            const std::int64_t rounded_up = way > 0 ? (way + down - 1) / down : way / down;
            crossings.push_back({y, upper.x() + int(rounded_up), turn});
        }
    }
    std::ranges::sort(crossings);
    QRegion inside;
    int turns = 0, left = 0;
    for (const auto& [y, x, turn] : crossings) {
        if (turns == 0)
            left = x;
        turns += turn;
        if (turns == 0)
            inside += QRect(left, y, x - left, 1) & area;
    }
    return inside;
}

}  // namespace

RasterOp PenRop(PenMode mode) { return RasterOp(ModeTables[int(mode)]) << 16; }

std::optional<Ink> PenInk(const TCanvas& canvas) {
    if (canvas.Pen.Style == PenStyle::Clear)
        return {};
    return Ink{ToPixel(canvas.Pen.Color), {}};
}

QRegion TCanvas::State::Thickened(std::span<const QRect> line, int width) {
    const int before = width / 2, behind = width - 1 - before;
    const QRect seen = Visible().boundingRect();
    std::vector<QRect> thick;
    for (const QRect& piece : line)
        thick.push_back(piece.adjusted(-before, -before, behind, behind) & seen);
    return Joined(thick);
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
    const QRect area = state_->WithinReach(Between(from, to), Pen.Width);
    if (Pen.Width <= 1)
        return ForEachRun(from, to, area, [&](const QRect& run) { state_->Fill(run, *ink, rop); });
    std::vector<QRect> line;
    ForEachRun(from, to, area, [&](const QRect& run) { line.push_back(run); });
    state_->Fill(state_->Thickened(line, Pen.Width), *ink, rop);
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
    const QRect area = state_->WithinReach(corners.boundingRect(), Pen.Width);
    std::vector<QRect> outline;
    for (qsizetype i = 0; i < corners.size(); ++i)
        ForEachRun(corners[i], corners[(i + 1) % corners.size()], area,
                   [&](const QRect& run) { outline.push_back(run); });
    state_->DrawShape(*this, InsideOf(corners, area), Joined(outline));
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
    Inside += InsideOf(Figure, Figure.boundingRect() & Reach);
    Figure.clear();
}

}  // namespace kwv
