// Records that the application keeps itself, such as those of a database. A data controller shows them, and asks for a
// value each time it needs one.
//
// The source calls each record by a number of its own, which stays the same while others come and go, unless it has
// record IDs. One source can serve several controllers, such as those below different records of another one. It learns
// which one asks, and `controller.Details().GetMasterRecordIndex()` says below which record that stands.
#pragma once

#include "platform/base/weak_link.h"
#include "platform/values/variant.h"

#include <optional>
#include <vector>

namespace kwv {

class TqvCustomDataController;

class TqvCustomRecordSource : public Linkable {
public:
    TqvCustomRecordSource() = default;
    virtual ~TqvCustomRecordSource();  // its controllers are empty afterwards

    // The numbers of all, in their order. A new record that somebody is still typing is one of them, or else it goes.
    virtual std::vector<int> LoadRecords(const TqvCustomDataController&) = 0;
    virtual int AppendSourceRecord(const TqvCustomDataController&) = 0;  // answers its number
    virtual void DeleteSourceRecord(int record) = 0;

    // Without this, new records come last.
    virtual bool CanInsert() const { return false; }
    virtual int InsertRecord(const TqvCustomDataController& controller, int /*before*/) {
        return AppendSourceRecord(controller);
    }

    // By which number the functions below and ValueChanged call an item of the controller. It is the item's ID: columns
    // are numbered from 0 as they are made, and keep that number when they change places.
    virtual int GetItemHandle(const TqvCustomDataController& controller, int item) const;

    // An empty cell is Null. An empty Variant will do as well.
    // What it throws is shown once, and only that cell stays empty. Its record can't be edited then, since Esc couldn't
    // bring it back.
    virtual Variant GetValue(int record, int item) = 0;
    virtual QString GetDisplayText(int record, int item) { return GetValue(record, item).ToString(); }
    // For an item of numbers or dates, what was typed as a text arrives as one. What was typed into the new-item row
    // comes when that is posted. If a value is refused then, the record that was made for it is deleted again.
    virtual void SetValue(int record, int item, const Variant& value) = 0;

    // What the application knows a record by, such as its key. Null when it has nothing of the kind. A record may get
    // its ID, or another one, when it takes a value or is posted.
    virtual Variant GetRecordID(int /*record*/) { return Variant::Null(); }
    // With this, the number of a record may be no more than its place in a list. All records are listed anew after each
    // insertion and deletion, and are then known again by their IDs, with their focus, selection and details.
    virtual bool HasRecordIDs() const { return false; }

    // Makes so many records at once, or takes some away. When it answers false, they are appended or deleted one by
    // one.
    virtual bool SetRecordCount(const TqvCustomDataController&, int /*count*/) { return false; }

    // Asked where only records with details have an expand button: SetExpandButtonsForEmptyDetails(false).
    virtual bool HasDetailRecords(int /*record*/, int /*relation*/) { return false; }

    // A source that sorts by itself, such as a database, puts these records in the order of the controller's Grouping()
    // and Sorting(). One that can compare is asked for two values. Otherwise the controller goes by the values.
    virtual bool Sort(const TqvCustomDataController&, std::vector<int>& /*records*/) { return false; }
    virtual bool CanCompare() const { return false; }
    virtual int CompareValues(int /*record1*/, int /*record2*/, int /*item*/) { return 0; }

    // ---- grid mode: a window on more records than are to be loaded ----

    // With this, LoadRecords answers only a window of the records, such as a few pages, in the order and with the
    // filter that the controller has. The controller itself sorts, filters and sums up nothing then. While records are
    // grouped it needs all of them, which LoadRecords learns from the controller's own IsGridMode.
    virtual bool IsGridMode() const { return false; }
    // Whether the window begins with the first record, or ends with the last.
    virtual bool IsCursorAtFirst(const TqvCustomDataController&) const { return true; }
    virtual bool IsCursorAtEnd(const TqvCustomDataController&) const { return true; }
    // These move the window. It is loaded afterwards. The last answers by how many records it has moved.
    virtual void CursorFirst(const TqvCustomDataController&) {}
    virtual void CursorLast(const TqvCustomDataController&) {}
    virtual int CursorMoveBy(const TqvCustomDataController&, int /*distance*/) { return 0; }
    // Finds a record whose text begins so, in either case, moves the window to it and answers its number.
    struct WindowSearch {
        int Item;
        QString Text;
        std::optional<int> From = {};  // the focused record
        bool IsNext;                   // that one doesn't count, and the search ends at the last or first record
        bool GoesForward;
    };
    virtual std::optional<int> SearchInGridMode(const TqvCustomDataController&, const WindowSearch&) { return {}; }

    // ---- changes ----

    // Tell of changes here. A controller that has just asked for a new record, for another value, or for a record to be
    // deleted, needn't be told of that one, only of others that change with it. All other controllers need to be told.
    //
    // Before LoadRecords lists others in place of these, such as what belongs to the next customer, call StoreTyping()
    // of the view: what stands in its new-item row would become one of those.
    void RecordsChanged();  // they are loaded anew, at once or when the source's own function has returned
    void ValueChanged(int record, int item);
    void RecordChanged(int record);
    // These two are for a source that lists all records by their places: 0, 1, 2 … So many have come before that one,
    // or have gone from there on. Only they are looked at, and the others are known by their new places at once.
    void RecordsInserted(int first, int count);
    void RecordsDeleted(int first, int count);
    // One more record, behind all others. So records can come while the first ones are shown already. Put many into
    // one update of the controller. A source of details names the controller that gets it; else all do.
    void RegisterHandle(int record, const TqvCustomDataController* only = nullptr);

private:
    friend class SourceRecords;
    template <class Work>
    void ForEachController(const Work& work);
    template <class Work>
    void TellEach(const Work& work);

    std::vector<WeakLink<TqvCustomDataController>> controllers_;
};

}  // namespace kwv
