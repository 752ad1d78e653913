// The heights that the rows of a table view have measured.
#pragma once

#include "library/grid/view/view_info_cache.h"

#include <optional>

namespace kwv {

class TqvCustomGridTableViewInfoCacheItem : public TqvCustomGridViewInfoCacheItem {
public:
    std::optional<int> Height;
    void UnassignValues(bool) override { Height.reset(); }
};

class TqvGridTableViewInfoCacheItem : public TqvCustomGridTableViewInfoCacheItem {
public:
    std::optional<int> PreviewHeight;
    void UnassignValues(bool keep_master) override {
        TqvCustomGridTableViewInfoCacheItem::UnassignValues(keep_master);
        PreviewHeight.reset();
    }
};

class TqvCustomGridTableViewInfoCache : public TqvCustomGridViewInfoCache {
public:
    using TqvCustomGridViewInfoCache::TqvCustomGridViewInfoCache;

protected:
    // A descendant's items derive from this one's.
    std::unique_ptr<TqvCustomGridViewInfoCacheItem> CreateItem(int /*row*/) override {
        return std::make_unique<TqvGridTableViewInfoCacheItem>();
    }
};

}  // namespace kwv
