// Where rows begin and end, and where they stand.
#include "library/foundation/text/text_rows.h"

#include "platform/drawing/text.h"
#include "platform/values/formats.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

bool IsFarEasternLocale() {
    constexpr int CodePages[] = {932, 936, 949, 950};
    return std::ranges::count(CodePages, Locale().CodePage) > 0;
}

int LeadingOf(const TFont& font, TextRowFlags flags) {
    return flags & TextRowFlag::ExternalLeading ? MetricsOf(font).leading() : 0;
}

int LineEnd(QStringView text, int from) {
    return int(std::find_if(text.begin() + from, text.end(), IsLineBreak) - text.begin());
}

}  // namespace

TqvTextRows::TqvTextRows(const TFont& font, const QString& text, const TRect& rect, TextRowFlags flags,
                         const TextRowOptions& options)
    : font_(font), text_(flags & TextRowFlag::HidePrefix ? ParseAccelerator(text).Text : text), flags_(flags) {
    const int indent = flags & TextRowFlag::AutoIndents ? 2 : 0;
    rect_ = {rect.Left + indent + options.LeftIndent, rect.Top + indent, rect.Right - indent - options.RightIndent,
             rect.Bottom - indent};
    row_height_ = int(RoundHalfEven((FontHeight(font) + LeadingOf(font, flags)) * options.LineSpacing));
    BreakIntoRows(options.MaxRows);
    Place();
}

TextRowFlag TqvTextRows::Across() const {
    constexpr TextRowFlags all = TextRowFlag::SpreadWrapped | TextRowFlag::Spread;
    return TextRowFlag((flags_ & all).toInt());
}

TextRowFlag TqvTextRows::Down() const { return TextRowFlag((flags_ & TextRowFlag::Distributed).toInt()); }

Alignment TqvTextRows::Side() const {
    const TextRowFlag across = Across();
    return across == TextRowFlag::Right    ? Alignment::Right
           : across == TextRowFlag::Center ? Alignment::Center
                                           : Alignment::Left;
}

bool TqvTextRows::Wraps() const {
    const bool is_spread = Across() == TextRowFlag::SpreadWrapped || Across() == TextRowFlag::Spread;
    return !(flags_ & TextRowFlag::SingleLine) && (is_spread || flags_ & TextRowFlag::WordWrap);
}

bool TqvTextRows::BreaksWords() const {
    return flags_ & (TextRowFlag::BreakLongWords | TextRowFlag::EditControl) || IsFarEasternLocale();
}

int TqvTextRows::Width() const {
    const auto widest = std::ranges::max_element(rows_, {}, &TqvTextRow::Width);
    return widest == rows_.end() ? 0 : widest->Width;
}

void TqvTextRows::MoveBy(int dx, int dy) {
    rect_ = rect_.MovedBy(dx, dy);
    for (TqvTextRow& row : rows_) {
        row.Left += dx;
        row.Top += dy;
    }
}

int TqvTextRows::Measure(QStringView run, int from) const {
    return flags_ & TextRowFlag::ExpandTabs ? TabbedRunWidth(font_, run, from) : RunWidth(font_, run);
}

// --- Breaking

void TqvTextRows::BreakIntoRows(int max_rows) {
    const int length = int(text_.size());
    if (length == 0)
        return;
    if (flags_ & TextRowFlag::CalcRect && flags_ & TextRowFlag::SingleLine) {
        rows_.append({0, length, Measure(text_), 0, 0, false, ReadingOf(text_)});
        return;
    }
    const bool may_be_shortened = flags_ & TextRowFlag::EndEllipsis && !(flags_ & TextRowFlag::NoClip) &&
                                  !IsMeasured() && Across() <= TextRowFlag::Right;
    int next = 0;
    for (bool is_last = false; !is_last && next < length && (max_rows <= 0 || Count() < max_rows);) {
        is_last = IsLastRow(max_rows);
        next = AddRow(next, may_be_shortened && is_last);
    }
    if (!IsMeasured())
        fits_ = flags_ & TextRowFlag::SingleLine ? rows_.back().Width <= rect_.Width() : next == length;
}

// Whether the row that is added next is the last one. An edit control has no half row at the bottom.
bool TqvTextRows::IsLastRow(int max_rows) const {
    const int count = Count() + 1;
    if (flags_ & TextRowFlag::SingleLine)
        return true;
    if (IsMeasured() || Down() != TextRowFlag::Top)
        return count == max_rows;
    const bool only_whole = flags_ & TextRowFlag::EditControl && !(flags_ & TextRowFlag::NoClip);
    return rect_.Height() < count * row_height_ + (only_whole ? row_height_ : 1);
}

