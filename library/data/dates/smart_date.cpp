#include "library/data/dates/smart_date.h"

#include "library/base/library_strings.h"
#include "library/data/dates/date_arithmetic.h"

namespace kwv {

namespace {

TDateTime DaysFromToday(int days) { return Today() + days; }
TDateTime DayOfThisWeek(int day) { return GetWeekStart(Today()) + day; }
TDateTime NextWeekday(int weekday) { return GetWeekStart(Today() + 6, weekday); }  // today included
TDateTime MonthStart(int) { return GetMonthStart(Today()); }
TDateTime MonthEnd(int) { return GetMonthEnd(Today()); }
TDateTime ThisMoment(int) { return Now(); }

struct SmartWord {
    StringOf<LibraryStrings> Text;
    TDateTime (*Date)(int number);
    int Number = 0;
};

constexpr SmartWord Words[] = {
    {"qvSDateToday", DaysFromToday},
    {"qvSDateYesterday", DaysFromToday, -1},
    {"qvSDateTomorrow", DaysFromToday, 1},
    {"qvSDateSunday", NextWeekday, 0},
    {"qvSDateMonday", NextWeekday, 1},
    {"qvSDateTuesday", NextWeekday, 2},
    {"qvSDateWednesday", NextWeekday, 3},
    {"qvSDateThursday", NextWeekday, 4},
    {"qvSDateFriday", NextWeekday, 5},
    {"qvSDateSaturday", NextWeekday, 6},
    {"qvSDateFirst", DayOfThisWeek, 0},
    {"qvSDateSecond", DayOfThisWeek, 1},
    {"qvSDateThird", DayOfThisWeek, 2},
    {"qvSDateFourth", DayOfThisWeek, 3},
    {"qvSDateFifth", DayOfThisWeek, 4},
    {"qvSDateSixth", DayOfThisWeek, 5},
    {"qvSDateSeventh", DayOfThisWeek, 6},
    {"qvSDateBOM", MonthStart},
    {"qvSDateEOM", MonthEnd},
    {"qvSDateNow", ThisMoment},
};

// What follows the word: nothing, or a number of days with its sign.
std::optional<int> ReadDays(QString text) {
    text.remove(u' ');
    if (text.isEmpty())
        return 0;
    bool is_number = text.startsWith(u'+') || text.startsWith(u'-');
    const int days = is_number ? text.toInt(&is_number) : 0;
    return is_number ? std::optional(days) : std::nullopt;
}

SmartTextHandler& ApplicationsReader() {
    static SmartTextHandler reader;
    return reader;
}

}  // namespace

std::optional<TDateTime> ParseSmartDate(const QString& text) {
    const QString typed = text.trimmed();
    const SmartWord* longest = nullptr;
    qsizetype length = 0;
    for (const SmartWord& word : Words) {
        const QString name = LibraryString(word.Text);
        if (name.size() > length && typed.startsWith(name, Qt::CaseInsensitive)) {
            longest = &word;
            length = name.size();
        }
    }
    if (const auto days = longest ? ReadDays(typed.sliced(length)) : std::nullopt)
        return longest->Date(longest->Number) + *days;
    return ApplicationsReader() ? ApplicationsReader()(text) : std::nullopt;
}

QStringList SmartDateWords(bool with_time) {
    QStringList words;
    for (const SmartWord& word : Words)
        if (with_time || word.Date != ThisMoment)
            words += LibraryString(word.Text);
    return words;
}

void SetSmartTextHandler(SmartTextHandler reader) { ApplicationsReader() = std::move(reader); }

}  // namespace kwv
