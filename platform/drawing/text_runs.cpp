// Runs of text: measured, drawn, with tabs, with wider blanks. In the fonts of a canvas widths add up, so that the
// parts of a run are as wide as the whole.
#include "platform/drawing/text.h"

#include "platform/drawing/letters.h"
#include "platform/drawing/run_parts.h"

#include <QPainter>

namespace kwv {

namespace {

// Lines that stand in one row stay apart, or 17 above 40 would read as 1740.
QString WithBlanks(QStringView text) {
    return text.toString().replace(u'\t', u' ').replace(u'\r', u' ').replace(u'\n', u' ');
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

// Where letters join, each is as wide as its neighbours make it. So beginnings are measured, not letters.
int LettersThatFit(const TFont& font, QStringView text, int width, bool expand_tabs) {
    std::vector<int> ends = {0};
    while (ends.back() < text.size())
        ends.push_back(NextCharacter(text, ends.back()));
    const auto behind = std::partition_point(ends.begin() + 1, ends.end(), [&](int end) {
        const QStringView beginning = text.first(end);
        return (expand_tabs ? TabbedRunWidth(font, beginning) : RunWidth(font, beginning)) <= width;
    });
    return behind[-1];
}

}  // namespace

int AverageCharWidth(const TFont& font) { return FontLetters::Of(font).AverageWidth(); }

int RunWidth(const TFont& font, QStringView text) {
    const std::optional<int> width = FontLetters::Of(font).Width(text);
    return width ? *width : MetricsOf(font, text).horizontalAdvance(WithBlanks(text));
}

int CharactersThatFit(const TFont& font, QStringView text, int width, bool expand_tabs) {
    const QStringView near = text.first(std::clamp<qsizetype>(width + 1, 0, text.size()));  // a letter takes a pixel
    if (NeedsShaping(near))
        return LettersThatFit(font, near, width, expand_tabs);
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

Reading ReadingOf(QStringView line) {
    constexpr char16_t FirstHebrew =
        0x0590;  // none before it is read from the right, so most texts need no closer look
    const bool may_turn = std::ranges::any_of(line, [](QChar character) { return character.unicode() >= FirstHebrew; });
    return may_turn && line.isRightToLeft() ? Reading::FromRight : Reading::FromLeft;
}

QString AsRead(QStringView text, Reading reading) {
    constexpr QChar left_to_right(0x200E), right_to_left(0x200F);
    const bool is_as_it_shall = reading == Reading::OfItself || reading == ReadingOf(text);
    return is_as_it_shall ? WithBlanks(text)
                          : (reading == Reading::FromRight ? right_to_left : left_to_right) + WithBlanks(text);
}

void DrawRun(TCanvas& canvas, int x, int y, QStringView text, Reading reading) {
    canvas.TextOut(x, y, AsRead(text, reading));
}

// Qt lets blanks in a row grow as one.
QFont WithWiderBlanks(const TFont& font, QStringView text, int extra) {
    int gaps = 0;
    for (qsizetype at = 0; at < text.size(); ++at)
        gaps += IsBlank(text[at]) && (at + 1 == text.size() || !IsBlank(text[at + 1]));
    QFont spaced = ToQt(font, text);
    spaced.setWordSpacing(double(extra) / std::max(gaps, 1));
    return spaced;
}

void DrawSpacedRun(TCanvas& canvas, int x, int y, QStringView text, int extra, Reading reading) {
    const QString read = AsRead(text, reading);
    if (!NeedsShaping(read))
        return VisitSpaced(canvas.Font, text, extra,
                           [&](int at, QStringView part) { DrawRun(canvas, x + at, y, part); });
    QPainter& painter = canvas.Painter();
    painter.setFont(WithWiderBlanks(canvas.Font, read, extra));
    painter.setPen(ToQt(canvas.Font.Color));
    painter.drawText(x, y + MetricsOf(canvas.Font).ascent(), read);
}

int TabbedRunWidth(const TFont& font, QStringView text, int from, int tab_width) {
    return VisitTabbed(font, text, from, tab_width, [](int, QStringView) {}) - from;
}

void DrawTabbedRun(TCanvas& canvas, int x, int y, QStringView text, int tab_origin, int tab_width, Reading reading) {
    if (!text.contains(u'\t'))  // then nothing has to be measured, which costs as much as drawing
        return DrawRun(canvas, x, y, text, reading);
    if (reading == Reading::OfItself)
        reading = ReadingOf(text);
    VisitTabbed(canvas.Font, text, x - tab_origin, tab_width,
                [&](int at, QStringView part) { DrawRun(canvas, tab_origin + at, y, part, reading); });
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
