// The backgrounds of the group-by box and the filter panel, and items that look like group rows.
#include "library/foundation/look/painter.h"

namespace kwv {

void TqvPainter::DrawGroupByBoxBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                          const TBitmap* bitmap) const {
    FillBackground(canvas, rect, transparent, color, bitmap);
}

void TqvPainter::DrawFilterPanelBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                           const TBitmap* bitmap) const {
    FillBackground(canvas, rect, transparent, color, bitmap);
}

void TqvPainter::FillItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    canvas.FillRect(rect, Color(state == TqvButtonState::Pressed ? PainterColor::Selection : PainterColor::GroupRow));
}

void TqvPainter::DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state, Qt::Orientation) const {
    DrawItemFrame(canvas, rect, state, Sides::All);
    canvas.FillRect(rect.Inflated(-1, -1),
                    Color(state == TqvButtonState::Hot ? PainterColor::Selection : PainterColor::GroupRow));
}

void TqvPainter::DrawItemFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state, SideSet sides) const {
    FrameRect(canvas, rect, state == TqvButtonState::Hot ? Color(PainterColor::Selection) : clBtnShadow, 1, sides);
}

void TqvPainter::DrawItemFrameAndFace(TCanvas& canvas, const TRect& rect, TqvButtonState state, SideSet sides) const {
    canvas.FillRect(rect, Color(PainterColor::GroupRow));
    DrawItemFrame(canvas, rect, state, sides);
}

}  // namespace kwv
