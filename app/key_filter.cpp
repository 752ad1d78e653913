#include "app/key_filter.h"

#include "platform/values/formats.h"
#include "platform/values/number_keys.h"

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

// The fields have a point in every country, also where people write a comma. Elsewhere a comma stays as it is typed:
// between thousands it does no harm, and 0,5 must not become 05.
QChar NumberCharacter(QChar typed) {
    const QChar plain = PlainNumberCharacter(typed);
    return plain == Locale().Formats.DecimalSeparator ? u'.' : plain;
}

class KeyFilter : public QObject {
public:
    KeyFilter(QStringView allowed, QLineEdit& edit) : QObject(&edit), edit_(edit), allowed_(allowed) {}

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::KeyPress) {
            const QString typed = static_cast<QKeyEvent*>(event)->text();
            const bool is_command = typed.isEmpty() || typed.front().category() == QChar::Other_Control;
            if (is_command || allowed_.contains(typed.front()))
                return false;
            if (const QString taken = Taken(typed); !taken.isEmpty())
                edit_.insert(taken);
            return true;
        }
        if (event->type() == QEvent::InputMethod) {
            auto& input = static_cast<QInputMethodEvent&>(*event);
            input.setCommitString(Taken(input.commitString()), input.replacementStart(), input.replacementLength());
        }
        return false;
    }

private:
    QString Taken(const QString& typed) const {
        QString taken;
        for (const QChar character : typed)
            if (const QChar plain = NumberCharacter(character); plain == u',' || allowed_.contains(plain))
                taken += plain;
        return taken;
    }

    QLineEdit& edit_;
    QStringView allowed_;
};

}  // namespace

void LetThrough(TypedCharacters characters, QLineEdit& edit) {
    edit.installEventFilter(new KeyFilter(SetOf(characters), edit));
}

}  // namespace kwv
