// The quick way to choose what a view shows: a list that drops down with an entry for each item. A tick shows or hides
// the item at once, and a drag moves it. A list that is too long for the screen gets several columns.
#pragma once

#include "library/grid/view/grid_popup.h"

namespace kwv {

class ListReordering;
class TqvCheckListBox;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvGridTableView;

class TqvCustomGridCustomizationPopup : public TqvCustomGridPopup {
public:
    TqvCustomGridCustomizationPopup(TComponent* owner, TqvCustomGridView& view);
    ~TqvCustomGridCustomizationPopup() override;

    // It is empty while the popup is closed.
    TqvCheckListBox& CheckListBox() const { return *list_; }
    // The entry before which a drag would put its own. Behind the last it is the count.
    std::optional<int> DropIndex() const;

    void ShowPopup() override;

protected:
    // Calls AddEntry for each item.
    virtual void RefreshItems() = 0;
    void AddEntry(TPersistent& item, const QString& text, bool is_checked);
    // The most rows that are shown without scrolling. 0 is no limit.
    virtual int GetMaxDropDownCount() const = 0;
    virtual bool IsReorderingAllowed() const = 0;
    virtual void SetItemChecked(TPersistent& item, bool is_checked) = 0;
    virtual int GetItemIndex(const TPersistent& item) const = 0;
    // Puts the item before the one that has this index now.
    virtual void MoveItem(TPersistent& item, int before) = 0;

    // The popup is its owner.
    virtual TqvCheckListBox* CreateCheckListBox();
    virtual int GetColumnWidth() const;
    // The part of the screen that it has to fit into.
    virtual TRect GetWorkArea() const;

    void Initialize() override;
    void InitPopup() override;
    void NotifyClosed() override;
    bool AdjustsSizeToDesktop() const override { return true; }
    void FitToDesktopWorkArea(TPoint& at) override;

private:
    // Null when the item has ended since the list was filled.
    TPersistent* ItemOf(int entry) const;
    void RefreshList();
    void ClearList();
    void MoveSelectedItems(int before_entry);

    enum class ListHeight : std::uint8_t { ForItsRows, AsBeforeWithScrollBar };
    void AdjustListSize(ListHeight height);
    // Answers the new place of the popup.
    TPoint ArrangeInColumns(int count, ListHeight height);

    TqvCheckListBox* list_ = nullptr;
    std::vector<WeakLink<TPersistent>> items_;  // by entry
    std::unique_ptr<ListReordering> reordering_;
};

// For the items of a view with records.
class TqvCustomGridItemsCustomizationPopup : public TqvCustomGridCustomizationPopup {
public:
    TqvCustomGridItemsCustomizationPopup(TComponent* owner, TqvCustomGridTableView& view);

    TqvCustomGridTableView& GridView() const;

protected:
    // Called when an item has been shown, hidden or moved.
    virtual void ItemRearranged(TqvCustomGridTableItem&) {}

    void RefreshItems() override;
    int GetMaxDropDownCount() const override;
    bool IsReorderingAllowed() const override;
    void SetItemChecked(TPersistent& item, bool is_checked) override;
    int GetItemIndex(const TPersistent& item) const override;
    void MoveItem(TPersistent& item, int before) override;
};

// For columns. It fires the view's OnColumnPosChanged.
class TqvGridColumnsCustomizationPopup : public TqvCustomGridItemsCustomizationPopup {
public:
    TqvGridColumnsCustomizationPopup(TComponent* owner, TqvGridTableView& view);

protected:
    void ItemRearranged(TqvCustomGridTableItem& item) override;
};

}  // namespace kwv
