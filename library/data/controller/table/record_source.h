// Records that the application keeps itself, such as those of a database. A data controller shows them, and asks for a
// value each time it needs one.
//
// The source calls each record by a number of its own, which stays the same while others come and go. One source can
// serve several controllers, such as those below different records of another one. It learns which one asks.
#pragma once

#include "platform/base/weak_link.h"
#include "platform/values/variant.h"

#include <vector>

namespace kwv {

class TqvCustomDataController;

class TqvCustomRecordSource : public Linkable {
public:
    TqvCustomRecordSource() = default;
    virtual ~TqvCustomRecordSource();  // its controllers are empty afterwards

    virtual std::vector<int> LoadRecords(const TqvCustomDataController&) = 0;  // the numbers of all, in their order
    virtual int AppendSourceRecord(const TqvCustomDataController&) = 0;        // answers its number
    virtual void DeleteSourceRecord(int record) = 0;

    // Without this, new records come last.
    virtual bool CanInsert() const { return false; }
    virtual int InsertRecord(const TqvCustomDataController& controller, int /*before*/) {
        return AppendSourceRecord(controller);
    }

    virtual Variant GetValue(int record, int item) = 0;
    virtual QString GetDisplayText(int record, int item) { return GetValue(record, item).ToString(); }
    virtual void SetValue(int record, int item, const Variant& value) = 0;

    // What the application knows a record by, such as its key. Null when it has nothing of the kind.
    virtual Variant GetRecordID(int /*record*/) { return Variant::Null(); }

    virtual bool HasDetailRecords(int /*record*/, int /*relation*/) { return false; }

    // A source that sorts by itself, such as a database, puts these records in the order of the controller's Grouping()
    // and Sorting(). One that can compare is asked for two values. Otherwise the controller goes by the values.
    virtual bool Sort(const TqvCustomDataController&, std::vector<int>& /*records*/) { return false; }
    virtual bool CanCompare() const { return false; }
    virtual int CompareValues(int /*record1*/, int /*record2*/, int /*item*/) { return 0; }

    // Tell of changes here. A controller that has just asked for one isn't told of it, and expects no others with it.
    void RecordsChanged();  // they are loaded anew
    void ValueChanged(int record, int item);

private:
    friend class SourceRecords;
    template <class Work>
    void ForEachController(const Work& work);

    std::vector<WeakLink<TqvCustomDataController>> controllers_;
};

}  // namespace kwv
