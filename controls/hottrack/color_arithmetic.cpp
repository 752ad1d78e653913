#include "controls/hottrack/color_arithmetic.h"

#include <algorithm>
#include <cmath>

namespace kwv::hottrack {

namespace {

constexpr double Scale = 240;
constexpr double FullCircle = 239;  // not 240: computed hues come back slightly shifted, and the looks count on it

// Halves go to the even neighbour.
int Round(double value) { return int(std::nearbyint(value)); }

int Channel(double fraction) { return Round(std::min(fraction, 1.0) * 255); }

}  // namespace

Hsl ColorToHsl240(TColor color) {
    const TColor rgb = ColorToRGB(color);
    const double red = RedOf(rgb) / 255.0;
    const double green = GreenOf(rgb) / 255.0;
    const double blue = BlueOf(rgb) / 255.0;
    const double highest = std::max({red, green, blue});
    const double lowest = std::min({red, green, blue});
    const double sum = highest + lowest;
    const double range = highest - lowest;
    if (range == 0)
        return {0, 0, Round(sum / 2 * Scale)};

    double hue = 0;
    if (red == highest)
        hue = (green - blue) / range;
    else if (green == highest)
        hue = (blue - red) / range + 2;
    else
        hue = (red - green) / range + 4;
    hue /= 6;
    if (hue < 0)
        hue += 1;
    const double saturation = range / (sum < 1 ? sum : 2 - sum);
    return {Round(hue * Scale), Round(saturation * Scale), Round(sum / 2 * Scale)};
}

TColor Hsl240ToColor(Hsl hsl) {
    const double saturation = hsl.Saturation / Scale;
    const double luminance = hsl.Luminance / Scale;
    const double reach = saturation * (luminance < 0.5 ? luminance : 1 - luminance);
    const double high = luminance + reach;
    if (high <= 0)
        return clBlack;

    const double low = luminance - reach;
    const double position = hsl.Hue / FullCircle * 6;
    const int sextant = int(position);
    const double step = (high - low) * (position - sextant);
    const int top = Channel(high);
    const int bottom = Channel(low);
    const int rising = Channel(low + step);
    const int falling = Channel(high - step);
    switch (sextant) {
        case 1: return Rgb(falling, top, bottom);
        case 2: return Rgb(bottom, top, rising);
        case 3: return Rgb(bottom, falling, top);
        case 4: return Rgb(rising, bottom, top);
        case 5: return Rgb(top, bottom, falling);
        default: return Rgb(top, rising, bottom);
    }
}

TColor DarkenColor(TColor color, int amount) {
    Hsl hsl = ColorToHsl240(color);
    hsl.Luminance = std::max(hsl.Luminance - amount, 0);
    return Hsl240ToColor(hsl);
}

TColor LightenColor(TColor color, int amount) {
    Hsl hsl = ColorToHsl240(color);
    hsl.Luminance = std::min(hsl.Luminance + amount, 255);
    return Hsl240ToColor(hsl);
}

TColor ComplementColor(TColor color, int luminance) {
    const int hue = ColorToHsl240(color).Hue;
    return Hsl240ToColor({hue < 120 ? hue + 120 : hue - 120, 240, luminance});
}

TColor MixColors(TColor first, TColor second, int weight_of_first) {
    const TColor one = ColorToRGB(first);
    const TColor other = ColorToRGB(second);
    const float weight = float(weight_of_first) / 255;
    const auto mixed = [weight](int a, int b) { return Round(weight * float(a) + (1 - weight) * float(b)); };
    return Rgb(mixed(RedOf(one), RedOf(other)), mixed(GreenOf(one), GreenOf(other)), mixed(BlueOf(one), BlueOf(other)));
}

bool AreColorsTooClose(TColor first, TColor second) {
    const Hsl one = ColorToHsl240(first);
    const Hsl other = ColorToHsl240(second);
    return std::abs(one.Hue - other.Hue) < 20 && std::abs(one.Luminance - other.Luminance) < 60;
}

}  // namespace kwv::hottrack
