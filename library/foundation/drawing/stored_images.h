// The pictures of an image list as a form stores them: one item for each.
#pragma once

#include "library/foundation/drawing/bitmap.h"
#include "platform/base/event.h"
#include "platform/objects/collection.h"

namespace kwv {

class TqvImageInfoItem : public TCollectionItem {
public:
    using TCollectionItem::TCollectionItem;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvBitmap Image;
    TqvBitmap Mask;  // white where nothing shows; empty: MaskColor counts
    TColor MaskColor = clNone;
};

class TqvImageInfoCollection : public TCollection {
public:
    explicit TqvImageInfoCollection(TPersistent* owner);

    Event<> OnChange;
    TqvImageInfoItem& Item(int index) const { return static_cast<TqvImageInfoItem&>(TCollection::Item(index)); }
    TqvImageInfoItem& Add() { return static_cast<TqvImageInfoItem&>(TCollection::Add()); }

protected:
    void Update(TCollectionItem*) override { OnChange(); }
};

}  // namespace kwv
