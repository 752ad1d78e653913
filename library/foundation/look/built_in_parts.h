// The table of the built-in native look. A part has one face for each state; where it has more states than faces,
// they begin again with its next glyph: a check box is 1 to 4 without a mark, 5 to 8 with one.
#pragma once

#include "platform/drawing/visual_style.h"

#include <span>

namespace kwv {

struct PartFace {
    TColor Border, Top, Bottom;  // filled from one colour to the other; clNone: not at all
    TColor Ink = clBtnText;      // of its glyph and its text
};

// Tabs are rounded at the top and open at the bottom. The current one reaches a pixel past the edge of its page, and
// leaves that pixel as it is.
enum class PartShape : std::uint8_t { Square, Rounded, Round, PageTab, CurrentPageTab };
enum class PartGlyph : std::uint8_t {
    None,
    Check,
    Mixed,
    Dot,
    Up,
    Down,
    Left,
    Right,
    Plus,
    Minus,
    Open,
    Close,
    Cross,
    GripAcross,
    GripAlong,
    SizeGrip,
    LineAcross,
    LineAlong,
};

struct PartRow {
    StyleClass Class;
    int First, Last;  // parts that look alike
    std::span<const PartFace> Faces;
    PartShape Shape = PartShape::Square;
    std::array<PartGlyph, 4> Glyphs{};
    TSize Size{};   // none: as large as its place
    int Inset = 1;  // of what stands in it
    TSize Smallest{};
    SideSet Borders = Sides::All;
};

const PartRow* FindPart(StylePart part);
const PartFace& FaceOf(const PartRow& row, int state);
PartGlyph GlyphOf(const PartRow& row, int state);
bool HasParts(StyleClass style_class);

}  // namespace kwv
