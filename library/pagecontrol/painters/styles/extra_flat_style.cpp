#include "library/pagecontrol/painters/styles/extra_flat_style.h"

#include "library/foundation/drawing/canvas.h"
#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_colors.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {
namespace {

// How far a row reaches beyond its tabs, away from the page.
constexpr int RowMargin = 3;

// Of the current tab.
constexpr TRect FocusInsets[4] = {{0, 0, 1, -1}, {1, -1, 1, 1}, {0, 0, -1, 1}, {-1, 1, 1, 1}};

// In the order of NavigatorGlyph.
constexpr TPoint GlyphOffsets[] = {{2, 5}, {2, 3}, {5, 2}, {3, 2}, {3, 4}, {2, 3}};

}  // namespace

// --- measures

int TqvPCExtraFlatPainter::MeasureTabContentHeight() const {
    return TqvPCStandardPainter::MeasureTabContentHeight() - 3;
}

int TqvPCExtraFlatPainter::MeasureTabHeight() const {
    return std::max(GetNaturalTabHeight(), Control().TabHeight() - 4);
}

int TqvPCExtraFlatPainter::GetMinTabWidth(const TqvTab* tab) const { return GetTabNonTextWidth(GetImageRoom(tab)); }

int TqvPCExtraFlatPainter::MeasureTabWidth(const TqvTab& tab) const {
    const int least = GetMinTabWidth(&tab);
    if (Control().TabWidth() > 0)
        return std::max(Control().TabWidth(), least);
    return least + MeasureCaption(tab) + 9 + (tab.Caption().isEmpty() ? 12 : 0);
}

TabMargins TqvPCExtraFlatPainter::GetTabMargins(const TqvTab& tab) const {
    const MarginPair ends = tab.IsMain() ? MarginPair{3, 3} : MarginPair{2, 2};
    return {.Image = {}, .Text = {GetPageSide(tab) == Sides::Top ? 0 : 2, 0}, .Content = ends, .MinContent = ends};
}

TPoint TqvPCExtraFlatPainter::GetTabSpacing() const {
    const int between_rows = GetRowBandLineCount() + RowMargin;
    return Control().Rotate() ? TPoint{between_rows, GetTabGap()} : TPoint{GetTabGap(), between_rows};
}

TRect TqvPCExtraFlatPainter::GetTabRectAdjustment(const TqvTab& tab) const {
    return tab.IsMain() ? TRect{-1, -1, 1, 1} : TRect{};
}

TqvPCTabsArea TqvPCExtraFlatPainter::CalculateTabsArea(TqvPCNavigatorButtons buttons) const {
    const TqvTabPosition side = TabPosition();
    const int border = HasTabsAreaBorder() ? GetFrameThickness() : 0;
    const TRect rows = Deflated(GetRoomBesideNavigator(buttons, {}), {6, RowMargin + border, 6, border}, side);
    return {.AreaRect = Deflated(rows, {-1, -1, -1, 0}, side),
            .NearExtra = IsBottomOrRight(side) ? 0 : 1,
            .FarExtra = IsBottomOrRight(side) ? -1 : 0,
            .RowGap = GetTabSpacing().Y - 1,
            .RowLength = GetOrientedSize(rows, side).Width,
            .StartPoint = rows.TopLeft(),
            .EndPoint = {rows.Right, rows.Bottom}};
}

// --- rows

TColor TqvPCExtraFlatPainter::GetTabsAreaColor() const {
    return Control().EmbeddedLook() ? Control().Color() : LightBtnFaceColor();
}

TRect TqvPCExtraFlatPainter::GetTabRowRect(const TqvTab& tab) const {
    const TRect own = tab.GetNormalRect();
    const TRect row = IsLeftOrRight(TabPosition()) ? TRect{own.Left, 0, own.Right, Control().Height()}
                                                   : TRect{0, own.Top, Control().Width(), own.Bottom};
    const int border = HasTabsAreaBorder() ? 1 : 0;
    return Deflated(row, {border, -RowMargin, border, -GetRowBandLineCount()}, TabPosition());
}

