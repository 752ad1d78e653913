#include "library/foundation/look/built_in_parts.h"

namespace {

constexpr TColor Hex(int rgb) { return Rgb(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF); }

constexpr TColor Line = Hex(0x8FA5BF), FaintLine = Hex(0xC3CEDB), HotLine = Hex(0x4A90C8), PressedLine = Hex(0x2C628B);
constexpr TColor Grey = Hex(0x9AA3AD), Ink = Hex(0x3B4A5C), HotInk = Hex(0x1C5A8C);

constexpr PartFace Hot = {HotLine, Hex(0xF3FAFF), Hex(0xCBE6FA)};
constexpr PartFace Pressed = {PressedLine, Hex(0xBBDDF4), Hex(0xD8ECFA)};
constexpr PartFace Disabled = {FaintLine, Hex(0xF5F6F8), Hex(0xF5F6F8), Grey};

// In the order of their states.
constexpr PartFace Buttons[] = {{Line, Hex(0xFFFFFF), Hex(0xE3EAF2)}, Hot, Pressed, Disabled,
                                {HotLine, Hex(0xFFFFFF), Hex(0xDCEAF7)}};
constexpr PartFace ToolButtons[] = {{clNone, clNone, clNone}, Buttons[0], Pressed, {clNone, clNone, clNone, Grey},
                                    Hot};
constexpr PartFace Boxes[] = {{Line, Hex(0xFFFFFF), Hex(0xFFFFFF), HotInk},
                              {HotLine, Hex(0xFFFFFF), Hex(0xDDEFFC), HotInk},
                              {PressedLine, Hex(0xD0E7F8), Hex(0xE9F4FC), HotInk}, Disabled};
constexpr PartFace GroupBoxes[] = {{Hex(0xB9C6D6), clNone, clNone, HotInk}, {FaintLine, clNone, clNone, Grey}};
constexpr PartFace Edits[] = {{Line, clWindow, clWindow}, {HotLine, clWindow, clWindow}, {HotLine, clWindow, clWindow},
                              {FaintLine, clBtnFace, clBtnFace, Grey}, {HotLine, clWindow, clWindow},
                              {Line, clBtnFace, clBtnFace}};
constexpr PartFace Headers[] = {{FaintLine, Hex(0xFFFFFF), Hex(0xE9EFF6)}, {HotLine, Hex(0xF3FAFF), Hex(0xD3EAFB)},
                                {PressedLine, Hex(0xC4E1F5), Hex(0xDCEEFA)}};
constexpr PartFace ScrollButtons[] = {{FaintLine, Hex(0xF9FBFD), Hex(0xE6ECF3), Ink}, Hot, Pressed, Disabled};
constexpr PartFace Thumbs[] = {{Hex(0x9DB3CC), Hex(0xDCE7F3), Hex(0xC6D6E8), Ink}, {HotLine, Hex(0xD6EBFB), Hex(0xB4D8F3), Ink},
                               {PressedLine, Hex(0xA9CFEC), Hex(0xBEDCF2), Ink}, Disabled};
constexpr PartFace Grippers[] = {{clNone, clNone, clNone, Hex(0x7891AE)}, {clNone, clNone, clNone, HotLine},
                                 {clNone, clNone, clNone, PressedLine}, {clNone, clNone, clNone, Grey}};
constexpr PartFace Pages[] = {{clNone, Hex(0xF1F4F8), Hex(0xF1F4F8)}, {clNone, Hex(0xEBF1F8), Hex(0xEBF1F8)},
                              {clNone, Hex(0xD3E0EE), Hex(0xD3E0EE)}, {clNone, Hex(0xF5F6F8), Hex(0xF5F6F8)}};
constexpr PartFace Tabs[] = {{Line, Hex(0xF9FBFD), Hex(0xE3EAF2)}, Hot, {Line, Hex(0xFFFFFF), Hex(0xFFFFFF)}, Disabled};
constexpr PartFace TrackThumbs[] = {Buttons[0], Hot, Pressed, Hot, Disabled};
constexpr PartFace Closers[] = {{clNone, clNone, clNone, Ink}, {Hex(0xB5403A), Hex(0xE98A7F), Hex(0xD9574C), clWhite},
                                {Hex(0x8E2F2A), Hex(0xC24B42), Hex(0xCF5F55), clWhite}, {clNone, clNone, clNone, Grey}};
constexpr PartFace Expanders[] = {{Line, Hex(0xFFFFFF), Hex(0xE3EAF2), Ink}};
constexpr PartFace GroupExpanders[] = {{Line, Hex(0xFFFFFF), Hex(0xE3EAF2), Ink}, Hot, Pressed};
constexpr PartFace Rings[] = {{Line, clNone, clNone}};
constexpr PartFace Wells[] = {{FaintLine, Hex(0xF4F7FA), Hex(0xFFFFFF)}};
constexpr PartFace Chunks[] = {{clNone, Hex(0x8CC7EE), Hex(0x4A9BD4)}};
constexpr PartFace Separators[] = {{clNone, clNone, clNone, FaintLine}};
constexpr PartFace Bare[] = {{clNone, clNone, clNone, Hex(0x7891AE)}};

using enum StyleClass;
using enum PartShape;
constexpr SideSet BelowAndRight = Sides::Right | Sides::Bottom;

constexpr PartRow Rows[] = {
    {.Class = Button, .First = 1, .Last = 1, .Faces = Buttons, .Shape = Rounded, .Inset = 3},
    {.Class = Button, .First = 2, .Last = 2, .Faces = Boxes, .Shape = Round, .Glyphs = {PartGlyph::None, PartGlyph::Dot},
     .Size = {13, 13}},
    {.Class = Button, .First = 3, .Last = 3, .Faces = Boxes,
     .Glyphs = {PartGlyph::None, PartGlyph::Check, PartGlyph::Mixed}, .Size = {13, 13}},
    {.Class = Button, .First = 4, .Last = 4, .Faces = GroupBoxes, .Shape = Rounded},
    {.Class = ComboBox, .First = 1, .Last = 7, .Faces = Buttons, .Glyphs = {PartGlyph::Down}},
    {.Class = Edit, .First = 0, .Last = 6, .Faces = Edits},
    {.Class = ExplorerBar, .First = 6, .Last = 6, .Faces = GroupExpanders, .Shape = Round, .Glyphs = {PartGlyph::Open},
     .Size = {15, 15}},
    {.Class = ExplorerBar, .First = 7, .Last = 7, .Faces = GroupExpanders, .Shape = Round, .Glyphs = {PartGlyph::Close},
     .Size = {15, 15}},
    {.Class = Header, .First = 1, .Last = 3, .Faces = Headers, .Borders = BelowAndRight},
    {.Class = ListBox, .First = 3, .Last = 3, .Faces = Edits},
    {.Class = ListView, .First = 5, .Last = 5, .Faces = Rings},
    {.Class = Progress, .First = 1, .Last = 1, .Faces = Wells},
    {.Class = Progress, .First = 3, .Last = 3, .Faces = Chunks},
    {.Class = ScrollBar, .First = 1, .Last = 1, .Faces = ScrollButtons,
     .Glyphs = {PartGlyph::Up, PartGlyph::Down, PartGlyph::Left, PartGlyph::Right}, .Size = {17, 17}},
    {.Class = ScrollBar, .First = 2, .Last = 3, .Faces = Thumbs, .Size = {8, 8}},
    {.Class = ScrollBar, .First = 4, .Last = 7, .Faces = Pages},
    {.Class = ScrollBar, .First = 8, .Last = 8, .Faces = Grippers, .Glyphs = {PartGlyph::GripAcross}, .Size = {8, 8},
     .Smallest = {4, 4}},
    {.Class = ScrollBar, .First = 9, .Last = 9, .Faces = Grippers, .Glyphs = {PartGlyph::GripAlong}, .Size = {8, 8},
     .Smallest = {4, 4}},
    {.Class = ScrollBar, .First = 10, .Last = 10, .Faces = Bare, .Glyphs = {PartGlyph::SizeGrip}, .Size = {16, 16}},
    {.Class = Spin, .First = 1, .Last = 1, .Faces = Buttons, .Glyphs = {PartGlyph::Up}, .Size = {17, 10}},
    {.Class = Spin, .First = 2, .Last = 2, .Faces = Buttons, .Glyphs = {PartGlyph::Down}, .Size = {17, 10}},
    {.Class = Spin, .First = 3, .Last = 3, .Faces = Buttons, .Glyphs = {PartGlyph::Right}, .Size = {10, 17}},
    {.Class = Spin, .First = 4, .Last = 4, .Faces = Buttons, .Glyphs = {PartGlyph::Left}, .Size = {10, 17}},
    {.Class = Tab, .First = 1, .Last = 7, .Faces = Tabs, .Inset = 2},
    {.Class = Tab, .First = 9, .Last = 9, .Faces = Wells, .Inset = 2},
    {.Class = ToolBar, .First = 1, .Last = 1, .Faces = ToolButtons, .Shape = Rounded},
    {.Class = ToolBar, .First = 5, .Last = 5, .Faces = Separators, .Glyphs = {PartGlyph::LineAcross}},
    {.Class = ToolBar, .First = 6, .Last = 6, .Faces = Separators, .Glyphs = {PartGlyph::LineAlong}},
    {.Class = TrackBar, .First = 1, .Last = 2, .Faces = Wells},
    {.Class = TrackBar, .First = 3, .Last = 5, .Faces = TrackThumbs, .Shape = Rounded, .Size = {11, 21}},
    {.Class = TrackBar, .First = 6, .Last = 8, .Faces = TrackThumbs, .Shape = Rounded, .Size = {21, 11}},
    {.Class = TreeView, .First = 2, .Last = 2, .Faces = Expanders, .Glyphs = {PartGlyph::Plus, PartGlyph::Minus},
     .Size = {9, 9}},
    {.Class = Window, .First = 18, .Last = 18, .Faces = Closers, .Shape = Rounded, .Glyphs = {PartGlyph::Cross},
     .Size = {15, 15}},
    {.Class = Window, .First = 19, .Last = 19, .Faces = Closers, .Shape = Rounded, .Glyphs = {PartGlyph::Cross},
     .Size = {13, 13}},
};

}  // namespace

const PartRow* FindPart(StylePart part) {
    const auto row = std::ranges::find_if(
        Rows, [&](const PartRow& one) { return one.Class == part.Class && one.First <= part.Part && part.Part <= one.Last; });
    return row == std::end(Rows) ? nullptr : &*row;
}

const PartFace& FaceOf(const PartRow& row, int state) {
    return row.Faces[std::size_t(std::max(0, state - 1)) % row.Faces.size()];
}

PartGlyph GlyphOf(const PartRow& row, int state) {
    const std::size_t index = std::size_t(std::max(0, state - 1)) / row.Faces.size();
    return index < row.Glyphs.size() ? row.Glyphs[index] : PartGlyph::None;
}

bool HasParts(StyleClass style_class) { return std::ranges::find(Rows, style_class, &PartRow::Class) != std::end(Rows); }
