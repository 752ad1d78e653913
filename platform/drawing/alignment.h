// On which side a text stands, in the order in which stored forms number it.
#pragma once

#include "platform/base/names_of.h"

#include <cstdint>

namespace kwv {

enum class Alignment : std::uint8_t { Left, Right, Center };

template <>
struct NamesOf<Alignment> {
    static constexpr const char* Names[] = {"taLeftJustify", "taRightJustify", "taCenter"};
};

// Where something begins that is so wide, or high, in a room that may be too small for it.
constexpr int AlignedStart(Alignment alignment, int room, int size) {
    return alignment == Alignment::Left ? 0 : alignment == Alignment::Right ? room - size : (room - size) / 2;
}

}  // namespace kwv
