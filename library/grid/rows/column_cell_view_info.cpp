#include "library/grid/rows/column_cell_view_info.h"

#include "library/grid/columns/column.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/rows/data_row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_view.h"

#include <algorithm>

namespace kwv {

TqvGridDataCellViewInfo::TqvGridDataCellViewInfo(TqvGridDataRowViewInfo& row, TqvGridColumn& column)
    : TqvGridTableDataCellViewInfo(row, column) {}

void TqvGridDataCellViewInfo::BeforeDestruction() {
    Unlink();
    TqvGridTableDataCellViewInfo::BeforeDestruction();
}

TqvGridDataRowViewInfo& TqvGridDataCellViewInfo::RecordViewInfo() const {
    return static_cast<TqvGridDataRowViewInfo&>(TqvGridTableDataCellViewInfo::RecordViewInfo());
}

TqvGridColumn& TqvGridDataCellViewInfo::Item() const {
    return static_cast<TqvGridColumn&>(TqvGridTableDataCellViewInfo::Item());
}

TqvGridTableViewInfo& TqvGridDataCellViewInfo::GridViewInfo() const { return RecordViewInfo().GridViewInfo(); }
TqvGridTableView& TqvGridDataCellViewInfo::GridView() const { return RecordViewInfo().GridView(); }

// --- layout

int TqvGridDataCellViewInfo::CalculateWidth() { return RecordViewInfo().GetCellWidth(Item().VisibleIndex()); }
SideSet TqvGridDataCellViewInfo::GetBorders() const { return GridViewInfo().GetCellBorders(Item().IsMostRight()); }
int TqvGridDataCellViewInfo::GetBorderWidth(Sides) const { return GridViewInfo().GetGridLineWidth(); }
TColor TqvGridDataCellViewInfo::GetBorderColor(Sides) const { return GridViewInfo().GetGridLineColor(); }

// A merging cell shows the selection of those that it covers, so it follows each of them.
void TqvGridDataCellViewInfo::Calculate(int left, int top, int width, int height) {
    TqvGridTableDataCellViewInfo::Calculate(left, top, width, height);
    if (merging_cell_)
        merging_cell_->Recalculate();
}

void TqvGridDataCellViewInfo::AfterCalculateBounds(TRect& bounds) {
    unmerged_bounds_ = bounds;
    if (IsMerging())
        bounds.Bottom = merged_cells_.back()->unmerged_bounds_.Bottom;
}

void TqvGridDataCellViewInfo::Offset(int dx, int dy) {
    TqvGridTableDataCellViewInfo::Offset(dx, dy);
    unmerged_bounds_ = unmerged_bounds_.MovedBy(dx, dy);
}

// --- merging

TqvGridDataCellViewInfo* TqvGridDataCellViewInfo::CellBelow() const {
    const TqvGridRowsViewInfo& rows = RecordViewInfo().RecordsViewInfo();
    const int position = rows.PositionOfRow(GridRecord().Index() + 1);
    const auto* const row = position < 0 ? nullptr : dynamic_cast<TqvGridDataRowViewInfo*>(&rows.Item(position));
    return row ? row->CellViewInfo(Item().VisibleIndex()) : nullptr;
}

void TqvGridDataCellViewInfo::CalculateMerging() {
    if (IsMerged() || IsMerging() || !Item().CanCellMerging())
        return;
    const auto value_of = [](const TqvGridDataCellViewInfo& cell) {
        TqvCustomEditProperties* const properties = cell.GetProperties();
        return TqvGridMergedValue{cell.RecordViewInfo().GridRecord(), properties, cell.GetValue()};
    };
    const TqvGridMergedValue own = value_of(*this);
    for (const TqvGridDataCellViewInfo* last = this; last->RecordViewInfo().AllowsCellMerging();) {
        TqvGridDataCellViewInfo* const next = last->CellBelow();
        const bool is_equal = next && Item().CompareValuesForCellMerging(own, value_of(*next));
        StopIfOutdated();
        if (!is_equal)
            break;
        merged_cells_.push_back(next);
        next->merging_cell_ = this;
        last = next;
    }
    if (IsMerging())
        Recalculate();
}

void TqvGridDataCellViewInfo::ClearMerging() {
    if (TqvGridDataCellViewInfo* const first = Unlink())
        first->Recalculate();
}

TqvGridDataCellViewInfo* TqvGridDataCellViewInfo::Unlink() {
    TqvGridDataCellViewInfo* const first = IsMerging() ? this : merging_cell_;
    if (first)
        for (TqvGridDataCellViewInfo* const cell : std::exchange(first->merged_cells_, {}))
            cell->merging_cell_ = nullptr;
    return first;
}

// The focused record speaks for all where its cell may be the one that isn't highlighted.
bool TqvGridDataCellViewInfo::CalculateSelected() const {
    const bool is_selected = TqvGridTableDataCellViewInfo::CalculateSelected();
    if (!IsMerging())
        return is_selected;
    const TqvGridTableOptionsSelection& options = GridView().OptionsSelection();
    if (!options.MultiSelect() || (options.CellSelect() && options.InvertSelect())) {
        if (RecordViewInfo().Focused())
            return is_selected;
        for (const TqvGridDataCellViewInfo* const cell : merged_cells_)
            if (cell->RecordViewInfo().Focused())
                return cell->Selected();
    }
    return is_selected || std::ranges::any_of(merged_cells_, &TqvGridDataCellViewInfo::Selected);
}

bool TqvGridDataCellViewInfo::IsFocused() const {
    return TqvGridTableDataCellViewInfo::IsFocused() ||
           std::ranges::any_of(merged_cells_, &TqvGridDataCellViewInfo::IsFocused);
}

bool TqvGridDataCellViewInfo::IsIncSearchCell() const {
    return TqvGridTableDataCellViewInfo::IsIncSearchCell() ||
           std::ranges::any_of(merged_cells_, &TqvGridDataCellViewInfo::IsIncSearchCell);
}

// --- mouse

bool TqvGridDataCellViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    return merging_cell_ ? merging_cell_->MouseDown(hit, button, shift)
                         : TqvGridTableDataCellViewInfo::MouseDown(hit, button, shift);
}

bool TqvGridDataCellViewInfo::MouseMove(const TqvGridHitTest& hit, ShiftState shift) {
    return merging_cell_ ? merging_cell_->MouseMove(hit, shift) : TqvGridTableDataCellViewInfo::MouseMove(hit, shift);
}

bool TqvGridDataCellViewInfo::MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    return merging_cell_ ? merging_cell_->MouseUp(hit, button, shift)
                         : TqvGridTableDataCellViewInfo::MouseUp(hit, button, shift);
}

}  // namespace kwv
