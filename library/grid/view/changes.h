// Nothing in a view is laid out or repainted by the setter that makes it necessary. The view posts a change, and the
// grid carries it out at once, or when its lock ends. Of the changes that have gathered by then, those are dropped that
// are there twice or that a wider one covers.
//
// A layout that follows from settings or records waits longer: until the grid is next painted, or asked where something
// stands. So a thousand columns that come one by one cost one layout. For the code of a view this means:
//
//     width_ = value;
//     Changed(TqvViewChangeKind::Size);    // a setter: the layout waits from here on
//
//     ViewInfo().…                         // whoever needs a place: the layout is made now, unless an update is on
//
// Read what a layout may change, as the top row, only after that.
#pragma once

#include "library/grid/view/grid_kinds.h"
#include "platform/base/weak_link.h"

#include <QRegion>

#include <functional>
#include <unordered_map>
#include <vector>

namespace kwv {

class TqvCustomGridTableItem;
class TqvCustomGridView;

// How far a change of size reaches.
struct TqvGridSizeScope {
    bool ViewOnly = false;
    // The master keeps the height that it has measured for the view's row.
    bool KeepMaster = false;
    bool operator==(const TqvGridSizeScope&) const = default;
};

struct TqvGridFocusMove {
    int PreviousRow = -1, Row = -1;
    int PreviousRecord = -1, Record = -1;
    bool NewItemRowChanged = false;
};

struct TqvGridChange {
    enum Kinds : std::uint8_t {
        Repaint,
        Layout,
        // Forget the measured heights, then lay out.
        Size,
        // The rows are others. It never waits for the lock.
        Data,
        // Lay out and repaint one row, or one cell of it.
        Record,
        // It runs with the lock released: it scrolls to the record and opens the editor over its cell, which needs a
        // layout that is up to date. So may the application's handler.
        FocusedRecord,
    };

    explicit TqvGridChange(Kinds kind, TqvCustomGridView* view = nullptr) : Kind(kind), GridView(view) {}

    Kinds Kind;
    // Null for the whole grid. The changes of a view that dies are taken out of the queue.
    TqvCustomGridView* GridView;

    // Of Layout and Size. It may wait until somebody looks.
    bool MayWait = false;
    // Of Repaint. An empty one stands for the whole view.
    QRegion Region;
    // Of Size.
    TqvGridSizeScope Scope;
    // Of Record. Without an item it concerns the whole row.
    TqvGridRecordKind RecordKind = TqvGridRecordKind::Normal;
    int RowIndex = -1;
    WeakLink<TqvCustomGridTableItem> Item;
    // Of FocusedRecord.
    TqvGridFocusMove Focus;

    bool IsSameChange(const TqvGridChange& other) const;
    // Whether the other one, in the same batch, makes this one needless.
    bool IsCoveredBy(const TqvGridChange& other) const;
};

// Changes that wait, by their views, so that each is compared with few others.
class WaitingGridChanges {
public:
    bool IsEmpty() const { return by_view_.empty(); }
    // Whether there is a layout, and nothing that mustn't wait until somebody looks.
    bool MayWait() const { return has_layout_ && !is_urgent_; }
    // How many have been added since all were taken.
    int Count() const { return count_; }
    void Add(TqvGridChange change);
    // Those that no other one covers, in the order in which they were added. None is left.
    std::vector<TqvGridChange> Take();
    void RemoveOf(const TqvCustomGridView& view, int since = 0);
    void RemoveAll(int since);

private:
    struct Numbered {
        int Number;
        TqvGridChange Change;
    };
    bool IsCovered(const TqvGridChange& change) const;

    std::unordered_map<const TqvCustomGridView*, std::vector<Numbered>> by_view_;
    int count_ = 0;
    bool has_layout_ = false, is_urgent_ = false;
};

class GridChangeQueue {
public:
    // `await` is called when a layout begins to wait. It sees to it that CatchUp is called soon.
    GridChangeQueue(std::function<void(const TqvGridChange&)> execute, std::function<void()> await)
        : execute_(std::move(execute)), await_(std::move(await)) {}

    void Add(TqvGridChange change);
    void Lock();
    // The last one runs what has gathered. A change that throws doesn't keep the others from running.
    void Unlock();
    // The last one drops what has gathered.
    void Cancel();
    bool IsLocked() const { return locks_ > 0; }
    // Drops what the view has posted since the lock began.
    void DropGathered(const TqvCustomGridView& view) { waiting_.RemoveOf(view, first_gathered_); }
    // Called when the view ends.
    void RemoveView(const TqvCustomGridView& view);

    // Whether a layout waits that could be made now. During an update the old one stands.
    bool IsBehind() const { return !waiting_.IsEmpty() && locks_ == 0 && running_.empty() && following_data_ == 0; }
    // Has it made. Whoever only asks where something stands isn't met by the exception of a handler: that is reported.
    void CatchUp();

private:
    void Settle();
    void Process();

    std::function<void(const TqvGridChange&)> execute_;
    std::function<void()> await_;
    WaitingGridChanges waiting_;
    int first_gathered_ = 0;  // of the present lock
    bool is_awaited_ = false;
    // The batches that are being run, outermost first, each with its next change at the back.
    std::vector<std::vector<TqvGridChange>*> running_;
    int locks_ = 0;
    // The Data changes that are being carried out: nobody must have the old rows laid out meanwhile.
    int following_data_ = 0;
};

}  // namespace kwv
