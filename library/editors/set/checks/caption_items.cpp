#include "library/editors/set/checks/caption_items.h"

#include "platform/objects/class_info.h"
#include "platform/values/formats.h"

namespace kwv {

const ClassInfo& TqvCaptionItem::Info() {
    using Own = TqvCaptionItem;
    static const ClassInfo info = Describe<Own>("TqvCaptionItem", TCollectionItem::Info())
                                      .Property("Caption", &Own::Caption, &Own::SetCaption, QString())
                                      .Field("Tag", &Own::Tag, 0);
    return info;
}

void TqvCaptionItem::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvCaptionItem*>(&source);
    if (!other)
        return TCollectionItem::Assign(source);
    Tag = other->Tag;
    SetCaption(other->caption_);
}

void TqvCaptionItem::SetCaption(const QString& value) {
    if (std::exchange(caption_, value) == value)
        return;
    auto& items = static_cast<TqvCaptionItems&>(*Collection());
    items.PlaceChanged(*this);
    Changed(items.IsSorted());
}

void TqvCaptionItem::SetIndex(int index) {
    static_cast<TqvCaptionItems&>(*Collection()).PlaceChanged(*this);
    TCollectionItem::SetIndex(index);
}

int TqvCaptionItems::CompareItemOrder(const TCollectionItem& a, const TCollectionItem& b) const {
    constexpr bool IgnoreCase = true;
    return CompareTexts(static_cast<const TqvCaptionItem&>(a).Caption(),
                        static_cast<const TqvCaptionItem&>(b).Caption(), IgnoreCase);
}

}  // namespace kwv
