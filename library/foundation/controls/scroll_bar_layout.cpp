#include "library/foundation/controls/scroll_bar_layout.h"

#include "platform/windows/desk.h"

namespace kwv {

namespace {

// From one point of the bar's length to another, over its full thickness.
TRect Across(ScrollBarKind kind, TSize size, int from, int to) {
    if (to <= from)
        return {};
    return kind == ScrollBarKind::Vertical ? TRect{0, from, size.Width, to} : TRect{from, 0, to, size.Height};
}

// So much of an amount, rounded. A range may be longer than any of its numbers.
std::int64_t Share(std::int64_t amount, std::int64_t part, std::int64_t whole) {
    return (amount * part + whole / 2) / whole;
}

struct Span {
    int Start = 0, Length = 0;
};

Span ThumbOnTrack(int track, const ScrollBarValues& values, int min_thumb) {
    const std::int64_t range = std::int64_t(values.Max) - values.Min;
    const std::int64_t before = std::int64_t(values.Position) - values.Min;
    if (values.PageSize == 0) {
        const int length = Desk::Get().Metrics.ThumbSize;
        if (track < length)
            return {};
        return {range == 0 ? 0 : int(Share(track - length, before, range)), length};
    }
    if (track < min_thumb || range == 0)
        return {};
    const int seen = int(Share(values.PageSize, track, range + 1));
    const int length = std::max(std::min(track, seen), min_thumb);
    const std::int64_t positions = range - values.PageSize + 1;
    return {int(Share(track - length, std::min(before, positions), positions)), length};
}

constexpr ScrollBarPart Parts[] = {ScrollBarPart::FirstArrow, ScrollBarPart::SecondArrow, ScrollBarPart::Thumb,
                                   ScrollBarPart::PageBefore, ScrollBarPart::PageAfter};

}  // namespace

ScrollBarLayout LayOutScrollBar(ScrollBarKind kind, TSize size, const ScrollBarValues& values, bool enabled,
                                int min_thumb) {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    const bool is_vertical = kind == ScrollBarKind::Vertical;
    const int length = is_vertical ? size.Height : size.Width;
    const int arrow = std::min(is_vertical ? metrics.ScrollBarWidth : metrics.ScrollBarHeight, length / 2);
    ScrollBarLayout layout;
    layout.Kind = kind;
    layout.FirstArrow = Across(kind, size, 0, arrow);
    layout.SecondArrow = Across(kind, size, length - arrow, length);
    const Span thumb = enabled ? ThumbOnTrack(length - 2 * arrow, values, min_thumb) : Span{};
    if (thumb.Length == 0)
        return layout;
    const int start = arrow + thumb.Start;
    layout.PageBefore = Across(kind, size, arrow, start);
    layout.Thumb = Across(kind, size, start, start + thumb.Length);
    layout.PageAfter = Across(kind, size, start + thumb.Length, length - arrow);
    return layout;
}

TRect ScrollBarLayout::BoundsOf(ScrollBarPart part) const {
    switch (part) {
        case ScrollBarPart::FirstArrow: return FirstArrow;
        case ScrollBarPart::SecondArrow: return SecondArrow;
        case ScrollBarPart::Thumb: return Thumb;
        case ScrollBarPart::PageBefore: return PageBefore;
        case ScrollBarPart::PageAfter: return PageAfter;
    }
    return {};
}

std::optional<ScrollBarPart> ScrollBarLayout::PartAt(TPoint at) const {
    for (const ScrollBarPart part : Parts)
        if (BoundsOf(part).Contains(at))
            return part;
    return {};
}

void ScrollBarLayout::MoveThumb(int start) {
    if (Thumb.IsEmpty())
        return;
    const bool is_vertical = Kind == ScrollBarKind::Vertical;
    const TSize size{SecondArrow.Right, SecondArrow.Bottom};
    const int length = is_vertical ? Thumb.Height() : Thumb.Width();
    const int first = is_vertical ? FirstArrow.Bottom : FirstArrow.Right;
    const int last = is_vertical ? SecondArrow.Top : SecondArrow.Left;
    start = std::clamp(start, first, last - length);
    PageBefore = Across(Kind, size, first, start);
    Thumb = Across(Kind, size, start, start + length);
    PageAfter = Across(Kind, size, start + length, last);
}

int ScrollBarLayout::PositionOfThumb(const ScrollBarValues& values) const {
    if (Thumb.IsEmpty())
        return values.Position;
    const bool is_vertical = Kind == ScrollBarKind::Vertical;
    const int first = is_vertical ? FirstArrow.Bottom : FirstArrow.Right;
    const int room = is_vertical ? SecondArrow.Top - first - Thumb.Height() : SecondArrow.Left - first - Thumb.Width();
    const std::int64_t range = std::int64_t(values.Max) - values.Min - (values.PageSize > 0 ? values.PageSize - 1 : 0);
    return room <= 0 ? values.Position : int(values.Min + Share(range, ThumbStart() - first, room));
}

}  // namespace kwv
