// The items of a table view in their order, those of them that are shown, and their IDs. It tells each item its place,
// and does nothing else: what a change means for data, focus and layout is the view's business.
#pragma once

#include "platform/base/weak_link.h"

#include <map>
#include <vector>

namespace kwv {

class TqvCustomGridTableItem;

class GridItemList {
public:
    using Items = std::vector<TqvCustomGridTableItem*>;

    const Items& All() const { return all_; }
    const Items& Visible() const { return visible_; }
    // For a loop in which handlers run.
    static std::vector<WeakLink<TqvCustomGridTableItem>> LinksTo(const Items& items);

    // The item comes last, gets the next ID, and isn't among the visible ones yet.
    void Add(TqvCustomGridTableItem& item);
    // Its ID is given out again when it was the last one.
    void Remove(TqvCustomGridTableItem& item);
    void Move(TqvCustomGridTableItem& item, int index);
    // Among the visible ones, at the place that its index gives it.
    void Show(TqvCustomGridTableItem& item);
    void Hide(TqvCustomGridTableItem& item);

    int NextID = 0;

private:
    // Only what stands behind a change gets other numbers.
    static void Number(const Items& items, int from, int TqvCustomGridTableItem::* place);

    Items all_, visible_;
};

// Items that ask for a position among the sorted or the grouped ones while a whole view is read or assigned. They get
// it at the end, the lowest first, since a position only exists once those before it are taken.
class RequestedPositions {
public:
    void Request(TqvCustomGridTableItem& item, int position);
    // Forgets the requests, and calls the setter of each item that is still there.
    void Apply(void (TqvCustomGridTableItem::*set)(int));

private:
    std::multimap<int, WeakLink<TqvCustomGridTableItem>> requests_;
};

}  // namespace kwv
