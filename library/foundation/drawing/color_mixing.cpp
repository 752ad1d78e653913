#include "library/foundation/drawing/color_mixing.h"

#include "platform/values/rounding.h"

#include <algorithm>

namespace kwv {

namespace {

template <class Component>
TColor FromComponents(Component component) {
    const auto limited = [&](int (*of)(TColor)) { return std::clamp(component(of), 0, 255); };
    return Rgb(limited(RedOf), limited(GreenOf), limited(BlueOf));
}

}  // namespace

TColor BlendColorsPercent(TColor color1, TColor color2, int percent) {
    const TColor first = ColorToRGB(color1), second = ColorToRGB(color2);
    return FromComponents(
        [&](int (*of)(TColor)) { return MulDiv(of(first), percent, 100) + MulDiv(of(second), 100 - percent, 100); });
}

TColor ScaleColorPercent(TColor color, int percent) {
    const TColor rgb = ColorToRGB(color);
    return FromComponents([&](int (*of)(TColor)) { return of(rgb) * percent / 100; });
}

bool IsReadableOn(TColor ground, TColor text) {
    constexpr int LeastContrast = 45;
    const auto grey = [](TColor color) { return qGray(ToQt(color).rgb()); };
    return std::abs(grey(ground) - grey(text)) >= LeastContrast;
}

TColor GetLightSystemColor(int face_weight, int highlight_weight, int window_weight) {
    const TColor face = ColorToRGB(clBtnFace), highlight = ColorToRGB(clHighlight), window = ColorToRGB(clWindow);
    if (face == clBlack || face == clWhite)
        return highlight;
    return FromComponents([&](int (*of)(TColor)) {
        return MulDiv(of(face), face_weight, 100) + MulDiv(of(highlight), highlight_weight, 100) +
               MulDiv(of(window), window_weight, 100);
    });
}

}  // namespace kwv
