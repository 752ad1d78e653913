// Text and value of a text editor: each follows the other.
#include "library/editors/text/text_edit.h"

#include "library/editors/text/caret_after_change.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/text_view.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/values/formats.h"

namespace kwv {

// --- the text, for code

QString TqvCustomTextEdit::ComposeDisplayText() const { return HasInnerEdit() ? InnerEdit()->GetText() : QString(); }

void TqvCustomTextEdit::SetText(const QString& value) {
    if (value != GetText())
        SetTextOnce(value);
}

// A text that a handler sets in answer to this one isn't taken, or the two would never end.
bool TqvCustomTextEdit::SetTextOnce(const QString& text) {
    if (is_setting_text_)
        return false;
    const InScope setting(is_setting_text_, true);
    const bool is_taken = SetTextFromMessage(text);
    if (is_taken && IsUserAction())  // a handler sets it for the person, and may ask for the value at once
        SyncEditValueFromText();
    return is_taken;
}

void TqvCustomTextEdit::SetEditText(const QString& text) {
    if (!DoEditing())
        return;
    SetText(text);
    SetModified(true);
}

void TqvCustomTextEdit::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case WM_SETTEXT: message.Result = SetTextOnce(*message.Text); return;
        case WM_GETTEXTLENGTH: message.Result = GetText().size(); return;
        case WM_GETTEXT:
            *message.Text = GetText().left(std::max<std::int64_t>(message.WParam - 1, 0));
            message.Result = message.Text->size();
            return;
        case WM_CLEAR:
            if (!IsValueReadOnly()) {
                const auto action = AsUserAction();
                ClearSelection();
            }
            return;
        default: TqvCustomEdit::Dispatch(message);
    }
    // An editor isn't entered anew when its window is active again. A value that came meanwhile is still in the form
    // for showing, such as a picture's without its literals, and that can't be typed into.
    if (message.Msg == CM_FOCUSCHANGED && message.Control == InnerEdit() && !IsHalfTyped() && NeedsDisplayRefresh()) {
        const QString before = ComposeDisplayText();
        DataBinding().RefreshDisplayValue();
        if (ComposeDisplayText() != before && ActiveProperties().AutoSelect())
            SelectAll();
    }
}

// --- from the value to the text

// A person who has come by Tab is about to replace all of the text, whichever value has come meanwhile. One who is
// typing goes on, also when the program has changed something in it.
void TqvCustomTextEdit::SynchronizeDisplayValue() {
    const Variant display_value = DisplayValueOfEditValue();
    const QString before = ComposeDisplayText();
    const bool is_typed_into = Focused() && !before.isEmpty();
    const bool is_all_selected = is_typed_into && SelLength() == before.size();
    const int caret = SelStart();
    {
        const auto modified = PushModifiedState();
        const InScope synchronizing(is_synchronizing_, true);
        DataBinding().StoreDisplayValue(display_value);
    }
    is_stored_half_typed_ = false;
    ResetFindSelection();
    if (const QString text = ComposeDisplayText(); text != before) {
        if (is_all_selected)
            SelectAll();
        else if (const auto place = CaretAfterChange(before, text, caret); place && is_typed_into && SelLength() == 0)
            SetSelStart(*place);
    }
    RefreshDisplayText();
}

// A value that the editor wouldn't accept is shown as it is, but it isn't offered for editing.
Variant TqvCustomTextEdit::DisplayValueOfEditValue() const {
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    const EditFocus focus = FocusForValueConversion();
    Variant value = EditValue();
    if (!properties.CanValidate() || properties.IsEditValueValid(value, focus))
        return ConvertToDisplayValue(value, focus);
    return Focused() ? properties.GetEmptyEditValue() : PlainText(EditValue());
}

void TqvCustomTextEdit::SetInnerEditDisplayValue(const Variant& display_value) {
    if (!HasInnerEdit())
        return;
    TCustomEdit& inner = *InnerEdit();
    const QString text = PlainText(display_value);
    if (text == inner.GetText()) {
        if (Is(ComponentState::Designing))
            InnerEditChanged();
        return;
    }
    // When a completed text gets another case, by validation or by a handler of OnChange, the find selection stays.
    const bool keeps_selection = is_find_selection_shown_ && SameText(text, inner.GetText());
    const int start = inner.SelStart(), length = inner.SelLength();
    inner.SetText(text);
    if (keeps_selection)
        inner.Select(start, start + length);
}

