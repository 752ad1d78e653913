// The chequered ground on which the thumb of a scroll bar runs.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

// Always in the present system colours. Both halves of a bar fit together.
void FillScrollBarPage(TCanvas& canvas, const TRect& rect, bool pressed);

constexpr bool IsPage(ScrollBarPart part) { return part >= ScrollBarPart::PageBefore; }
constexpr ArrowDirection ArrowOf(ScrollBarKind kind, ScrollBarPart part) {
    const bool is_first = part == ScrollBarPart::FirstArrow;
    if (kind == ScrollBarKind::Vertical)
        return is_first ? ArrowDirection::Up : ArrowDirection::Down;
    return is_first ? ArrowDirection::Left : ArrowDirection::Right;
}

}  // namespace kwv
