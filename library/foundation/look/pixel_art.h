// Small pictures that stand in the source as rows of letters.
#pragma once

#include "platform/drawing/canvas.h"

#include <string_view>

namespace kwv {

struct LetterColor {
    char Letter;
    TColor Color;
};

// A letter without a colour leaves what is there.
inline void DrawPixelArt(TCanvas& canvas, TPoint at, std::span<const std::string_view> rows,
                         std::initializer_list<LetterColor> colors) {
    for (int y = at.Y; const std::string_view row : rows) {
        for (std::size_t begin = 0, end; begin < row.size(); begin = end) {
            end = std::min(row.find_first_not_of(row[begin], begin), row.size());
            for (const LetterColor& one : colors)
                if (one.Letter == row[begin])
                    canvas.FillRect({at.X + int(begin), y, at.X + int(end), y + 1}, one.Color);
        }
        ++y;
    }
}

}  // namespace kwv
