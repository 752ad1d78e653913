// The room that the buttons of an editor need.
#pragma once

#include "library/editors/view/edit_button_view_info.h"

namespace kwv {

// A caption is measured in that font.
int CalculateEditButtonWidth(const TFont& font, const TqvEditButtonViewInfo& button);
// What the frame of a button takes above and below its content, together.
int GetButtonContentVerticalOffset(TqvEditButtonStyle style, bool native);
// What an editor in the native look needs in height beyond its content.
int GetInnerEditHeightCorrection(const TqvCustomEditProperties& properties, EditPlacement placement);

// The larger width and the larger height.
inline TSize EnlargeSize(TSize size, TSize other) {
    return {std::max(size.Width, other.Width), std::max(size.Height, other.Height)};
}

}  // namespace kwv
