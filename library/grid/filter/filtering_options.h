// The settings of a table view for filtering: its items' popups, the filters used last, and the filter box. The filter
// itself is the data controller's.
#pragma once

#include "library/grid/view/grid_options.h"
#include "platform/base/listeners.h"
#include "platform/base/names_of.h"

namespace kwv {

class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvFilterCriteria;
class TqvGridFilterMRUItems;

// When the ticks in a popup take effect.
enum class TqvGridItemFilterPopupApplyChangesMode : std::uint8_t { Immediately, OnButtonClick };
template <>
struct NamesOf<TqvGridItemFilterPopupApplyChangesMode> {
    static constexpr const char* Names[] = {"fpacImmediately", "fpacOnButtonClick"};
};

enum class TqvGridFilterPosition : std::uint8_t { Top, Bottom };
template <>
struct NamesOf<TqvGridFilterPosition> {
    static constexpr const char* Names[] = {"fpTop", "fpBottom"};
};

enum class TqvGridFilterVisible : std::uint8_t { Never, NonEmpty, Always };
template <>
struct NamesOf<TqvGridFilterVisible> {
    static constexpr const char* Names[] = {"fvNever", "fvNonEmpty", "fvAlways"};
};

// The strip that says what the filter is.
class TqvGridFilterBox : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether it has the button that opens the filter builder.
    bool CustomizeDialog() const { return customize_dialog_; }
    void SetCustomizeDialog(bool value) { Change(customize_dialog_, value, TqvViewChangeKind::Layout); }
    // How many of the filters used last are in view at once. 0: all.
    int MRUItemsListDropDownCount() const { return drop_down_count_; }
    void SetMRUItemsListDropDownCount(int value) {
        Change(drop_down_count_, std::max(value, 0), TqvViewChangeKind::Properties);
    }
    TqvGridFilterPosition Position() const { return position_; }
    void SetPosition(TqvGridFilterPosition value) { Change(position_, value, TqvViewChangeKind::Layout); }
    TqvGridFilterVisible Visible() const { return visible_; }
    void SetVisible(TqvGridFilterVisible value) { Change(visible_, value, TqvViewChangeKind::Size); }

private:
    bool customize_dialog_ = true;
    int drop_down_count_ = 0;
    TqvGridFilterPosition position_ = TqvGridFilterPosition::Bottom;
    TqvGridFilterVisible visible_ = TqvGridFilterVisible::NonEmpty;
};

// The list of values that drops down from an item's header.
class TqvGridItemFilterPopupOptions : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvGridItemFilterPopupApplyChangesMode ApplyMultiSelectChanges() const { return apply_changes_; }
    void SetApplyMultiSelectChanges(TqvGridItemFilterPopupApplyChangesMode value) {
        Change(apply_changes_, value, TqvViewChangeKind::Properties);
    }
    // The most that the texts may ask for. 0: no limit.
    int DropDownWidth() const { return drop_down_width_; }
    void SetDropDownWidth(int value) { Change(drop_down_width_, std::max(value, 0), TqvViewChangeKind::Properties); }
    // 0: as many as fit on the screen.
    int MaxDropDownItemCount() const { return max_item_count_; }
    void SetMaxDropDownItemCount(int value) {
        Change(max_item_count_, std::max(value, 0), TqvViewChangeKind::Properties);
    }
    // Whether the values have check boxes.
    bool MultiSelect() const { return multi_select_; }
    void SetMultiSelect(bool value) { Change(multi_select_, value, TqvViewChangeKind::Properties); }

private:
    TqvGridItemFilterPopupApplyChangesMode apply_changes_ = TqvGridItemFilterPopupApplyChangesMode::Immediately;
    int drop_down_width_ = 0;
    int max_item_count_ = 15;
    bool multi_select_ = true;
};

