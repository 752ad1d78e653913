// The text with its selection: changing, undoing, scrolling, painting.
#include "platform/controls/text_core.h"

#include "platform/controls/typing_scope.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

void TextCore::SetStyle(const TextStyle& style) {
    if (style_ == style)
        return;
    const bool reads_anew = style_.Case != style.Case || style_.PasswordChar != style.PasswordChar;
    style_ = style;
    rows_.SetStyle({style.Font, TextWidth(), style.MultiLine, style.MultiLine && style.WordWrap, style.Alignment});
    if (reads_anew) {
        text_ = Cased(text_);
        composing_.clear();
        last_change_.reset();
        rows_.SetText(Shown(text_));
        Select(anchor_, caret_);
    }
    ScrollTo(top_row_, left_);
}

QString TextCore::Cased(const QString& text) const {
    switch (style_.Case) {
        case CharCase::Upper: return text.toUpper();
        case CharCase::Lower: return text.toLower();
        case CharCase::Normal: break;
    }
    return text;
}

QString TextCore::Shown(const QString& text) const {
    return style_.PasswordChar.isNull() ? text : QString(text.size(), style_.PasswordChar);
}

// --- changes

void TextCore::SetText(const QString& text) {
    text_ = Cased(text);
    composing_.clear();
    rows_.SetText(Shown(text_));
    last_change_.reset();
    changes_.Text = true;
    PutCaret(0, false);
}

void TextCore::ReplaceSelection(const QString& text) { Replace(SelectionStart(), SelectionEnd(), Cased(text), false); }

void TextCore::Replace(int from, int to, const QString& text, bool typed) {
    if (from == to && text.isEmpty())
        return;
    typed = typed || counts_as_typed;
    Remember(from, to, int(text.size()), typed);
    PutText(from, to, text);
    PutCaret(from + int(text.size()), false);
    goes_on_ = typed;
}

// What is typed in one place is undone together.
void TextCore::Remember(int from, int to, int added, bool typed) {
    Change change{from, text_.sliced(from, to - from), added};
    if (typed && goes_on_ && last_change_) {
        const auto& [at, removed, there] = *last_change_;
        const int end = at + there;
        change.At = std::min(at, from);
        change.Removed = text_.sliced(change.At, at - change.At) + removed + text_.sliced(end, std::max(to - end, 0));
        change.Added = std::max(end, to) - change.At - (to - from) + added;
    }
    last_change_ = change;
}

void TextCore::PutText(int from, int to, const QString& text) {
    Compose({}, 0);
    text_.replace(from, to - from, text);
    rows_.Replace(from, to - from, Shown(text));
    changes_.Text = true;
}

void TextCore::Undo() {
    if (!last_change_)
        return;
    const Change change = *last_change_;
    last_change_ = {change.At, text_.sliced(change.At, change.Added), int(change.Removed.size())};
    PutText(change.At, change.At + change.Added, change.Removed);
    Select(change.At, change.At + int(change.Removed.size()));
}

void TextCore::Compose(const QString& text, int caret) {
    if (text.isEmpty() && composing_.isEmpty())
        return;
    const QString covered = Shown(SelectedText()), before = IsComposing() ? composing_ : covered;
    composing_ = text;
    composing_caret_ = caret;
    rows_.Replace(SelectionStart(), int(before.size()), IsComposing() ? text : covered);
    changes_.Selection = true;
    ShowCaret();
}

// --- selection

// A caret never stands between the halves of a surrogate pair, or between CR and LF.
int TextCore::WholeCharacter(int position) const {
    if (position <= 0 || position >= text_.size())
        return std::clamp(position, 0, int(text_.size()));
    const QChar before = text_[position - 1], behind = text_[position];
    const bool in_pair = before.isHighSurrogate() && behind.isLowSurrogate();
    const bool in_line_break = before == u'\r' && behind == u'\n';
    return in_pair || in_line_break ? position - 1 : position;
}

void TextCore::Select(int anchor, int caret) {
    if (anchor < 0)
        return PutCaret(caret_, false);
    PutCaret(caret < 0 ? int(text_.size()) : caret, true);
    anchor_ = WholeCharacter(anchor);
}

void TextCore::PutCaret(int position, bool extend) {
    Compose({}, 0);
    caret_ = WholeCharacter(position);
    if (!extend)
        anchor_ = caret_;
    column_.reset();
    goes_on_ = goes_on_ && counts_as_typed;
    changes_.Selection = true;
    ShowCaret();
}

// --- places

int TextCore::ToShown(int position) const {
    if (!IsComposing() || position <= SelectionStart())
        return position;
    return std::max(position, SelectionEnd()) - SelectionEnd() + SelectionStart() + int(composing_.size());
}

