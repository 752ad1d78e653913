// The record in edit, from the first key to its posting: a record that was there, or a new one.
#pragma once

#include "library/data/controller/groups/record_list.h"
#include "library/data/controller/table/record_shift.h"
#include "library/data/values/value_source.h"

namespace kwv {

class TqvCustomDataController;
class TqvCustomDataField;

class RecordEditing {
public:
    explicit RecordEditing(TqvCustomDataController& controller) : controller_(controller) {}

    bool IsEditing() const { return edited_.Record != NoRecord; }
    bool IsInserting() const { return is_inserting_; }
    bool IsChanging() const { return is_changing_; }  // an editor holds a value that isn't written yet
    bool IsModified() const { return is_modified_; }  // a value was written
    const EditedRecord& Edited() const { return edited_; }

    void Edit();
    void EditRecord();  // for an editor that is about to hold a value
    void Append() { InsertRecord(true); }
    void Insert() { InsertRecord(false); }
    void SetValue(int item, const Variant& value, TqvEditValueSource source);
    void CommitEditorData();
    void Post(bool force);  // a new record without values is cancelled instead
    void Cancel();
    void Reset();  // ends it and leaves the values as they are

    void RecordsMoved(const RecordShift& shift);

private:
    template <class Work>
    bool Once(bool& is_running, const Work& work);
    void InsertRecord(bool at_end);
    void MakeNewRecord(bool at_end);
    int AppendNewItemRecord();
    bool UpdateEditorData();
    void RememberNeighbour();
    void AssignGroupingValues(const std::vector<Variant>& values);
    void CopyRecord(int from, int to);
    void RestoreRecord();
    void DeleteNewRecord();

    TqvCustomDataController& controller_;
    EditedRecord edited_;
    bool is_inserting_ = false, is_changing_ = false, is_modified_ = false;
    bool is_updating_data_ = false, is_posting_ = false, is_cancelling_ = false;
};

}  // namespace kwv
