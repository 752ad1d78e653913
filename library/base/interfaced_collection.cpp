#include "library/base/interfaced_collection.h"

#include "platform/base/change_lock.h"
#include "platform/base/scope.h"

namespace kwv {

void TqvOwnedInterfacedCollection::SetSorted(bool value) {
    if (is_sorted_ == value)
        return;
    is_sorted_ = value;
    if (is_sorted_)
        Sort();
}

void TqvOwnedInterfacedCollection::Sort() {
    if (IsUpdating())
        return;
    const Updating update(*this);
    if (!is_sorted_)
        PutInOrder();
    Changed();  // by which a sorted collection puts itself in order
}

void TqvOwnedInterfacedCollection::PutInOrder() {
    std::vector<TCollectionItem*> items;
    for (int i = 0; i < Count(); ++i)
        items.push_back(&Item(i));
    std::ranges::stable_sort(items, [this](const TCollectionItem* a, const TCollectionItem* b) {
        return (OnCompareItems ? OnCompareItems(*a, *b) : CompareItemOrder(*a, *b)) < 0;
    });
    for (int i = 0; i < Count(); ++i)
        if (&Item(i) != items[i])
            items[i]->SetIndex(i);
}

void TqvOwnedInterfacedCollection::Update(TCollectionItem* item) {
    if (is_updating_)
        return;
    is_updating_ = true;
    const AtScopeEnd done([self = WeakLink(this)] {
        if (self)
            self->is_updating_ = false;
    });
    if (is_sorted_ && !item)
        PutInOrder();
    OnItemsChanged(*this, item);
}

}  // namespace kwv
