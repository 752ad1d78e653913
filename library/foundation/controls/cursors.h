// The cursors that the library adds to those of the system, and the hourglass.
#pragma once

#include "platform/windows/control.h"

namespace kwv {

constexpr TCursor crDragCopy = 2100, crFullScroll = 2101, crHorScroll = 2102, crVerScroll = 2103, crUpScroll = 2104,
                  crRightScroll = 2105, crDownScroll = 2106, crLeftScroll = 2107, crRemove = 2108, crVertSize = 2109,
                  crHorzSize = 2110, crMultiDrag = 2111, crLibraryNoDrop = 2112, crLibraryDrag = 2113,
                  crColorPicker = 2114, crMultiDragCopy = 2115, crHand = -2099;

void RegisterLibraryCursors();  // a step of start-up

// The hourglass, for as long as this lives. They nest; the cursor from before comes back with the end of the outermost.
class HourglassCursor {
public:
    HourglassCursor();
    ~HourglassCursor();
    HourglassCursor(const HourglassCursor&) = delete;
    HourglassCursor& operator=(const HourglassCursor&) = delete;
};

}  // namespace kwv
