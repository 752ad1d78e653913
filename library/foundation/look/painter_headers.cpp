// Headers of columns, sections of header controls, and the indicator at the left of rows.
#include "library/base/geometry.h"
#include "library/foundation/look/cell_text.h"
#include "library/foundation/look/edges.h"
#include "library/foundation/look/indicator_images.h"
#include "library/foundation/look/painter.h"
#include "platform/drawing/text.h"

namespace kwv {

namespace {

TRect Grown(const TRect& rect, SideSet sides, int by) {
    return InflateRectEdges(rect, sides & Sides::Left ? by : 0, sides & Sides::Top ? by : 0,
                            sides & Sides::Right ? by : 0, sides & Sides::Bottom ? by : 0);
}

HeaderCell IndicatorCell(const TRect& rect, SideSet borders, TColor color, const PaintsBackground& on_background) {
    HeaderCell cell;
    cell.Rect = cell.TextRect = rect;
    cell.Borders = borders;
    cell.Color = color;
    cell.OnBackground = on_background;
    return cell;
}

}  // namespace

TRect TqvCustomLookAndFeelPainter::HeaderContentBounds(const TRect& rect, SideSet neighbors, SideSet borders) const {
    return Grown(rect, borders & ~HeaderBorderSides(neighbors), HeaderBorderWidth());
}

TRect TqvCustomLookAndFeelPainter::HeaderTextAreaBounds(const TRect& rect, SideSet borders) const {
    return Grown(rect, borders, -HeaderBorderWidth());
}

int TqvCustomLookAndFeelPainter::HeaderTextWidth(const QString& text, const TFont& font, SideSet borders) const {
    const auto border_at = [&](Sides side) { return borders & side ? HeaderBorderWidth() : 0; };
    return RunWidth(font, text) + 4 + border_at(Sides::Left) - border_at(Sides::Right);
}

void TqvCustomLookAndFeelPainter::DrawHeaderCell(TCanvas& canvas, const HeaderCell& cell) const {
    DrawHeaderFrame(canvas, cell.Rect, cell.Neighbors, cell.Borders);
    TextCell inside = cell;
    inside.Rect = HeaderTextAreaBounds(cell.Rect, cell.Borders);
    inside.Solid = false;
    DrawTextCell(canvas, inside);
}

void TqvCustomLookAndFeelPainter::DrawHeaderCellSimple(TCanvas& canvas, const HeaderCell& cell) const {
    HeaderCell alone = cell;
    alone.IsRightMost = false;
    DrawHeaderCell(canvas, alone);
}

void TqvCustomLookAndFeelPainter::DrawHeaderSeparatorBand(TCanvas& canvas, const TRect& rect, int indent, TColor color,
                                                          const TqvViewParams& params) const {
    FillFrom(canvas, rect, params);
    canvas.FillRect(rect.Inflated(-indent, 0), color);
}

TRect TqvCustomLookAndFeelPainter::HeaderSectionTextAreaBounds(const TRect& rect, TqvButtonState state) const {
    return state == TqvButtonState::Pressed ? rect.MovedBy(1, 1) : rect;
}

TRect TqvCustomLookAndFeelPainter::HeaderSectionContentBounds(const TRect& rect, TqvButtonState state) const {
    const int width = HeaderSectionBorderWidth(state);
    return rect.Inflated(-width, -width);
}

void TqvCustomLookAndFeelPainter::DrawHeaderSection(TCanvas& canvas, const HeaderCell& cell) const {
    DrawHeaderSectionFrame(canvas, cell.Rect, cell.Borders, cell.State);
    TextCell inside = cell;
    inside.Rect = HeaderSectionContentBounds(cell.Rect, cell.State);
    DrawHeaderSectionContent(canvas, inside);
}

void TqvCustomLookAndFeelPainter::DrawHeaderSectionContent(TCanvas& canvas, const TextCell& cell) const {
    canvas.FillRect(cell.Rect, cell.Color);
    TextCell text = cell;
    text.TextRect = HeaderSectionTextAreaBounds(cell.TextRect, cell.State);
    DrawHeaderSectionText(canvas, text);
}

void TqvCustomLookAndFeelPainter::DrawHeaderSectionText(TCanvas& canvas, const TextCell& cell) const {
    if (cell.State == TqvButtonState::Disabled)
        DrawTextOf(canvas, cell, clBtnHighlight, {1, 1});
    DrawTextOf(canvas, cell, cell.State == TqvButtonState::Disabled ? clBtnShadow : cell.TextColor);
}

void TqvCustomLookAndFeelPainter::DrawIndicatorCell(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph,
                                                    TColor color, const PaintsBackground& on_background) const {
    DrawHeaderCell(canvas, IndicatorCell(rect, HeaderBorderSides(Sides::Top | Sides::Bottom), color, on_background));
    DrawIndicatorGlyph(canvas, rect, glyph);
}

void TqvCustomLookAndFeelPainter::DrawIndicatorCellSimple(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph,
                                                          TColor color, const PaintsBackground& on_background) const {
    DrawHeaderCellSimple(canvas, IndicatorCell(rect, Sides::All, color, on_background));
    DrawIndicatorGlyph(canvas, rect, glyph);
}

void TqvCustomLookAndFeelPainter::DrawIndicatorGlyph(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph) const {
    DrawIndicatorImage(canvas, rect, glyph);
}

// Five lines, like a list; every second one begins a pixel earlier.
void TqvCustomLookAndFeelPainter::DrawIndicatorCustomizeGlyph(TCanvas& canvas, const TRect& rect, TColor color) const {
    const int top = (rect.Top + rect.Bottom - 9) / 2;
    for (int line = 0; line < 5; ++line) {
        const int left = rect.Left + 3 - (line % 2 == 0 ? 1 : 0);
        canvas.FillRect({left, top + 2 * line, rect.Right - 3, top + 2 * line + 1}, color);
    }
}

}  // namespace kwv
