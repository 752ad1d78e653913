#include "library/data/dates/date_text.h"

#include "library/data/dates/calendar_text.h"
#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/format_controller.h"
#include "library/data/dates/smart_date.h"

#include <QRegularExpression>

namespace kwv {

namespace {

// "yy" becomes "yyyy".
QString WithFourDigitYear(QString format) {
    const auto year = format.indexOf(u"yy"_s, 0, Qt::CaseInsensitive);
    if (year >= 0 && !format.contains(u"yyy"_s, Qt::CaseInsensitive))
        format.insert(year, format.mid(year, 2));
    return format;
}

// "AM" and "PM" with the same length, as a mask has the same places for both.
TFormatSettings WithEvenDesignators(TFormatSettings formats) {
    const auto width = std::max(formats.TimeAMString.size(), formats.TimePMString.size());
    for (QString* const designator : {&formats.TimeAMString, &formats.TimePMString})
        *designator = designator->leftJustified(width);
    return formats;
}

// In "1.3.202" a digit is missing. Somebody who means the year 202 writes 0202, as the editor does.
bool LacksDigitOfYear(const QString& text, TDateTime date) {
    const int year = DecodeDate(date).Year;
    return year < 1000 && IsGregorianCalendarTable() && !text.contains(QString::number(year).rightJustified(4, u'0'));
}

}  // namespace

// ---- reading ----

std::optional<TDateTime> TryTextToDateTime(const QString& text) {
    if (!IsGregorianCalendarTable())
        return ReadInCalendar(text, GetLocaleCalendarTable());
    return TryStrToDateTime(text, GetFormatController().DateFormats());
}

std::optional<TDateTime> TryParseDateText(const QString& text) {
    const auto date = IsGregorianCalendarTable() ? ParseSmartDate(text) : std::nullopt;
    if (!date)
        return TryTextToDateTime(text);
    const bool is_in_calendar = DecodeDate(*date).Year > 0;  // "today+9999999" isn't
    return is_in_calendar ? date : std::nullopt;
}

std::optional<TDateTime> TryReadWholeDate(QString text) {
    text.removeIf([](QChar sign) { return sign.category() == QChar::Other_Format; });  // marks for the direction
    const std::optional<TDateTime> date = TryParseDateText(text);
    if (date && (DateOf(*date) != 0 || !TryStrToTime(text)))
        return LacksDigitOfYear(text, *date) ? std::nullopt : date;
    return TryIsoToDateTime(text.replace(u'年', u'-').replace(u'月', u'-').replace(u'日', u' '));
}

bool HasYearOfOneDigit(const QString& text) {
    const TFormatSettings& formats = GetFormatController().DateFormats();
    return IsGregorianCalendarTable() &&
           TryStrToDateTime(text, formats) != TryStrToDateTime(text, formats, YearOfOneDigit::Refuse);
}

std::optional<TDateTime> TryReadPlainDigits(const QString& text) {
    static const QRegularExpression date(u"^(\\d\\d)(\\d\\d)(\\d\\d)(\\d\\d)?(?!\\d)(.*)$"_s,
                                         QRegularExpression::UseUnicodePropertiesOption);
    const QRegularExpressionMatch match = date.match(text.trimmed());
    const auto part = [&](int number) { return match.captured(number); };
    if (!match.hasMatch() || !IsGregorianCalendarTable())
        return std::nullopt;
    const QString year_first = part(1) + part(2) + u'-' + part(3) + u'-' + part(4) + part(5);
    if (const auto read = part(4).isEmpty() ? std::nullopt : TryIsoToDateTime(year_first))
        return read;
    const QString separator(GetFormatController().DateFormats().DateSeparator);
    return TryReadWholeDate(part(1) + separator + part(2) + separator + part(3) + part(4) + part(5));
}

// ---- writing ----

QString DateToLocaleText(TDateTime date) {
    if (date == NullDate)
        return {};
    const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable();
    if (IsGregorianCalendarTable(calendar) || !calendar.Accepts(date))
        return FormatDateTime(u"c"_s, date, GetFormatController().DateFormats());
    const QString text = FormatInCalendar(u"g ddddd"_s, date, calendar);
    return TimeOf(date) == 0 ? text : text + u' ' + TimeToStr(date);
}

QString DateTimeToEditText(TDateTime date, DateTextForm form) {
    if (date == NullDate || form == DateTextForm::Locale || !IsGregorianCalendarTable())
        return DateToLocaleText(date);
    if (form == DateTextForm::FourDigitYear) {
        TFormatSettings formats = GetFormatController().DateFormats();
        formats.ShortDateFormat = WithFourDigitYear(formats.ShortDateFormat);
        return FormatDateTime(u"c"_s, date, formats);
    }
    const EditFormats& masked = GetFormatController().Formats();
    if (form == DateTextForm::DateMask)
        return FormatDateTime(masked.MaskedDateFormat, date);
    return FormatDateTime(masked.MaskedDateTimeFormat, date, WithEvenDesignators(FormatSettings()));
}

}  // namespace kwv
