#include "library/pagecontrol/painters/styles/tabs_style.h"

#include "library/foundation/look/native_parts.h"
#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {
namespace {

// clang-format off
// The light always comes from the upper left, so each side has its own outline.
constexpr Stroke RaisedOutlines[4][4] = {
    {{clBtnHighlight, {{0, -1}, {0, 2}, {2, 0}, {-3, 0}}},         // on top
     {cl3DLight,      {{1, -1}, {1, 2}, {2, 1}, {-3, 1}}},
     {cl3DDkShadow,   {{-1, -1}, {-1, 2}, {-2, 1}}},
     {clBtnShadow,    {{-2, -1}, {-2, 2}}}},
    {{clBtnHighlight, {{0, 0}, {0, -3}, {1, -2}}},                 // at the bottom
     {cl3DLight,      {{1, 0}, {1, -3}}},
     {cl3DDkShadow,   {{2, -1}, {-3, -1}, {-1, -3}, {-1, 0}}},
     {clBtnShadow,    {{2, -2}, {-3, -2}, {-2, -3}, {-2, 0}}}},
    {{clBtnHighlight, {{0, -3}, {0, 2}, {2, 0}, {-1, 0}}},         // on the left
     {cl3DLight,      {{1, -3}, {1, 2}, {2, 1}, {-1, 1}}},
     {cl3DDkShadow,   {{2, -2}, {3, -1}, {-1, -1}}},
     {clBtnShadow,    {{1, -2}, {2, -1}, {3, -2}, {-1, -2}}}},
    {{clBtnHighlight, {{0, 0}, {-3, 0}, {-2, 1}}},                 // on the right
     {cl3DLight,      {{0, 1}, {-3, 1}}},
     {cl3DDkShadow,   {{0, -1}, {-3, -1}, {-1, -3}, {-1, 2}}},
     {clBtnShadow,    {{0, -2}, {-3, -2}, {-2, -3}, {-2, 2}}}},
};
// clang-format on

// How far the current tab stands out of its row.
constexpr TRect MainTabGrowth{2, 2, 2, 1};
constexpr TRect IntoPage{0, 0, 0, -1};

constexpr StylePart PanePart{StyleClass::Tab, 9, 0};

StylePart NavigatorPart(NavigatorGlyph glyph, TqvPCNavigatorButtonState state) {
    using enum TqvButtonState;
    constexpr TqvButtonState States[] = {Normal, Pressed, Hot, Disabled};
    constexpr int SpinParts[] = {1, 2, 4, 3, 2};
    if (glyph == NavigatorGlyph::Close)
        return SmallClosePart(States[std::size_t(state)]);
    return {StyleClass::Spin, SpinParts[std::size_t(glyph)], StateIn(PlainStates, States[std::size_t(state)])};
}

int NativeStateOf(const TqvTab& tab) { return tab.IsMain() ? 3 : tab.IsHot() ? 2 : 1; }

// The native look knows only tabs on top. For another side, what is shown of the tab is turned to the top, drawn over,
// and turned back.
void DrawNativeTabItem(TCanvas& canvas, StylePart part, const TRect& rect, const TRect& shown, TqvTabPosition side) {
    if (side == TqvTabPosition::Top) {
        DrawPart(canvas, part, rect);
        return;
    }
    const TRect whole{0, 0, shown.Width(), shown.Height()};
    QImage picture = canvas.MakeBuffer({whole.Right, whole.Bottom});
    TCanvas(picture).CopyRect(whole, canvas, shown);
    const bool flip = side != TqvTabPosition::Right;
    picture = Rotated(picture, IsLeftOrRight(side) ? Rotation::Left : Rotation::None, flip);

    TRect place = rect.MovedBy(-shown.TopLeft());
    if (IsLeftOrRight(side))
        place = RectTransposed(place);
    if (IsBottomOrRight(side))
        place = place.MovedBy(0, GetOrientedSize(shown, side).Height - place.Bottom - place.Top);
    {
        TCanvas on_top(picture);
        DrawPart(on_top, part, place);
    }
    const Rotation back = ForSide<Rotation>({Rotation::None, Rotation::None, Rotation::Left, Rotation::Right}, side);
    canvas.DrawImage(shown, Rotated(picture, back, flip), whole);
}

// The current tab goes on for a pixel, over the inner line of the frame.
TRect WithJoint(const TRect& rect, const TqvTab& tab) {
    return tab.IsMain() && !rect.IsEmpty() ? Deflated(rect, IntoPage, tab.GetEffectiveSide()) : rect;
}

}  // namespace

