// What a tab control asks of its style: measures for the layout, hit tests, and the painting.
//
// A painter keeps no state; it reads the control whenever it is asked. It paints from front to back: what is finished
// is taken out of the canvas's clip region, so that shapes which overlap need no cutting. Insets and shapes are written
// for tabs on top and turned to the side where the tabs are (tab_sides.h).
#pragma once

#include "library/pagecontrol/painters/painter_factory.h"
#include "platform/drawing/text.h"

#include <optional>

namespace kwv {

class TControl;
class TqvTab;
struct TabMargins;

class TqvPCCustomPainter {
public:
    TqvPCCustomPainter(const TqvPCPainterClass& painter_class, TqvCustomTabControl& control)
        : class_(painter_class), control_(control) {}
    virtual ~TqvPCCustomPainter() = default;

    const TqvPCPainterClass& PainterClass() const { return class_; }
    // Whether the native look draws the tabs and the page.
    virtual bool IsNativePainting() const { return false; }
    // Whether tabs light up under the mouse even without the control's HotTrack.
    virtual bool AlwaysHotTrack() const { return IsNativePainting(); }
    virtual bool NeedsRedrawOnResize() const { return IsNativePainting(); }

    // --- measures. A tab's width runs along its caption, its height across it.
    virtual int MeasureTabHeight() const = 0;
    // The control's layout already holds the new height when this is asked.
    virtual int MeasureTabWidth(const TqvTab& tab) const = 0;
    // Without a tab it answers the least width of rotated tabs.
    virtual int GetMinTabWidth(const TqvTab* tab) const = 0;
    // The width of the caption alone, in the tab's own font.
    int MeasureCaption(const TqvTab& tab) const;
    // X lies between the tabs of a row and Y between rows; the other way round when the tabs are rotated.
    virtual TPoint GetTabSpacing() const { return {}; }
    // The room that is left for the rows when these navigator buttons are shown.
    virtual TqvPCTabsArea CalculateTabsArea(TqvPCNavigatorButtons buttons) const = 0;
    // What is added to each edge of the tab's normal rectangle.
    virtual TRect GetTabRectAdjustment(const TqvTab&) const { return {}; }
    // The page area, where the pages or the control's children lie.
    TRect GetDisplayRect() const;

    // --- hit tests
    // Whether a point inside the tab's shown rectangle belongs to its shape.
    virtual bool IsTabHit(const TqvTab&, TPoint) const { return true; }
    std::optional<TqvPCNavigatorButton> GetNavigatorButtonAt(TPoint at) const;
    // Answers an empty rectangle for a button that isn't shown.
    virtual TRect GetNavigatorButtonBounds(TqvPCNavigatorButton button) const = 0;
    TRect GetGoDialogButtonBounds() const { return GetNavigatorButtonBounds(TqvPCNavigatorButton::GoDialog); }
    // Where a window of that size opens at the go button, so that it lies over the control. It is for a descendant of
    // the control whose ShowGoDialog shows something else than the menu.
    TPoint GetGoDialogPopupPoint(TSize window) const;

    // --- painting
    // Covers every pixel of the control.
    void Paint(TCanvas& canvas) const;
    // While painting is native, paints the background of a page. The canvas has its origin at the page's corner.
    virtual void PaintPageBackground(TCanvas&, const TControl& /*page*/) const {}
    // The colour with which the control's PrepareTabFont begins.
    virtual TColor GetTabTextColor(const TqvTab& tab) const;
    // Invalidates all that this change of the tab can alter.
    virtual void RepaintTab(const TqvTab& tab, TabChange change) const;
    void InvalidateNavigatorButton(TqvPCNavigatorButton button) const;

protected:
    static constexpr TextFormats CaptionFormat = TextFormat::SingleLine | TextFormat::EndEllipsis;

