#include "platform/values/locale_reader.h"

#include "platform/base/clock.h"
#include "platform/values/currency_forms.h"

#include <QLocale>
#include <unicode/ucal.h>
#include <unicode/ucurr.h>
#include <unicode/udat.h>
#include <unicode/udatpg.h>

namespace kwv {

namespace {

struct CalendarRow {
    int Type;
    const char* IcuName;
    int FirstEra;  // ICU also has those before our calendars begin
    int Year2029;  // 99 where two digits are a year of the present era
};

// clang-format off
constexpr CalendarRow Calendars[] = {
    {1, "gregorian", 1, 2029}, {3, "japanese", 232, 99}, {4, "roc", 1, 99},       {5, "gregorian", 2, 4362},
    {6, "islamic", 0, 1451},   {7, "buddhist", 0, 2572}, {8, "hebrew", 0, 5790},
};
// clang-format on

struct CodePageRow {
    QLocale::Script Script;
    QLocale::Language Language;
    int CodePage;
};

constexpr CodePageRow CodePages[] = {
    {QLocale::SimplifiedHanScript, QLocale::AnyLanguage, 936},
    {QLocale::TraditionalHanScript, QLocale::AnyLanguage, 950},
    {QLocale::JapaneseScript, QLocale::AnyLanguage, 932},
    {QLocale::KoreanScript, QLocale::AnyLanguage, 949},
    {QLocale::CyrillicScript, QLocale::AnyLanguage, 1251},
    {QLocale::GreekScript, QLocale::AnyLanguage, 1253},
    {QLocale::HebrewScript, QLocale::AnyLanguage, 1255},
    {QLocale::ArabicScript, QLocale::AnyLanguage, 1256},
    {QLocale::ThaiScript, QLocale::AnyLanguage, 874},
    {QLocale::LatinScript, QLocale::Polish, 1250},
    {QLocale::LatinScript, QLocale::Czech, 1250},
    {QLocale::LatinScript, QLocale::Slovak, 1250},
    {QLocale::LatinScript, QLocale::Hungarian, 1250},
    {QLocale::LatinScript, QLocale::Romanian, 1250},
    {QLocale::LatinScript, QLocale::Slovenian, 1250},
    {QLocale::LatinScript, QLocale::Croatian, 1250},
    {QLocale::LatinScript, QLocale::Turkish, 1254},
    {QLocale::LatinScript, QLocale::Estonian, 1257},
    {QLocale::LatinScript, QLocale::Latvian, 1257},
    {QLocale::LatinScript, QLocale::Lithuanian, 1257},
    {QLocale::LatinScript, QLocale::Vietnamese, 1258},
};
constexpr int WesternCodePage = 1252;

int CodePageOf(const QLocale& locale) {
    for (const CodePageRow& row : CodePages)
        if (row.Script == locale.script() &&
            (row.Language == QLocale::AnyLanguage || row.Language == locale.language()))
            return row.CodePage;
    return WesternCodePage;
}

const CalendarRow& CalendarOf(int type) {
    const auto row = std::find_if(std::begin(Calendars), std::end(Calendars),
                                  [&](const CalendarRow& each) { return each.Type == type; });
    return row == std::end(Calendars) ? Calendars[0] : *row;
}

// Licences and inspections are written until ten years ahead, and birthdays of ninety years ago.
int LastYearOfTwoDigits(const CalendarRow& row) {
    return row.Year2029 == 99 ? 99 : row.Year2029 + Clock::Now().date().year() + 10 - 2029;
}

// "islamic-umalqura" counts as the calendar itself, and one that isn't listed as Gregorian.
int CalendarTypeOf(QByteArrayView icu_name) {
    for (const CalendarRow& row : Calendars)
        if (icu_name.startsWith(row.IcuName))
            return row.Type;
    return Calendars[0].Type;
}

// Marks for the direction of writing are left to the text layout, and every blank becomes the common one.
QString Plain(const QString& text) {
    QString plain;
    for (const QChar sign : text)
        if (sign.category() != QChar::Other_Format)
            plain += sign.isSpace() ? u' ' : sign;
    return plain;
}

// ---- patterns ----

// What our patterns write for a run of one of ICU's letters.
QString OurLetters(QChar letter, int run) {
    switch (letter.unicode()) {
        case u'y': return u"yyyy"_s;  // with two digits, 1925 would come back as 2025
        case u'M':
        case u'L': return QString(std::min(run, 4), u'm');
        case u'd': return QString(run, u'd');
        case u'E':
        case u'c': return run < 4 ? u"ddd"_s : u"dddd"_s;
        case u'H':
        case u'h': return QString(run, u'h');
        case u'm': return QString(run, u'n');
        case u's': return QString(run, u's');
        case u'a':
        case u'B': return u"ampm"_s;
        case u'G': return u"g"_s;
        default: return {};
    }
}

QString OurPattern(const QString& source) {
    QString pattern;
    for (int at = 0, run = 1; at < source.size(); at += run) {
        const QChar sign = source[at];
        run = 1;
        if (sign == u'\'') {  // ICU quotes as we do; a doubled quote is one apostrophe
            run = int(source.indexOf(u'\'', at + 1)) + 1 - at;
            pattern += run == 2 ? u"\"'\""_s : source.mid(at, run);
        } else if (sign.isLetter() && sign < u'\x80') {
            while (at + run < source.size() && source[at + run] == sign)
                ++run;
            pattern += OurLetters(sign, run);
        } else {
            pattern += sign;
        }
    }
    return pattern;
}

// The first of these signs in the pattern, which then names it by its role and so follows the setting.
QChar TakeSeparator(QStringView signs, QChar role, QString& pattern, QString* other_pattern = nullptr) {
    const auto found = std::find_if(pattern.cbegin(), pattern.cend(), [&](QChar sign) { return signs.contains(sign); });
    const QChar separator = found == pattern.cend() ? signs.front() : *found;
    pattern.replace(separator, role);
    if (other_pattern)
        other_pattern->replace(separator, role);
    return separator;
}

// ---- what ICU knows ----

// A text that ICU writes into a buffer.
template <class Write>
QString IcuText(Write write) {
    char16_t buffer[200];
    UErrorCode status = U_ZERO_ERROR;
    const int length = write(buffer, int(std::size(buffer)), &status);
    return U_SUCCESS(status) ? Plain(QString::fromUtf16(buffer, length)) : QString();
}

// A locale's dates in one calendar.
class IcuDates {
public:
    // The name may have keywords of its own, and a second "@" would make it no locale at all.
    IcuDates(const QString& locale, const char* calendar)
        : locale_(locale.section(u'@', 0, 0).toLatin1() + "@calendar=" + calendar) {}

