// What a person does in a masked editor: keys, characters, the clipboard, the mouse.
#include "library/editors/masks/mask_edit.h"

#include "library/editors/masks/characters.h"
#include "library/editors/text/key_letters.h"
#include "platform/controls/backspace.h"
#include "platform/drawing/text.h"
#include "platform/windows/dialogs.h"

namespace kwv {
namespace {

// Ctrl with a letter, such as Ctrl+A or Ctrl+Z. A mask that takes any character must not take these.
bool IsCommand(QChar key) { return (key < u' ' && key != KeyLetter::Backspace) || key == KeyLetter::Rubout; }

// DoEditing marks an editor before the mask is asked. When the mask refuses what is typed or pasted in this scope, or
// there is nothing to delete, an untouched editor is untouched again, and can be left without a value.
enum class KeyWork : std::uint8_t { Other, Types, Deletes };
auto UntouchedByUnusedKey(TqvCustomMaskEdit& edit, KeyWork work) {
    return AtScopeEnd(
        [&edit, work, was_modified = edit.EditModified(), text = edit.ComposeDisplayText(), caret = edit.SelStart()] {
            if (work == KeyWork::Other || was_modified || edit.IsReleased() || edit.ComposeDisplayText() != text)
                return;
            const bool has_typed_the_same = work == KeyWork::Types && edit.SelStart() != caret;
            if (!has_typed_the_same)
                edit.SetEditModifiedFlag(false);
        });
}

}  // namespace

// --- the inner edit, as the mode sees it

void TqvCustomMaskEdit::Field::Replace(int from, int to, const QString& text) {
    if (Selection() != FieldSelection{from, to})
        Select({from, to});
    edit_.InnerEdit()->SetSelText(text);
}

FieldSelection TqvCustomMaskEdit::Field::Selection() const {
    const TCustomEdit& inner = *edit_.InnerEdit();
    const int start = inner.SelStart(), end = start + inner.SelLength();
    return inner.Caret() == start ? FieldSelection{end, start} : FieldSelection{start, end};
}

void TqvCustomMaskEdit::Field::Select(FieldSelection selection) {
    const InScope selecting(is_selecting_, true);
    edit_.InnerEdit()->Select(selection.Anchor, selection.Caret);
}

void TqvCustomMaskEdit::Field::Beep() {
    if (edit_.ActiveProperties().BeepOnError)
        SystemDialogs().Beep();
}

void TqvCustomMaskEdit::ReplaceSelection(const QString& text) {
    const FieldSelection selection = field_.Selection();
    field_.Replace(selection.Start(), selection.End(), text);
}

// --- keys

void TqvCustomMaskEdit::DoEditKeyDown(int& key, ShiftState shift) {
    const auto mode = IsClearOrClickKey(key, shift) ? nullptr : Mode();
    const auto untouched = UntouchedByUnusedKey(*this, mode && key == VK_DELETE ? KeyWork::Deletes : KeyWork::Other);
    if (mode) {
        const bool is_vertical = key == VK_UP || key == VK_DOWN;
        if (!CanKeyDownModifyEdit(key, shift) || (is_vertical && !HasShownPopupWindow())) {
            DoAfterKeyDown(key, shift);
            key = 0;
        } else if (!OfferKey(*mode, key, shift)) {
            key = 0;
        }
    }
    if (key != 0)
        TqvCustomTextEdit::DoEditKeyDown(key, shift);
}

// Answers whether the key goes on.
bool TqvCustomMaskEdit::OfferKey(TqvMaskEditCustomMode& mode, int key, ShiftState shift) {
    switch (key) {
        case VK_LEFT:
        case VK_RIGHT: return OfferArrow(mode, key, shift);
        case VK_HOME: return mode.PressHome(field_, shift);
        case VK_END: return mode.PressEnd(field_, shift);
        case VK_DELETE:
            if (!shift.testFlag(Shift::Shift))
                return mode.PressDelete(field_);
            // With a selection the inner edit cuts it, which arrives in CutToClipboard.
            if (!field_.Selection().IsEmpty())
                return true;
            if (mode.PressBackspace(field_)) {
                const int caret = field_.Selection().Caret;
                field_.Replace(StartOfLastTyped(field_.Text(), caret), caret, {});
            }
            return false;
        default: return true;
    }
}

bool TqvCustomMaskEdit::OfferArrow(TqvMaskEditCustomMode& mode, int key, ShiftState shift) {
    // The inner edit, which makes the last step, goes by what the reader sees.
    const bool is_left = (key == VK_LEFT) != (ReadingOf(field_.Text()) == Reading::FromRight);
    if (shift.testFlag(Shift::Ctrl)) {  // a masked text is one word
        const int end = is_left ? 0 : int(field_.Text().size());
        field_.Select({shift.testFlag(Shift::Shift) ? field_.Selection().Anchor : end, end});
        return is_left ? mode.PressHome(field_, shift) : mode.PressEnd(field_, shift);
    }
    const bool leaves_the_text = is_left ? mode.IsCursorBegin(field_) : mode.IsCursorEnd(field_);
    const bool goes_on = is_left ? mode.PressLeft(field_, shift) : mode.PressRight(field_, shift);
    if (leaves_the_text && !goes_on)
        DoAfterKeyDown(key, shift);
    return goes_on;
}

// --- characters

void TqvCustomMaskEdit::DoEditKeyPress(QChar& key) {
    if (!Mode())
        return TqvCustomTextEdit::DoEditKeyPress(key);
    const auto untouched = UntouchedByUnusedKey(*this, key == KeyLetter::Backspace ? KeyWork::Deletes : KeyWork::Types);
    if (key == KeyLetter::Tab || key == KeyLetter::Escape || !CanKeyPressModifyEdit(key))
        key = {};
    else if (key == KeyLetter::Enter)
        return;
    else if (const auto mode = Mode(); !mode || IsCommand(key))  // OnEditing may have changed the mask
        TqvCustomTextEdit::DoEditKeyPress(key);
    else if (!OfferCharacter(*mode, key))
        key = {};
}

// Answers whether the inner edit is to type the key.
bool TqvCustomMaskEdit::OfferCharacter(TqvMaskEditCustomMode& mode, QChar& key) {
    const QChar first_half = std::exchange(typed_first_half_, key.isHighSurrogate() ? key : QChar());
    if (key == KeyLetter::Backspace)
        return mode.PressBackspace(field_);
    const bool ends_pair = key.isLowSurrogate() && !first_half.isNull();
    if (key.isSurrogate() && !ends_pair)
        return false;

    char32_t character = ends_pair ? QChar::surrogateToUcs4(first_half, key) : key.unicode();
    if (!mode.PressSymbol(field_, character))
        return false;
    if (QChar::requiresSurrogates(character)) {  // the inner edit has missed its first half
        ReplaceSelection(TextOf(character));
        return false;
    }
    key = QChar(character);
    return true;
}

// --- the clipboard

bool TqvCustomMaskEdit::DoInnerControlDefaultHandler(TMessage& message) {
    const bool cuts = message.Msg == WM_CUT;
    if (!Mode() || (!cuts && message.Msg != WM_PASTE))
        return TqvCustomTextEdit::DoInnerControlDefaultHandler(message);
    const auto untouched = UntouchedByUnusedKey(*this, cuts ? KeyWork::Deletes : KeyWork::Types);
    return TqvCustomTextEdit::DoInnerControlDefaultHandler(message);
}

void TqvCustomMaskEdit::CutToClipboard() {
    const auto mode = Mode();
    if (!mode)
        return TqvCustomTextEdit::CutToClipboard();
    if (field_.Selection().IsEmpty() || (Focused() && !DoEditing()))
        return;
    CopyToClipboard();
    if (mode->PressDelete(field_))
        ReplaceSelection({});
    if (!Focused())  // no validation will come to fetch the value
        InternalSetDisplayValue(ComposeDisplayText());
}

void TqvCustomMaskEdit::PasteFromClipboard() {
    if (!Mode())
        TqvCustomTextEdit::PasteFromClipboard();
    else if (const QString text = TextToPaste(); !text.isEmpty())
        SetSelText(text);
}

void TqvCustomMaskEdit::SetSelText(const QString& text) {
    const auto mode = Mode();
    if (!mode)
        return TqvCustomTextEdit::SetSelText(text);
    const QString read = mode->BeforePasteFromClipboard(field_, text);
    if (read.isEmpty() && !text.isEmpty())
        return field_.Beep();
    const int start = field_.Selection().Start();
    if (!Focused()) {
        TqvCustomTextEdit::SetSelText(read);
    } else if (const auto insertion = PrepareTextInsertion(read)) {  // in one change, which can be undone
        field_.Replace(0, int(field_.Text().size()), mode->FormatText(insertion->Text, MaskedTextKind::WithLiterals));
        SetSelStart(insertion->Caret);
    }
    mode->FinishPaste(field_, start, text);
}

// --- the mouse and the selection

void TqvCustomMaskEdit::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    if (button == MouseButton::Left)
        CorrectCursor();
    TqvCustomTextEdit::MouseDown(button, shift, x, y);
}

void TqvCustomMaskEdit::MouseMove(ShiftState shift, int x, int y) {
    if (shift.testFlag(Shift::Left))
        CorrectCursor();
    TqvCustomTextEdit::MouseMove(shift, x, y);
}

void TqvCustomMaskEdit::InnerEditSelectionSet() {
    TqvCustomTextEdit::InnerEditSelectionSet();
    if (!field_.IsSelecting())
        CorrectCursor();
}

void TqvCustomMaskEdit::CorrectCursor() {
    if (const auto mode = Mode(); mode && HasCaret(EditingStyle()))
        mode->CursorCorrection(field_);
}

}  // namespace kwv