// --- measures

int TqvPCTabsPainter::MeasureTabContentHeight() const {
    return TqvPCStandardPainter::MeasureTabContentHeight() - (Control().Rotate() ? 2 : 3);
}

TabMargins TqvPCTabsPainter::GetTabMargins(const TqvTab& tab) const {
    TabMargins margins = TqvPCStandardPainter::GetTabMargins(tab);
    const Sides page = GetPageSide(tab);
    const bool is_rotated_main = tab.IsMain() && Control().Rotate();
    margins.Content = is_rotated_main ? MarginPair{4, 5} : tab.IsMain() ? MarginPair{5, 5} : MarginPair{3, 3};
    if (is_rotated_main)
        margins.ImageOnly = {1, 2};
    if (page == Sides::Top) {
        ++margins.Image.After;
        ++margins.Text.After;
    } else if (page == Sides::Right) {
        margins.Content = margins.Content.Swapped();
        margins.ImageOnly = margins.ImageOnly.Swapped();
    } else if (page == Sides::Left && tab.IsMain() && IsNativePainting()) {
        margins.Content = margins.Content.Shifted(-1);  // a native tab begins with its joint
    }
    margins.MinContent = margins.Content;
    return margins;
}

TRect TqvPCTabsPainter::GetTabRectAdjustment(const TqvTab& tab) const {
    if (!tab.IsMain())
        return {};
    const auto [left, top, right, bottom] = TurnInsets(MainTabGrowth, tab.GetEffectiveSide());
    return {-left, -top, right, bottom};
}

// The rows leave room around them for the current tab.
TqvPCTabsArea TqvPCTabsPainter::CalculateTabsArea(TqvPCNavigatorButtons buttons) const {
    const TqvTabPosition side = TabPosition();
    const TRect bounds = GetRoomBesideNavigator(buttons, Control().EmbeddedLook() ? GetEmbeddedTabsOffset() : TRect{});
    const TRect rows = Deflated(bounds, {2, 2, 2, 0}, side);
    return {.AreaRect = bounds,
            .NearExtra = IsBottomOrRight(side) ? 0 : 1,
            .FarExtra = IsBottomOrRight(side) ? -1 : 0,
            .RowLength = GetOrientedSize(rows, side).Width,
            .StartPoint = rows.TopLeft(),
            .EndPoint = {rows.Right, rows.Bottom}};
}

// --- tabs

// The current tab lies over all others, whenever it is painted.
QRegion TqvPCTabsPainter::GetTabClipRegion(const TqvTab& tab) const {
    const QRegion region = WithJoint(tab.GetShownRect(), tab).ToQt();
    const TqvTab* const main = MainTab();
    return main && main != &tab ? region - GetTabClipRegion(*main) : region;
}

void TqvPCTabsPainter::DrawTabBody(TCanvas& canvas, const TqvTab& tab) const {
    if (IsNativePainting())
        return DrawNativeTabItem(canvas, GetTabThemeState(tab), WithJoint(tab.GetAdjustedRect(), tab),
                                 WithJoint(tab.GetShownRect(), tab), tab.GetEffectiveSide());
    canvas.FillRect(Deflated(tab.GetAdjustedRect(), {2, 2, 2, 0}, tab.GetEffectiveSide()), GetTabColor(tab));
    DrawTabCorners(canvas, tab);
    DrawClassicTabOutline(canvas, tab);
}

void TqvPCTabsPainter::DrawClassicTabOutline(TCanvas& canvas, const TqvTab& tab) const {
    for (const Stroke& stroke : ForSide(RaisedOutlines, tab.GetEffectiveSide()))
        DrawStroke(canvas, tab.GetAdjustedRect(), stroke);
    if (tab.IsMain())
        DrawMainTabJoint(canvas, tab);
}

