// Small pictures that stand in the source as rows of letters.
#pragma once

#include "platform/drawing/canvas.h"

#include <string_view>

struct LetterColor {
    char Letter;
    TColor Color;
};

// A letter without a colour leaves what is there.
inline void DrawPixelArt(TCanvas& canvas, TPoint at, std::span<const std::string_view> rows,
                         std::initializer_list<LetterColor> colors) {
    for (int y = at.Y; const std::string_view row : rows) {
        for (int x = at.X; const char letter : row) {
            for (const LetterColor& one : colors)
                if (one.Letter == letter)
                    canvas.SetPixel(x, y, one.Color);
            ++x;
        }
        ++y;
    }
}
