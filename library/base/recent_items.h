// The items used last, the latest one first.
#pragma once

#include "platform/base/errors.h"

#include <algorithm>
#include <list>

namespace kwv {

// Items are told apart by ==. They stay where they are in memory until they are deleted.
template <class Item>
class TqvMRUItems {
public:
    // Puts an item first. If an equal one is there already, that one moves to the front in its place.
    void Add(Item item) {
        const auto known = std::ranges::find(items_, item);
        if (known != items_.end())
            return items_.splice(items_.begin(), items_, known);
        items_.push_front(std::move(item));
        TrimToMaximum();
    }
    void Delete(int index) { items_.erase(At(index)); }
    void Clear() { items_.clear(); }
    // Drops the oldest items until no more than so many are left.
    void TrimTo(int count) {
        while (Count() > std::max(count, 0))
            items_.pop_back();
    }

    int Count() const { return int(items_.size()); }
    const Item& Get(int index) const { return *At(index); }  // EListError
    // The place of an equal item, −1 when there is none.
    int IndexOf(const Item& item) const {
        const auto found = std::ranges::find(items_, item);
        return found == items_.end() ? -1 : int(std::distance(items_.begin(), found));
    }
    const std::list<Item>& Items() const { return items_; }

    int MaxCount() const { return max_count_; }
    void SetMaxCount(int value) {  // 0: any number
        max_count_ = std::max(value, 0);
        TrimToMaximum();
    }

private:
    auto At(int index) const {
        CheckListIndex(index, Count());
        return std::next(items_.begin(), index);
    }
    void TrimToMaximum() {
        if (max_count_ > 0)
            TrimTo(max_count_);
    }

    std::list<Item> items_;
    int max_count_ = 0;
};

}  // namespace kwv
