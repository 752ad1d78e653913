// Text in a rectangle. It is first laid out in rows; measuring and drawing then use the same ones.
#include "platform/drawing/run_places.h"

#include <optional>

namespace kwv {

namespace {

constexpr QStringView Ellipsis = u"...";

struct Row {
    int Start = 0;      // in the whole text
    QString Text;       // as it is drawn, perhaps shortened
    int Unchanged = 0;  // so many characters at its beginning are those of the whole text
    int Width = 0;
    kwv::Reading Reading = kwv::Reading::FromLeft;
};

class TextBlock {
public:
    TextBlock(const TFont& font, const QString& text, TextFormats format, TSize room);

    const std::vector<Row>& Rows() const { return rows_; }
    int RowHeight() const { return FontHeight(font_); }
    int Height() const { return int(rows_.size()) * RowHeight(); }
    int Width() const;
    int Measure(QStringView run, int from = 0) const;

private:
    void AddRow(int start, int end, Reading reading);
    void BreakIntoRows(int room);
    void WrapLine(int start, int end, int room, Reading reading);
    Reading ReadingIn(QStringView line) const {
        return format_ & TextFormat::RtlReading ? Reading::FromRight : ReadingOf(line);
    }
    bool HasHiddenRows() const { return rows_.size() > shown_; }
    void Shorten(Row& row, int room);

