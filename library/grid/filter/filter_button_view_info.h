// The button in a column's header that drops down the filter popup. Unless the view always shows these, it is there
// only while the mouse is over the header or the popup is open.
#pragma once

#include "library/grid/view/view_cell_view_info.h"

namespace kwv {

class TqvGridColumnHeaderViewInfo;

class TqvGridColumnHeaderFilterButtonViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    explicit TqvGridColumnHeaderFilterButtonViewInfo(TqvGridColumnHeaderViewInfo& header);

    TqvGridColumnHeaderViewInfo& Header() const { return header_; }
    virtual bool AlwaysVisible() const;
    bool GetVisible() const override;
    TRect GetVisibleBounds() const override;
    bool MouseMove(const TqvGridHitTest& hit, ShiftState shift) override;

    TRect GetOwnerBounds() override;
    // A choice in the popup has the header made anew, and the new button takes the popup over.
    bool ClosePopupWhenDetached() const override { return false; }

protected:
    void DrawContent(TCanvas& canvas) override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override;
    void InitHitTest(TqvGridHitTest& hit) override;
    bool IsOwnHitTest(const TqvGridHitTest& hit) const override;
    bool RecheckHotStateAfterCalculation() const override { return true; }
    void StateChanged(TqvGridCellState previous) override;

    bool HasPopup() const override { return true; }
    TqvCustomGridPopup* GetPopup() override;
    TqvCustomGridPopup* FindPopup() const override;
    bool IsPopupFree() const override;
    void ShowPopup() override;

private:
    TqvGridColumnHeaderViewInfo& header_;
};

}  // namespace kwv
