// Where the buttons of a spin editor stand. From left to right, with the fast ones in brackets:
//
//     HorzLeftRight   («) ‹ text › (»)
//     HorzRight       text («) ‹ › (»)
//     Vert            text («) up above down (»)
#pragma once

#include "platform/base/names_of.h"
#include "platform/drawing/geometry.h"

#include <array>

namespace kwv {

enum class TqvSpinEditButtonsPosition : std::uint8_t { HorzLeftRight, HorzRight, Vert };
template <>
struct NamesOf<TqvSpinEditButtonsPosition> {
    static constexpr const char* Names[] = {"sbpHorzLeftRight", "sbpHorzRight", "sbpVert"};
};

struct SpinButtonMetrics {
    TqvSpinEditButtonsPosition Position = TqvSpinEditButtonsPosition::Vert;
    bool HasFastButtons = false;
    int ColumnWidth = 0;  // Of the two buttons that stand above each other.
    int ArrowWidth = 0;   // Of one that stands alone. A fast button is half as wide again.
    int Delimiter = 0;    // Between the two plain buttons.
    int BottomCorrection = 0;
};

// In the order of TqvSpinKind. Fast buttons that aren't shown are empty.
using SpinButtonBounds = std::array<TRect, 4>;

// Cuts the buttons off the room. In a room that is too narrow they reach beyond it.
SpinButtonBounds LayOutSpinButtons(const SpinButtonMetrics& metrics, TRect& room);

}  // namespace kwv
