// The keys that move through the rows and columns of the table view.
#include "library/grid/table/cell_selection.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/windows/keys.h"

namespace kwv {

// Left and Right mean the first of these that is possible: the next cell, collapsing or expanding, a step sideways.
// A block of cells that they extend ends with its row: on the other side of the next one it would be two whole rows.
void TqvGridTableController::DoKeyDown(int& key, ShiftState shift) {
    const Way way = key == VK_RIGHT ? Way::Forward : Way::Backward;
    const bool extends_block = shift.testFlag(Shift::Shift) && Selection().IsCellMultiSelect();
    if ((key == VK_LEFT || key == VK_RIGHT) &&
        FocusNextCell(way, extends_block ? CellMove::InRow : CellMove::FromRowWithCells))
        return;
    if ((key == VK_PRIOR && FocusIntoSpecialRows()) || (key == VK_NEXT && FocusOutOfSpecialRows()))
        return;
    if (key == VK_PRIOR && IsSpecialRowFocused())
        key = 0;
    TqvCustomGridTableController::DoKeyDown(key, shift);
    if (GridView().IsReleased())
        return;

    const bool goes_by_rows = shift.testFlag(Shift::Ctrl) || !FocusedRecordHasFocusableCells();
    switch (key) {
        case VK_HOME: goes_by_rows ? FocusFirstRecord() : FocusFirstCell(); break;
        case VK_END: goes_by_rows ? FocusLastRecord() : FocusLastCell(); break;
        case VK_LEFT:
        case VK_RIGHT: ScrollInDirection(key == VK_LEFT ? ScrollDirection::Left : ScrollDirection::Right); break;
        case VK_UP:
        case VK_DOWN: MoveFocusByRow(key, shift); break;
    }
}

void TqvGridTableController::MoveFocusByRow(int& key, ShiftState shift) {
    const Way way = key == VK_DOWN ? Way::Forward : Way::Backward;
    if (way == Way::Forward ? FocusOutOfSpecialRows() : FocusIntoSpecialRows())
        return;
    const int from = IsSpecialRowFocused() ? -1 : GetStartOfStep(way);
    const DetailMove details = shift.testFlag(Shift::Shift) ? DetailMove::Stay : DetailMove::Cross;
    if (!FocusNextRecord(from, way, Cycle::No, details) && IsSpecialRowFocused())
        key = 0;
    ShowFocusAtOnce();
}

}  // namespace kwv
