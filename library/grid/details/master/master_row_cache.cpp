#include "library/grid/details/master/master_row_cache.h"

#include "library/grid/view/grid_view.h"

namespace kwv {

std::unique_ptr<TqvCustomGridViewInfoCacheItem> TqvGridTableViewInfoCache::CreateItem(int row) {
    if (GridView().IsMaster())
        return std::make_unique<TqvGridMasterTableViewInfoCacheItem>();
    return TqvCustomGridTableViewInfoCache::CreateItem(row);
}

}  // namespace kwv
