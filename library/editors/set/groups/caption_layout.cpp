#include "library/editors/set/groups/caption_layout.h"

#include "library/base/geometry.h"
#include "platform/drawing/alignment.h"

namespace kwv {

namespace {

// From a corner of the box to a caption in its frame.
constexpr int CornerIndent = 8;

constexpr Alignment Start = Alignment::Left, Middle = Alignment::Center, End = Alignment::Right;

struct Place {
    Sides Side;
    Alignment Across, Down;
};

Place PlaceOf(TqvCaptionAlignment alignment) {
    // clang-format off
    constexpr Place Places[] = {
        {Sides::Top,    Start, Start}, {Sides::Top,    Middle, Start},  {Sides::Top,    End,   Start},
        {Sides::Bottom, Start, End},   {Sides::Bottom, Middle, End},    {Sides::Bottom, End,   End},
        {Sides::Left,   Start, Start}, {Sides::Left,   Start,  Middle}, {Sides::Left,   Start, End},
        {Sides::Right,  End,   Start}, {Sides::Right,  End,    Middle}, {Sides::Right,  End,   End},
        {Sides::None,   Middle, Middle},
    };
    // clang-format on
    return Places[std::size_t(alignment)];
}

int StartAlongSide(Alignment alignment, int side, int text) {
    return CornerIndent + AlignedStart(alignment, side - 2 * CornerIndent, text);
}

}  // namespace

Sides CaptionAlignmentToPosition(TqvCaptionAlignment alignment) { return PlaceOf(alignment).Side; }

Rotation CaptionRotation(TqvCaptionAlignment alignment) {
    const Sides side = CaptionAlignmentToPosition(alignment);
    return side == Sides::Left ? Rotation::Left : side == Sides::Right ? Rotation::Right : Rotation::None;
}

TRect FrameCaptionRect(TqvCaptionAlignment alignment, TSize box, TSize text, int shadow) {
    const auto [side, across, down] = PlaceOf(alignment);
    const auto [length, thickness] = text;
    const int width = box.Width - shadow, height = box.Height - shadow;
    switch (side) {
        case Sides::Top: return RectFromBounds(StartAlongSide(across, width, length), 0, length, thickness);
        case Sides::Bottom:
            return RectFromBounds(StartAlongSide(across, width, length), box.Height - thickness, length, thickness);
        case Sides::Right:
            return RectFromBounds(box.Width - thickness, StartAlongSide(down, box.Height, length), thickness, length);
        case Sides::Left: {
            // It runs upwards, and has a spare pixel at its end.
            const int from_below = StartAlongSide(down == End ? Start : Middle, height, length);
            return RectFromBounds(0, down == Start ? CornerIndent : height - from_below - length - 1, thickness,
                                  length + 1);
        }
        default: return RectFromBounds((width - length) / 2, (height - thickness) / 2, length, thickness);
    }
}

PanelCaption LayOutPanelCaption(TqvCaptionAlignment alignment, const TRect& inside, int indent, bool word_wrap,
                                const TFont& font, const QString& text) {
    const Place place = PlaceOf(alignment);
    const auto indent_if = [indent](bool is_aligned) { return is_aligned ? indent : 0; };
    const TRect room = RectInsideMargins(inside, {indent_if(place.Across == Start), indent_if(place.Down == Start),
                                                  indent_if(place.Across == End), indent_if(place.Down == End)});
    constexpr std::array Across = {TextFormat::Left, TextFormat::Right, TextFormat::Center};
    const TextFormats format =
        Across[std::size_t(place.Across)] | (word_wrap ? TextFormat::WordBreak : TextFormat::SingleLine);
    const TSize size = TextSize(font, text, format, std::max(1, room.Width()));
    const TRect rect =
        RectFromBounds(room.Left + AlignedStart(place.Across, room.Width(), size.Width),
                       room.Top + AlignedStart(place.Down, room.Height(), size.Height), size.Width, size.Height);
    return {rect, room, format};
}

int& EdgeOf(TRect& rect, Sides side) {
    switch (side) {
        case Sides::Left: return rect.Left;
        case Sides::Top: return rect.Top;
        case Sides::Right: return rect.Right;
        default: return rect.Bottom;
    }
}

}  // namespace kwv
