// The cell in which a table view shows its navigator: the buttons, and the room up to the scroll bar. It hands the
// mouse on to the navigator, which keeps what is hot and pressed from one layout to the next.
#pragma once

#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/view/view_cell_view_info.h"

namespace kwv {

class TqvNavigatorViewInfo;

class TqvNavigatorSiteViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    explicit TqvNavigatorSiteViewInfo(TqvCustomGridTableViewInfo& view_info);

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;

    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;
    bool MouseMove(const TqvGridHitTest& hit, ShiftState shift) override;
    bool MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;
    void CaptureLost() override;

protected:
    void DrawContent(TCanvas& canvas) override;
    bool ExcludeFromClipping() const override { return true; }

    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Navigator; }
    bool CaptureMouseOnPress() const override { return true; }
    bool InvalidateOnStateChange() const override { return false; }
    void MouseLeave() override;

private:
    TqvNavigatorViewInfo& Navigator() const;
    void FollowNavigator();
};

}  // namespace kwv
