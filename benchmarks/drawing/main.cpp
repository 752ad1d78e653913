// A window of text cells painted through a canvas, beside Qt's painter on a bare image; and the area below a curve.
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"

#include <QGuiApplication>

using namespace kwv;

namespace {

double SecondsToFillBelow(int samples) {
    QImage picture(800, 400, QImage::Format_RGB32);
    TCanvas canvas(picture);
    canvas.Brush.Color = clRed;
    std::vector<TPoint> area = {{800, 399}, {0, 399}};
    for (int sample = 0; sample < samples; ++sample)
        area.push_back({sample * 800 / samples, 100 + sample * 7919 % 40});
    const double seconds = SecondsOf([&] { canvas.Polygon(area); });
    Check(canvas.Pixel(400, 300) == clRed, "the area isn't filled");
    return seconds;
}

}  // namespace

int main(int argc, char** argv) {
    QGuiApplication application(argc, argv);
    QImage ours(CellsWindow.Width, CellsWindow.Height, QImage::Format_RGB32), bare = ours.copy();
    const auto paint = [&](TextIs text_is) {
        TCanvas canvas(ours);
        canvas.Font = TextCellFont();
        for (const SampleCell& cell : TextCells())
            PaintCell(canvas, cell, text_is);
    };
    const auto ratio = [&](TextIs text_is) {
        return Ratio([&] { paint(text_is); }, [&] { PaintCellsWithQt(bare); }, 101);
    };
    ratio(TextIs::Free);  // the first run also loads the letters
    Figure("700 text cells on a canvas, to bare QPainter", ratio(TextIs::Free), AtMost(1.5));
    Figure("  each text cut to its cell", ratio(TextIs::CutToItsCell), AtMost(1.5));
    Figure("  and each cell then taken out of the clip", ratio(TextIs::TakenOutOfTheClip), AtMost(1.5));
    GrowthFigure("the area below a curve of 12,800 samples, to 3,200", 3'200, SecondsToFillBelow);
    return ExitCode();
}
