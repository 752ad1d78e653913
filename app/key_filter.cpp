#include "app/key_filter.h"

namespace kwv {

namespace {

QStringView SetOf(TypedCharacters characters) {
    switch (characters) {
        case TypedCharacters::SignedNumber: return u"-.0123456789";
        case TypedCharacters::Number: return u".0123456789";
        case TypedCharacters::Digits: return u"0123456789";
    }
    return {};
}

class KeyFilter : public QObject {
public:
    KeyFilter(QStringView allowed, QObject* parent) : QObject(parent), allowed_(allowed) {}

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::KeyPress) {
            const QString typed = static_cast<QKeyEvent*>(event)->text();
            const bool is_command = typed.isEmpty() || typed.front().category() == QChar::Other_Control;
            return !is_command && !allowed_.contains(typed.front());
        }
        if (event->type() == QEvent::InputMethod) {
            auto& input = static_cast<QInputMethodEvent&>(*event);
            QString committed = input.commitString();
            committed.removeIf([this](QChar character) { return !allowed_.contains(character); });
            input.setCommitString(committed, input.replacementStart(), input.replacementLength());
        }
        return false;
    }

private:
    QStringView allowed_;
};

}  // namespace

void LetThrough(TypedCharacters characters, QLineEdit& edit) {
    edit.installEventFilter(new KeyFilter(SetOf(characters), &edit));
}

}  // namespace kwv