void TqvPCExtraFlatPainter::FillTabsRowArea(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, GetTabsAreaColor());
}

TRect TqvPCExtraFlatPainter::DrawRowBandLines(TCanvas& canvas, const TRect& rect, int) const {
    const Sides edge = PageEdge(TabPosition());
    const TColor innermost = IsBottomOrRight(TabPosition()) ? clBlack : clWhite;
    return DrawBorderLines(canvas, rect, {{edge, clBtnFace}, {edge, clBtnFace}, {edge, innermost}});
}

void TqvPCExtraFlatPainter::DrawTabs(TCanvas& canvas) const {
    for (const TabRange row : GetShownRows()) {
        if (row.IsEmpty())
            continue;
        const TqvTab& first = Control().VisibleTab(row.First);
        const TRect rect = GetTabRowRect(first);
        FillTabsRowArea(canvas, DrawRowBandLines(canvas, rect, first.Place().DisplayRow));
        for (int index = row.First; index <= row.Last; ++index) {
            const TqvTab& tab = Control().VisibleTab(index);
            DrawTab(canvas, tab);
            if (index < row.Last && !tab.IsMain() && index + 1 != Control().MainTab())
                DrawTabSeparator(canvas, GetSeparatorRect(tab));
        }
        canvas.ExcludeClip(rect);
    }
}

// --- tabs

TColor TqvPCExtraFlatPainter::GetDefaultTabColor(const TqvTab& tab) const {
    return tab.IsMain() ? clBtnFace : GetTabsAreaColor();
}

void TqvPCExtraFlatPainter::DrawTabBody(TCanvas& canvas, const TqvTab& tab) const {
    FillTab(canvas, tab, tab.IsMain() ? DrawActiveTabHighlight(canvas, tab) : tab.GetAdjustedRect());
}

// Around the other tabs a line of their row is left.
void TqvPCExtraFlatPainter::FillTab(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const {
    canvas.FillRect(tab.IsMain() ? rect : rect.Inflated(-1, -1), GetTabColor(tab));
}

TRect TqvPCExtraFlatPainter::DrawActiveTabHighlight(TCanvas& canvas, const TqvTab& tab) const {
    const TqvTabPosition side = tab.GetEffectiveSide();
    const auto [light, dark] = GetActiveTabEdgeColors();
    const bool is_vertical = IsLeftOrRight(side);
    const Sides start = is_vertical ? Sides::Top : Sides::Left;
    const Sides end = is_vertical ? Sides::Bottom : Sides::Right;
    const TRect rect = tab.GetAdjustedRect();
    const TRect inside = DrawBorderLines(
        canvas, rect, {{start, light}, {OuterEdge(side), IsBottomOrRight(side) ? dark : light}, {end, dark}});
    if (IsBottomOrRight(side))  // the dark line of the band goes on over the foot of the light one
        canvas.SetPixel(rect.Left, rect.Top, dark);
    return inside;
}

TRect TqvPCExtraFlatPainter::GetTabFocusBounds(const TqvTab& tab, const TabContentData&) const {
    return RectInsideMargins(tab.GetAdjustedRect(), ForSide(FocusInsets, TabPosition()));
}

TRect TqvPCExtraFlatPainter::GetSeparatorRect(const TqvTab& tab) const {
    const bool is_vertical = IsLeftOrRight(TabPosition());
    const TRect own = is_vertical ? RectTransposed(tab.GetAdjustedRect()) : tab.GetAdjustedRect();
    const MarginPair margins = GetTabSeparatorMargins();
    const int start = Control().Orientation().IsRowReversed() ? own.Left - GetTabGap() : own.Right;
    const TRect rect{start, own.Top + margins.Before, start + GetTabGap(), own.Bottom - margins.After};
    return is_vertical ? RectTransposed(rect) : rect;
}

void TqvPCExtraFlatPainter::DrawTabSeparator(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, clBtnShadow);
}

// --- the navigator

