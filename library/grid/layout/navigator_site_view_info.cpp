#include "library/grid/layout/navigator_site_view_info.h"

#include "library/grid/navigator/navigator_view_info.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/table_navigator.h"

namespace kwv {

TqvNavigatorSiteViewInfo::TqvNavigatorSiteViewInfo(TqvCustomGridTableViewInfo& view_info)
    : TqvCustomGridViewCellViewInfo(view_info) {}

TqvNavigatorViewInfo& TqvNavigatorSiteViewInfo::Navigator() const {
    return static_cast<TqvCustomGridTableView&>(GridView()).Navigator().ViewInfo();
}

void TqvNavigatorSiteViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridViewCellViewInfo::Calculate(left, top, width, height);
    FollowNavigator();
}

void TqvNavigatorSiteViewInfo::DrawContent(TCanvas& canvas) {
    canvas.FillRect(Bounds(), clBtnFace);
    const SavedState saved(canvas);
    canvas.IntersectClip(Bounds());
    Navigator().Paint(canvas);
}

// --- mouse

// A hot cell hears when the mouse leaves it, and a pressed one has the capture.
void TqvNavigatorSiteViewInfo::FollowNavigator() {
    using enum TqvGridCellState;
    SetState(Navigator().IsPressed() ? Pressed : Navigator().IsHot() ? Hot : Normal);
}

bool TqvNavigatorSiteViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState) {
    if (button != MouseButton::Left)
        return false;
    Navigator().MouseDown(hit.Pos);
    FollowNavigator();
    return true;
}

bool TqvNavigatorSiteViewInfo::MouseMove(const TqvGridHitTest& hit, ShiftState) {
    Navigator().MouseMove(hit.Pos);
    FollowNavigator();
    return true;
}

// The capture goes before the click, which may open a dialog.
bool TqvNavigatorSiteViewInfo::MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState) {
    if (button != MouseButton::Left)
        return false;
    SetState(TqvGridCellState::Hot);
    SetMouseCapture(false);
    Navigator().MouseUp(hit.Pos);
    return true;
}

void TqvNavigatorSiteViewInfo::MouseLeave() {
    if (HasMouseCapture())
        return;
    Navigator().MouseMove(TqvNavigatorViewInfo::Outside);
    FollowNavigator();
}

// When the cell only gives way to that of a new layout, the press goes on.
void TqvNavigatorSiteViewInfo::CaptureLost() {
    if (IsDestroying() || GetState() != TqvGridCellState::Pressed)
        return;
    Navigator().MouseUp(TqvNavigatorViewInfo::Outside);
    Navigator().MouseMove(TqvNavigatorViewInfo::Outside);
    FollowNavigator();
}

}  // namespace kwv
