// Where the tabs of a tab control lie: in one row that scrolls, or in several balanced rows, on any side of the page.
// Sizes and settings go in, rectangles come out; no window is needed.
#pragma once

#include "library/pagecontrol/tab_types.h"

#include <functional>
#include <vector>

namespace kwv {

// What the control's properties and its painter say. Tabs are counted by visible index.
struct TabLayoutSettings {
    TabOrientation Orientation;
    TqvPCOptions Options;
    bool MultiLine = false;
    bool RaggedRight = false;
    bool ScrollOpposite = false;
    bool MovesMainTabRowToPage = true;
    int MaxRotatedTabWidth = 0;  // 0: any
    int MainTab = -1;
    int FirstShownTab = 0;  // as far as a single row can be scrolled to there
    int TabToReveal = -1;   // a single row is scrolled on no further than it takes to show this one whole

    std::vector<int> TabWidths;  // in the direction in which the caption reads
    int TabHeight = 0;
    TPoint Spacing;  // X between tabs, Y between rows; the other way round when the tabs are rotated
    std::function<int(int visible_index)> MinTabWidth;
    std::function<TqvPCTabsArea(TqvPCNavigatorButtons)> TabsArea;
};

struct TabPlace {
    TRect NormalRect;    // empty for a tab that is scrolled out of the row
    int Width = 0;       // in the direction in which the caption reads, after the row was justified
    int LayoutRow = 0;   // counted in the order of the tabs
    int DisplayRow = 0;  // counted from the top or left of the control
};

struct TabLayout {
    std::vector<TabPlace> Tabs;  // by visible index
    TabRange Shown;              // with several rows: all
    bool AllTabsFit = true;      // those from the first shown one on
    int TabHeight = 0;
    int RowExtent = 0;   // of every tab across its row
    int WidestTab = -1;  // the one that gives rotated tabs their extent
    int RowCount = 0;
    int NearRowCount = 0;  // display rows below this number lie above or left of the page
    TRect NearRowsRect;
    TRect FarRowsRect;
    TqvPCNavigatorButtons NavigatorButtons;
    TqvPCTabsArea Area;

    // The shown tabs of each display row.
    std::vector<TabRange> GetDisplayRowBounds() const;
};

TabLayout LayOutTabs(const TabLayoutSettings& settings);

// By how much a single row is too short for all tabs; negative when it has room to spare.
int MissingRowLength(const TabLayoutSettings& settings);

}  // namespace kwv
