// What controls for a serial port are drawn with: the font of a terminal, and the pictures of its LEDs.
#pragma once

#include "platform/base/literals.h"
#include "platform/drawing/font.h"

#include <QImage>

namespace kwv {

inline TFont TerminalFont() {
    TFont font;
    font.Name = u"Fixedsys"_s;
    font.Color = clWhite;
    font.SetSize(9);
    return font;
}

enum class TLedKind : std::uint8_t { Red, Green, Blue, Yellow, Purple, Bulb, Custom };

struct LedPictures {
    const char* On;
    const char* Off;
};
// clang-format off
constexpr LedPictures LedPictures[] = {   // by TLedKind
    {"LEDREDON", "LEDREDOFF"},       {"LEDGREENON", "LEDGREENOFF"},   {"LEDBLUEON", "LEDBLUEOFF"},
    {"LEDYELLOWON", "LEDYELLOWOFF"}, {"LEDPURPLEON", "LEDPURPLEOFF"}, {"LEDBULBON", "LEDBULBOFF"},
    {"", ""},
};
// clang-format on

// The picture with one of those names, 16 × 16 on nothing. Null for any other name.
QImage LedPicture(QLatin1String name);

}  // namespace kwv
