// Colours as this system stores them: 0x00BBGGRR, or a system colour (0xFF000000 plus its index) that is looked up
// when it is drawn.
#pragma once

#include <QColor>
#include <array>
#include <cstdint>

namespace kwv {

using TColor = std::uint32_t;

constexpr TColor Rgb(int red, int green, int blue) { return TColor(red) | TColor(green) << 8 | TColor(blue) << 16; }
constexpr int RedOf(TColor rgb) { return int(rgb & 0xFF); }
constexpr int GreenOf(TColor rgb) { return int(rgb >> 8 & 0xFF); }
constexpr int BlueOf(TColor rgb) { return int(rgb >> 16 & 0xFF); }

constexpr TColor clNone = 0x1FFFFFFF;     // nothing is drawn
constexpr TColor clDefault = 0x20000000;  // whoever draws chooses

constexpr TColor clScrollBar = 0xFF000000;
constexpr TColor clBackground = 0xFF000001;
constexpr TColor clActiveCaption = 0xFF000002;
constexpr TColor clInactiveCaption = 0xFF000003;
constexpr TColor clMenu = 0xFF000004;
constexpr TColor clWindow = 0xFF000005;
constexpr TColor clWindowFrame = 0xFF000006;
constexpr TColor clMenuText = 0xFF000007;
constexpr TColor clWindowText = 0xFF000008;
constexpr TColor clCaptionText = 0xFF000009;
constexpr TColor clActiveBorder = 0xFF00000A;
constexpr TColor clInactiveBorder = 0xFF00000B;
constexpr TColor clAppWorkSpace = 0xFF00000C;
constexpr TColor clHighlight = 0xFF00000D;
constexpr TColor clHighlightText = 0xFF00000E;
constexpr TColor clBtnFace = 0xFF00000F;
constexpr TColor clBtnShadow = 0xFF000010;
constexpr TColor clGrayText = 0xFF000011;
constexpr TColor clBtnText = 0xFF000012;
constexpr TColor clInactiveCaptionText = 0xFF000013;
constexpr TColor clBtnHighlight = 0xFF000014;
constexpr TColor cl3DDkShadow = 0xFF000015;
constexpr TColor cl3DLight = 0xFF000016;
constexpr TColor clInfoText = 0xFF000017;
constexpr TColor clInfoBk = 0xFF000018;
constexpr TColor clHotLight = 0xFF00001A;
constexpr TColor clGradientActiveCaption = 0xFF00001B;
constexpr TColor clGradientInactiveCaption = 0xFF00001C;
constexpr TColor clMenuHighlight = 0xFF00001D;
constexpr TColor clMenuBar = 0xFF00001E;

constexpr TColor clBlack = Rgb(0, 0, 0);
constexpr TColor clMaroon = Rgb(128, 0, 0);
constexpr TColor clGreen = Rgb(0, 128, 0);
constexpr TColor clOlive = Rgb(128, 128, 0);
constexpr TColor clNavy = Rgb(0, 0, 128);
constexpr TColor clPurple = Rgb(128, 0, 128);
constexpr TColor clTeal = Rgb(0, 128, 128);
constexpr TColor clGray = Rgb(128, 128, 128);
constexpr TColor clSilver = Rgb(192, 192, 192);
constexpr TColor clRed = Rgb(255, 0, 0);
constexpr TColor clLime = Rgb(0, 255, 0);
constexpr TColor clYellow = Rgb(255, 255, 0);
constexpr TColor clBlue = Rgb(0, 0, 255);
constexpr TColor clFuchsia = Rgb(255, 0, 255);
constexpr TColor clAqua = Rgb(0, 255, 255);
constexpr TColor clWhite = Rgb(255, 255, 255);

// The colours of the system, one for each index. No theme changes them; a program may, before its first form.
using SystemColorTable = std::array<TColor, 31>;
const SystemColorTable& SystemColors();
SystemColorTable SetSystemColors(const SystemColorTable& colors);  // answers the table before

TColor ColorToRGB(TColor color);  // a system colour becomes its value; clNone and clDefault become black
QColor ToQt(TColor color);

}  // namespace kwv
