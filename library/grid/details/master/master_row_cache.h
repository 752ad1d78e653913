// What the rows of a table view keep of their details from one layout to the next.
#pragma once

#include "library/grid/layout/table_view_info_cache.h"
#include "library/grid/view/view_info.h"

namespace kwv {

// The height of a detail doesn't depend on where its row stands, so scrolling measures nothing anew.
struct MeasuredDetail {
    WeakLink<TqvCustomGridView> View;
    TSize Room;
    TqvGridViewHeight Size;

    // A view that has fitted needs as much in any room, and one that hasn't fits in no lower one.
    bool Answers(const TqvCustomGridView& view, TSize room) const {
        return View == &view && room.Width == Room.Width && (Size.IsFullyVisible || room.Height <= Room.Height);
    }
};

class TqvGridMasterTableViewInfoCacheItem : public TqvGridTableViewInfoCacheItem {
public:
    std::optional<MeasuredDetail> Detail;
    // How far its tabs were scrolled when the row was last in view.
    std::optional<int> FirstShownTab;

    // With keep_master only the view's own size is another, and the detail has been measured for a room. Forgetting
    // that too would measure the innermost of many levels once for each.
    void UnassignValues(bool keep_master) override {
        TqvGridTableViewInfoCacheItem::UnassignValues(keep_master);
        if (!keep_master)
            Detail.reset();
    }
};

class TqvGridTableViewInfoCache : public TqvCustomGridTableViewInfoCache {
public:
    using TqvCustomGridTableViewInfoCache::TqvCustomGridTableViewInfoCache;

protected:
    std::unique_ptr<TqvCustomGridViewInfoCacheItem> CreateItem(int row) override;
};

}  // namespace kwv
