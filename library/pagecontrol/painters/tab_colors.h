// Colours that the styles of tabs work out. They are made when asked for, so that they always fit the system's.
#pragma once

#include "platform/values/colors.h"

namespace kwv {

struct HSBColor {
    long double Hue = 0;         // in degrees, below 360
    long double Saturation = 0;  // in percent
    long double Brightness = 0;  // in percent
};
HSBColor ColorToHSB(TColor color);
TColor HSBToColor(const HSBColor& color);

// Raises the brightness by so many percent of itself, to 100 at most.
TColor IncreaseColorBrightness(TColor color, int percent);

TColor LightBtnFaceColor();

struct NotebookColors {
    TColor Border;  // of the page, the rows and the current tab
    TColor Outline;
    TColor HotOutline;
    TColor InnerLine;
};
// Those of the present colour scheme.
const NotebookColors& OneNoteColors();

}  // namespace kwv
