#include "platform/values/dates.h"

#include "platform/base/clock.h"
#include "platform/base/errors.h"

#include <QDate>
#include <cmath>

namespace kwv {

namespace {

constexpr qint64 JulianDayZero = 2415019;  // 30 December 1899
constexpr double MillisecondsPerDay = 24 * 60 * 60 * 1000;
constexpr double FarDay = 3e6;  // beyond the years that can be written

struct Moment {
    double Day;
    int Milliseconds;
};

Moment MomentOf(TDateTime value) {
    const double day = std::trunc(value);
    const double time = std::abs(value - day);
    const int milliseconds = time > 0 ? int(std::lround(time * MillisecondsPerDay)) : 0;
    // The last half millisecond of a day belongs to the next one.
    return milliseconds < MillisecondsPerDay ? Moment{day, milliseconds} : Moment{day + 1, 0};
}

QDate DateFrom(double day) {
    return std::abs(day) < FarDay ? QDate::fromJulianDay(JulianDayZero + qint64(day)) : QDate();
}

std::optional<TDateTime> DaysOf(QDate date) {
    if (!date.isValid() || date.year() < 1 || date.year() > 9999)
        return std::nullopt;
    return double(date.toJulianDay() - JulianDayZero);
}

}  // namespace

std::optional<TDateTime> TryEncodeDate(int year, int month, int day) { return DaysOf(QDate(year, month, day)); }

TDateTime EncodeDate(int year, int month, int day) {
    if (const auto date = TryEncodeDate(year, month, day))
        return *date;
    throw EConvertError(u"There is no day %1-%2-%3"_tr.arg(year).arg(month).arg(day));
}

std::optional<TDateTime> TryEncodeTime(int hour, int minute, int second, int millisecond) {
    const QTime time(hour, minute, second, millisecond);
    return time.isValid() ? std::optional(time.msecsSinceStartOfDay() / MillisecondsPerDay) : std::nullopt;
}

TDateTime EncodeTime(int hour, int minute, int second, int millisecond) {
    if (const auto time = TryEncodeTime(hour, minute, second, millisecond))
        return *time;
    throw EConvertError(u"There is no time %1:%2:%3.%4"_tr.arg(hour).arg(minute).arg(second).arg(millisecond));
}

DateParts DecodeDate(TDateTime value) {
    const QDate date = DateFrom(MomentOf(value).Day);
    DateParts parts{};
    if (DaysOf(date))
        date.getDate(&parts.Year, &parts.Month, &parts.Day);
    return parts;
}

TimeParts DecodeTime(TDateTime value) {
    const QTime time = QTime::fromMSecsSinceStartOfDay(MomentOf(value).Milliseconds);
    return {time.hour(), time.minute(), time.second(), time.msec()};
}

int DayOfWeek(TDateTime value) { return DateFrom(MomentOf(value).Day).dayOfWeek() % 7 + 1; }

TDateTime DateOf(TDateTime value) { return MomentOf(value).Day; }
TDateTime TimeOf(TDateTime value) { return MomentOf(value).Milliseconds / MillisecondsPerDay; }
TDateTime DayWithTime(TDateTime day, TDateTime time) { return day < 0 ? day - time : day + time; }

TDateTime IncMonth(TDateTime value, int months) {
    if (const auto day = DaysOf(DateFrom(DateOf(value)).addMonths(months)))
        return DayWithTime(*day, TimeOf(value));
    throw EConvertError(u"%1 months from %2 is no date"_tr.arg(months).arg(DateToStr(value)));
}

TDateTime Now() {
    const QDateTime now = Clock::Now();
    return DayWithTime(DaysOf(now.date()).value_or(0), now.time().msecsSinceStartOfDay() / MillisecondsPerDay);
}

TDateTime Today() { return DateOf(Now()); }

}  // namespace kwv
