// The two lists that drop down for filtering: an item's values from its header, and the filters used last from the
// filter box. The controller keeps one of each, and each is filled anew when it opens.
#pragma once

#include "library/grid/filter/grid_filter_value_list.h"
#include "library/grid/filter/recent_filters.h"
#include "library/grid/view/grid_kinds.h"
#include "library/grid/view/grid_popup.h"
#include "library/grid/view/popup_list_box.h"

namespace kwv {

class TqvButton;
class TqvCustomGridTableView;
class TqvGridFilterPopup;

// A virtual list: it asks the popup for the texts that are in view.
class TqvGridFilterPopupListBox : public TqvGridPopupListBox {
public:
    TqvGridFilterPopupListBox(TComponent* owner, TqvGridFilterPopup& popup);

    TqvGridFilterPopup& Popup() const;

protected:
    void InitListBox() override;
    int CalculateTextWidth() const override;
    bool ItemHasCheckBox(int index) const override;
    bool ItemIsCheckable(int index) const override;
    void DrawItemContent(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;

private:
    bool IsSeparator(int index) const;
};

class TqvGridFilterPopup : public TqvCustomGridPopup {
public:
    TqvGridFilterPopup(TComponent* owner, TqvCustomGridTableView& view);

    TqvCustomGridTableView& GridView() const;
    // Whoever opens it sets these: whose values it lists, and in which place that item's header stands.
    WeakLink<TqvCustomGridTableItem> Item;
    TqvGridItemContainerKind ContainerKind = TqvGridItemContainerKind::None;

    TqvGridFilterPopupListBox& ListBox() const { return *list_box_; }
    TqvButton& ApplyButton() const { return *apply_button_; }
    const TqvGridFilterValueList& ValueList() const { return *values_; }
    // One for each entry of that list.
    const QStringList& EntryTexts() const { return texts_; }
    virtual bool IsEntryCheckable(int index) const;

protected:
    void Initialize() override;
    void InitPopup() override;
    void NotifyClosed() override;

    virtual bool IsMultiSelect() const;
    virtual bool AppliesImmediately() const;
    virtual bool NeedsApplyButton() const { return IsMultiSelect() && !AppliesImmediately(); }

    // --- the steps of opening
    virtual void RefreshEntries();
    virtual void LoadEntries();
    virtual void AdjustListBox();
    virtual TqvGridIndexes GetCheckedEntries() const;
    virtual int GetCurrentEntryIndex() const;
    virtual void ArrangeApplyButton();
    virtual void UpdateApplyButton();

    // --- each replaces the item's conditions
    virtual void ApplyCheckedEntries(const TqvGridIndexes& indexes);
    virtual void ApplyEntry(int index);

private:
    bool HasItem() const;
    void SetModified(bool value);
    void HandleAction(int index);
    void HandleApplyClick();

    TqvGridFilterPopupListBox* list_box_ = nullptr;
    TqvButton* apply_button_ = nullptr;
    std::unique_ptr<TqvGridFilterValueList> values_;
    QStringList texts_;
    // Whether a check box has been toggled since it opened.
    bool is_modified_ = false;
};

class TqvGridFilterMRUItemsPopup : public TqvCustomGridPopup {
public:
    TqvGridFilterMRUItemsPopup(TComponent* owner, TqvCustomGridTableView& view);

    TqvCustomGridTableView& GridView() const;
    TqvGridPopupListBox& ListBox() const { return *list_box_; }
    // How far right of its left edge the texts begin.
    virtual int GetTextIndent() const { return GetBorderWidth() + list_box_->LeftTextOffset; }

protected:
    void Initialize() override;
    void InitPopup() override;
    virtual void LoadItems(TStringList& captions);
    virtual void ApplyItem(int index);

private:
    TqvGridPopupListBox* list_box_ = nullptr;
    std::vector<TqvGridFilterMRUItem> listed_;
};

}  // namespace kwv