NavigatorMetrics TqvPCExtraFlatPainter::GetNavigatorMetrics() const {
    return {.ButtonHeight = 13,
            .ArrowWidth = 13,
            .GoDialogWidth = 13,
            .CloseWidth = 13,
            .ArrowGap = 3,
            .CloseGap = 3,
            .OffsetAcross = 6,
            .OffsetAlong = HasTabsAreaBorder() ? GetFrameThickness() + 1 : 1};
}

TRect TqvPCExtraFlatPainter::DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    if (state == ButtonState::Pressed)
        DrawTwoColorFrame(canvas, rect, cl3DDkShadow, cl3DLight);
    else if (state == ButtonState::Hot)
        DrawTwoColorFrame(canvas, rect, cl3DLight, cl3DDkShadow);
    else
        return rect;
    return rect.Inflated(-1, -1);
}

TColor TqvPCExtraFlatPainter::GetNavigatorButtonColor(ButtonState state) const {
    return IsUnderMouse(state) ? clBtnFace : GetTabsAreaColor();
}

TColor TqvPCExtraFlatPainter::GetNavigatorGlyphColor(ButtonState state) const {
    return LooksDisabled(state) ? clBtnShadow : state == ButtonState::Pressed ? clBtnHighlight : clBtnText;
}

// A disabled arrow is hollow.
TqvPCNavigatorGlyphInfo TqvPCExtraFlatPainter::GetNavigatorGlyphInfo(ButtonState state) const {
    const TColor color = GetNavigatorGlyphColor(state);
    return {.BrushColor = state == ButtonState::Disabled ? LightBtnFaceColor() : color,
            .PenColor = color,
            .ThinCloseGlyph = true};
}

TPoint TqvPCExtraFlatPainter::GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize) const {
    const TPoint offset = GlyphOffsets[std::size_t(glyph)];
    if (glyph == NavigatorGlyph::Close && IsLeftOrRight(TabPosition()))
        return {offset.Y, offset.X};
    return glyph == NavigatorGlyph::GoDialog && state == ButtonState::Pressed ? offset + TPoint{0, 1} : offset;
}

// --- the page

TRect TqvPCExtraFlatPainter::GetTabRowsInsets() const {
    TRect insets = TqvPCStandardPainter::GetTabRowsInsets();
    if (ShowsRows() && Control().HasOppositeRows())
        insets.Bottom += RowMargin;
    return insets;
}

TRect TqvPCExtraFlatPainter::GetPageAreaInsets() const {
    TRect insets = TqvPCStandardPainter::GetPageAreaInsets();
    if (ShowsRows())
        insets.Top += HasFrame() && IsFrameOpen() ? BandWidth - 1 : BandWidth;
    return insets;
}

TColor TqvPCExtraFlatPainter::GetPageAreaColor() const {
    return Control().GetActivePageControl() ? TqvPCStandardPainter::GetPageAreaColor() : GetBackgroundColor();
}

TRect TqvPCExtraFlatPainter::GetActiveTabBandBounds() const {
    return EdgeStrip(Deflated(GetDisplayRect(), {0, -BandWidth, 0, 0}, TabPosition()), OuterEdge(TabPosition()),
                     BandWidth);
}

// The band covers two of the lines of the row beside it.
void TqvPCExtraFlatPainter::PaintParts(TCanvas& canvas) const {
    PaintPageAreaAndFrame(canvas);
    PaintTabRows(canvas);
}

void TqvPCExtraFlatPainter::PaintPageAreaAndFrame(TCanvas& canvas) const {
    if (ShowsRows()) {
        const TColor own = MainTab() ? GetTabBaseColor(*MainTab()) : clDefault;
        canvas.FillRect(GetActiveTabBandBounds(), own == clDefault ? GetDefaultBandColor() : own);
    }
    TqvPCStandardPainter::PaintPageAreaAndFrame(canvas);
}

void TqvPCExtraFlatPainter::DrawFrame(TCanvas& canvas) const {
    const SideSet open = ShowsRows() ? OuterEdge(TabPosition()) : Sides::None;
    const auto [light, dark] = GetFrameColors();
    DrawTwoColorFrame(canvas, GetPageFrameRect(), light, dark, ~open & Sides::All);
}

}  // namespace kwv
