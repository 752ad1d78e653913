#include "library/editors/set/groups/radio_group.h"

#include "library/data/values/order.h"
#include "library/editors/set/groups/group_box_view.h"
#include "library/editors/set/groups/radio_group_button.h"
#include "library/editors/view/edit_drawing.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

const ClassInfo& TqvCustomRadioGroup::Info() {
    static const ClassInfo info("TqvCustomRadioGroup", &TqvCustomButtonGroup::Info());
    return info;
}

const ClassInfo& TqvRadioGroup::Info() {
    using Own = TqvRadioGroup;
    static const ClassInfo info = DescribeContainer<Own>("TqvRadioGroup", TqvCustomRadioGroup::Info())
                                      .Include(UsualGroupProperties())
                                      .Property("ItemIndex", &Own::ItemIndex, &Own::SetItemIndex, -1);
    return info;
}

void TqvCustomRadioGroup::Initialize() {
    TqvCustomButtonGroup::Initialize();
    TControl::Style.AcceptsControls = false;
}

// --- A stored form

bool TqvCustomRadioGroup::IsBeingRead() const {
    return Is(ComponentState::Loading) || Is(ComponentState::Reading) || Is(ComponentState::Updating);
}

void TqvCustomRadioGroup::Loaded() {
    TqvCustomButtonGroup::Loaded();
    ApplyStoredIndex();
}

void TqvCustomRadioGroup::EndUpdating() {
    TqvCustomButtonGroup::EndUpdating();
    ApplyStoredIndex();
}

// Data that the group is bound to has the say, unless the form names an item.
void TqvCustomRadioGroup::ApplyStoredIndex() {
    if (IsBeingRead())
        return;
    const auto no_clicks = LockClick();
    const auto no_events = LockChangeEvents(Pending::Drop);
    const std::optional<int> stored = std::exchange(pending_index_, std::nullopt);
    SynchronizeButtons();
    if (stored || !IsDataBound())
        SetItemIndex(stored.value_or(CheckedIndex()));
}

// --- The value

int TqvCustomRadioGroup::CheckedIndex() const {
    for (int index = 0; index < ButtonCount(); ++index)
        if (Button(index).Checked())
            return index;
    return -1;
}

void TqvCustomRadioGroup::SetItemIndex(int value) {
    if (IsBeingRead())
        pending_index_ = value;
    else
        InternalSetEditValue(ActiveProperties().ValueOfItem(std::min(value, ButtonCount() - 1)), Validate::No);
}

Variant TqvCustomRadioGroup::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) {
    return ActiveProperties().ValueOfItem(display_value.ToInt());
}

void TqvCustomRadioGroup::InternalSetEditValue(const Variant& value, Validate) {
    SetEditValueCore(value, CheckedIndex());
}

void TqvCustomRadioGroup::ButtonChecked(TqvCustomRadioGroupButton& button) {
    if (IsBeingRead())
        return;
    const auto lock = LockChangeEvents();
    {
        const auto by_user = AsUserAction(Focused());
        const int index = int(std::ranges::find(Buttons(), &button) - Buttons().begin());
        SetEditValueCore(ActiveProperties().ValueOfItem(index), ActiveProperties().GetItemIndexOfValue(EditValue()));
    }
    if (Focused())
        PostIfImmediate();
}

// The buttons show the value that it has in the end: the old one, if the new one was refused.
void TqvCustomRadioGroup::SetEditValueCore(const Variant& value, int index_before) {
    const auto lock = LockChangeEvents();
    TqvCustomButtonGroup::InternalSetEditValue(value, Validate::No);
    const int index = ActiveProperties().GetItemIndexOfValue(EditValue());
    const bool is_by_user = IsUserAction();
    const auto by_code = AsUserAction(false);
    CheckButton(index);
    if (index != index_before) {
        DoModifiedByUser();
        DoChange();
    }
    if (!is_by_user)
        SetModifiedAfterEnter(false);
}

