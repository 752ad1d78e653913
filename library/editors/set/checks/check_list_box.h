// A list whose items have checks, which together are one value (check_states.h).
//
//     auto* const colors = Create<TqvCheckListBox>(form);
//     colors->Items().Add(u"Red"_s);
//     colors->Items().Add(u"Green"_s);
//     colors->SetEditValue(2);                   // Green is checked.
//
// When items come or go, the side that was set last holds: a value that was assigned checks the new items, and checks
// that were set give a new value. Without ShowChecks it is a plain list, bound by the text of the chosen item.
#pragma once

#include "library/editors/list_box/list_container.h"
#include "library/editors/set/checks/check_drawing.h"
#include "library/editors/set/checks/check_list_items.h"
#include "library/editors/set/checks/inner_check_list_box.h"
#include "library/foundation/drawing/glyphs.h"
#include "platform/base/literals.h"
#include "platform/controls/edit.h"

namespace kwv {

using TqvClickCheckEvent =
    Event<TqvCustomCheckListBox&, int /*index*/, TqvCheckBoxState /*previous*/, TqvCheckBoxState /*new*/>;
// The handler sets the order below 0 when the first item comes first, and above 0 when the second does.
using TqvCollectionCompareEvent =
    Event<TqvOwnedInterfacedCollection&, const TCollectionItem&, const TCollectionItem&, int& /*order*/>;

class TqvCustomCheckListBox : public TqvCustomListContainer {
public:
    using TqvCustomListContainer::TqvCustomListContainer;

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
    // These two are only kept, for stored forms.
    kwv::ImeMode ImeMode = kwv::ImeMode::DontCare;
    QString ImeName;

    // --- Selection
    bool Selected(int index) const { return index >= 0 && index < inner_->Count() && inner_->Selected(index); }
    void SetSelected(int index, bool value);

    // --- Look (check_list_box_look.cpp)
    bool ShowChecks() const { return show_checks_; }
    void SetShowChecks(bool value);
    // Images in place of the drawn checks (see CheckGlyphs). Empty while there are none.
    TBitmap& Glyph() const { return glyph_; }
    int GlyphCount() const { return glyph_count_; }
    void SetGlyphCount(int value);
    TCustomImageList* Images() const { return images_.Get(); }
    void SetImages(TCustomImageList* value) { images_.Set(value); }
    TqvCheckListBoxImageLayout ImageLayout() const { return image_layout_; }
    void SetImageLayout(TqvCheckListBoxImageLayout value);
    CheckListLayout RowLayout() const;
    // Fires after the row has been drawn.
    Event<TqvCustomCheckListBox&, TCanvas&, int /*index*/, const TRect&, ItemState> OnDrawItem;
    void HandlerChanged() override { inner_->Invalidate(); }
    // Stored forms have this entry. It never fires: all rows are as high as their content.
    Event<TqvCustomCheckListBox&, int /*index*/, int& /*height*/> OnMeasureItem;

    // --- Sizes
    // The sizes of the whole control that show so many rows, that item, and the widest item.
    virtual int GetHeightForItemCount(int count) const;
    virtual int GetItemWidth(int index) const;
    int CalcOptimalWidth() const;

protected:
    // A descendant answers `CreateInnerControl<ItsInnerList>()`.
    virtual TqvCustomInnerCheckListBox& CreateInnerCheckListBox();
    virtual void DoEditValueChanged() { OnEditValueChanged(*this); }
    virtual void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state);

    void Initialize() override;
    void Loaded() override;
    int GetListRowHeight(int) override { return CalculateItemHeight(); }
    bool IsSelectionTheValue() const override { return !show_checks_; }
    void DataChange() override;
    void UpdateData() override;
    void StyleChanged(TqvContainerStyle& style) override;
    void BiDiModeChanged() override { RowLookChanged(); }
    void AlignInnerControl() override;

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

    TqvCustomInnerCheckListBox* inner_ = nullptr;
    mutable TqvCheckListBoxItems items_{*this};
    TqvCollectionCompareEvent on_compare_;
    std::optional<bool> pending_sorted_;  // While a form is loading.

    Variant edit_value_ = std::int64_t(0);
    TqvCheckStatesValueFormat format_ = TqvCheckStatesValueFormat::Integer;
    bool is_value_from_states_ = false;

    mutable TBitmap glyph_;
    int glyph_count_ = CheckGlyphs::UsualCount;
    ImagesInUse images_{[this] { RowLookChanged(); }};
    TqvCheckListBoxImageLayout image_layout_ = TqvCheckListBoxImageLayout::BeforeChecks;
    bool show_checks_ = true;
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
