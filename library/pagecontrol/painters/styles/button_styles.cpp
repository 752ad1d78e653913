#include "library/pagecontrol/painters/styles/button_styles.h"

#include "library/foundation/look/edges.h"
#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {

// --- what both have in common

TRect TqvPCButtonedPainter::GetTabRowsInsets() const {
    TRect insets = TqvPCStandardPainter::GetTabRowsInsets();
    if (ShowsRows())
        insets.Top += 2;
    return insets;
}

TabMargins TqvPCButtonedPainter::GetTabMargins(const TqvTab& tab) const {
    TabMargins margins = TqvPCStandardPainter::GetTabMargins(tab);
    margins.Content = margins.MinContent = {HasImages() ? 3 : 4, 4};
    return margins;
}

TColor TqvPCButtonedPainter::GetDefaultTabColor(const TqvTab& tab) const {
    return tab.IsMain() ? clBtnHighlight : clBtnFace;
}

bool TqvPCButtonedPainter::IsTabDisplayedActive(const TqvTab& tab) const {
    return !tab.IsFocused() && (tab.IsPressed() || tab.Selected() || tab.IsMain());
}

NavigatorMetrics TqvPCButtonedPainter::GetNavigatorMetrics() const {
    NavigatorMetrics metrics = TqvPCStandardPainter::GetNavigatorMetrics();
    metrics.OffsetAcross = metrics.OffsetAlong = Control().EmbeddedLook() ? 2 : 0;
    return metrics;
}

TPoint TqvPCButtonedPainter::GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize) const {
    return GetFixedNavigatorGlyphOffset(glyph, state, TabPosition());
}

// --- raised buttons

bool TqvPCButtonsPainter::IsTabDisplayedActive(const TqvTab& tab) const {
    return tab.IsFocused() || TqvPCButtonedPainter::IsTabDisplayedActive(tab);
}

void TqvPCButtonsPainter::DrawTabBody(TCanvas& canvas, const TqvTab& tab) const {
    const TRect rect = tab.GetAdjustedRect();
    if (IsTabDisplayedActive(tab)) {
        DrawTwoColorFrame(canvas, rect, cl3DDkShadow, clBtnHighlight);
        DrawTwoColorFrame(canvas, rect.Inflated(-1, -1), clBtnShadow, cl3DLight);
    } else {
        DrawRaisedEdge(canvas, rect);
    }
    canvas.FillRect(rect.Inflated(-2, -2), GetTabColor(tab));
}

// --- flat buttons

void TqvPCFlatButtonsPainter::DrawTabBody(TCanvas& canvas, const TqvTab& tab) const {
    TRect rect = tab.GetAdjustedRect();
    if (IsTabDisplayedActive(tab))
        rect = DrawNavigatorBevel(canvas, rect, ButtonState::Pressed);
    else if (tab.IsHot() || tab.IsFocused())
        rect = DrawRaisedRing(canvas, rect);
    canvas.FillRect(rect, GetTabColor(tab));
}

TRect TqvPCFlatButtonsPainter::GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const {
    return IsTabDisplayedActive(tab) ? TqvPCButtonedPainter::GetTabFocusBounds(tab, content) : tab.GetAdjustedRect();
}

// A groove runs down the middle of the gap between two captions that read on in one line.
void TqvPCFlatButtonsPainter::DrawTab(TCanvas& canvas, const TqvTab& tab) const {
    TqvPCButtonedPainter::DrawTab(canvas, tab);
    if (!tab.IsShown() || !IsFollowedInLine(tab))
        return;
    const TabOrientation orientation = Control().Orientation();
    const bool is_vertical = orientation.IsTabTextVertical();
    const TRect rect = is_vertical ? RectTransposed(tab.GetAdjustedRect()) : tab.GetAdjustedRect();
    const int gap = GetTabSpacing().X;
    const int gap_start = orientation.IsBottomUpLayout() ? rect.Left - gap : rect.Right;
    const TRect groove = RectFromBounds(gap_start + (gap - 2) / 2, rect.Top + 1, 2, rect.Height() - 2);
    const Sides first = is_vertical ? Sides::Top : Sides::Left;
    DrawBorderLines(canvas, is_vertical ? RectTransposed(groove) : groove,
                    {{first, clBtnShadow}, {first, clBtnHighlight}});
}

// Rotated captions stand across their row, so the line goes on in the next row.
bool TqvPCFlatButtonsPainter::IsFollowedInLine(const TqvTab& tab) const {
    if (!Control().Rotate())
        return NextInRow(tab) != nullptr;
    const TabLayout& layout = Control().Layout();
    const TabPlace place = tab.Place();
    const int next_row = place.DisplayRow + 1;
    if (next_row == layout.RowCount || next_row == layout.NearRowCount)
        return false;
    const auto start = IsLeftOrRight(TabPosition()) ? &TRect::Top : &TRect::Left;
    return std::ranges::any_of(layout.Tabs, [&](const TabPlace& other) {
        return other.DisplayRow == next_row && other.NormalRect.*start == place.NormalRect.*start;
    });
}

}  // namespace kwv
