#include "platform/base/errors.h"
#include "platform/values/date_pattern.h"
#include "platform/values/dates.h"

namespace kwv {

namespace {

struct Number {
    int Value = 0;
    int Digits = 0;
};

int Thousandths(Number decimals) { return int(decimals.Value * std::pow(10, 3 - decimals.Digits)); }

// What a text says of a day, in the order in which it stands there.
struct WrittenDate {
    std::optional<int> NamedMonth;
    std::vector<Number> Numbers;
    bool IsComplete() const { return Numbers.size() + NamedMonth.has_value() == 3; }
};

// Takes a date or a time off the front of a text.
class DateReader {
public:
    DateReader(const QString& text, const TFormatSettings& formats) : rest_(text), formats_(formats) {}

    bool AtEnd() const { return rest_.trimmed().isEmpty(); }
    // Many write one between the date and the time.
    void SkipComma() { Skip(u','); }
    std::optional<TDateTime> Date(YearOfOneDigit short_year = YearOfOneDigit::Read);
    // Where a date could stand as well, a time has to show what it is: by its separator, a word or AM and PM.
    std::optional<TDateTime> Time(bool has_to_show);

private:
    template <std::size_t Count>
    using Names = std::array<QString, Count>;

    void SkipBlanks() { rest_ = rest_.trimmed(); }
    bool Skip(QStringView text);
    bool Skip(QChar sign) { return Skip(QStringView(&sign, 1)); }
    bool SkipWordOf(QStringView pattern);
    // 14:30 is written everywhere, also where clocks have 14.30.
    bool IsAtHourEnd() const {
        const bool is_clear = formats_.TimeSeparator != formats_.DateSeparator;
        return rest_.startsWith(u':') || (is_clear && rest_.startsWith(formats_.TimeSeparator));
    }

    std::optional<Number> TakeNumber();
    template <std::size_t Count>
    std::optional<int> TakeName(const Names<Count>& short_names, const Names<Count>& long_names);
    bool TakePart(WrittenDate& date);
    std::optional<bool> TakeAfternoon();

