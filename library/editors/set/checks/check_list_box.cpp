// A check list box as a control: its parts, what it publishes, and what its data binding allows.
#include "library/editors/set/checks/check_list_box.h"

#include "library/foundation/containers/container_published.h"

namespace kwv {

const ClassInfo& TqvCustomCheckListBox::Info() {
    static const ClassInfo info("TqvCustomCheckListBox", &TqvCustomListContainer::Info());
    return info;
}

// The format is read before the items, since it decides whether they can be grayed.
const ClassInfo& TqvCheckListBox::Info() {
    using Own = TqvCheckListBox;
    static const ClassInfo info =
        DescribeContainer<Own>("TqvCheckListBox", TqvCustomCheckListBox::Info())
            .Field("AllowDblClickToggle", &Own::AllowDblClickToggle, true)
            .Field("AllowGrayed", &Own::AllowGrayed, false)
            .Property("AutoComplete", &Own::AutoComplete, &Own::SetAutoComplete, true)
            .Property("AutoCompleteDelay", &Own::AutoCompleteDelay, &Own::SetAutoCompleteDelay, 500)
            .Property("Columns", &Own::Columns, &Own::SetColumns, 0)
            .Property("EditValue", &Own::EditValue, &Own::SetEditValue)
            .Stored(&Own::IsNeverStored)
            .Property("EditValueFormat", &Own::EditValueFormat, &Own::SetEditValueFormat,
                      TqvCheckStatesValueFormat::Integer)
            .Object("Glyph", &Own::Glyph)
            .Property("GlyphCount", &Own::GlyphCount, &Own::SetGlyphCount, CheckGlyphs::UsualCount)
            .Reference("Images", &Own::Images, &Own::SetImages)
            .Property("ImageLayout", &Own::ImageLayout, &Own::SetImageLayout, TqvCheckListBoxImageLayout::BeforeChecks)
            .Field("ImeMode", &Own::ImeMode, kwv::ImeMode::DontCare)
            .Field("ImeName", &Own::ImeName, QString())
            .Property("IntegralHeight", &Own::IntegralHeight, &Own::SetIntegralHeight, false)
            .Object("Items", &Own::Items)
            .Property("ReadOnly", &Own::ReadOnly, &Own::SetReadOnly, false)
            .Property("ScrollWidth", &Own::ScrollWidth, &Own::SetScrollWidth, 0)
            .Property("ShowChecks", &Own::ShowChecks, &Own::SetShowChecks, true)
            .Property("Sorted", &Own::Sorted, &Own::SetSorted, false)
            .Property("TabWidth", &Own::TabWidth, &Own::SetTabWidth, 0)
            .Event("OnCheckStatesToEditValue", &Own::OnCheckStatesToEditValue)
            .Event("OnClickCheck", &Own::OnClickCheck)
            .Event("OnCompare", &Own::OnCompare, &Own::SetOnCompare)
            .Event("OnDrawItem", &Own::OnDrawItem)
            .Event("OnEditValueChanged", &Own::OnEditValueChanged)
            .Event("OnEditValueToCheckStates", &Own::OnEditValueToCheckStates)
            .Event("OnMeasureItem", &Own::OnMeasureItem);
    return info;
}

void TqvCustomCheckListBox::Initialize() {
    TqvCustomListContainer::Initialize();
    glyph_.OnChange = [this](TPersistent&) { RowLookChanged(); };

    inner_ = &CreateInnerCheckListBox();
    UseInnerList(*inner_);
    OnDrawItem.SetOwner(*this);
    RowLookChanged();
}

TqvCustomInnerCheckListBox& TqvCustomCheckListBox::CreateInnerCheckListBox() {
    return CreateInnerControl<TqvCustomInnerCheckListBox>();
}

void TqvCustomCheckListBox::Loaded() {
    TqvCustomListContainer::Loaded();
    CheckItemCount(GetListItemCount(), format_);
    DataBinding().RefreshDisplay();
    if (const std::optional<bool> sorted = std::exchange(pending_sorted_, std::nullopt))
        SetSorted(*sorted);
    RowLookChanged();
}

// --- Items

// While a form is loading, the handler that compares may still be missing.
void TqvCustomCheckListBox::SetSorted(bool value) {
    if (Is(ComponentState::Loading))
        pending_sorted_ = value;
    else
        items_.SetSorted(value);
}

void TqvCustomCheckListBox::SetOnCompare(const TqvCollectionCompareEvent& handler) {
    on_compare_ = handler;
    items_.OnCompareItems = nullptr;
    if (!handler)
        return;
    items_.OnCompareItems = [this](const TCollectionItem& a, const TCollectionItem& b) {
        int order = 0;
        on_compare_(items_, a, b, order);
        return order;
    };
}

void TqvCustomCheckListBox::SetSelected(int index, bool value) {
    if (value || inner_->MultiSelect())
        inner_->SelectRange(index, index, value);
    else if (index == ItemIndex())
        SetItemIndex(-1);
}

// --- The data binding. With checks the selection is no part of the value, and may always move.

void TqvCustomCheckListBox::DataChange() {
    if (show_checks_)
        SetEditValue(DataBinding().ReadStoredValue(TqvEditValueSource::Value, Focused()));
    else if (DataBinding().HasStoredValue())
        SetItemIndex(items_.IndexOf(DataBinding().ReadStoredValue(TqvEditValueSource::Text, Focused()).ToString()));
    else
        SetItemIndex(-1);
}

void TqvCustomCheckListBox::UpdateData() {
    if (show_checks_)
        DataBinding().WriteStoredValue(TqvEditValueSource::Value, edit_value_);
    else
        DataBinding().WriteStoredValue(TqvEditValueSource::Text, inner_->ItemText(ItemIndex()));
}

}  // namespace kwv
