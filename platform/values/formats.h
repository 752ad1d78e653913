// How numbers, dates and times are written and read: the formats of the process, and what the user's locale says
// beside them.
#pragma once

#include "platform/base/listeners.h"
#include "platform/values/numbers.h"

#include <QStringList>
#include <array>

namespace kwv {

// Patterns of dates and times: see date_pattern.h.
struct TFormatSettings {
    QChar DecimalSeparator = u'.';
    QChar ThousandSeparator = u',';
    QChar DateSeparator = u'-';
    QChar TimeSeparator = u':';
    QChar ListSeparator = u',';
    QString CurrencyString;
    int CurrencyDecimals = 2;
    int CurrencyFormat = 0;          // positive amounts: 0 "$1", 1 "1$", 2 "$ 1", 3 "1 $"
    int NegativeCurrencyFormat = 0;  // 0 to 15
    QString ShortDateFormat;
    QString LongDateFormat;
    QString ShortTimeFormat;
    QString LongTimeFormat;
    QString TimeAMString;
    QString TimePMString;
    std::array<QString, 12> ShortMonthNames, LongMonthNames;
    std::array<QString, 7> ShortDayNames, LongDayNames;  // Sunday first
    int TwoDigitYearMax = 2029;                          // 29 is 2029, 30 is 1930

    NumberSigns Signs() const { return {DecimalSeparator, ThousandSeparator}; }
};

// What the user's locale says apart from the process formats.
struct LocaleSettings {
    QString Name;             // "zh_CN"
    int CodePage = 936;       // of 8-bit text
    int CalendarType = 1;     // 1 Gregorian, 3 Japanese, 4 Taiwan, 5 Korean, 6 Hijri, 7 Thai, 8 Hebrew
    int FirstDayOfWeek = 0;   // 0 Monday … 6 Sunday
    int FirstWeekOfYear = 0;  // 0 the week of 1 January, 1 the first full week, 2 the first with four days
    QString CurrencyCode;     // "CNY"
    std::array<QString, 7> ShortestDayNames;  // Sunday first
    TFormatSettings Formats;                  // as the locale has them, nothing pinned
};

// What the locale calls things in one of the calendars above.
struct CalendarNames {
    QStringList Months;          // as they stand alone
    QStringList LeapYearMonths;  // the Hebrew calendar has 13 of them
    QStringList Eras;            // the oldest first; the Japanese ones from Meiji on
    QString YearMonthFormat;
    int TwoDigitYearMax = 2029;
};

// The formats in force. Reload takes them anew from the locale; what was pinned keeps its value.
//
//     PinFormats([](TFormatSettings& formats) { formats.DecimalSeparator = u'.'; });
const TFormatSettings& FormatSettings();
const LocaleSettings& Locale();
CalendarNames NamesInCalendar(int calendar_type);
void PinFormats(std::function<void(TFormatSettings&)> change);  // applied now and after every Reload
void UnpinFormats();
void ReloadFormats();
void SetLocaleForTests(const QString& name);  // "" returns to the user's own
Listeners<>& FormatsChanged();

QString CurrToStrF(double value, int decimals, const TFormatSettings& formats = FormatSettings());

// Order of texts as the locale has it; ignoring case where asked.
int CompareTexts(const QString& a, const QString& b, bool ignore_case = false);
bool SameText(const QString& a, const QString& b);  // equal but for case

}  // namespace kwv
