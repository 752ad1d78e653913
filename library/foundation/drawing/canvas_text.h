// Text as cells, captions and editors place it: one row or several, anywhere in a rectangle, disabled, turned.
#pragma once

#include "library/foundation/drawing/rotation.h"
#include "platform/drawing/text.h"

namespace kwv {

// The numbers are part of the interface: callers further up pass them as such.
enum class CanvasTextFlag : std::uint16_t {
    Left = 1,
    Right = 2,
    CenterHorz = 4,
    Top = 8,
    Bottom = 16,
    CenterVert = 32,
    SingleLine = 64,
    NoClip = 128,
    ExpandTabs = 256,
    ShowPrefix = 512,  // "&" underlines; else it is an ordinary character
    WordWrap = 1024,
    EndEllipsis = 2048,
    CalcRect = 4096,  // measure only
    PathEllipsis = 8192,
    KeepWords = 16384,      // a word that is longer than a row stands out instead of being broken
    WesternBreaks = 32768,  // with KeepWords: not between two ideographs either
};
Q_DECLARE_FLAGS(CanvasTextFlags, CanvasTextFlag)
Q_DECLARE_OPERATORS_FOR_FLAGS(CanvasTextFlags)

void DrawText(TCanvas& canvas, const QString& text, const TRect& rect, CanvasTextFlags flags, bool enabled = true,
              Rotation rotation = Rotation::None);
// Where the text would stand in the rectangle.
TRect TextExtentInRect(const TCanvas& canvas, const QString& text, const TRect& rect, CanvasTextFlags flags);

// The text's height. With CalcRect the rectangle takes its size.
int DrawTextInColor(TCanvas& canvas, const QString& text, TRect& rect, TextFormats format, TColor color = clDefault,
                    TColor background = clNone);
void DrawTextRotated(TCanvas& canvas, const QString& text, const TRect& rect, TextFormats format, TColor color,
                     Rotation rotation);

// The narrowest size in which the text needs no more than so many rows; 0: as many as it likes. With a fixed height all
// rows count, whether they are needed or not.
TSize CalcTextRect(const TFont& font, const QString& text, int row_count = 1, bool fixed_height = false);

// In one row, without a canvas. A size in points replaces that of the font.
TSize GetFontTextExtent(const TFont& font, const QString& text, int size = 0);
inline int GetFontTextWidth(const TFont& font, const QString& text) { return GetFontTextExtent(font, text).Width; }
inline int GetFontTextHeight(const TFont& font, const QString& text) { return GetFontTextExtent(font, text).Height; }

}  // namespace kwv
