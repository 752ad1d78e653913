// The buttons that open and close branches and groups.
#include "library/foundation/look/painter.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

void TqvCustomLookAndFeelPainter::DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                    TColor border_color, TColor color) const {
    FrameRect(canvas, rect, border_color);
    if (color != clDefault)
        canvas.FillRect(rect.Inflated(-1, -1), color);
    DrawExpanderCross(canvas, rect, expanded);
}

void TqvCustomLookAndFeelPainter::DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                    TqvButtonState state) const {
    DrawPushButton(canvas, {.Rect = rect, .State = state});
    DrawGroupExpanderMark(canvas, rect, expanded, ButtonGlyphColor(state));
}

void TqvCustomLookAndFeelPainter::DrawGroupExpanderRotated(TCanvas& canvas, const TRect& rect, bool expanded,
                                                           TqvButtonState state, Rotation rotation) const {
    DrawRotated(canvas, rect, rotation, [&](TCanvas& upright, const TRect& place) {
        upright.FillRect(place, ButtonFaceColor(state));
        DrawGroupExpanderMark(upright, place, expanded, ButtonGlyphColor(state));
    });
}

}  // namespace kwv
