// Text rows on a canvas.
#include "library/foundation/text/text_rows.h"

#include "platform/drawing/run_places.h"

namespace kwv {

namespace {

constexpr QStringView Ellipsis = u"...";

// Below this height letters can't be read.
constexpr int SmallestFontHeight = 6;

constexpr BrushPattern AllText{};
constexpr BrushPattern EverySecondPixel = {0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA};

constexpr bool IsGiven(TColor color) { return color != clNone && color != clDefault; }

}  // namespace

// A row as it is drawn: perhaps shortened, perhaps with wider blanks.
struct TqvTextRows::ShownRow {
    QString Text;
    int Kept = 0;  // so many characters are the text's own, dots may follow
    int Start = 0;
    int Left = 0;
    int Top = 0;
    int Width = 0;
    kwv::Reading Reading = kwv::Reading::FromLeft;
    int Extra = 0;  // pixels spread over the blanks
};

TqvTextRows::ShownRow TqvTextRows::Shown(const TqvTextRow& row, bool ends_in_dots) const {
    ShownRow shown{text_.mid(row.Start, row.Length), row.Length, row.Start, row.Left, row.Top, row.Width, row.Reading};
    if (ends_in_dots) {
        const int room = std::max(0, rect_.Width() - RunWidth(font_, Ellipsis));
        shown.Kept = CharactersThatFit(font_, shown.Text, room, bool(flags_ & TextRowFlag::ExpandTabs));
        if (shown.Kept == 0 && Side() == Alignment::Left)
            shown.Kept = NextCharacter(shown.Text, 0);
        shown.Text = shown.Text.first(shown.Kept).append(Ellipsis);
        shown.Width = Measure(shown.Text);
        shown.Left = LeftOf(shown.Width);
    } else if (row.IsSpread && std::ranges::any_of(shown.Text, IsBlank)) {
        shown.Extra = std::max(0, rect_.Width() - RunWidth(font_, shown.Text));
    }
    return shown;
}

void TqvTextRows::DrawText(TCanvas& canvas, const ShownRow& row) const {
    if (row.Extra > 0)
        DrawSpacedRun(canvas, row.Left, row.Top, row.Text, row.Extra, row.Reading);
    else if (flags_ & TextRowFlag::ExpandTabs)
        DrawTabbedRun(canvas, row.Left, row.Top, row.Text, row.Left, 0, row.Reading);
    else
        DrawRun(canvas, row.Left, row.Top, row.Text, row.Reading);
}

// The highlighted parts of the row. Dots belong to the character before them.
std::vector<TRect> TqvTextRows::Marked(const ShownRow& row, const TextHighlight& highlight) const {
    const int from = std::clamp(highlight.Start - row.Start, 0, row.Kept);
    const int to = std::clamp(highlight.Start + highlight.Length - row.Start, 0, row.Kept);
    if (from >= to)
        return {};
    const RunPlaces places(
        font_, row.Text,
        {.Reading = row.Reading, .ExpandTabs = row.Extra == 0 && flags_ & TextRowFlag::ExpandTabs, .Extra = row.Extra});
    std::vector<TRect> marked;
    for (const auto [left, right] : places.StretchesOf(from, to == row.Kept ? int(row.Text.size()) : to))
        marked.push_back({row.Left + left, row.Top, row.Left + right, row.Top + row_height_});
    return marked;
}

void TqvTextRows::DrawRow(TCanvas& canvas, const ShownRow& row, const TextHighlight& highlight) const {
    const int bottom = row.Top + row_height_;
    const bool sticks_out = row.Width > rect_.Width() || row.Top < rect_.Top || bottom > rect_.Bottom;
    const bool is_clipped = sticks_out && !(flags_ & TextRowFlag::NoClip);
    const std::vector<TRect> marked = Marked(row, highlight);
    if (!is_clipped && marked.empty())
        return DrawText(canvas, row);

    const SavedState saved(canvas);
    if (is_clipped)
        canvas.IntersectClip(rect_.Intersected({rect_.Left, row.Top, rect_.Right, bottom}));
    for (const TRect& part : marked) {
        const SavedState inside(canvas);
        canvas.IntersectClip(part);
        if (IsGiven(highlight.Background))
            canvas.FillRect(part, highlight.Background);
        if (IsGiven(highlight.Text))
            canvas.Font.Color = highlight.Text;
        DrawText(canvas, row);
    }
    for (const TRect& part : marked)
        canvas.ExcludeClip(part);
    DrawText(canvas, row);
}

void TqvTextRows::Draw(TCanvas& canvas, const TextHighlight& highlight, bool force_ellipsis) const {
    const SavedState saved(canvas);
    const TColor letters = canvas.Font.Color;
    canvas.Font = font_;
    canvas.Font.Color = letters;
    canvas.TextBackground = clNone;

    const int length = int(text_.size()), start = std::clamp(highlight.Start, 0, length);
    const std::int64_t end = std::int64_t(highlight.Start) + highlight.Length;
    TextHighlight inside = highlight;
    inside.Start = start;
    inside.Length = int(std::clamp<std::int64_t>(end - start, 0, length - start));

    const bool is_tiny = flags_ & TextRowFlag::GreekTinyText && FontHeight(font_) < SmallestFontHeight;
    for (const TqvTextRow& row : rows_) {
        const int bottom = row.Top + row_height_;
        if (!canvas.IsVisible({rect_.Left, row.Top, rect_.Right, bottom}))
            continue;
        if (is_tiny) {
            canvas.Brush = {clWindow, BrushStyle::Pattern, font_.Style.Bold ? AllText : EverySecondPixel, {}};
            const TRect bar{row.Left, row.Top + 1, row.Left + row.Width, std::max(row.Top + 2, bottom - 1)};
            canvas.FillRect(bar.Intersected(rect_));
            continue;
        }
        const bool is_cut = !fits_ || force_ellipsis || row.Width > rect_.Width();
        const bool ends_in_dots = flags_ & TextRowFlag::EndEllipsis && &row == &rows_.back() && is_cut;
        DrawRow(canvas, Shown(row, ends_in_dots), inside);
    }
}

int DrawWideText(TCanvas& canvas, const QString& text, TRect& rect, TextRowFlags flags, const TextRowOptions& options,
                 const TextHighlight& highlight) {
    const TqvTextRows rows(canvas.Font, text, rect, flags, options);
    const bool is_measured(flags & TextRowFlag::CalcRect);
    const TRect& inside = rows.Rect();
    if (rows.Count() == 0 || inside.Width() <= 0 || (inside.Height() <= 0 && !is_measured))
        return 0;
    int bottom = rows[rows.Count() - 1].Top - inside.Top + rows.RowHeight();
    if (is_measured) {
        bottom = rows.Height();
        rect.Right += rows.Width() - inside.Width();
        rect.Bottom += bottom - inside.Height();
    } else {
        rows.Draw(canvas, highlight);
    }
    return flags & TextRowFlag::CalcRowCount ? rows.Count() : bottom;
}

}  // namespace kwv
