#include "platform/controls/text_rows.h"

#include "platform/drawing/letters.h"
#include "platform/drawing/text.h"

namespace kwv {

namespace {

constexpr int PieceLength = 1000;

}  // namespace

void TextRows::SetStyle(const RowStyle& style) {
    // A width at which nothing is wrapped only moves the rows.
    RowStyle same_rows = style;
    same_rows.Alignment = style_.Alignment;
    if (!style.Wrap)
        same_rows.Width = style_.Width;
    const bool is_new = same_rows != style_;
    style_ = style;
    if (!is_new)
        return;
    laid_out_ = -1;
    pieces_.clear();
    AddLines(0, int(text_.size()), pieces_, [this](int) { return int(text_.size()); });
    PlacePieces();
}

// Often a single line of a long text has changed, or one has been added. Replacing only that is much faster.
void TextRows::SetText(const QString& text) {
    const QStringView before = text_, after = text;
    const auto first = after.startsWith(before) ? before.end() : std::ranges::mismatch(before, after).in1;
    const auto same = first - before.begin();
    const auto last = std::mismatch(before.rbegin(), std::reverse_iterator(first), after.rbegin(), after.rend() - same);
    const auto same_end = last.first - before.rbegin();
    Replace(int(same), int(before.size() - same - same_end), text.sliced(same, after.size() - same - same_end));
    text_ = text;  // shares its memory
}

// Whether the piece may end elsewhere when the text changes there, which is behind it.
bool TextRows::MayDependOn(std::size_t piece, int position) const {
    const int start = pieces_[piece].Start;
    return style_.Wrap && (pieces_[piece].End() >= position ||
                           WithinReach(style_.Font, text_, start, style_.Width, true).size() >= position);
}

// A line break may have been joined with what stands beside the change, or cut.
void TextRows::Replace(int at, int removed, const QString& added) {
    const auto begins_line = [&](std::size_t piece) { return piece == 0 || pieces_[piece - 1].EndsLine; };
    std::size_t first = PieceOf(std::max(at - 1, 0)), last = PieceOf(at + removed + 1) + 1;
    while (!begins_line(first) && MayDependOn(first - 1, at))
        --first;
    while (last < pieces_.size() && !begins_line(last))
        ++last;

    const int end = pieces_[last - 1].End(), grown = int(added.size()) - removed;
    text_.replace(at, removed, added);
    laid_out_ = -1;
    const auto touched = [&] { return QStringView(text_).first(end + grown).sliced(pieces_[first].Start); };
    if (!style_.Wrap && !begins_line(first) && std::ranges::any_of(touched(), MayReadFromRight))
        while (!begins_line(first))
            --first;
    std::vector<Piece> anew;
    // What follows a piece depends only on the text behind it, and on whether it begins a line.
    const int known = AddLines(pieces_[first].Start, end + grown, anew, [&](int begin) {
        const int before = std::max(begin - grown, at + removed + 1);
        const auto piece = std::ranges::lower_bound(pieces_, before, {}, &Piece::Start);
        return piece == pieces_.end() ? int(text_.size()) : piece->Start + grown;
    });
    if (known < end + grown)
        last = PieceOf(known - grown);
    for (std::size_t piece = last; piece < pieces_.size(); ++piece)
        pieces_[piece].Start += grown;
    const auto place = pieces_.erase(pieces_.begin() + std::ptrdiff_t(first), pieces_.begin() + std::ptrdiff_t(last));
    pieces_.insert(place, anew.begin(), anew.end());
    PlacePieces();
}

// An edit shows and counts an empty line behind the last line break. Texts from elsewhere may have other breaks than
// CR LF.
int TextRows::AddLines(int start, int end, std::vector<Piece>& pieces, const NextKnown& next_known) const {
    const QStringView text = QStringView(text_).first(end);
    bool begins_line = start == 0 || (style_.MultiLine && IsLineBreak(text_[start - 1]));
    for (;;) {
        const auto found = style_.MultiLine ? std::find_if(text.begin() + start, text.end(), IsLineBreak) : text.end();
        const int line_end = int(found - text.begin());
        const QStringView whole = text.sliced(start, line_end - start);
        const bool is_long = whole.size() > PieceLength && !style_.Wrap;
        const bool is_cut = !begins_line || (is_long && std::ranges::none_of(whole, MayReadFromRight));
        do {
            const QStringView line = text.sliced(start, line_end - start);
            if (style_.Wrap)
                pieces.push_back(WrappedRow(line, start));
            else if (is_cut)
                pieces.push_back(PieceOfLongLine(line, start, next_known(start + 1)));
            else
                pieces.push_back({start, int(line.size()), TabbedRunWidth(style_.Font, line)});
            start += pieces.back().Length;
            if (start < line_end && next_known(start) == start)
                return start;
        } while (start < line_end);
        if (line_end == end)
            return end;
        start = line_end + (text.sliced(line_end).startsWith(u"\r\n") ? 2 : 1);
        begins_line = true;
    }
}

TextRows::Piece TextRows::WrappedRow(QStringView line, int start) const {
    constexpr RowRules rules{.BreakWords = true, .ExpandTabs = true};
    const RowBreak fitting = BreakRow(style_.Font, line, style_.Width, rules);
    return {.Start = start, .Length = fitting.Next, .Width = fitting.Width, .EndsLine = fitting.Next == line.size()};
}

// It ends behind a tab, or where one ended before, or else between two letters that look the same apart.
TextRows::Piece TextRows::PieceOfLongLine(QStringView line, int start, int known) const {
    FontLetters& letters = FontLetters::Of(style_.Font);
    const bool ends_at_known = known < start + std::min<qsizetype>(line.size(), 2 * PieceLength);
    qsizetype length = ends_at_known ? known - start : std::min<qsizetype>(line.size(), PieceLength);
    const qsizetype tab = line.first(length).indexOf(u'\t');
    if (tab >= 0)
        length = tab + 1;
    else if (!ends_at_known)
        while (length < line.size() && line[length - 1] != u'\t' && !letters.Width(line.sliced(length - 1, 2)))
            ++length;
    const bool ends_in_tab = line[length - 1] == u'\t';
    return {.Start = start,
            .Length = int(length),
            .Width = RunWidth(style_.Font, line.first(length - ends_in_tab)),
            .EndsLine = length == line.size(),
            .EndsInTab = ends_in_tab};
}

int TextRows::TabWidth() const { return std::max(1, 8 * AverageCharWidth(style_.Font)); }

void TextRows::PlacePieces() {
    const int tab = TabWidth();
    width_ = 0;
    const Piece* before = nullptr;
    for (Piece& piece : pieces_) {
        const bool goes_on = before && !before->EndsLine && !style_.Wrap;
        piece.Row = before ? before->Row + !goes_on : 0;
        piece.Left = goes_on ? before->Right : 0;
        piece.Right = piece.Left + piece.Width;
        if (piece.EndsInTab)
            piece.Right = (piece.Right / tab + 1) * tab;
        width_ = std::max(width_, piece.Right);
        before = &piece;
    }
}

// --- questions

std::size_t TextRows::PieceOf(int position) const {
    const auto behind = std::ranges::upper_bound(pieces_, position, {}, &Piece::Start);
    return std::size_t(behind - pieces_.begin()) - 1;
}

std::span<const TextRows::Piece> TextRows::PiecesOf(int row) const {
    const auto found = std::ranges::equal_range(pieces_, row, {}, &Piece::Row);
    return {found.begin(), found.end()};
}

// Behind a wrapped row stands the next one, so its last character is the last place in it.
int TextRows::End(int row) const {
    const Piece& last = PiecesOf(row).back();
    return last.EndsLine ? last.End() : PreviousCharacter(text_, last.End());
}

// A row is read as its whole line is, whose first letter may stand in a row above. Very long rows are cut only where
// they are read from the left.
Reading TextRows::ReadingOf(const Piece& piece) const {
    const Piece* first = &piece;
    while (style_.Wrap && first != pieces_.data() && !first[-1].EndsLine)
        --first;
    const QStringView line = QStringView(text_).first(piece.End()).sliced(first->Start);
    return kwv::ReadingOf(line.first(std::min<qsizetype>(line.size(), PieceLength)));
}

// The blanks at the end of a wrapped row stand beside it, also where that is on the left.
int TextRows::LeftOf(const Piece& piece) const {
    const int left = std::max(0, AlignedStart(style_.Alignment, style_.Width, PiecesOf(piece.Row).back().Right));
    if (!style_.Wrap || piece.Length == 0 || !IsBlank(text_[piece.End() - 1]) || ReadingOf(piece) != Reading::FromRight)
        return left + piece.Left;
    const int beside = TabbedRunWidth(style_.Font, TextOf(piece)) - piece.Width;
    return piece.EndsLine ? std::max(0, left - beside) : left - beside;
}

const RunPlaces& TextRows::PlacesIn(const Piece& piece) const {
    if (laid_out_ != piece.Start) {
        const RunRules rules{.Reading = ReadingOf(piece), .ExpandTabs = true, .From = piece.Left};
        places_.emplace(style_.Font, TextOf(piece), rules);
        laid_out_ = piece.Start;
    }
    return *places_;
}

int TextRows::XIn(int row, int position) const {
    const std::span<const Piece> pieces = PiecesOf(row);
    const auto behind = std::ranges::upper_bound(pieces, position, {}, &Piece::Start);
    const Piece& piece = behind == pieces.begin() ? pieces.front() : behind[-1];
    return LeftOf(piece) + PlacesIn(piece).XOf(std::clamp(position - piece.Start, 0, piece.Length));
}

int TextRows::PositionAt(int row, int x) const {
    const std::span<const Piece> pieces = PiecesOf(row);
    const auto behind = std::upper_bound(pieces.begin() + 1, pieces.end(), x,
                                         [this](int place, const Piece& piece) { return place < LeftOf(piece); });
    const Piece& piece = behind[-1];
    return std::min(piece.Start + PlacesIn(piece).PositionAt(x - LeftOf(piece)), End(row));
}

std::vector<RunPlaces::Stretch> TextRows::StretchesIn(int row, int from, int to) const {
    const std::span<const Piece> pieces = PiecesOf(row);
    if (pieces.size() > 1)  // a very long row is cut only where it is read from the left
        return {{XIn(row, from), XIn(row, to)}};
    const Piece& piece = pieces.front();
    if (from >= piece.End() || to <= piece.Start)
        return {};
    std::vector<RunPlaces::Stretch> stretches = PlacesIn(piece).StretchesOf(from - piece.Start, to - piece.Start);
    for (auto& [left, right] : stretches) {
        left += LeftOf(piece);
        right += LeftOf(piece);
    }
    return stretches;
}

// Only those pieces of a long row are drawn that may show. A letter may reach out of its place.
void TextRows::Draw(TCanvas& canvas, int row, int x, int y) const {
    const std::span<const Piece> pieces = PiecesOf(row);
    x += LeftOf(pieces.front());
    if (pieces.size() == 1)
        return DrawTabbedRun(canvas, x, y, TextOf(pieces.front()), x, 0, ReadingOf(pieces.front()));
    const int reach = 2 * RowHeight();
    const auto shows = [&](int left, int right) {
        return canvas.IsVisible({x + left - reach, y - reach, x + right + reach, y + reach});
    };
    const auto first = std::ranges::partition_point(pieces, [&](const Piece& piece) { return !shows(0, piece.Right); });
    for (auto piece = first; piece != pieces.end() && shows(piece->Left, pieces.back().Right); ++piece)
        DrawRun(canvas, x + piece->Left, y, TextOf(*piece).chopped(piece->EndsInTab));
}

}  // namespace kwv
