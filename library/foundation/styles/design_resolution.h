// Fonts of a form that was designed for a screen of another resolution are as large on this one.
#pragma once

#include "platform/objects/component.h"

namespace kwv {

// The entry of a stored component that says for which resolution it was designed. 0: nobody says.
void DefineDesignResolution(ExtraEntries& entries, int& pixels_per_inch);

// A length that was chosen for that resolution, as long on this screen.
int ScaleToScreen(int length, int pixels_per_inch);

// Whether the font height that a component has just read waits to be scaled. What an inherited form says comes after
// its ancestor's, which fits the screen already.
bool IsUnscaled(const TComponent& component, int height_before, int height);

}  // namespace kwv
