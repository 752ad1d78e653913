// A text laid out in rows: where each character stands, and which one is at a place. Positions count UTF-16 units, CR
// LF two of them.
#pragma once

#include "platform/drawing/alignment.h"
#include "platform/drawing/run_places.h"

#include <span>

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
    const RowStyle& Style() const { return style_; }
    void SetStyle(const RowStyle& style);
    const QString& Text() const { return text_; }
    void SetText(const QString& text);
    void Replace(int at, int removed, const QString& added);  // lays out only the lines that it touches

    int Count() const { return pieces_.back().Row + 1; }  // one at least
    int RowOf(int position) const { return pieces_[PieceOf(position)].Row; }
    int Start(int row) const { return PiecesOf(row).front().Start; }
    int End(int row) const;  // the last place in it for a caret
    int RowHeight() const { return FontHeight(style_.Font); }
    int Width() const { return width_; }  // of the widest row

    int XOf(int position) const { return XIn(RowOf(position), position); }
    int XIn(int row, int position) const;  // what lies outside the row is at its start or end
    int PositionAt(int row, int x) const;  // the nearest one
    // What these characters take up in the row, from left to right.
    std::vector<RunPlaces::Stretch> StretchesIn(int row, int from, int to) const;
    void Draw(TCanvas& canvas, int row, int x, int y) const;  // in the canvas's colour of letters

private:
    // A row. A very long one that isn't wrapped is cut into many, so that a place in it is found, and a letter typed,
    // without measuring it all.
    struct Piece {
        int Start = 0;
        int Length = 0;  // with the blanks at its end, without the line break
        int Width = 0;   // without the tab that ends a piece of a cut row
        bool EndsLine = true;
        bool EndsInTab = false;
        int Row = 0;
        int Left = 0, Right = 0;  // in its row

        int End() const { return Start + Length; }
    };

    // Where the next piece begins that was there before a change, at this place or behind it.
    using NextKnown = std::function<int(int start)>;
    // Stops within a line where such a piece begins, and answers that place, else the end.
    int AddLines(int start, int end, std::vector<Piece>& pieces, const NextKnown& next_known) const;
    Piece WrappedRow(QStringView line, int start) const;
    Piece PieceOfLongLine(QStringView line, int start, int known) const;
    void PlacePieces();
    bool MayDependOn(std::size_t piece, int position) const;

    std::size_t PieceOf(int position) const;
    std::span<const Piece> PiecesOf(int row) const;
    QStringView TextOf(const Piece& piece) const { return QStringView(text_).sliced(piece.Start, piece.Length); }
    int TabWidth() const;
    Reading ReadingOf(const Piece& piece) const;
    int LeftOf(const Piece& piece) const;
    const RunPlaces& PlacesIn(const Piece& piece) const;

    RowStyle style_;
    QString text_;
    std::vector<Piece> pieces_{Piece{}};
    // The piece that was asked about last. Questions come in clusters, and most rows are never asked about.
    mutable std::optional<RunPlaces> places_;
    mutable int laid_out_ = -1;  // its start
    int width_ = 0;
};

}  // namespace kwv
