#include "library/editors/text/thousand_separators.h"

#include "platform/values/formats.h"

#include <algorithm>

namespace kwv {

QString RemoveThousandSeparators(QString text) { return text.remove(FormatSettings().ThousandSeparator); }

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
    QString number = text.trimmed();
    if (signs.thousands.isNull() || number.isEmpty())
        return text;
    const qsizetype start = text.indexOf(number), length = number.size();
    const QString exponent = ExtractExponentPart(number);
    number = RemoveThousandSeparators(number);

    const qsizetype point = number.indexOf(signs.decimal);
    const qsizetype end = point < 0 ? number.size() : point;
    qsizetype first_digit = end;
    while (first_digit > 0 && number[first_digit - 1].isDigit())
        --first_digit;
    for (qsizetype place = end - 3; place > first_digit; place -= 3)
        number.insert(place, signs.thousands);
    return QString(text).replace(start, length, number + exponent);
}

QString InPresentSigns(QString text, NumberSigns former) {
    const NumberSigns present = FormatSettings().Signs();
    for (QChar& sign : text)
        sign = sign == former.decimal ? present.decimal : sign == former.thousands ? present.thousands : sign;
    return text;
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
