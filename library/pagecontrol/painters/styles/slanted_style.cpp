#include "library/pagecontrol/painters/styles/slanted_style.h"

#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/look/edges.h"
#include "library/pagecontrol/painters/tab_colors.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {
namespace {

constexpr TqvTabSlantPosition LeftEnd = TqvTabSlantPosition::Left;
constexpr TqvTabSlantPosition RightEnd = TqvTabSlantPosition::Right;

constexpr int CutCornerSize = 6;
constexpr int PlainCornerSize = 2;
constexpr int HotMarkWidth = 4;
// In the embedded look, so much of the page's colour lies between the rows and the page area.
constexpr int EmbeddedBand = 2;

int CountOf(TqvTabSlantPositions ends) { return ends.testFlag(LeftEnd) + ends.testFlag(RightEnd); }

TRect GetMainTabJointRect(const TqvTab& tab) { return StripTowardsPage(tab.GetShownRect(), tab.GetEffectiveSide(), 1); }

}  // namespace

// --- measures

int TqvPCSlantedPainter::SlantWidth() const {
    return Control().TabSlants().Kind() == TqvTabSlantKind::Slant ? Control().Layout().TabHeight - 1 : CutCornerSize;
}

bool TqvPCSlantedPainter::HasCutCorners() const {
    return Control().TabSlants().Kind() == TqvTabSlantKind::CutCorner && Control().TabSlants().Positions();
}

TqvTabSlantPositions TqvPCSlantedPainter::GetRowEndSlants() const {
    const TqvTabSlants& slants = Control().TabSlants();
    return slants.Kind() == TqvTabSlantKind::Slant && !Control().Rotate() ? slants.Positions() : TqvTabSlantPositions();
}

int TqvPCSlantedPainter::GetMinSlantedFrameWidth() const {
    if (Control().Rotate())
        return 0;
    const int ends = CountOf(Control().TabSlants().Positions());
    return HasCutCorners() ? ends * (SlantWidth() - 1) + 6 : ends * (SlantWidth() - 2) + 8;
}

TabMargins TqvPCSlantedPainter::GetUprightMargins() const {
    if (Control().Rotate()) {
        const int cut = HasCutCorners() ? 1 : 0;
        const MarginPair ends{2, 6 + cut};
        return {.Image = {2 + cut, 2 + cut}, .Text = {4, 2}, .Content = ends, .MinContent = ends, .ImageTextGap = 3};
    }
    const TqvTabSlantPositions cut = Control().TabSlants().Positions();
    const MarginPair ends{cut & LeftEnd ? SlantWidth() : 3, cut & RightEnd ? SlantWidth() : 3};
    return {.Image = {4, 1}, .Text = {5, 1}, .Content = ends, .MinContent = ends, .ImageTextGap = 3};
}

TabMargins TqvPCSlantedPainter::GetTabMargins(const TqvTab& tab) const {
    TabMargins margins = GetUprightMargins();
    if (Control().Rotate() ? GetPageSide(tab) == Sides::Right
                           : Control().Orientation().CaptionDirection() == Rotation::Right)
        margins.Content = margins.MinContent = margins.Content.Swapped();
    return margins;
}

int TqvPCSlantedPainter::MeasureTabContentHeight() const {
    const TabMargins margins = GetUprightMargins();
    return std::max(GetMaxCaptionHeight() + margins.Text.Sum(), GetBorderedImageSize().Height + margins.Image.Sum());
}

int TqvPCSlantedPainter::GetTabNonTextWidth(int image_room) const {
    return std::max(GetUprightMargins().Content.Sum() + image_room, GetMinSlantedFrameWidth());
}

int TqvPCSlantedPainter::GetMinTabWidth(const TqvTab* tab) const { return GetTabNonTextWidth(GetImageRoom(tab)); }

int TqvPCSlantedPainter::MeasureTabWidth(const TqvTab& tab) const {
    const int image_room = GetImageRoom(&tab);
    const int least = GetTabNonTextWidth(image_room);
    if (Control().TabWidth() > 0 || tab.Caption().isEmpty())
        return std::max(Control().TabWidth(), least);
    return least + MeasureCaption(tab) + (image_room > 0 ? GetUprightMargins().ImageTextGap : 0);
}