// The focus, if a button has it, goes with the check.
void TqvCustomRadioGroup::CheckButton(int index) {
    const TqvRadioGroupItems& items = ActiveProperties().Items();
    checked_item_ = index >= 0 && index < items.Count() ? &items[index] : nullptr;
    if (index == CheckedIndex())
        return;
    for (int other = 0; other < ButtonCount(); ++other)
        Button(other).SetCheckedSilently(other == index);
    if (GetFocusedButtonIndex() >= 0)
        TryFocusButton(index);
}

// --- The buttons

TqvCustomRadioGroupButton& TqvCustomRadioGroup::Button(int index) const {
    CheckListIndex(index, ButtonCount());
    return static_cast<TqvCustomRadioGroupButton&>(*Buttons()[std::size_t(index)]);
}

TWinControl& TqvCustomRadioGroup::CreateButton() { return *Create<TqvCustomRadioGroupButton>(this); }

// The check follows the value.
void TqvCustomRadioGroup::SynchronizeButtons() {
    TqvCustomButtonGroup::SynchronizeButtons();
    if (IsBeingRead())
        return;
    if (const TqvRadioGroupItem* const item = RenamedItem())
        return SetItemIndex(item->Index());
    // A new item has no caption yet, and isn't meant for the empty value.
    CheckButton(IsSoftNullVariant(EditValue()) ? -1 : ActiveProperties().GetItemIndexOfValue(EditValue()));
}

// An item without a value of its own stands for its caption. It stays chosen under another one, as in another language.
// Null unless that has happened to the checked item.
const TqvRadioGroupItem* TqvCustomRadioGroup::RenamedItem() const {
    const TqvCustomRadioGroupProperties& properties = ActiveProperties();
    const bool is_renamed = checked_item_ && checked_item_->Collection() == &properties.Items() &&
                            checked_item_->Value().IsNull() && properties.GetItemIndexOfValue(EditValue()) < 0;
    return is_renamed ? checked_item_.Get() : nullptr;
}

void TqvCustomRadioGroup::UpdateButton(int index) {
    TqvCustomRadioGroupButton& button = Button(index);
    button.LookAndFeel().SetKind(ButtonStyleToLookAndFeelKind(ViewInfo().Button(index).DrawStyle));
    button.SetWordWrap(ActiveProperties().WordWrap());
    TqvCustomButtonGroup::UpdateButton(index);
}

// --- The focus. A group that gets it keeps its value: a button is chosen by the next key, or by the program that gives
// the focus to the button itself.

void TqvCustomRadioGroup::SetFocus() {
    if (!TryFocusButton(CheckedIndex()))
        TqvCustomButtonGroup::SetFocus();
}

// The group itself can show no focus, and passes it to the checked button, or the first that takes it.
void TqvCustomRadioGroup::Dispatch(TMessage& message) {
    TqvCustomButtonGroup::Dispatch(message);
    if (message.Msg == WM_SETFOCUS)
        PassFocusOn();
}

// The focus comes back to a group that was disabled for a while, before its buttons can take it.
void TqvCustomRadioGroup::EnabledChanged() {
    TqvCustomButtonGroup::EnabledChanged();
    PassFocusOn();
}

void TqvCustomRadioGroup::PassFocusOn() {
    if (IsInplace() || Desk::Get().Focus() != this)
        return;
    const InScope passing(is_passing_focus_on_, true);
    TryFocusButton(CheckedIndex());
    for (int index = 0; index < ButtonCount() && Desk::Get().Focus() == this; ++index)
        TryFocusButton(index);
}

void TqvCustomRadioGroup::Activate(TqvEditDataSlot& edit_data) {
    TqvCustomButtonGroup::Activate(edit_data);
    TryFocusButton(std::max(CheckedIndex(), 0));
}

// The group is one stop for Tab. While a button has the focus, Tab has to find where to go on from, and the arrows the
// other buttons.
void TqvCustomRadioGroup::GetTabOrderList(std::vector<TWinControl*>& list) const {
    if (IsInplace() && Visible())
        std::erase(list, Parent());
    if (GetFocusedButtonIndex() < 0)
        return;
    std::erase(list, this);
    list.insert(list.end(), Buttons().begin(), Buttons().end());
}

}  // namespace kwv
