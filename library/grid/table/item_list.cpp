#include "library/grid/table/item_list.h"

#include "library/grid/columns/table_item.h"

namespace kwv {

std::vector<WeakLink<TqvCustomGridTableItem>> GridItemList::LinksTo(const Items& items) {
    return {items.begin(), items.end()};
}

void GridItemList::Add(TqvCustomGridTableItem& item) {
    item.id_ = NextID++;
    item.index_ = int(all_.size());
    all_.push_back(&item);
}

void GridItemList::Remove(TqvCustomGridTableItem& item) {
    std::erase(all_, &item);
    item.index_ = item.visible_index_ = -1;
    if (item.ID() == NextID - 1)
        --NextID;
    Renumber();
}

void GridItemList::Move(TqvCustomGridTableItem& item, int index) {
    std::erase(all_, &item);
    all_.insert(all_.begin() + index, &item);
    Renumber();
}

void GridItemList::Renumber() {
    visible_.clear();
    int index = 0;
    for (TqvCustomGridTableItem* const item : all_) {
        item->index_ = index++;
        item->visible_index_ = item->ActuallyVisible() ? int(visible_.size()) : -1;
        if (item->visible_index_ >= 0)
            visible_.push_back(item);
    }
}

void RequestedPositions::Request(TqvCustomGridTableItem& item, int position) { requests_.emplace(position, item); }

void RequestedPositions::Apply(void (TqvCustomGridTableItem::*set)(int)) {
    for (const auto& [position, item] : std::exchange(requests_, {}))
        if (item)
            (item.Get()->*set)(position);
}

}  // namespace kwv
