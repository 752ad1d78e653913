// What all looks have in common: colours, backgrounds, text in cells.
#include "library/base/system_traits.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/painter.h"
#include "library/foundation/look/cell_text.h"

TColor TqvPainter::Color(PainterColor which) const {
    if (which == PainterColor::HotTrackText && !TheSystem().IsWinVistaOrLater)
        return clHighlightText;
    return Resolve(*FindPainterColor(CommonPainterColors(), which));
}

TColor TqvPainter::Resolve(const PainterColorValue& value) const {
    if (const auto* const entry = std::get_if<Office11>(&value))
        return Office11Color(*entry);
    if (const auto* const other = std::get_if<PainterColor>(&value))
        return Color(*other);
    return std::get<TColor>(value);
}

void TqvPainter::FillBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                const TBitmap* bitmap) const {
    if (!transparent)
        canvas.FillRect(rect, color);
    else if (bitmap)
        FillRectWithBitmap(canvas, rect, bitmap);
}

void TqvPainter::DrawTextCell(TCanvas& canvas, const TextCell& cell) const {
    if (!cell.OnBackground || !cell.OnBackground(canvas, cell.Rect))
        canvas.FillRect(cell.Rect, cell.Color);
    DrawTextOf(canvas, cell, cell.TextColor);
}

TRect TqvPainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::CalendarHeader));
    DrawTwoColorFrame(canvas, rect, clBtnHighlight, clBtnShadow);
    return rect.Inflated(-1, -1);
}
