// One page of a page control. Its tab shows its caption, image and state.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

class TqvPageControl;

class TqvTabSheet : public TCustomControl {
public:
    explicit TqvTabSheet(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // The sheet becomes the last page there, and the active one if there was none.
    TqvPageControl* PageControl() const { return page_control_; }
    void SetPageControl(TqvPageControl* value);
    // The same as SetPageControl. Any other parent is refused with EAbort.
    void SetParent(TWinControl* parent) override;
    // −1 without a page control. A place that isn't there raises EListError.
    int PageIndex() const;
    void SetPageIndex(int value);

    // A page without a tab can still be made the active one by code.
    bool TabVisible() const { return tab_visible_; }
    void SetTabVisible(bool value);
    bool Highlighted() const { return highlighted_; }
    void SetHighlighted(bool value);
    int ImageIndex() const { return image_index_; }
    void SetImageIndex(int value);
    // The margin that children leave free on every side.
    int BorderWidth() const { return border_width_; }
    void SetBorderWidth(int value);

    TNotifyEvent OnShow;
    TNotifyEvent OnHide;

protected:
    virtual void DoShow() { OnShow(*this); }
    virtual void DoHide() { OnHide(*this); }
    // Called by the page control when it takes the sheet in, and with null when it lets it go.
    virtual void SetPageControlLink(TqvPageControl* page_control);

    void Dispatch(TMessage& message) override;
    TRect FrameInset() const override { return {border_width_, border_width_, border_width_, border_width_}; }
    void PaintFrame(TCanvas& canvas) override;
    void EraseBackground(TCanvas& canvas) override;

private:
    friend class TqvPageControl;  // calls SetPageControlLink

    bool IsPlaceStored() const { return false; }
    void UpdateTab();
    void PaintPageArea(TCanvas& canvas, TPoint corner);

    TqvPageControl* page_control_ = nullptr;
    int image_index_ = -1;
    int border_width_ = 0;
    bool tab_visible_ = true;
    bool highlighted_ = false;
};

}  // namespace kwv