TPoint TqvPCSlantedPainter::GetTabSpacing() const {
    const int slants = CountOf(GetRowEndSlants());
    const int between_tabs = slants > 0 ? -(SlantWidth() / 2) * slants : 1;
    return Control().Rotate() ? TPoint{-RowOverlap, between_tabs} : TPoint{between_tabs, -RowOverlap};
}

TRect TqvPCSlantedPainter::GetTabsAreaMargins() const {
    const int left = GetRowEndSlants().testFlag(LeftEnd);
    const int right = GetRowEndSlants().testFlag(RightEnd);
    return IsLeftOrRight(TabPosition()) ? TRect{0, right, 0, left} : TRect{left, 0, right, 0};
}

// Together with the margins, two pixels at either end.
TRect TqvPCSlantedPainter::GetEmbeddedTabsOffset() const {
    const TRect margins = TurnInsetsBack(GetTabsAreaMargins(), TabPosition());
    return {2 - margins.Left, 2, 2 - margins.Right, 0};
}

// --- the shape of a tab

// From the foot of the left end over the top to the foot of the right end.
Figure TqvPCSlantedPainter::GetTabFigure(const TqvTab& tab) const {
    using enum TLinePosition;
    const TSize size = GetOrientedSize(tab.GetAdjustedRect(), tab.GetEffectiveSide());
    const int right = size.Width - 1;
    const int bottom = size.Height - 1;
    const auto is_slanted = [&](TqvTabSlantPosition end) { return GetRowEndSlants().testFlag(end); };
    const auto corner_at = [&](TqvTabSlantPosition end) {
        if (is_slanted(end))
            return bottom;
        return !HasCutCorners() ? PlainCornerSize : Control().TabSlants().Positions() & end ? CutCornerSize : 0;
    };
    const int left_corner = corner_at(LeftEnd);
    const int right_corner = corner_at(RightEnd);

    Figure figure{{{0, bottom}}, {}};
    if (!is_slanted(LeftEnd))
        figure.LineTo({0, left_corner}, L);
    if (left_corner > 0)
        figure.LineTo({left_corner, 0}, LT);
    figure.LineTo({right - right_corner, 0}, T);
    if (right_corner > 0)
        figure.LineTo({right, right_corner}, RT);
    if (!is_slanted(RightEnd))
        figure.LineTo({right, bottom}, R);
    return figure;
}

QRegion TqvPCSlantedPainter::GetTabFigureRegion(const TqvTab& tab, FigurePart part) const {
    return CreateTransformedFigureRegion(tab.GetAdjustedRect(), GetTabFigure(tab), tab.GetEffectiveSide(), part);
}

QRegion TqvPCSlantedPainter::GetTabClipRegion(const TqvTab& tab) const {
    const QRegion region = GetTabFigureRegion(tab, FigurePart::WithOutline) & tab.GetShownRect().ToQt();
    return tab.IsMain() && tab.IsShown() ? region + GetMainTabJointRect(tab).ToQt() : region;
}

// The current tab lies on top. Of others that overlap, the one in a row nearer to the page does, then the earlier one.
bool TqvPCSlantedPainter::IsTabHit(const TqvTab& tab, TPoint at) const {
    const auto has_point = [&](const TqvTab& other) {
        return other.GetShownRect().Contains(at) && GetTabClipRegion(other).contains(at.ToQt());
    };
    const auto depth = [&](const TqvTab& other) {
        const int near_rows = Control().Layout().NearRowCount;
        const int row = other.Place().DisplayRow;
        return std::tuple(!other.IsMain(), row < near_rows ? near_rows - row : row - near_rows, other.VisibleIndex());
    };
    if (!has_point(tab))
        return false;
    const TabRange shown = Control().GetShownRange();
    for (int index = shown.First; index <= shown.Last; ++index)
        if (const TqvTab& other = Control().VisibleTab(index); depth(other) < depth(tab) && has_point(other))
            return false;
    return true;
}

// --- painting tabs

TColor TqvPCSlantedPainter::GetDefaultTabColor(const TqvTab&) const {
    return Control().EmbeddedLook() ? clBtnFace : Control().Color();
}

// From the page outwards, as the inner rows cover the feet of the outer ones.
void TqvPCSlantedPainter::DrawTabs(TCanvas& canvas) const {
    if (const TqvTab* const main = MainTab())
        DrawTab(canvas, *main);
    std::vector<TabRange> rows = GetShownRows();
    std::reverse(rows.begin(), rows.begin() + Control().Layout().NearRowCount);
    for (const TabRange row : rows)
        DrawTabRow(canvas, row);
}

