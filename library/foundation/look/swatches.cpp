// The colours of a calculator's keys.
#include "library/foundation/look/painter.h"

namespace kwv {

namespace {

struct Range {
    int Last;
    TColor Color;
};
// clang-format off
constexpr Range Ranges[] = {{2, clMaroon}, {6, clRed},  {18, clBlue}, {22, clRed},
                            {25, clNavy},  {26, clRed}, {27, clBlue}};
// clang-format on

}  // namespace

TColor TqvCustomLookAndFeelPainter::SwatchColor(int index) const {
    for (const Range& range : Ranges)
        if (index >= 0 && index <= range.Last)
            return range.Color;
    return clWindowText;
}

}  // namespace kwv
