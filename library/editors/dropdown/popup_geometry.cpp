#include "library/editors/dropdown/popup_geometry.h"

#include "library/base/geometry.h"

namespace kwv {

namespace {

bool IsHeldAtRight(const TRect& popup, const TRect& owner, const TRect& work, TqvPopupPlacement placement) {
    const bool ends_with_owner =
        placement == TqvPopupPlacement::End && popup.Right == owner.Right && popup.Left > work.Left;
    const bool is_before_owner = popup.Right == owner.Left;
    const bool is_pushed_back = popup.Right == work.Right && popup.Left < owner.Right;
    return ends_with_owner || is_before_owner || is_pushed_back;
}

}  // namespace

GripCorner FindGripCorner(const TRect& popup, const PopupSurroundings& around, TqvPopupPlacement horizontal,
                          TqvPopupPlacement vertical) {
    const auto& [owner, work] = around;
    const bool is_left = IsHeldAtRight(popup, owner, work, horizontal);
    if (IsHeldAtRight(RectTransposed(popup), RectTransposed(owner), RectTransposed(work), vertical))
        return is_left ? GripCorner::TopLeft : GripCorner::TopRight;
    return is_left ? GripCorner::BottomLeft : GripCorner::BottomRight;
}

TSize SizeAfterDrag(const TRect& popup, GripCorner corner, TPoint distance) {
    return {popup.Width() + (IsAtLeft(corner) ? -distance.X : distance.X),
            popup.Height() + (IsAtTop(corner) ? -distance.Y : distance.Y)};
}

TRect ResizeAtGrip(const TRect& popup, GripCorner corner, TSize size, const PopupSurroundings& around) {
    TRect resized = popup;
    if (IsAtLeft(corner))
        resized.Left = std::min(popup.Right - size.Width, around.Owner.Right - 1);
    else
        resized.Right = std::max(popup.Left + size.Width, around.Owner.Left + 1);
    if (IsAtTop(corner))
        resized.Top = popup.Bottom - size.Height;
    else
        resized.Bottom = popup.Top + size.Height;
    return resized.Intersected(around.WorkArea);
}

}  // namespace kwv
