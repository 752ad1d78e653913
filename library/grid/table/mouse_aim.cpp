#include "library/grid/table/mouse_aim.h"

#include "library/data/controller/table/record_shift.h"
#include "library/grid/data/record.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/rows/column_cell_view_info.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/view/own_hit_test.h"

namespace kwv {

namespace {

const TqvGridTableDataCellViewInfo& FirstOfMerged(const TqvGridTableDataCellViewInfo& cell) {
    const auto* const merged = dynamic_cast<const TqvGridDataCellViewInfo*>(&cell);
    return merged && merged->IsMerged() ? *merged->MergingCell() : cell;
}

}  // namespace

TqvGridHitTest GridMouseAim::HitAt(TPoint at) const {
    TqvGridHitTest hit = OwnHitTestAt(controller_.ViewInfo(), at);
    if (const auto* const cell = dynamic_cast<TqvGridTableDataCellViewInfo*>(hit.Cell.Get()))
        hit.RowIndex = FirstOfMerged(*cell).GridRecord().Index();
    return hit;
}

void GridMouseAim::Arrive() {
    if (phase_ == Phase::Coming)
        phase_ = Phase::Held;
}

void GridMouseAim::LetGo() {
    if (phase_ == Phase::Held)
        phase_ = Phase::Over;
}

void GridMouseAim::Forget() {
    LetGo();
    if (target_)
        target_->Awaited = Click::None;
}

void GridMouseAim::Take(TPoint at, ShiftState shift) {
    phase_ = Phase::Coming;
    const std::optional<Target> first = shift.testFlag(Shift::Double) ? target_ : std::nullopt;
    if (first && HasMoved()) {
        target_->IsSecond = true;
        return;
    }
    const TqvGridHitTest hit = HitAt(at);
    target_ = Target{.Site = SiteOnScreen(), .Masters = PlacesInMasters()};
    const TqvCustomGridRecord* const record = hit.Record();
    if (!record || !record->ViewInfo())
        return;
    target_->IsSecond = first && first->Is(*record);
    target_->Record = record->RecordIndex();
    target_->Level = record->Level();
    target_->Item = hit.Item;
    if (record->IsSpecial())
        target_->Special = *hit.Record();
    else
        target_->Position = controller_.ViewInfo().RecordsViewInfo().PositionOfRow(record->Index());
    target_->Corner = CornerIn(*record->ViewInfo());
}

bool GridMouseAim::Target::Is(const TqvCustomGridRecord& record) const {
    if (record.IsSpecial())
        return Special.Get() == &record;
    return !Special && Record == record.RecordIndex() && Level == record.Level();
}

bool GridMouseAim::IsAt(const TqvCustomGridRecord& record) const {
    return phase_ != Phase::Over && target_->Is(record);
}

bool GridMouseAim::HasMoved() const {
    const TqvCustomGridRecordViewInfo* const row = FindRow();
    return !row || CornerIn(*row) != target_->Corner || SiteOnScreen() != target_->Site;
}

bool GridMouseAim::IsSecondPressOn(const TqvGridTableDataCellViewInfo& cell) const {
    return target_ && target_->IsSecond && target_->Is(FirstOfMerged(cell).GridRecord());
}

void GridMouseAim::Await(Click click) {
    if (target_)
        target_->Awaited = click;
}

GridMouseAim::Click GridMouseAim::TakeClickOn(const TqvGridTableDataCellViewInfo& cell) {
    const Click click = target_ ? std::exchange(target_->Awaited, Click::None) : Click::None;
    const bool is_there =
        click != Click::None && target_->Item.Get() == &cell.Item() && target_->Is(FirstOfMerged(cell).GridRecord());
    return is_there ? click : Click::None;
}

const TqvCustomGridRecordViewInfo* GridMouseAim::FindRow() const {
    if (target_->Special)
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
    if (phase_ == Phase::Over)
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
    if (phase_ == Phase::Over)
        return {};
    const TPoint of_site = SiteOnScreen() - target_->Site;
    const TqvCustomGridRecord* const focused = controller_.FocusedRecord();
    const auto* const row = focused && IsAt(*focused) ? FindRow() : nullptr;
    return row ? of_site + (CornerIn(*row) - target_->Corner) : of_site;
}

void GridMouseAim::RecordsMoved(const RecordShift& shift) {
    if (target_)
        target_->Record = shift.NumberOf(target_->Record);
}

}  // namespace kwv
