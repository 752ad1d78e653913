// A check list box as a control: its parts, what it publishes, and what its data binding allows.
#include "library/editors/set/checks/check_list_box.h"

#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/input.h"

namespace kwv {

const ClassInfo& TqvCustomCheckListBox::Info() {
    static const ClassInfo info("TqvCustomCheckListBox", &TqvCustomEditContainer::Info());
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
    TqvCustomEditContainer::Initialize();
    binding_ = CreateDataBinding();
    binding_->OnDataChange = [this] { DataChange(); };
    binding_->OnStateChange = [this] { RefreshState(); };
    binding_->OnUpdateData = [this] { UpdateData(); };
    glyph_.OnChange = [this](TPersistent&) { RowLookChanged(); };
    images_link_.OnChange = [this] { RowLookChanged(); };

    inner_ = &CreateInnerCheckListBox();
    inner_->LookAndFeel().SetMaster(&Style().LookAndFeel());
    binding_->SetInnerControl(inner_);
    SetBounds(0, 0, 121, 97);
    RowLookChanged();
}

TqvCustomInnerCheckListBox& TqvCustomCheckListBox::CreateInnerCheckListBox() {
    return CreateInnerControl<TqvCustomInnerCheckListBox>();
}

std::unique_ptr<TqvCustomDataBinding> TqvCustomCheckListBox::CreateDataBinding() {
    return std::make_unique<TqvDataBinding>(this, this);
}

void TqvCustomCheckListBox::Loaded() {
    TqvCustomEditContainer::Loaded();
    CheckItemCount(GetListItemCount(), format_);
    binding_->RefreshDisplay();
    if (const std::optional<bool> sorted = std::exchange(pending_sorted_, std::nullopt))
        SetSorted(*sorted);
    RowLookChanged();
}

void TqvCustomCheckListBox::Notification(TComponent& component, Operation operation) {
    TqvCustomEditContainer::Notification(component, operation);
    if (operation == Operation::Remove && &component == images_)
        SetImages(nullptr);
}

void TqvCustomCheckListBox::WndProc(TMessage& message) {
    if (inner_ && message.Msg >= LB_FIRST && message.Msg <= LB_LAST)
        inner_->Perform(message);
    else
        TqvCustomEditContainer::WndProc(message);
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

int TqvCustomCheckListBox::ItemAtPos(TPoint at, bool existing) const {
    return inner_->ItemAtPos(at - inner_->BoundsRect().TopLeft(), existing);
}

TRect TqvCustomCheckListBox::ItemRect(int index) const {
    return inner_->ItemRect(index).MovedBy(inner_->Left(), inner_->Top());
}

// --- The data binding. With checks the selection is no part of the value, and may always move.

void TqvCustomCheckListBox::DataChange() {
    if (show_checks_)
        SetEditValue(binding_->ReadStoredValue(TqvEditValueSource::Value, Focused()));
    else if (binding_->HasStoredValue())
        SetItemIndex(items_.IndexOf(binding_->ReadStoredValue(TqvEditValueSource::Text, Focused()).ToString()));
    else
        SetItemIndex(-1);
}

void TqvCustomCheckListBox::UpdateData() {
    if (show_checks_)
        binding_->WriteStoredValue(TqvEditValueSource::Value, edit_value_);
    else
        binding_->WriteStoredValue(TqvEditValueSource::Text, inner_->ItemText(ItemIndex()));
}

void TqvCustomCheckListBox::KeyDown(int& key, ShiftState shift) {
    TqvCustomEditContainer::KeyDown(key, shift);
    if (!show_checks_ && key >= VK_PRIOR && key <= VK_DOWN && !binding_->TryModify())
        key = 0;
}

void TqvCustomCheckListBox::KeyPress(QChar& key) {
    TqvCustomEditContainer::KeyPress(key);
    if (key.unicode() == VK_ESCAPE)
        binding_->RefreshDisplay();
    else if (!show_checks_ && IsPrintableOrBackspace(key) && !binding_->TryModify())
        key = {};
}

void TqvCustomCheckListBox::DoExit() {
    if (is_exiting_ || Is(ComponentState::Destroying))
        return;
    const InScope exiting(is_exiting_, true);
    binding_->CommitOnExit();  // If it throws, the form gives the focus back.
    TqvCustomEditContainer::DoExit();
}

bool TqvCustomCheckListBox::ExecuteAction(TAction& action) {
    return TqvCustomEditContainer::ExecuteAction(action) || binding_->ExecuteAction(action);
}

bool TqvCustomCheckListBox::UpdateAction(TAction& action) {
    return TqvCustomEditContainer::UpdateAction(action) || binding_->UpdateAction(action);
}

}  // namespace kwv