TPoint TextCore::PlaceOf(int position) const {
    const int shown = ToShown(position);
    return {style_.LeftMargin + rows_.XOf(shown) - left_, RowTop(rows_.RowOf(shown))};
}

int TextCore::PositionAt(TPoint at) const {
    const int y = at.Y - RowTop(top_row_);
    const int row = std::clamp(top_row_ + (y < 0 ? -1 : y / rows_.RowHeight()), 0, rows_.Count() - 1);
    const int shown = rows_.PositionAt(row, at.X - style_.LeftMargin + left_);
    const int behind = SelectionStart() + int(composing_.size());
    if (!IsComposing() || shown <= SelectionStart())
        return WholeCharacter(shown);
    return WholeCharacter(shown < behind ? SelectionStart() : shown - behind + SelectionEnd());
}

TRect TextCore::CaretRect() const {
    const int shown = IsComposing() ? SelectionStart() + composing_caret_ : caret_;
    const int x = std::min(style_.LeftMargin + rows_.XOf(shown) - left_, std::max(style_.Size.Width - 1, 0));
    const int y = RowTop(rows_.RowOf(shown));
    return {x, y, x + 1, y + rows_.RowHeight()};
}

// --- scrolling

int TextCore::RowsInView() const { return std::max(1, style_.Size.Height / rows_.RowHeight()); }

void TextCore::ScrollTo(int top_row, int left) {
    const int last_top = std::max(0, rows_.Count() - RowsInView());
    const int last_left = rows_.Style().Wrap ? 0 : std::max(0, rows_.Width() - TextWidth());
    top_row = std::clamp(top_row, 0, last_top);
    left = std::clamp(left, 0, last_left);
    changes_.ScrolledVertically |= std::exchange(top_row_, top_row) != top_row;
    changes_.ScrolledHorizontally |= std::exchange(left_, left) != left;
}

// When it has left the area at a side, a good part of the text beyond comes into view with it.
void TextCore::ShowCaret() {
    const int shown = IsComposing() ? SelectionStart() + composing_caret_ : caret_;
    const int x = rows_.XOf(shown), row = rows_.RowOf(shown), room = TextWidth();
    int left = left_;
    if (x < left)
        left = x - room / 3;
    else if (x > left + room)
        left = x - room * 2 / 3;
    ScrollTo(std::clamp(top_row_, row - RowsInView() + 1, row), left);
}

// --- painting

void TextCore::Paint(TCanvas& canvas, TColor letters, bool with_selection) const {
    const SavedState saved(canvas);
    canvas.Font = style_.Font;
    canvas.Font.Color = letters;
    if (rows_.Width() > TextWidth())  // a text that goes on at a side leaves the margins free
        canvas.IntersectClip({style_.LeftMargin, 0, style_.Size.Width - style_.RightMargin, style_.Size.Height});
    TPoint at{style_.LeftMargin - left_, RowTop(top_row_)};
    for (int row = top_row_; row < rows_.Count() && at.Y < style_.Size.Height; ++row) {
        // An accent or a tail may reach into the next row.
        if (canvas.IsVisible(TRect{0, at.Y, style_.Size.Width, at.Y + rows_.RowHeight()}.Inflated(0, 2)))
            rows_.Draw(canvas, row, at.X, at.Y);
        if (IsComposing())
            PaintComposition(canvas, row, at);
        else if (with_selection && HasSelection())
            PaintSelection(canvas, row, at);
        at.Y += rows_.RowHeight();
    }
}

void TextCore::PaintSelection(TCanvas& canvas, int row, TPoint at) const {
    for (const auto [left, right] : rows_.StretchesIn(row, ToShown(SelectionStart()), ToShown(SelectionEnd()))) {
        const TRect selected{at.X + left, at.Y, at.X + right, at.Y + rows_.RowHeight()};
        if (selected.IsEmpty())
            continue;
        const SavedState saved(canvas);
        canvas.IntersectClip(selected);
        canvas.FillRect(selected, clHighlight);
        canvas.Font.Color = clHighlightText;
        rows_.Draw(canvas, row, at.X, at.Y);
    }
}

// A line below what is not yet decided.
void TextCore::PaintComposition(TCanvas& canvas, int row, TPoint at) const {
    const int y = at.Y + MetricsOf(canvas.Font).ascent() + 1;
    for (const auto [left, right] : rows_.StretchesIn(row, SelectionStart(), SelectionStart() + int(composing_.size())))
        canvas.FillRect({at.X + left, y, at.X + right, y + 1}, canvas.Font.Color);
}

}  // namespace kwv
