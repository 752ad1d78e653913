// The clock beside a calendar. It shows the time that it is given, and doesn't run.
#pragma once

#include "library/foundation/controls/control.h"
#include "platform/values/variant.h"

namespace kwv {

class TqvClock : public TqvControl {
public:
    using TqvControl::TqvControl;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TDateTime Time() const { return time_; }
    // Takes only the time of day.
    void SetTime(TDateTime value);
    // Kept for stored forms. The face has its own colours.
    TColor MinuteDotColor = clWindow;

protected:
    bool HasScrollBars() const override { return false; }
    bool MayFocus() const override { return false; }
    bool NeedsRedrawOnResize() const override { return true; }
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;

private:
    TDateTime time_ = 0;
};

}  // namespace kwv
