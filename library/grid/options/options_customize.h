// How a person may rearrange a table view. The options of each item have to allow it as well.
#pragma once

#include "library/grid/view/grid_options.h"
#include "platform/base/names_of.h"

namespace kwv {

// Whether items can be moved in the quick popup. Default: when they can be moved elsewhere.
enum class TqvGridQuickCustomizationReordering : std::uint8_t { Default, Enabled, Disabled };
template <>
struct NamesOf<TqvGridQuickCustomizationReordering> {
    static constexpr const char* Names[] = {"qcrDefault", "qcrEnabled", "qcrDisabled"};
};

class TqvCustomGridTableOptionsCustomize : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    bool AllowItemFiltering() const { return allow_item_filtering_; }
    void SetAllowItemFiltering(bool value) { Change(allow_item_filtering_, value, TqvViewChangeKind::Size); }
    bool AllowItemGrouping() const { return allow_item_grouping_; }
    void SetAllowItemGrouping(bool value) { Change(allow_item_grouping_, value, TqvViewChangeKind::Properties); }
    bool AllowItemHiding() const { return allow_item_hiding_; }
    void SetAllowItemHiding(bool value) { Change(allow_item_hiding_, value, TqvViewChangeKind::Properties); }
    bool AllowItemMoving() const { return allow_item_moving_; }
    void SetAllowItemMoving(bool value) { Change(allow_item_moving_, value, TqvViewChangeKind::Properties); }
    bool AllowItemSorting() const { return allow_item_sorting_; }
    void SetAllowItemSorting(bool value) { Change(allow_item_sorting_, value, TqvViewChangeKind::Properties); }

    // Whether the corner of the header opens a list of the items, to tick.
    bool QuickCustomization() const { return quick_customization_; }
    void SetQuickCustomization(bool value) { Change(quick_customization_, value, TqvViewChangeKind::Size); }
    // 0: as many as fit on the screen.
    int QuickCustomizationMaxDropDownCount() const { return quick_customization_max_drop_down_count_; }
    void SetQuickCustomizationMaxDropDownCount(int value) {
        Change(quick_customization_max_drop_down_count_, std::max(value, 0), TqvViewChangeKind::Properties);
    }
    TqvGridQuickCustomizationReordering QuickCustomizationReordering() const { return quick_customization_reordering_; }
    void SetQuickCustomizationReordering(TqvGridQuickCustomizationReordering value) {
        Change(quick_customization_reordering_, value, TqvViewChangeKind::Properties);
    }
    virtual bool SupportsQuickCustomizationReordering() const;

private:
    bool allow_item_filtering_ = true;
    bool allow_item_grouping_ = true;
    bool allow_item_hiding_ = false;
    bool allow_item_moving_ = true;
    bool allow_item_sorting_ = true;
    bool quick_customization_ = false;
    int quick_customization_max_drop_down_count_ = 0;
    TqvGridQuickCustomizationReordering quick_customization_reordering_ = TqvGridQuickCustomizationReordering::Default;
};

class TqvGridTableOptionsCustomize : public TqvCustomGridTableOptionsCustomize {
public:
    using TqvCustomGridTableOptionsCustomize::TqvCustomGridTableOptionsCustomize;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // --- the settings of the base, under the names that they have for columns
    bool ColumnFiltering() const { return AllowItemFiltering(); }
    void SetColumnFiltering(bool value) { SetAllowItemFiltering(value); }
    bool ColumnGrouping() const { return AllowItemGrouping(); }
    void SetColumnGrouping(bool value) { SetAllowItemGrouping(value); }
    bool ColumnHiding() const { return AllowItemHiding(); }
    void SetColumnHiding(bool value) { SetAllowItemHiding(value); }
    bool ColumnMoving() const { return AllowItemMoving(); }
    void SetColumnMoving(bool value) { SetAllowItemMoving(value); }
    bool ColumnSorting() const { return AllowItemSorting(); }
    void SetColumnSorting(bool value) { SetAllowItemSorting(value); }
    bool ColumnsQuickCustomization() const { return QuickCustomization(); }
    void SetColumnsQuickCustomization(bool value) { SetQuickCustomization(value); }
    int ColumnsQuickCustomizationMaxDropDownCount() const { return QuickCustomizationMaxDropDownCount(); }
    void SetColumnsQuickCustomizationMaxDropDownCount(int value) { SetQuickCustomizationMaxDropDownCount(value); }
    TqvGridQuickCustomizationReordering ColumnsQuickCustomizationReordering() const {
        return QuickCustomizationReordering();
    }
    void SetColumnsQuickCustomizationReordering(TqvGridQuickCustomizationReordering value) {
        SetQuickCustomizationReordering(value);
    }

    // --- its own
    bool ColumnHidingOnGrouping() const { return column_hiding_on_grouping_; }
    void SetColumnHidingOnGrouping(bool value) {
        Change(column_hiding_on_grouping_, value, TqvViewChangeKind::Properties);
    }
    bool ColumnHorzSizing() const { return column_horz_sizing_; }
    void SetColumnHorzSizing(bool value) { Change(column_horz_sizing_, value, TqvViewChangeKind::Layout); }
    bool DataRowSizing() const { return data_row_sizing_; }
    void SetDataRowSizing(bool value) { Change(data_row_sizing_, value, TqvViewChangeKind::Properties); }
    bool GroupRowSizing() const { return group_row_sizing_; }
    void SetGroupRowSizing(bool value) { Change(group_row_sizing_, value, TqvViewChangeKind::Properties); }
    // Whether a click on a header groups by the column too. A change ends all grouping and sorting.
    bool GroupBySorting() const { return group_by_sorting_; }
    void SetGroupBySorting(bool value);

private:
    bool column_hiding_on_grouping_ = true;
    bool column_horz_sizing_ = true;
    bool data_row_sizing_ = false;
    bool group_row_sizing_ = false;
    bool group_by_sorting_ = false;
};

}  // namespace kwv
