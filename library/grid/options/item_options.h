// What a person may do with one item of a table view. The options of the view have to allow it as well.
#pragma once

#include "library/grid/view/grid_kinds.h"
#include "platform/base/names_of.h"
#include "platform/objects/persistent.h"

namespace kwv {

class TqvCustomGridTableItem;
class TqvCustomGridTableView;

// Default: as the view has it.
enum class TqvGridItemShowEditButtons : std::uint8_t { Default, Never, Always };
template <>
struct NamesOf<TqvGridItemShowEditButtons> {
    static constexpr const char* Names[] = {"isebDefault", "isebNever", "isebAlways"};
};

// Default: when the item has OnGetDataText, or its editor asks for it.
enum class TqvGridItemSortByDisplayText : std::uint8_t { Default, On, Off };
template <>
struct NamesOf<TqvGridItemSortByDisplayText> {
    static constexpr const char* Names[] = {"isbtDefault", "isbtOn", "isbtOff"};
};

// The base of the objects that carry an item's settings.
class TqvCustomGridTableItemCustomOptions : public TPersistent {
public:
    explicit TqvCustomGridTableItemCustomOptions(TqvCustomGridTableItem& item) : item_(item) {}
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    // Takes over all that both objects publish.
    void Assign(const TPersistent& source) override;

    TqvCustomGridTableItem& Item() const { return item_; }
    // Null while the item belongs to none.
    TqvCustomGridTableView* GridView() const;

protected:
    virtual void Changed(TqvViewChangeKind kind);
    // The body of most setters.
    template <class T>
    void Change(T& field, const std::type_identity_t<T>& value, TqvViewChangeKind kind) {
        if (std::exchange(field, value) != value)
            Changed(kind);
    }

private:
    TqvCustomGridTableItem& item_;
};

class TqvCustomGridTableItemOptions : public TqvCustomGridTableItemCustomOptions {
public:
    using TqvCustomGridTableItemCustomOptions::TqvCustomGridTableItemCustomOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- cells
    bool Editing() const { return editing_; }
    // False closes its editor and drops what was typed. Who wants that kept calls the grid's StoreTyping() before.
    void SetEditing(bool value);
    bool Focusing() const { return focusing_; }
    void SetFocusing(bool value);
    bool IncSearch() const { return inc_search_; }
    void SetIncSearch(bool value);
    TqvGridItemShowEditButtons ShowEditButtons() const { return show_edit_buttons_; }
    void SetShowEditButtons(TqvGridItemShowEditButtons value) {
        Change(show_edit_buttons_, value, TqvViewChangeKind::Size);
    }

    // --- header
    bool Grouping() const { return grouping_; }
    void SetGrouping(bool value) { Change(grouping_, value, TqvViewChangeKind::Properties); }
    bool Moving() const { return moving_; }
    void SetMoving(bool value) { Change(moving_, value, TqvViewChangeKind::Properties); }
    bool ShowCaption() const { return show_caption_; }
    void SetShowCaption(bool value);
    bool Sorting() const { return sorting_; }
    void SetSorting(bool value) { Change(sorting_, value, TqvViewChangeKind::Properties); }
    TqvGridItemSortByDisplayText SortByDisplayText() const { return sort_by_display_text_; }
    // Groups go by the same text: two values that show alike stand in one group, with one sum.
    void SetSortByDisplayText(TqvGridItemSortByDisplayText value);

    // --- filtering
    bool Filtering() const { return filtering_; }
    void SetFiltering(bool value) { Change(filtering_, value, TqvViewChangeKind::Layout); }
    bool FilteringPopup() const { return filtering_popup_; }
    void SetFilteringPopup(bool value) { Change(filtering_popup_, value, TqvViewChangeKind::Size); }
    // Whether the popup lists only the values of records that pass the other items' conditions.
    bool FilteringFilteredItemsList() const { return filtering_filtered_items_list_; }
    void SetFilteringFilteredItemsList(bool value) {
        Change(filtering_filtered_items_list_, value, TqvViewChangeKind::Properties);
    }
    bool FilteringMRUItemsList() const { return filtering_mru_items_list_; }
    void SetFilteringMRUItemsList(bool value) {
        Change(filtering_mru_items_list_, value, TqvViewChangeKind::Properties);
    }
    bool FilteringPopupMultiSelect() const { return filtering_popup_multi_select_; }
    void SetFilteringPopupMultiSelect(bool value) {
        Change(filtering_popup_multi_select_, value, TqvViewChangeKind::Properties);
    }
    bool IgnoreTimeForFiltering() const { return ignore_time_for_filtering_; }
    void SetIgnoreTimeForFiltering(bool value);

protected:
    // Called while ShowCaption still has its old value.
    virtual void BeforeShowCaptionChange() {}

private:
    void RefreshData();

    bool editing_ = true;
    bool focusing_ = true;
    bool inc_search_ = true;
    TqvGridItemShowEditButtons show_edit_buttons_ = TqvGridItemShowEditButtons::Default;
    bool grouping_ = true;
    bool moving_ = true;
    bool show_caption_ = true;
    bool sorting_ = true;
    TqvGridItemSortByDisplayText sort_by_display_text_ = TqvGridItemSortByDisplayText::Default;
    bool filtering_ = true;
    bool filtering_popup_ = true;
    bool filtering_filtered_items_list_ = true;
    bool filtering_popup_multi_select_ = true;
    bool ignore_time_for_filtering_ = true;
    bool filtering_mru_items_list_ = true;
};

class TqvGridColumnOptions : public TqvCustomGridTableItemOptions {
public:
    using TqvCustomGridTableItemOptions::TqvCustomGridTableItemOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether equal cells below one another are shown as one.
    bool CellMerging() const { return cell_merging_; }
    void SetCellMerging(bool value) { Change(cell_merging_, value, TqvViewChangeKind::Layout); }
    // Whether the groups of this column have a footer.
    bool GroupFooters() const { return group_footers_; }
    void SetGroupFooters(bool value) { Change(group_footers_, value, TqvViewChangeKind::Size); }
    // False fixes the width.
    bool HorzSizing() const { return horz_sizing_; }
    void SetHorzSizing(bool value) { Change(horz_sizing_, value, TqvViewChangeKind::Size); }

private:
    bool cell_merging_ = false;
    bool group_footers_ = true;
    bool horz_sizing_ = true;
};

}  // namespace kwv
