#include "platform/objects/collection.h"

#include "platform/base/change_lock.h"
#include "platform/objects/class_info.h"

namespace kwv {

// --- Items

const ClassInfo& TCollectionItem::Info() {
    static const ClassInfo info("TCollectionItem", &TPersistent::Info());
    return info;
}

TPersistent* TCollectionItem::GetOwner() const { return collection_; }

int TCollectionItem::Index() const {
    const auto& items = collection_->items_;
    const auto found = std::ranges::find(items, this, &std::unique_ptr<TCollectionItem>::get);
    return found == items.end() ? -1 : int(found - items.begin());
}

void TCollectionItem::SetIndex(int index) {
    auto& items = collection_->items_;
    const int from = Index();
    if (from == index)
        return;
    CheckListIndex(index, collection_->Count());
    auto self = std::move(items[from]);
    items.erase(items.begin() + from);
    items.insert(items.begin() + index, std::move(self));
    Changed(true);
}

void TCollectionItem::Changed(bool all_items) { collection_->Changed(all_items ? nullptr : this); }

// --- The collection

const ClassInfo& TCollection::Info() {
    static const ClassInfo info("TCollection", &TPersistent::Info());
    return info;
}

void TCollection::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TCollection*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    if (other == this)
        return;
    const Updating update(*this);
    Clear();
    for (const auto& item : other->items_)
        Add().Assign(*item);
}

TCollectionItem& TCollection::Item(int index) const {
    CheckListIndex(index, Count());
    return *items_[index];
}

TCollectionItem& TCollection::Insert(int index) {
    CheckListIndex(index, Count() + 1);
    const Updating update(*this);  // what the new item sets in its constructor is part of its coming
    std::unique_ptr<TCollectionItem> made = make_item_(this);
    TCollectionItem& item = *made;
    items_.insert(items_.begin() + index, std::move(made));
    Notify(item, true);
    Changed();
    return item;
}

void TCollection::Delete(int index) {
    CheckListIndex(index, Count());
    Notify(*items_[index], false);
    std::unique_ptr<TCollectionItem> item = std::move(items_[index]);
    items_.erase(items_.begin() + index);
    item.reset();
    Changed();
}

void TCollection::Clear() {
    if (items_.empty())
        return;
    const Updating update(*this);
    while (!items_.empty())
        Delete(Count() - 1);
}

void TCollection::Changed(TCollectionItem* item) {
    if (item && !IsUpdating())
        Update(item);
    else
        changes_.Changed();
}

}  // namespace kwv
