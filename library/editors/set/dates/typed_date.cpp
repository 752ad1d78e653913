#include "library/editors/set/dates/typed_date.h"

#include "library/data/dates/date_text.h"
#include "library/data/dates/format_controller.h"

#include <QRegularExpression>
#include <algorithm>

namespace kwv {

namespace {

// Who types 5-3-2024 or 5 3 2024 means the separator that stands in the mask.
QString WithOwnSeparators(QString text) {
    static const QRegularExpression date(u"^ *(\\d+)[-./ ](\\d+)[-./ ](?=\\d)"_s,
                                         QRegularExpression::UseUnicodePropertiesOption);
    const QString separator(GetFormatController().DateFormats().DateSeparator);
    return text.replace(date, u"\\1"_s + separator + u"\\2"_s + separator);
}

// Who watches the field leaves out the separators that the mask has set already: 3.91868 shows 3.9.1868, and 171.1812
// shows 17.1.1812. Only 3/1962 may mean a month.
bool LeavesSeparatorsToMask(const QString& typed, const QString& shown) {
    static const QRegularExpression month(u"^ *(0?[1-9]|1[0-2])[-./ ]\\d{4}$"_s,
                                          QRegularExpression::UseUnicodePropertiesOption);
    const auto is_separator = [](QChar sign) { return u"-./ "_s.contains(sign); };
    auto place = shown.begin();
    for (const QChar sign : typed) {
        if (!is_separator(sign))
            place = std::find_if_not(place, shown.end(), is_separator);
        if (place == shown.end() || (*place != sign && !(is_separator(*place) && is_separator(sign))))
            return false;
        ++place;
    }
    return place == shown.end() && !month.match(typed).hasMatch();
}

// Where the month comes first, a mask makes 3/02/1970 of 30/2/1970, and 3/19/62 of 3/1962: it sets a separator of its
// own, and the typed one is in its way.
bool IsAnotherDate(const QString& typed, const QString& shown) {
    static const QRegularExpression two_numbers(u"^ *0*(\\d{1,4})[-./ ]+0*(\\d+)"_s,
                                                QRegularExpression::UseUnicodePropertiesOption);
    const QRegularExpressionMatch meant = two_numbers.match(typed), made = two_numbers.match(shown);
    return meant.hasMatch() && made.hasMatch() &&
           (meant.captured(1) != made.captured(1) || meant.captured(2) != made.captured(2)) &&
           !LeavesSeparatorsToMask(typed, shown) && TryReadWholeDate(shown);
}

}  // namespace

void TypedDate::Add(QChar key, const Field& before, const Field& now, bool replaces_all) {
    const bool goes_on = !typed_.isEmpty() && before == field_;
    const bool takes_back = key == u'\b' && goes_on && now == keys_.back().Before;
    if (!goes_on || (key == u'\b' && !takes_back))
        *this = {};
    field_ = now;
    if (takes_back) {
        typed_.chop(1);
        keys_.pop_back();
    } else if (key != u'\b' && (goes_on || replaces_all)) {
        typed_ += key;
        keys_.push_back({before, now == before && key.isLetterOrNumber() && !ShowsLastWord()});
    }
}

bool TypedDate::HasOnlyDigits() const {
    return !typed_.isEmpty() && std::ranges::all_of(typed_, [](QChar sign) { return sign.isDigit(); });
}

// The mask itself types the end of "today", and the M of "PM".
bool TypedDate::ShowsLastWord() const {
    const auto is_no_letter = [](QChar sign) { return !sign.isLetter(); };
    const QStringView word(std::find_if(typed_.crbegin(), typed_.crend(), is_no_letter).base(), typed_.cend());
    for (qsizetype place = 0; !word.isEmpty() && place < field_.Text.size(); ++place)
        if ((place == 0 || !field_.Text[place - 1].isLetter()) &&
            QStringView(field_.Text).sliced(place).startsWith(word, Qt::CaseInsensitive))
            return true;
    return false;
}

// Behind the first digit of an hour, of minutes or seconds the mask shows another one already: 14:30 of 14:3. What can
// be seen is what counts.
QString TypedDate::WithShownDigit() const {
    const int caret = field_.SelStart;
    const bool is_in_number = caret > 0 && caret < field_.Text.size() && field_.Text[caret].isDigit() &&
                              typed_.back().isDigit() && field_.Text[caret - 1] == typed_.back();
    return is_in_number ? typed_ + field_.Text[caret] : typed_;
}

QString TypedDate::MeantBy(const QString& shown) const {
    if (typed_.isEmpty() || shown != field_.Text)
        return shown;
    const QString typed = WithShownDigit();
    for (const QString& text : {typed, WithOwnSeparators(typed)})
        if (const std::optional<TDateTime> date = TryReadWholeDate(text))
            return DateTimeToEditText(*date, DateTextForm::FourDigitYear);
    return std::ranges::any_of(keys_, &Key::IsRefused) || IsAnotherDate(typed_, shown) ? typed_ : shown;
}

}  // namespace kwv