    QStringView rest_;
    const TFormatSettings& formats_;
};

bool DateReader::Skip(QStringView text) {
    if (text.isEmpty() || !rest_.startsWith(text, Qt::CaseInsensitive))
        return false;
    rest_ = rest_.sliced(text.size());
    return true;
}

// The formats' own words, such as 年 in 2024年3月5日.
bool DateReader::SkipWordOf(QStringView pattern) {
    if (rest_.isEmpty() || rest_.front().isDigit())
        return false;
    for (const DatePatternItem& item : ScanDatePattern(pattern, formats_))
        if (item.Kind == DatePatternItem::Literal)
            for (const QStringView word : QStringView(item.Text).split(u' '))
                if (Skip(word))
                    return true;
    return false;
}

std::optional<Number> DateReader::TakeNumber() {
    constexpr int MostDigits = 9;
    Number number;
    for (; !rest_.isEmpty() && rest_.front().isDigit(); rest_ = rest_.sliced(1)) {
        if (++number.Digits > MostDigits)
            return std::nullopt;
        number.Value = number.Value * 10 + rest_.front().digitValue();
    }
    return number.Digits > 0 ? std::optional(number) : std::nullopt;
}

// The longest name that fits, counted from 1: 十一月 isn't 一月. People write "Nov" and "Nov." in every country.
template <std::size_t Count>
std::optional<int> DateReader::TakeName(const Names<Count>& short_names, const Names<Count>& long_names) {
    int found = 0;
    qsizetype length = 0;
    for (const Names<Count>* names : {&short_names, &long_names})
        for (std::size_t i = 0; i < Count; ++i) {
            QStringView name = (*names)[i];
            if (name.endsWith(u'.'))
                name.chop(1);
            if (name.size() <= length || !rest_.startsWith(name, Qt::CaseInsensitive))
                continue;
            if (name.front().isDigit() && name.back().isDigit())
                continue;  // some locales abbreviate months to numbers, which are read as such
            found = int(i) + 1;
            length = name.size();
        }
    rest_ = rest_.sliced(length);
    if (found == 0)
        return std::nullopt;
    Skip(u'.');
    Skip(u',');
    return found;
}

std::optional<bool> DateReader::TakeAfternoon() {
    SkipBlanks();
    const std::pair<QStringView, bool> words[] = {{formats_.TimeAMString, false},
                                                  {formats_.TimePMString, true},
                                                  {u"AM", false},
                                                  {u"PM", true},
                                                  {u"A.M.", false},
                                                  {u"P.M.", true},
                                                  {u"A", false},
                                                  {u"P", true}};
    for (const auto& [word, afternoon] : words)
        if (Skip(word))
            return afternoon;
    return std::nullopt;
}

// Takes the next word, number or sign, if it can belong to the date.
bool DateReader::TakePart(WrittenDate& date) {
    SkipBlanks();
    if (Skip(formats_.DateSeparator))
        return true;
    if (!date.IsComplete()) {
        if (!date.NamedMonth && (date.NamedMonth = TakeName(formats_.ShortMonthNames, formats_.LongMonthNames)))
            return true;
        const QStringView before = rest_;
        if (const auto number = TakeNumber()) {
            if (IsAtHourEnd()) {
                rest_ = before;  // it is the hour
                return false;
            }
            date.Numbers.push_back(*number);
            return true;
        }
    }
    return SkipWordOf(u"ddddd dddddd") || TakeName(formats_.ShortDayNames, formats_.LongDayNames);
}

std::optional<TDateTime> DateReader::Date(YearOfOneDigit short_year) {
    WrittenDate written;
    while (TakePart(written))
        ;
    const std::vector<Number>& numbers = written.Numbers;

    std::vector<DatePatternItem::Kinds> order;
    for (const DatePatternItem& item : ScanDatePattern(u"ddddd", formats_))
        if (item.Kind == DatePatternItem::Year || item.IsDayOfMonth() ||
            (item.Kind == DatePatternItem::Month && !written.NamedMonth))
            order.push_back(item.Kind);
    if (numbers.size() < order.size())
        std::erase(order, DatePatternItem::Year);
    if (numbers.size() != order.size())
        return std::nullopt;
    // 5 March 2024 is clear, whatever the order, and so is 5 March 24: no year has one digit.
    if (written.IsComplete() && written.NamedMonth &&
        (numbers[order[0] == DatePatternItem::Day ? 0 : 1].Digits > 2 ||
         (order[0] == DatePatternItem::Year && numbers[0].Digits == 1)))
        std::swap(order[0], order[1]);

    DateParts date{DecodeDate(Today()).Year, written.NamedMonth.value_or(0), 0};
    for (std::size_t i = 0; i < order.size(); ++i) {
        const auto [value, digits] = numbers[i];
        const bool is_year = order[i] == DatePatternItem::Year;
        if (is_year ? digits == 1 && short_year == YearOfOneDigit::Refuse : digits > 2)
            return std::nullopt;  // 0015 is a time
        if (is_year)
            date.Year = digits > 2 ? value : YearOfTwoDigits(value, formats_.TwoDigitYearMax);
        else
            (order[i] == DatePatternItem::Month ? date.Month : date.Day) = value;
    }
    return TryEncodeDate(date.Year, date.Month, date.Day);
}

std::optional<TDateTime> DateReader::Time(bool has_to_show) {
    std::optional<bool> afternoon = TakeAfternoon();
    bool shown = false;
    int parts[] = {0, 0, 0, 0};
    int count = 0;
    for (; count < 4; ++count) {
        SkipBlanks();
        if ((count > 0 && (Skip(formats_.TimeSeparator) || Skip(u':'))) || SkipWordOf(u"t tt"))
            shown = true;
        else if (count == 3 && !Skip(u'.') && !Skip(formats_.DecimalSeparator))
            break;
        SkipBlanks();
        const auto number = TakeNumber();
        if (!number)
            break;
        parts[count] = count < 3 ? number->Value : Thousandths(*number);
    }
    SkipWordOf(u"t tt");
    if (!afternoon)
        afternoon = TakeAfternoon();

    auto& [hour, minute, second, millisecond] = parts;
    if (count == 0 || (has_to_show && !shown && !afternoon) || (afternoon && hour > 12))
        return std::nullopt;
    if (afternoon)
        hour = hour % 12 + (*afternoon ? 12 : 0);
    return TryEncodeTime(hour, minute, second, millisecond);
}

// A reading that has to use up the whole text.
template <class Read>
std::optional<TDateTime> Whole(const QString& text, const TFormatSettings& formats, Read read) {
    DateReader reader(text, formats);
    const std::optional<TDateTime> value = read(reader);
    return reader.AtEnd() ? value : std::nullopt;
}

TDateTime ValueOr(std::optional<TDateTime> value, const QString& text, const QString& what) {
    if (value)
        return *value;
    throw EConvertError(u"'%1' is not a valid %2"_tr.arg(text, what));
}

}  // namespace

std::optional<TDateTime> TryStrToDate(const QString& text, const TFormatSettings& formats) {
    return Whole(text, formats, [](DateReader& reader) { return reader.Date(); });
}

std::optional<TDateTime> TryStrToTime(const QString& text, const TFormatSettings& formats) {
    return Whole(text, formats, [](DateReader& reader) { return reader.Time(false); });
}

std::optional<TDateTime> TryStrToDateTime(const QString& text, const TFormatSettings& formats,
                                          YearOfOneDigit short_year) {
    const auto both = Whole(text, formats, [=](DateReader& reader) {
        const auto date = reader.Date(short_year);
        if (!date || reader.AtEnd())
            return date;
        reader.SkipComma();
        const auto time = reader.Time(true);
        return time ? std::optional(DayWithTime(*date, *time)) : std::nullopt;
    });
    return both ? both : Whole(text, formats, [](DateReader& reader) { return reader.Time(true); });
}

TDateTime StrToDate(const QString& text) { return ValueOr(TryStrToDate(text), text, u"date"_tr); }
TDateTime StrToDateTime(const QString& text) { return ValueOr(TryStrToDateTime(text), text, u"date and time"_tr); }

std::optional<TDateTime> TryIsoToDateTime(QString text) {
    TFormatSettings formats;
    formats.ShortDateFormat = u"yyyy-mm-dd"_s;
    text = text.trimmed();
    return text.indexOf(formats.DateSeparator) == 4 ? TryStrToDateTime(text.replace(u'T', u' '), formats)
                                                    : std::nullopt;
}

int YearOfTwoDigits(int digits, int limit) { return limit - (limit - digits) % 100; }

}  // namespace kwv
