// A time of day as an editor shows it, "02:30:00 PM": its text, its mask, its parts, and what a typed character makes
// of a part. It knows no window. The date editor types its times by the same rule.
#pragma once

#include "library/data/dates/date_layout.h"
#include "platform/base/names_of.h"
#include "platform/values/variant.h"

#include <functional>
#include <optional>

namespace kwv {

enum class TqvTimeEditTimeFormat : std::uint8_t { HourMinSec, HourMin, Hour };
template <>
struct NamesOf<TqvTimeEditTimeFormat> {
    static constexpr const char* Names[] = {"tfHourMinSec", "tfHourMin", "tfHour"};
};

enum class TimePart : std::uint8_t { Hours, Minutes, Seconds, AmPm };

constexpr int SecondsPerDay = 86400;
// What one step in a part is worth.
constexpr int SecondsOf(TimePart part) { return std::array{3600, 60, 1, SecondsPerDay / 2}[std::size_t(part)]; }

struct TimeDesignators {
    QString Am, Pm;
};
// A locale that has none gets "AM" and "PM": twelve hours without them would lose half the day.
TimeDesignators GetTimeDesignators(AmPmStyle style = AmPmStyle::OfLocale);

// Positions count from 1, as those of a mask do.
struct TqvTimePartInfo {
    TimePart Part = TimePart::Hours;
    int Start = 1, Length = 2;
    AmPmStyle DesignatorKind = AmPmStyle::OfLocale;
    bool Use24HourFormat = true;
};

// Each part has two digits and a fixed place. The separator and the designators are the locale's.
struct TimeLayout {
    TqvTimeEditTimeFormat Format = TqvTimeEditTimeFormat::HourMinSec;
    bool Use24HourFormat = true;

    // The characters before the designator and its blank: 8, 5 or 2.
    int DigitsLength() const { return 8 - 3 * int(Format); }
    // A separator belongs to the part behind it, and what lies beyond the text to the last part.
    TimePart PartAt(int position) const;
    int StartOf(TimePart part) const;

    QString EditMask() const;
    QString TextOf(TDateTime time) const;
    // The seconds since midnight in a text of this layout. Before a designator the hour 00 counts as 12. A text that
    // is no time gives 0.
    int SecondsIn(const QString& text) const;
};

// People type the separator that is nearest: 2.30 for 2:30, and 5-3-2024 or 5 3 2024 for 5/3/2024. Many put a comma
// between a date and its time, where a blank is meant, and the French write 14h30.
bool IsSameSeparator(char32_t typed, char32_t literal);

// Where a text has its time. Positions without one answer nothing.
using TimePartAt = std::function<std::optional<TqvTimePartInfo>(int position)>;

// The part of this kind, from a position on.
std::optional<TqvTimePartInfo> FindTimePart(const QString& text, TimePart kind, const TimePartAt& part_at,
                                            int from = 1);

// Follows what is typed where the clock has twelve hours, and finds the hours of the other clock in it: 14:30, 21:30,
// 00:15. Each digit by itself would make 4:30 of the first. And 12:30 is half past noon until somebody says AM.
class TypedHourOf24 {
public:
    // Answers the hour with the character that makes it one.
    std::optional<int> Add(QChar typed, int position, const std::optional<TqvTimePartInfo>& part);

private:
    QString typed_;  // since the first digit of the hour
};

// No hour of two digits begins with 7, so this key writes 07 and leads on behind that. Backspace takes back what the
// key has written: the caret goes before both digits.
class PartOfOneKey {
public:
    // Told of each key, with the caret before and behind it, and the part before which it stood. Answers where the
    // caret belongs, if that is elsewhere.
    std::optional<int> Add(QChar typed, int before, int behind, const std::optional<TqvTimePartInfo>& part);

private:
    struct Place {
        int Start, End;
    };
    std::optional<Place> written_;  // by the last key
};

// The text with this hour, from 0 to 23, as its own clock has it.
QString WithHour(QString text, int hour, const TimePartAt& part_at);

// "2:30 PM" is also typed where the clock has 24 hours. Answers which hour the letter makes of 2.
std::optional<int> HourWithDesignator(int hour, QChar letter);

// The text after a character was typed, and before it is written.
struct TypedTime {
    QString Text;
    int Position = 0;  // Where the caret stands now.
    QChar Character;   // What is still to be written there. Null: nothing.
};

// Keeps the part valid: 7 typed over the 1 of "15" gives "07". Nothing when the character is refused.
std::optional<TypedTime> TypeIntoTimePart(const QString& text, int position, QChar character,
                                          const TqvTimePartInfo& part);

}  // namespace kwv
