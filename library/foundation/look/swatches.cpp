#include "library/foundation/look/swatches.h"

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

TColor SwatchColor(int index) {
    for (const Range& range : Ranges)
        if (index >= 0 && index <= range.Last)
            return range.Color;
    return clWindowText;
}

}  // namespace kwv
