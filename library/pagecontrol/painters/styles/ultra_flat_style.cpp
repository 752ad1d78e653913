#include "library/pagecontrol/painters/styles/ultra_flat_style.h"

#include "library/foundation/look/edges.h"
#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_colors.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

// In the row of the current tab the dark line touches the tabs, and so meets its outline.
TRect TqvPCUltraFlatPainter::DrawRowBandLines(TCanvas& canvas, const TRect& rect, int row) const {
    const int page_row = IsBottomOrRight(TabPosition()) ? 0 : Control().Layout().RowCount - 1;
    const bool is_main = row == (MainTab() ? MainTab()->Place().DisplayRow : page_row);
    const Sides edge = PageEdge(TabPosition());
    return DrawBorderLines(
        canvas, rect,
        {{edge, clBtnFace}, {edge, is_main ? clBtnFace : clBtnText}, {edge, is_main ? clBtnText : clBtnFace}});
}

TRect TqvPCUltraFlatPainter::GetTabFocusBounds(const TqvTab& tab, const TabContentData&) const {
    return Deflated(tab.GetAdjustedRect(), {1, 1, 1, 0}, TabPosition());
}

NavigatorMetrics TqvPCUltraFlatPainter::GetNavigatorMetrics() const {
    return {.ButtonHeight = 15,
            .ArrowWidth = 15,
            .GoDialogWidth = 11,
            .CloseWidth = 14,
            .ArrowGap = 1,
            .GoDialogGap = 1,
            .CloseGap = 3,
            .OffsetAcross = 3,
            .OffsetAlong = TqvPCExtraFlatPainter::GetNavigatorMetrics().OffsetAlong};
}

TRect TqvPCUltraFlatPainter::DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    return DrawPlainRing(canvas, rect, IsUnderMouse(state) ? clBtnText : clBtnShadow);
}

TColor TqvPCUltraFlatPainter::GetNavigatorButtonColor(ButtonState state) const {
    return state == ButtonState::Hot ? clBtnFace : state == ButtonState::Pressed ? clBtnShadow : LightBtnFaceColor();
}

TqvPCNavigatorGlyphInfo TqvPCUltraFlatPainter::GetNavigatorGlyphInfo(ButtonState state) const {
    const TColor color = GetNavigatorGlyphColor(state);
    return {.BrushColor = color, .PenColor = color, .Enabled = IsEnabledInEffect(Control()), .ThinCloseGlyph = true};
}

TPoint TqvPCUltraFlatPainter::GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const {
    return GetCenteredNavigatorGlyphOffset(glyph, state, button, TabPosition());
}

}  // namespace kwv
