#include "library/grid/table/pull_focusing.h"

#include "library/grid/data/record.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_selection.h"
#include "library/grid/view/site.h"

namespace kwv {

namespace {

constexpr int StepInterval = 50;

}  // namespace

GridPullFocusing::GridPullFocusing(TqvCustomGridTableController& controller)
    : controller_(controller),
      scrolling_(controller.GridView(), [this](ScrollDirection direction) { PullFocusScroll(direction); }) {}

bool GridPullFocusing::IsEnabled() const {
    return controller_.GridView().OptionsBehavior().PullFocusing() || controller_.Selection().NeedsPullFocusing();
}

void GridPullFocusing::Begin(const TqvGridHitTest& pressed) {
    start_ = pressed;
    mouse_ = pressed.Pos;
    reached_row_.reset();
}

void GridPullFocusing::End() {
    scrolling_.Stop();
    start_.reset();
}

// When the rows scroll below a mouse that stands still, the focus stays where it is.
void GridPullFocusing::Follow(const TqvGridHitTest& hit) {
    if (!IsActive())
        return;
    const bool has_moved = std::exchange(mouse_, hit.Pos) != hit.Pos;
    if (!hit.Is(TqvGridHitCode::Record) || hit.RecordKind != TqvGridRecordKind::Normal) {
        scrolling_.Run(GetPullScrollDirection(hit.Pos), StepInterval);
    } else if (has_moved) {
        scrolling_.Stop();
        PullFocusTo(hit);
        controller_.Site().Update();
    }
}

void GridPullFocusing::PullFocusTo(const TqvGridHitTest& hit) {
    if (TqvCustomGridRecord* const record = hit.Record())
        record->SetFocused(true);
    if (hit.Is(TqvGridHitCode::Cell) && hit.Item)
        hit.Item->SetFocused(true);
    SelectUpToFocus();
}

ScrollDirection GridPullFocusing::GetPullScrollDirection(TPoint at) const {
    const TRect rows = controller_.ViewInfo().GetRecordsAreaBoundsForScrolling();
    using enum ScrollDirection;
    const ScrollDirection vertical = at.Y < rows.Top ? Up : at.Y >= rows.Bottom ? Down : None;
    const ScrollDirection horizontal = at.X < rows.Left ? Left : at.X >= rows.Right ? Right : None;
    const bool goes_sideways = controller_.IsHorizontalNavigation() ? horizontal != None : vertical == None;
    return goes_sideways ? horizontal : vertical;
}

// Unlike a key it never appends a record, nor enters a detail.
void GridPullFocusing::PullFocusScroll(ScrollDirection direction) {
    using enum ScrollDirection;
    const Way way = direction == Down || direction == Right ? Way::Forward : Way::Backward;
    const bool is_horizontal = direction == Left || direction == Right;
    if (is_horizontal != controller_.IsHorizontalNavigation()) {
        controller_.FocusNextCell(way, CellMove::InRow);
    } else {
        const int edge = way == Way::Forward ? controller_.LastVisibleRowIndex() : controller_.TopRowIndex();
        const int beyond = controller_.FindNextRecord(edge, way, Cycle::No).Index;
        controller_.SetFocusedRowIndex(beyond >= 0 ? beyond : edge);
    }
    SelectUpToFocus();
}

void GridPullFocusing::SelectUpToFocus() {
    const int row = controller_.FocusedRowIndex();
    if (!IsActive() || !controller_.MultiSelect() ||
        (reached_row_ == row && reached_item_ == controller_.FocusedItem()))
        return;
    reached_row_ = row;
    reached_item_ = controller_.FocusedItem();
    controller_.Selection().SelectRange(OtherRows::Clear, TqvGridHitTest(*start_));  // a handler may end the pull
}

}  // namespace kwv
