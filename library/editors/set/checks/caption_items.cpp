#include "library/editors/set/checks/caption_items.h"

#include "platform/objects/class_info.h"
#include "platform/values/formats.h"

#include <ranges>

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

void TqvCaptionItems::Sort() {
    is_in_order_ = false;
    TqvOwnedInterfacedCollection::Sort();
}

void TqvCaptionItems::PlaceChanged(TCollectionItem& item) {
    if (IsSorted() && is_in_order_ && (misplaced_.empty() || misplaced_.back() != &item))
        misplaced_.push_back(&item);
}

void TqvCaptionItems::Notify(TCollectionItem& item, bool added) {
    TqvOwnedInterfacedCollection::Notify(item, added);
    if (added)
        PlaceChanged(item);
    else
        std::erase(misplaced_, &item);
}

// Mostly one item has come. A handler may go by anything, so with one all are compared anew.
void TqvCaptionItems::PutInOrder() {
    if (!is_in_order_ || OnCompareItems || misplaced_.size() > 1)
        TqvOwnedInterfacedCollection::PutInOrder();
    else if (!misplaced_.empty())
        PutInPlace(*misplaced_.front());
    misplaced_.clear();
    is_in_order_ = !OnCompareItems;
}

// Among equal ones it stays where it is.
void TqvCaptionItems::PutInPlace(TCollectionItem& item) {
    const int present = item.Index();
    const auto others = std::views::iota(0, Count() - 1);
    const int place = *std::ranges::partition_point(others, [&](int other) {
        const int order = CompareItemOrder(Item(other < present ? other : other + 1), item);
        return order < 0 || (order == 0 && other < present);
    });
    item.SetIndex(place);
}

}  // namespace kwv
