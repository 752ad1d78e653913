// The pictures of an image list as a form stores them: one item for each.
#pragma once

#include "library/foundation/drawing/bitmap.h"
#include "platform/base/event.h"
#include "platform/objects/collection.h"

namespace kwv {

struct TqvImageInfo {
    TqvBitmap Image;
    // White where nothing shows. When it is empty, nothing shows where the image has MaskColor.
    TqvBitmap Mask;
    TColor MaskColor = clNone;
};

// Tells its collection of each change of a picture.
class TqvImageInfoItem : public TCollectionItem, public TqvImageInfo {
public:
    explicit TqvImageInfoItem(TCollection* collection);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

private:
    TColor PublishedMaskColor() const { return MaskColor; }
    void SetPublishedMaskColor(TColor value);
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

// Forms of plain image lists hold all pictures in one bitmap, side by side and in rows, and all masks in a second one:
//
//     offset  0   "IL", version                             2 × uint16
//             4   number of pictures                        uint16
//             6   room for more, and how it grows           2 × uint16
//            10   width and height of a picture             2 × uint16
//            14   background colour, flags, overlays        14 bytes
//            28   two bitmap files, the second one if there are masks
struct StoredStrips {
    TSize Cell;
    int Count = 0;
    TBitmap Images, Masks;
};
StoredStrips ReadStoredStrips(TStream& stream);

}  // namespace kwv
