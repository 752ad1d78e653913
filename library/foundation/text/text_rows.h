// Texts as editors and cells show them: in rows, wrapped, aligned, spread, shortened, with a highlighted part. The rows
// are laid out once and drawn as often as needed:
//
//     const TqvTextRows rows(font, text, rect, TextRowFlag::WordWrap | TextRowFlag::EndEllipsis);
//     rows.Draw(canvas);
#pragma once

#include "platform/drawing/alignment.h"
#include "platform/drawing/text.h"

#include <QVarLengthArray>

namespace kwv {

// The numbers are part of the interface: callers further up pass them as such.
enum class TextRowFlag : std::uint32_t {
    // Across, one of these.
    Left = 0,
    Center = 1,
    Right = 2,
    SpreadWrapped = 3,  // wraps; blanks grow until the row is full, but not in the last row of a paragraph
    Spread = 4,         // in every row
    // Down, one of these. From the top only rows are laid out that can be seen.
    Top = 0,
    CenterVert = 0x10,
    Bottom = 0x20,
    Distributed = 0x30,  // over the whole height

    WordWrap = 0x100,
    SingleLine = 0x200,        // the first row alone, not wrapped
    ExpandTabs = 0x400,        // else a tab is a blank
    EndEllipsis = 0x800,       // the last row ends in "..." where text is missing
    GreekTinyText = 0x1000,    // bars in place of letters that nobody could read
    ExternalLeading = 0x2000,  // the font's own space between rows
    EditControl = 0x4000,      // no half row at the bottom; words longer than a row are broken
    NoClip = 0x8000,
    AutoIndents = 0x10000,     // two pixels on each side
    BreakLongWords = 0x20000,  // in a Chinese, Japanese or Korean locale they always are
    KeepLeftInside = 0x40000,  // of a row that is too wide the beginning is seen
    KeepTopInside = 0x80000,
    CalcRect = 0x100000,      // measure the lines as they are: only long ones are broken, and only if words may be
    CalcRowCount = 0x200000,  // lay out all rows, whether they can be seen or not
    HidePrefix = 0x1000000,   // "&Open" is "Open"
    TrimLeadingSpaces = 0x2000000,  // where a row was wrapped; else one blank is dropped there
};
Q_DECLARE_FLAGS(TextRowFlags, TextRowFlag)
Q_DECLARE_OPERATORS_FOR_FLAGS(TextRowFlags)

struct TextRowOptions {
    int MaxRows = 0;  // 0: as many as there are
    int LeftIndent = 0;
    int RightIndent = 0;
    double LineSpacing = 1;
};

// What lies outside the text doesn't count. clNone and clDefault leave background or letters as they are.
struct TextHighlight {
    int Start = 0;
    int Length = 0;
    TColor Background = clHighlight;
    TColor Text = clHighlightText;
};

struct TqvTextRow {
    int Start = 0;   // in the whole text
    int Length = 0;  // without the line break, and without blanks that a wrap or the alignment drops
    int Width = 0;
    int Left = 0;
    int Top = 0;
    bool IsSpread = false;
    kwv::Reading Reading = kwv::Reading::FromLeft;  // that of its line
};

class TqvTextRows {
public:
    TqvTextRows() = default;
    TqvTextRows(const TFont& font, const QString& text, const TRect& rect, TextRowFlags flags,
                const TextRowOptions& options = {});

    int Count() const { return int(rows_.size()); }
    const TqvTextRow& operator[](int row) const { return rows_[row]; }
    int Width() const;  // of the widest row
    int RowHeight() const { return row_height_; }
    int Height() const { return Count() * row_height_; }
    const TRect& Rect() const { return rect_; }  // inside the indents
    bool Fits() const { return fits_; }          // nothing is missing
    void MoveBy(int dx, int dy);

    // In the canvas's colour of letters. Dots can be forced where the caller knows of more text.
    void Draw(TCanvas& canvas, const TextHighlight& highlight = {}, bool force_ellipsis = false) const;

private:
    struct ShownRow;

    TextRowFlag Across() const;  // Left to Spread
    TextRowFlag Down() const;    // Top to Distributed
    Alignment Side() const;      // spread rows begin on the left
    bool IsMeasured() const { return bool(flags_ & (TextRowFlag::CalcRect | TextRowFlag::CalcRowCount)); }
    bool Wraps() const;
    bool BreaksWords() const;

    void BreakIntoRows(int max_rows);
    bool IsLastRow(int max_rows) const;
    int AddRow(int start, bool will_be_shortened);
    std::pair<int, bool> FillRow(int start, bool will_be_shortened) const;
    int Measure(QStringView run, int from = 0) const;
    int LeftOf(int width) const;
    void Place();

    ShownRow Shown(const TqvTextRow& row, bool ends_in_dots) const;
    void DrawText(TCanvas& canvas, const ShownRow& row) const;
    std::vector<TRect> Marked(const ShownRow& row, const TextHighlight& highlight) const;
    void DrawRow(TCanvas& canvas, const ShownRow& row, const TextHighlight& highlight) const;

    TFont font_;
    QString text_;
    TRect rect_;
    TextRowFlags flags_;
    int row_height_ = 0;
    bool fits_ = true;
    QVarLengthArray<TqvTextRow, 2> rows_;  // short texts need no memory of their own; each cell of a grid has these
};

// Lays out and draws at once, in the canvas's font. Answers how far down the text reaches, with CalcRowCount its rows.
// With CalcRect nothing is drawn, and the rectangle takes the size that the text needs.
int DrawWideText(TCanvas& canvas, const QString& text, TRect& rect, TextRowFlags flags,
                 const TextRowOptions& options = {}, const TextHighlight& highlight = {});

}  // namespace kwv
