// The base of all styles: measures of tabs, the navigator, the frame, and the order in which a tab is painted. A style
// needs to add no more than DrawTabBody.
#pragma once

#include "library/pagecontrol/painters/navigator_glyphs.h"
#include "library/pagecontrol/painters/navigator_layout.h"
#include "library/pagecontrol/painters/tab_content.h"
#include "library/pagecontrol/painters/tab_painter.h"

namespace kwv {

class TqvPCStandardPainter : public TqvPCCustomPainter {
public:
    using TqvPCCustomPainter::TqvPCCustomPainter;

    int MeasureTabHeight() const override;
    int MeasureTabWidth(const TqvTab& tab) const override;
    int GetMinTabWidth(const TqvTab* tab) const override;
    TPoint GetTabSpacing() const override;
    TqvPCTabsArea CalculateTabsArea(TqvPCNavigatorButtons buttons) const override;
    TRect GetNavigatorButtonBounds(TqvPCNavigatorButton button) const override;

protected:
    using ButtonState = TqvPCNavigatorButtonState;

    // --- measures
    virtual int MeasureTabContentHeight() const;
    virtual int GetMinTabHeight() const;
    // The height that the content asks for, whatever the control's TabHeight says.
    int GetNaturalTabHeight() const;
    // The width of a tab without its caption, given the room for its image.
    virtual int GetTabNonTextWidth(int image_room) const;
    TabMargins GetTabMargins(const TqvTab& tab) const override;
    // How far the rows keep from the edges of the control. These margins are not turned.
    virtual TRect GetTabsAreaMargins() const { return {}; }
    // How much further they keep away in the embedded look.
    virtual TRect GetEmbeddedTabsOffset() const { return {}; }

    // --- tabs
    bool IsTabDisplayedActive(const TqvTab& tab) const override;
    // The colour of the tab's body: the highlight, its own, or else the style's default.
    TColor GetTabColor(const TqvTab& tab) const;
    virtual TColor GetDefaultTabColor(const TqvTab&) const { return clBtnFace; }
    // The pixels that belong to a tab, unless one that is painted before it has taken them.
    virtual QRegion GetTabClipRegion(const TqvTab& tab) const;
    void DrawTabs(TCanvas& canvas) const override;
    // Paints body, content and focus, and takes the tab out of the clip region.
    virtual void DrawTab(TCanvas& canvas, const TqvTab& tab) const;
    virtual void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const = 0;
    // The focus rectangle of the current tab lies one pixel inside of this.
    virtual TRect GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const;

    // --- the navigator
    virtual NavigatorMetrics GetNavigatorMetrics() const;
    NavigatorLayout GetNavigatorLayout(TqvPCNavigatorButtons buttons) const;
    // The control's rectangle without the insets. At the navigator's end of the row, the navigator takes their place.
    TRect GetRoomBesideNavigator(TqvPCNavigatorButtons buttons, const TRect& insets) const;
    void DrawNavigatorButtons(TCanvas& canvas) const override;
    virtual void DrawNavigatorButton(TCanvas& canvas, TqvPCNavigatorButton button, const TRect& rect) const;
    // Answers what lies inside the border.
    virtual TRect DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const;
    virtual void DrawNavigatorButtonBackground(TCanvas& canvas, const TRect& rect, ButtonState state) const;
    virtual TColor GetNavigatorButtonColor(ButtonState) const { return clBtnFace; }
    virtual TColor GetNavigatorGlyphColor(ButtonState state) const;
    virtual TqvPCNavigatorGlyphInfo GetNavigatorGlyphInfo(ButtonState state) const;
    virtual TPoint GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const;
    // Whether the button or the whole control is disabled.
    bool LooksDisabled(ButtonState state) const;
    static bool IsUnderMouse(ButtonState state) { return state == ButtonState::Hot || state == ButtonState::Pressed; }
    // Draws two rings, sunken for the pressed state and else raised, and answers what lies inside.
    static TRect DrawNavigatorBevel(TCanvas& canvas, const TRect& rect, ButtonState state);

    // --- the page
    int GetFrameThickness() const override { return 2; }
    virtual int GetMinFrameSize() const { return 2 * GetFrameThickness(); }
    void DrawFrame(TCanvas& canvas) const override;
    virtual void DrawFrameBorder(TCanvas& canvas, const TRect& rect) const;
    virtual TColor GetBackgroundColor() const;
    void PaintBackground(TCanvas& canvas) const override;

private:
    void DrawTabFocusRect(TCanvas& canvas, const TqvTab& tab, const TabContentData& content) const;
};

}  // namespace kwv
