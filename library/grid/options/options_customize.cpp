#include "library/grid/options/options_customize.h"

#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableOptionsCustomize::Info() {
    static const ClassInfo info("TqvCustomGridTableOptionsCustomize", &TqvCustomGridOptions::Info());
    return info;
}

// Descendants publish these under names of their own.
void TqvCustomGridTableOptionsCustomize::Assign(const TPersistent& source) {
    const Updating updating(GridView());
    TqvCustomGridOptions::Assign(source);
    const auto* const other = dynamic_cast<const TqvCustomGridTableOptionsCustomize*>(&source);
    if (!other)
        return;
    SetAllowItemFiltering(other->allow_item_filtering_);
    SetAllowItemGrouping(other->allow_item_grouping_);
    SetAllowItemHiding(other->allow_item_hiding_);
    SetAllowItemMoving(other->allow_item_moving_);
    SetAllowItemSorting(other->allow_item_sorting_);
    SetQuickCustomization(other->quick_customization_);
    SetQuickCustomizationMaxDropDownCount(other->quick_customization_max_drop_down_count_);
    SetQuickCustomizationReordering(other->quick_customization_reordering_);
}

bool TqvCustomGridTableOptionsCustomize::SupportsQuickCustomizationReordering() const {
    using enum TqvGridQuickCustomizationReordering;
    return GridView().IsDesigning() || quick_customization_reordering_ == Enabled ||
           (quick_customization_reordering_ == Default && allow_item_moving_);
}

const ClassInfo& TqvGridTableOptionsCustomize::Info() {
    using T = TqvGridTableOptionsCustomize;
    static const ClassInfo info =
        Describe<T>("TqvGridTableOptionsCustomize", TqvCustomGridTableOptionsCustomize::Info())
            .Property("ColumnFiltering", &T::ColumnFiltering, &T::SetColumnFiltering, true)
            .Property("ColumnGrouping", &T::ColumnGrouping, &T::SetColumnGrouping, true)
            .Property("ColumnHiding", &T::ColumnHiding, &T::SetColumnHiding, false)
            .Property("ColumnHidingOnGrouping", &T::ColumnHidingOnGrouping, &T::SetColumnHidingOnGrouping, true)
            .Property("ColumnHorzSizing", &T::ColumnHorzSizing, &T::SetColumnHorzSizing, true)
            .Property("ColumnMoving", &T::ColumnMoving, &T::SetColumnMoving, true)
            .Property("ColumnSorting", &T::ColumnSorting, &T::SetColumnSorting, true)
            .Property("ColumnsQuickCustomization", &T::ColumnsQuickCustomization, &T::SetColumnsQuickCustomization,
                      false)
            .Property("ColumnsQuickCustomizationMaxDropDownCount", &T::ColumnsQuickCustomizationMaxDropDownCount,
                      &T::SetColumnsQuickCustomizationMaxDropDownCount, 0)
            .Property("ColumnsQuickCustomizationReordering", &T::ColumnsQuickCustomizationReordering,
                      &T::SetColumnsQuickCustomizationReordering, TqvGridQuickCustomizationReordering::Default)
            .Property("DataRowSizing", &T::DataRowSizing, &T::SetDataRowSizing, false)
            .Property("GroupBySorting", &T::GroupBySorting, &T::SetGroupBySorting, false)
            .Property("GroupRowSizing", &T::GroupRowSizing, &T::SetGroupRowSizing, false);
    return info;
}

// Assigned from another view, it must not undo the sorting and grouping that have come from there too.
void TqvGridTableOptionsCustomize::Assign(const TPersistent& source) {
    if (const auto* const other = dynamic_cast<const TqvGridTableOptionsCustomize*>(&source))
        Change(group_by_sorting_, other->group_by_sorting_, TqvViewChangeKind::Properties);
    TqvCustomGridTableOptionsCustomize::Assign(source);
}

void TqvGridTableOptionsCustomize::SetGroupBySorting(bool value) {
    if (std::exchange(group_by_sorting_, value) == value)
        return;
    auto& view = static_cast<TqvGridTableView&>(GridView());
    const Updating updating(view);
    view.Controller().UngroupAllColumns();
    view.DataController().ClearSorting(false);
    Changed(TqvViewChangeKind::Properties);
}

}  // namespace kwv
