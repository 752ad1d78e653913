#include "library/grid/view/view_info_cache.h"

#include "library/grid/view/grid_view.h"
#include "platform/base/scope.h"

namespace kwv {

void TqvCustomGridViewInfoCache::SetCount(int count) {
    items_ = decltype(items_)();  // clearing would keep the buckets, and cost by their number each time
    count_ = count;
}

TqvCustomGridViewInfoCacheItem& TqvCustomGridViewInfoCache::Item(int row) {
    if (TqvCustomGridViewInfoCacheItem* const item = FindItem(row))
        return *item;
    return *items_.emplace(row, CreateItem(row)).first->second;
}

TqvCustomGridViewInfoCacheItem* TqvCustomGridViewInfoCache::FindItem(int row) const {
    const auto found = items_.find(row);
    return found != items_.end() ? found->second.get() : nullptr;
}

void TqvCustomGridViewInfoCache::UnassignValues(bool keep_master) {
    if (is_unassigning_)
        return;
    const InScope unassigning(is_unassigning_, true);
    for (const auto& [row, item] : items_)
        item->UnassignValues(keep_master);
    if (keep_master)
        return;
    for (const TqvCustomGridView* view = &GridView(); view->MasterGridView(); view = view->MasterGridView()) {
        const TqvCustomGridViewInfoCache* const cache = view->MasterGridView()->ViewInfoCache();
        if (TqvCustomGridViewInfoCacheItem* const item = cache ? cache->FindItem(view->MasterRowIndex()) : nullptr)
            item->UnassignValues(false);
    }
}

}  // namespace kwv
