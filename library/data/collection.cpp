#include "library/data/collection.h"

#include "platform/base/change_lock.h"

namespace kwv {

void TqvCollection::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TCollection*>(&source);
    if (!other)
        return TCollection::Assign(source);
    if (Count() == 0 && other->Count() == 0)
        return;
    const Updating update(*this);
    for (int index = 0; index < other->Count(); ++index) {
        TCollectionItem& item = index < Count() ? Item(index) : Add();
        item.Assign(other->Item(index));
    }
    while (Count() > other->Count())
        Delete(Count() - 1);
}

}  // namespace kwv