    const TqvCustomTabControl& Control() const { return control_; }
    const TqvLookAndFeel& LookAndFeel() const;
    TqvTabPosition TabPosition() const;
    TRect GetControlRect() const;
    // Whether there are rows of tabs, and they aren't hidden.
    bool ShowsRows() const;
    // The shown tabs of each row, from the top or left of the control.
    std::vector<TabRange> GetShownRows() const;
    // These answer null where there is no such tab.
    const TqvTab* MainTab() const;
    const TqvTab* PreviousInRow(const TqvTab& tab) const;
    const TqvTab* NextInRow(const TqvTab& tab) const;

    // --- the page
    virtual bool HasFrame() const;
    virtual int GetFrameThickness() const { return 0; }
    // How far the rows keep the frame from the edges of the control.
    virtual TRect GetTabRowsInsets() const;
    // How far the rows and the frame keep the page area from the edges of the control.
    virtual TRect GetPageAreaInsets() const;
    TRect GetPageFrameRect() const;
    // The colour of the active page, unless there is none or it takes its parent's.
    std::optional<TColor> GetActivePageColor() const;
    virtual TColor GetPageAreaColor() const;

    // --- the content of a tab
    bool HasImages() const;
    // The size of an image with the control's ImageBorder around it; 0 × 0 without images.
    TSize GetBorderedImageSize() const;
    // The bordered width of the tab's image, or 0. Rotated tabs all leave room for one, so that their captions line up.
    int GetImageRoom(const TqvTab* tab) const;
    int GetMaxCaptionHeight() const;
    // Where the page is for someone who reads the tab's caption.
    Sides GetPageSide(const TqvTab& tab) const;
    // The margins above and below are exchanged afterwards for tabs that hang from their page.
    virtual TabMargins GetTabMargins(const TqvTab& tab) const = 0;
    // Whether the tab has the larger or pressed-in look of the current one.
    virtual bool IsTabDisplayedActive(const TqvTab& tab) const = 0;
    // The colour that the application has given to the tab or its page, else clDefault.
    TColor GetTabBaseColor(const TqvTab& tab) const;
    // Whether a tab takes the colour of its page even without the option UsePageColorForTab.
    virtual bool TakesTabColorFromPage() const { return false; }

    // --- the steps of Paint
    // Paints what shows between the parts. It is called first, with the page area taken out of the clip region.
    virtual void PaintBackground(TCanvas& canvas) const = 0;
    virtual void PaintParts(TCanvas& canvas) const;
    // Paints the navigator and the tabs, unless they are hidden.
    void PaintTabRows(TCanvas& canvas) const;
    virtual void DrawNavigatorButtons(TCanvas& canvas) const = 0;
    virtual void DrawTabs(TCanvas& canvas) const = 0;
    virtual void PaintPageAreaAndFrame(TCanvas& canvas) const;
    virtual void DrawFrame(TCanvas& canvas) const = 0;
    virtual void FillPageArea(TCanvas& canvas) const;

    // Fires OnDrawTab where the control asks for it, and answers whether the handler has painted the tab.
    bool DoCustomDrawTab(TCanvas& canvas, const TqvTab& tab) const;
    // Draws image and caption over the tab's body, and answers where they are.
    TabContentData DrawTabContent(TCanvas& canvas, const TqvTab& tab) const;
    // Draws the caption upright, in the canvas's font.
    virtual void DrawTabText(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const;
    virtual bool DrawsEmbossedDisabledText() const { return true; }
    virtual void FinishTabPaint(TCanvas& canvas, const TqvTab& tab, const TabContentData& content) const;
    void PaintParentBackground(TCanvas& canvas, const TRect& rect) const;

private:
    bool IsVisibleAroundPage(const TCanvas& canvas) const;
    TabMargins GetMarginsInEffect(const TqvTab& tab) const;
    TqvTab& ForHandlers(const TqvTab& tab) const;
    const TqvTab* NeighbourInRow(const TqvTab& tab, int step) const;

    const TqvPCPainterClass& class_;
    TqvCustomTabControl& control_;
};

}  // namespace kwv
