// A list whose items have checks, which together are one value (check_states.h).
//
//     auto* const colors = Create<TqvCheckListBox>(form);
//     colors->Items().Add(u"Red"_qs);
//     colors->Items().Add(u"Green"_qs);
//     colors->SetEditValue(2);                   // Green is checked.
//
// When items come or go, that side holds which was set last: a value that was assigned checks the new items, and checks
// that were set give a new value. Without ShowChecks it is a plain list, bound by the text of the chosen item.
#pragma once

#include "library/data/data_binding.h"
#include "library/editors/control/edit_container.h"
#include "library/editors/set/checks/check_drawing.h"
#include "library/editors/set/checks/check_list_items.h"
#include "library/editors/set/checks/inner_check_list_box.h"
#include "library/foundation/drawing/glyphs.h"
#include "platform/controls/edit.h"

namespace kwv {

using TqvClickCheckEvent =
    Event<TqvCustomCheckListBox&, int /*index*/, TqvCheckBoxState /*previous*/, TqvCheckBoxState /*new*/>;
// The handler sets the order below 0 when the first item comes first, and above 0 when the second does.
using TqvCollectionCompareEvent =
    Event<TqvOwnedCollection&, const TCollectionItem&, const TCollectionItem&, int& /*order*/>;

class TqvCustomCheckListBox : public TqvCustomEditContainer {
public:
    using TqvCustomEditContainer::TqvCustomEditContainer;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomInnerCheckListBox& InnerCheckListBox() const { return *inner_; }

    // --- Items
    TqvCheckListBoxItems& Items() const { return items_; }
    int GetListItemCount() const { return items_.Count(); }
    bool HasItem(int index) const { return index >= 0 && index < GetListItemCount(); }
    void ClearItems() { items_.Clear(); }
    bool Sorted() const { return pending_sorted_.value_or(items_.IsSorted()); }
    void SetSorted(bool value);
    const TqvCollectionCompareEvent& OnCompare() const { return on_compare_; }
    void SetOnCompare(const TqvCollectionCompareEvent& handler);

    // --- The value (check_list_box_value.cpp)
    const Variant& EditValue() const { return edit_value_; }
    // A value that isn't well formed leaves all items unchecked.
    virtual void SetEditValue(const Variant& value);
    TqvCheckStatesValueFormat EditValueFormat() const { return format_; }
    // Raises, and changes nothing, when there are more items than an integer has bits. Custom is ignored.
    void SetEditValueFormat(TqvCheckStatesValueFormat value);
    bool CanStoreGrayed() const { return format_ != TqvCheckStatesValueFormat::Integer; }
    // Whether it is a number, or a text that reads as one.
    virtual bool IsEditValueAcceptable(const Variant& value, bool accept_null) const;

    Event<TqvCustomCheckListBox&> OnEditValueChanged;
    // These two convert in place of the format. With both, the number of items has no limit.
    Event<TqvCustomCheckListBox&, const TqvCheckStates&, Variant& /*value*/> OnCheckStatesToEditValue;
    Event<TqvCustomCheckListBox&, const Variant& /*value*/, TqvCheckStates&> OnEditValueToCheckStates;

    // --- What a person can do
    bool AllowGrayed = false;
    // Whether a double click on the text of an item toggles it.
    bool AllowDblClickToggle = true;
    // Fires after a person has toggled an item, and after OnEditValueChanged.
    TqvClickCheckEvent OnClickCheck;
    bool AutoComplete() const { return inner_->AutoComplete; }
    void SetAutoComplete(bool value) { inner_->AutoComplete = value; }
    int AutoCompleteDelay() const { return inner_->AutoCompleteDelay; }
    void SetAutoCompleteDelay(int value) { inner_->AutoCompleteDelay = value; }
    // These two are only kept, for stored forms.
    kwv::ImeMode ImeMode = kwv::ImeMode::DontCare;
    QString ImeName;

    // --- Selection
    int ItemIndex() const { return inner_->ItemIndex(); }  // −1: none.
    void SetItemIndex(int value) { inner_->SetItemIndex(value); }
    bool Selected(int index) const { return index >= 0 && index < inner_->Count() && inner_->Selected(index); }
    void SetSelected(int index, bool value);

    // --- Look (check_list_box_look.cpp)
    bool ShowChecks() const { return show_checks_; }
    void SetShowChecks(bool value);
    // Images in place of the drawn checks (see CheckGlyphs). Empty while there are none.
    TBitmap& Glyph() const { return glyph_; }
    int GlyphCount() const { return glyph_count_; }
    void SetGlyphCount(int value);
    TCustomImageList* Images() const { return images_; }
    void SetImages(TCustomImageList* value) { SetImageListProperty(value, images_, images_link_, *this); }
    TqvCheckListBoxImageLayout ImageLayout() const { return image_layout_; }
    void SetImageLayout(TqvCheckListBoxImageLayout value);
    CheckListLayout RowLayout() const;
    // Fires after the row has been drawn.
    Event<TqvCustomCheckListBox&, TCanvas&, int /*index*/, const TRect&, ItemState> OnDrawItem;
    // Stored forms have this entry. It never fires: all rows are as high as their content.
    Event<TqvCustomCheckListBox&, int /*index*/, int& /*height*/> OnMeasureItem;

