// The cycle of a drop-down editor's popup, in the order of its steps (drop_down_edit.h).
#include "library/editors/dropdown/drop_down_edit.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/text/lookup_data.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/base/finally.h"
#include "platform/windows/desk.h"
#include "platform/windows/under_pointer.h"

namespace kwv {

namespace {

using Settings = TqvCustomDropDownEditProperties;
using Reason = TqvEditCloseUpReason;

}  // namespace

bool TqvCustomDropDownEdit::HasShownPopupWindow() const { return popup_window_ && popup_window_->IsOpen(); }

// A popup that is closing keeps the focus until it is hidden.
bool TqvCustomDropDownEdit::Focused() const {
    return TqvCustomMaskEdit::Focused() || HasShownPopupWindow() ||
           (is_popup_closing_ && ControlHasWindow(popup_window_, Desk::Get().Focus()));
}

bool TqvCustomDropDownEdit::IsPopupPending() const {
    return popup_window_ && Desk::Get().IsPending(*popup_window_, QVM_OPENPOPUP);
}

void TqvCustomDropDownEdit::SetDroppedDown(bool value) {
    if (!value)
        EndPopupCycle();
    else if (!HasShownPopupWindow() && !IsPopupPending() && !is_popup_initialized_)
        DropDown();
}

// --- opening

void TqvCustomDropDownEdit::DropDown() {
    const auto can_show = [this] {
        return IsWindowVisible() && Enabled() && !IsReleased() && !Is(ComponentState::Designing);
    };
    if (!can_show())
        return;
    DoInitPopup();
    const auto ask_for_window = [&] {
        if (!is_popup_initialized_ || !can_show() || !CanDropDown())
            return;
        SetupPopupWindow();
        if (is_popup_initialized_)
            PopupWindow().PostPopup(GetPopupFocusedControl());
    };
    TryFinally(ask_for_window, [this] {
        if (!IsPopupPending())
            DoFinalizePopup();
    });
}

void TqvCustomDropDownEdit::DoInitPopup() {
    if (std::exchange(is_popup_initialized_, true))
        return;
    close_reason_ = Reason::None;
    try {
        Fire(&Settings::OnInitPopup);
    } catch (...) {
        is_popup_initialized_ = false;
        throw;
    }
    if (LookupData())
        LookupData()->DroppedDown();
}

void TqvCustomDropDownEdit::PopupWindowShowed() {
    UpdateStateFromCursor();
    DoPopup();
    RefreshDisplayText();
    const Settings& settings = ActiveProperties();
    if (LookupData() && IsFindSelectionShown() && settings.ImmediateDropDown && settings.PopupCapturesFocus())
        LookupData()->DroppedDownOnTyping(ComposeDisplayText().left(SelStart()));
}

void TqvCustomDropDownEdit::DoPopup() {
    close_reason_ = Reason::None;
    Fire(&Settings::OnPopup);
}

// --- closing

void TqvCustomDropDownEdit::PopupWindowCloseQuery(bool& can_close) { Fire(&Settings::OnCloseQuery, can_close); }

// A handler that closes the popup once more doesn't change the reason.
void TqvCustomDropDownEdit::CloseUp(Reason reason) {
    if (!HasShownPopupWindow())
        return;
    if (close_reason_ == Reason::None)
        close_reason_ = reason;
    const auto take_value = [&] {
        if (reason != Reason::None && reason != Reason::Cancel)
            TakePopupValue();
    };
    TryFinally(take_value, [this] { PopupWindow().CloseUp(); });
}

void TqvCustomDropDownEdit::TakePopupValue() {
    const auto events = LockChangeEvents();
    if (PopupLookupData())
        ChangeItem(&TqvCustomTextEditLookupData::ApplyListSelection);
    if (!ActiveProperties().HandlesCloseUpValue() && !IsReleased())
        PostIfImmediate();
}

void TqvCustomDropDownEdit::ChangeItem(void (TqvCustomTextEditLookupData::*change)()) {
    const Variant before = LookupKey();
    {
        const auto clicks = LockClick();
        (LookupData()->*change)();
    }
    if (EditModified() && LookupKey() != before)
        DoModifiedByUser();
}

// Hiding the window brings the focus back. An editor that can't take it is left instead, and must have its value then.
void TqvCustomDropDownEdit::FinishClosing() {
    if (std::exchange(is_popup_closing_, false))
        PopupWindowClosed();
}

void TqvCustomDropDownEdit::PopupWindowClosed() {
    hot_while_dropped_down_ = Desk::Get().Shift().testFlag(Shift::Left) && IsUnderPointer(*this);
    const auto finish = [this] {
        DoFinalizePopup();
        UpdateStateFromCursor();
        DoCloseUp();
        const auto events = LockChangeEvents();
        if (ActiveProperties().HandlesCloseUpValue() && !IsReleased())
            PostIfImmediate();
    };
    TryFinally(finish, [this] {
        FocusChanged();  // the popup may have had the focus, and lost it to another window
        UpdateStateFromCursor();
    });
}

void TqvCustomDropDownEdit::DoFinalizePopup() {
    if (!std::exchange(is_popup_initialized_, false))
        return;
    if (LookupData())
        LookupData()->CloseUp();
    Fire(&Settings::OnPopupFinished);
}

void TqvCustomDropDownEdit::DoCloseUp() {
    DoOnClosePopup(close_reason_);
    const auto by_person = AsUserAction(IsInplace() || IsUserAction());
    Fire(&Settings::OnCloseUp);
}

// --- ending it early

void TqvCustomDropDownEdit::CancelPendingPopup() {
    if (popup_window_ && Desk::Get().RemovePending(*popup_window_, QVM_OPENPOPUP))
        PopupWindowClosed();
}

void TqvCustomDropDownEdit::EndPopupCycle() {
    if (HasShownPopupWindow())
        CloseUp(Reason::None);
    else if (IsPopupPending())
        CancelPendingPopup();
    else if (is_popup_closing_)
        FinishClosing();
    else if (is_popup_initialized_)
        DoFinalizePopup();
}

}  // namespace kwv
