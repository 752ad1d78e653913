// What a view has measured for its rows, kept from one layout to the next. Only rows that were asked for have an item.
#pragma once

#include "library/grid/view/view_info.h"

#include <unordered_map>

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

struct TqvCustomGridViewInfoCacheItem {
    std::optional<int> Height, PreviewHeight;
    std::optional<MeasuredDetail> Detail;
    // How far the tabs of its details were scrolled when the row was last in view. It is no measure, and is kept.
    std::optional<int> FirstShownTab;

    // With keep_master only the view's own size is another, and the detail has been measured for a room. Forgetting
    // that too would measure the innermost of many levels once for each.
    void UnassignValues(bool keep_master);
};

class TqvCustomGridViewInfoCache : public TqvGridViewHandler {
public:
    using TqvGridViewHandler::TqvGridViewHandler;

    // The number of rows. Setting it frees all items.
    int Count() const { return count_; }
    void SetCount(int count);
    void Clear() { SetCount(0); }

    // Creates the item when it is first asked for.
    TqvCustomGridViewInfoCacheItem& Item(int row) { return items_[row]; }
    // Null unless it has been created.
    TqvCustomGridViewInfoCacheItem* FindItem(int row);

    // Forgets all measures. Unless the master is kept, so do the rows of the masters in which this view stands.
    virtual void UnassignValues(bool keep_master);

private:
    std::unordered_map<int, TqvCustomGridViewInfoCacheItem> items_;
    int count_ = 0;
};

}  // namespace kwv
