// A text editor and its lookup items: choosing one, stepping through them, and completing what is typed.
#include "library/editors/text/text_edit.h"

#include "library/editors/text/lookup_data.h"
#include "library/editors/text/text_view.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/controls/backspace.h"
#include "platform/values/formats.h"

namespace kwv {

// --- the chosen item

Variant TqvCustomTextEdit::LookupKey() const { return lookup_data_ ? lookup_data_->GetItemKey() : Variant(-1); }

int TqvCustomTextEdit::ItemIndex() const { return LookupKeyToItemIndex(LookupKey()); }

TPersistent* TqvCustomTextEdit::ItemObject() const {
    const TStringList& items = ActiveProperties().LookupItems();
    const int index = ItemIndex();
    return index >= 0 && index < items.Count() ? items.GetObject(index) : nullptr;
}

Variant TqvCustomTextEdit::LookupKeyToEditValue(const Variant& key) {
    Variant text = lookup_data_->ComposeDisplayText(key);
    ActiveProperties().CheckDisplayValue(text, EditFocus::Unfocused);  // gives it the case that it shows in
    return ConvertDisplayValueToEditValue(text, EditFocus::Unfocused);
}

// The handlers hear of it last: they may give the items other places.
void TqvCustomTextEdit::SetItemIndex(int index) {
    if (!lookup_data_)
        return;
    const int index_before = ItemIndex();
    const Variant value_before = EditValue();
    bool is_another = false;
    {
        const auto clicks = LockClick();
        const auto events = LockChangeEvents();
        const InScope by_code(is_choosing_by_code_, true);
        lookup_data_->SetItemKey(ItemIndexToLookupKey(index));
        const Variant value = LookupKeyToEditValue(LookupKey());
        if (!IsVariantEqualSameType(value, EditValue())) {
            const auto change = LookupTextChange();
            SetEditValue(value);
        }
        is_another = ItemIndex() != index_before || !IsVariantEqualSameType(EditValue(), value_before);
    }
    if (!is_another)
        return;
    SetModifiedAfterEnter(false);
    Click();
}

void TqvCustomTextEdit::LookupItemSelected() {
    const Variant value = LookupKeyToEditValue(LookupKey());
    const bool is_different = !IsVariantEqualSameType(value, EditValue());
    if (is_different || is_choosing_by_code_ || DoEditing()) {  // the same value, too, replaces a typed text
        const auto modified = PushModifiedState();
        const auto change = LookupTextChange();
        ChangeEditValue(value);
    }
    if (is_different)
        SetModified(true);
    SelectAll();
    UpdateStateFromCursor();
}

// --- stepping

bool TqvCustomTextEdit::CanStepThroughItems() const {
    return lookup_data_ && ActiveProperties().HasLookupData() && !lookup_data_->IsEmpty() && CanNavigateLookupItems();
}

void TqvCustomTextEdit::NavigateLookupItems(LookupDirection direction, LookupWrap wrap) {
    if (!lookup_data_)
        return;
    const auto events = LockChangeEvents();
    const InScope navigating(is_navigating_, true);
    const Variant before = LookupKey();
    {
        const auto clicks = LockClick();
        lookup_data_->Go(direction, wrap);
    }
    if (LookupKey() == before)
        return;
    DoModifiedByUser();
    PostIfImmediate();
}

// --- the find selection

void TqvCustomTextEdit::SetFindSelection(bool value) {
    if (!HandleAllocated() || is_find_selection_shown_ == value)
        return;
    is_find_selection_shown_ = value;
    RefreshDisplayText();
}

void TqvCustomTextEdit::ResetFindSelection() { SetFindSelection(false); }

// Where the editor paints the text itself. On a highlighted bar it is what has been typed that stands out.
void TqvCustomTextEdit::ShowFindSelection() {
    TqvCustomTextEditViewInfo& info = ViewInfo();
    if (EditingStyle() != TqvEditEditingStyle::FixedList || !is_find_selection_shown_ ||
        !ActiveProperties().FixedListTyping())
        info.Selection = {};
    else if (info.DrawSelectionBar)
        info.Selection = {0, int(info.Text.size()) - SelLength(), clHighlightText, clHighlight};
    else
        info.Selection = {SelStart(), SelLength(), clHighlight, clHighlightText};
}

void TqvCustomTextEdit::DoExit() {
    TqvCustomEdit::DoExit();
    is_stored_half_typed_ = false;
    SetFindSelection(false);
}

// --- typing. A LookUp function answers true when the inner edit is not to get the character.

// Without items there is nothing to complete. Where only items are allowed, the search still refuses each character.
bool TqvCustomTextEdit::SearchesWhileTyping() const {
    const TqvCustomTextEditProperties& properties = ActiveProperties();
    return lookup_data_ && properties.HasLookupData() && properties.UsesIncrementalLookup() &&
           (!lookup_data_->IsEmpty() || AllowsOnlyItems(EditingStyle()));
}

bool TqvCustomTextEdit::CanTypeForLookup() const {
    return AllowsOnlyItems(EditingStyle()) || is_find_selection_shown_ || SelLength() > 0 ||
           SelStart() == ComposeDisplayText().size();
}

bool TqvCustomTextEdit::LookUpBackspace() {
    const TqvEditEditingStyle style = EditingStyle();
    const bool is_fixed = style == TqvEditEditingStyle::FixedList;
    if (is_fixed && !ActiveProperties().FixedListTyping()) {
        SetFindSelection(false);
        return true;
    }
    if (!SearchesWhileTyping())
        return false;
    const QString text = ComposeDisplayText();
    if (style == TqvEditEditingStyle::EditList && !text.isEmpty() && !is_find_selection_shown_) {
        SetSelLength(int(text.size()) - SelStart());
        SetFindSelection(true);
    }
    if (!is_find_selection_shown_)
        return is_fixed;
    const QString typed = text.chopped(SelLength());
    return IncrementalLocate(typed.first(StartOfLastTyped(typed, int(typed.size())))) || is_fixed;
}

// The first half of a surrogate pair goes on to the inner edit, which also waits for the second.
bool TqvCustomTextEdit::LookUpCharacter(QChar key) {
    const QChar first_half = std::exchange(first_half_, key.isHighSurrogate() ? key : QChar());
    if (key.isHighSurrogate() || !SearchesWhileTyping() || !CanTypeForLookup())
        return false;
    const bool was_shown = is_find_selection_shown_;
    if (LookUpTypedText(key.isLowSurrogate() ? QString(first_half) + key : QString(key)))
        return true;
    switch (EditingStyle()) {
        case TqvEditEditingStyle::EditList: SetFindSelection(!ComposeDisplayText().isEmpty()); return true;
        case TqvEditEditingStyle::FixedList:
            SetFindSelection(was_shown && ActiveProperties().FixedListTyping());
            return true;
        default: return false;
    }
}

bool TqvCustomTextEdit::LookUpTypedText(const QString& typed) {
    QString text = ComposeDisplayText();
    const bool has_selection = SelLength() > 0;
    if (HasCaret(EditingStyle()))
        return IncrementalLocate(has_selection ? text.first(SelStart()) + typed : text.insert(SelStart(), typed));

    // In a fixed list the character continues what has been found, or else begins a new search.
    if (is_find_selection_shown_) {
        if (IncrementalLocate(text.first(SelStart()) + typed))
            return true;
        if (has_selection && ActiveProperties().FixedListTyping())
            return false;
    }
    return IncrementalLocate(typed);
}

bool TqvCustomTextEdit::IncrementalLocate(QString beginning) {
    const auto events = LockChangeEvents();
    const auto change = LookupTextChange();
    QString tail;
    const bool is_found = lookup_data_->LocateText(beginning, tail, LookupStart::FirstItem);
    is_find_selection_shown_ = is_found;
    if (is_found) {
        DataBinding().StoreDisplayValue(beginning + tail);
        SetSelection(int(beginning.size()), int(tail.size()));
    } else if (beginning.isEmpty() && EditingStyle() != TqvEditEditingStyle::FixedList) {
        InternalSetDisplayValue(QString());
    }
    RefreshDisplayText();
    return is_found;
}

// --- validation

// Called when the settings have changed. A value or a choice that is no item now isn't dropped: the program may be
// filling the list anew.
void TqvCustomTextEdit::ValidateLookupText() {
    if (!EditModified())
        DataBinding().RefreshDisplayValue();
}

// A completed text is what was typed, and the rest of the item. The value is the item as it is spelt. Where only items
// are allowed, one that has gone meanwhile isn't taken.
void TqvCustomTextEdit::ValidateDisplayValue(TqvEditValidation& validation) {
    if (Variant text = validation.DisplayValue;
        AllowsOnlyItems(EditingStyle()) && !ActiveProperties().CheckDisplayValue(text, FocusForValueConversion()))
        validation.DisplayValue = ActiveProperties().GetEmptyEditValue();
    if (is_find_selection_shown_ && lookup_data_ && EditingStyle() == TqvEditEditingStyle::Edit &&
        ActiveProperties().CanValidate()) {
        const QString item = lookup_data_->ComposeDisplayText(LookupKey());
        if (SameText(item, PlainText(validation.DisplayValue)))
            validation.DisplayValue = item;
    }
    TqvCustomEdit::ValidateDisplayValue(validation);
}

void TqvCustomTextEdit::StoreDisplayValue(const Variant& display_value) {
    const QString text = PlainText(display_value);
    if (lookup_data_ && EditingStyle() == TqvEditEditingStyle::Edit && ActiveProperties().HasLookupData() &&
        !lookup_data_->ContainsText(text))
        DoNewLookupDisplayText(text);
    TqvCustomEdit::StoreDisplayValue(display_value);
}

void TqvCustomTextEdit::DoNewLookupDisplayText(const QString& text) {
    Fire(&TqvCustomTextEditProperties::OnNewLookupDisplayText, text);
}

}  // namespace kwv
