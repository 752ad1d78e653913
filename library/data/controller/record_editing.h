// The record in edit, from the first key to its posting: a record that was there, or a new one.
#pragma once

#include "library/data/controller/groups/record_list.h"
#include "library/data/controller/held_record.h"
#include "library/data/values/value_source.h"
#include "platform/base/weak_link.h"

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
    std::optional<int> BeingSaved() const { return saved_ == NoRecord ? std::nullopt : std::optional(int(saved_)); }
    TqvDataEditStates State() const;
    const EditedRecord& Edited() const { return edited_; }

    // The focused record, while somebody goes on typing into it, or into its details, though it was posted.
    enum class Sparing { None, WhileTyping, UntilLeft };
    struct Typed {
        HeldRecord Record;
        Sparing Spared = Sparing::None;  // by the filter
        bool WasNewAtEnd = false;        // it was posted as a new one, the last or in the new-item row
    };
    const Typed& TypedInto() const { return typed_; }
    void SetTypedInto(const Typed& typed);
    bool IsSpared(int record) const;
    void SpareMasters();
    // Ends what has spared the record, up to this.
    void LeaveTyped(Sparing ends = Sparing::WhileTyping);
    void FilterChanged();

    void TellOfRecord(int record, int item);

    void Edit();
    bool IsAskingForValue() const { return is_updating_data_; }
    bool MarkChanging() { return is_changing_ = IsEditing(); }  // an editor is about to hold a value
    void SetValue(int item, const Variant& value, TqvEditValueSource source);
    void CommitEditorData();
    // Stores a value, and notes what that changes in the record in edit. Answers as StoreRecordValue does.
    int ChangeValue(int record, const TqvCustomDataField& field, const Variant& value);
    void Append() { InsertRecord(true); }
    void Insert() { InsertRecord(false); }

    // What becomes of a new record into which nothing was typed.
    enum class Blank { IsCancelled, StaysInEdit, IsPosted };
    enum class Typing { Ends, GoesOn };
    void Post(Blank blank, Typing typing);
    void Cancel();
    void Reset();  // ends it and leaves the values as they are

    void RecordsMoved(const RecordShift& shift);

private:
    template <class Work>
    bool Once(bool& is_running, const Work& work);
    void InsertRecord(bool at_end);
    void FocusNeighbourIfHidden(int record);
    void MakeNewRecord(bool at_end);
    int StoreNewItemRecord();
    void AskForID(int record);
    void GoOnInNewItemRow(int record);
    bool HasValues() const { return is_modified_ || joined_record_ != NoRecord; }
    bool UpdateEditorData();
    void RememberNeighbour();
    void AssignGroupingValues(const std::vector<Variant>& values);
    enum class Copied { Different, Entered, Changed };
    int CopyRecord(int from, int to, Copied what);
    enum class ChangedBy { Edit, Others };
    void NoteChanges(ChangedBy who);
    void RestoreRecord();
    void TakeBackValues();
    void DeleteNewRecord();

    // A value of a record of a source, where others may change the same record.
    struct SourceValue {
        WeakLink<const TqvCustomDataField> Field;
        Variant Former = {}, Present = {};  // which Cancel brings back; which was seen last
        bool IsEntered = false;
    };

    TqvCustomDataController& controller_;
    EditedRecord edited_;
    Typed typed_;
    HeldRecord saved_;          // by the handlers of a post
    HeldRecord joined_record_;  // what was typed into the new-item row, once that was posted while typing went on
    std::vector<SourceValue> values_;  // those that were entered stand first, in that order
    bool is_inserting_ = false, is_changing_ = false, is_modified_ = false;
    bool is_updating_data_ = false, is_posting_ = false, is_cancelling_ = false;
};

}  // namespace kwv
