#include "library/pagecontrol/painters/navigator_layout.h"

#include "library/pagecontrol/painters/tab_sides.h"

namespace kwv {
namespace {

using enum TqvPCNavigatorButton;

// The close button is always the outermost one.
constexpr std::array OrderAtStart = {Close, TopLeft, BottomRight, GoDialog};
constexpr std::array OrderAtEnd = {GoDialog, TopLeft, BottomRight, Close};

int WidthOf(TqvPCNavigatorButton button, const NavigatorMetrics& metrics) {
    return button == Close ? metrics.CloseWidth : button == GoDialog ? metrics.GoDialogWidth : metrics.ArrowWidth;
}

int GapBetween(TqvPCNavigatorButtons pair, const NavigatorMetrics& metrics) {
    return pair & Close ? metrics.CloseGap : pair & GoDialog ? metrics.GoDialogGap : metrics.ArrowGap;
}

}  // namespace

NavigatorLayout LayOutNavigator(TqvPCNavigatorButtons buttons, const NavigatorMetrics& metrics, TSize control,
                                TqvTabPosition side, TqvPCNavigatorPosition position) {
    using enum TqvPCNavigatorPosition;
    NavigatorLayout layout;
    const bool is_at_start = position == LeftTop || position == (IsLeftOrRight(side) ? RightTop : LeftBottom);

    int length = 0;
    for (const TqvPCNavigatorButton button : is_at_start ? OrderAtStart : OrderAtEnd) {
        if (!buttons.testFlag(button))
            continue;
        if (!layout.Buttons.empty())
            length += GapBetween(layout.Buttons.back().Button | button, metrics);
        layout.Buttons.push_back({button, RectFromBounds(length, 0, WidthOf(button, metrics), metrics.ButtonHeight)});
        length += WidthOf(button, metrics);
    }
    const int extent = length > 0 ? metrics.OffsetAlong + length + metrics.ToTabsGap : 0;
    const auto turned = [&](const TRect& rect) { return IsLeftOrRight(side) ? RectTransposed(rect) : rect; };
    layout.Margins = turned(is_at_start ? TRect{extent, 0, 0, 0} : TRect{0, 0, extent, 0});

    const TSize room = GetOrientedSize({0, 0, control.Width, control.Height}, side);
    const int along = is_at_start ? metrics.OffsetAlong : room.Width - length - metrics.OffsetAlong;
    const int across =
        IsBottomOrRight(side) ? room.Height - metrics.ButtonHeight - metrics.OffsetAcross : metrics.OffsetAcross;
    for (NavigatorLayout::Entry& entry : layout.Buttons)
        entry.Rect = turned(entry.Rect.MovedBy(along, across));
    return layout;
}

}  // namespace kwv
