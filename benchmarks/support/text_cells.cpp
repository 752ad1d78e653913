#include "benchmarks/support/text_cells.h"

namespace kwv {

namespace {

constexpr TSize Cell = {100, 18};
constexpr int Indent = 3;

}  // namespace

const std::vector<SampleCell>& TextCells() {
    static const std::vector<SampleCell> cells = [] {
        std::vector<SampleCell> made;
        for (int y = 0; y < CellsWindow.Height; y += Cell.Height)
            for (int x = 0; x < CellsWindow.Width; x += Cell.Width)
                made.push_back({{x, y, x + Cell.Width, y + Cell.Height},
                                QStringLiteral("r%1 c%2").arg(y / Cell.Height).arg(x / Cell.Width),
                                y / Cell.Height % 2 ? Rgb(250, 250, 240) : clWhite});
        return made;
    }();
    return cells;
}

TFont TextCellFont() {
    TFont font;
    font.Name = QStringLiteral("DejaVu Sans");
    return font;
}

const QFont& TextCellFontOfQt() { return ToQt(TextCellFont(), u"text"); }

void PaintCell(TCanvas& canvas, const SampleCell& cell, TextIs text_is) {
    const TRect& bounds = cell.Bounds;
    canvas.FillRect(bounds, cell.Color);
    canvas.FillRect({bounds.Left, bounds.Bottom - 1, bounds.Right, bounds.Bottom}, clSilver);
    canvas.FillRect({bounds.Right - 1, bounds.Top, bounds.Right, bounds.Bottom}, clSilver);
    if (text_is == TextIs::Free)
        canvas.TextOut(bounds.Left + Indent, bounds.Top, cell.Text);
    else
        canvas.TextRect(bounds, bounds.Left + Indent, bounds.Top, cell.Text);
    if (text_is == TextIs::TakenOutOfTheClip)
        canvas.ExcludeClip(bounds);
}

void PaintCellsWithQt(QImage& picture) {
    const TFont font = TextCellFont();
    QPainter painter(&picture);
    painter.setFont(TextCellFontOfQt());
    painter.setPen(Qt::black);
    const int ascent = MetricsOf(font).ascent();
    for (const auto& [bounds, text, color] : TextCells()) {
        const QRect rect = bounds.ToQt();
        painter.fillRect(rect, ToQt(color));
        painter.fillRect(rect.left(), rect.bottom(), rect.width(), 1, Qt::lightGray);
        painter.fillRect(rect.right(), rect.top(), 1, rect.height(), Qt::lightGray);
        painter.drawText(rect.left() + Indent, rect.top() + ascent, text);
    }
}

}  // namespace kwv
