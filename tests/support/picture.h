// Turns a picture into rows of letters, one letter for each colour, so that a test can show the picture it expects.
#pragma once

#include "platform/drawing/colors.h"

#include <QImage>
#include <map>
#include <string>

using ColorLetters = std::map<TColor, char>;

// K black, H highlight, S shadow, D dark shadow, L light, F face, W window; what is not named shows as "?".
ColorLetters SystemLetters();

// Every row begins on a line of its own, as in a raw string that opens with a line break.
std::string Letters(const QImage& picture, const ColorLetters& letters = SystemLetters());

TColor PixelOf(const QImage& picture, int x, int y);
