// The selection of a text editor, and what is put in its place: by code, or from the clipboard.
#include "library/editors/text/text_edit.h"

#include "library/editors/text/lookup_data.h"
#include "platform/base/finally.h"
#include "platform/controls/entered_line.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/interrupted_typing.h"

namespace kwv {

namespace {

// At most so many characters, and no half of one.
QString CutTo(const QString& text, int length) {
    const bool splits_pair = length > 0 && length < text.size() && text[length].isLowSurrogate();
    return text.left(splits_pair ? length - 1 : length);
}

}  // namespace

// --- the selection

bool TqvCustomTextEdit::HasReadableSelection() const {
    const TqvEditEditingStyle style = EditingStyle();
    return HasCaret(style) || (style == TqvEditEditingStyle::FixedList && is_find_selection_shown_);
}

int TqvCustomTextEdit::SelStart() const { return HasReadableSelection() ? InnerEdit()->SelStart() : 0; }
int TqvCustomTextEdit::SelLength() const { return HasReadableSelection() ? InnerEdit()->SelLength() : 0; }
QString TqvCustomTextEdit::SelText() const { return HasReadableSelection() ? InnerEdit()->SelText() : QString(); }
int TqvCustomTextEdit::GetCaretCharIndex() const { return InnerEdit()->Caret(); }

void TqvCustomTextEdit::SetSelStart(int value) {
    if (IsEditingAllowed())
        InnerEdit()->SetSelStart(value);
}

void TqvCustomTextEdit::SetSelLength(int value) {
    if (IsEditingAllowed())
        InnerEdit()->SetSelLength(value);
}

void TqvCustomTextEdit::SetSelection(int start, int length) {
    SetSelStart(start);
    SetSelLength(length);
}

void TqvCustomTextEdit::SelectAll() {
    if (HasInnerEdit())
        InnerEdit()->SelectAll();
}

// The person goes on typing where the caret is, also when the check refuses what is only half typed. The text stays as
// it was typed, whatever value the check has made of it: the rest is meant for 3.4.2, and not for 03.04.2002. Where
// nobody can return to a refused text, that has been dropped.
void TqvCustomTextEdit::StoreOwnTyping() {
    const TCustomEdit& inner = *InnerEdit();
    const bool was_searching = is_find_selection_shown_, is_half_typed = IsHalfTyped();
    const QString typed = inner.GetText();
    const int caret = inner.Caret(), start = inner.SelStart(), length = inner.SelLength();
    bool is_stored = false;
    const auto go_on = [&] {
        if (IsReleased() || (!is_stored && !CanFocusInForm()))
            return;
        const bool keeps_text = !is_stored || (IsFocusedOrActive() && !typed.isEmpty());
        if (keeps_text && inner.GetText() != typed) {
            const auto no_events = LockChangeEvents(Pending::Drop);
            const auto modified = PushModifiedState();
            SetInnerEditDisplayValue(typed);
        }
        if (is_stored && typed.isEmpty())
            InnerEdit()->SelectAll();  // nobody has typed what shows now, such as a zero
        else if (inner.Caret() != caret || inner.SelStart() != start || inner.SelLength() != length)
            InnerEdit()->Select(caret == start ? start + length : start, caret);
        SetFindSelection(was_searching);
        is_stored_half_typed_ = is_half_typed && is_stored && IsFocusedOrActive();
    };
    const auto store = [&] {
        TqvCustomEdit::StoreOwnTyping();
        is_stored = true;
    };
    TryFinally(store, go_on);
}

// --- insertions

// A text without a caret is replaced as a whole. What a person inserts pushes the end of the text over the limit.
std::optional<TextInsertion> TqvCustomTextEdit::PrepareTextInsertion(const QString& text) {
    const TqvEditEditingStyle style = EditingStyle();
    if (IsUserAction() && style == TqvEditEditingStyle::NoEdit)
        return {};
    if (!HasCaret(style))
        InnerEdit()->SelectAll();

    const int start = InnerEdit()->SelStart();
    TextInsertion insertion{ComposeDisplayText().replace(start, InnerEdit()->SelLength(), text),
                            start + int(text.size())};
    const int limit = ActiveProperties().MaxLength();
    if (IsUserAction() && style == TqvEditEditingStyle::Edit && limit > 0) {
        insertion.Text = CutTo(insertion.Text, limit);
        insertion.Caret = std::min(insertion.Caret, int(insertion.Text.size()));
        if (insertion.Caret < start)
            return {};
    }

    Variant checked = insertion.Text;
    if (!ActiveProperties().CheckDisplayValue(checked, FocusForValueConversion()) || (IsUserAction() && !DoEditing()))
        return {};
    insertion.Text = PlainText(checked);
    return insertion;
}

void TqvCustomTextEdit::SetSelText(const QString& text) {
    const auto action = AsUserAction(ActsForPerson());
    if (const std::optional<TextInsertion> insertion = PrepareTextInsertion(text)) {
        InternalSetDisplayValue(insertion->Text);
        SetSelStart(insertion->Caret);
    }
}

void TqvCustomTextEdit::ClearSelection() {
    const int start = SelStart(), length = SelLength();
    if (length == 0)
        return;
    const auto action = AsUserAction(ActsForPerson());
    if (InternalSetDisplayText(ComposeDisplayText().remove(start, length)))
        SetSelStart(start);
}

void TqvCustomTextEdit::SetInternalText(const QString& text, Post post) {
    const InScope inserting(is_inserting_text_, true);
    SetSelText(text);
    if (post == Post::Yes && !IsInplace() && CanPostEditValue() && !Focused()) {
        const auto lock = LockChangeEvents();
        SetEditValueSilently(ComposeDisplayText());
        SetModified(true);  // or there would be nothing to post
        PostEditValue(Validate::No);
    }
    SetModified(true);
}

// --- the clipboard. For a person it is the inner edit that cuts and pastes, so that it can be undone.

void TqvCustomTextEdit::CopyToClipboard() { PassToInnerEdit(WM_COPY); }

void TqvCustomTextEdit::CutToClipboard() {
    if (SelLength() == 0)
        return;
    if (!Focused()) {
        PassToInnerEdit(WM_COPY);
        return SetSelText({});
    }
    const auto action = AsUserAction();
    if (PrepareTextInsertion({})) {
        PassToInnerEdit(WM_CUT);
        ResetFindSelection();
    }
}

QString TqvCustomTextEdit::TextToPaste() const {
    const QString text = ClipboardText();
    return ActiveProperties().IsMultiLine() ? text : LineToEnter(text);
}

void TqvCustomTextEdit::PasteFromClipboard() {
    const QString text = TextToPaste();
    if (text.isEmpty())
        return;
    if (!Focused())
        return SetSelText(text);
    const std::optional<TextInsertion> insertion = PrepareTextInsertion(text);
    if (!insertion)
        return;

    // Where only items are allowed, the text of one chooses it, in whatever case.
    const bool chooses = lookup_data_ && AllowsOnlyItems(EditingStyle());
    const int item = chooses ? lookup_data_->FindItemByText(insertion->Text) : -1;
    if (item < 0) {
        PassToInnerEdit(WM_PASTE);
        return ResetFindSelection();
    }
    const auto events = LockChangeEvents();
    const Variant before = LookupKey();
    {
        const auto clicks = LockClick();
        lookup_data_->SetItemKey(item);
    }
    if (LookupKey() != before) {
        DoModifiedByUser();
        PostIfImmediate();
    }
}

// Without a caret the whole text is copied. Whoever is searching a fixed list then goes on where he was.
bool TqvCustomTextEdit::DoInnerControlDefaultHandler(TMessage& message) {
    if (TCustomEdit& inner = *InnerEdit();
        message.Msg == WM_COPY && !HasCaret(EditingStyle()) && inner.SelLength() < int(inner.GetText().size())) {
        const int start = inner.SelStart(), length = inner.SelLength();
        inner.SelectAll();
        inner.Perform(WM_COPY);
        inner.Select(start, start + length);
        return true;
    }
    if (message.Msg == CM_GETVALUETEXT) {
        *message.Text = PlainText(EditValue());
        return true;
    }
    if (message.Msg == CM_SHOWHALFTYPED) {
        const auto no_events = LockChangeEvents(Pending::Drop);
        const auto modified = PushModifiedState();
        SetInnerEditDisplayValue(*message.Text);
        is_stored_half_typed_ = true;
        if (EditingStyle() == TqvEditEditingStyle::FixedList)
            SetFindSelection(true);  // nothing else selects a part there
        return true;
    }
    if (message.Msg == EM_REPLACESEL)
        return Focused() && !DoEditing();
    if (message.Msg != WM_CLEAR || IsPassingToInnerEdit())
        return TqvCustomEdit::DoInnerControlDefaultHandler(message);
    Perform(WM_CLEAR);
    return true;
}

}  // namespace kwv
