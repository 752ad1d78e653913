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
    Hide(item);
    all_.erase(all_.begin() + item.index_);
    Number(all_, item.index_, &TqvCustomGridTableItem::index_);
    item.index_ = -1;
    if (item.ID() == NextID - 1)
        --NextID;
}

void GridItemList::Move(TqvCustomGridTableItem& item, int index) {
    const bool is_shown = item.visible_index_ >= 0;
    Hide(item);
    all_.erase(all_.begin() + item.index_);
    all_.insert(all_.begin() + index, &item);
    Number(all_, std::min(item.index_, index), &TqvCustomGridTableItem::index_);
    if (is_shown)
        Show(item);
}

void GridItemList::Show(TqvCustomGridTableItem& item) {
    const auto place = std::ranges::upper_bound(visible_, item.index_, {}, &TqvCustomGridTableItem::index_);
    const int index = int(place - visible_.begin());
    visible_.insert(place, &item);
    Number(visible_, index, &TqvCustomGridTableItem::visible_index_);
}

void GridItemList::Hide(TqvCustomGridTableItem& item) {
    const int index = std::exchange(item.visible_index_, -1);
    if (index < 0)
        return;
    visible_.erase(visible_.begin() + index);
    Number(visible_, index, &TqvCustomGridTableItem::visible_index_);
}

void GridItemList::Number(const Items& items, int from, int TqvCustomGridTableItem::* place) {
    for (int index = from; index < int(items.size()); ++index)
        items[std::size_t(index)]->*place = index;
}

void RequestedPositions::Request(TqvCustomGridTableItem& item, int position) { requests_.emplace(position, item); }

void RequestedPositions::Apply(void (TqvCustomGridTableItem::*set)(int)) {
    for (const auto& [position, item] : std::exchange(requests_, {}))
        if (item)
            (item.Get()->*set)(position);
}

}  // namespace kwv
