// Lets a person drag the entries of a check list to another place in it, while its DragMode is automatic. Two arrows
// show the place, and a list with several columns scrolls while the mouse rests near its left or right edge.
#pragma once

#include "library/foundation/controls/content_scrolling.h"
#include "platform/windows/control.h"
#include "platform/windows/timer.h"

#include <optional>

namespace kwv {

class TqvCheckListBox;

class ListReordering {
public:
    // It takes the list's drag events and its OnMouseDown. `drop` is to put the selected entries before that one.
    ListReordering(TqvCheckListBox& list, std::function<void(int before)> drop);

    // The place that the arrows show. Behind the last entry it is the count.
    std::optional<int> DropIndex() const { return drop_index_; }

private:
    std::optional<int> DropIndexAt(TPoint at) const;
    // With none the drag has left the list.
    void Hover(std::optional<TPoint> at);
    void DrawArrows(TCanvas& canvas) const;
    ScrollDirection ScrollDirectionAt(TPoint at) const;
    void SetScrollDirection(ScrollDirection direction);
    void ScrollOneColumn();

    TqvCheckListBox& list_;
    bool is_entry_pressed_ = false;
    std::optional<int> drop_index_;
    ScrollDirection scroll_direction_ = ScrollDirection::None;
    TTimer* scroll_timer_;  // the list owns it
};

}  // namespace kwv
