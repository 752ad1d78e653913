#include "library/grid/view/view_info_cache.h"

#include "library/grid/view/grid_view.h"

namespace kwv {

void TqvCustomGridViewInfoCacheItem::UnassignValues(bool keep_master) {
    Height.reset();
    PreviewHeight.reset();
    if (!keep_master)
        Detail.reset();
}

void TqvCustomGridViewInfoCache::SetCount(int count) {
    items_ = decltype(items_)();  // clearing would keep the buckets, and cost by their number each time
    count_ = count;
}

TqvCustomGridViewInfoCacheItem* TqvCustomGridViewInfoCache::FindItem(int row) {
    const auto found = items_.find(row);
    return found != items_.end() ? &found->second : nullptr;
}

void TqvCustomGridViewInfoCache::UnassignValues(bool keep_master) {
    for (auto& [row, item] : items_)
        item.UnassignValues(keep_master);
    if (keep_master)
        return;
    for (const TqvCustomGridView* view = &GridView(); view->MasterGridView(); view = view->MasterGridView())
        if (auto* const item = view->MasterGridView()->ViewInfoCache().FindItem(view->MasterRowIndex()))
            item->UnassignValues(false);
}

}  // namespace kwv
