#include "platform/values/date_pattern.h"
#include "platform/values/dates.h"

namespace kwv {

namespace {

class DateWriter {
public:
    DateWriter(TDateTime value, const TFormatSettings& formats, bool twelve_hours)
        : value_(value), date_(DecodeDate(value)), time_(DecodeTime(value)), formats_(formats),
          twelve_hours_(twelve_hours) {}

    QString Text(const DatePatternItem& item) const {
        switch (item.Kind) {
            case DatePatternItem::Literal: return item.Text;
            case DatePatternItem::Year: return Number(item.Length() > 2 ? date_.Year : date_.Year % 100, item);
            case DatePatternItem::Month:
                return Name(item, date_.Month, formats_.ShortMonthNames, formats_.LongMonthNames);
            case DatePatternItem::Day:
                return item.Length() > 2 ? Name(item, DayOfWeek(value_), formats_.ShortDayNames, formats_.LongDayNames)
                                         : Number(date_.Day, item);
            case DatePatternItem::Hour: return Number(twelve_hours_ ? (time_.Hour + 11) % 12 + 1 : time_.Hour, item);
            case DatePatternItem::Minute: return Number(time_.Minute, item);
            case DatePatternItem::Second: return Number(time_.Second, item);
            case DatePatternItem::Millisecond: return Number(time_.Millisecond, item);
            case DatePatternItem::AmPm: return HalfOfDay(item.Text);
            case DatePatternItem::DateSeparator: return Sign(formats_.DateSeparator);
            case DatePatternItem::TimeSeparator: return Sign(formats_.TimeSeparator);
            case DatePatternItem::Era:  // there is but one in this calendar
                return {};
        }
        return {};
    }

private:
    static QString Number(int number, const DatePatternItem& item) {
        return QString::number(number).rightJustified(item.Length(), u'0');
    }
    static QString Sign(QChar separator) { return separator.isNull() ? QString() : QString(separator); }

    template <class Names>
    static QString Name(const DatePatternItem& item, int number, const Names& short_names, const Names& long_names) {
        if (item.Length() < 3)
            return Number(number, item);
        return number == 0 ? QString() : (item.Length() == 3 ? short_names : long_names)[number - 1];
    }

    // "am/pm" and "a/p" are written as they stand, "ampm" stands for the locale's words.
    QString HalfOfDay(const QString& form) const {
        const bool afternoon = time_.Hour >= 12;
        if (form.contains(u'/'))
            return form.section(u'/', afternoon, afternoon);
        return afternoon ? formats_.TimePMString : formats_.TimeAMString;
    }

    TDateTime value_;
    DateParts date_;
    TimeParts time_;
    const TFormatSettings& formats_;
    bool twelve_hours_;
};

}  // namespace

QString FormatDateTime(const QString& pattern, TDateTime value, const TFormatSettings& formats) {
    const bool general = pattern.isEmpty() || SameText(pattern, u"c"_s);
    const auto items = ScanDatePattern(general && TimeOf(value) == 0 ? u"ddddd"_s : pattern, formats);
    const auto is_am_pm = [](const DatePatternItem& item) { return item.Kind == DatePatternItem::AmPm; };
    const DateWriter writer(value, formats, std::any_of(items.begin(), items.end(), is_am_pm));
    QString text;
    for (const DatePatternItem& item : items)
        text += writer.Text(item);
    return text;
}

QString DateToStr(TDateTime value) { return FormatDateTime(u"ddddd"_s, value); }
QString TimeToStr(TDateTime value) { return FormatDateTime(u"tt"_s, value); }
QString DateTimeToStr(TDateTime value) { return FormatDateTime(u"c"_s, value); }
QString DateTimeToIso(TDateTime value) { return FormatDateTime(u"yyyy'-'mm'-'dd'T'hh':'nn':'ss'.'zzz"_s, value); }

}  // namespace kwv
