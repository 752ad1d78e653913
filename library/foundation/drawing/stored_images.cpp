#include "library/foundation/drawing/stored_images.h"

#include "platform/base/stream.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

// A bitmap file that something else may follow.
TBitmap ReadStrip(TStream& stream) {
    constexpr int PixelsAt = 10;  // where the file says it
    const std::int64_t start = stream.Position();
    TBitmap strip;
    strip.LoadFromStream(stream);  // to the end: what follows the file is ignored
    stream.SetPosition(start + PixelsAt);
    const std::int64_t head = stream.ReadNumber<std::uint32_t>();
    const std::int64_t row = (std::int64_t(strip.Width()) * BitsPerPixel(strip.Format()) + 31) / 32 * 4;
    stream.SetPosition(start + head + row * strip.Height());
    return strip;
}

}  // namespace

TqvImageInfoItem::TqvImageInfoItem(TCollection* collection) : TCollectionItem(collection) {
    Image.OnChange = Mask.OnChange = [this](TPersistent&) { Changed(false); };
}

const ClassInfo& TqvImageInfoItem::Info() {
    static const ClassInfo info = Describe<TqvImageInfoItem>("TqvImageInfoItem", TCollectionItem::Info())
                                      .Object("Image", &TqvImageInfoItem::Image)
                                      .Object("Mask", &TqvImageInfoItem::Mask)
                                      .Property("MaskColor", &TqvImageInfoItem::PublishedMaskColor,
                                                &TqvImageInfoItem::SetPublishedMaskColor, clNone);
    return info;
}

void TqvImageInfoItem::SetPublishedMaskColor(TColor value) {
    if (MaskColor == value)
        return;
    MaskColor = value;
    Changed(false);
}

void TqvImageInfoItem::Assign(const TPersistent& source) {
    const auto* const item = dynamic_cast<const TqvImageInfoItem*>(&source);
    if (!item)
        return TCollectionItem::Assign(source);
    static_cast<TqvImageInfo&>(*this) = *item;
}

TqvImageInfoCollection::TqvImageInfoCollection(TPersistent* owner)
    : TCollection(owner, TqvImageInfoItem::Info(),
                  [](TCollection* collection) { return std::make_unique<TqvImageInfoItem>(collection); }) {}

StoredStrips ReadStoredStrips(TStream& stream) {
    constexpr std::uint16_t Signature = 0x4C49;
    constexpr int Unused = 14;
    if (stream.ReadNumber<std::uint16_t>() != Signature)
        throw EReadError(u"These are no pictures of an image list"_tr);
    stream.ReadNumber<std::uint16_t>();
    StoredStrips strips;
    strips.Count = stream.ReadNumber<std::uint16_t>();
    stream.ReadNumber<std::uint32_t>();
    strips.Cell.Width = stream.ReadNumber<std::uint16_t>();
    strips.Cell.Height = stream.ReadNumber<std::uint16_t>();
    stream.ReadBytes(Unused);
    strips.Images = ReadStrip(stream);
    if (stream.Left() > 0)
        strips.Masks = ReadStrip(stream);

    // There may be room for many more than there are.
    const std::int64_t in_row = strips.Images.Width() / std::max(strips.Cell.Width, 1);
    const std::int64_t rows = in_row > 0 ? (strips.Count + in_row - 1) / in_row : 0;
    strips.Images.SetSize(strips.Images.Width(),
                          int(std::min<std::int64_t>(strips.Images.Height(), rows * strips.Cell.Height)));
    return strips;
}

}  // namespace kwv
