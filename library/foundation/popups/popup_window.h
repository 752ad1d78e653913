// A window without a title bar that opens at a place of another control: below, above or beside it, where there is more
// room, and inside the work area. It closes when another window becomes the active one.
#pragma once

#include "platform/windows/form.h"

namespace kwv {

enum class TqvPopupPlacement : std::uint8_t { Start, Center, End };  // left or above; right or below
enum class TqvPopupFrameStyle : std::uint8_t { None, Line, Raised, DoubleRaised };

class TqvPopupWindow : public TCustomForm {
public:
    explicit TqvPopupWindow(TComponent* owner = nullptr);

    // --- where it opens. Along its direction it stands beside the anchor, across it in line with one of its ends.
    WeakLink<const TControl> AnchorControl;  // without one, the bounds lie on the screen
    TRect AnchorBounds;                      // in its client area
    Qt::Orientation OpenDirection = Qt::Vertical;
    TqvPopupPlacement HorzPlacement = TqvPopupPlacement::Start;
    TqvPopupPlacement VertPlacement = TqvPopupPlacement::End;
    virtual TRect GetOwnerScreenBounds() const;

    // --- frame and size
    TqvPopupFrameStyle FrameStyle = TqvPopupFrameStyle::None;
    TColor FrameLineColor = clWindowText;
    int FrameGap = 0;  // between the frame and the content
    bool SizeToChildren = true;
    virtual int GetBorderWidth() const;  // frame and gap, on each side
    int GetHorzBordersSize() const { return 2 * GetBorderWidth(); }
    int GetVertBordersSize() const { return 2 * GetBorderWidth(); }
    virtual TRect GetClientBounds() const;

    void Popup();
    virtual void CloseUp() { Hide(); }

    virtual void CalculateSize();
    virtual TPoint CalculatePosition();

protected:
    virtual void InitPopup();                                    // before each opening
    virtual bool AdjustsSizeToDesktop() const { return false; }  // it shrinks where there is too little room
    virtual void VisibleChanged() {}
    virtual void ActivationLost() { CloseUp(); }

    void Dispatch(TMessage& message) override;
    void ControlsChanged(TControl& control, bool inserted) override;
    void PaintWindow(TCanvas& canvas) override { DrawFrame(canvas); }
    virtual void DrawFrame(TCanvas& canvas);

private:
    std::vector<const TControl*> shifted_;  // children that were moved to make room for the frame, …
    int shift_ = 0;                         // … and by how much
};

}  // namespace kwv