    const TFont& font_;
    const QStringView text_;
    const TextFormats format_;
    const std::size_t shown_;  // so many rows, if there are more
    std::vector<Row> rows_;
};

// Rows below the rectangle don't show; an edit control doesn't show half a row either.
std::size_t ShownRows(int row_height, TextFormats format, int room) {
    if (format & (TextFormat::CalcRect | TextFormat::NoClip))
        return std::numeric_limits<std::size_t>::max();
    const int partly = format & TextFormat::EditControl ? 0 : row_height - 1;
    return std::size_t(std::max(1, (room + partly) / std::max(1, row_height)));
}

TextBlock::TextBlock(const TFont& font, const QString& text, TextFormats format, TSize room)
    : font_(font), text_(text), format_(format), shown_(ShownRows(FontHeight(font), format, room.Height)) {
    if (text.isEmpty())
        return;
    if (format & TextFormat::SingleLine)
        AddRow(0, int(text.size()), ReadingIn(text));
    else
        BreakIntoRows(room.Width);
    const bool more_follows = HasHiddenRows();
    if (more_follows)
        rows_.resize(shown_);
    if (format & (TextFormat::EndEllipsis | TextFormat::PathEllipsis))
        for (Row& row : rows_)
            if (row.Width > room.Width || (more_follows && &row == &rows_.back()))
                Shorten(row, room.Width);
}

int TextBlock::Width() const {
    const auto widest = std::ranges::max_element(rows_, {}, &Row::Width);
    return widest == rows_.end() ? 0 : widest->Width;
}

int TextBlock::Measure(QStringView run, int from) const {
    return format_ & TextFormat::ExpandTabs ? TabbedRunWidth(font_, run, from) : RunWidth(font_, run);
}

void TextBlock::AddRow(int start, int end, Reading reading) {
    const QStringView run = text_.sliced(start, end - start);
    rows_.push_back({start, run.toString(), end - start, Measure(run), reading});
}

void TextBlock::BreakIntoRows(int room) {
    const int length = int(text_.size());
    for (int start = 0; start < length && !HasHiddenRows();) {
        const int end = int(std::find_if(text_.begin() + start, text_.end(), IsLineBreak) - text_.begin());
        const Reading reading = ReadingIn(text_.sliced(start, end - start));
        if (format_ & TextFormat::WordBreak)
            WrapLine(start, end, room, reading);
        else
            AddRow(start, end, reading);
        start = end < length ? BehindLineBreak(text_, end) : length;
    }
}

// The blanks between two rows belong to neither.
void TextBlock::WrapLine(int start, int end, int room, Reading reading) {
    const RowRules rules{format_ & TextFormat::NoFullWidthCharBreak ? BreakRule::Western : BreakRule::FarEastern,
                         bool(format_ & TextFormat::EditControl), bool(format_ & TextFormat::ExpandTabs)};
    do {
        const RowBreak row = BreakRow(font_, text_.sliced(start, end - start), room, rules);
        AddRow(start, start + row.End, reading);
        start += row.Next;
    } while (start < end && !HasHiddenRows());
}

void TextBlock::Shorten(Row& row, int room) {
    const bool expand_tabs = format_ & TextFormat::ExpandTabs;
    room = std::max(0, room - RunWidth(font_, Ellipsis));
    QString kept_end;
    const auto last_separator = std::max(row.Text.lastIndexOf(u'\\'), row.Text.lastIndexOf(u'/'));
    if (format_ & TextFormat::PathEllipsis && last_separator >= 0) {
        kept_end = row.Text.sliced(last_separator);
        kept_end.truncate(CharactersThatFit(font_, kept_end, room, expand_tabs));
    }
    row.Unchanged = CharactersThatFit(font_, row.Text, room - RunWidth(font_, kept_end), expand_tabs);
    row.Text = row.Text.first(row.Unchanged).append(Ellipsis).append(kept_end);
    row.Width = Measure(row.Text);
}

void DrawRows(TCanvas& canvas, const TextBlock& block, const TRect& rect, TextFormats format, int marked) {
    const bool one_line(format & TextFormat::SingleLine);
    const int free_below = rect.Height() - block.Height();
    int y = rect.Top;
    if (one_line && format & TextFormat::Bottom)
        y += free_below;
    else if (one_line && format & TextFormat::VCenter)
        y += free_below / 2;

    for (const Row& row : block.Rows()) {
        const int free_beside = rect.Width() - row.Width;
        int x = rect.Left;
        if (format & TextFormat::Right)
            x += free_beside;
        else if (format & TextFormat::Center)
            x += free_beside / 2;
        const bool expand_tabs(format & TextFormat::ExpandTabs);
        if (expand_tabs)
            DrawTabbedRun(canvas, x, y, row.Text, x, 0, row.Reading);
        else
            DrawRun(canvas, x, y, row.Text, row.Reading);

        const int before_mark = marked - row.Start;
        if (before_mark >= 0 && before_mark < row.Unchanged) {
            const RunPlaces places(canvas.Font, row.Text, {.Reading = row.Reading, .ExpandTabs = expand_tabs});
            const int below = y + MetricsOf(canvas.Font).ascent() + 1;
            for (const auto [left, right] : places.StretchesOf(before_mark, before_mark + 1))
                canvas.FillRect({x + left, below, x + right, below + 1}, canvas.Font.Color);
        }
        y += block.RowHeight();
    }
}

}  // namespace

TSize TextSize(const TFont& font, const QString& text, TextFormats format, int width) {
    const QString caption = format & TextFormat::NoPrefix ? text : ParseAccelerator(text).Text;
    const TextBlock block(font, caption, format | TextFormat::CalcRect, {width, 0});
    return {block.Width(), block.Height()};
}

int DrawText(TCanvas& canvas, const QString& text, TRect& rect, TextFormats format) {
    if (format & TextFormat::CalcRect) {
        const TSize size = TextSize(canvas.Font, text, format, rect.Width());
        rect = {rect.Left, rect.Top, rect.Left + size.Width, rect.Top + size.Height};
        return size.Height;
    }
    const Accelerator caption = format & TextFormat::NoPrefix ? Accelerator{text} : ParseAccelerator(text);
    const TextBlock block(canvas.Font, caption.Text, format, {rect.Width(), rect.Height()});
    std::optional<SavedState> clipped;
    if (!(format & TextFormat::NoClip) && (block.Width() > rect.Width() || block.Height() > rect.Height())) {
        clipped.emplace(canvas);
        canvas.IntersectClip(rect);
    }
    DrawRows(canvas, block, rect, format, format & TextFormat::HidePrefix ? -1 : caption.Index);
    return block.Height();
}

int DrawText(TCanvas& canvas, const QString& text, const TRect& rect, TextFormats format) {
    TRect place = rect;
    return DrawText(canvas, text, place, format);
}

void DrawDisabledText(TCanvas& canvas, const QString& text, const TRect& rect, TextFormats format) {
    const SavedState saved(canvas);
    canvas.TextBackground = clNone;
    canvas.Font.Color = clBtnHighlight;
    DrawText(canvas, text, rect.MovedBy(1, 1), format);
    canvas.Font.Color = clBtnShadow;
    DrawText(canvas, text, rect, format);
}

Accelerator ParseAccelerator(const QString& caption) {
    if (!caption.contains(u'&'))
        return {caption};
    Accelerator parsed;
    for (qsizetype at = 0; at < caption.size(); ++at) {
        if (caption[at] != u'&') {
            parsed.Text += caption[at];
            continue;
        }
        if (++at == caption.size())
            break;
        if (caption[at] != u'&' && parsed.Index < 0)
            parsed.Index = int(parsed.Text.size());
        parsed.Text += caption[at];
    }
    return parsed;
}

bool IsAccelerator(QChar character, const QString& caption) {
    const Accelerator parsed = ParseAccelerator(caption);
    return parsed.Index >= 0 && parsed.Key() == character.toUpper();
}

}  // namespace kwv
