// Footers and their cells.
#include "library/foundation/look/edges.h"

namespace kwv {

TRect TqvCustomLookAndFeelPainter::FooterCellContentBounds(const TRect& rect) const {
    return rect.Inflated(-FooterCellBorderWidth(), -FooterCellBorderWidth());
}

void TqvCustomLookAndFeelPainter::DrawFooterPanel(TCanvas& canvas, const TRect& rect, SideSet) const {
    const int below = rect.Top + FooterSeparatorWidth();
    DrawFooterSeparator(canvas, {rect.Left, rect.Top, rect.Right, below});
    DrawFooterFrame(canvas, {rect.Left, below, rect.Right, rect.Bottom});
}

void TqvCustomLookAndFeelPainter::DrawFooterSeparator(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::FooterSeparator));
}

void TqvCustomLookAndFeelPainter::DrawFooterBackground(TCanvas& canvas, const TRect& rect,
                                                       const TqvViewParams& params) const {
    if (!rect.IsEmpty())
        FillFrom(canvas, rect, params);
}

void TqvCustomLookAndFeelPainter::DrawFooterCell(TCanvas& canvas, const TextCell& cell) const {
    DrawFooterCellFrame(canvas, cell.Rect);
    DrawFooterCellContent(canvas, cell);
}

// A sum that is cut off without a sign would pass for another number.
void TqvCustomLookAndFeelPainter::DrawFooterCellContent(TCanvas& canvas, const TextCell& cell) const {
    TextCell inside = cell;
    inside.Rect = FooterCellContentBounds(cell.Rect);
    inside.TextRect = FooterCellTextBounds(cell.Rect);
    inside.State = TqvButtonState::Default;
    inside.EndEllipsis = true;
    inside.Solid = true;
    DrawTextCell(canvas, inside);
}

}  // namespace kwv
