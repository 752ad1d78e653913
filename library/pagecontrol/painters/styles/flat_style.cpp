#include "library/pagecontrol/painters/styles/flat_style.h"

#include "library/foundation/look/edges.h"
#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_colors.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {
namespace {

// Stands for the tab's own colour, made brighter.
constexpr TColor Brighter = clDefault;

// clang-format off
constexpr Stroke FlatOutlines[4][4] = {
    {{clBtnHighlight, {{0, -1}, {0, 2}, {2, 0}, {-3, 0}, {-2, 1}}},                // on top
     {clBtnShadow,    {{-1, 2}, {-1, -1}}},
     {Brighter,       {{1, -1}, {1, 2}, {2, 1}, {-3, 1}, {-2, 2}, {-2, -1}}}},
    {{clBtnHighlight, {{0, 0}, {0, -3}, {1, -2}}},                                 // at the bottom
     {clBtnShadow,    {{2, -1}, {-3, -1}, {-1, -3}, {-1, 0}}},
     {Brighter,       {{1, 0}, {1, -3}}},
     {clBtnFace,      {{2, -2}, {-3, -2}, {-2, -3}, {-2, 0}}}},
    {{clBtnShadow,    {{-1, -1}, {2, -1}}},                                        // on the left
     {clBtnHighlight, {{1, -2}, {0, -3}, {0, 2}, {2, 0}, {-1, 0}}},
     {Brighter,       {{-1, -2}, {2, -2}, {1, -3}, {1, 2}, {2, 1}, {-1, 1}}}},
    {{clBtnHighlight, {{0, 0}, {-3, 0}, {-2, 1}}},                                 // on the right
     {clBtnShadow,    {{-1, 2}, {-1, -3}, {-3, -1}, {0, -1}}},
     {Brighter,       {{0, 1}, {-3, 1}}},
     {clBtnFace,      {{-2, 2}, {-2, -3}, {-3, -2}, {0, -2}}}},
};
// clang-format on

}  // namespace

// In its own row the current tab lies behind the one before it; other rows leave its outer edge free.
QRegion TqvPCFlatPainter::GetTabClipRegion(const TqvTab& tab) const {
    const QRegion region = tab.GetShownRect().ToQt();
    const TqvTab* const main = MainTab();
    return main && main->Place().DisplayRow != tab.Place().DisplayRow ? region - main->GetShownRect().ToQt() : region;
}

void TqvPCFlatPainter::DrawClassicTabOutline(TCanvas& canvas, const TqvTab& tab) const {
    const TColor brighter = IncreaseColorBrightness(GetTabColor(tab), 85);
    for (const auto& [color, points] : ForSide(FlatOutlines, tab.GetEffectiveSide()))
        DrawStroke(canvas, tab.GetAdjustedRect(), {color == Brighter ? brighter : color, points});
}

NavigatorMetrics TqvPCFlatPainter::GetNavigatorMetrics() const {
    NavigatorMetrics metrics = TqvPCTabsPainter::GetNavigatorMetrics();
    for (int* const size : {&metrics.ButtonHeight, &metrics.ArrowWidth, &metrics.GoDialogWidth, &metrics.CloseWidth})
        *size -= 2;
    return metrics;
}

TPoint TqvPCFlatPainter::GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const {
    return TqvPCTabsPainter::GetNavigatorGlyphOffset(glyph, state, button) - TPoint{1, 1};
}

TRect TqvPCFlatPainter::DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    return state == ButtonState::Pressed ? DrawSunkenRing(canvas, rect) : DrawRaisedRing(canvas, rect);
}

void TqvPCFlatPainter::DrawFrameBorder(TCanvas& canvas, const TRect& rect) const { DrawRaisedRing(canvas, rect); }

}  // namespace kwv
