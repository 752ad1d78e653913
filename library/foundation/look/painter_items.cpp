// The backgrounds of the group-by box and the filter panel, and items that look like group rows.
#include "library/foundation/look/painter.h"

namespace kwv {

void TqvCustomLookAndFeelPainter::DrawGroupByBoxBackground(TCanvas& canvas, const TRect& rect, bool transparent,
                                                           TColor color, const TBitmap* bitmap) const {
    FillBackground(canvas, rect, transparent, color, bitmap);
}

void TqvCustomLookAndFeelPainter::DrawFilterPanelBackground(TCanvas& canvas, const TRect& rect, bool transparent,
                                                            TColor color, const TBitmap* bitmap) const {
    FillBackground(canvas, rect, transparent, color, bitmap);
}

void TqvCustomLookAndFeelPainter::FillItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    canvas.FillRect(rect, Color(state == TqvButtonState::Pressed ? PainterColor::Selection : PainterColor::GroupRow));
}

void TqvCustomLookAndFeelPainter::DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                               Qt::Orientation) const {
    DrawItemFrame(canvas, rect, state, Sides::All);
    canvas.FillRect(rect.Inflated(-1, -1),
                    Color(state == TqvButtonState::Hot ? PainterColor::Selection : PainterColor::GroupRow));
}

void TqvCustomLookAndFeelPainter::DrawItemFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                SideSet sides) const {
    FrameRect(canvas, rect, state == TqvButtonState::Hot ? Color(PainterColor::Selection) : clBtnShadow, 1, sides);
}

void TqvCustomLookAndFeelPainter::DrawItemFrameAndFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                       SideSet sides) const {
    canvas.FillRect(rect, Color(PainterColor::GroupRow));
    DrawItemFrame(canvas, rect, state, sides);
}

}  // namespace kwv
