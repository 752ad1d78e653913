#include "library/foundation/containers/inner_scroll_bars.h"

#include "platform/windows/enabled_in_effect.h"

namespace kwv {

void PlaceOverStrip(TqvScrollBar& bar, const ScrollStrip& strip) {
    const TWinControl* const parent = bar.Parent();
    if (!parent || !strip.Visible)
        return bar.SetVisible(false);
    const TPoint corner = parent->ScreenToClient(strip.Bounds.TopLeft());
    const TRect place = RectFromBounds(corner.X, corner.Y, strip.Bounds.Width(), strip.Bounds.Height());
    const bool fits =
        corner.X >= 0 && corner.Y >= 0 && place.Width() <= parent->Width() && place.Height() <= parent->Height();
    if (place.IsEmpty() || !fits)
        return bar.SetVisible(false);
    bar.SetEnabled(strip.Enabled && IsEnabledInEffect(*parent));
    bar.SetBounds(place);
    bar.SetVisible(true);
    bar.BringToFront();
}

void FollowStripValues(TqvScrollBar& bar, const ScrollStrip& strip) {
    const auto& [minimum, maximum, page, position] = strip.Values;
    const bool was_enabled = bar.Enabled();  // a new position would enable it
    bar.SetScrollValues({minimum, maximum, position, std::min(page, maximum - minimum)});
    bar.SetEnabled(was_enabled);
}

TRect SquareBetween(const TqvScrollBar& horizontal, const TqvScrollBar& vertical) {
    if (!horizontal.Visible() || !vertical.Visible())
        return {};
    return {vertical.Left(), horizontal.Top(), vertical.BoundsRect().Right, horizontal.BoundsRect().Bottom};
}

}  // namespace kwv
