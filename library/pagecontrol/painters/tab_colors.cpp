#include "library/pagecontrol/painters/tab_colors.h"

#include "library/foundation/drawing/color_schemes.h"

#include <algorithm>

namespace kwv {
namespace {

// clang-format off
// In the order of Office11ColorScheme.
constexpr NotebookColors NotebookSchemes[] = {
    {clBtnShadow,        clBtnShadow,        Rgb(10, 36, 106), clBtnFace},
    {Rgb(59, 97, 156),   Rgb(0, 53, 154),    Rgb(0, 0, 128),   Rgb(117, 166, 241)},
    {Rgb(96, 128, 88),   Rgb(96, 119, 107),  Rgb(63, 93, 56),  Rgb(176, 194, 140)},
    {Rgb(124, 124, 148), Rgb(118, 116, 146), Rgb(75, 75, 111), Rgb(186, 185, 206)},
};
// clang-format on

long double HueOf(int red, int green, int blue) {
    const auto [least, most] = std::minmax({red, green, blue});
    if (least == most)
        return 0;
    const long double span = most - least;
    const long double hue = most == red     ? (green - blue) * 60 / span
                            : most == green ? (blue - red) * 60 / span + 120
                                            : (red - green) * 60 / span + 240;
    return hue < 0 ? hue + 360 : hue;
}

}  // namespace

HSBColor ColorToHSB(TColor color) {
    const TColor rgb = ColorToRGB(color);
    const auto [least, most] = std::minmax({RedOf(rgb), GreenOf(rgb), BlueOf(rgb)});
    return {HueOf(RedOf(rgb), GreenOf(rgb), BlueOf(rgb)), most == 0 ? 0 : 100 - least * 100.0L / most,
            most * 100.0L / 255};
}

TColor HSBToColor(const HSBColor& color) {
    const long double hue = color.Hue;
    const long double most = color.Brightness * 255 / 100;
    const long double least = most * (100 - color.Saturation) / 100;
    const auto rising = [&](int from) { return least + (most - least) * (hue - from) / 60; };
    const auto falling = [&](int from) { return most + (most - least) * (from - hue) / 60; };
    const auto rgb = [](long double red, long double green, long double blue) {
        return Rgb(int(red) & 0xFF, int(green) & 0xFF, int(blue) & 0xFF);
    };
    return hue <= 60    ? rgb(most, rising(0), least)
           : hue <= 120 ? rgb(falling(60), most, least)
           : hue <= 180 ? rgb(least, most, rising(120))
           : hue <= 240 ? rgb(least, falling(180), most)
           : hue <= 300 ? rgb(rising(240), least, most)
                        : rgb(most, least, falling(300));
}

TColor IncreaseColorBrightness(TColor color, int percent) {
    HSBColor brighter = ColorToHSB(color);
    brighter.Brightness = std::min((percent + 100) * brighter.Brightness / 100, 100.0L);
    return HSBToColor(brighter);
}

TColor LightBtnFaceColor() {
    const TColor face = ColorToRGB(clBtnFace);
    const auto lighter = [](int part) { return std::min(part + 20, 255); };
    return Rgb(lighter(RedOf(face)), lighter(GreenOf(face)), lighter(BlueOf(face)));
}

const NotebookColors& OneNoteColors() { return NotebookSchemes[std::size_t(CurrentOffice11ColorScheme())]; }

}  // namespace kwv
