#include "library/data/dates/calendar_text.h"

#include "library/base/locale.h"
#include "platform/values/date_pattern.h"

namespace kwv {

using Item = DatePatternItem;

// ---- writing ----

namespace {

CalendarNames NamesIn(const TqvCustomCalendarTable& calendar) { return NamesInCalendar(int(calendar.Kind)); }

QStringList MonthsOf(int year, int era, const TqvCustomCalendarTable& calendar) {
    const CalendarNames names = NamesIn(calendar);
    return calendar.MonthCount(year, era) == names.Months.size() ? names.Months : names.LeapYearMonths;
}

QString Padded(int number, const Item& item) { return QString::number(number).rightJustified(item.Length(), u'0'); }

}  // namespace

QString FormatInCalendar(const QString& pattern, TDateTime date, const TqvCustomCalendarTable& calendar) {
    const TqvCalendarDate parts = calendar.Decompose(date);
    const auto text_of = [&](const Item& item) {
        switch (item.Kind) {
            case Item::Era:  // goes without saying where there is but one
                return calendar.Eras.size() > 1 ? NamesIn(calendar).Eras.value(parts.Era) : QString();
            case Item::Year: return item.Length() > 2 ? QString::number(parts.Year) : Padded(parts.Year % 100, item);
            case Item::Month:
                return item.Length() > 2 ? MonthsOf(parts.Year, parts.Era, calendar).value(parts.Month - 1)
                                         : Padded(parts.Month, item);
            case Item::Day: return item.IsDayOfMonth() ? Padded(parts.Day, item) : FormatDateTime(item.Text, date);
            case Item::DateSeparator: return FormatDateTime(u"/"_s, date);
            default: return item.Text;
        }
    };
    QString text;
    for (const Item& item : ScanDatePattern(pattern, FormatSettings()))
        text += text_of(item);
    return text.simplified();
}

QString GetMonthNameOfYear(int year, int month, const TqvCustomCalendarTable& calendar) {
    return calendar.CheckMonth(year, month) ? MonthsOf(year, -1, calendar).value(month - 1) : QString();
}

QString GetMonthNameText(TDateTime date, const TqvCustomCalendarTable& calendar) {
    return FormatInCalendar(u"mmmm"_s, date, calendar);
}

QString GetMonthYearCaption(TDateTime date, const TqvCustomCalendarTable& calendar) {
    return FormatInCalendar(NamesIn(calendar).YearMonthFormat, date, calendar);
}

QString GetYearText(TDateTime date, const TqvCustomCalendarTable& calendar) {
    return FormatInCalendar(u"yyyy"_s, date, calendar);
}

QString DateToDayText(TDateTime date) { return FormatInCalendar(u"d"_s, date, GetLocaleCalendarTable()); }

QString GetWeekDayName(int index, int charset) {
    if (index < 1 || index > 7)
        return {};
    const auto& names = Locale().ShortestDayNames;
    const QString name = names[std::size_t(index % 7)];
    std::set<QString> first, last;
    for (const QString& each : names) {
        first.insert(each.left(1));
        last.insert(each.right(1));
    }
    return IsSpecialCharsetText(charset, name) && last.size() >= first.size() ? name.right(1) : name.left(1);
}

// ---- reading ----

namespace {

// Takes the longest of these names out of a text.
QString TakeName(QString& text, const QStringList& names) {
    QString longest;
    for (const QString& name : names)
        if (name.size() > longest.size() && text.contains(name, Qt::CaseInsensitive))
            longest = name;
    if (!longest.isEmpty())
        text.replace(longest, u" "_s, Qt::CaseInsensitive);
    return longest;
}

// The sum of the letters from Alef on; 0 for a text without them.
int HebrewNumber(const QString& text) {
    constexpr int Alef = u'\u05D0';
    // clang-format off
    constexpr int Values[] = {1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 20,  20,  30, 40,
                              40, 50, 50, 60, 70, 80, 80, 90, 90, 100, 200, 300, 400};
    // clang-format on
    int sum = 0;
    for (const QChar sign : text) {
        const int place = sign.unicode() - Alef;
        if (place >= 0 && place < int(std::size(Values)))
            sum += Values[place];
    }
    return sum;
}

}  // namespace

std::optional<int> DayNumberFromText(const QString& text) {
    if (const int number = HebrewNumber(text))
        return number;
    bool is_number;
    const int number = text.toUShort(&is_number);
    return is_number ? std::optional(number) : std::nullopt;
}

// Names come first: the letters of some are a number as well.
std::optional<int> MonthNumberFromText(int year, const QString& text, const TqvCustomCalendarTable& calendar) {
    QStringList names = MonthsOf(year, -1, calendar);
    const int count = int(names.size());
    if (calendar.AlgorithmKind() == CalendarAlgorithm::Solar)
        for (const auto* const usual : {&FormatSettings().LongMonthNames, &FormatSettings().ShortMonthNames})
            names.append(QStringList(usual->begin(), usual->end()));
    const auto is_text = [&](const QString& name) { return SameText(name, text); };
    const auto name = std::ranges::find_if(names, is_text);
    return name == names.end() ? DayNumberFromText(text) : int(name - names.begin()) % count + 1;
}

std::optional<int> YearNumberFromText(const QString& text, const TqvCustomCalendarTable& calendar) {
    if (const int number = HebrewNumber(text))
        return 5000 + number;  // letters leave out the thousands
    const auto year = DayNumberFromText(text);
    return year && text.size() <= 2 ? YearOfTwoDigits(*year, NamesIn(calendar).TwoDigitYearMax) : year;
}

std::optional<TDateTime> ReadInCalendar(const QString& text, const TqvCustomCalendarTable& calendar) {
    const CalendarNames names = NamesIn(calendar);
    const QStringList eras = names.Eras.first(std::min(names.Eras.size(), qsizetype(calendar.Eras.size())));
    QString rest = text;
    const int era = int(eras.indexOf(TakeName(rest, eras)));
    const QString month_name = TakeName(rest, names.Months + names.LeapYearMonths);
    QStringList words = rest.replace(FormatSettings().DateSeparator, u' ').split(u' ', Qt::SkipEmptyParts);

    std::optional<int> year, month, day;
    for (const Item& item : ScanDatePattern(u"ddddd", FormatSettings())) {
        const bool is_month = item.Kind == Item::Month && month_name.isEmpty();
        if (words.isEmpty() || !(item.Kind == Item::Year || is_month || item.IsDayOfMonth()))
            continue;
        const QString word = words.takeFirst();
        if (item.Kind == Item::Year)
            year = YearNumberFromText(word, calendar);
        else
            (is_month ? month : day) = DayNumberFromText(word);
    }
    if (year && !month_name.isEmpty())
        month = int(MonthsOf(*year, era, calendar).indexOf(month_name)) + 1;
    if (!year || !month || !day)
        return std::nullopt;

    const auto date = calendar.Compose({era, *year, *month, *day});
    if (!date || words.isEmpty())
        return date;
    const auto time = TryStrToTime(words.join(u' '));
    return time ? std::optional(DayWithTime(*date, *time)) : std::nullopt;
}

}  // namespace kwv
