#include "platform/controls/text_rows.h"

#include "platform/drawing/letters.h"
#include "platform/drawing/text.h"

#include <QTextLayout>

namespace kwv {

TextRows::TextRows() = default;
TextRows::~TextRows() = default;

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
    rows_.clear();
    AddLines(0, int(text_.size()), rows_);
}

// Of a long text often a single line differs.
void TextRows::SetText(const QString& text) {
    const QStringView before = text_, after = text;
    const auto first = std::ranges::mismatch(before, after).in1;
    const auto same = first - before.begin();
    const auto last = std::mismatch(before.rbegin(), std::reverse_iterator(first), after.rbegin(), after.rend() - same);
    const auto same_end = last.first - before.rbegin();
    Replace(int(same), int(before.size() - same - same_end), text.sliced(same, after.size() - same - same_end));
    text_ = text;  // shares its memory
}

// Whether the row may end elsewhere when the text changes there, which is behind it.
bool TextRows::MayDependOn(std::size_t row, int position) const {
    const int start = rows_[row].Start;
    return start + rows_[row].Length >= position ||
           WithinReach(style_.Font, text_, start, style_.Width, true).size() >= position;
}

// A line break may have been joined with what stands beside the change, or cut.
void TextRows::Replace(int at, int removed, const QString& added) {
    const auto begins_line = [&](std::size_t row) { return row == 0 || rows_[row - 1].EndsLine; };
    auto first = std::size_t(RowOf(std::max(at - 1, 0))), last = std::size_t(RowOf(at + removed + 1)) + 1;
    while (!begins_line(first) && MayDependOn(first - 1, at))
        --first;
    while (last < rows_.size() && !begins_line(last))
        ++last;

    const int start = rows_[first].Start;
    const int end = rows_[last - 1].Start + rows_[last - 1].Length;
    const int grown = int(added.size()) - removed;
    text_.replace(at, removed, added);
    laid_out_ = -1;
    std::vector<Row> anew;
    // What follows a row depends only on the text behind it.
    const int known = AddLines(start, end + grown, anew, [&](int begin) {
        const int before = begin - grown;
        return before >= at + removed && rows_[std::size_t(RowOf(before))].Start == before;
    });
    if (known < end + grown)
        last = std::size_t(RowOf(known - grown));
    for (std::size_t row = last; row < rows_.size(); ++row)
        rows_[row].Start += grown;
    const auto place = rows_.erase(rows_.begin() + std::ptrdiff_t(first), rows_.begin() + std::ptrdiff_t(last));
    rows_.insert(place, anew.begin(), anew.end());
}

// An edit shows and counts an empty line behind the last line break. Texts from elsewhere may have other breaks than
// CR LF.
int TextRows::AddLines(int start, int end, std::vector<Row>& rows, const std::function<bool(int)>& is_known) const {
    const QStringView text = QStringView(text_).first(end);
    for (;;) {
        const auto found = style_.MultiLine ? std::find_if(text.begin() + start, text.end(), IsLineBreak) : text.end();
        const int line_end = int(found - text.begin());
        do {
            const QStringView line = text.sliced(start, line_end - start);
            Row row{start, int(line.size()), 0, true};
            if (style_.Wrap) {
                constexpr RowRules rules{.BreakWords = true, .ExpandTabs = true};
                const RowBreak fitting = BreakRow(style_.Font, line, style_.Width, rules);
                row = {start, fitting.Next, fitting.Width, fitting.Next == line.size()};
            } else {
                row.Width = TabbedRunWidth(style_.Font, line);
            }
            rows.push_back(row);
            start += row.Length;
            if (start < line_end && is_known && is_known(start))
                return start;
        } while (start < line_end);
        if (line_end == end)
            return end;
        start = line_end + (text.sliced(line_end).startsWith(u"\r\n") ? 2 : 1);
    }
}

int TextRows::RowOf(int position) const {
    const auto behind = std::ranges::upper_bound(rows_, position, {}, &Row::Start);
    return int(behind - rows_.begin()) - 1;
}

// Behind a wrapped row stands the next one, so its last character is the last place in it.
int TextRows::End(int row) const {
    const Row& which = rows_[std::size_t(row)];
    const int end = which.Start + which.Length;
    return which.EndsLine ? end : PreviousCharacter(text_, end);
}

int TextRows::Width() const { return std::ranges::max_element(rows_, {}, &Row::Width)->Width; }

int TextRows::AlignedLeft(const Row& row) const {
    return std::max(0, AlignedStart(style_.Alignment, style_.Width, row.Width));
}

const QTextLayout& TextRows::LayoutOf(int row) const {
    if (laid_out_ == row)
        return *layout_;
    QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
    option.setWrapMode(QTextOption::NoWrap);
    option.setTabStopDistance(8 * AverageCharWidth(style_.Font));
    // Qt would begin a new line at this one; the other has no width either.
    const QString text =
        TextOf(rows_[std::size_t(row)]).toString().replace(QChar::LineSeparator, QChar::ParagraphSeparator);
    layout_ = std::make_unique<QTextLayout>(text, ToQt(style_.Font));
    layout_->setTextOption(option);
    layout_->setCacheEnabled(true);  // or the text is shaped once more for the first question
    layout_->beginLayout();
    layout_->createLine();
    layout_->endLayout();
    laid_out_ = row;
    return *layout_;
}

int TextRows::XIn(int row, int position) const {
    const Row& which = rows_[std::size_t(row)];
    const int left = AlignedLeft(which);
    if (which.Length == 0)
        return left;
    const int before = std::clamp(position - which.Start, 0, which.Length);
    // In a row of plain letters nothing behind the place can move it, as a mark or a text from the right would.
    if (FontLetters& letters = FontLetters::Of(style_.Font); letters.Width(TextOf(which)))
        return left + *letters.Width(TextOf(which).first(before));
    return left + qRound(LayoutOf(row).lineAt(0).cursorToX(before));
}

int TextRows::PositionAt(int row, int x) const {
    const Row& which = rows_[std::size_t(row)];
    if (which.Length == 0)
        return which.Start;
    return std::min(which.Start + LayoutOf(row).lineAt(0).xToCursor(x - AlignedLeft(which)), End(row));
}

void TextRows::Draw(TCanvas& canvas, int row, int x, int y) const {
    const Row& which = rows_[std::size_t(row)];
    const int left = x + AlignedLeft(which);
    DrawTabbedRun(canvas, left, y, TextOf(which), left);
}

}  // namespace kwv