void TqvPCSlantedPainter::DrawTabRow(TCanvas& canvas, TabRange row) const {
    for (int index = row.First; index <= row.Last; ++index)
        if (index != Control().MainTab())
            DrawTab(canvas, Control().VisibleTab(index));
    if (!row.IsEmpty() && Control().VisibleTab(row.First).IsShown())
        DrawRowLines(canvas, Control().VisibleTab(row.First), Control().VisibleTab(row.Last));
}

// A row stands on a line. At a slanted end another one runs up to the row further out.
void TqvPCSlantedPainter::DrawRowLines(TCanvas& canvas, const TqvTab& first, const TqvTab& last) const {
    const TabLayout& layout = Control().Layout();
    const TqvTabPosition side = first.GetEffectiveSide();
    const int row = first.Place().DisplayRow;
    const bool is_outer_row = row == (IsBottomOrRight(side) ? layout.RowCount - 1 : 0);
    const bool is_page_row = row == (IsBottomOrRight(side) ? layout.NearRowCount : layout.NearRowCount - 1);
    const bool is_vertical = IsLeftOrRight(side);
    const TqvTabSlantPositions slants = GetRowEndSlants();

    TRect rect = TRect::FromQt(first.GetShownRect().ToQt() | last.GetShownRect().ToQt());
    if (is_page_row || slants & LeftEnd)
        (is_vertical ? rect.Bottom : rect.Left) = is_vertical ? Control().Height() : 0;
    if (is_page_row || slants & RightEnd)
        (is_vertical ? rect.Top : rect.Right) = is_vertical ? 0 : Control().Width();
    rect = Deflated(rect, {0, RowOverlap, 0, -1}, side);

    const auto draw_line = [&](Sides edge) {
        FrameRect(canvas, rect, GetBorderColor(), 1, edge);
        canvas.ExcludeClip(EdgeStrip(rect, edge, 1));
    };
    if (!is_outer_row && slants & LeftEnd)
        draw_line(is_vertical ? Sides::Bottom : Sides::Left);
    if (!is_outer_row && slants & RightEnd)
        draw_line(is_vertical ? Sides::Top : Sides::Right);
    draw_line(PageEdge(side));
}

void TqvPCSlantedPainter::DrawTabBody(TCanvas& canvas, const TqvTab& tab) const {
    DrawTabOutline(canvas, tab);
    {
        const SavedState saved(canvas);
        SetClipRegion(canvas, GetTabFigureRegion(tab, FigurePart::InsideOutline), CombineRegion::Intersect);
        FillTabBackground(canvas, tab);
        DrawHotTabMark(canvas, tab);
    }
    if (tab.IsMain())
        DrawMainTabJoint(canvas, tab);
}

void TqvPCSlantedPainter::DrawTabOutline(TCanvas& canvas, const TqvTab& tab) const {
    DrawTransformedPolyline(canvas, tab.GetAdjustedRect(), GetTabFigure(tab).Points, tab.GetEffectiveSide(),
                            GetBorderColor());
}

void TqvPCSlantedPainter::FillTabBackground(TCanvas& canvas, const TqvTab& tab) const {
    const TColor color = GetTabColor(tab);
    if (!Control().Has(TqvPCOption::Gradient) || (tab.IsMain() && !(tab.IsHot() && UsesHotMainTabGradient())))
        return canvas.FillRect(tab.GetAdjustedRect(), color);
    const TqvTabPosition side = tab.GetEffectiveSide();
    TColor first = IncreaseColorBrightness(color, tab.IsHot() ? 20 : 13);
    TColor second = tab.IsHot() ? color : ScaleColorPercent(color, 90);
    if (tab.IsMain() && IsBottomOrRight(side))  // it meets the page in its own colour
        std::swap(first, second);
    canvas.Gradient(tab.GetAdjustedRect(), first, second, IsLeftOrRight(side));
}

void TqvPCSlantedPainter::DrawHotTabMark(TCanvas& canvas, const TqvTab& tab) const {
    if (tab.IsHot() || tab.IsMain())
        canvas.FillRect(EdgeStrip(tab.GetAdjustedRect(), OuterEdge(tab.GetEffectiveSide()), HotMarkWidth), clHighlight);
}

