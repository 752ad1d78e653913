// Text in one line. Measured and drawn widths agree, because both use the same font with full hinting.
#include "platform/drawing/canvas_state.h"

TSize TCanvas::TextExtent(const QString& text) const {
    const QFontMetrics& metrics = MetricsOf(Font);
    return {metrics.horizontalAdvance(text), metrics.height()};
}

void TCanvas::TextOut(int x, int y, const QString& text) { state_->DrawText(*this, state_->Visible(), x, y, text); }

void TCanvas::TextRect(const TRect& rect, int x, int y, const QString& text) {
    state_->DrawText(*this, state_->Visible() & state_->ToDevice(rect), x, y, text);
}

void TCanvas::State::DrawText(const TCanvas& canvas, const QRegion& clip, int x, int y, const QString& text) {
    if (text.isEmpty() || clip.isEmpty())
        return;
    const TFont& font = canvas.Font;
    QPainter& painter = PainterWith(clip);
    if (!PainterKnown || PainterFont != font) {
        painter.setFont(ToQt(font));
        painter.setPen(ToQt(font.Color));
        PainterFont = font;
        PainterKnown = true;
    }
    const TPoint at = TPoint{x, y} + Offset();
    const int ascent = MetricsOf(font).ascent();
    const TSize size = canvas.TextBackground == clNone ? TSize{} : canvas.TextExtent(text);
    if (font.Angle == 0) {
        if (size.Width > 0)
            painter.fillRect(at.X, at.Y, size.Width, size.Height, ToQt(canvas.TextBackground));
        painter.drawText(at.X, at.Y + ascent, text);
        return;
    }
    // The text turns around its upper left corner.
    painter.save();
    painter.translate(at.X, at.Y);
    painter.rotate(-font.Angle / 10.0);
    if (size.Width > 0)
        painter.fillRect(0, 0, size.Width, size.Height, ToQt(canvas.TextBackground));
    painter.drawText(0, ascent, text);
    painter.restore();
}
