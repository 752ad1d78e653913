#include "library/pagecontrol/painters/styles/office11_style.h"

#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/color_schemes.h"
#include "library/foundation/look/edges.h"
#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {
namespace {

struct Gradient {
    Office11 First;
    Office11 Second;
};
constexpr Gradient AreaGradient{Office11::TabArea1, Office11::TabArea2};
constexpr Gradient SelectedGradient{Office11::Selected1, Office11::Selected2};
constexpr Gradient PressedGradient{Office11::Pressed1, Office11::Pressed2};

TColor MiddleOf(Gradient gradient) {
    return BlendColorsPercent(Office11Color(gradient.First), Office11Color(gradient.Second), 50);
}

// Without the option, one colour stands for both ends.
std::pair<TColor, TColor> ColorsOf(Gradient gradient, const TqvCustomTabControl& control) {
    if (!control.Has(TqvPCOption::Gradient))
        return {MiddleOf(gradient), MiddleOf(gradient)};
    return {Office11Color(gradient.First), Office11Color(gradient.Second)};
}

TColor ColorNextToPage(Gradient gradient, const TqvCustomTabControl& control) {
    const auto [first, second] = ColorsOf(gradient, control);
    return IsBottomOrRight(control.TabPosition()) ? first : second;
}

// Gradients run across the rows.
void Fill(TCanvas& canvas, const TRect& rect, Gradient gradient, const TqvCustomTabControl& control) {
    const auto [first, second] = ColorsOf(gradient, control);
    canvas.Gradient(rect, first, second, IsLeftOrRight(control.TabPosition()));
}

bool HasPageGradient(const TqvCustomTabControl& control) {
    return control.Has(TqvPCOption::Gradient) && control.Has(TqvPCOption::GradientClientArea);
}

}  // namespace

TColor TqvPCOffice11Painter::GetTabBorderColor() { return Office11Color(Office11::Border); }

// --- rows and tabs

void TqvPCOffice11Painter::FillTabsRowArea(TCanvas& canvas, const TRect& rect) const {
    Fill(canvas, rect, AreaGradient, Control());
}

TRect TqvPCOffice11Painter::DrawRowBandLines(TCanvas& canvas, const TRect& rect, int) const {
    return DrawBorderLines(canvas, rect, {{PageEdge(TabPosition()), GetTabBorderColor()}});
}

// An ordinary tab leaves the gradient of its row as it is.
void TqvPCOffice11Painter::FillTab(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const {
    const TColor color = GetTabColor(tab);
    if (color == clDefault) {
        if (tab.IsMain())
            Fill(canvas, rect, SelectedGradient, Control());
        return;
    }
    canvas.FillRect(rect, color);
    if (!tab.IsMain())
        canvas.FillRect(EdgeStrip(rect, PageEdge(TabPosition()), 1), ColorNextToPage(AreaGradient, Control()));
}

MarginPair TqvPCOffice11Painter::GetTabSeparatorMargins() const {
    return IsBottomOrRight(TabPosition()) ? MarginPair{3, -1} : MarginPair{0, 2};
}

void TqvPCOffice11Painter::DrawTabSeparator(TCanvas& canvas, const TRect& rect) const {
    const TRect line = InflateRectEdges(rect, 0, 0, -1, -1);
    canvas.FillRect(line, Office11Color(Office11::SeparatorDark));
    canvas.FillRect(line.MovedBy(1, 1), Office11Color(Office11::SeparatorLight));
}

// --- the navigator

TRect TqvPCOffice11Painter::DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    return DrawPlainRing(canvas, rect,
                         LooksDisabled(state) ? Office11Color(Office11::DisabledText) : GetTabBorderColor());
}

// A button shows its slice of a gradient that is laid over the whole row.
void TqvPCOffice11Painter::DrawNavigatorButtonBackground(TCanvas& canvas, const TRect& rect, ButtonState state) const {
    const bool has_row = Control().Layout().Area.RowLength > 0 && !Control().GetShownRange().IsEmpty();
    const TRect row = has_row ? GetTabRowRect(Control().VisibleTab(Control().GetShownRange().First)) : rect;
    const SavedState saved(canvas);
    canvas.IntersectClip(rect);
    Fill(canvas, row,
         state == ButtonState::Pressed ? PressedGradient
         : state == ButtonState::Hot   ? SelectedGradient
                                       : AreaGradient,
         Control());
}

TColor TqvPCOffice11Painter::GetNavigatorGlyphColor(ButtonState state) const {
    return Office11Color(state == ButtonState::Disabled ? Office11::DisabledText : Office11::Text);
}

// --- the page

bool TqvPCOffice11Painter::NeedsRedrawOnResize() const { return HasPageGradient(Control()); }

// Without a frame, a line of the background divides the page from the rows on its other side.
TRect TqvPCOffice11Painter::GetPageAreaInsets() const {
    TRect insets = TqvPCUltraFlatPainter::GetPageAreaInsets();
    if (!HasFrame() && ShowsRows() && Control().HasOppositeRows())
        ++insets.Bottom;
    return insets;
}

TRect TqvPCOffice11Painter::GetActiveTabBandBounds() const {
    return EdgeStrip(GetPageFrameRect(), OuterEdge(TabPosition()), BandWidth);
}

TColor TqvPCOffice11Painter::GetDefaultBandColor() const { return ColorNextToPage(SelectedGradient, Control()); }

void TqvPCOffice11Painter::DrawFrame(TCanvas& canvas) const {
    DrawPlainRing(canvas, GetDisplayRect().Inflated(1, 1), GetTabBorderColor());
}

void TqvPCOffice11Painter::FillPageArea(TCanvas& canvas) const {
    const std::optional<TColor> own = GetActivePageColor();
    if (!own && HasPageGradient(Control()))
        Fill(canvas, GetDisplayRect(), AreaGradient, Control());
    else
        canvas.FillRect(GetDisplayRect(), own.value_or(MiddleOf(AreaGradient)));
}

}  // namespace kwv
