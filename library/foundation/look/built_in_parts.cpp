#include "library/foundation/look/built_in_parts.h"

namespace kwv {

namespace {

constexpr TColor Hex(int rgb) { return Rgb(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF); }

constexpr TColor Line = Hex(0x8FA5BF), FaintLine = Hex(0xC3CEDB);
constexpr TColor HotLine = Hex(0x4A90C8), PressedLine = Hex(0x2C628B);
constexpr TColor Grey = Hex(0x9AA3AD), DarkInk = Hex(0x3B4A5C), HotInk = Hex(0x1C5A8C);

constexpr PartFace Hot = {HotLine, Hex(0xF3FAFF), Hex(0xCBE6FA)};
constexpr PartFace Pressed = {PressedLine, Hex(0xBBDDF4), Hex(0xD8ECFA)};
constexpr PartFace Disabled = {FaintLine, Hex(0xF5F6F8), Hex(0xF5F6F8), Grey};

// In the order of their states.
constexpr PartFace Buttons[] = {
    {Line, Hex(0xFFFFFF), Hex(0xE3EAF2)}, Hot, Pressed, Disabled, {HotLine, Hex(0xFFFFFF), Hex(0xDCEAF7)}};
constexpr PartFace ToolButtons[] = {{clNone, clNone, clNone}, Buttons[0], Pressed, {clNone, clNone, clNone, Grey}, Hot};
constexpr PartFace Boxes[] = {{Line, Hex(0xFFFFFF), Hex(0xFFFFFF), HotInk},
                              {HotLine, Hex(0xFFFFFF), Hex(0xDDEFFC), HotInk},
                              {PressedLine, Hex(0xD0E7F8), Hex(0xE9F4FC), HotInk},
                              Disabled};
constexpr PartFace GroupBoxes[] = {{Hex(0xB9C6D6), clNone, clNone, HotInk}, {FaintLine, clNone, clNone, Grey}};
constexpr PartFace Edits[] = {{Line, clWindow, clWindow},    {HotLine, clWindow, clWindow},
                              {HotLine, clWindow, clWindow}, {FaintLine, clBtnFace, clBtnFace, Grey},
                              {HotLine, clWindow, clWindow}, {Line, clBtnFace, clBtnFace}};
constexpr PartFace Headers[] = {{FaintLine, Hex(0xFFFFFF), Hex(0xE9EFF6)},
                                {HotLine, Hex(0xF3FAFF), Hex(0xD3EAFB)},
                                {PressedLine, Hex(0xC4E1F5), Hex(0xDCEEFA)}};
constexpr PartFace ScrollButtons[] = {{FaintLine, Hex(0xF9FBFD), Hex(0xE6ECF3), DarkInk}, Hot, Pressed, Disabled};
constexpr PartFace Thumbs[] = {{Hex(0x9DB3CC), Hex(0xDCE7F3), Hex(0xC6D6E8), DarkInk},
                               {HotLine, Hex(0xD6EBFB), Hex(0xB4D8F3), DarkInk},
                               {PressedLine, Hex(0xA9CFEC), Hex(0xBEDCF2), DarkInk},
                               Disabled};
constexpr PartFace Grippers[] = {{clNone, clNone, clNone, Hex(0x7891AE)},
                                 {clNone, clNone, clNone, HotLine},
                                 {clNone, clNone, clNone, PressedLine},
                                 {clNone, clNone, clNone, Grey}};
constexpr PartFace Pages[] = {{clNone, Hex(0xF1F4F8), Hex(0xF1F4F8)},
                              {clNone, Hex(0xEBF1F8), Hex(0xEBF1F8)},
                              {clNone, Hex(0xD3E0EE), Hex(0xD3E0EE)},
                              {clNone, Hex(0xF5F6F8), Hex(0xF5F6F8)}};
constexpr PartFace Tabs[] = {{Line, Hex(0xF9FBFD), Hex(0xE3EAF2)}, Hot, {Line, Hex(0xFFFFFF), Hex(0xFFFFFF)}, Disabled};
constexpr PartFace TabPages[] = {Tabs[2]};
constexpr PartFace TrackThumbs[] = {Buttons[0], Hot, Pressed, Hot, Disabled};
constexpr PartFace Closers[] = {{clNone, clNone, clNone, DarkInk},
                                {Hex(0xB5403A), Hex(0xE98A7F), Hex(0xD9574C), clWhite},
                                {Hex(0x8E2F2A), Hex(0xC24B42), Hex(0xCF5F55), clWhite},
                                {clNone, clNone, clNone, Grey}};
constexpr PartFace Expanders[] = {{Line, Hex(0xFFFFFF), Hex(0xE3EAF2), DarkInk}};
constexpr PartFace GroupExpanders[] = {{Line, Hex(0xFFFFFF), Hex(0xE3EAF2), DarkInk}, Hot, Pressed};
constexpr PartFace Rings[] = {{Line, clNone, clNone}};
constexpr PartFace Wells[] = {{FaintLine, Hex(0xF4F7FA), Hex(0xFFFFFF)}};
constexpr PartFace Chunks[] = {{clNone, Hex(0x8CC7EE), Hex(0x4A9BD4)}};
constexpr PartFace Separators[] = {{clNone, clNone, clNone, FaintLine}};
constexpr PartFace Bare[] = {{clNone, clNone, clNone, Hex(0x7891AE)}};

using enum StyleClass;
using enum PartShape;
using enum PartGlyph;
constexpr SideSet BelowAndRight = Sides::Right | Sides::Bottom;

// clang-format off
constexpr PartRow Rows[] = {
    // class     parts  faces            shape    glyphs                   size      inset
    {Button,      1, 1, Buttons,         Rounded, {},                      {},       3},
    {Button,      2, 2, Boxes,           Round,   {None, Dot},             {13, 13}},
    {Button,      3, 3, Boxes,           Square,  {None, Check, Mixed},    {13, 13}},
    {Button,      4, 4, GroupBoxes,      Rounded},
    {ComboBox,    1, 7, Buttons,         Square,  {Down}},
    {Edit,        0, 6, Edits},
    {ExplorerBar, 6, 6, GroupExpanders,  Round,   {Open},                  {15, 15}},
    {ExplorerBar, 7, 7, GroupExpanders,  Round,   {Close},                 {15, 15}},
    {Header,      1, 3, Headers,         Square,  {},                      {},       1, {}, BelowAndRight},
    {ListBox,     3, 3, Edits},
    {ListView,    5, 5, Rings},
    {Progress,    1, 1, Wells},
    {Progress,    3, 3, Chunks},
    {ScrollBar,   1, 1, ScrollButtons,   Square,  {Up, Down, Left, Right}, {17, 17}},
    {ScrollBar,   2, 3, Thumbs,          Square,  {},                      {8, 8}},
    {ScrollBar,   4, 7, Pages},
    {ScrollBar,   8, 8, Grippers,        Square,  {GripAcross},            {8, 8},   1, {4, 4}},
    {ScrollBar,   9, 9, Grippers,        Square,  {GripAlong},             {8, 8},   1, {4, 4}},
    {ScrollBar,  10, 10, Bare,           Square,  {SizeGrip},              {16, 16}},
    {Spin,        1, 1, Buttons,         Square,  {Up},                    {17, 10}},
    {Spin,        2, 2, Buttons,         Square,  {Down},                  {17, 10}},
    {Spin,        3, 3, Buttons,         Square,  {Right},                 {10, 17}},
    {Spin,        4, 4, Buttons,         Square,  {Left},                  {10, 17}},
    {Tab,         1, 4, Tabs,            PageTab, {},                      {},       2},
    {Tab,         5, 8, Tabs,            CurrentPageTab, {},               {},       2},
    {Tab,         9, 9, TabPages,        Square,  {},                      {},       2},
    {ToolBar,     1, 1, ToolButtons,     Rounded},
    {ToolBar,     5, 5, Separators,      Square,  {LineAcross}},
    {ToolBar,     6, 6, Separators,      Square,  {LineAlong}},
    {TrackBar,    1, 2, Wells},
    {TrackBar,    3, 5, TrackThumbs,     Rounded, {},                      {11, 21}},
    {TrackBar,    6, 8, TrackThumbs,     Rounded, {},                      {21, 11}},
    {TreeView,    2, 2, Expanders,       Square,  {Plus, Minus},           {9, 9}},
    {Window,     18, 18, Closers,        Rounded, {Cross},                 {15, 15}},
    {Window,     19, 19, Closers,        Rounded, {Cross},                 {13, 13}},
};
// clang-format on

// One bit for each class, because every cell that is laid out or drawn asks.
constexpr std::uint64_t BitOf(StyleClass style_class) { return std::uint64_t(1) << int(style_class); }
constexpr std::uint64_t ClassesWithParts = [] {
    std::uint64_t classes = 0;
    for (const PartRow& row : Rows)
        classes |= BitOf(row.Class);
    return classes;
}();

}  // namespace

const PartRow* FindPart(StylePart part) {
    const auto row = std::ranges::find_if(Rows, [&](const PartRow& one) {
        return one.Class == part.Class && one.First <= part.Part && part.Part <= one.Last;
    });
    return row == std::end(Rows) ? nullptr : &*row;
}

const PartFace& FaceOf(const PartRow& row, int state) {
    return row.Faces[std::size_t(std::max(0, state - 1)) % row.Faces.size()];
}

PartGlyph GlyphOf(const PartRow& row, int state) {
    const std::size_t index = std::size_t(std::max(0, state - 1)) / row.Faces.size();
    return index < row.Glyphs.size() ? row.Glyphs[index] : PartGlyph::None;
}

bool HasParts(StyleClass style_class) { return (ClassesWithParts & BitOf(style_class)) != 0; }

}  // namespace kwv
