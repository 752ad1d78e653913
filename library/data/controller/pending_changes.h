// All that has changed in a data controller since its rows were worked out, and what follows from it.
//
// Whoever changes something only notes it here. Which work can be spared is decided by Plan, from all of it together:
// a shortcut that is right for one change is often wrong beside another.
#pragma once

#include "library/data/controller/controller_settings.h"
#include "library/data/controller/table/record_shift.h"

#include <QFlags>
#include <functional>
#include <vector>

namespace kwv {

class TqvCustomDataField;

enum class ViewChange {
    Values = 1 << 0,       // of known fields
    RecordCount = 1 << 1,  // known records came or went
    Everything = 1 << 2,   // any record, or the rules by which they are shown
    Sorting = 1 << 3,
    Grouping = 1 << 4,
    Expansion = 1 << 5,
    AllExpanded = 1 << 6,  // also the groups that are still to come
    Focus = 1 << 7,
    FocusIfHidden = 1 << 8,  // when a filter leaves no row focused, the first one gets the focus
    Selection = 1 << 9,
    Summary = 1 << 10,
    Layout = 1 << 11,
};
Q_DECLARE_FLAGS(ViewChanges, ViewChange)
Q_DECLARE_OPERATORS_FOR_FLAGS(ViewChanges)

// What waits to be reported. Data goes in place of Layout, and with it concerns all rows.
enum class Report {
    Data = 1 << 0,
    Layout = 1 << 1,
    EditedRecord = 1 << 2,
    Focus = 1 << 3,
    Selection = 1 << 4,
    Search = 1 << 5,
    Bookmark = 1 << 6,
    Grouping = 1 << 7,
    Sorting = 1 << 8,
    Summary = 1 << 9,
    FocusedRow = 1 << 10,  // the focused record has moved with the others
};
Q_DECLARE_FLAGS(Reports, Report)
Q_DECLARE_OPERATORS_FOR_FLAGS(Reports)

// How the controller is set up at the moment.
struct ViewFacts {
    using OfField = std::function<bool(const TqvCustomDataField&)>;
    OfField Arranges;  // whether its values have a say in the filters or the order
    OfField IsSummed;

    int RecordCount = 0, GroupCount = 0;
    bool HasFailed = false;        // the last calculation did
    bool ArrangesOnlyAll = false;  // as a source that sorts them, and handlers that may look at other records
    bool HandlersSum = false;      // they count on seeing all records
    bool SumsSelection = false;
    bool IsMultiSelect = false;
    bool IsGrouped = false;
    bool OrdersGroups = false;  // by summaries: now, or until now
    TqvDataControllerOptions Options;
};

// The work to be done, in the order in which it is done.
struct ViewPlan {
    enum class ListWork {
        None,
        MoveRecords,
        Sort,    // the same records
        Rebuild  // filter and sort
    };
    enum class SumWork {
        None,
        Touched,  // the footers of the changed fields, and the groups that have lost their values
        All
    };

    bool CollapsesAll = false;
    ListWork List = ListWork::None;
    std::vector<int> Records;  // to be moved
    bool ExpandsAll = false;
    SumWork Sums = SumWork::None;
    std::vector<const TqvCustomDataField*> Fields;  // that have changed; null: any
    bool MovesRows = false;                         // so that focus and selection have to find theirs again
    bool Sorts = false;
    bool FocusesTopRow = false, FocusesIfHidden = false;
    Reports Reported;
};

class PendingChanges {
public:
    bool IsEmpty() const { return !changes_; }
    bool Has(ViewChanges changes) const { return changes_ & changes; }
    // Whether records may stand in other rows afterwards.
    bool MayMoveRecords() const;

    void Add(ViewChanges changes) { changes_ |= changes; }
    void Remove(ViewChange change) { changes_.setFlag(change, false); }
    void RecordChanged(int record, const TqvCustomDataField* field);  // null: any of its fields
    void RecordAdded(int record);
    void RecordDeleted();
    void RecordsMoved(const RecordShift& shift);
    void FieldRemoved(const TqvCustomDataField& field);

    ViewPlan Plan(const ViewFacts& view) const;

private:
    static constexpr int MostRecords = 1000;

    // Beyond these, sorting all is as fast as moving each.
    static int MostMoved(const ViewFacts& view);
    void NoteRecord(int record);
    bool HasField(const ViewFacts::OfField& test) const;
    ViewPlan::ListWork ListWorkFor(const ViewFacts& view) const;
    ViewPlan::SumWork SumWorkFor(const ViewFacts& view, ViewPlan::ListWork list) const;
    bool ChangesSummaries(const ViewFacts& view) const;
    Reports ReportsFor(const ViewFacts& view, const ViewPlan& plan) const;

    ViewChanges changes_;
    int record_count_ = 0;      // changed, new and deleted ones; not counted beyond MostRecords
    std::vector<int> records_;  // changed and new ones, as far as they are counted
    std::vector<const TqvCustomDataField*> fields_;
};

}  // namespace kwv
