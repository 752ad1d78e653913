#include "library/data/dates/date_text.h"

#include "library/data/dates/calendar_text.h"
#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/format_controller.h"
#include "library/data/dates/smart_date.h"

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

// Eight digits without a separator have the year first, as it is written so in every country, or else the order of this
// one.
std::optional<TDateTime> ReadEightDigits(const QString& text, const TFormatSettings& formats) {
    const auto is_digit = [](QChar sign) { return sign.isDigit(); };
    if (text.size() != 8 || !std::ranges::all_of(text, is_digit))
        return std::nullopt;
    if (const auto date = TryIsoToDateTime(text.first(4) + u'-' + text.sliced(4, 2) + u'-' + text.last(2)))
        return date;
    const QString separator(formats.DateSeparator);
    return TryStrToDateTime(text.first(2) + separator + text.sliced(2, 2) + separator + text.last(4), formats);
}

}  // namespace

// ---- reading ----

std::optional<TDateTime> TryTextToDateTime(const QString& text) {
    if (!IsGregorianCalendarTable())
        return ReadInCalendar(text, GetLocaleCalendarTable());
    const TFormatSettings& formats = GetFormatController().DateFormats();
    const std::optional<TDateTime> date = ReadEightDigits(text.trimmed(), formats);
    return date ? date : TryStrToDateTime(text, formats);
}

std::optional<TDateTime> TryParseDateText(const QString& text) {
    const auto date = IsGregorianCalendarTable() ? ParseSmartDate(text) : std::nullopt;
    if (!date)
        return TryTextToDateTime(text);
    const bool is_in_calendar = DecodeDate(*date).Year > 0;  // "today+9999999" isn't
    return is_in_calendar ? date : std::nullopt;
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
