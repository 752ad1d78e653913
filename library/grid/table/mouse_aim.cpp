#include "library/grid/table/mouse_aim.h"

#include "library/data/controller/table/record_shift.h"
#include "library/editors/control/custom_edit.h"
#include "library/grid/data/record.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/rows/column_cell_view_info.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/view/own_hit_test.h"
#include "platform/base/clock.h"
#include "platform/windows/desk.h"

#include <algorithm>
#include <cstdlib>

namespace kwv {

TqvGridHitTest GridMouseAim::HitAt(TPoint at) const {
    TqvGridHitTest hit = OwnHitTestAt(controller_.ViewInfo(), at);
    if (const auto* const cell = dynamic_cast<TqvGridDataCellViewInfo*>(hit.Cell.Get()); cell && cell->IsMerged())
        hit.RowIndex = cell->MergingCell()->GridRecord().Index();
    return hit;
}

void GridMouseAim::Forget() {
    if (target_)
        last_target_ = std::exchange(target_, std::nullopt);
}

void GridMouseAim::Take(TPoint at, ShiftState shift) {
    Forget();
    target_ = last_target_;
    if (target_ && (shift.testFlag(Shift::Double) || IsLateSecondPress(at)))
        return;
    const TqvGridHitTest hit = HitAt(at);
    target_ = Target{.Site = SiteOnScreen(), .Masters = PlacesInMasters(), .Pressed = at + SiteOnScreen()};
    const TqvCustomGridRecord* const record = hit.Record();
    if (!record || !record->ViewInfo())
        return;
    target_->Record = record->RecordIndex();
    target_->Level = record->Level();
    target_->Item = hit.Item;
    if (record->IsSpecial())
        target_->Special = *hit.Record();
    else
        target_->Position = controller_.ViewInfo().RecordsViewInfo().PositionOfRow(record->Index());
    target_->Corner = CornerIn(*record->ViewInfo());
}

void GridMouseAim::KeepForSecondPress() {
    if (!target_)
        return;
    target_->Moved = Shift();
    target_->ReleasedAt = Clock::Ticks();
}

// It is one only while the first click has done no more than to open the cell. Who ticks off a list presses at the same
// place too, and means the record that has come there.
bool GridMouseAim::IsLateSecondPress(TPoint at) const {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    const TPoint off = at + SiteOnScreen() - target_->Pressed;
    if (target_->Moved == TPoint() || Clock::Ticks() - target_->ReleasedAt > 2 * metrics.DoubleClickTime ||
        std::max(std::abs(off.X), std::abs(off.Y)) > metrics.DoubleClickDistance)
        return false;
    const TqvGridEditingController& editing = controller_.EditingController();
    return editing.IsEditing() && editing.EditedItem() == target_->Item.Get() &&
           !editing.Editor()->ModifiedAfterEnter() && Shift() == target_->Moved;
}

bool GridMouseAim::IsAt(const TqvCustomGridRecord& record) const {
    if (!target_ || record.IsSpecial())
        return target_ && target_->Special.Get() == &record;
    return !target_->Special && target_->Record == record.RecordIndex() && target_->Level == record.Level();
}

const TqvCustomGridRecordViewInfo* GridMouseAim::FindRow() const {
    if (target_ && target_->Special)
        return target_->Special->ViewInfo();
    const TqvCustomGridRecordsViewInfo& rows = controller_.ViewInfo().RecordsViewInfo();
    for (int position = 0; position < rows.Count() && !controller_.ViewInfo().IsOutdated(); ++position)
        if (IsAt(rows.Item(position).GridRecord()))
            return &rows.Item(position);
    return nullptr;
}

TPoint GridMouseAim::CornerIn(const TqvCustomGridRecordViewInfo& row) const {
    const auto* const cell = target_->Item ? row.GetCellViewInfoByItem(*target_->Item) : nullptr;
    return (cell ? cell->Bounds() : row.Bounds()).TopLeft();
}

TPoint GridMouseAim::SiteOnScreen() const { return controller_.Site().ClientToScreen({0, 0}); }

std::vector<int> GridMouseAim::PlacesInMasters() const {
    std::vector<int> places;
    for (const auto* master = controller_.GridView().MasterRecord(); master; master = master->GridView().MasterRecord())
        places.push_back(master->Index() - master->GridView().Controller().TopRowIndex());
    return places;
}

// The outermost one first, since it decides how much room the others have.
void GridMouseAim::BringBackInto(const TqvCustomGridRecord* master, std::size_t level) {
    if (!master || level >= target_->Masters.size())
        return;
    TqvCustomGridTableView& view = master->GridView();
    BringBackInto(view.MasterRecord(), level + 1);
    view.Controller().SetTopRowIndexChecked(master->Index() - target_->Masters[level]);
}

std::optional<TPoint> GridMouseAim::FollowPress(TPoint at) {
    if (!target_)
        return at;
    // A record that was posted to a place above may have pushed the detail down, or out of view.
    if (const TPoint of_site = SiteOnScreen() - target_->Site; of_site != TPoint()) {
        at = at + of_site;
        BringBackInto(controller_.GridView().MasterRecord(), 0);
    }
    if (target_->Special)
        return at;
    TqvCustomGridRecord* const here = HitAt(at).Record();
    if (target_->Record < 0) {
        if (!here)
            return at;
        here->SetFocused(true);
        return std::nullopt;
    }
    // A row that has moved by a line may still lie below the mouse, but not with the same point.
    if (const auto* const row = FindRow())
        return at + (CornerIn(*row) - target_->Corner);
    if (here && (IsAt(*here) || !here->IsData()))  // a group is known by its first record, which may be another one now
        return at;
    // The view may have followed the posted record, which is about to lose the focus.
    const int index = controller_.DataController().GetRowIndexByRecordIndex(target_->Record, false);
    if (index >= 0)
        controller_.SetTopRowIndexChecked(index - target_->Position);
    const auto* const row = index >= 0 ? FindRow() : nullptr;
    return row ? std::optional(at + (CornerIn(*row) - target_->Corner)) : std::nullopt;
}

TPoint GridMouseAim::Shift() const {
    if (!target_)
        return {};
    const TPoint of_site = SiteOnScreen() - target_->Site;
    const TqvCustomGridRecord* const focused = controller_.FocusedRecord();
    const auto* const row = focused && IsAt(*focused) ? FindRow() : nullptr;
    return row ? of_site + (CornerIn(*row) - target_->Corner) : of_site;
}

void GridMouseAim::RecordsMoved(const RecordShift& shift) {
    for (std::optional<Target>* const target : {&target_, &last_target_})
        if (*target)
            (*target)->Record = shift.NumberOf((*target)->Record);
}

}  // namespace kwv
