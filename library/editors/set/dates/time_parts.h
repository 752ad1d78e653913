// A time of day as an editor shows it, "02:30:00 PM": its text, its mask, its parts, and what a typed character makes
// of a part. It knows no window. The date editor types its times by the same rule.
#pragma once

#include "library/data/dates/date_layout.h"
#include "platform/base/names_of.h"
#include "platform/values/variant.h"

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

// People type the separator that is nearest: 2.30 for 2:30, and 5-3-2024 or 5 3 2024 for 5/3/2024. The French write
// 14h30.
bool IsSameSeparator(char32_t typed, char32_t literal);

// The designator that begins with what is typed. AM and PM are typed everywhere: 下午 takes more keys.
std::optional<QString> DesignatorChosenBy(QChar letter, const TimeDesignators& words);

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
