// What a text editor makes of keys, characters and the wheel before its inner edit gets them.
#include "library/editors/text/text_edit.h"

#include "library/editors/text/key_letters.h"
#include "library/editors/text/lookup_data.h"

namespace kwv {

namespace {

bool IsVerticalKey(int key) { return key == VK_UP || key == VK_DOWN || key == VK_PRIOR || key == VK_NEXT; }

LookupDirection DirectionOf(int key, ShiftState shift) {
    const bool to_the_end = shift.testFlag(Shift::Ctrl);
    switch (key) {
        case VK_UP: return LookupDirection::Prior;
        case VK_DOWN: return LookupDirection::Next;
        case VK_PRIOR: return to_the_end ? LookupDirection::First : LookupDirection::PageUp;
        case VK_NEXT: return to_the_end ? LookupDirection::Last : LookupDirection::PageDown;
        case VK_HOME: return LookupDirection::First;
        default: return LookupDirection::Last;
    }
}

}  // namespace

// --- keys

// In an open list the same keys only move the highlight.
bool TqvCustomTextEdit::IsValueChangingKey(int key, ShiftState shift) const {
    if (key == VK_DELETE || TqvCustomEdit::IsValueChangingKey(key, shift))
        return true;
    const bool opens_list = (key == VK_UP || key == VK_DOWN) && shift.testFlag(Shift::Alt);
    return IsVerticalKey(key) && !opens_list && !HasShownPopupWindow() && CanStepThroughItems();
}

void TqvCustomTextEdit::DoEditKeyDown(int& key, ShiftState shift) {
    const auto hand_on = [&] {
        DoAfterKeyDown(key, shift);
        key = 0;
    };
    const bool is_caret_key = key == VK_LEFT || key == VK_RIGHT || key == VK_DELETE;
    if (is_caret_key && EditingStyle() == TqvEditEditingStyle::FixedList && !IsClearOrClickKey(key, shift)) {
        SetFindSelection(false);
        return hand_on();
    }

    const bool accepts_found_item = key == VK_RETURN && is_find_selection_shown_;
    TqvCustomEdit::DoEditKeyDown(key, shift);
    if (IsReleased())
        return;
    if (accepts_found_item) {
        lookup_data_->ApplyListSelection();
        SelectAll();
    }

    if (key == VK_DELETE && !shift.testFlag(Shift::Shift))
        PassThousandSeparator(Deletion::Behind);
    const bool is_end_key = key == VK_HOME || key == VK_END;
    const bool is_item_key = IsVerticalKey(key) || (is_end_key && EditingStyle() == TqvEditEditingStyle::FixedList);
    if (is_item_key && CanStepThroughItems())
        NavigateLookupItems(DirectionOf(std::exchange(key, 0), shift));
    else if (IsVerticalKey(key) && !InnerEditWantsVerticalKeys())
        hand_on();
    else if (key == VK_DELETE && EditingStyle() == TqvEditEditingStyle::EditList)
        hand_on();  // what would be left is no item
    else if (key == VK_LEFT || key == VK_RIGHT || key == VK_DELETE || (is_end_key && !is_item_key))
        SetFindSelection(false);
}

// --- characters

bool TqvCustomTextEdit::IsValueChangingChar(QChar key) const {
    return key >= u' ' || key == KeyLetter::Backspace || key == KeyLetter::Paste || key == KeyLetter::Cut;
}

bool TqvCustomTextEdit::IsValidChar(QChar key) const {
    return TqvCustomEdit::IsValidChar(key) || ActiveProperties().ExtraValidChars.contains(key);
}

void TqvCustomTextEdit::KeyPress(QChar& key) {
    if (key == KeyLetter::Escape && IsEscapeHandled() && !HasShownPopupWindow())
        swallows_close_key_ = false;  // this is the character that it waits for, and it goes no further
    TqvCustomEdit::KeyPress(key);
}

void TqvCustomTextEdit::DoEditKeyPress(QChar& key) {
    const Variant item_before = LookupKey();
    TqvCustomEdit::DoEditKeyPress(key);
    if (!key.isNull() && !IsReleased()) {
        const auto action = AsUserAction();
        const auto lock = LockClick();
        if (key == KeyLetter::Backspace ? LookUpBackspace() : key >= u' ' && LookUpCharacter(key))
            key = {};
        if (key == KeyLetter::Backspace)
            PassThousandSeparator(Deletion::Before);
    }
    if (LookupKey() != item_before)
        DoItemTyped();
}

// --- mouse

void TqvCustomTextEdit::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    if (button == MouseButton::Left && InnerEditDisplaysValue() && InnerEdit()->BoundsRect().Contains({x, y}))
        SetFindSelection(false);
    TqvCustomEdit::MouseDown(button, shift, x, y);
}

// Without the focus the editor only lies in the way of whoever scrolls a page.
bool TqvCustomTextEdit::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    if (TqvCustomEdit::DoMouseWheel(shift, delta, screen))
        return true;
    if (!Focused() || HasShownPopupWindow() || !CanStepThroughItems() || !IsMouseWheelAllowed(shift) || !DoEditing())
        return false;
    NavigateLookupItems(delta > 0 ? LookupDirection::Prior : LookupDirection::Next);
    return true;
}

}  // namespace kwv
