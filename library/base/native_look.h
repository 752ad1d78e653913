// What the library asks about the native look, which an application or a test brings by `SetVisualStyle`.
#pragma once

#include "platform/drawing/visual_style.h"

#include <initializer_list>

namespace kwv {

// Whether the native look draws all of these classes. Without a class: whether there is one at all.
bool CanUseThemeTypes(std::initializer_list<StyleClass> classes);

// The colour scheme of the native look: "NORMALCOLOR" (blue), "HOMESTEAD" (olive) or "METALLIC" (silver). Whoever
// brings a native look may assign another one.
QString& NativeColorSchemeName();

}  // namespace kwv
