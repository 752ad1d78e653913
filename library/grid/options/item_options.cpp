#include "library/grid/options/item_options.h"

#include "library/grid/columns/table_item.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableItemCustomOptions::Info() {
    static const ClassInfo info("TqvCustomGridTableItemCustomOptions", &TPersistent::Info());
    return info;
}

TPersistent* TqvCustomGridTableItemCustomOptions::GetOwner() const { return &item_; }
TqvCustomGridTableView* TqvCustomGridTableItemCustomOptions::GridView() const { return item_.GridView(); }
void TqvCustomGridTableItemCustomOptions::Changed(TqvViewChangeKind kind) { item_.Changed(kind); }

void TqvCustomGridTableItemCustomOptions::Assign(const TPersistent& source) {
    if (!dynamic_cast<const TqvCustomGridTableItemCustomOptions*>(&source))
        return TPersistent::Assign(source);
    CopyProperties(source, *this);
}

// --- Of every item

const ClassInfo& TqvCustomGridTableItemOptions::Info() {
    using T = TqvCustomGridTableItemOptions;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableItemOptions", TqvCustomGridTableItemCustomOptions::Info())
            .Property("Editing", &T::Editing, &T::SetEditing, true)
            .Property("Filtering", &T::Filtering, &T::SetFiltering, true)
            .Property("FilteringFilteredItemsList", &T::FilteringFilteredItemsList, &T::SetFilteringFilteredItemsList,
                      true)
            .Property("FilteringMRUItemsList", &T::FilteringMRUItemsList, &T::SetFilteringMRUItemsList, true)
            .Property("FilteringPopup", &T::FilteringPopup, &T::SetFilteringPopup, true)
            .Property("FilteringPopupMultiSelect", &T::FilteringPopupMultiSelect, &T::SetFilteringPopupMultiSelect,
                      true)
            .Property("Focusing", &T::Focusing, &T::SetFocusing, true)
            .Property("Grouping", &T::Grouping, &T::SetGrouping, true)
            .Property("IgnoreTimeForFiltering", &T::IgnoreTimeForFiltering, &T::SetIgnoreTimeForFiltering, true)
            .Property("IncSearch", &T::IncSearch, &T::SetIncSearch, true)
            .Property("Moving", &T::Moving, &T::SetMoving, true)
            .Property("ShowCaption", &T::ShowCaption, &T::SetShowCaption, true)
            .Property("ShowEditButtons", &T::ShowEditButtons, &T::SetShowEditButtons,
                      TqvGridItemShowEditButtons::Default)
            .Property("SortByDisplayText", &T::SortByDisplayText, &T::SetSortByDisplayText,
                      TqvGridItemSortByDisplayText::Default)
            .Property("Sorting", &T::Sorting, &T::SetSorting, true);
    return info;
}

void TqvCustomGridTableItemOptions::SetEditing(bool value) {
    if (editing_ && !value)
        Item().SetEditing(false);
    Change(editing_, value, TqvViewChangeKind::Layout);
}

void TqvCustomGridTableItemOptions::SetFocusing(bool value) {
    if (focusing_ == value)
        return;
    if (!value)
        TqvGridEditingController::InterruptTypingIn(Item());
    focusing_ = value;
    if (!value)
        Item().SetFocused(false);
    Changed(TqvViewChangeKind::Properties);
}

void TqvCustomGridTableItemOptions::SetIncSearch(bool value) {
    if (!value && Item().IncSearching())
        GridView()->Controller().CancelIncSearch();
    Change(inc_search_, value, TqvViewChangeKind::Properties);
}

void TqvCustomGridTableItemOptions::SetShowCaption(bool value) {
    if (show_caption_ == value)
        return;
    BeforeShowCaptionChange();
    Change(show_caption_, value, TqvViewChangeKind::Size);
}

void TqvCustomGridTableItemOptions::SetSortByDisplayText(TqvGridItemSortByDisplayText value) {
    if (std::exchange(sort_by_display_text_, value) != value)
        RefreshData();
}

void TqvCustomGridTableItemOptions::SetIgnoreTimeForFiltering(bool value) {
    if (std::exchange(ignore_time_for_filtering_, value) != value)
        RefreshData();
}

void TqvCustomGridTableItemOptions::RefreshData() {
    if (GridView())
        GridView()->DataController().Refresh();
}

// --- Of a column

const ClassInfo& TqvGridColumnOptions::Info() {
    using T = TqvGridColumnOptions;
    static const ClassInfo info = Describe<T>("TqvGridColumnOptions", TqvCustomGridTableItemOptions::Info())
                                      .Property("CellMerging", &T::CellMerging, &T::SetCellMerging, false)
                                      .Property("GroupFooters", &T::GroupFooters, &T::SetGroupFooters, true)
                                      .Property("HorzSizing", &T::HorzSizing, &T::SetHorzSizing, true);
    return info;
}

}  // namespace kwv
