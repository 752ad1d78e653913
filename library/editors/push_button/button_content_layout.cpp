#include "library/editors/push_button/button_content_layout.h"

#include "library/base/geometry.h"

namespace kwv {

namespace {

ButtonContentLayout LayOutSideBySide(const TRect& room, TSize glyph, TSize text, const ButtonArrangement& how,
                                     bool from_far_edge) {
    const int free = room.Width() - glyph.Width - text.Width;
    constexpr int Widest = 0x7FFF;  // sums of places have to stay within their type
    int margin = std::min(how.Margin, Widest);
    int spacing = glyph.Width > 0 && text.Width > 0 ? std::clamp(how.Spacing, -Widest, Widest) : 0;
    if (margin == -1 && spacing == -1)
        margin = spacing = free / 3;
    else if (margin == -1)
        margin = (free - spacing) / 2;
    else if (spacing == -1)
        spacing = (free - margin) / 2;

    const auto place = [&](int distance, TSize size) {
        const int left = from_far_edge ? room.Right - distance - size.Width : room.Left + distance;
        return RectFromBounds(left, room.Top + (room.Height() - size.Height) / 2, size.Width, size.Height);
    };
    return {place(margin, glyph), place(margin + glyph.Width + spacing, text)};
}

}  // namespace

ButtonContentLayout LayOutButtonContent(const TRect& room, TSize glyph, TSize text, const ButtonArrangement& how) {
    if (how.IsSideBySide())
        return LayOutSideBySide(room, glyph, text, how, how.Layout == TButtonLayout::GlyphRight);
    const ButtonContentLayout turned =
        LayOutSideBySide(RectTransposed(room), {glyph.Height, glyph.Width}, {text.Height, text.Width}, how,
                         how.Layout == TButtonLayout::GlyphBottom);
    return {RectTransposed(turned.Glyph), RectTransposed(turned.Text)};
}

}  // namespace kwv
