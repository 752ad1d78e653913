// The input method composes text in the focused control. What is composed is shown by the control; what is committed
// arrives as characters.
//
// Qt's input methods forget a composition only when the event that commits it has returned. A handler that moves the
// focus before that would have the same text sent again. So an event is noted here, and followed when it is over.
#include "platform/base/finally.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <QGuiApplication>
#include <QInputMethod>

namespace kwv {

void Desk::TakeInputMethod(const QString& committed, const QString& composing, int caret) {
    if (!input_method_report_)
        QMetaObject::invokeMethod(this, [this] { Enter([this] { FollowInputMethod(); }); }, Qt::QueuedConnection);
    const QString before = input_method_report_ ? input_method_report_->Committed : QString();
    input_method_report_ = {.Committed = before + committed, .Composing = composing, .Caret = caret};
}

void Desk::FollowInputMethod() {
    if (!input_method_report_)
        return;
    const InputMethodReport report = *std::exchange(input_method_report_, {});
    const auto follow = [this, report] {
        if (!report.Committed.isEmpty()) {
            const WeakLink<TWinControl> receiver(composing_in_ ? composing_in_.Get() : focus_);
            ShowComposition({}, 0);
            HandOnLetters(report.Committed, receiver);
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
