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
    virtual void Sort();  // nothing within an update bracket

protected:
    virtual int CompareItemOrder(const TCollectionItem&, const TCollectionItem&) const { return 0; }  // as they stand
    void Update(TCollectionItem* item) override;
    // Called after each change that may concern all items, when the collection is sorted.
    virtual void PutInOrder();

private:
    bool is_sorted_ = false;
    bool is_updating_ = false;
};

}  // namespace kwv
