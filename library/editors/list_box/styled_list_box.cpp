#include "library/editors/list_box/styled_list_box.h"

#include "library/foundation/containers/container_published.h"

namespace kwv {

// --- The inner list

TqvInnerListBox::TqvInnerListBox(TComponent* owner)
    : TqvCustomInnerListBox(owner), owner_(dynamic_cast<TqvListBox&>(*owner)) {}

bool TqvInnerListBox::ExecuteAction(TAction& action) {
    return TqvCustomInnerListBox::ExecuteAction(action) || owner_.DataBinding().ExecuteAction(action);
}

bool TqvInnerListBox::UpdateAction(TAction& action) {
    return TqvCustomInnerListBox::UpdateAction(action) || owner_.DataBinding().UpdateAction(action);
}

// A press that may not choose still brings the focus, and is still reported.
void TqvInnerListBox::Dispatch(TMessage& message) {
    const bool is_press = message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONDBLCLK;
    if (!is_press || owner_.DataBinding().TryModify())
        return TqvCustomInnerListBox::Dispatch(message);
    SetFocus();
    MouseDown(MouseButton::Left, message.Shift, message.At.X, message.At.Y);
}

void TqvInnerListBox::DoClick() {
    if (owner_.DataBinding().TryModify())
        TqvCustomInnerListBox::DoClick();
}

void TqvInnerListBox::DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    if (!owner_.DoDrawItem(canvas, index, rect, state))
        TqvCustomInnerListBox::DrawItem(canvas, index, rect, state);
}

void TqvInnerListBox::MeasureItem(int index, int& height) {
    TqvCustomInnerListBox::MeasureItem(index, height);
    owner_.OnMeasureItem(owner_, index, height);
}

// --- The list box

const ClassInfo& TqvListBox::Info() {
    using T = TqvListBox;
    static const ClassInfo info =
        DescribeContainer<T>("TqvListBox", TqvCustomListContainer::Info())
            .Property("AutoComplete", &T::AutoComplete, &T::SetAutoComplete, true)
            .Property("AutoCompleteDelay", &T::AutoCompleteDelay, &T::SetAutoCompleteDelay, 500)
            .Property("Columns", &T::Columns, &T::SetColumns, 0)
            .Property("ExtendedSelect", &T::ExtendedSelect, &T::SetExtendedSelect, true)
            .Property("IntegralHeight", &T::IntegralHeight, &T::SetIntegralHeight, false)
            .Property("ListStyle", &T::ListStyle, &T::SetListStyle, kwv::ListStyle::Standard)
            .Property("ItemHeight", &T::ItemHeight, &T::SetItemHeight)
            .Object("Items", &T::Items)
            .Property("MultiSelect", &T::MultiSelect, &T::SetMultiSelect, false)
            .Property("ReadOnly", &T::ReadOnly, &T::SetReadOnly, false)
            .Property("ScrollWidth", &T::ScrollWidth, &T::SetScrollWidth, 0)
            .Property("Sorted", &T::Sorted, &T::SetSorted, false)
            .Property("TabWidth", &T::TabWidth, &T::SetTabWidth, 0)
            .Event("OnData", &T::OnData, &T::SetOnData)
            .Event("OnDataFind", &T::OnDataFind, &T::SetOnDataFind)
            .Event("OnDataObject", &T::OnDataObject, &T::SetOnDataObject)
            .Event("OnDrawItem", &T::OnDrawItem)
            .Event("OnMeasureItem", &T::OnMeasureItem);
    return info;
}

void TqvListBox::Initialize() {
    TqvCustomListContainer::Initialize();
    inner_ = &CreateInnerListBox();
    UseInnerList(*inner_);
    OnDrawItem.SetOwner(*this);
    OnMeasureItem.SetOwner(*this);
}

TqvInnerListBox& TqvListBox::CreateInnerListBox() { return CreateInnerControl<TqvInnerListBox>(); }

bool TqvListBox::DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    const bool is_drawn = bool(OnDrawItem);
    OnDrawItem(*this, canvas, index, rect, state);
    return is_drawn;
}

// --- Rows. These two settings decide on the heights that it snaps to.

void TqvListBox::SetListStyle(kwv::ListStyle value) {
    inner_->SetListStyle(value);
    RefreshState();
}

void TqvListBox::SetItemHeight(int value) {
    inner_->SetItemHeight(value);
    RefreshState();
}

int TqvListBox::GetListRowHeight(int index) {
    if (ListStyle() == ListStyle::Standard || ListStyle() == ListStyle::Virtual)
        return FontHeight(Font());
    int height = ItemHeight();
    if (ListStyle() == ListStyle::OwnerDrawVariable && index < Count())
        inner_->MeasureItem(index, height);
    return height;
}

// --- The value

void TqvListBox::SetItems(const TStringList& value) {
    Items().Assign(value);
    DataChange();
}

void TqvListBox::DataChange() {
    if (!DataBinding().HasStoredValue())
        return SetItemIndex(-1);
    const Variant value = DataBinding().ReadStoredValue(TqvEditValueSource::Text, Focused());
    SetItemIndex(Items().IndexOf(value.IsNull() ? QString() : value.ToString()));
}

void TqvListBox::UpdateData() {
    DataBinding().WriteStoredValue(TqvEditValueSource::Text,
                                   ItemIndex() < 0 ? QString() : inner_->ItemText(ItemIndex()));
}

}  // namespace kwv