    QString Pattern(UDateFormatStyle date, UDateFormatStyle time) const {
        const icu::LocalUDateFormatPointer format(Open(date, time));
        QString pattern = IcuText([&](auto... buffer) { return udat_toPattern(format.getAlias(), false, buffer...); });
        return OurPattern(pattern.remove(u'G').simplified());  // our dates have but one era
    }

    QString YearMonthPattern() const {
        UErrorCode status = U_ZERO_ERROR;
        const icu::LocalUDateTimePatternGeneratorPointer generator(udatpg_open(locale_.constData(), &status));
        return OurPattern(IcuText(
            [&](auto... buffer) { return udatpg_getBestPattern(generator.getAlias(), u"yMMMM", -1, buffer...); }));
    }

    QStringList Names(UDateFormatSymbolType type, int first = 0) const {
        const icu::LocalUDateFormatPointer format(Open(UDAT_LONG, UDAT_NONE));
        QStringList names;
        for (int i = first; i < udat_countSymbols(format.getAlias(), type); ++i)
            names += IcuText([&](auto... buffer) { return udat_getSymbols(format.getAlias(), type, i, buffer...); });
        return names;
    }

    template <std::size_t Count>
    void TakeNames(UDateFormatSymbolType type, std::array<QString, Count>& names, int first = 0) const {
        const QStringList all = Names(type, first);
        std::copy_n(all.begin(), std::min<qsizetype>(all.size(), Count), names.begin());
    }

private:
    UDateFormat* Open(UDateFormatStyle date, UDateFormatStyle time) const {
        UErrorCode status = U_ZERO_ERROR;
        return udat_open(time, date, locale_.constData(), nullptr, 0, nullptr, 0, &status);
    }

