// How clicks and keys select the rows of a table view with OptionsSelection.MultiSelect. The selection itself, and the
// anchor from which a range reaches to the focused row, live in the data controller.
//
//                 click                            key that moves the focus
//     alone       selects only that row            selects only that row
//     Shift       selects from the anchor          selects from the anchor
//     Ctrl        toggles that row                 moves only the anchor; Ctrl+Space toggles the row
//     both        adds the rows from the anchor    as with Shift
//
// A press on a selected row changes nothing until its release, so that a drag can take the whole selection along.
#pragma once

#include "library/grid/view/hit_test.h"
#include "platform/windows/messages.h"

namespace kwv {

class TqvCustomGridTableController;

// What becomes of the rows outside a range that is selected.
enum class OtherRows : std::uint8_t { Clear, Keep };

class GridRecordSelection {
public:
    explicit GridRecordSelection(TqvCustomGridTableController& controller) : controller_(controller) {}
    virtual ~GridRecordSelection() = default;
    GridRecordSelection(const GridRecordSelection&) = delete;
    GridRecordSelection& operator=(const GridRecordSelection&) = delete;

    virtual void ClearSelection();
    virtual void SelectAll();
    virtual void SelectFocusedRecordOnly();
    // The same in the grid's focused view while that has MultiSelect. The focused row becomes the anchor.
    void SelectFocusedIfMultiSelect();
    void ToggleFocusedSelection();
    void SelectRangeFromAnchor(OtherRows others);
    // The same for the mouse, which has been pressed at `start`.
    virtual void SelectRange(OtherRows others, const TqvGridHitTest& start);
    // A row that doesn't exist is ignored.
    void SetSelectionAnchorRow(int row);
    // Called when the view loses the focus. A lone selected record has only followed the focus, and goes with it.
    void UnselectFocusedOnExit(TqvCustomGridRecord* record);

    // --- for the controller, after it has moved the focus

    struct FocusedCell {
        int Row = -1;
        WeakLink<TqvCustomGridTableItem> Item = {};
    };
    // The key is 0 when it has been used up.
    virtual void FollowKey(int key, ShiftState shift, const FocusedCell& before);
    void FollowMouseDown(const TqvGridHitTest& hit, ShiftState shift);
    void FollowMouseUp(const TqvGridHitTest& hit, ShiftState shift);
    void ClearPostponedUnselect() { is_unselect_postponed_ = false; }
    virtual void FocusedItemChanged() {}
    // Called when an item has been hidden or has left the view, before the focus passes on.
    virtual void ItemHidden(TqvCustomGridTableItem&) {}
    // Whether the focus follows the pressed mouse also without OptionsBehavior.PullFocusing.
    virtual bool NeedsPullFocusing() const { return false; }

protected:
    TqvCustomGridTableController& Controller() const { return controller_; }
    bool IsInFocusedMultiSelectView() const;

    virtual bool IsSelectionKey(int key, ShiftState shift, bool has_row_changed) const;
    virtual void ChangeSelectionByKey(int key, ShiftState shift);

    virtual bool ShouldSelectOnClick(const TqvGridHitTest& hit, ShiftState shift) const;
    virtual void SelectOnMouseDown(const TqvGridHitTest& hit, ShiftState shift);
    virtual void SelectOnMouseUp(const TqvGridHitTest& hit, ShiftState shift);
    virtual void SelectOnPlainClick(const TqvGridHitTest&) { SelectFocusedRecordOnly(); }
    virtual bool CanPostponeUnselect(ShiftState shift) const;
    virtual bool CtrlClickToggles() const { return true; }
    virtual bool ShiftCtrlKeepsSelection() const { return true; }

private:
    bool IsToggling(ShiftState shift) const;

    TqvCustomGridTableController& controller_;
    bool is_unselect_postponed_ = false;  // a selected row has been pressed
};

}  // namespace kwv