// What shows behind the two cut corners: the control, or the tabs of a row further out.
void TqvPCTabsPainter::DrawTabCorners(TCanvas& canvas, const TqvTab& tab) const {
    const TqvTabPosition side = tab.GetEffectiveSide();
    const bool is_outermost = tab.Place().DisplayRow == (IsBottomOrRight(side) ? Control().Layout().RowCount - 1 : 0);
    const auto behind = [&](const TqvTab* neighbour) {
        return is_outermost || (tab.IsMain() && !Control().Rotate() && !neighbour) ? Control().Color() : clBtnFace;
    };
    TColor start = behind(PreviousInRow(tab));
    TColor end = behind(NextInRow(tab));
    if (IsLeftOrRight(side) && Control().Has(TqvPCOption::TopToBottomText))
        std::swap(start, end);
    const TRect rect = tab.GetAdjustedRect();
    const int last = GetOrientedSize(rect, side).Width - 1;
    DrawTransformedPolyline(canvas, rect, {{0, 1}, {0, 0}, {1, 0}}, side, start);
    DrawTransformedPolyline(canvas, rect, {{last - 1, 0}, {last, 0}, {last, 1}}, side, end);
}

// Opens the inner line of the frame. Its two pixels at either end carry the frame's lines round the corner.
void TqvPCTabsPainter::DrawMainTabJoint(TCanvas& canvas, const TqvTab& tab) const {
    const TqvTabPosition side = tab.GetEffectiveSide();
    const bool is_vertical = IsLeftOrRight(side);
    const Sides start = is_vertical ? Sides::Top : Sides::Left;
    const Sides end = is_vertical ? Sides::Bottom : Sides::Right;
    const TRect joint = StripTowardsPage(tab.GetAdjustedRect(), side, 1);
    canvas.FillRect(joint, GetTabColor(tab));

    if ((is_vertical ? joint.Top : joint.Left) == 0)
        DrawBorderLines(canvas, joint, {{start, clBtnHighlight}, {start, cl3DLight}});
    else if (!IsBottomOrRight(side))
        canvas.FillRect(EdgeStrip(joint, start, 2), cl3DLight);

    if (is_vertical ? joint.Bottom == Control().Height() : joint.Right == Control().Width())
        DrawBorderLines(canvas, joint, {{end, cl3DDkShadow}, {end, clBtnShadow}});
    else if (IsBottomOrRight(side))
        canvas.FillRect(EdgeStrip(joint, end, 2), clBtnShadow);
}

TRect TqvPCTabsPainter::GetTabFocusBounds(const TqvTab& tab, const TabContentData&) const {
    return Deflated(tab.GetAdjustedRect(), MainTabGrowth, tab.GetEffectiveSide());
}

// --- the navigator

NavigatorMetrics TqvPCTabsPainter::GetNavigatorMetrics() const {
    NavigatorMetrics metrics = TqvPCStandardPainter::GetNavigatorMetrics();
    if (IsNativePainting()) {
        constexpr int Size = 17;
        const StylePart down = NavigatorPart(NavigatorGlyph::GoDialog, ButtonState::Normal);
        metrics = {Size, Size, SizeOr(VisualStyleFor(down.Class), down, {Size, Size}).Width, Size};
    }
    metrics.OffsetAcross = metrics.OffsetAlong = Control().EmbeddedLook() ? 2 : 0;
    return metrics;
}

TPoint TqvPCTabsPainter::GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize) const {
    return GetFixedNavigatorGlyphOffset(glyph, state, TabPosition());
}

void TqvPCTabsPainter::DrawNavigatorButton(TCanvas& canvas, TqvPCNavigatorButton button, const TRect& rect) const {
    const ButtonState state =
        IsEnabledInEffect(Control()) ? Control().NavigatorButtonState(button) : ButtonState::Disabled;
    const StylePart part = NavigatorPart(GlyphOf(button, TabPosition()), state);
    if (!IsNativePainting() || !DrawPart(canvas, part, rect))
        TqvPCStandardPainter::DrawNavigatorButton(canvas, button, rect);
}

// --- the page

int TqvPCTabsPainter::GetMinFrameSize() const {
    return Control().EmbeddedLook() ? GetFrameThickness() + 3 : TqvPCStandardPainter::GetMinFrameSize();
}

