// Text on a canvas: measured and drawn in a rectangle, wrapped, shortened, underlined, rotated, disabled.
#pragma once

#include "platform/drawing/canvas.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

// The numbers are part of the interface: callers further up pass them as such.
enum class TextFormat : std::uint32_t {
    Left = 0,
    Center = 0x1,
    Right = 0x2,
    VCenter = 0x4,  // this one and Bottom: of a single line only
    Bottom = 0x8,
    WordBreak = 0x10,
    SingleLine = 0x20,
    ExpandTabs = 0x40,
    NoClip = 0x100,
    CalcRect = 0x400,       // measure only: nothing is drawn
    NoPrefix = 0x800,       // "&" is an ordinary character
    EditControl = 0x2000,   // no half row at the bottom; words longer than a row are broken
    PathEllipsis = 0x4000,  // in the middle, so that a file's name stays
    EndEllipsis = 0x8000,
    RtlReading = 0x20000,
    NoFullWidthCharBreak = 0x80000,
    HidePrefix = 0x100000,  // no underline below an accelerator
};
Q_DECLARE_FLAGS(TextFormats, TextFormat)
Q_DECLARE_OPERATORS_FOR_FLAGS(TextFormats)

// Answers the text's height. With CalcRect the rectangle keeps its upper left corner and takes the text's own size: at
// most as wide as it was, where the text can be wrapped or shortened.
int DrawText(TCanvas& canvas, const QString& text, TRect& rect, TextFormats format);
int DrawText(TCanvas& canvas, const QString& text, const TRect& rect, TextFormats format);
// What CalcRect answers, without a canvas.
TSize TextSize(const TFont& font, const QString& text, TextFormats format, int width = 0);
// Highlight below and right of the text, then shadow.
void DrawDisabledText(TCanvas& canvas, const QString& text, const TRect& rect, TextFormats format);

// The side from which a reader begins, which decides the order of what is read from the left and what from the right.
enum class Reading : std::uint8_t {
    OfItself,  // as the first letter is read
    FromLeft,
    FromRight,
};
Reading ReadingOf(QStringView line);  // for its rows and parts: each may begin with a letter of the other kind

// Runs: text without line breaks. Measuring and drawing agree to the pixel. A tab is as wide as a blank, unless the
// call says that it goes to the next stop; there is one every 8 average widths. RunPlaces tells where each character
// stands.
int RunWidth(const TFont& font, QStringView text);
int CharactersThatFit(const TFont& font, QStringView text, int width, bool expand_tabs = false);
void DrawRun(TCanvas& canvas, int x, int y, QStringView text, Reading reading = Reading::OfItself);
// With extra pixels spread over its blanks.
void DrawSpacedRun(TCanvas& canvas, int x, int y, QStringView text, int extra, Reading reading = Reading::OfItself);
// The run begins `from` pixels behind a tab stop. A tab width above 0 is the distance of the stops in pixels. The parts
// between tabs stand from left to right.
int TabbedRunWidth(const TFont& font, QStringView text, int from = 0, int tab_width = 0);
void DrawTabbedRun(TCanvas& canvas, int x, int y, QStringView text, int tab_origin, int tab_width = 0,
                   Reading reading = Reading::OfItself);
int AverageCharWidth(const TFont& font);

// The text without what can't stand in a row that begins there; a word or line may go on for very long. What is left is
// wider than the room or holds a line break, or it is the whole text.
QStringView WithinReach(const TFont& font, QStringView text, int start, int room, bool expand_tabs = false);

// How much of a line fits into a row.
struct RowRules {
    BreakRule Rule = BreakRule::FarEastern;
    bool BreakWords = false;  // a word that is longer than a row is broken, else it stands out
    bool ExpandTabs = false;
};
struct RowBreak {
    int End = 0;   // without the blanks behind the last word
    int Next = 0;  // where the next row begins
    int Width = 0;
};
RowBreak BreakRow(const TFont& font, QStringView line, int room, RowRules rules);

// "&Open" without its mark, and which character was marked first (−1: none). "&&" is one "&".
struct Accelerator {
    QString Text;
    int Index = -1;
    QChar Key() const { return Index < 0 ? QChar() : Text[Index].toUpper(); }
};
Accelerator ParseAccelerator(const QString& caption);
bool IsAccelerator(QChar character, const QString& caption);

}  // namespace kwv
