#include "library/editors/text/inner_text_edit.h"

#include "library/editors/control/edit_observer.h"
#include "library/editors/text/key_letters.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/editors/text/text_edit.h"
#include "platform/controls/memo.h"
#include "platform/controls/typing_scope.h"
#include "platform/objects/class_info.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/menu.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

template <class Base>
TqvCustomTextEdit* TqvInnerTextControl<Base>::Edit() const {
    return static_cast<TqvCustomTextEdit*>(this->Container());
}

template <class Base>
bool TqvInnerTextControl<Base>::CanFocus() const {
    return Edit() ? Edit()->CanFocus() : Base::CanFocus();
}

template <class Base>
bool TqvInnerTextControl<Base>::ExecuteAction(TAction& action) {
    return Base::ExecuteAction(action) || (Edit() && Edit()->DataBinding().ExecuteAction(action));
}

template <class Base>
bool TqvInnerTextControl<Base>::UpdateAction(TAction& action) {
    return Base::UpdateAction(action) || (Edit() && Edit()->DataBinding().UpdateAction(action));
}

// --- messages

template <class Base>
void TqvInnerTextControl<Base>::Dispatch(TMessage& message) {
    DispatchToEdit(message);
    if (GetEditObserver() && !this->IsReleased())
        TellObserver(message.Msg);
}

template <class Base>
void TqvInnerTextControl<Base>::DispatchToEdit(TMessage& message) {
    TqvCustomTextEdit* const edit = Edit();
    if (edit && message.Msg == WM_KEYDOWN)
        return DispatchKey(*edit, message);
    if (edit && message.Msg == WM_CHAR)
        return DispatchCharacter(*edit, message);
    TqvInnerControl<Base>::Dispatch(message);
    if (Edit() && message.Msg == WM_UNDO)
        edit->AfterUndo();
}

// The observer may end itself, or this control, in each call.
template <class Base>
void TqvInnerTextControl<Base>::TellObserver(int message) {
    const Seen before = std::exchange(seen_, {this->SelStart(), this->SelLength(), this->FirstVisibleCharacter()});
    const Seen now = seen_;
    if (message == WM_SETFOCUS)
        TellEditObserver(&TqvEditObserver::FocusGained, *this);
    if (message == WM_KILLFOCUS)
        TellEditObserver(&TqvEditObserver::FocusLost, *this);
    if (message == WM_UNDO)
        TellEditObserver(&TqvEditObserver::Undone, *this);
    if (now.FirstVisible != before.FirstVisible)
        TellEditObserver(&TqvEditObserver::Scrolled, *this);
    if (now.SelStart != before.SelStart || now.SelLength != before.SelLength)
        TellEditObserver(&TqvEditObserver::SelectionChanged, *this);
}

// A key that the editor leaves and that changes nothing here may be of use to a grid.
template <class Base>
void TqvInnerTextControl<Base>::DispatchKey(TqvCustomTextEdit& edit, TMessage& message) {
    int key = int(message.WParam);
    if (edit.HasShownPopupWindow() && edit.ActiveProperties().IsPopupKey(key, message.Shift)) {
        if (TqvCustomEditListBox* const list = edit.LookupData() ? edit.LookupData()->GetListControl() : nullptr)
            list->Perform(message);
        return;
    }
    if (DispatchAndWatch(message) == Outcome::Unused && HandsBackUnusedKey(key)) {
        edit.DoAfterKeyDown(key, message.Shift);
        message.Result |= key == 0;
    }
}

template <class Base>
void TqvInnerTextControl<Base>::DispatchCharacter(TqvCustomTextEdit& edit, TMessage& message) {
    const auto typed = AsTyped(message.WParam >= u' ' || message.WParam == KeyLetter::Backspace);  // and not Ctrl+V
    const auto events = edit.LockChangeEvents();  // when the letter is in its place, and others may come
    const KeysWait wait;
    if (DispatchAndWatch(message) != Outcome::Changed)
        return;
    edit.SetFindSelection(false);
    if (message.LParam > 0)  // the last letter will report the word, but the next one has to know that it is begun
        edit.SetModified(true);
}

