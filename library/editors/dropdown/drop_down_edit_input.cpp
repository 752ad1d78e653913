// What opens and closes the popup of a drop-down editor: keys, characters, the mouse, the focus, and activation in a
// cell.
#include "library/editors/dropdown/drop_down_edit.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/editors/text/text_view.h"
#include "library/foundation/controls/input.h"
#include "platform/windows/desk.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

namespace {

using Reason = TqvEditCloseUpReason;

// Comes behind the message that shows the popup.
constexpr int QVM_SYNCLOOKUP = 0x8097;

}  // namespace

void TqvCustomDropDownEdit::Dispatch(TMessage& message) {
    if (message.Msg == QVM_SYNCLOOKUP)
        SyncLookupWithText();
    else if (message.Msg == CM_HINTSHOW && HasShownPopupWindow())
        message.Result = -1;
    else
        TqvCustomMaskEdit::Dispatch(message);
}

// --- keys

bool IsPopupToggleKey(int key, ShiftState shift) {
    return shift.testFlag(Shift::Alt) ? key == VK_UP || key == VK_DOWN : key == VK_F4;
}

void TqvCustomDropDownEdit::DoEditKeyDown(int& key, ShiftState shift) {
    const bool is_close_key = (key == VK_RETURN || key == VK_ESCAPE) && !shift.testFlag(Shift::Alt);
    if (IsPopupToggleKey(key, shift)) {
        key = 0;
        if (HasShownPopupWindow())
            CloseUp(Reason::Toggle);
        else
            SetDroppedDown(true);
    } else if (is_close_key && HasShownPopupWindow()) {
        CloseByKey(std::exchange(key, 0));
    } else {
        TqvCustomMaskEdit::DoEditKeyDown(key, shift);
    }
}

// A window that leaves the focus here doesn't see the Escape that is meant for its grip.
void TqvCustomDropDownEdit::CloseByKey(int key) {
    SwallowCloseKey();
    if (key == VK_ESCAPE && PopupWindow().IsResizing())
        return PopupWindow().CancelResizing();
    const auto action = AsUserAction();
    CloseUp(key == VK_RETURN && DoEditing() ? Reason::Accept : Reason::Cancel);
    if (key == VK_ESCAPE)
        Desk::Get().CancelCapture();
}

bool TqvCustomDropDownEdit::WantsTabKey() const {
    return TqvCustomMaskEdit::WantsTabKey() || (HasShownPopupWindow() && ActiveProperties().PostPopupValueOnTab);
}

void TqvCustomDropDownEdit::TabPressed(ShiftState shift) {
    if (ActiveProperties().PostPopupValueOnTab)
        CloseUp(Reason::Tab);
    TqvCustomMaskEdit::TabPressed(shift);
}

// While the popup of a cell is open, the owner of the cells doesn't hear the keys that work it.
bool TqvCustomDropDownEdit::IsOwnKey(int key, ShiftState shift) const {
    const bool is_command = shift & (Shift::Alt | Shift::Ctrl) || IsNonCharacterKey(key);
    return TqvCustomMaskEdit::IsOwnKey(key, shift) || (IsInplace() && HasShownPopupWindow() && is_command);
}

// Among cells the arrows lead to another row, and the wheel scrolls the rows, until the popup is open.
bool TqvCustomDropDownEdit::CanNavigateLookupItems() const {
    const bool leaves_keys_to_owner = IsInplace() && OnAfterKeyDown;
    return HasShownPopupWindow() || (!IsValueReadOnly() && !leaves_keys_to_owner);
}

// --- characters

// The popup comes first: OnInitPopup may bring the items in which the character is looked up.
void TqvCustomDropDownEdit::DoEditKeyPress(QChar& key) {
    if (OpenByCharacter(key) || IsReleased())
        key = {};
    else
        TqvCustomMaskEdit::DoEditKeyPress(key);
}

// Returns whether the character has gone on to the popup.
bool TqvCustomDropDownEdit::OpenByCharacter(QChar key) {
    if (!IsPrintableChar(key) || !ActiveProperties().ImmediateDropDown)
        return false;
    SetDroppedDown(true);
    const bool is_opening = IsPopupPending() || HasShownPopupWindow();
    if (!is_opening || !ActiveProperties().PopupCapturesFocus() || !GetPopupFocusedControl())
        return false;
    PopupWindow().PostCharToFocused(key);
    return true;
}

// --- pasting is like typing

void TqvCustomDropDownEdit::PasteFromClipboard() {
    if (!Focused())
        return TqvCustomMaskEdit::PasteFromClipboard();
    const QString before = ComposeDisplayText();
    {
        const auto action = AsUserAction();
        TqvCustomMaskEdit::PasteFromClipboard();
    }
    if (ComposeDisplayText() == before || !ActiveProperties().ImmediateDropDown || HasShownPopupWindow())
        return;
    SetDroppedDown(true);
    Desk::Get().Post(*this, QVM_SYNCLOOKUP);
}

