// Scroll bars and size grips.
#include "library/foundation/drawing/rotation.h"
#include "library/foundation/look/painter.h"
#include "platform/windows/desk.h"

namespace kwv {

void TqvPainter::PaintScrollBarBackground(TCanvas& canvas, const TRect& rect, ScrollBarKind kind) const {
    PaintScrollBarElement(canvas, rect, kind, ScrollBarPart::PageBefore, TqvButtonState::Normal);
}

TSize TqvPainter::SizeGripExtent() const {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    return {metrics.ScrollBarWidth, metrics.ScrollBarHeight};
}

void TqvPainter::DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const {
    canvas.DrawFrameControl(rect, FrameControl::SizeGrip, {});
}

void TqvPainter::DrawSizeGrip(TCanvas& canvas, const TRect& rect, TColor color, GripCorner corner) const {
    canvas.FillRect(rect, color);
    const bool is_left = corner == GripCorner::TopLeft || corner == GripCorner::BottomLeft;
    const bool is_flipped = corner == GripCorner::TopRight || corner == GripCorner::BottomLeft;
    const TRect whole{0, 0, rect.Width(), rect.Height()};
    const Rotation rotation = is_left ? Rotation::Half : Rotation::None;
    QImage grip = canvas.MakeBuffer({whole.Right, whole.Bottom});
    TCanvas(grip).CopyRect(whole, canvas, rect);
    grip = Rotated(grip, rotation, is_flipped);  // back again below
    {
        TCanvas upright(grip);
        DrawSizeGripGlyph(upright, whole);
    }
    canvas.DrawImage(rect, Rotated(grip, rotation, is_flipped), whole);
}

}  // namespace kwv