// The text isn't compared, since a copy of it would have to be made for each key.
template <class Base>
auto TqvInnerTextControl<Base>::DispatchAndWatch(TMessage& message) -> Outcome {
    const auto state = [this] { return std::tuple(text_changes_, this->SelStart(), this->SelLength()); };
    const auto before = state();
    is_key_handled_ = true;  // a form that sees keys first may keep it
    TqvInnerControl<Base>::Dispatch(message);
    return is_key_handled_ ? Outcome::Handled : state() == before ? Outcome::Unused : Outcome::Changed;
}

template <class Base>
void TqvInnerTextControl<Base>::DefaultHandler(TMessage& message) {
    if (TqvCustomTextEdit* const edit = Edit(); edit && message.Msg == WM_CHAR)
        edit->TakeTyping([&] { TqvInnerControl<Base>::DefaultHandler(message); });
    else
        TqvInnerControl<Base>::DefaultHandler(message);
}

template <class Base>
void TqvInnerTextControl<Base>::DoChange() {
    ++text_changes_;
    Base::DoChange();
    if (!this->IsReleased())
        TellEditObserver(&TqvEditObserver::TextChanged, *this);
}

template <class Base>
void TqvInnerTextControl<Base>::Paint(TCanvas& canvas) {
    Base::Paint(canvas);
    TellEditObserver(&TqvEditObserver::Painted, *this, canvas);
}

// --- keys

template <class Base>
void TqvInnerTextControl<Base>::KeyDown(int& key, ShiftState shift) {
    TqvInnerControl<Base>::KeyDown(key, shift);
    is_key_handled_ = key == 0;
}

template <class Base>
void TqvInnerTextControl<Base>::KeyPress(QChar& key) {
    TqvInnerControl<Base>::KeyPress(key);
    is_key_handled_ = key.isNull();
}

template <class Base>
int TqvInnerTextControl<Base>::WantedKeys(ShiftState shift) const {
    const bool wants_tab = Edit() && Edit()->WantsTabKey() && !shift.testFlag(Shift::Ctrl);
    return Base::WantedKeys(shift) | (wants_tab ? DLGC_WANTTAB : 0);
}

// A composition can always be given up.
template <class Base>
void TqvInnerTextControl<Base>::Compose(const QString& text, int caret) {
    TqvCustomTextEdit* const edit = Edit();
    if (!edit)
        Base::Compose(text, caret);
    else if (text.isEmpty() || edit->DoEditing())
        edit->TakeTyping([&] { Base::Compose(text, caret); });
}

// What the editor offers comes before the menu that every edit has.
template <class Base>
void TqvInnerTextControl<Base>::DoContextPopup(TPoint at, bool& handled) {
    const bool by_key = at == TPoint{-1, -1};
    const TPoint screen = this->ClientToScreen(by_key ? TPoint{} : at);
    if (TqvCustomTextEdit* const edit = Edit()) {
        edit->DoContextPopup(by_key ? at : edit->ScreenToClient(screen), handled);
        handled = handled || this->IsReleased() || ShowPopupMenu(*edit, edit->PopupMenu(), screen);
    }
    if (!handled)
        Base::DoContextPopup(at, handled);
}

template class TqvInnerTextControl<TCustomEdit>;
template class TqvInnerTextControl<TMemo>;

// --- for one line

const ClassInfo& TqvCustomInnerTextEdit::Info() {
    static const ClassInfo info = Describe<TqvCustomInnerTextEdit>("TqvCustomInnerTextEdit", TCustomEdit::Info());
    return info;
}

int TqvCustomInnerTextEdit::WantedKeys(ShiftState shift) const {
    const bool wants_all = Edit() && (Edit()->IsInplace() || Edit()->HasShownPopupWindow());
    return TqvInnerTextControl::WantedKeys(shift) | (wants_all ? DLGC_WANTALLKEYS : 0);
}

bool TqvCustomInnerTextEdit::IsForContainerOnly(QChar key) const {
    TqvCustomTextEdit* const edit = Edit();
    if (!edit || (key != KeyLetter::Enter && key != KeyLetter::Escape))
        return false;
    return std::exchange(edit->swallows_close_key_, false) || edit->IsInplace() ||
           (key == KeyLetter::Enter && !edit->BeepOnEnter);
}

void TqvCustomInnerTextEdit::DefaultHandler(TMessage& message) {
    if (message.Msg == WM_CHAR && message.WParam == KeyLetter::Enter)
        SystemDialogs().Beep();
    TqvInnerTextControl::DefaultHandler(message);
}

}  // namespace kwv
