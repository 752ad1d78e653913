// A window of 1400 × 900 with 700 text cells: painted through a canvas, and by Qt's painter on a bare image.
#include "benchmarks/support/figures.h"
#include "platform/drawing/canvas.h"

#include <QGuiApplication>
#include <QPainter>

namespace {

constexpr TSize Window = {1400, 900}, Cell = {100, 18};

struct TextCell {
    TRect Bounds;
    QString Text;
    TColor Color;
};

std::vector<TextCell> Cells() {
    std::vector<TextCell> cells;
    for (int y = 0; y < Window.Height; y += Cell.Height)
        for (int x = 0; x < Window.Width; x += Cell.Width)
            cells.push_back({{x, y, x + Cell.Width, y + Cell.Height},
                             QStringLiteral("r%1 c%2").arg(y / Cell.Height).arg(x / Cell.Width),
                             y / Cell.Height % 2 ? Rgb(250, 250, 240) : clWhite});
    return cells;
}

constexpr int Indent = 3;

void PaintWithQt(QImage& picture, const std::vector<TextCell>& cells, const TFont& font) {
    QPainter painter(&picture);
    painter.setFont(ToQt(font));
    painter.setPen(Qt::black);
    const int ascent = MetricsOf(font).ascent();
    for (const auto& [bounds, text, color] : cells) {
        const QRect rect = bounds.ToQt();
        painter.fillRect(rect, ToQt(color));
        painter.fillRect(rect.left(), rect.bottom(), rect.width(), 1, Qt::lightGray);
        painter.fillRect(rect.right(), rect.top(), 1, rect.height(), Qt::lightGray);
        painter.drawText(rect.left() + Indent, rect.top() + ascent, text);
    }
}

enum class TextIs { Free, CutToItsCell, TakenOutOfTheClip };

void PaintWithCanvas(QImage& picture, const std::vector<TextCell>& cells, const TFont& font, TextIs text_is) {
    TCanvas canvas(picture);
    canvas.Font = font;
    for (const auto& [bounds, text, color] : cells) {
        canvas.FillRect(bounds, color);
        canvas.FillRect({bounds.Left, bounds.Bottom - 1, bounds.Right, bounds.Bottom}, clSilver);
        canvas.FillRect({bounds.Right - 1, bounds.Top, bounds.Right, bounds.Bottom}, clSilver);
        if (text_is == TextIs::Free)
            canvas.TextOut(bounds.Left + Indent, bounds.Top, text);
        else
            canvas.TextRect(bounds, bounds.Left + Indent, bounds.Top, text);
        if (text_is == TextIs::TakenOutOfTheClip)
            canvas.ExcludeClip(bounds);
    }
}

}  // namespace

int main(int argc, char** argv) {
    QGuiApplication application(argc, argv);
    const std::vector<TextCell> cells = Cells();
    QImage ours(Window.Width, Window.Height, QImage::Format_RGB32), bare = ours.copy();
    TFont font;
    font.Name = QStringLiteral("DejaVu Sans");
    const auto ratio = [&](TextIs text_is) {
        return Ratio([&] { PaintWithCanvas(ours, cells, font, text_is); }, [&] { PaintWithQt(bare, cells, font); }, 101);
    };
    ratio(TextIs::Free);   // the first run also loads the letters
    Figure("700 text cells on a canvas, to bare QPainter", ratio(TextIs::Free), AtMost(1.5));
    Figure("  each text cut to its cell", ratio(TextIs::CutToItsCell), AtMost(1.5));
    Figure("  and each cell then taken out of the clip", ratio(TextIs::TakenOutOfTheClip), AtMost(1.5));
    return ExitCode();
}
