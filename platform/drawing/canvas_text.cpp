// Text in one line. Measuring and drawing use the same font with full hinting, so that their widths agree.
#include "platform/drawing/canvas_state.h"
#include "platform/drawing/letters.h"
#include "platform/drawing/line_breaks.h"
#include "platform/drawing/text.h"

namespace kwv {

namespace {

// Whether the text around it may be read from the right, or begins anew.
bool MayTurn(QChar character) { return MayReadFromRight(character) || character.direction() == QChar::DirB; }

// The beginning of a long text that fills so many pixels, if nothing behind it can change it.
QString Beginning(const TFont& font, const QString& text, int room) {
    const QStringView beginning = WithinReach(font, text, 0, room);
    if (beginning.size() == text.size() || text.isRightToLeft() || std::ranges::any_of(beginning, MayTurn))
        return text;
    return beginning.toString();
}

}  // namespace

TSize TCanvas::TextExtent(const QString& text) const {
    const std::optional<int> width = FontLetters::Of(Font).Width(text);
    return {width ? *width : MetricsOf(Font, text).horizontalAdvance(text), FontHeight(Font)};
}

void TCanvas::TextOut(int x, int y, const QString& text) { state_->DrawText(*this, state_->Visible(), {x, y}, text); }

void TCanvas::TextRect(const TRect& rect, int x, int y, const QString& text) {
    state_->DrawText(*this, state_->Visible() & state_->ToDevice(rect), {x, y}, text);
}

void TCanvas::State::DrawText(const TCanvas& canvas, const QRegion& clip, TPoint at, const QString& whole) {
    if (whole.isEmpty() || clip.isEmpty())
        return;
    const TFont& font = canvas.Font;
    const TPoint corner = at + Offset();
    const int ascent = MetricsOf(font).ascent();
    constexpr int LongText = 200;  // one that is worth a look at what shows of it
    QString text = whole;
    if (text.size() > LongText && font.Angle == 0)  // a letter may reach out of its place
        text = Beginning(font, whole, clip.boundingRect().right() + 1 - corner.X + 2 * MetricsOf(font).height());
    // A stamp mixes colours that are multiplied by their alpha.
    const bool can_stamp =
        font.Angle == 0 && canvas.TextBackground == clNone && Target.format() != QImage::Format_ARGB32;
    if (can_stamp &&
        FontLetters::Of(font).Stamp(Target, Scale(), clip, {corner.X, corner.Y + ascent}, text, ToPixel(font.Color)))
        return;

    QPainter& painter = PainterWith(clip);
    if (const QFont& set = ToQt(font, text); PainterFont != &set || PainterColor != font.Color) {
        painter.setFont(set);
        painter.setPen(ToQt(font.Color));
        PainterFont = &set;
        PainterColor = font.Color;
    }
    const auto write = [&](int x, int y) {
        if (canvas.TextBackground != clNone) {
            const TSize size = canvas.TextExtent(text);
            painter.fillRect(x, y, size.Width, size.Height, ToQt(canvas.TextBackground));
        }
        if (font.Angle != 0 || !FontLetters::Of(font).Draw(painter, {x, y + ascent}, text))
            painter.drawText(x, y + ascent, text);
    };
    if (font.Angle == 0)
        return write(corner.X, corner.Y);
    // It turns around its upper left corner.
    const QTransform before = painter.transform();
    painter.translate(corner.X, corner.Y);
    painter.rotate(font.Angle / -10.0);
    write(0, 0);
    painter.setTransform(before);
}

}  // namespace kwv
