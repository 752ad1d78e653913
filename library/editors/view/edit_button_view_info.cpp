#include "library/editors/view/edit_button_view_info.h"

#include "platform/windows/win_control.h"

namespace kwv {

void TqvEditButtonViewInfo::Assign(const TqvEditButtonViewInfo& source) {
    ButtonBounds = source.ButtonBounds;
    State = source.State;
    DrawStyle = source.DrawStyle;
    BackColor = source.BackColor;
    ThemePart = source.ThemePart;
}

QRegion TqvEditButtonViewInfo::UpdateRegion(const TqvEditButtonViewInfo& previous) const {
    const bool looks_the_same = State == previous.State && DrawStyle == previous.DrawStyle &&
                                BackColor == previous.BackColor && ThemePart == previous.ThemePart;
    return looks_the_same ? QRegion() : QRegion(ButtonBounds.ToQt());
}

bool TqvEditButtonViewInfo::Repaint(TWinControl& control, const TqvEditButtonViewInfo& previous, TPoint offset) const {
    const QRegion changed = UpdateRegion(previous);
    if (changed.isEmpty())
        return false;
    control.InvalidateRegion(changed.translated(offset.ToQt()), EraseOnInvalidate);
    return true;
}

}  // namespace kwv
