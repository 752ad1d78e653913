#include "library/grid/table/edge_scrolling.h"

#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/site.h"

namespace kwv {

GridEdgeScrolling::GridEdgeScrolling(TqvCustomGridView& view, std::function<void(ScrollDirection)> step)
    : view_(view), step_(std::move(step)) {}

void GridEdgeScrolling::Run(ScrollDirection direction, int interval) {
    direction_ = direction;
    if (direction == ScrollDirection::None || view_.IsDestroying())
        return Stop();
    if (timer_)
        return;
    timer_ = Create<TTimer>(&view_.Site());
    timer_->SetInterval(interval);
    timer_->SetOnTimer([this](TPersistent&) {
        const KeepLateObjects keep;
        step_(direction_);
        view_.Site().Update();
    });
}

void GridEdgeScrolling::Stop() { Release(timer_.Get()); }

}  // namespace kwv