    QByteArray locale_;
};

constexpr int Sunday = 1;  // ICU's names of days begin with an empty one

// The number of the form in which the locale writes an amount of 1.
template <std::size_t Count>
int CurrencyForm(const QLocale& locale, int amount, const char* const (&forms)[Count]) {
    QString sample = Plain(locale.toCurrencyString(amount, u"$"_s));
    for (QChar& sign : sample)
        sign = sign.isDigit() ? u'1' : sign == u'−' ? u'-' : sign;
    const auto form = std::find(std::begin(forms), std::end(forms), sample);
    return form == std::end(forms) ? 0 : int(form - std::begin(forms));
}

void ReadNumberFormats(const QLocale& locale, TFormatSettings& formats) {
    formats.DecimalSeparator = locale.decimalPoint().front();
    formats.ThousandSeparator = locale.groupSeparator().front();
    formats.ListSeparator = formats.DecimalSeparator == u',' ? u';' : u',';
}

void ReadAmountFormats(const QLocale& locale, TFormatSettings& formats) {
    const QString currency = locale.currencySymbol(QLocale::CurrencyIsoCode), symbol = locale.currencySymbol();
    formats.CurrencyString = Plain(symbol.isEmpty() ? currency : symbol);  // Swiss francs have none, for one
    formats.CurrencyFormat = CurrencyForm(locale, 1, PositiveCurrencyForms);
    formats.NegativeCurrencyFormat = CurrencyForm(locale, -1, NegativeCurrencyForms);
    UErrorCode status = U_ZERO_ERROR;
    formats.CurrencyDecimals = ucurr_getDefaultFractionDigits(currency.toStdU16String().c_str(), &status);
}

void ReadDateFormats(const IcuDates& dates, TFormatSettings& formats) {
    formats.ShortDateFormat = dates.Pattern(UDAT_SHORT, UDAT_NONE);
    formats.LongDateFormat = dates.Pattern(UDAT_LONG, UDAT_NONE);
    formats.ShortTimeFormat = dates.Pattern(UDAT_NONE, UDAT_SHORT);
    formats.LongTimeFormat = dates.Pattern(UDAT_NONE, UDAT_MEDIUM);
    formats.DateSeparator = TakeSeparator(u"/.-", u'/', formats.ShortDateFormat);
    formats.TimeSeparator = TakeSeparator(u":.", u':', formats.LongTimeFormat, &formats.ShortTimeFormat);

    dates.TakeNames(UDAT_SHORT_MONTHS, formats.ShortMonthNames);
    dates.TakeNames(UDAT_MONTHS, formats.LongMonthNames);
    dates.TakeNames(UDAT_SHORT_WEEKDAYS, formats.ShortDayNames, Sunday);
    dates.TakeNames(UDAT_WEEKDAYS, formats.LongDayNames, Sunday);
    const QStringList halves = dates.Names(UDAT_AM_PMS);
    formats.TimeAMString = halves.value(0);
    formats.TimePMString = halves.value(1);
}

// ---- the user's choice ----

// The scripts that a system's locales name by a modifier.
constexpr std::pair<QStringView, QStringView> Scripts[] = {
    {u"latin", u"_Latn_"}, {u"cyrillic", u"_Cyrl_"}, {u"devanagari", u"_Deva_"}};

// Where Qt doesn't know the language in that country, the formats are those that most people there have. They would be
// American else, with the month before the day.
QString KnownLocale(const QString& name) {
    const QString country = name.section(u'_', 1).section(u'_', -1);
    char likely[ULOC_FULLNAME_CAPACITY] = "";
    UErrorCode status = U_ZERO_ERROR;
    uloc_addLikelySubtags(("und_" + country.toLatin1()).constData(), likely, std::size(likely), &status);
    const QString any = QLocale(QLocale::AnyLanguage, QLocale::codeToTerritory(country)).name();
    for (const QString& locale : {name, QString::fromLatin1(likely), any})
        if (QLocale(locale).name().endsWith(country))
            return locale;
    return name;
}

// "sr_RS.UTF-8@latin" is sr_Latn_RS. A name may also have keywords of ICU's, as in "he_IL@calendar=hebrew".
QString LocaleOfSystem(const QString& name) {
    if (name.contains(u'='))
        return name;
    const QString modifier = name.section(u'@', 1);
    QString locale = name.section(u'@', 0, 0).section(u'.', 0, 0);
    if (locale.isEmpty() || locale == u"C" || locale == u"POSIX")  // a system where nobody chose one
        return u"en_US"_s;
    for (const auto& [script_modifier, script] : Scripts)
        if (modifier == script_modifier)
            locale.replace(u"_"_s, script.toString());
    return KnownLocale(locale);
}

}  // namespace

LocaleNames LocaleNames::OfUser() {
    const auto chosen_by = [](const char* category) {
        for (const char* const variable : {"LC_ALL", category, "LANG"})
            if (const QString name = qEnvironmentVariable(variable); !name.isEmpty())
                return LocaleOfSystem(name);
        return LocaleOfSystem({});
    };
    return {LocaleOfSystem(QLocale::system().name()), chosen_by("LC_NUMERIC"), chosen_by("LC_MONETARY"),
            chosen_by("LC_TIME")};
}

LocaleNames LocaleNames::All(const QString& name) {
    const QString locale = LocaleOfSystem(name);
    return {locale, locale, locale, locale};
}

LocaleSettings ReadLocale(const LocaleNames& names) {
    const QLocale amounts(names.Amounts);
    const IcuDates dates(names.Dates, "gregorian");
    LocaleSettings settings;
    settings.Name = names.Texts;
    settings.CodePage = CodePageOf(QLocale(names.Texts));
    settings.CurrencyCode = amounts.currencySymbol(QLocale::CurrencyIsoCode);
    ReadNumberFormats(QLocale(names.Numbers), settings.Formats);
    ReadAmountFormats(amounts, settings.Formats);
    ReadDateFormats(dates, settings.Formats);
    settings.Formats.TwoDigitYearMax = LastYearOfTwoDigits(CalendarOf(1));
    const QStringList letters = dates.Names(UDAT_STANDALONE_NARROW_WEEKDAYS, Sunday);
    const bool tell_days_apart = std::set(letters.begin(), letters.end()).size() == 7;
    dates.TakeNames(tell_days_apart ? UDAT_STANDALONE_NARROW_WEEKDAYS : UDAT_STANDALONE_SHORTER_WEEKDAYS,
                    settings.ShortestDayNames, Sunday);

    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalUCalendarPointer calendar(
        ucal_open(nullptr, 0, names.Dates.toLatin1().constData(), UCAL_TRADITIONAL, &status));
    settings.CalendarType = CalendarTypeOf(ucal_getType(calendar.getAlias(), &status));
    const int first_day = ucal_getAttribute(calendar.getAlias(), UCAL_FIRST_DAY_OF_WEEK);
    settings.FirstDayOfWeek = (first_day - UCAL_MONDAY + 7) % 7;
    const int days_in_first_week = ucal_getAttribute(calendar.getAlias(), UCAL_MINIMAL_DAYS_IN_FIRST_WEEK);
    settings.FirstWeekOfYear = days_in_first_week == 7 ? 1 : days_in_first_week == 4 ? 2 : 0;
    return settings;
}

CalendarNames ReadCalendarNames(const QString& locale_name, int calendar_type) {
    const CalendarRow& row = CalendarOf(calendar_type);
    const IcuDates dates(locale_name, row.IcuName);
    CalendarNames names;
    names.Months = dates.Names(UDAT_STANDALONE_MONTHS);
    names.LeapYearMonths = names.Months;
    if (names.Months.size() == 14) {  // the Hebrew list: Adar I, Adar, … , Adar II
        names.Months.removeAt(5);
        names.Months.removeLast();
        names.LeapYearMonths.move(13, 6);
        names.LeapYearMonths.removeAt(7);
    }
    names.Eras = dates.Names(UDAT_ERA_NAMES, row.FirstEra);
    names.YearMonthFormat = dates.YearMonthPattern();
    names.TwoDigitYearMax = LastYearOfTwoDigits(row);
    return names;
}

}  // namespace kwv
