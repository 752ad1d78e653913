#include "library/editors/list_box/styled_list_box.h"

#include "library/editors/list_box/integral_height.h"
#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/input.h"
#include "platform/windows/desk.h"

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
        DescribeContainer<T>("TqvListBox", TqvCustomEditContainer::Info())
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
    TqvCustomEditContainer::Initialize();
    binding_ = CreateDataBinding();
    binding_->OnDataChange = [this] { DataChange(); };
    binding_->OnStateChange = [this] { RefreshState(); };
    binding_->OnUpdateData = [this] { UpdateData(); };

    inner_ = &CreateInnerListBox();
    inner_->LookAndFeel().SetMaster(&Style().LookAndFeel());
    SetBounds(0, 0, 121, 97);
}

TqvInnerListBox& TqvListBox::CreateInnerListBox() { return CreateInnerControl<TqvInnerListBox>(); }

std::unique_ptr<TqvCustomDataBinding> TqvListBox::CreateDataBinding() {
    return std::make_unique<TqvDataBinding>(this, this);
}

void TqvListBox::WndProc(TMessage& message) {
    if (inner_ && message.Msg >= LB_FIRST && message.Msg <= LB_LAST)
        inner_->Perform(message);
    else
        TqvCustomEditContainer::WndProc(message);
}

bool TqvListBox::DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    const bool is_drawn = bool(OnDrawItem);
    OnDrawItem(*this, canvas, index, rect, state);
    return is_drawn;
}

// --- Places

int TqvListBox::ItemAtPos(TPoint at, bool existing) const {
    return inner_->ItemAtPos(at - inner_->BoundsRect().TopLeft(), existing);
}

TRect TqvListBox::ItemRect(int index) const { return inner_->ItemRect(index).MovedBy(inner_->Left(), inner_->Top()); }

void TqvListBox::SetColumns(int value) {
    inner_->SetColumns(value);
    inner_->SyncOwnScrollBars();
}

// These four decide on the heights that it snaps to.

void TqvListBox::SetListStyle(kwv::ListStyle value) {
    inner_->SetListStyle(value);
    RefreshState();
}

void TqvListBox::SetItemHeight(int value) {
    inner_->SetItemHeight(value);
    RefreshState();
}

void TqvListBox::SetScrollWidth(int value) {
    inner_->SetScrollWidth(value);
    RefreshState();
}

void TqvListBox::SetIntegralHeight(bool value) {
    if (std::exchange(integral_height_, value) != value)
        AlignInnerControl();
}

bool TqvListBox::SnapsHeight() const {
    const bool is_stretched = Align() == Align::Left || Align() == Align::Right || Align() == Align::Client;
    return integral_height_ && !is_stretched && !Is(ComponentState::Loading);
}

int TqvListBox::AdjustIntegralHeight(int width, int height) {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    return IntegralListHeight({.Width = width,
                               .BorderExtent = GetBorderExtent(),
                               .ScrollBars = {metrics.ScrollBarWidth, metrics.ScrollBarHeight},
                               .ScrollWidth = ScrollWidth(),
                               .Count = Count(),
                               .RowHeight = [this](int index) { return ListRowHeight(index); }},
                              height);
}

int TqvListBox::ListRowHeight(int index) {
    if (ListStyle() == ListStyle::Standard || ListStyle() == ListStyle::Virtual)
        return FontHeight(Font());
    int height = ItemHeight();
    if (ListStyle() == ListStyle::OwnerDrawVariable && index < Count())
        inner_->MeasureItem(index, height);
    return height;
}

bool TqvListBox::CanResize(int& width, int& height) {
    if (!TqvCustomEditContainer::CanResize(width, height))
        return false;
    if (SnapsHeight())
        height = AdjustIntegralHeight(width, height);
    return true;
}

void TqvListBox::AlignInnerControl() {
    if (!inner_)
        return;
    if (SnapsHeight())
        SetHeight(AdjustIntegralHeight(Width(), Height()));
    const TRect before = inner_->BoundsRect();
    TqvCustomEditContainer::AlignInnerControl();
    if (inner_->BoundsRect() != before)  // A move that still waits would name another item now.
        Desk::Get().RemovePending(*inner_, WM_MOUSEMOVE);
}

// --- What the binding allows

void TqvListBox::KeyDown(int& key, ShiftState shift) {
    TqvCustomEditContainer::KeyDown(key, shift);
    const bool moves_selection = key >= VK_PRIOR && key <= VK_DOWN;
    if (moves_selection && !binding_->TryModify())
        key = 0;
}

void TqvListBox::KeyPress(QChar& key) {
    TqvCustomEditContainer::KeyPress(key);
    if (key.unicode() == VK_ESCAPE)
        binding_->RefreshDisplay();
    else if (IsPrintableOrBackspace(key) && !binding_->TryModify())  // Both search for an item.
        key = {};
}

bool TqvListBox::ExecuteAction(TAction& action) {
    return TqvCustomEditContainer::ExecuteAction(action) || binding_->ExecuteAction(action);
}

bool TqvListBox::UpdateAction(TAction& action) {
    return TqvCustomEditContainer::UpdateAction(action) || binding_->UpdateAction(action);
}

// --- The value

void TqvListBox::SetItems(const TStringList& value) {
    Items().Assign(value);
    DataChange();
}

void TqvListBox::DataChange() {
    if (!binding_->HasStoredValue())
        return SetItemIndex(-1);
    const Variant value = binding_->ReadStoredValue(TqvEditValueSource::Text, Focused());
    SetItemIndex(Items().IndexOf(value.IsNull() ? QString() : value.ToString()));
}

void TqvListBox::UpdateData() {
    binding_->WriteStoredValue(TqvEditValueSource::Text, ItemIndex() < 0 ? QString() : inner_->ItemText(ItemIndex()));
}

void TqvListBox::DoExit() {
    if (is_exiting_ || Is(ComponentState::Destroying))
        return;
    const InScope exiting(is_exiting_, true);
    binding_->CommitOnExit();  // If it throws, the form gives the focus back.
    TqvCustomEditContainer::DoExit();
}

}  // namespace kwv
