// Repeats a step in one direction for as long as the mouse rests at or beyond an edge of the rows.
#pragma once

#include "library/foundation/controls/content_scrolling.h"
#include "platform/windows/timer.h"

#include <functional>

namespace kwv {

class TqvCustomGridView;

class GridEdgeScrolling {
public:
    // After each step the view is painted at once.
    GridEdgeScrolling(TqvCustomGridView& view, std::function<void(ScrollDirection)> step);

    // None stops it. Another direction doesn't delay the next step.
    void Run(ScrollDirection direction, int interval);
    void Stop();

private:
    TqvCustomGridView& view_;
    std::function<void(ScrollDirection)> step_;
    ScrollDirection direction_ = ScrollDirection::None;
    WeakLink<TTimer> timer_;  // the site owns it
};

}  // namespace kwv