void TqvCustomDropDownEdit::SyncLookupWithText() {
    if (!HasShownPopupWindow() || !LookupData())
        return;
    ChangeItem(&TqvCustomTextEditLookupData::TextChanged);
    const QString text = ComposeDisplayText();
    if (EditingStyle() == TqvEditEditingStyle::Edit)
        SetFindSelection(SelStart() == text.size() && LookupData()->ContainsText(text));
    else if (AllowsOnlyItems(EditingStyle()))
        SetFindSelection(true);
}

// --- mouse

void TqvCustomDropDownEdit::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomMaskEdit::MouseDown(button, shift, x, y);
    const bool is_on_text = button == MouseButton::Left && ViewInfo().GetPartAt({x, y}) == EditPartContent;
    const bool may_open = !is_activating_by_mouse_ && !hot_while_dropped_down_ && Focused();
    if (is_on_text && may_open && ActiveProperties().DropDownOnClick())
        SetDroppedDown(true);
}

void TqvCustomDropDownEdit::DoButtonDown(int visible_index) {
    TqvCustomMaskEdit::DoButtonDown(visible_index);
    const TqvCustomEditViewInfo& info = ViewInfo();
    if (!hot_while_dropped_down_ && info.HasButton(visible_index) &&
        info.Button(visible_index).ButtonIndex == ActiveProperties().GetDropDownButtonIndex())
        SetDroppedDown(true);
}

// The wheel reaches the editor, which has the focus, and is meant for the list.
bool TqvCustomDropDownEdit::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    if (TqvCustomMaskEdit::DoMouseWheel(shift, delta, screen))
        return true;
    if (!HasShownPopupWindow() || !PopupLookupData() || LookupData()->IsEmpty())
        return false;
    if (TqvCustomEditListBox* const list = LookupData()->GetListControl())
        list->Perform(WM_MOUSEWHEEL, delta);
    return true;
}

void TqvCustomDropDownEdit::DoStartDrag(TDragObject*& object) {
    EndPopupCycle();
    TqvCustomMaskEdit::DoStartDrag(object);
}

// --- focus

// Whether another window that has the keys closes the popup, the closing rules decide.
void TqvCustomDropDownEdit::FocusChanged() {
    const bool is_focus_beside = !TqvCustomMaskEdit::Focused() && Desk::Get().ActiveForm() == GetParentForm(this);
    if (HasShownPopupWindow() && !PopupWindow().TakesFocus() && is_focus_beside)
        CloseUp(Reason::None);
    TqvCustomMaskEdit::FocusChanged();
}

// A popup that stayed open would go on changing the value.
void TqvCustomDropDownEdit::EnabledChanged() {
    if (!IsEnabledInEffect(*this))
        EndPopupCycle();
    TqvCustomMaskEdit::EnabledChanged();
}

void TqvCustomDropDownEdit::DoExit() {
    EndPopupCycle();
    TqvCustomMaskEdit::DoExit();
}

// What is typed into a control in the popup comes first: the editor's value may follow from it.
void TqvCustomDropDownEdit::StoreOwnTyping() {
    if (HasShownPopupWindow())
        PopupWindow().StoreTyping();
    TqvCustomMaskEdit::StoreOwnTyping();
}

// --- in place

void TqvCustomDropDownEdit::Activate(TqvEditDataSlot& edit_data) {
    TqvCustomMaskEdit::Activate(edit_data);
    is_popup_size_stored_ = DropDownData() && DropDownData()->PopupSizeStored && ActiveProperties().PopupSizeable();
    if (ActiveProperties().ImmediatePopup)
        SetDroppedDown(true);
}

bool TqvCustomDropDownEdit::CanForwardActivationKey(QChar key) const {
    const TqvCustomDropDownEditProperties& properties = ActiveProperties();
    return !properties.ImmediateDropDown || !properties.PopupCapturesFocus() || key == u'\r' ||
           !GetPopupFocusedControl();  // nobody else is there to take it
}

void TqvCustomDropDownEdit::ActivateByKey(QChar key, TqvEditDataSlot& edit_data) {
    TqvCustomMaskEdit::ActivateByKey(key, edit_data);
    if (!CanForwardActivationKey(key))
        OpenByCharacter(key);
}

void TqvCustomDropDownEdit::ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) {
    const InScope activating(is_activating_by_mouse_, true);
    TqvCustomMaskEdit::ActivateByMouse(shift, at, edit_data);
}

bool TqvCustomDropDownEdit::Deactivate() {
    EndPopupCycle();
    return TqvCustomMaskEdit::Deactivate();
}

}  // namespace kwv
