// How numbers, dates and times are written and read: the formats of the process, and what the user's locale says
// beside them.
#pragma once

#include "platform/base/listeners.h"
#include "platform/values/numbers.h"
#include "platform/values/variant.h"

#include <array>

struct TFormatSettings {
    QChar DecimalSeparator = u'.';
    QChar ThousandSeparator = u',';
    QChar DateSeparator = u'-';
    QChar TimeSeparator = u':';
    QChar ListSeparator = u',';
    QString CurrencyString;
    int CurrencyDecimals = 2;
    int CurrencyFormat = 0;       // positive amounts: 0 "$1", 1 "1$", 2 "$ 1", 3 "1 $"
    int NegativeCurrencyFormat = 0;   // 0 to 15
    QString ShortDateFormat;
    QString LongDateFormat;
    QString ShortTimeFormat;
    QString LongTimeFormat;
    QString TimeAMString;
    QString TimePMString;
    std::array<QString, 12> ShortMonthNames, LongMonthNames;
    std::array<QString, 7> ShortDayNames, LongDayNames;   // Sunday first
    int TwoDigitYearCenturyWindow = 50;

    NumberSigns Signs() const { return {DecimalSeparator, ThousandSeparator}; }
};

// What the user's locale says apart from the process formats.
struct LocaleSettings {
    QString Name;                 // "zh_CN"
    int CodePage = 936;           // of 8-bit text
    int CalendarType = 1;         // 1 Gregorian, 3 Japanese, 4 Taiwan, 5 Korean, 6 Hijri, 7 Thai, 8 Hebrew
    int FirstDayOfWeek = 0;       // 0 Monday … 6 Sunday
    int FirstWeekOfYear = 0;      // 0 the week of 1 January, 1 the first full week, 2 the first with four days
    int TwoDigitYearMax = 2029;
    QString YearMonthFormat;
    QString ShortDateFormat, LongDateFormat, TimeFormat;
    QString CurrencyCode;         // "CNY"
    std::array<QString, 7> ShortestDayNames;   // Sunday first
};

// The formats in force. Reload takes them anew from the locale; what was pinned keeps its value.
const TFormatSettings& FormatSettings();
const LocaleSettings& Locale();
void PinFormats(std::function<void(TFormatSettings&)> change);   // applied now and after every Reload
void ReloadFormats();
void SetLocaleForTests(const QString& name);                     // "" returns to the user's own
Listeners<>& FormatsChanged();

// Days and clock times.
struct DateParts { int Year, Month, Day; };
struct TimeParts { int Hour, Minute, Second, Millisecond; };
TDateTime EncodeDate(int year, int month, int day);              // EConvertError when there is no such day
std::optional<TDateTime> TryEncodeDate(int year, int month, int day);
TDateTime EncodeTime(int hour, int minute, int second, int millisecond);
DateParts DecodeDate(TDateTime value);
TimeParts DecodeTime(TDateTime value);
int DayOfWeek(TDateTime value);                                  // 1 Sunday … 7 Saturday
TDateTime DateOf(TDateTime value);                               // without the time
TDateTime TimeOf(TDateTime value);
TDateTime IncMonth(TDateTime value, int months);
TDateTime Now();                                                 // from the clock that tests can set
TDateTime Today();

// Patterns with the letters y m d h n s z, am/pm, a/p, ampm, "c", "/" and ":", quoted texts; m after h means minutes.
QString FormatDateTime(const QString& pattern, TDateTime value, const TFormatSettings& formats = FormatSettings());
QString DateToStr(TDateTime value);
QString TimeToStr(TDateTime value);
QString DateTimeToStr(TDateTime value);                          // the time is left out at midnight
std::optional<TDateTime> TryStrToDate(const QString& text, const TFormatSettings& formats = FormatSettings());
std::optional<TDateTime> TryStrToTime(const QString& text, const TFormatSettings& formats = FormatSettings());
std::optional<TDateTime> TryStrToDateTime(const QString& text, const TFormatSettings& formats = FormatSettings());
TDateTime StrToDate(const QString& text);
TDateTime StrToTime(const QString& text);
TDateTime StrToDateTime(const QString& text);

QString CurrToStrF(double value, int decimals, const TFormatSettings& formats = FormatSettings());

// Order of texts as the locale has it; ignoring case where asked.
int CompareTexts(const QString& a, const QString& b, bool ignore_case = false);
bool SameText(const QString& a, const QString& b);               // equal but for case

// Geometry's rounding: to the nearest, halves away from zero, in 64 bits; −1 when the divisor is 0.
int MulDiv(int number, int numerator, int denominator);
std::int64_t RoundHalfEven(double value);
