#include "library/foundation/drawing/canvas_text.h"

namespace kwv {

namespace {

constexpr struct {
    CanvasTextFlag Flag;
    TextFormat Format;
    // clang-format off
} Formats[] = {
    {CanvasTextFlag::Right,        TextFormat::Right},
    {CanvasTextFlag::CenterHorz,   TextFormat::Center},
    {CanvasTextFlag::Bottom,       TextFormat::Bottom},
    {CanvasTextFlag::CenterVert,   TextFormat::VCenter},
    {CanvasTextFlag::SingleLine,   TextFormat::SingleLine},
    {CanvasTextFlag::NoClip,       TextFormat::NoClip},
    {CanvasTextFlag::ExpandTabs,   TextFormat::ExpandTabs},
    {CanvasTextFlag::WordWrap,     TextFormat::WordBreak},
    {CanvasTextFlag::EndEllipsis,  TextFormat::EndEllipsis},
    {CanvasTextFlag::CalcRect,     TextFormat::CalcRect},
    {CanvasTextFlag::PathEllipsis, TextFormat::PathEllipsis},
};
// clang-format on

TextFormats FormatOf(CanvasTextFlags flags) {
    TextFormats format = flags & CanvasTextFlag::ShowPrefix ? TextFormat::Left : TextFormat::NoPrefix;
    for (const auto& row : Formats)
        if (flags & row.Flag)
            format |= row.Format;
    if (flags & CanvasTextFlag::WordWrap) {
        const bool keep_words(flags & CanvasTextFlag::KeepWords);
        format.setFlag(TextFormat::EditControl, !keep_words);
        format.setFlag(TextFormat::NoFullWidthCharBreak, keep_words && flags & CanvasTextFlag::WesternBreaks);
    }
    return format;
}

constexpr CanvasTextFlags AcrossFlags = CanvasTextFlag::Right | CanvasTextFlag::CenterHorz;
constexpr CanvasTextFlags DownFlags = CanvasTextFlag::Bottom | CanvasTextFlag::CenterVert;

// A plain row that is too large for its place shows its beginning, however it is aligned. At the right and at the
// bottom, disabled text needs a pixel for the light below it.
void PlaceRow(const TFont& font, const QString& text, TRect& rect, CanvasTextFlags& flags, bool enabled) {
    const TSize size = GetFontTextExtent(font, text);
    if (size.Width >= rect.Width())
        flags &= ~AcrossFlags;
    if (size.Height >= rect.Height())
        flags &= ~DownFlags;
    if (!enabled && flags & CanvasTextFlag::Right)
        --rect.Right;
    if (!enabled && flags & CanvasTextFlag::Bottom)
        --rect.Bottom;
}

// Several rows stand at the bottom or in the middle as one block. A row that would be seen in part doesn't count,
// unless there is no room for a whole one.
void PlaceRows(const TFont& font, const QString& text, TRect& rect, CanvasTextFlags flags) {
    const int row = FontHeight(font);
    const int whole_rows = flags & CanvasTextFlag::WordWrap ? std::max(1, rect.Height() / row) * row : rect.Height();
    const int height = std::min(TextSize(font, text, FormatOf(flags), rect.Width()).Height, whole_rows);
    const int free_above = std::max(0, rect.Height() - height);
    rect.Top += flags & CanvasTextFlag::Bottom ? free_above : free_above / 2;
}

void DrawUpright(TCanvas& canvas, const QString& text, TRect rect, CanvasTextFlags flags, bool enabled) {
    constexpr CanvasTextFlags NotPlain =
        CanvasTextFlag::ShowPrefix | CanvasTextFlag::EndEllipsis | CanvasTextFlag::PathEllipsis;
    if (!(flags & CanvasTextFlag::SingleLine)) {
        if (flags & DownFlags)
            PlaceRows(canvas.Font, text, rect, flags);
    } else if (!(flags & NotPlain)) {
        PlaceRow(canvas.Font, text, rect, flags, enabled);
    }
    if (enabled)
        DrawText(canvas, text, rect, FormatOf(flags));
    else
        DrawDisabledText(canvas, text, rect, FormatOf(flags));
}

}  // namespace

void DrawText(TCanvas& canvas, const QString& text, const TRect& rect, CanvasTextFlags flags, bool enabled,
              Rotation rotation) {
    if (text.isEmpty())
        return;
    DrawRotated(canvas, rect, rotation,
                [&](TCanvas& upright, const TRect& place) { DrawUpright(upright, text, place, flags, enabled); });
}

TRect TextExtentInRect(const TCanvas& canvas, const QString& text, const TRect& rect, CanvasTextFlags flags) {
    const TSize size = TextSize(canvas.Font, text, FormatOf(flags), std::max(1, rect.Width()));
    const int free_beside = rect.Width() - size.Width, free_above = rect.Height() - size.Height;
    TPoint corner = rect.TopLeft();
    if (flags & CanvasTextFlag::Right)
        corner.X += free_beside;
    else if (flags & CanvasTextFlag::CenterHorz)
        corner.X += free_beside / 2;
    if (flags & CanvasTextFlag::Bottom)
        corner.Y += free_above;
    else if (flags & CanvasTextFlag::CenterVert)
        corner.Y += free_above / 2;
    return RectFromBounds(corner, size);
}

int DrawTextInColor(TCanvas& canvas, const QString& text, TRect& rect, TextFormats format, TColor color,
                    TColor background) {
    const SavedState saved(canvas);
    if (color != clDefault)
        canvas.Font.Color = color;
    canvas.TextBackground = background;
    return DrawText(canvas, text, rect, format);
}

void DrawTextRotated(TCanvas& canvas, const QString& text, const TRect& rect, TextFormats format, TColor color,
                     Rotation rotation) {
    DrawRotated(canvas, rect, rotation,
                [&](TCanvas& upright, TRect place) { DrawTextInColor(upright, text, place, format, color); });
}

// --- Measuring

TSize CalcTextRect(const TFont& font, const QString& text, int row_count, bool fixed_height) {
    constexpr int AnyHeight = 32000;
    const TSize in_one_row = TextSize(font, text, TextFormat::SingleLine);
    if (row_count == 1)
        return in_one_row;
    const int most = row_count > 0 ? row_count * FontHeight(font) : AnyHeight;
    const auto wrapped = [&](int width) {
        return TextSize(font, text, TextFormat::WordBreak | TextFormat::NoFullWidthCharBreak, width);
    };
    int too_narrow = wrapped(1).Width, enough = in_one_row.Width;
    TSize size = wrapped(too_narrow);
    while (size.Height > most && enough - too_narrow > 1) {
        const int middle = (too_narrow + enough) / 2;
        (wrapped(middle).Height > most ? too_narrow : enough) = middle;
    }
    if (size.Height > most)
        size = wrapped(enough);
    if (fixed_height)
        size.Height = most;
    return size;
}

TSize GetFontTextExtent(const TFont& font, const QString& text, int size) {
    TFont sized = font;
    if (size != 0)
        sized.SetSize(size);
    return {RunWidth(sized, text), FontHeight(sized)};
}

}  // namespace kwv
