// What all looks have in common: colours, backgrounds, text in cells.
#include "library/base/geometry.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/drawing/glyphs.h"
#include "library/foundation/look/cell_text.h"
#include "library/foundation/look/painter.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

TColor TqvCustomLookAndFeelPainter::Color(PainterColor which) const {
    // A calendar has the colours of editors where the look gives them any, and else those of rows.
    const PainterColor of_editors = which == PainterColor::EditorContent     ? PainterColor::Editor
                                    : which == PainterColor::CalendarDayText ? PainterColor::EditorText
                                                                             : which;
    if (of_editors != which && Color(of_editors) != clDefault)
        return Color(of_editors);
    return Resolve(*FindPainterColor(CommonPainterColors(), which));
}

TColor TqvCustomLookAndFeelPainter::Resolve(const PainterColorValue& value) const {
    if (const auto* const entry = std::get_if<Office11>(&value))
        return Office11Color(*entry);
    if (const auto* const other = std::get_if<PainterColor>(&value))
        return Color(*other);
    return std::get<TColor>(value);
}

void TqvCustomLookAndFeelPainter::FillBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                                 const TBitmap* bitmap) const {
    if (!transparent)
        canvas.FillRect(rect, color);
    else if (bitmap)
        FillRectWithBitmap(canvas, rect, bitmap);
}

void TqvCustomLookAndFeelPainter::DrawEdgeFrame(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation,
                                                TColor left_top, TColor right_bottom) const {
    DrawTwoColorFrame(canvas, rect, left_top == clDefault ? clBtnShadow : left_top,
                      right_bottom == clDefault ? clBtnHighlight : right_bottom,
                      orientation == Qt::Horizontal ? Sides::Top | Sides::Bottom : Sides::Left | Sides::Right);
}

void TqvCustomLookAndFeelPainter::DrawImageListItem(TCanvas& canvas, const TRect& rect, const TCustomImageList& images,
                                                    int index, TqvButtonState state) const {
    DrawGlyphOrImage(canvas, rect, images, index,
                     state == TqvButtonState::Disabled ? GlyphDrawMode::Disabled : GlyphDrawMode::Normal);
}

void TqvCustomLookAndFeelPainter::DrawColorSwatch(TCanvas& canvas, const TRect& rect, const TRect& frame, int index,
                                                  bool selected) const {
    const int inset = index == 0 ? 1 : 0;
    const TRect sample = InflateRectEdges(rect, 0, 0, -2, -2).Inflated(-inset, -inset);
    canvas.FillRect(sample.Inflated(2, 2), clWindowText);
    if (selected)
        canvas.FillRect(frame, clWindow);
    canvas.FillRect(sample, SwatchColor(index));
}

void TqvCustomLookAndFeelPainter::DrawTextCell(TCanvas& canvas, const TextCell& cell) const {
    if (!cell.OnBackground || !cell.OnBackground(canvas, cell.Rect))
        canvas.FillRect(cell.Rect, cell.Color);
    DrawTextOf(canvas, cell, cell.TextColor);
}

TRect TqvCustomLookAndFeelPainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::CalendarHeader));
    DrawTwoColorFrame(canvas, rect, clBtnHighlight, clBtnShadow);
    return rect.Inflated(-1, -1);
}

void TqvCustomLookAndFeelPainter::DrawRotatedCaption(TCanvas& canvas, const TRect& rect, const QString& text,
                                                     bool vertical, bool enabled, TColor color) const {
    using enum CanvasTextFlag;
    const SavedState restore(canvas);
    const auto draw = [&](const TRect& place, TColor text_color, bool plain) {
        canvas.Font.Color = text_color;
        DrawText(canvas, text, place, Left | CenterVert | SingleLine, plain,
                 vertical ? Rotation::Right : Rotation::None);
    };
    const TColor shadow = enabled ? clDefault : CaptionTextColorEx(true);
    if (shadow != clDefault)
        draw(rect.MovedBy(1, 1), shadow, true);
    draw(rect, color == clDefault || !enabled ? CaptionTextColor() : color, enabled || shadow != clDefault);
}

void TqvCustomLookAndFeelPainter::DrawProgressBar(TCanvas& canvas, const TRect& rect, const TRect& bar,
                                                  const TqvViewParams& params) const {
    FillRectWithBorders(canvas, rect, params, Sides::All, clGray);
    canvas.FillRect(bar, clNavy);
}

void TqvCustomLookAndFeelPainter::FillSpareColorAM(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::SpareColorAM));
}

// --- Group boxes

TRect TqvCustomLookAndFeelPainter::GroupBoxBorderWidths(bool of_caption, Sides side) const {
    if (!of_caption)
        return {};
    return side == Sides::Left || side == Sides::Right ? TRect{2, 6, 2, 6} : TRect{6, 2, 6, 2};
}

void TqvCustomLookAndFeelPainter::DrawGroupBoxCaptionFrame(TCanvas& canvas, const TRect& rect, Sides) const {
    DrawGroupBoxBorder(canvas, rect, true);
}

// --- Splitters

TSize TqvCustomLookAndFeelPainter::SplitterGripExtent(Qt::Orientation orientation) const {
    return orientation == Qt::Horizontal ? TSize{17, 2} : TSize{2, 17};
}

// A line through the middle with three short dashes in its centre, which show where to take it.
void TqvCustomLookAndFeelPainter::DrawSplitterBar(TCanvas& canvas, const TRect& rect, bool highlighted,
                                                  Qt::Orientation orientation) const {
    const bool is_horizontal = orientation == Qt::Horizontal;
    const TSize grip = SplitterGripExtent(orientation);
    const bool is_double = (is_horizontal ? grip.Height : grip.Width) > 1;
    const TRect line = CenterBandInRect(rect, 1, orientation);
    const int begin = is_horizontal ? line.Left : line.Top;
    const int end = (is_horizontal ? line.Right : line.Bottom) - (is_double ? 1 : 0);
    const int middle = (begin + end) / 2;
    const std::pair<int, int> pieces[] = {{begin, middle - 5},
                                          {middle - 4, middle - 2},
                                          {middle - 1, middle + 1},
                                          {middle + 2, middle + 4},
                                          {middle + 5, end}};
    const auto draw = [&](int shift, TColor color) {
        for (const auto& [from, to] : pieces)
            canvas.FillRect(
                (is_horizontal ? TRect{from, line.Top, to, line.Bottom} : TRect{line.Left, from, line.Right, to})
                    .MovedBy(shift, shift),
                color);
    };
    draw(0, Color(highlighted ? PainterColor::HotSplitter : PainterColor::Splitter));
    if (is_double)
        draw(1, Color(PainterColor::SplitterLight));
}

}  // namespace kwv
