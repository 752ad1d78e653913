// Runs of text: measured, drawn, with tabs, with wider blanks. In the fonts of a canvas widths add up, so that the
// parts of a run are as wide as the whole.
#include "platform/drawing/text.h"

#include "platform/drawing/letters.h"

namespace kwv {

namespace {

QString WithBlanks(QStringView text) { return text.toString().replace(u'\t', u' '); }

// Calls visit with each piece between tabs, and how far behind the origin of the tabs it begins. Answers where the run
// ends.
template <class Visit>
int VisitTabbed(const TFont& font, QStringView text, int from, int tab_width, Visit visit) {
    const int stop = tab_width > 0 ? tab_width : std::max(1, 8 * AverageCharWidth(font));
    for (int at = from;; at = (at / stop + 1) * stop) {
        const qsizetype tab = text.indexOf(u'\t');
        const QStringView piece = tab < 0 ? text : text.first(tab);
        visit(at, piece);
        at += RunWidth(font, piece);
        if (tab < 0)
            return at;
        text = text.sliced(tab + 1);
    }
}

// The pieces among so many characters. Each measuring takes its time, so those that are likely to fit are measured at
// once, and only the rest piece by piece.
template <class PieceEndAt>
RowBreak Beginning(QStringView line, int length, PieceEndAt piece_end) {
    RowBreak row;
    while (row.Next < line.size()) {
        const int at = row.Next, end = piece_end(at);
        if (end > length)
            break;
        row.Next = end;
        if (!IsBlank(line[at]))
            row.End = end;
    }
    return row;
}

}  // namespace

int AverageCharWidth(const TFont& font) { return FontLetters::Of(font).AverageWidth(); }

int RunWidth(const TFont& font, QStringView text) {
    const std::optional<int> width = FontLetters::Of(font).Width(text);
    return width ? *width : MetricsOf(font).horizontalAdvance(WithBlanks(text));
}

int CharactersThatFit(const TFont& font, QStringView text, int width, bool expand_tabs) {
    int fitting = 0;
    for (int end = 0, x = 0; end < text.size(); fitting = end) {
        end = NextCharacter(text, fitting);
        const QStringView character = text.sliced(fitting, end - fitting);
        x += expand_tabs ? TabbedRunWidth(font, character, x) : RunWidth(font, character);
        if (x > width)
            return fitting;
    }
    return fitting;
}

// Some more than fits, as the end may cut a character that is narrower as a whole.
QStringView WithinReach(const TFont& font, QStringView text, int start, int room, bool expand_tabs) {
    const qsizetype needed = qsizetype(std::max(room, 0)) + 4 * FontHeight(font);
    for (qsizetype length = needed / std::max(1, AverageCharWidth(font)) + 1; start + length < text.size();
         length *= 2) {
        const QStringView near = text.sliced(start, length);
        if (std::ranges::any_of(near, IsLineBreak) ||
            (expand_tabs ? TabbedRunWidth(font, near) : RunWidth(font, near)) > needed)
            return text.first(start + length);
    }
    return text;
}

void DrawRun(TCanvas& canvas, int x, int y, QStringView text) { canvas.TextOut(x, y, WithBlanks(text)); }

// The first blanks take the pixels that don't divide evenly.
void DrawSpacedRun(TCanvas& canvas, int x, int y, QStringView text, int extra) {
    int blanks = int(std::ranges::count_if(text, IsBlank));
    while (blanks > 0) {
        const auto blank = std::ranges::find_if(text, IsBlank);
        const QStringView piece = text.first(blank - text.begin() + 1);
        const int share = (extra + blanks - 1) / blanks;
        DrawRun(canvas, x, y, piece);
        x += RunWidth(canvas.Font, piece) + share;
        extra -= share;
        --blanks;
        text = text.sliced(piece.size());
    }
    DrawRun(canvas, x, y, text);
}

int TabbedRunWidth(const TFont& font, QStringView text, int from, int tab_width) {
    return VisitTabbed(font, text, from, tab_width, [](int, QStringView) {}) - from;
}

void DrawTabbedRun(TCanvas& canvas, int x, int y, QStringView text, int tab_origin, int tab_width) {
    if (!text.contains(u'\t'))  // then nothing has to be measured, which costs as much as drawing
        return DrawRun(canvas, x, y, text);
    VisitTabbed(canvas.Font, text, x - tab_origin, tab_width,
                [&](int at, QStringView piece) { DrawRun(canvas, tab_origin + at, y, piece); });
}

RowBreak BreakRow(const TFont& font, QStringView line, int room, RowRules rules) {
    const auto measure = [&](int start, int end, int from) {
        const QStringView run = line.sliced(start, end - start);
        return rules.ExpandTabs ? TabbedRunWidth(font, run, from) : RunWidth(font, run);
    };
    const QStringView near = rules.BreakWords ? WithinReach(font, line, 0, room, rules.ExpandTabs) : line;
    // Only blanks go on behind what is near.
    const auto piece_end = [&](int at) { return at < near.size() ? PieceEnd(near, at, rules.Rule) : at + 1; };
    RowBreak row;
    for (int length = room / std::max(1, AverageCharWidth(font)); length > 0; length /= 2) {
        row = Beginning(line, length, piece_end);
        row.Width = measure(0, row.End, 0);
        if (row.Width <= room)
            break;
        row = {};
    }
    int width = row.Width + measure(row.End, row.Next, row.Width);
    for (int at = row.Next; at < line.size(); at = row.Next) {
        const int end = piece_end(at), piece = measure(at, end, width);
        if (!IsBlank(line[at]) && width + piece > room) {
            if (row.End > 0)
                break;
            if (rules.BreakWords) {
                const int fitting = CharactersThatFit(font, line.sliced(at, end - at), room - width);
                row.End = row.Next = std::max(at + fitting, NextCharacter(line, at));
                row.Width = width + measure(at, row.End, width);
                break;
            }
        }
        width += piece;
        row.Next = end;
        if (IsBlank(line[at]))
            continue;
        row.End = end;
        row.Width = width;
    }
    return row;
}

}  // namespace kwv
