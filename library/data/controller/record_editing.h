// The record in edit, from the first key to its posting: a record that was there, or a new one.
#pragma once

#include "library/data/controller/groups/record_list.h"
#include "library/data/controller/table/record_shift.h"
#include "library/data/values/value_source.h"

#include <QFlags>
#include <optional>

namespace kwv {

class TqvCustomDataController;
class TqvCustomDataField;

// None of them while no record is in edit.
enum class TqvDataEditState {
    Inserting = 1,
    Editing = 2,   // a record that was there
    Changing = 4,  // an editor holds a value that isn't written yet
    Modified = 8,  // a value was written
};
Q_DECLARE_FLAGS(TqvDataEditStates, TqvDataEditState)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvDataEditStates)

class RecordEditing {
public:
    explicit RecordEditing(TqvCustomDataController& controller) : controller_(controller) {}

    bool IsEditing() const { return edited_.Record != NoRecord; }
    bool IsInserting() const { return is_inserting_; }
    bool IsUnsaved() const { return is_inserting_ && !is_posting_; }
    // What has become of the new-item row, unless more has been typed there since.
    int SavedNewItem() const { return is_changing_ || is_modified_ ? NoRecord : joined_record_; }
    std::optional<int> BeingSaved() const { return saved_ == NoRecord ? std::nullopt : std::optional(saved_); }
    TqvDataEditStates State() const;
    const EditedRecord& Edited() const { return edited_; }

    void Edit();
    bool MarkChanging() { return is_changing_ = IsEditing(); }  // an editor is about to hold a value
    void Append() { InsertRecord(true); }
    void Insert() { InsertRecord(false); }
    void SetValue(int item, const Variant& value, TqvEditValueSource source);
    void CommitEditorData();
    // A new record without values is cancelled instead. Answers which number the posted one has afterwards. When typing
    // goes on in the new-item row, the next post changes that record, and adds no other.
    enum class Typing { Ends, GoesOn };
    int Post(bool force, Typing typing = Typing::Ends);
    void Cancel();
    void Reset();  // ends it and leaves the values as they are

    // Stores a value, and notes what that changes in the record in edit. Answers as StoreRecordValue does.
    int ChangeValue(int record, const TqvCustomDataField& field, const Variant& value);
    bool HasWritten(const TqvCustomDataField& field) const;

    void RecordsMoved(const RecordShift& shift);

private:
    template <class Work>
    bool Once(bool& is_running, const Work& work);
    void InsertRecord(bool at_end);
    void MakeNewRecord(bool at_end);
    int StoreNewItemRecord();
    int AppendNewItemRecord();
    void AskForID(int record);
    void GoOnInNewItemRow(int record);
    bool HasValues() const { return is_modified_ || joined_record_ != NoRecord; }
    bool UpdateEditorData();
    void RememberNeighbour();
    void AssignGroupingValues(const std::vector<Variant>& values);
    enum class Copied { All, Different, Entered, Changed };
    int CopyRecord(int from, int to, Copied what);
    void RestoreRecord();
    int TakeBackChanges();
    std::vector<Variant> Values() const;
    void NoteChanges(const std::vector<Variant>& found, const std::vector<Variant>& left);
    void DeleteNewRecord();

    // What the edit has changed in a record of a source, where others may change the same record.
    struct ValueChange {
        WeakLink<const TqvCustomDataField> Field;
        Variant Found, Left;
    };

    TqvCustomDataController& controller_;
    EditedRecord edited_;
    int saved_ = NoRecord;          // by the handlers of a post
    int joined_record_ = NoRecord;  // what was typed into the new-item row, once that was posted while typing went on
    std::vector<ValueChange> changes_;
    bool is_inserting_ = false, is_changing_ = false, is_modified_ = false;
    bool is_updating_data_ = false, is_posting_ = false, is_cancelling_ = false;
};

}  // namespace kwv
