// A window of 1400 × 900 with 700 text cells: painted through a canvas, and by Qt's painter on a bare image.
#pragma once

#include "platform/drawing/canvas.h"

namespace kwv {

constexpr TSize CellsWindow = {1400, 900};

struct SampleCell {
    TRect Bounds;
    QString Text;
    TColor Color;
};
const std::vector<SampleCell>& TextCells();
TFont TextCellFont();
// For Qt's side. It shapes no letters either, where a text has none that need it.
const QFont& TextCellFontOfQt();

enum class TextIs { Free, CutToItsCell, TakenOutOfTheClip };
void PaintCell(TCanvas& canvas, const SampleCell& cell, TextIs text_is = TextIs::Free);
void PaintCellsWithQt(QImage& picture);

}  // namespace kwv
