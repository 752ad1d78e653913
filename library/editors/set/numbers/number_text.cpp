#include "library/editors/set/numbers/number_text.h"

#include "library/editors/text/text_edit.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/values/formats.h"
#include "platform/values/number_keys.h"

#include <QRegularExpression>
#include <cmath>

namespace kwv {

namespace {

// Behind a point, an "E" or the sign of an exponent the digits are yet to be typed.
QString Completed(const QString& text) {
    const bool is_open = text.endsWith(FormatSettings().DecimalSeparator) ||
                         std::ranges::any_of(std::array{u"E", u"E+", u"E-"}, [&text](QStringView end) {
                             return text.endsWith(end, Qt::CaseInsensitive);
                         });
    return is_open ? text + u'0' : text;
}

}  // namespace

std::optional<long double> ReadEnteredNumber(const QString& text) {
    const std::optional<long double> number =
        TryStrToExtended(Completed(RemoveThousandSeparators(text)), FormatSettings().Signs());
    const long double magnitude = std::fabs(number.value_or(0));
    const bool fits = magnitude == 0 || (magnitude >= SmallestEnteredNumber && magnitude <= LargestEnteredNumber);
    return fits ? number : std::nullopt;
}

QString WithoutUnit(const QString& text, const QString& format) {
    if (format.isEmpty())
        return text;
    static const QRegularExpression number(u"^[-+]?(.*?)\\d.*\\d(\\D*)$"_s);
    const QRegularExpressionMatch shown = number.match(FormatFloat(format, 10, FormatSettings().Signs()));
    const QString before = shown.captured(1).trimmed(), behind = shown.captured(2).trimmed();
    QString rest = text.trimmed();
    if (rest.endsWith(behind))
        rest.chop(behind.size());
    const qsizetype place = rest.startsWith(u'-') || rest.startsWith(u'+') ? 1 : 0;
    if (QStringView(rest).sliced(place).startsWith(before))
        rest.remove(place, before.size());
    return rest.trimmed();
}

// Where the text was changed in another way, its separators mean what they show.
QString TypedSeparators::AsTyped(const QString& text) const {
    const QString plain = RemoveThousandSeparators(text);
    return IsKnown(plain) ? typed_ + plain.sliced(shown_.size()) : plain;
}

bool TypedSeparators::IsBehindHidden(const QString& text) const {
    const QString typed = AsTyped(text), shown = RemoveThousandSeparators(text);
    return !shown.contains(FormatSettings().DecimalSeparator) &&
           (typed.endsWith(u'.') || typed.endsWith(u',') || QString(typed).remove(u'.').remove(u',') != shown);
}

void TypedSeparators::AddHidden(const QString& text, QChar key) {
    typed_ = AsTyped(text) + key;
    shown_ = RemoveThousandSeparators(text);
}

// A number has one decimal separator. So a key that comes twice has separated thousands each time, and another one
// behind a group of three digits is the decimal one. In India there are also groups of two; elsewhere those are cents,
// and the point behind "12.50" only ends the sentence.
std::optional<QString> TypedSeparators::Add(const QString& text, QChar key) {
    static const QRegularExpression grouped(u"^[-+]?[1-9]\\d{0,2}([.,])(\\d{2,3}\\1)*(\\d{2,3}\\1|\\d{3}[.,])$"_s);
    static const QRegularExpression group_of_two(u"[.,]\\d\\d[.,]"_s);
    const QChar decimal = FormatSettings().DecimalSeparator;
    const QString typed = AsTyped(text) + key;
    QString number = RemoveThousandSeparators(text);
    const bool may_have_groups = IsKnown(number) && ended_.isEmpty();
    const QRegularExpressionMatch groups = may_have_groups ? grouped.match(typed) : QRegularExpressionMatch();
    const bool may_have_two = groups.captured(1) == FormatSettings().ThousandSeparator;
    if (groups.hasMatch() && (may_have_two || !typed.contains(group_of_two)))
        number = QString(typed).remove(u'.').remove(u',');
    else if (number.contains(decimal))
        return std::nullopt;
    if (groups.captured(1) != key)
        number += decimal;
    typed_ = typed;
    return shown_ = number;
}

// A key that comes twice has separated thousands the first time. What stands behind the second one is cents, as in
// "1.250.00", until a third digit makes it thousands as well.
bool TypedSeparators::AddToLastGroup(const QString& text, QChar digit) {
    static const QRegularExpression grouped(u"^[-+]?[1-9]\\d{0,2}([.,])(\\d{3}\\1)+(\\d{1,3})$"_s);
    const QString typed = AsTyped(text) + digit;
    const QRegularExpressionMatch groups = grouped.match(typed);
    if (!groups.hasMatch() || !ended_.isEmpty())
        return false;
    typed_ = typed;
    shown_ = QString(typed).remove(groups.captured(1));
    if (const qsizetype cents = groups.capturedLength(3); cents < 3)
        shown_.insert(shown_.size() - cents, FormatSettings().DecimalSeparator);
    return true;
}

bool TypedSeparators::PressTooMany(TqvCustomTextEdit& edit, QChar digit) {
    static const QRegularExpression grouped(u"^[-+]?[1-9]\\d{0,2}([.,])(\\d{3}\\1)*\\d{3}$"_s);
    AddHidden(edit.ComposeDisplayText().left(edit.SelStart()), digit);
    const QString separator = grouped.match(typed_).captured(1);
    if (separator.isEmpty() || separator != FormatSettings().ThousandSeparator || !ended_.isEmpty())
        return false;
    shown_ = QString(typed_).remove(separator);
    ShowIn(edit);
    return true;
}

void TypedSeparators::ShowIn(TqvCustomTextEdit& edit) const {
    edit.SelectAll();
    edit.SetInternalText(shown_, TqvCustomEdit::Post::No);
}

QChar TypedSeparators::Press(TqvCustomTextEdit& edit, QChar key, Cents cents) {
    const QString text = edit.ComposeDisplayText(), before = text.left(edit.SelStart());
    const QString number = RemoveThousandSeparators(before);
    if (!edit.IsHalfTyped() || !number.startsWith(shown_) || !number.startsWith(ended_))
        *this = {};
    if (key == u'(' && before.isEmpty())  // an amount that is owed, as ($5.00)
        return u'-';
    const QChar plain = PlainNumberCharacter(key), decimal = FormatSettings().DecimalSeparator;
    const bool is_at_end = edit.SelStart() + edit.SelLength() == text.size();
    if (cents == Cents::Yes && is_at_end && plain.isDigit() && AddToLastGroup(before, plain)) {
        ShowIn(edit);
        return {};
    }
    if (plain != u'.' && plain != u',') {
        // The sign in "12.50+7.30" is refused. Without it 12.507 would look like thousands.
        if (plain >= u' ' && !plain.isLetterOrNumber() && number.contains(decimal))
            ended_ = number;
        return plain;
    }
    const std::optional<QString> next = is_at_end ? Add(before, plain) : std::nullopt;
    if (!next || *next == number + decimal)
        return decimal;
    ShowIn(edit);
    return {};
}

}  // namespace kwv