void TqvPCSlantedPainter::DrawMainTabJoint(TCanvas& canvas, const TqvTab& tab) const {
    canvas.FillRect(GetMainTabJointRect(tab), GetTabColor(tab));
    const TRect rect = tab.GetAdjustedRect();
    const TqvTabPosition side = tab.GetEffectiveSide();
    const auto [width, height] = GetOrientedSize(rect, side);
    if (!(GetRowEndSlants() & LeftEnd))
        DrawTransformedPolyline(canvas, rect, {{0, height}}, side, GetBorderColor());
    if (!(GetRowEndSlants() & RightEnd))
        DrawTransformedPolyline(canvas, rect, {{width - 1, height}}, side, GetBorderColor());
}

TRect TqvPCSlantedPainter::GetTabFocusBounds(const TqvTab&, const TabContentData& content) const {
    const TRect& caption = content.CaptionRect;
    if (caption.IsEmpty())
        return {};
    return Control().Orientation().IsTabTextVertical() ? caption.Inflated(2, 3) : caption.Inflated(3, 2);
}

// --- the navigator

NavigatorMetrics TqvPCSlantedPainter::GetNavigatorMetrics() const {
    const bool is_embedded = Control().EmbeddedLook();
    return {.ButtonHeight = 17,
            .ArrowWidth = 17,
            .GoDialogWidth = 13,
            .CloseWidth = 16,
            .ArrowGap = 1,
            .GoDialogGap = 1,
            .CloseGap = 3,
            .ToTabsGap = 1,
            .OffsetAcross = is_embedded ? 2 : 1,
            .OffsetAlong = is_embedded ? 2 : 0};
}

TRect TqvPCSlantedPainter::DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    return DrawPlainRing(canvas, rect, IsUnderMouse(state) ? clBlack : clBtnShadow);
}

TColor TqvPCSlantedPainter::GetNavigatorButtonColor(ButtonState state) const {
    switch (state) {
        case ButtonState::Hot: return BlendColorsPercent(clBtnFace, clWhite, 35);
        case ButtonState::Pressed: return BlendColorsPercent(clBtnFace, clBlack, 90);
        default: return clBtnFace;
    }
}

TColor TqvPCSlantedPainter::GetNavigatorGlyphColor(ButtonState state) const {
    if (LooksDisabled(state))
        return clBtnShadow;
    return state == ButtonState::Pressed ? BlendColorsPercent(Control().Color(), clWhite, 10) : clBtnText;
}

TqvPCNavigatorGlyphInfo TqvPCSlantedPainter::GetNavigatorGlyphInfo(ButtonState state) const {
    const TColor color = GetNavigatorGlyphColor(state);
    return {.BrushColor = color, .PenColor = color, .ThinCloseGlyph = true};
}

// --- the page

// Without a frame, the lines of the rows next to the page take its place.
TRect TqvPCSlantedPainter::GetPageAreaInsets() const {
    TRect insets = TqvPCStandardPainter::GetPageAreaInsets();
    if (!ShowsRows())
        return insets;
    if (Control().EmbeddedLook())
        insets.Top += EmbeddedBand;
    if (!HasFrame()) {
        ++insets.Top;
        if (Control().HasOppositeRows())
            ++insets.Bottom;
    }
    return insets;
}

TColor TqvPCSlantedPainter::GetPageAreaColor() const {
    if (!Control().EmbeddedLook() || !MainTab())
        return TqvPCStandardPainter::GetPageAreaColor();
    const TColor own = GetTabBaseColor(*MainTab());
    return own == clDefault ? clBtnFace : own;
}

TRect TqvPCSlantedPainter::GetFilledPageRect() const {
    const int band = Control().EmbeddedLook() && ShowsRows() ? EmbeddedBand : 0;
    return Deflated(GetDisplayRect(), {0, -band, 0, 0}, TabPosition());
}

void TqvPCSlantedPainter::DrawFrame(TCanvas& canvas) const {
    DrawPlainRing(canvas, GetFilledPageRect().Inflated(1, 1), GetBorderColor());
}

void TqvPCSlantedPainter::FillPageArea(TCanvas& canvas) const {
    canvas.FillRect(GetFilledPageRect(), GetPageAreaColor());
}

}  // namespace kwv
