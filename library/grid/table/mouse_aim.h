// What the mouse is aimed at in a table view.
//
// Rows may move below it. A press first takes the focus, which ends the typing elsewhere, and that may post a record or
// set a filter. Before the release, others may add records or delete some. Press and release are meant for the record
// that stood below the mouse when the button went down, wherever that is now. So is the second press of a double click,
// whose first one may have moved the rows.
#pragma once

#include "library/grid/view/hit_test.h"

#include <optional>
#include <vector>

namespace kwv {

class RecordShift;
class TqvCustomGridRecordViewInfo;
class TqvCustomGridTableController;
class TqvGridTableDataCellViewInfo;

class GridMouseAim {
public:
    explicit GridMouseAim(TqvCustomGridTableController& controller) : controller_(controller) {}

    // Wherever a merged cell is hit, it stands for its first row: a click focuses that one, and so it selects that one.
    TqvGridHitTest HitAt(TPoint at) const;

    // Called at a press, while the rows are still those that the person sees.
    void Take(TPoint at, ShiftState shift);
    // Whether the press is still on its way, since the focus comes first.
    bool IsComing() const { return phase_ == Phase::Coming; }
    void Arrive();
    // No release comes to this view.
    void LetGo();
    // The press is over, and its release was no click. One that is still on its way isn't.
    void Forget();
    // Where the press belongs now, or none when its record isn't in view any more. At an empty place that has got a
    // record meanwhile, it only focuses that.
    std::optional<TPoint> FollowPress(TPoint at);
    // How far the pressed cell, or else its row, has moved since the press. Once the focus has gone on, only the view
    // itself is followed.
    TPoint Shift() const;
    bool IsAt(const TqvCustomGridRecord& record) const;
    // Whether another record or group is pressed than this one.
    bool IsElsewhere(const TqvCustomGridRecord& record) const {
        return phase_ != Phase::Over && target_->Record >= 0 && !IsAt(record);
    }

    // Whether this is the second press of a double click, whose first one went to the same record.
    bool IsSecondPressOn(const TqvGridTableDataCellViewInfo& cell) const;
    // A release on the pressed cell is a click, unless the press has opened its editor.
    enum class Click : std::uint8_t { None, OnCell, OnFocusedCell };
    void Await(Click click);
    // Called at the release. It is told once.
    Click TakeClickOn(const TqvGridTableDataCellViewInfo& cell);

    void RecordsMoved(const RecordShift& shift);

private:
    struct Target {
        int Record = -1;                             // none: the place was empty, or its record has gone
        int Level = 0;                               // with its first record, this tells a group
        WeakLink<TqvCustomGridRecord> Special = {};  // a row above the records
        WeakLink<TqvCustomGridTableItem> Item = {};
        int Position = 0;  // among the rows in view
        TPoint Corner = {};
        TPoint Site = {};               // on the screen: a detail moves with the rows of its master
        std::vector<int> Masters = {};  // how far below the top row each master has that detail, from the inside out
        bool IsSecond = false;          // press of a double click
        Click Awaited = Click::None;
        bool Is(const TqvCustomGridRecord& record) const;
    };
    bool HasMoved() const;
    TPoint SiteOnScreen() const;
    std::vector<int> PlacesInMasters() const;
    void BringBackInto(const TqvCustomGridRecord* master, std::size_t level);
    const TqvCustomGridRecordViewInfo* FindRow() const;
    TPoint CornerIn(const TqvCustomGridRecordViewInfo& row) const;

    TqvCustomGridTableController& controller_;
    std::optional<Target> target_;  // also after the release, for the second press
    enum class Phase : std::uint8_t { Over, Coming, Held } phase_ = Phase::Over;
};

}  // namespace kwv
