// Where the navigator buttons of a tab control lie: the two arrows, the go button and the close button, in one block at
// an end of the row.
#pragma once

#include "library/pagecontrol/tab_types.h"

#include <vector>

namespace kwv {

// What a style says of its buttons. Widths run along the row of tabs, the height across it.
struct NavigatorMetrics {
    int ButtonHeight = 20;
    int ArrowWidth = 20;
    int GoDialogWidth = 12;
    int CloseWidth = 20;

    int ArrowGap = 0;     // between the two arrows
    int GoDialogGap = 0;  // between the go button and an arrow
    int CloseGap = 0;     // beside the close button
    int ToTabsGap = 0;

    // From the edges of the control.
    int OffsetAcross = 0;
    int OffsetAlong = 0;
};

struct NavigatorLayout {
    struct Entry {
        TqvPCNavigatorButton Button;
        TRect Rect;
    };
    std::vector<Entry> Buttons;  // from left to right, or downwards
    TRect Margins;               // what it takes from the edges of the control: from one, at its end of the row
};

NavigatorLayout LayOutNavigator(TqvPCNavigatorButtons buttons, const NavigatorMetrics& metrics, TSize control,
                                TqvTabPosition side, TqvPCNavigatorPosition position);

}  // namespace kwv
