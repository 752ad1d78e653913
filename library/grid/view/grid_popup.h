// The base of the windows that drop down from a cell of a view. They run no loop of their own: what is chosen in one
// may have the very cell that opened it replaced.
#pragma once

#include "library/foundation/popups/custom_popup_window.h"

namespace kwv {

class TqvCustomGridCellViewInfo;
class TqvCustomGridView;

class TqvCustomGridPopup : public TqvCustomPopupWindow {
public:
    // The view's site owns it: `Create<ItsClass>(&view.Site(), view)`.
    TqvCustomGridPopup(TComponent* owner, TqvCustomGridView& view);

    TqvCustomGridView& GridView() const { return view_; }

    // The cell that has dropped it down. Null when that is gone, and no other has taken over.
    TqvCustomGridCellViewInfo* PopupOwner() const { return popup_owner_.Get(); }
    // With null it closes, if the former owner wants that.
    void SetPopupOwner(TqvCustomGridCellViewInfo* cell);
    // Where it attaches, in the client area of the site. Without an owner that is what AnchorBounds holds.
    virtual TRect GetOwnerBounds() const;
    TRect GetOwnerScreenBounds() const override;
    // The width of a content with which it is as wide as those bounds.
    virtual int GetMinWidth() const;

    // Opens it, and gives the keys to its first control.
    virtual void ShowPopup();

protected:
    void Initialize() override;
    void InitPopup() override;
    void NotifyClosed() override;

private:
    TqvCustomGridView& view_;
    WeakLink<TqvCustomGridCellViewInfo> popup_owner_;
};

}  // namespace kwv
