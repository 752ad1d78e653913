#include "library/base/interfaced_collection.h"

#include "platform/base/change_lock.h"
#include "platform/base/scope.h"

#include <ranges>

namespace kwv {

void TqvOwnedInterfacedCollection::SetSorted(bool value) {
    if (is_sorted_ == value)
        return;
    is_sorted_ = value;
    if (is_sorted_)
        Sort();
}

void TqvOwnedInterfacedCollection::Sort() {
    is_in_order_ = false;
    if (IsUpdating())
        return;
    const Updating update(*this);
    if (!is_sorted_)
        PutInOrder();
    Changed();  // by which a sorted collection puts itself in order
}

void TqvOwnedInterfacedCollection::PlaceChanged(TCollectionItem& item) {
    if (is_sorted_ && is_in_order_ && (misplaced_.empty() || misplaced_.back() != &item))
        misplaced_.push_back(&item);
}

void TqvOwnedInterfacedCollection::Notify(TCollectionItem& item, bool added) {
    TCollection::Notify(item, added);
    if (added)
        PlaceChanged(item);
    else
        std::erase(misplaced_, &item);
}

// Mostly one item has come. A handler may go by anything, so with one all are compared anew.
void TqvOwnedInterfacedCollection::PutInOrder() {
    if (!is_in_order_ || OnCompareItems || misplaced_.size() > 1)
        PutAllInOrder();
    else if (!misplaced_.empty())
        PutInPlace(*misplaced_.front());
    misplaced_.clear();
    is_in_order_ = !OnCompareItems;
}

void TqvOwnedInterfacedCollection::PutAllInOrder() {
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

// Among equal ones it stays where it is.
void TqvOwnedInterfacedCollection::PutInPlace(TCollectionItem& item) {
    const int present = item.Index();
    const auto others = std::views::iota(0, Count() - 1);
    const int place = *std::ranges::partition_point(others, [&](int other) {
        const int order = CompareItemOrder(Item(other < present ? other : other + 1), item);
        return order < 0 || (order == 0 && other < present);
    });
    item.SetIndex(place);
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
