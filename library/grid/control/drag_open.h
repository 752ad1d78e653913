// What a drag rests on for a moment opens, so that it can be dropped inside: a collapsed row, or the tab of a level.
#pragma once

#include "library/grid/view/hit_test.h"
#include "platform/windows/timer.h"

#include <optional>

namespace kwv {

// A row is known by its index, and looked up when it opens: its record may have been made anew by then.
struct TqvGridDragOpenTarget {
    enum Kinds : std::uint8_t {
        // The row of the view expands.
        Expand,
        // The level becomes the grid's active one.
        Tab,
        // The level becomes the active detail of the view's row.
        MasterRowTab,
    };

    Kinds Kind = Expand;
    WeakLink<TqvCustomGridView> GridView = {};
    int RowIndex = -1;
    WeakLink<TqvGridLevel> Level = {};

    // None unless the hit is on an expand button or a tab.
    static std::optional<TqvGridDragOpenTarget> At(const TqvGridHitTest& hit);
    bool IsSameTarget(const TqvGridDragOpenTarget& other) const;
    // Nothing when its view, row or level is gone.
    void Open() const;
};

class GridDragOpening {
public:
    explicit GridDragOpening(TComponent& grid) : timer_(&grid) {}

    // Opens the target after so many milliseconds. For the one that waits already, the time runs on.
    void Start(const TqvGridDragOpenTarget& target, int delay);
    void Stop();

private:
    std::optional<TqvGridDragOpenTarget> waiting_;
    TTimer timer_;
};

}  // namespace kwv
