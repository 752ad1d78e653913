#include "library/editors/text/thousand_separators.h"

#include "platform/values/formats.h"
#include "platform/values/number_keys.h"

#include <QRegularExpression>

namespace kwv {

bool IsThousandSeparator(QChar character) {
    constexpr QStringView Apostrophes = u"'\u2019";
    const QChar separator = FormatSettings().ThousandSeparator;
    return character == separator || (character.isSpace() && separator.isSpace()) ||
           (Apostrophes.contains(character) && Apostrophes.contains(separator));
}

QString RemoveThousandSeparators(QString text) { return text.removeIf(IsThousandSeparator); }

// In India there are two digits between them. Of "0,125" nobody means 125.
bool HasClearSeparators(const QString& text) {
    static const QRegularExpression grouped(u"^[^\\d.]*(?!0,\\d{3}$)\\d{1,3}(,\\d{2,3})*,\\d{3}(\\D[^,]*)?$"_s);
    QString english = text.trimmed();
    for (QChar& one : english)
        one = IsThousandSeparator(one) ? u',' : one == FormatSettings().DecimalSeparator ? u'.' : one;
    return !english.contains(u',') || grouped.match(english).hasMatch();
}

QString ExtractExponentPart(QString& text) {
    const qsizetype start = text.indexOf(u'E', 0, Qt::CaseInsensitive);
    if (start < 0)
        return {};
    const QString exponent = text.sliced(start);
    text.truncate(start);
    return exponent;
}

QString InsertThousandSeparators(const QString& text) {
    const NumberSigns signs = FormatSettings().Signs();
    const QString plain = RemoveThousandSeparators(text);
    QString number = plain.trimmed();
    if (signs.thousands.isNull() || number.isEmpty())
        return plain;
    const qsizetype start = plain.indexOf(number), length = number.size();
    const QString exponent = ExtractExponentPart(number);

    const qsizetype point = number.indexOf(signs.decimal);
    const qsizetype end = point < 0 ? number.size() : point;
    qsizetype first_digit = end;
    while (first_digit > 0 && number[first_digit - 1].isDigit())
        --first_digit;
    for (qsizetype place = end - 3; place > first_digit; place -= 3)
        number.insert(place, signs.thousands);
    return QString(plain).replace(start, length, number + exponent);
}

QString InPresentSigns(QString text, NumberSigns former) {
    const NumberSigns present = FormatSettings().Signs();
    for (QChar& sign : text)
        sign = sign == former.decimal ? present.decimal : sign == former.thousands ? present.thousands : sign;
    return text;
}

// The compatible form of a text has the plain digits, blanks and signs of currencies for wide and narrow ones.
std::optional<QString> NumberInAmount(const QString& text) {
    const auto compatible = [](const QString& one) { return one.normalized(QString::NormalizationForm_KC); };
    QString number = compatible(text).replace(u'−', u'-');
    for (QChar& one : number)
        if (one.isDigit() || IsForeignDecimalPoint(one))
            one = IsForeignDecimalPoint(one) ? FormatSettings().DecimalSeparator : PlainNumberCharacter(one);
    for (const QString& currency : {FormatSettings().CurrencyString, Locale().CurrencyCode})
        if (!currency.isEmpty())
            number.remove(compatible(currency));

    // In place of the cents a dash may stand, which is no minus: "12,-".
    static const QRegularExpression no_cents(u"(?<=\\d)([.,])[-–—]{1,2}$"_s);
    number = number.trimmed();
    if (no_cents.match(number).captured(1) == FormatSettings().DecimalSeparator)
        number.remove(no_cents);

    // Where the locale has the minus of an amount: in front, behind, or as brackets around it.
    const bool has_brackets = number.startsWith(u'(') && number.endsWith(u')');
    const bool is_negative = has_brackets || number.startsWith(u'-') || number.endsWith(u'-');
    if (number.startsWith(u'(') || number.startsWith(u'-'))
        number.remove(0, 1);
    else if (is_negative)
        number.chop(1);
    if (has_brackets)
        number.chop(1);

    number = number.trimmed();
    const bool begins_well = !number.startsWith(u'-') && !(is_negative && number.startsWith(u'+'));
    if (!begins_well || !HasClearSeparators(number) || !IsNumericText(number))
        return std::nullopt;
    return (is_negative ? u"-"_s : QString()) + RemoveThousandSeparators(number);
}

bool IsNumericText(const QString& text) {
    return TryStrToExtended(RemoveThousandSeparators(text), FormatSettings().Signs()).has_value();
}

int CaretAmongSeparators(const QString& before, int caret, const QString& after) {
    qsizetype others = RemoveThousandSeparators(before.left(caret)).size();
    int place = 0;
    for (; others > 0 && place < after.size(); ++place)
        if (after[place] != FormatSettings().ThousandSeparator)
            --others;
    return place;
}

}  // namespace kwv
