// A dialog in the font of the control that opens it.
#pragma once

#include "platform/windows/form.h"

namespace kwv {

// The form and all that is in it grow or shrink with the height of the text.
void SetFormFontScaled(TCustomForm& form, const TFont& font);

}  // namespace kwv
