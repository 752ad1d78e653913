// What a view has measured for its rows, kept from one layout to the next. Only rows that were asked for have an item.
#pragma once

#include "library/grid/view/view_handler.h"

#include <memory>
#include <unordered_map>

namespace kwv {

class TqvCustomGridViewInfoCacheItem {
public:
    virtual ~TqvCustomGridViewInfoCacheItem() = default;
    // Forgets what was measured.
    virtual void UnassignValues(bool /*keep_master*/) {}
};

class TqvCustomGridViewInfoCache : public TqvGridViewHandler {
public:
    using TqvGridViewHandler::TqvGridViewHandler;

    // The number of rows. Setting it frees all items.
    int Count() const { return count_; }
    void SetCount(int count);
    void Clear() { SetCount(0); }

    // Creates the item when it is first asked for.
    TqvCustomGridViewInfoCacheItem& Item(int row);
    // Null unless it has been created.
    TqvCustomGridViewInfoCacheItem* FindItem(int row) const;

    // Has every item forget. Unless the master is kept, so do the rows of the masters in which this view stands.
    virtual void UnassignValues(bool keep_master);

protected:
    virtual std::unique_ptr<TqvCustomGridViewInfoCacheItem> CreateItem(int row) = 0;

private:
    std::unordered_map<int, std::unique_ptr<TqvCustomGridViewInfoCacheItem>> items_;
    int count_ = 0;
    bool is_unassigning_ = false;
};

}  // namespace kwv
