// A text laid out in rows: where each character stands, and which one is at a place. Positions count UTF-16 units, CR
// LF two of them.
#pragma once

#include "platform/drawing/alignment.h"
#include "platform/drawing/canvas.h"

class QTextLayout;

namespace kwv {

struct RowStyle {
    TFont Font;
    int Width = 0;           // where rows are wrapped, and aligned
    bool MultiLine = false;  // else a line break is a character like any other
    bool Wrap = false;
    kwv::Alignment Alignment = kwv::Alignment::Left;

    bool operator==(const RowStyle&) const = default;
};

class TextRows {
public:
    TextRows();
    ~TextRows();

    const RowStyle& Style() const { return style_; }
    void SetStyle(const RowStyle& style);
    const QString& Text() const { return text_; }
    void SetText(const QString& text);
    void Replace(int at, int removed, const QString& added);  // lays out only the lines that it touches

    int Count() const { return int(rows_.size()); }  // one at least
    int RowOf(int position) const;
    int Start(int row) const { return rows_[std::size_t(row)].Start; }
    int End(int row) const;  // the last place in it for a caret
    int RowHeight() const { return FontHeight(style_.Font); }
    int Width() const;  // of the widest row

    int XOf(int position) const { return XIn(RowOf(position), position); }
    int XIn(int row, int position) const;                     // what lies outside the row is at its start or end
    int PositionAt(int row, int x) const;                     // the nearest one
    void Draw(TCanvas& canvas, int row, int x, int y) const;  // in the canvas's colour of letters

private:
    struct Row {
        int Start = 0;
        int Length = 0;  // with the blanks at its end, without the line break
        int Width = 0;
        bool EndsLine = true;  // else the next row goes on with the same line
    };

    // Stops within a line where a row begins that is known already, and answers that place, else the end.
    int AddLines(int start, int end, std::vector<Row>& rows, const std::function<bool(int start)>& is_known = {}) const;
    bool MayDependOn(std::size_t row, int position) const;
    QStringView TextOf(const Row& row) const { return QStringView(text_).sliced(row.Start, row.Length); }
    const QTextLayout& LayoutOf(int row) const;
    int AlignedLeft(const Row& row) const;

    RowStyle style_;
    QString text_;
    std::vector<Row> rows_{Row{}};
    // The row that was asked about last. Questions come in clusters, and most rows are never asked about.
    mutable std::unique_ptr<QTextLayout> layout_;
    mutable int laid_out_ = -1;
};

}  // namespace kwv