void TqvCustomTextEdit::RefreshDisplayText() {
    if (!HasInnerEdit() || IsReleased())
        return;
    const std::unique_ptr<TqvCustomEditViewData> view_data = CreateViewData();
    static_cast<TqvCustomTextEditViewData&>(*view_data).SetViewInfoText(ComposeDisplayText(), ViewInfo());
    if (!HandleAllocated())
        return;
    CalculateViewInfoAtCursor();
    ShowFindSelection();
    Invalidate();
}

void TqvCustomTextEdit::ApplyValueBoundsIfNeeded() {
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    if (DataBinding().IsValueUnmodified() && properties.IsOrderedValue() && properties.IsValueBoundsDefined())
        ApplyValueBounds();
}

// --- from the text to the value

// The text of the present value stands for all of it, also for digits that don't show.
void TqvCustomTextEdit::SyncEditValueFromText() {
    const QString text = ComposeDisplayText();
    const bool is_present = EditValue().HasValue() && text == PlainText(DisplayValueOfEditValue());
    AdoptEditValue(is_present ? EditValue() : ConvertDisplayValueToEditValue(text, FocusForValueConversion()));
}

void TqvCustomTextEdit::InternalSetDisplayValue(const Variant& display_value) {
    DataBinding().StoreDisplayValue(display_value);
    if (IsUserAction())
        return;
    ResetFindSelection();
    SyncEditValueFromText();
    SetModifiedAfterEnter(false);
}

// A stored form may have a chosen item whose list the program is yet to fill.
bool TqvCustomTextEdit::InternalSetDisplayText(const QString& text) {
    Variant display_value = text;
    const bool may_lack_item = Is(ComponentState::Loading) && AllowsOnlyItems(EditingStyle());
    if (!ActiveProperties().CheckDisplayValue(display_value, FocusForValueConversion()) && !may_lack_item)
        return false;
    if (IsUserAction() && !DoEditing())
        return false;
    InternalSetDisplayValue(display_value);
    return true;
}

// --- while the text changes. OnChange fires when it is final.

void TqvCustomTextEdit::InnerEditChanged() {
    const auto lock = LockChangeEvents();
    if (is_synchronizing_) {
        const auto modified = PushModifiedState();
        TqvCustomEdit::InnerEditChanged();
    } else {
        TqvCustomEdit::InnerEditChanged();
    }
    if (lookup_data_ && !is_lookup_changing_text_)
        lookup_data_->TextChanged();
    if (!InnerEditDisplaysValue())
        RefreshDisplayText();
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    if (Focused() && properties.IsOrderedValue() && properties.UsesThousandSeparator(Synchronizing(is_synchronizing_)))
        RegroupThousands();
}

// A separator that is deleted comes back at once. So the caret passes it first, and the digit beyond it is deleted.
void TqvCustomTextEdit::PassThousandSeparator(Deletion direction) {
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    if (!properties.IsOrderedValue() || !properties.UsesThousandSeparator(Synchronizing::No) || SelLength() > 0)
        return;
    const int caret = SelStart(), next = direction == Deletion::Behind ? caret : caret - 1;
    const QString text = ComposeDisplayText();
    if (next >= 0 && next < text.size() && text[next] == FormatSettings().ThousandSeparator)
        SetSelStart(direction == Deletion::Behind ? caret + 1 : next);
}

void TqvCustomTextEdit::RegroupThousands() {
    const QString typed = ComposeDisplayText(), grouped = InsertThousandSeparators(typed);
    if (grouped == typed || !IsNumericText(grouped))
        return;
    const int caret = CaretAmongSeparators(typed, SelStart(), grouped);
    SetInnerEditDisplayValue(grouped);
    SetSelStart(caret);
}

}  // namespace kwv
