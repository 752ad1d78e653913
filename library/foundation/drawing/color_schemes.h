// The colours of the Office11 look: those of the scheme that the native look shows, or mixed from the system colours.
// They are worked out when asked for, so that they always fit the present scheme.
#pragma once

#include "platform/values/colors.h"

namespace kwv {

enum class Office11ColorScheme : std::uint8_t { None, Blue, Olive, Silver };

// The numbers are those by which the painters know the colours.
enum class Office11 : std::uint8_t {
    Button = 0,  // also the heads and feet of calendars
    Tab = 1,
    TabArea1 = 2,  // also headers and bars, from this colour …
    TabArea2 = 3,  // … to this one
    GripDark = 18,
    GripLight = 19,
    SeparatorDark = 20,
    SeparatorLight = 21,
    FilterBox = 24,
    FilterBoxText = 28,
    HotBorder = 41,  // of what is hot, pressed or selected
    Selected1 = 42,  // the gradients of the same states
    Selected2 = 43,
    Pressed1 = 44,
    Pressed2 = 45,
    Text = 51,
    DisabledText = 52,
    GroupByBox = 55,
    ControlBorder = 57,
    GroupRow = 58,
    SelectedDay = 59,
    Border = 60,
    Spare = 61,
    OfficeRow = 62,  // a group row in the Office11 manner
    OfficeRowText = 63,
    OfficeRowLine = 64,
};

Office11ColorScheme CurrentOffice11ColorScheme();
inline bool Office11UsesThemeColors() { return CurrentOffice11ColorScheme() != Office11ColorScheme::None; }

TColor Office11Color(Office11 entry, Office11ColorScheme scheme);
inline TColor Office11Color(Office11 entry) { return Office11Color(entry, CurrentOffice11ColorScheme()); }

}  // namespace kwv
