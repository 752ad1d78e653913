#include "library/grid/control/drag_open.h"

#include "library/grid/control/grid_level.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"

namespace kwv {

// --- the target

std::optional<TqvGridDragOpenTarget> TqvGridDragOpenTarget::At(const TqvGridHitTest& hit) {
    if (hit.Code == TqvGridHitCode::ExpandButton)
        return TqvGridDragOpenTarget{Expand, hit.GridView, hit.RowIndex};
    if (hit.Code == TqvGridHitCode::Tab)
        return TqvGridDragOpenTarget{hit.RowIndex < 0 ? Tab : MasterRowTab, hit.GridView, hit.RowIndex, hit.Level};
    return {};
}

bool TqvGridDragOpenTarget::IsSameTarget(const TqvGridDragOpenTarget& other) const {
    return Kind == other.Kind && GridView == other.GridView.Get() && RowIndex == other.RowIndex &&
           Level == other.Level.Get();
}

void TqvGridDragOpenTarget::Open() const {
    const KeepLateObjects keep;
    if (Kind == Tab && Level)
        Level->SetActive(true);
    else if (Kind != Tab && GridView)
        GridView->Controller().DragOpen(*this);
}

// --- the wait

void GridDragOpening::Start(const TqvGridDragOpenTarget& target, int delay) {
    if (waiting_ && waiting_->IsSameTarget(target))
        return;
    waiting_ = target;
    timer_.SetInterval(delay);
    timer_.SetOnTimer([this, target](TPersistent&) {
        Stop();
        target.Open();
    });
}

void GridDragOpening::Stop() {
    waiting_.reset();
    timer_.SetOnTimer({});
}

}  // namespace kwv