    // --- Places and sizes, in its own coordinates
    int TopIndex() const { return inner_->TopIndex(); }
    void SetTopIndex(int value) { inner_->SetTopIndex(value); }
    // Outside the list −1. Below the last item the count, or −1 if an existing one is wanted.
    int ItemAtPos(TPoint at, bool existing) const;
    TRect ItemRect(int index) const;
    int ItemHeight() const { return inner_->ItemHeight(); }
    int Columns() const { return inner_->Columns(); }
    void SetColumns(int value) { inner_->SetColumns(value); }
    int ScrollWidth() const { return inner_->ScrollWidth(); }
    void SetScrollWidth(int value);
    int TabWidth() const { return inner_->TabWidth(); }
    void SetTabWidth(int value) { inner_->SetTabWidth(value); }
    // Whether its height snaps to whole rows. Not while its parent gives it its height.
    bool IntegralHeight() const { return integral_height_; }
    void SetIntegralHeight(bool value);
    // The sizes of the whole control that show so many rows, that item, and the widest item.
    virtual int GetHeightForItemCount(int count) const;
    virtual int GetItemWidth(int index) const;
    int CalcOptimalWidth() const;

    // --- Data
    TqvCustomDataBinding& DataBinding() const { return *binding_; }
    bool ReadOnly() const { return binding_->FetchReadOnly(); }
    void SetReadOnly(bool value) { binding_->SetReadOnly(value); }
    bool IsReadOnly() const override { return binding_ && binding_->IsControlReadOnly(); }
    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

protected:
    // A descendant answers `CreateInnerControl<ItsInnerList>()`.
    virtual TqvCustomInnerCheckListBox& CreateInnerCheckListBox();
    virtual std::unique_ptr<TqvCustomDataBinding> CreateDataBinding();
    virtual void DoEditValueChanged() { OnEditValueChanged(*this); }
    virtual void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state);

    void Initialize() override;
    void Loaded() override;
    void Notification(TComponent& component, Operation operation) override;
    void DataChange() override;
    void UpdateData() override;
    void StyleChanged(TqvContainerStyle& style) override;
    void BiDiModeChanged() override { RowLookChanged(); }
    void AlignInnerControl() override;
    void Resize() override;
    bool CanResize(int& width, int& height) override;
    void WndProc(TMessage& message) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void DoExit() override;

private:
    friend class TqvCheckListBoxItems;
    friend class TqvCustomInnerCheckListBox;

    void CheckItemCount(int count, TqvCheckStatesValueFormat format) const;
    // Null: any of them may have changed.
    void ItemsChanged(const TCollectionItem* item);
    void SyncWithLastSource();
    void SyncStatesFromEditValue();
    void SyncEditValueFromStates();
    void ReportIfOtherThan(const Variant& old_value);

    EditCheck CheckLook() const;
    TColor ItemTextColor(bool is_enabled) const;
    void DrawItemText(TCanvas& canvas, const QString& text, const TRect& rect) const;
    int CalculateItemHeight() const;
    int WidthForText(int text_width) const;
    void RowLookChanged();
    std::optional<int> SnappedHeight(int width, int height) const;

    TqvCustomInnerCheckListBox* inner_ = nullptr;
    std::unique_ptr<TqvCustomDataBinding> binding_;
    mutable TqvCheckListBoxItems items_{*this};
    TqvCollectionCompareEvent on_compare_;
    std::optional<bool> pending_sorted_;  // While a form is loading.

    Variant edit_value_ = std::int64_t(0);
    TqvCheckStatesValueFormat format_ = TqvCheckStatesValueFormat::Integer;
    bool is_value_from_states_ = false;

    mutable TBitmap glyph_;
    int glyph_count_ = CheckGlyphs::UsualCount;
    TCustomImageList* images_ = nullptr;
    ImageChangeLink images_link_;
    TqvCheckListBoxImageLayout image_layout_ = TqvCheckListBoxImageLayout::BeforeChecks;
    bool show_checks_ = true, integral_height_ = false;
    bool is_exiting_ = false;
};

class TqvCheckListBox : public TqvCustomCheckListBox {
public:
    using TqvCustomCheckListBox::TqvCustomCheckListBox;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    bool IsNeverStored() const { return false; }
};

}  // namespace kwv
