#include "library/foundation/drawing/color_schemes.h"

#include "library/base/native_look.h"
#include "library/foundation/drawing/color_mixing.h"

namespace kwv {

namespace {

template <TColor Color>
TColor System() {
    return ColorToRGB(Color);
}
template <TColor Color1, TColor Color2, int Percent>
TColor Blend() {
    return BlendColorsPercent(Color1, Color2, Percent);
}
template <int Face, int Highlight, int Window>
TColor Light() {
    return GetLightSystemColor(Face, Highlight, Window);
}
TColor White() { return clWhite; }

struct Row {
    Office11 Entry;
    std::array<TColor, 3> ByScheme;  // blue, olive, silver
    TColor (*WithoutScheme)();
};

using enum Office11;
// clang-format off
constexpr Row Rows[] = {
    {Button,         {Rgb(158, 190, 245), Rgb(217, 217, 167), Rgb(215, 215, 229)}, System<clBtnFace>},
    {Tab,            {Rgb(195, 218, 249), Rgb(242, 240, 228), Rgb(243, 243, 247)}, Blend<clBtnFace, clWindow, 20>},
    {TabArea1,       {Rgb(221, 236, 254), Rgb(244, 247, 222), Rgb(243, 244, 250)}, Blend<clBtnFace, clWindow, 22>},
    {TabArea2,       {Rgb(129, 169, 226), Rgb(183, 198, 145), Rgb(153, 151, 181)}, Blend<clBtnFace, clWindow, 96>},
    {GripDark,       {Rgb(39, 65, 118),   Rgb(81, 94, 51),    Rgb(84, 84, 117)},   Blend<clBtnShadow, clWindow, 76>},
    {GripLight,      {clWhite,            clWhite,            clWhite},            System<clWindow>},
    {SeparatorDark,  {Rgb(106, 140, 203), Rgb(96, 128, 88),   Rgb(110, 109, 143)}, Blend<clBtnShadow, clWindow, 70>},
    {SeparatorLight, {Rgb(241, 249, 255), Rgb(244, 247, 222), clWhite},            White},
    {FilterBox,      {Rgb(42, 102, 201),  Rgb(116, 134, 94),  Rgb(122, 121, 153)}, System<clBtnShadow>},
    {FilterBoxText,  {clWhite,            clWhite,            clWhite},            System<clBtnHighlight>},
    {HotBorder,      {Rgb(0, 0, 128),     Rgb(63, 93, 56),    Rgb(75, 75, 111)},   System<clHighlight>},
    {Selected1,      {Rgb(255, 244, 204), Rgb(255, 244, 204), Rgb(255, 244, 204)}, HotHighlightColor},
    {Selected2,      {Rgb(255, 208, 145), Rgb(255, 208, 145), Rgb(255, 208, 145)}, HotHighlightColor},
    {Pressed1,       {Rgb(255, 211, 142), Rgb(255, 211, 142), Rgb(255, 211, 142)}, PressedHighlightColor},
    {Pressed2,       {Rgb(254, 145, 78),  Rgb(254, 145, 78),  Rgb(254, 145, 78)},  PressedHighlightColor},
    {Text,           {clBlack,            clBlack,            clBlack},            System<clBtnText>},
    {DisabledText,   {Rgb(141, 141, 141), Rgb(141, 141, 141), Rgb(141, 141, 141)}, System<clGrayText>},
    {GroupByBox,     {Rgb(62, 109, 185),  Rgb(139, 158, 126), Rgb(133, 131, 161)}, Blend<clBtnShadow, clBtnFace, 50>},
    {ControlBorder,  {Rgb(0, 45, 150),    Rgb(117, 141, 94),  Rgb(124, 124, 148)}, System<clBtnShadow>},
    {GroupRow,       {Rgb(190, 218, 251), Rgb(175, 186, 145), Rgb(229, 229, 235)}, System<clBtnFace>},
    {SelectedDay,    {Rgb(251, 230, 148), Rgb(251, 230, 148), Rgb(251, 230, 148)}, Light<41, 11, 48>},
    {Border,         {Rgb(0, 45, 150),    Rgb(96, 128, 88),   Rgb(124, 124, 148)}, System<clBtnShadow>},
    {Spare,          {Rgb(196, 218, 250), Rgb(242, 241, 228), Rgb(243, 243, 247)}, System<clBtnFace>},
    {OfficeRow,      {Rgb(253, 238, 201), Rgb(253, 238, 201), Rgb(253, 238, 201)}, System<clBtnFace>},
    {OfficeRowText,  {Rgb(55, 104, 185),  Rgb(115, 137, 84),  Rgb(112, 111, 145)}, System<clBtnShadow>},
    {OfficeRowLine,  {Rgb(123, 164, 224), Rgb(181, 196, 143), Rgb(147, 145, 176)}, System<clBtnShadow>},
};
// clang-format on

constexpr struct {
    const char* Name;
    Office11ColorScheme Scheme;
} Schemes[] = {
    {"NORMALCOLOR", Office11ColorScheme::Blue},
    {"HOMESTEAD", Office11ColorScheme::Olive},
    {"METALLIC", Office11ColorScheme::Silver},
};

}  // namespace

// The schemes are light. Where a program has chosen light texts, nobody could read them there.
Office11ColorScheme CurrentOffice11ColorScheme() {
    const TColor text = ColorToRGB(clBtnText), face = ColorToRGB(clBtnFace);
    const bool is_dark = RedOf(text) + GreenOf(text) + BlueOf(text) > RedOf(face) + GreenOf(face) + BlueOf(face);
    if (is_dark || !CanUseThemeTypes({}))
        return Office11ColorScheme::None;
    for (const auto& row : Schemes)
        if (NativeColorSchemeName().compare(QLatin1String(row.Name), Qt::CaseInsensitive) == 0)
            return row.Scheme;
    return Office11ColorScheme::None;
}

TColor Office11Color(Office11 entry, Office11ColorScheme scheme) {
    const Row* const row = std::ranges::find(Rows, entry, &Row::Entry);
    return scheme == Office11ColorScheme::None ? row->WithoutScheme() : row->ByScheme[std::size_t(scheme) - 1];
}

}  // namespace kwv
