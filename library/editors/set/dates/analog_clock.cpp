#include "library/editors/set/dates/analog_clock.h"

#include "library/editors/set/dates/calendar_painting.h"
#include "platform/objects/class_info.h"

#include <QTime>

namespace kwv {

const ClassInfo& TqvClock::Info() {
    static const ClassInfo info = Describe<TqvClock>("TqvClock", TqvControl::Info())
                                      .Property("Color", &TqvClock::Color, &TqvClock::SetColor)
                                      .StoredUnless(&TqvClock::ParentColor)
                                      .Field("MinuteDotColor", &TqvClock::MinuteDotColor, clWindow)
                                      .Property("Time", &TqvClock::Time, &TqvClock::SetTime);
    return info;
}

void TqvClock::SetTime(TDateTime value) {
    if (std::exchange(time_, TimeOf(value)) != TimeOf(value))
        Invalidate();
}

void TqvClock::Paint(TCanvas& canvas) {
    const TColor color = EffectiveCalendarColor(Color(), Painter());
    canvas.FillRect(ClientRect(), color);
    TqvControl::Paint(canvas);
    const TimeParts time = DecodeTime(time_);
    Painter().DrawClockFace(canvas, GetClientBounds(), QTime(time.Hour, time.Minute, time.Second), color);
}

}  // namespace kwv
