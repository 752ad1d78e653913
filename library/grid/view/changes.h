// Nothing in a view is laid out or repainted by the setter that makes it necessary. The view posts a change, and the
// grid carries it out: at once, or when its lock ends. Of the changes that have gathered by then, those are dropped
// that are there twice or that a wider one covers.
#pragma once

#include "library/grid/view/grid_kinds.h"
#include "platform/base/weak_link.h"

#include <QRegion>

#include <functional>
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
        // It runs with the lock released.
        FocusedRecord,
    };

    explicit TqvGridChange(Kinds kind, TqvCustomGridView* view = nullptr) : Kind(kind), GridView(view) {}

    Kinds Kind;
    // Null for the whole grid. The changes of a view that dies are taken out of the queue.
    TqvCustomGridView* GridView;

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

class GridChangeQueue {
public:
    explicit GridChangeQueue(std::function<void(const TqvGridChange&)> execute) : execute_(std::move(execute)) {}

    void Add(TqvGridChange change);
    void Lock() { ++locks_; }
    // The last one runs what has gathered. A change that throws doesn't keep the others from running.
    void Unlock();
    // The last one drops what has gathered.
    void Cancel();
    bool IsLocked() const { return locks_ > 0; }
    void RemoveViewChanges(const TqvCustomGridView& view);

private:
    void Process();

    std::function<void(const TqvGridChange&)> execute_;
    std::vector<TqvGridChange> waiting_;
    // The batches that are being run, outermost first, each with its next change at the back.
    std::vector<std::vector<TqvGridChange>*> running_;
    int locks_ = 0;
};

}  // namespace kwv
