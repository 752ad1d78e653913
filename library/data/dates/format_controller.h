// The formats in force, made ready for edits. They are made anew whenever the process formats, the system's settings or
// the library's texts change.
#pragma once

#include "library/data/dates/date_layout.h"
#include "platform/base/listeners.h"

namespace kwv {

struct EditFormats {
    QString CurrencyDisplayFormat;  // ",0.00 €;-,0.00 €"
    TqvDateTimeFormatInfo DateItems, TimeItems, DateTimeItems;
    QString StandardDateMask, StandardDateTimeMask;
    QString RegExprDateMask, RegExprDateTimeMask;
    QString MaskedDateFormat, MaskedDateTimeFormat;  // in which dates are written into the standard masks
};

class TqvFormatController {
public:
    TqvFormatController();
    TqvFormatController(const TqvFormatController&) = delete;
    TqvFormatController& operator=(const TqvFormatController&) = delete;

    const EditFormats& Formats() const { return formats_; }

    // Whether dates are written and read in the process formats. Usually they stand as the user's locale has them,
    // whatever order and separators the program has pinned for itself.
    bool UseRuntimeFormats() const { return use_runtime_formats_; }
    void SetUseRuntimeFormats(bool value);
    const TFormatSettings& DateFormats() const { return date_formats_; }  // numbers and names are those of the process

    int FirstWeekRule = 0;  // see TqvCustomCalendarTable::WeekNumber

    // Comes before FormatChanged, with the formats from before: what a person is typing was typed in those.
    Listeners<const TFormatSettings&> FormatChanging;
    Listeners<> FormatChanged;  // the formats are new
    Listeners<> TimeChanged;    // the system's clock was set

private:
    void Update();

    bool use_runtime_formats_ = false;
    EditFormats formats_;
    TFormatSettings date_formats_;
    Listening settings_, process_formats_, texts_;
};

TqvFormatController& GetFormatController();

}  // namespace kwv
