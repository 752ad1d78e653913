// The input method composes text in the focused control. What is composed is shown by the control; what is committed
// arrives as characters.
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <QGuiApplication>
#include <QInputMethod>

namespace kwv {

void Desk::TakeInputMethod(const QString& committed, const QString& composing, int caret) {
    // The first sign of a composition is a key of its own. A control that is no editor opens one on it, and the
    // composition lands there: it doesn't count as begun yet, or the move of the focus would end it.
    if (focus_ && !composing.isEmpty() && !composing_) {
        TMessage key;
        key.Msg = WM_KEYDOWN;
        key.WParam = VK_PROCESSKEY;
        key.Shift = shift_;
        Fetch(*focus_, key);
    }
    // Like keys, each character goes where the focus is by then: the first one may have opened an editor.
    for (const QChar character : committed) {
        if (!focus_)
            break;
        TMessage message;
        message.Msg = WM_CHAR;
        message.WParam = character.unicode();
        Fetch(*focus_, message);
    }
    composing_ = !composing.isEmpty();
    if (focus_)
        focus_->Compose(composing, caret);
}

// Before a press of the mouse, and before the focus moves inside a form, where Qt sees no change, or out of it.
void Desk::CommitComposition() {
    if (!composing_)
        return;
    QGuiApplication::inputMethod()->commit();
    if (std::exchange(composing_, false) && focus_)
        focus_->Compose({}, 0);
}

void Desk::UpdateInputMethod() { QGuiApplication::inputMethod()->update(Qt::ImQueryAll); }

QVariant Desk::AnswerInputMethod(const TCustomForm& form, Qt::InputMethodQuery query) const {
    const bool asks_for_use = query == Qt::ImEnabled;
    if (!focus_ || GetParentForm(focus_) != &form)
        return asks_for_use ? QVariant(false) : QVariant();
    if (asks_for_use)
        return focus_->WantsInputMethod();
    const QVariant answer = focus_->InputMethodQuery(query);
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
