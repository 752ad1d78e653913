#include "library/filtercontrol/filter_link.h"

namespace kwv {

namespace {

template <class Test>
int IndexWhere(const IqvFilterControl& items, Test is_wanted) {
    const int count = items.FilterItemCount();
    for (int index = 0; index < count; ++index)
        if (is_wanted(index))
            return index;
    return -1;
}

}  // namespace

int IqvFilterControl::IndexOfFilterItem(const TPersistent* link) const {
    return IndexWhere(*this, [&](int index) { return FilterItemLink(index) == link; });
}

int IqvFilterControl::IndexOfFilterItemID(int id) const {
    return IndexWhere(*this, [&](int index) { return FilterItemLinkID(index) == id; });
}

int IqvFilterControl::IndexOfFilterItemName(const QString& name) const {
    return IndexWhere(*this,
                      [&](int index) { return FilterItemLinkName(index).compare(name, Qt::CaseInsensitive) == 0; });
}

}  // namespace kwv
