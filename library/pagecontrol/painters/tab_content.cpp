#include "library/pagecontrol/painters/tab_content.h"

#include "library/base/geometry.h"
#include "platform/drawing/text.h"

namespace kwv {
namespace {

int Room(int length, MarginPair margins) { return length - margins.Sum(); }
int Centered(int length, MarginPair margins, int size) { return margins.Before + (Room(length, margins) - size) / 2; }

int AlignmentOffset(const TabContentSettings& settings, int room, int size) {
    if (settings.CaptionAlignment == Alignment::Center)
        return (room - size) / 2;
    return (room - settings.WidestCaption) / 2 + AlignedStart(settings.CaptionAlignment, settings.WidestCaption, size);
}

// The width of a caption that is shortened to fit; 0 when not one of its letters is left.
int ShortenedWidth(const TabContentSettings& settings, int room) {
    const TextFormats format = TextFormat::SingleLine | TextFormat::EndEllipsis;
    const int width = TextSize(settings.Font, settings.Caption, format, room).Width;
    return width > room || width <= RunWidth(settings.Font, u"...") ? 0 : width;
}

TRect ImageAt(const TabContentSettings& settings, int left, int tab_height) {
    if (!settings.HasImage)
        return {};
    const auto [width, height] = settings.ImageSize;
    return RectFromBounds(left, Centered(tab_height, settings.Margins.Image, height), width, height);
}

TabContentData LayOutUpright(const TabContentSettings& settings, TSize tab) {
    const TabMargins& margins = settings.Margins;
    if (settings.Caption.isEmpty())
        return {ImageAt(settings, Centered(tab.Width, margins.ImageOnly, settings.ImageSize.Width), tab.Height), {}};

    const int image_part = settings.HasImage || settings.HasImageColumn
                               ? settings.ImageSize.Width + 2 * settings.ImageBorder + margins.ImageTextGap
                               : 0;
    const int whole_width = TextSize(settings.Font, settings.Caption, TextFormat::SingleLine).Width;
    const bool fits = image_part + whole_width <= Room(tab.Width, margins.Content);
    const MarginPair ends = fits ? margins.Content : margins.MinContent;
    const int room = Room(tab.Width, ends) - image_part;
    const int width = whole_width <= room ? whole_width : ShortenedWidth(settings, room);

    const int offset = settings.HasImageColumn ? AlignmentOffset(settings, room, width)
                                               : AlignmentOffset(settings, image_part + room, image_part + width);
    const int image_left = ends.Before + settings.ImageBorder + (settings.HasImageColumn ? 0 : offset);
    const int height = FontHeight(settings.Font);
    return {
        ImageAt(settings, image_left, tab.Height),
        RectFromBounds(ends.Before + offset + image_part, Centered(tab.Height, margins.Text, height), width, height)};
}

TRect Turned(const TRect& upright, const TRect& bounds, Rotation direction) {
    if (upright.IsEmpty())
        return {};
    const auto [left, top, right, bottom] = upright;
    switch (direction) {
        case Rotation::Left: return TRect{top, -right, bottom, -left}.MovedBy(bounds.Left, bounds.Bottom);
        case Rotation::Right: return TRect{-bottom, left, -top, right}.MovedBy(bounds.Right, bounds.Top);
        default: return upright.MovedBy(bounds.TopLeft());
    }
}

}  // namespace

TabContentData LayOutTabContent(const TabContentSettings& settings) {
    const TRect tab = settings.Direction == Rotation::None ? settings.Bounds : RectTransposed(settings.Bounds);
    const TabContentData upright = LayOutUpright(settings, {tab.Width(), tab.Height()});
    return {Turned(upright.ImageRect, settings.Bounds, settings.Direction),
            Turned(upright.CaptionRect, settings.Bounds, settings.Direction)};
}

}  // namespace kwv
