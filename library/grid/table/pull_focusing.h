// While the left button is held, the focus follows the mouse, and a multiple selection grows with it. Beyond an edge of
// the rows the focus goes on by itself, and the view scrolls.
#pragma once

#include "library/grid/table/edge_scrolling.h"
#include "library/grid/view/hit_test.h"

#include <optional>

namespace kwv {

class TqvCustomGridTableController;

class GridPullFocusing {
public:
    explicit GridPullFocusing(TqvCustomGridTableController& controller);
    virtual ~GridPullFocusing() = default;

    virtual bool IsEnabled() const;
    bool IsActive() const { return start_.has_value(); }
    virtual void Begin(const TqvGridHitTest& pressed);
    void Follow(const TqvGridHitTest& hit);
    void End();

protected:
    TqvCustomGridTableController& Controller() const { return controller_; }
    virtual void PullFocusTo(const TqvGridHitTest& hit);
    // Moves the focus one row beyond those in view, or one cell sideways.
    virtual void PullFocusScroll(ScrollDirection direction);
    virtual ScrollDirection GetPullScrollDirection(TPoint at) const;

private:
    void SelectUpToFocus();

    TqvCustomGridTableController& controller_;
    GridEdgeScrolling scrolling_;
    std::optional<TqvGridHitTest> start_;
    TPoint mouse_;
    // The cell up to which the selection has been made.
    std::optional<int> reached_row_;
    WeakLink<TqvCustomGridTableItem> reached_item_;
};

}  // namespace kwv
