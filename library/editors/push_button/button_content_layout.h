// Where glyph and caption stand on a push button.
#pragma once

#include "platform/base/names_of.h"
#include "platform/drawing/geometry.h"

namespace kwv {

// On which side of the caption the glyph stands.
enum class TButtonLayout : std::uint8_t { GlyphLeft, GlyphRight, GlyphTop, GlyphBottom };
template <>
struct NamesOf<TButtonLayout> {
    static constexpr const char* Names[] = {"blGlyphLeft", "blGlyphRight", "blGlyphTop", "blGlyphBottom"};
};

struct ButtonArrangement {
    TButtonLayout Layout = TButtonLayout::GlyphLeft;
    int Margin = -1;  // From the edge to the glyph. −1: glyph and caption stand in the middle.
    int Spacing = 4;  // From the glyph to the caption. −1: the caption stands in the middle of what is left.

    bool IsSideBySide() const { return Layout == TButtonLayout::GlyphLeft || Layout == TButtonLayout::GlyphRight; }
};

struct ButtonContentLayout {
    TRect Glyph;
    TRect Text;
};

// What a button doesn't show has no size.
ButtonContentLayout LayOutButtonContent(const TRect& room, TSize glyph, TSize text, const ButtonArrangement& how);

}  // namespace kwv
