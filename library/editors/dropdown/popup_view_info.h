// The frame of an editor's popup: border, shadow, an edge around the content, and the system panel, which is a strip
// with the close button and the size grip. It is laid out and painted without a window.
#pragma once

#include "library/foundation/containers/container_view_info.h"
#include "platform/base/event.h"

namespace kwv {

constexpr bool IsAtLeft(GripCorner corner) { return corner == GripCorner::TopLeft || corner == GripCorner::BottomLeft; }
constexpr bool IsAtTop(GripCorner corner) { return corner == GripCorner::TopLeft || corner == GripCorner::TopRight; }

class TqvCustomEditPopupWindowViewInfo : public TqvContainerViewInfo {
public:
    // --- settings, with the inherited Shadow
    TqvEditPopupBorderStyle PopupBorderStyle = TqvEditPopupBorderStyle::Default;
    TqvLookAndFeelKind LookAndFeelKind = TqvLookAndFeelKind::Standard;
    bool NativeStyle = false;
    bool InnerEdge = false;
    bool SysPanelStyle = false;
    // The panel shows these two: a close button, and a grip for a window that can be sized.
    bool CloseButton = false, Sizeable = false;
    int SysPanelMinHeight = 0;
    // The panel lies along the top or the bottom, wherever the grip is.
    kwv::GripCorner GripCorner = kwv::GripCorner::BottomRight;
    TqvButtonState CloseButtonState = TqvButtonState::Normal;

    // A handler draws the border and tells its width. With a null canvas it is only asked for the width.
    Event<const TqvCustomEditPopupWindowViewInfo&, TCanvas*, const TRect&, bool& /*handled*/, int& /*border_width*/>
        OnDrawPopupBorder;

    // --- the layout, with the inherited Bounds and ClientRect. What isn't shown is empty.
    TRect FrameInnerBounds;
    TRect CloseButtonBounds;
    TRect GripBounds, GripHitBounds;
    int SysPanelHeight = 0;

    void Calculate(TSize size);
    // The margins between the bounds and the client rectangle.
    virtual TRect GetBorderExtent() const { return CalculateBorderExtent(); }
    // The border alone, without the inner edge.
    int GetBorderWidth() const;
    // The smallest window in which the frame and what the panel shows have room.
    TSize GetMinSize() const;

    void Paint(TCanvas& canvas) const override;

protected:
    virtual TRect CalculateBorderExtent() const;
    virtual int GetSysPanelHeight() const;
    // Draws the border of the style, and returns what lies inside it.
    virtual TRect DrawPopupBorder(TCanvas& canvas, const TRect& rect) const;

private:
    // Returns the width if a handler has taken the border over.
    std::optional<int> OfferBorder(TCanvas* canvas, const TRect& rect) const;
    int InnerEdgeWidth() const;
    bool HasSeparator() const { return NativeStyle || PopupBorderStyle == TqvEditPopupBorderStyle::Single; }
    TRect WithoutShadow(const TRect& rect) const;
    VisualStyleEngine* NativeEngine(StyleClass style_class) const;

    int PanelBaseHeight() const;
    TSize GripSize() const;
    TSize CloseButtonSize() const;
    void PlaceGrip();
    void PlaceCloseButton();

    const TqvCustomLookAndFeelPainter& Painter() const;
    TColor LineColor() const;  // of a plain border
    void DrawInnerEdge(TCanvas& canvas) const;
    void DrawSysPanel(TCanvas& canvas) const;
};

// Its three-dimensional border is that of a window, since any control may stand in it.
class TqvPopupEditPopupWindowViewInfo : public TqvCustomEditPopupWindowViewInfo {
protected:
    TRect DrawPopupBorder(TCanvas& canvas, const TRect& rect) const override;
};

}  // namespace kwv
