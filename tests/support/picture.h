// Turns a picture into rows of letters, one letter for each colour, so that a test can show the picture it expects.
// Everything here counts in units of length, so that pictures are the same on a screen of any scale.
#pragma once

#include "platform/drawing/font.h"
#include "platform/drawing/geometry.h"

#include <QImage>
#include <map>
#include <string>

namespace kwv {

using ColorLetters = std::map<TColor, char>;

// K black, H highlight, S shadow, D dark shadow, L light, F face, W window; what is not named shows as "?".
ColorLetters SystemLetters();

// Every row begins on a line of its own, as in a raw string that opens with a line break. Where the pixels of one unit
// differ it is a "!".
std::string Letters(const QImage& picture, const ColorLetters& letters = SystemLetters());

QImage PartOf(const QImage& picture, const TRect& rect);
TColor PixelOf(const QImage& picture, int x, int y);
TRect DrawnPart(const QImage& picture);  // where it isn't white

// Its letters are solid boxes: 5 wide with the gap, ideographs 10, and rows 10 high.
TFont BoxFont(int height = 10);

}  // namespace kwv
