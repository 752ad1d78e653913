// Lines with the pen. They leave out their end point.
#include "platform/drawing/canvas_state.h"

namespace {

// Halves go to the smaller number, so that a line covers the same pixels whichever end it begins at.
int Between(int from, int to, int step, int steps) {
    const std::int64_t twice = 2 * std::int64_t(to - from) * step + steps - 1;
    const std::int64_t whole = twice / (2 * steps);
    return from + int(whole - (twice % (2 * steps) < 0));
}

// The truth table of each mode, by the bits of pen and picture.
constexpr std::uint8_t ModeTables[] = {
    0x00,   // Black
    0xFF,   // White
    0xAA,   // Nop
    0x55,   // Not
    0xF0,   // Copy
    0x0F,   // NotCopy
    0xF5,   // MergePenNot
    0x50,   // MaskPenNot
    0xAF,   // MergeNotPen
    0x0A,   // MaskNotPen
    0xFA,   // Merge
    0x05,   // NotMerge
    0xA0,   // Mask
    0x5F,   // NotMask
    0x5A,   // Xor
    0xA5,   // NotXor
};

}  // namespace

RasterOp PenRop(PenMode mode) { return RasterOp(ModeTables[int(mode)]) << 16; }

void TCanvas::MoveTo(int x, int y) { state_->Now.PenAt = {x, y}; }

void TCanvas::LineTo(int x, int y) {
    const TPoint from = state_->Now.PenAt;
    Line(from.X, from.Y, x, y);
    state_->Now.PenAt = {x, y};
}

void TCanvas::Line(int x1, int y1, int x2, int y2) {
    if (Pen.Style == PenStyle::Clear)
        return;
    const Ink ink{PixelOf(Pen.Color), {}};
    const RasterOp rop = PenRop(Pen.Mode);
    const TPoint from = ToDevice({x1, y1}), to = ToDevice({x2, y2});
    if (from.Y == to.Y)
        return state_->Fill(QRect(from.X < to.X ? from.X : to.X + 1, from.Y, std::abs(to.X - from.X), 1), ink, rop);
    if (from.X == to.X)
        return state_->Fill(QRect(from.X, from.Y < to.Y ? from.Y : to.Y + 1, 1, std::abs(to.Y - from.Y)), ink, rop);
    const int steps = std::max(std::abs(to.X - from.X), std::abs(to.Y - from.Y));
    for (int step = 0; step < steps; ++step)
        state_->Fill(QRect(Between(from.X, to.X, step, steps), Between(from.Y, to.Y, step, steps), 1, 1), ink, rop);
}
