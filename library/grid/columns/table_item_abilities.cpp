// The focus of an item, and what a person may do with it.
#include "library/grid/columns/table_item.h"

#include "library/editors/view/edit_kinds.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/record.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"

namespace kwv {

// --- Focus

bool TqvCustomGridTableItem::Focused() const { return view_ && view_->Controller().FocusedItem() == this; }

void TqvCustomGridTableItem::SetFocused(bool value) {
    if (value)
        return TqvCustomGridTableItem::Focus();
    if (view_)
        view_->PassFocusOn(*this, visible_index_ + 1);
}

void TqvCustomGridTableItem::Focus() {
    if (view_)
        view_->Controller().SetFocusedItem(this);
}

bool TqvCustomGridTableItem::IncSearching() const { return view_ && view_->Controller().IncSearchingItem() == this; }

TqvGridTableDataCellViewInfo* TqvCustomGridTableItem::GetFocusedCellViewInfo() const {
    const TqvCustomGridRecord* const record = view_ ? view_->Controller().FocusedRecord() : nullptr;
    return record && record->IsData() && record->ViewInfo() ? record->ViewInfo()->GetCellViewInfoByItem(*this)
                                                            : nullptr;
}

int TqvCustomGridTableItem::GetCellCount() const {
    return view_ ? int(view_->ViewInfo().RecordsViewInfo().CellsOf(*this).size()) : 0;
}

TqvGridTableDataCellViewInfo& TqvCustomGridTableItem::GetCell(int index) const {
    CheckListIndex(index, GetCellCount());
    return *view_->ViewInfo().RecordsViewInfo().CellsOf(*this)[std::size_t(index)];
}

bool TqvCustomGridTableItem::IsFocusedCellPartlyHidden() const {
    const TqvGridTableDataCellViewInfo* const cell = CanScroll() ? GetFocusedCellViewInfo() : nullptr;
    return cell && cell->Bounds().Intersected(view_->ViewInfo().GetClientBounds()) != cell->Bounds();
}

// --- What a person may do. Only an item in a view has an editor.

bool TqvCustomGridTableItem::CanAutoHeight() const { return EditorSupports(TqvEditSupportedOperation::AutoHeight); }

bool TqvCustomGridTableItem::CanEdit() const { return view_ && view_->OptionsData().Editing() && options_->Editing(); }

bool TqvCustomGridTableItem::CanFilter(FilterBy means) const {
    if (!EditorSupports(TqvEditSupportedOperation::Filtering) || !options_->Filtering())
        return false;
    return means == FilterBy::AnyMeans ||
           (view_->OptionsCustomize().AllowItemFiltering() && options_->FilteringPopup());
}

bool TqvCustomGridTableItem::CanFocus(const TqvCustomGridRecord* record) const {
    if (!view_ || !ActuallyVisible() || !options_->Focusing())
        return false;
    return record ? record->CanFocusCells() : view_->OptionsSelection().CellSelect();
}

bool TqvCustomGridTableItem::CanGroup() const {
    return EditorSupports(TqvEditSupportedOperation::Sorting) && view_->OptionsCustomize().AllowItemGrouping() &&
           options_->Grouping();
}

bool TqvCustomGridTableItem::CanSort() const {
    return EditorSupports(TqvEditSupportedOperation::Sorting) && view_->OptionsCustomize().AllowItemSorting() &&
           options_->Sorting();
}

bool TqvCustomGridTableItem::CanMove() const {
    return Is(ComponentState::Designing) ||
           (view_ && view_->OptionsCustomize().AllowItemMoving() && options_->Moving());
}

bool TqvCustomGridTableItem::CanHide() const { return CanMove() && !(IsFirst() && IsLast()); }

bool TqvCustomGridTableItem::CanIgnoreTimeForFiltering() const {
    return view_ && view_->DateTimeHandling().IgnoreTimeForFiltering() && options_->IgnoreTimeForFiltering() &&
           HasDates();
}

bool TqvCustomGridTableItem::CanIncSearch() const {
    return EditorSupports(TqvEditSupportedOperation::IncSearch) && view_->OptionsBehavior().IncSearch() &&
           options_->IncSearch();
}

}  // namespace kwv
