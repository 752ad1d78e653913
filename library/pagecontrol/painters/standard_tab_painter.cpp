#include "library/pagecontrol/painters/standard_tab_painter.h"

#include "library/foundation/look/edges.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {
namespace {

struct FamilyMetrics {
    int MinTabHeight;
    TPoint Spacing;
    TabMargins Margins;
    TabMargins ActiveMargins;
};

// clang-format off
// In the order of TqvPCStandardStyle.
constexpr FamilyMetrics Families[] = {
    //             image    text     content  too long   the same for the active tab
    {18, { 0, 0}, {{ 1, 0}, {1, -1}, {2, 2},  {2, 2}},   {{ 1, 3}, {1, 2}, {4, 4}, {4, 4}}},
    {20, { 3, 3}, {{-1, 1}, {0,  1}, {3, 3},  {3, 3}},   {{-1, 1}, {0, 1}, {3, 3}, {3, 3}}},
    {20, {10, 3}, {{-1, 1}, {0,  1}, {2, 2},  {2, 2}},   {{-1, 1}, {0, 1}, {4, 2}, {3, 2}}},
};
// clang-format on

constexpr int BaseMinTabWidth = 42;

const FamilyMetrics& FamilyOf(const TqvPCPainterClass& painter_class) {
    return Families[std::size_t(painter_class.StandardStyle)];
}

}  // namespace

// --- measures

int TqvPCStandardPainter::MeasureTabContentHeight() const {
    return std::max(HasImages() ? GetBorderedImageSize().Height + 6 : 0, GetMaxCaptionHeight() + 8);
}

int TqvPCStandardPainter::GetMinTabHeight() const { return FamilyOf(PainterClass()).MinTabHeight; }

int TqvPCStandardPainter::GetNaturalTabHeight() const {
    const int height = std::max(MeasureTabContentHeight(), GetMinTabHeight());
    const bool is_image_off_center = HasImages() && (height - GetBorderedImageSize().Height) % 2 != 0;
    return Control().Rotate() && is_image_off_center ? height + 1 : height;
}

int TqvPCStandardPainter::MeasureTabHeight() const { return std::max(GetNaturalTabHeight(), Control().TabHeight()); }

int TqvPCStandardPainter::GetTabNonTextWidth(int image_room) const { return image_room > 0 ? image_room + 18 : 12; }

int TqvPCStandardPainter::GetMinTabWidth(const TqvTab* tab) const {
    return std::max(GetTabNonTextWidth(GetImageRoom(tab)), BaseMinTabWidth);
}

int TqvPCStandardPainter::MeasureTabWidth(const TqvTab& tab) const {
    if (Control().TabWidth() > 0)
        return Control().TabWidth();
    return std::max(GetTabNonTextWidth(GetImageRoom(&tab)) + MeasureCaption(tab), GetMinTabWidth(&tab));
}

TPoint TqvPCStandardPainter::GetTabSpacing() const { return FamilyOf(PainterClass()).Spacing; }

TabMargins TqvPCStandardPainter::GetTabMargins(const TqvTab& tab) const {
    const FamilyMetrics& family = FamilyOf(PainterClass());
    return IsTabDisplayedActive(tab) ? family.ActiveMargins : family.Margins;
}

TqvPCTabsArea TqvPCStandardPainter::CalculateTabsArea(TqvPCNavigatorButtons buttons) const {
    const TqvTabPosition side = TabPosition();
    TRect offset = Control().EmbeddedLook() ? GetEmbeddedTabsOffset() : TRect{};
    if (buttons)
        offset = {offset.Left, offset.Bottom, offset.Right, 0};
    const TRect bounds = RectInsideMargins(GetRoomBesideNavigator(buttons, offset), GetTabsAreaMargins());
    return {.AreaRect = bounds,
            .RowGap = GetTabSpacing().Y,
            .RowLength = GetOrientedSize(bounds, side).Width,
            .StartPoint = bounds.TopLeft(),
            .EndPoint = {bounds.Right, bounds.Bottom}};
}

// --- tabs

bool TqvPCStandardPainter::IsTabDisplayedActive(const TqvTab& tab) const { return tab.IsMain(); }

TColor TqvPCStandardPainter::GetTabColor(const TqvTab& tab) const {
    const TColor color = tab.Highlighted() ? clHighlight : GetTabBaseColor(tab);
    return color == clDefault ? GetDefaultTabColor(tab) : color;
}

QRegion TqvPCStandardPainter::GetTabClipRegion(const TqvTab& tab) const { return tab.GetShownRect().ToQt(); }

void TqvPCStandardPainter::DrawTabs(TCanvas& canvas) const {
    const TabRange shown = Control().GetShownRange();
    for (int index = shown.First; index <= shown.Last; ++index)
        DrawTab(canvas, Control().VisibleTab(index));
}

void TqvPCStandardPainter::DrawTab(TCanvas& canvas, const TqvTab& tab) const {
    if (!tab.IsShown() || !canvas.IsVisible(tab.GetShownRect().Inflated(1, 1)))
        return;
    const QRegion region = GetTabClipRegion(tab);
    TabContentData content{{}, {}, tab.VisibleIndex()};
    {
        const SavedState saved(canvas);
        SetClipRegion(canvas, region, CombineRegion::Intersect);
        if (!DoCustomDrawTab(canvas, tab)) {
            DrawTabBody(canvas, tab);
            content = DrawTabContent(canvas, tab);
            DrawTabFocusRect(canvas, tab, content);
        }
    }
    FinishTabPaint(canvas, tab, content);
    SetClipRegion(canvas, region, CombineRegion::Subtract);
}

