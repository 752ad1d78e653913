#include "library/foundation/drawing/stored_images.h"

#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvImageInfoItem::Info() {
    static const ClassInfo info = Describe<TqvImageInfoItem>("TqvImageInfoItem", TCollectionItem::Info())
                                      .Object("Image", &TqvImageInfoItem::Image)
                                      .Object("Mask", &TqvImageInfoItem::Mask)
                                      .Field("MaskColor", &TqvImageInfoItem::MaskColor, clNone);
    return info;
}

void TqvImageInfoItem::Assign(const TPersistent& source) {
    const auto* const item = dynamic_cast<const TqvImageInfoItem*>(&source);
    if (!item)
        return TCollectionItem::Assign(source);
    Image = item->Image;
    Mask = item->Mask;
    MaskColor = item->MaskColor;
}

TqvImageInfoCollection::TqvImageInfoCollection(TPersistent* owner)
    : TCollection(owner, TqvImageInfoItem::Info(),
                  [](TCollection* collection) { return std::make_unique<TqvImageInfoItem>(collection); }) {}

}  // namespace kwv
