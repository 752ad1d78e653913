// Scroll bars and size grips.
#include "library/foundation/drawing/rotation.h"
#include "library/foundation/look/painter.h"
#include "platform/windows/desk.h"

namespace kwv {

void TqvCustomLookAndFeelPainter::PaintScrollBarElementDefault(TCanvas& canvas, const TRect& rect,
                                                               ScrollBarKind kind) const {
    PaintScrollBarElement(canvas, rect, kind, ScrollBarPart::PageBefore, TqvButtonState::Normal);
}

TSize TqvCustomLookAndFeelPainter::SizeGripExtent() const {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    return {metrics.ScrollBarWidth, metrics.ScrollBarHeight};
}

void TqvCustomLookAndFeelPainter::DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const {
    canvas.DrawFrameControl(rect, FrameControl::SizeGrip, {});
}

void TqvCustomLookAndFeelPainter::DrawSizeGrip(TCanvas& canvas, const TRect& rect, TColor color,
                                               GripCorner corner) const {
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
