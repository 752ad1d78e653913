// Colours by hue, saturation and luminance, each from 0 to 240: lighter, darker and mixed shades of a colour.
#pragma once

#include "platform/values/colors.h"

namespace kwv::hottrack {

struct Hsl {
    int Hue = 0;
    int Saturation = 0;
    int Luminance = 0;

    bool operator==(const Hsl&) const = default;
};

Hsl ColorToHsl240(TColor color);
TColor Hsl240ToColor(Hsl hsl);

TColor DarkenColor(TColor color, int amount);
TColor LightenColor(TColor color, int amount);                       // a luminance of 240 and more is white
TColor ComplementColor(TColor color, int luminance);                 // a full colour from the other side of the circle
TColor MixColors(TColor first, TColor second, int weight_of_first);  // the weight goes from 0 to 255

// Whether a text in one colour would be hard to make out on the other.
bool AreColorsTooClose(TColor first, TColor second);

}  // namespace kwv::hottrack
