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

// A date without separators, which a time may follow. Eight digits have the year first, as it is written so in every
// country, or else the order of this one. Six are always in that order.
std::optional<TDateTime> ReadPlainDigits(const QString& text, const TFormatSettings& formats) {
    static const QRegularExpression date(u"^(\\d\\d)(\\d\\d)(\\d\\d)(\\d\\d)?(?!\\d)(.*)$"_s,
                                         QRegularExpression::UseUnicodePropertiesOption);
    const QRegularExpressionMatch match = date.match(text);
    if (!match.hasMatch())
        return std::nullopt;
    const auto part = [&](int number) { return match.captured(number); };
    const bool has_eight = !part(4).isEmpty();
    const QString year_first = part(1) + part(2) + u'-' + part(3) + u'-' + part(4) + part(5);
    if (const auto read = has_eight ? TryIsoToDateTime(year_first) : std::nullopt)
        return read;
    const QString separator(formats.DateSeparator);
    return TryStrToDateTime(part(1) + separator + part(2) + separator + part(3) + part(4) + part(5), formats);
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
    const TFormatSettings& formats = GetFormatController().DateFormats();
    const std::optional<TDateTime> date = ReadPlainDigits(text.trimmed(), formats);
    return date ? date : TryStrToDateTime(text, formats);
}

std::optional<TDateTime> TryParseDateText(const QString& text) {
    const auto date = IsGregorianCalendarTable() ? ParseSmartDate(text) : std::nullopt;
    if (!date)
        return TryTextToDateTime(text);
    const bool is_in_calendar = DecodeDate(*date).Year > 0;  // "today+9999999" isn't
    return is_in_calendar ? date : std::nullopt;
}

std::optional<TDateTime> TryReadWholeDate(QString text) {
    static const QRegularExpression superfluous_pm(u" (1[3-9]|2[0-3])([:.]\\d\\d){1,2}\\K ?p\\.?m?\\.?$"_s,
                                                   QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression plain_time(u" ([01]\\d|2[0-3])([0-5]\\d)$"_s);
    text.removeIf([](QChar sign) { return sign.category() == QChar::Other_Format; });  // marks for the direction
    text.remove(superfluous_pm);
    std::optional<TDateTime> date = TryParseDateText(text);
    if (!date)
        date =
            TryParseDateText(QString(text).replace(plain_time, u" \\1"_s + FormatSettings().TimeSeparator + u"\\2"_s));
    if (date && (DateOf(*date) != 0 || !TryStrToTime(text)))
        return LacksDigitOfYear(text, *date) ? std::nullopt : date;
    return TryIsoToDateTime(text.replace(u'年', u'-').replace(u'月', u'-').replace(u'日', u' '));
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
