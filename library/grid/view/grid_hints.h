// The hint of a cell: a window that lies over the cell's text and shows all of it, until the mouse leaves the cell.
//
// A new layout has other cells. What the mouse has called up at the one before, its hint, its light or its press, goes
// on at the one that takes its place.
#pragma once

#include "library/grid/view/view_cell_view_info.h"
#include "platform/windows/hints.h"

namespace kwv {

class GridHints {
public:
    explicit GridHints(TqvCustomGridController& controller) : controller_(controller) {}

    // Nothing unless the controller can show a hint, nor when the same one is there already.
    void ShowHint(TqvCustomGridViewCellViewInfo& cell, const TqvGridCellHint& hint, const TFont& font);
    void HideHint();

    // Called when a hot or pressed cell leaves, or that of the hint.
    void CellLeaves(TqvCustomGridViewCellViewInfo& cell, std::optional<TqvGridHitCode> code);
    // Called when the next layout stands.
    void FollowLayout();

    // Each is null while no hint is shown.
    TqvCustomGridViewCellViewInfo* Cell() const { return cell_; }
    THintWindow* Window() const { return cell_ ? window_.get() : nullptr; }

private:
    TRect PlaceOnScreen(const TqvGridCellHint& hint) const;
    void Watch();

    TqvCustomGridController& controller_;
    // A cell that leaves hides its hint.
    TqvCustomGridViewCellViewInfo* cell_ = nullptr;
    TqvGridCellHint shown_;
    // Of the cell that has left; None, unless it had captured the mouse.
    std::optional<TqvGridHitCode> left_cell_;
    Owned<THintWindow> window_;
    Owned<TTimer> checker_;
    MouseTracking tracking_;
};

}  // namespace kwv
