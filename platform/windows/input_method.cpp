// The input method composes text in the focused control. What is composed is shown by the control; what is committed
// arrives as characters.
//
// Qt's input methods forget a composition only when the event that commits it has returned. A handler that moves the
// focus before that would have the same text sent again. So an event is noted here, and followed when it is over.
#include "platform/base/finally.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/text_selection.h"

#include <QApplication>
#include <QInputMethod>
#include <QInputMethodEvent>

namespace kwv {

void Desk::TakeInputMethod(const QInputMethodEvent& event) {
    if (!input_method_report_) {
        QMetaObject::invokeMethod(this, [this] { Enter([this] { FollowInputMethod(); }); }, Qt::QueuedConnection);
        input_method_report_ = InputMethodReport{};
    }
    auto& [committed, composing, caret] = *input_method_report_;
    if (event.replacementLength() > 0)
        committed.push_back({event.commitString(), event.replacementStart(), event.replacementLength()});
    else if (committed.empty())
        committed.push_back({event.commitString()});
    else
        committed.back().Text += event.commitString();
    composing = event.preeditString();
    caret = int(composing.size());
    for (const QInputMethodEvent::Attribute& attribute : event.attributes())
        if (attribute.type == QInputMethodEvent::Cursor)
            caret = attribute.start;
}

void Desk::FollowInputMethod() {
    if (!input_method_report_)
        return;
    const InputMethodReport report = *std::exchange(input_method_report_, {});
    const auto follow = [this, report] {
        for (const CommittedWord& word : report.Committed) {
            if (word.Text.isEmpty() && word.ReplacedLength == 0)
                continue;
            const WeakLink<TWinControl> receiver(composing_in_ ? composing_in_.Get() : focus_);
            ShowComposition({}, 0);
            HandOnWord(word, receiver);
        }
        ShowComposition(report.Composing, report.Caret);
    };
    if (!focus_ || report.Composing.isEmpty() || composing_in_)
        return follow();
    // The first sign of a composition is a key of its own. A control that is no editor opens one on it, which may open
    // a popup in turn. The composition waits for them, and lands where the focus is then.
    TMessage key{.Msg = WM_KEYDOWN, .WParam = VK_PROCESSKEY, .Shift = shift_};
    TryFinally([&] { Fetch(*focus_, key); }, [&] { PostWork(follow); });
}

// A word that is corrected, or taken back, is selected first, and then typed over or erased like any other.
void Desk::HandOnWord(const CommittedWord& word, const WeakLink<TWinControl>& receiver) {
    constexpr QChar backspace(8);
    const auto selection = word.ReplacedLength > 0 ? SelectionIn(receiver.Get()) : std::nullopt;
    if (selection) {
        const std::int64_t start = selection->Start + word.ReplacedFrom, end = start + word.ReplacedLength;
        const std::int64_t selected = end < selection->Start ? 0 : selection->End - selection->Start;  // goes as well
        receiver->Perform(EM_SETSEL, std::max<std::int64_t>(start, 0), end + selected);
    }
    HandOnLetters(selection && word.Text.isEmpty() ? QString(backspace) : word.Text, receiver);
}

// All go to the control where the person began, wherever the first one moves the focus. Only an editor that it opens
// inside that control gets the others.
//
// LParam says how many are still to come. An edit reports the word as one change, or a handler that moves on after the
// first letter would have half of it checked and stored. Somebody may keep the last letter, so the end is told, too.
void Desk::HandOnLetters(const QString& letters, const WeakLink<TWinControl>& receiver) {
    WeakLink<TWinControl> typed_into;
    const auto end_word = [&] {
        if (typed_into)
            typed_into->Compose({}, 0);
    };
    const auto hand_on = [&] {
        for (qsizetype left = letters.size(); left-- > 0;) {
            TWinControl* const to = !receiver || receiver->ContainsControl(focus_) ? focus_ : receiver.Get();
            if (typed_into.Get() != to)
                end_word();
            typed_into = to;
            if (!to)
                return;
            TMessage message{.Msg = WM_CHAR, .WParam = letters[letters.size() - 1 - left].unicode(), .LParam = left};
            Fetch(*to, message);
        }
    };
    TryFinally(hand_on, end_word);
}

void Desk::ShowComposition(const QString& text, int caret) {
    const WeakLink<TWinControl> before = std::exchange(composing_in_, text.isEmpty() ? nullptr : focus_);
    if (before && before != composing_in_.Get())
        before->Compose({}, 0);
    if (composing_in_)
        composing_in_->Compose(text, caret);
}

// Before a press of the mouse, and before the focus moves inside a form, where Qt sees no change, or out of it.
void Desk::CommitComposition() {
    FollowInputMethod();
    if (!composing_in_)
        return;
    QGuiApplication::inputMethod()->commit();
    FollowInputMethod();
    ShowComposition({}, 0);
}

// As Qt's own edits ask for it: by a tap or a click into the text.
void Desk::ShowScreenKeyboard() {
    const bool is_tapped = SelectionIn(focus_) && focus_->ClientRect().Contains(focus_->ScreenToClient(pointer_));
    if (is_tapped && focus_->WantsInputMethod() && static_cast<QApplication*>(qApp)->autoSipEnabled())
        QGuiApplication::inputMethod()->show();
}

void Desk::UpdateInputMethod() { QGuiApplication::inputMethod()->update(Qt::ImQueryAll); }

QVariant Desk::AnswerInputMethod(const TCustomForm& form, Qt::InputMethodQuery query) const {
    const bool asks_for_use = query == Qt::ImEnabled;
    if (!focus_ || GetParentForm(focus_) != &form)
        return asks_for_use ? QVariant(false) : QVariant();
    if (asks_for_use)
        return focus_->WantsInputMethod();
    QVariant answer = focus_->InputMethodQuery(query);
    if (query == Qt::ImCursorRectangle && !answer.isValid())
        answer = focus_->ClientRect().ToQt();
    if (answer.typeId() != QMetaType::QRect)
        return answer;
    const TPoint offset = form.ScreenToClient(focus_->ClientToScreen({0, 0}));
    return answer.toRect().translated(offset.ToQt());
}

void TWinControl::Compose(const QString&, int) {}
QVariant TWinControl::InputMethodQuery(Qt::InputMethodQuery) const { return {}; }

void TWinControl::CaretMoved() {
    if (Focused())
        Desk::Get().UpdateInputMethod();
}

}  // namespace kwv