// The rows overlap the frame by a pixel.
TRect TqvPCTabsPainter::GetTabRowsInsets() const {
    TRect insets = TqvPCStandardPainter::GetTabRowsInsets();
    if (ShowsRows())
        --insets.Top;
    return insets;
}

TRect TqvPCTabsPainter::GetPageAreaInsets() const {
    if (IsNativePainting()) {
        const TRect rows = GetTabRowsInsets();
        const TRect pane = TurnInsetsBack(GetThemedContentOffset(), TabPosition());
        return {rows.Left + pane.Left, rows.Top + pane.Top, rows.Right + pane.Right, rows.Bottom + pane.Bottom};
    }
    TRect insets = TqvPCStandardPainter::GetPageAreaInsets();
    if (Control().EmbeddedLook())
        insets.Top += 3 - GetFrameThickness();
    return insets;
}

// Native tabs may be transparent in places, so their page is painted under them.
void TqvPCTabsPainter::PaintParts(TCanvas& canvas) const {
    if (!IsNativePainting())
        return TqvPCStandardPainter::PaintParts(canvas);
    DrawNativePageFrame(canvas);
    PaintTabRows(canvas);
}

void TqvPCTabsPainter::DrawFrame(TCanvas& canvas) const {
    TqvPCStandardPainter::DrawFrame(canvas);
    if (Control().EmbeddedLook())
        canvas.FillRect(GetPageFrameRect().Inflated(-GetFrameThickness(), -GetFrameThickness()), clBtnFace);
}

// --- the native look

bool TqvPCTabsPainter::IsNativePainting() const {
    return LookAndFeel().NativeStyle() && VisualStyleFor(StyleClass::Tab);
}

// Tabs at the ends of a row have parts of their own.
StylePart TqvPCTabsPainter::GetTabThemeState(const TqvTab& tab) const {
    const auto part = [&](int other, int main) {
        return StylePart{StyleClass::Tab, tab.IsMain() ? main : other, NativeStateOf(tab)};
    };
    if (Control().EmbeddedLook())
        return part(1, 5);
    if (!PreviousInRow(tab))
        return part(2, 6);
    if (Control().MultiLine() && !Control().RaggedRight())
        return NextInRow(tab) ? part(1, 5) : part(3, 7);
    return tab.VisibleIndex() == Control().VisibleTabCount() - 1 ? part(3, 5) : part(1, 5);
}

TRect TqvPCTabsPainter::GetThemedContentOffset() const { return InsetsOf(*VisualStyleFor(StyleClass::Tab), PanePart); }

TColor TqvPCTabsPainter::GetTabTextColor(const TqvTab& tab) const {
    if (tab.Highlighted() && IsNativePainting())
        return ColorOr({StyleClass::Tab, 1, NativeStateOf(tab)}, StyleColor::Text, Control().Font().Color);
    return TqvPCStandardPainter::GetTabTextColor(tab);
}

void TqvPCTabsPainter::DrawTabText(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const {
    if (!IsNativePainting() || !tab.IsEnabledInEffect())
        return TqvPCStandardPainter::DrawTabText(canvas, tab, rect);
    VisualStyleFor(StyleClass::Tab)
        ->DrawText(canvas, GetTabThemeState(tab), Control().TabText(tab), rect, int(CaptionFormat));
}

void TqvPCTabsPainter::DrawNativePageFrame(TCanvas& canvas) const {
    const TRect frame = GetPageFrameRect();
    if (frame.IsEmpty())
        return;
    const TRect insets = GetThemedContentOffset();
    const TRect rect = RectFromBounds(frame.Left, frame.Top, std::max(frame.Width(), insets.Left + insets.Right),
                                      std::max(frame.Height(), insets.Top + insets.Bottom));
    if (VisualStyleFor(StyleClass::Tab)->IsPartlyTransparent(PanePart))
        PaintBackground(canvas);
    DrawPart(canvas, PanePart, rect);
}

void TqvPCTabsPainter::PaintPageBackground(TCanvas& canvas, const TControl& page) const {
    DrawPart(canvas, PanePart, GetPageFrameRect().Inflated(2, 2).MovedBy(-page.Left(), -page.Top()));
}

}  // namespace kwv