class TqvCustomGridTableFiltering : public TqvCustomGridOptions {
public:
    explicit TqvCustomGridTableFiltering(TqvCustomGridTableView& view);
    ~TqvCustomGridTableFiltering() override;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // The settings, but not the filters used last.
    void Assign(const TPersistent& source) override;
    void DefineProperties(ExtraEntries& entries) override;

    TqvCustomGridTableView& GridView() const;

    // --- the popups of the items

    TqvGridItemFilterPopupOptions& ItemFilterPopup() const;
    // Whether a popup lists only the values of the records that are shown.
    bool ItemFilteredValuesList() const { return item_filtered_values_list_; }
    void SetItemFilteredValuesList(bool value) {
        Change(item_filtered_values_list_, value, TqvViewChangeKind::Properties);
    }
    // Whether a popup without check boxes begins with the values chosen last, and with how many. 0: any number.
    bool ItemMRUValuesList() const { return item_mru_values_list_; }
    void SetItemMRUValuesList(bool value) { Change(item_mru_values_list_, value, TqvViewChangeKind::Properties); }
    int ItemMRUValuesListCount() const { return item_mru_values_list_count_; }
    void SetItemMRUValuesListCount(int value);

    // --- the filters used last

    TqvGridFilterMRUItems& MRUItems() const;
    // Whether the filter box offers them, and how many. 0: any number.
    bool MRUItemsList() const { return mru_items_list_; }
    void SetMRUItemsList(bool value) { Change(mru_items_list_, value, TqvViewChangeKind::Size); }
    int MRUItemsListCount() const { return mru_items_list_count_; }
    void SetMRUItemsListCount(int value);
    // Whether the filter box has any to offer now.
    virtual bool IsMRUItemsListAvailable() const;
    // Without one it takes the data controller's.
    void AddFilterToMRUItems(const TqvFilterCriteria* filter = nullptr);

    // Opens the custom dialog for the item's conditions. Without an item, or when they are beyond that dialog, it
    // opens the filter builder.
    void ShowFilterDialog(TqvCustomGridTableItem* item = nullptr);

    // --- for the view and the list

    virtual void FilterCriteriaChanged();
    virtual void VisibleMRUItemsCountChanged(int old_count, int new_count);

protected:
    // Each is called when its object is first needed.
    virtual std::unique_ptr<TqvGridItemFilterPopupOptions> CreateItemFilterPopup() const;
    virtual std::unique_ptr<TqvGridFilterMRUItems> CreateMRUItems() const;

private:
    // Filters go on to say their dates and fractions as the cells do.
    void FollowFormats();
    void ShowFilterBuilder();
    void ShowCustomDialog(TqvCustomGridTableItem& item);
    void ActivateAndRememberFilter();

    mutable std::unique_ptr<TqvGridItemFilterPopupOptions> item_filter_popup_;
    mutable std::unique_ptr<TqvGridFilterMRUItems> mru_items_;
    bool item_filtered_values_list_ = false;
    bool item_mru_values_list_ = true;
    int item_mru_values_list_count_ = 5;
    bool mru_items_list_ = true;
    int mru_items_list_count_ = 10;
    Listening formats_;
};

// The settings of the base, under the names that they have for columns.
class TqvGridTableFiltering : public TqvCustomGridTableFiltering {
public:
    using TqvCustomGridTableFiltering::TqvCustomGridTableFiltering;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    void DefineProperties(ExtraEntries& entries) override;

    TqvGridItemFilterPopupOptions& ColumnPopup() const { return ItemFilterPopup(); }
    bool ColumnFilteredItemsList() const { return ItemFilteredValuesList(); }
    void SetColumnFilteredItemsList(bool value) { SetItemFilteredValuesList(value); }
    bool ColumnMRUItemsList() const { return ItemMRUValuesList(); }
    void SetColumnMRUItemsList(bool value) { SetItemMRUValuesList(value); }
    int ColumnMRUItemsListCount() const { return ItemMRUValuesListCount(); }
    void SetColumnMRUItemsListCount(int value) { SetItemMRUValuesListCount(value); }
};

}  // namespace kwv
