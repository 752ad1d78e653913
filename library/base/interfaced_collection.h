// A collection that can keep its items sorted and tells of their changes.
#pragma once

#include "platform/base/event.h"
#include "platform/objects/collection.h"

namespace kwv {

class TqvOwnedInterfacedCollection : public TCollection {
public:
    using TCollection::TCollection;

    Event<TqvOwnedInterfacedCollection&, TCollectionItem* /*item*/> OnItemsChanged;         // null: perhaps all of them
    std::function<int(const TCollectionItem& a, const TCollectionItem& b)> OnCompareItems;  // in place of the own order

    bool IsSorted() const { return is_sorted_; }
    void SetSorted(bool value);
    void Sort();  // nothing within an update bracket
    // The item may have another place in the order. A sorted collection moves only such items, and new ones.
    void PlaceChanged(TCollectionItem& item);

protected:
    virtual int CompareItemOrder(const TCollectionItem&, const TCollectionItem&) const { return 0; }  // as they stand
    void Update(TCollectionItem* item) override;
    void Notify(TCollectionItem& item, bool added) override;

private:
    void PutInOrder();
    void PutAllInOrder();
    void PutInPlace(TCollectionItem& item);

    bool is_sorted_ = false;
    bool is_in_order_ = false;  // but for these
    std::vector<TCollectionItem*> misplaced_;
    bool is_updating_ = false;
};

}  // namespace kwv
