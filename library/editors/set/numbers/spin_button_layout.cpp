#include "library/editors/set/numbers/spin_button_layout.h"

#include "platform/values/rounding.h"

namespace kwv {

SpinButtonBounds LayOutSpinButtons(const SpinButtonMetrics& metrics, TRect& room) {
    using enum TqvSpinEditButtonsPosition;
    const auto cut_right = [&](int width) {
        room.Right -= width;
        return TRect{room.Right, room.Top, room.Right + width, room.Bottom - metrics.BottomCorrection};
    };
    const auto cut_left = [&](int width) {
        room.Left += width;
        return TRect{room.Left - width, room.Top, room.Left, room.Bottom};
    };
    const int fast_width = MulDiv(metrics.ArrowWidth, 3, 2);

    SpinButtonBounds bounds;
    auto& [down, up, fast_down, fast_up] = bounds;
    if (metrics.HasFastButtons)
        fast_up = cut_right(fast_width);
    if (metrics.Position == Vert) {
        up = down = cut_right(metrics.ColumnWidth);
        up.Bottom = room.Top + (room.Height() - metrics.Delimiter) / 2;
        down.Top = up.Bottom + metrics.Delimiter;
        down.Bottom = room.Bottom;
    } else {
        up = cut_right(metrics.ArrowWidth);
        room.Right -= metrics.Delimiter;
    }

    if (metrics.Position == HorzRight)
        down = cut_right(metrics.ArrowWidth);
    if (metrics.HasFastButtons)
        fast_down = metrics.Position == HorzLeftRight ? cut_left(fast_width) : cut_right(fast_width);
    if (metrics.Position == HorzLeftRight)
        down = cut_left(metrics.ArrowWidth);
    return bounds;
}

}  // namespace kwv