TRect TqvPCStandardPainter::GetTabFocusBounds(const TqvTab& tab, const TabContentData&) const {
    return tab.GetAdjustedRect().Inflated(-1, -1);
}

void TqvPCStandardPainter::DrawTabFocusRect(TCanvas& canvas, const TqvTab& tab, const TabContentData& content) const {
    if (!tab.IsMain() || !tab.IsEnabledInEffect() || !Control().Focused())
        return;
    const TRect rect = GetTabFocusBounds(tab, content).Inflated(-1, -1);
    if (rect.IsEmpty())
        return;
    const SavedState saved(canvas);
    canvas.IntersectClip(tab.GetShownRect());
    canvas.DrawFocusRect(rect);
}

// --- the navigator

NavigatorMetrics TqvPCStandardPainter::GetNavigatorMetrics() const {
    return {.GoDialogWidth = IsLeftOrRight(TabPosition()) ? 13 : 12};
}

NavigatorLayout TqvPCStandardPainter::GetNavigatorLayout(TqvPCNavigatorButtons buttons) const {
    return LayOutNavigator(buttons, GetNavigatorMetrics(), {Control().Width(), Control().Height()}, TabPosition(),
                           Control().NavigatorPosition());
}

TRect TqvPCStandardPainter::GetRoomBesideNavigator(TqvPCNavigatorButtons buttons, const TRect& insets) const {
    const TRect own = TurnInsets(insets, TabPosition());
    const TRect taken = GetNavigatorLayout(buttons).Margins;
    return RectInsideMargins(GetControlRect(), {std::max(own.Left, taken.Left), std::max(own.Top, taken.Top),
                                                std::max(own.Right, taken.Right), std::max(own.Bottom, taken.Bottom)});
}

TRect TqvPCStandardPainter::GetNavigatorButtonBounds(TqvPCNavigatorButton button) const {
    for (const auto& entry : GetNavigatorLayout(Control().Layout().NavigatorButtons).Buttons)
        if (entry.Button == button)
            return entry.Rect;
    return {};
}

void TqvPCStandardPainter::DrawNavigatorButtons(TCanvas& canvas) const {
    for (const auto& [button, rect] : GetNavigatorLayout(Control().Layout().NavigatorButtons).Buttons) {
        if (!canvas.IsVisible(rect))
            continue;
        {
            const SavedState saved(canvas);
            canvas.IntersectClip(rect);
            DrawNavigatorButton(canvas, button, rect);
        }
        canvas.ExcludeClip(rect);
    }
}

void TqvPCStandardPainter::DrawNavigatorButton(TCanvas& canvas, TqvPCNavigatorButton button, const TRect& rect) const {
    const ButtonState state = Control().NavigatorButtonState(button);
    DrawNavigatorButtonBackground(canvas, DrawNavigatorButtonBorder(canvas, rect, state), state);
    const NavigatorGlyph glyph = GlyphOf(button, TabPosition());
    const TPoint origin = rect.TopLeft() + GetNavigatorGlyphOffset(glyph, state, {rect.Width(), rect.Height()});
    DrawNavigatorGlyph(canvas, origin, glyph, GetNavigatorGlyphInfo(state), TabPosition());
}

TRect TqvPCStandardPainter::DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    return DrawNavigatorBevel(canvas, rect, state);
}

TRect TqvPCStandardPainter::DrawNavigatorBevel(TCanvas& canvas, const TRect& rect, ButtonState state) {
    const bool is_pressed = state == ButtonState::Pressed;
    DrawTwoColorFrame(canvas, rect, is_pressed ? clBtnShadow : cl3DLight, is_pressed ? clBtnHighlight : cl3DDkShadow);
    DrawTwoColorFrame(canvas, rect.Inflated(-1, -1), is_pressed ? cl3DDkShadow : clBtnHighlight,
                      is_pressed ? cl3DLight : clBtnShadow);
    return rect.Inflated(-2, -2);
}

void TqvPCStandardPainter::DrawNavigatorButtonBackground(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    canvas.FillRect(rect, GetNavigatorButtonColor(state));
}

TColor TqvPCStandardPainter::GetNavigatorGlyphColor(ButtonState state) const {
    return state == ButtonState::Hot ? clHotLight : clBtnText;
}

TqvPCNavigatorGlyphInfo TqvPCStandardPainter::GetNavigatorGlyphInfo(ButtonState state) const {
    const TColor color = GetNavigatorGlyphColor(state);
    return {.BrushColor = color, .PenColor = color, .Enabled = !LooksDisabled(state)};
}

TPoint TqvPCStandardPainter::GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const {
    return GetCenteredNavigatorGlyphOffset(glyph, state, button, TabPosition());
}

bool TqvPCStandardPainter::LooksDisabled(ButtonState state) const {
    return state == ButtonState::Disabled || !IsEnabledInEffect(Control());
}

// --- the page

void TqvPCStandardPainter::DrawFrame(TCanvas& canvas) const {
    const TRect rect = GetPageFrameRect();
    const int least = GetMinFrameSize();
    DrawFrameBorder(canvas,
                    RectFromBounds(rect.Left, rect.Top, std::max(rect.Width(), least), std::max(rect.Height(), least)));
}

void TqvPCStandardPainter::DrawFrameBorder(TCanvas& canvas, const TRect& rect) const { DrawRaisedEdge(canvas, rect); }

TColor TqvPCStandardPainter::GetBackgroundColor() const { return Control().Color(); }

void TqvPCStandardPainter::PaintBackground(TCanvas& canvas) const {
    canvas.FillRect(GetControlRect(), GetBackgroundColor());
    if (IsNativePainting() && Control().ParentBackground())
        PaintParentBackground(canvas, GetControlRect());
}

}  // namespace kwv
