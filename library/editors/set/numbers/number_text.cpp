#include "library/editors/set/numbers/number_text.h"

#include "library/editors/text/text_edit.h"
#include "library/editors/text/thousand_separators.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/values/formats.h"
#include "platform/values/number_keys.h"
#include "platform/windows/dialogs.h"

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

// Separates decimals and nothing else, as a key of some keyboards does.
constexpr QChar DecimalPoint = u'\u066B';
// Separates thousands and nothing else. Nobody types it.
constexpr QChar GroupSeparator = u'\x1D';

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

// --- typing

// A number has one decimal separator. So one that comes twice has separated thousands each time, unless it stands
// before one or two digits at the end: those are cents. In India there are also groups of two digits.
std::optional<QString> ShownNumber(const QString& typed, const NumberStyle& style) {
    const qsizetype sign = typed.startsWith(u'-') || typed.startsWith(u'+') ? 1 : 0;
    QStringList groups(1);
    QString separators;
    for (const QChar one : QStringView(typed).sliced(sign))
        if (IsDecimalDigitChar(one)) {
            groups.back() += one;
        } else if (one == u'.' || one == u',' || one == DecimalPoint || one == GroupSeparator) {
            separators += one;
            groups += QString();
        } else {
            return std::nullopt;
        }
    if (separators.isEmpty() || separators.endsWith(GroupSeparator))
        return typed.first(sign) + groups.join(QString());
    separators.replace(GroupSeparator, FormatSettings().ThousandSeparator);

    const QChar first = separators.front(), last = separators.back();
    const QString end = groups.takeLast();
    const bool is_locales_own = first == FormatSettings().ThousandSeparator;
    const auto is_group = [&](const QString& group) {
        return group.size() == 3 || (is_locales_own && group.size() == 2);
    };
    const bool may_have_thousands = first != DecimalPoint && !groups.front().isEmpty() && groups.front().size() <= 3 &&
                                    !groups.front().startsWith(u'0') &&
                                    std::all_of(groups.begin() + 1, groups.end(), is_group);
    const bool is_one = separators.size() == 1;
    if (!is_one && (!may_have_thousands || separators.chopped(1).count(first) < separators.size() - 1 ||
                    (last != first && groups.back().size() != 3)))
        return std::nullopt;

    const QString whole = typed.first(sign) + groups.join(QString());
    const bool can_be_decimals = style.Decimals >= 3 && !(style.HasThousands && end.size() == 3);
    const bool ends_with_group = end.size() >= 3 && (is_one ? is_locales_own && !can_be_decimals : last == first);
    if (may_have_thousands && ends_with_group)
        return whole + end;
    const bool is_open = end.isEmpty() && !is_one && last == first;
    if (style.Decimals > 0 && !is_open)
        return whole + FormatSettings().DecimalSeparator + end.left(style.Decimals);
    return whole.size() == sign ? whole + u'0' : whole;
}

// After Backspace the text is that of fewer signs. Groups of thousands that were whole stay groups: 125 is left of
// 1,251, and the next digit joins that. A text that has come in another way, or behind which a sign or a blank was
// typed, has no separators of thousands that could still be told.
std::optional<QString> TypedNumber::Add(const QString& text, QChar sign, const NumberStyle& style) {
    const QChar thousands = FormatSettings().ThousandSeparator, decimals = FormatSettings().DecimalSeparator;
    const auto fits = [&] {
        const std::optional<QString> shown = ShownNumber(typed_, style);
        const bool may_be_point = shown && typed_.endsWith(thousands);  // as the last one of 1,250,7
        return shown == text || (may_be_point && *shown + decimals == text);
    };
    const QString grouped = QString(typed_).replace(thousands, GroupSeparator);
    if (!fits() && ShownNumber(grouped, style) == ShownNumber(typed_, style))
        typed_ = grouped;
    while (!typed_.isEmpty() && !fits())
        typed_.chop(1);
    const QString as_shown = QString(text).replace(decimals, DecimalPoint);
    const qsizetype digits = typed_.size() - 1 - typed_.lastIndexOf(GroupSeparator);
    const bool ends_inside_group = typed_.contains(GroupSeparator) && digits != 3;
    if (typed_.isEmpty() || (ends_inside_group && !IsDecimalDigitChar(sign)))  // behind 125 a comma is the point
        typed_ = as_shown;
    const std::optional<QString> next = fits() ? ShownNumber(typed_ + sign, style) : std::nullopt;
    typed_ = next ? typed_ + sign : as_shown;
    return next;
}

bool TypedNumber::HoldsDigit(const QString& text, const NumberStyle& style) const {
    const qsizetype separator = typed_.lastIndexOf(FormatSettings().ThousandSeparator);
    const qsizetype digits = typed_.size() - 1 - separator;
    return style.Decimals == 0 && separator > 0 && (digits == 1 || digits == 2) && ShownNumber(typed_, style) == text;
}

QChar TypedNumber::Press(TqvCustomTextEdit& edit, QChar key, const NumberStyle& style) {
    const QString text = edit.ComposeDisplayText(), before = RemoveThousandSeparators(text.left(edit.SelStart()));
    if (key == u'(' && before.isEmpty())  // an amount that is owed, as ($5.00)
        return u'-';
    if (!edit.IsHalfTyped())
        typed_.clear();
    const QChar sign = IsForeignDecimalPoint(key) ? DecimalPoint : PlainNumberCharacter(key);
    const bool is_separator = sign == DecimalPoint || sign == u'.' || sign == u',';
    const QChar plain = is_separator ? FormatSettings().DecimalSeparator : sign;
    const bool is_at_end = edit.SelStart() + edit.SelLength() == text.size();
    if (key == u'\b' && edit.SelStart() == text.size() && HoldsDigit(before, style)) {
        typed_.chop(1);
        return {};
    }
    const std::optional<QString> next = is_at_end && key >= u' ' ? Add(before, sign, style) : std::nullopt;
    if (!next)
        return plain;
    if (next->chopped(1) == before)
        return next->back();
    if (*next == RemoveThousandSeparators(text)) {
        if (!style.HasThousands || !IsThousandSeparator(sign))
            SystemDialogs().Beep();
    } else if (edit.DoEditing()) {
        edit.SelectAll();
        edit.SetInternalText(*next, TqvCustomEdit::Post::No);
        edit.SetSelStart(int(edit.ComposeDisplayText().size()));  // also behind thousand separators that have come
    }
    return {};
}

}  // namespace kwv
