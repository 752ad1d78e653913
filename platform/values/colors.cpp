#include "platform/values/colors.h"

#include <utility>

namespace kwv {

namespace {

constexpr SystemColorTable Classic = {
    Rgb(0xC8, 0xC8, 0xC8),  // scroll bar
    Rgb(0x00, 0x00, 0x00),  // desktop background
    Rgb(0x99, 0xB4, 0xD1),  // active caption
    Rgb(0xBF, 0xCD, 0xDB),  // inactive caption
    Rgb(0xF0, 0xF0, 0xF0),  // menu
    Rgb(0xFF, 0xFF, 0xFF),  // window
    Rgb(0x64, 0x64, 0x64),  // window frame
    Rgb(0x00, 0x00, 0x00),  // menu text
    Rgb(0x00, 0x00, 0x00),  // window text
    Rgb(0x00, 0x00, 0x00),  // caption text
    Rgb(0xB4, 0xB4, 0xB4),  // active border
    Rgb(0xF4, 0xF7, 0xFC),  // inactive border
    Rgb(0xAB, 0xAB, 0xAB),  // application work space
    Rgb(0x00, 0x78, 0xD7),  // selection
    Rgb(0xFF, 0xFF, 0xFF),  // text in the selection
    Rgb(0xF0, 0xF0, 0xF0),  // button face
    Rgb(0xA0, 0xA0, 0xA0),  // button shadow
    Rgb(0x6D, 0x6D, 0x6D),  // grey text
    Rgb(0x00, 0x00, 0x00),  // button text
    Rgb(0x00, 0x00, 0x00),  // inactive caption text
    Rgb(0xFF, 0xFF, 0xFF),  // button highlight
    Rgb(0x69, 0x69, 0x69),  // dark shadow
    Rgb(0xE3, 0xE3, 0xE3),  // light
    Rgb(0x00, 0x00, 0x00),  // hint text
    Rgb(0xFF, 0xFF, 0xE1),  // hint
    Rgb(0x00, 0x00, 0x00),  // not used
    Rgb(0x00, 0x66, 0xCC),  // hot light
    Rgb(0xB9, 0xD1, 0xEA),  // active caption, end of gradient
    Rgb(0xD7, 0xE4, 0xF2),  // inactive caption, end of gradient
    Rgb(0x00, 0x78, 0xD7),  // menu selection
    Rgb(0xF0, 0xF0, 0xF0),  // menu bar
};

SystemColorTable current = Classic;

}  // namespace

const SystemColorTable& SystemColors() { return current; }

SystemColorTable SetSystemColors(const SystemColorTable& colors) { return std::exchange(current, colors); }

TColor ColorToRGB(TColor color) {
    if (color >> 24 == 0xFF) {
        const std::size_t index = color & 0xFF;
        return index < current.size() ? current[index] : 0;
    }
    return color == clNone || color == clDefault ? 0 : color & 0xFFFFFF;
}

QColor ToQt(TColor color) {
    const TColor rgb = ColorToRGB(color);
    return {RedOf(rgb), GreenOf(rgb), BlueOf(rgb)};
}

}  // namespace kwv