// Answers where the row ends, and whether that is because no more fits. It takes at least one character, however narrow
// the place is. What will be shortened is filled beyond its end, so that the dots stand as far right as they can.
std::pair<int, bool> TqvTextRows::FillRow(int start, bool will_be_shortened) const {
    const int room = std::max(0, rect_.Width());
    const bool takes_lines = !Wraps() || flags_ & TextRowFlag::CalcRect;
    const QStringView text = Wraps() && BreaksWords()
                                 ? WithinReach(font_, text_, start, room, bool(flags_ & TextRowFlag::ExpandTabs))
                                 : text_;
    for (int at = start, width = 0;;) {
        if (at == text.size() || IsLineBreak(text[at]))
            return {at, at < text_.size() && !IsLineBreak(text_[at])};
        const int end = takes_lines ? LineEnd(text, at) : PieceEnd(text, at, BreakRule::FarEastern);
        const QStringView piece = text.sliced(at, end - at);
        const int piece_width = Wraps() ? Measure(piece, width) : 0;
        if (Wraps() && width + piece_width > room) {
            if (at > start && !will_be_shortened)
                return {at, true};
            if (!BreaksWords())
                return {end, true};
            const int fitting = CharactersThatFit(font_, piece, room - width, bool(flags_ & TextRowFlag::ExpandTabs));
            return {std::max(at + fitting, NextCharacter(text, at)), true};
        }
        width += piece_width;
        at = end;
    }
}

// Answers where the next row begins.
int TqvTextRows::AddRow(int start, bool will_be_shortened) {
    const QStringView text = text_;
    const int length = int(text.size());
    auto [end, is_full] = FillRow(start, will_be_shortened);

    // Where a row is wrapped, one blank belongs to neither row. If the line ends behind it, it ends with this row.
    int next = end;
    if (is_full && next < length && IsBlank(text[next]))
        ++next;
    while (is_full && flags_ & TextRowFlag::TrimLeadingSpaces && next < length && text[next] == u' ')
        ++next;
    const bool ends_line = next == length || IsLineBreak(text[next]);
    if (next < length && ends_line)
        next = BehindLineBreak(text, next);

    const bool is_spread = Across() == TextRowFlag::Spread || (Across() == TextRowFlag::SpreadWrapped && !ends_line);
    const auto has_blank_at_end = [&] { return end > start && IsBlank(text[end - 1]); };
    while (is_spread && has_blank_at_end())
        --end;
    if (Side() != Alignment::Left && is_full && has_blank_at_end())
        --end;
    const QStringView row = text.sliced(start, end - start);
    const bool begins_line = start == 0 || IsLineBreak(text[start - 1]);
    rows_.append(
        {start, end - start, Measure(row), 0, 0, is_spread, begins_line ? ReadingOf(row) : rows_.back().Reading});
    return next;
}

// --- Placing

int TqvTextRows::LeftOf(int width) const {
    const int free_beside = AlignedStart(Side(), rect_.Width(), width);
    return rect_.Left + (flags_ & TextRowFlag::KeepLeftInside ? std::max(0, free_beside) : free_beside);
}

void TqvTextRows::Place() {
    int free_above = 0;
    if (Down() == TextRowFlag::CenterVert)
        free_above = (rect_.Height() - Height()) / 2;
    else if (Down() == TextRowFlag::Bottom)
        free_above = rect_.Height() - Height() + LeadingOf(font_, flags_);
    if (flags_ & TextRowFlag::KeepTopInside)
        free_above = std::max(0, free_above);

    // Distributed rows reach from the top to the bottom; the first steps take the pixels that don't divide evenly.
    const int steps = Count() - 1, way = rect_.Height() - FontHeight(font_);
    const bool is_distributed = Down() == TextRowFlag::Distributed && steps > 0 && way > steps * FontHeight(font_);
    const int step = is_distributed ? way / steps : row_height_;
    int larger_steps = is_distributed ? way % steps : 0;
    int top = rect_.Top + free_above;
    for (TqvTextRow& row : rows_) {
        row.Left = LeftOf(row.Width);
        row.Top = top;
        top += step + (larger_steps-- > 0 ? 1 : 0);
    }
}

}  // namespace kwv
