// What becomes of the record in edit:
//
//     spared    No filter hides it. Nor does one hide a record that is posted while somebody types there, until he
//               leaves it: a save changes nothing for him. A new filter, and what he types into its details, spare it
//               only while he types.
//     told      Its values are told as they are entered, and it itself by its number when it is posted. Of a cancelled
//               one only OnDataChanged tells.
//     moved     It keeps its place and its group until it is posted, and then goes where its new values belong.
//     dropped   A new one goes when it is cancelled, or posted before SetEditValue has entered anything. Another order,
//               grouping or filter leaves it in edit: somebody may be about to type there.
#include "library/data/controller/record_editing.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

TqvDataEditStates RecordEditing::State() const {
    if (!IsEditing())
        return {};
    return TqvDataEditStates(is_inserting_ ? TqvDataEditState::Inserting : TqvDataEditState::Editing)
        .setFlag(TqvDataEditState::Changing, is_changing_)
        .setFlag(TqvDataEditState::Modified, HasValues());
}

// ---- spared ----

bool RecordEditing::IsSpared(int record) const {
    return record == edited_.Record || (typed_.Spared != Sparing::None && record == typed_.Record);
}

void RecordEditing::SetTypedInto(const Typed& typed) {
    if (typed_.Spared != Sparing::None && typed_.Record != NoRecord && controller_.IsFiltering())
        controller_.pending_.RecordChanged(typed_.Record, nullptr);  // the filter may hide it now
    typed_ = typed;
}

// A detail goes out of sight with the record above it. A payment, say, may take that from a list of debtors.
void RecordEditing::SpareMasters() {
    TqvCustomDataController* const master = controller_.Details().GetMasterDataController();
    const int record = controller_.Details().GetMasterRecordIndex();
    if (!master || record < 0 || record != master->GetFocusedRecordIndex() || master->GetTypist() == Typist::Away)
        return;
    Typed& typed = master->editing_.typed_;
    if (typed.Record != record)
        typed = {.Record = HeldRecord(*master, record)};
    typed.Spared = std::max(typed.Spared, Sparing::WhileTyping);
    master->editing_.SpareMasters();
}

// What was typed into the new-item row and saved meanwhile has the focus among the other records now, and the row is
// free for the next one. Who comes back may go on typing it, and begins another one behind its last value.
void RecordEditing::LeaveTyped(Sparing ends) {
    const WeakLink<TqvCustomDataController> alive(controller_);
    const HeldRecord joined = is_changing_ || is_modified_ ? HeldRecord() : joined_record_;
    if (joined != NoRecord) {
        Post(Blank::IsCancelled, Typing::Ends);
        if (alive && controller_.ChangeFocusedRecordIndex(joined))
            typed_ = {.Record = joined, .Spared = Sparing::UntilLeft, .WasNewAtEnd = true};
    }
    if (!alive || typed_.Spared == Sparing::None || typed_.Spared > ends)
        return;
    SetTypedInto({.Record = typed_.Record, .WasNewAtEnd = typed_.WasNewAtEnd});
    FocusNeighbourIfHidden(typed_.Record);
}

void RecordEditing::FilterChanged() {
    typed_.Spared = std::min(typed_.Spared, Sparing::WhileTyping);
    if (controller_.GetTypist() == Typist::Away)
        LeaveTyped();
}

void RecordEditing::FocusNeighbourIfHidden(int record) {
    if (record < 0)  // it has gone meanwhile
        return controller_.Change(ViewChange::FocusIfHidden);
    controller_.focus_after_post_ = controller_.FocusWithout(record);
    controller_.Change(ViewChange::FocusIfHidden);
}

// ---- told ----

// A handler may save the record, which gives it another ID, and may work out other values of it, of which it tells in
// turn. They belong to the edit, if that has changed anything.
void RecordEditing::TellOfRecord(int record, int item) {
    const WeakLink<TqvCustomDataController> alive(controller_);
    const HeldRecord told(controller_, record);
    const bool follows_edit = record == edited_.Record && !values_.empty() && values_.front().IsEntered;
    if (follows_edit && !controller_.is_telling_of_change_)
        NoteChanges(ChangedBy::Others);
    const InScope telling(controller_, controller_.is_telling_of_change_, true);
    controller_.OnRecordChanged(controller_, record, item);
    if (alive && follows_edit)
        NoteChanges(ChangedBy::Edit);
    if (alive && told >= 0)
        AskForID(told);
}

// The key by which the source knows a record may be one of its values, and is stored with them.
void RecordEditing::AskForID(int record) {
    Guarded([&] { controller_.source_records_.AskForID(record); });
}

// ---- moved: a record that is there ----

void RecordEditing::Edit() {
    if (IsEditing())
        return;
    if (controller_.IsNewItemRowEditing())
        return controller_.Insert();
    const int record = controller_.GetFocusedRecordIndex();
    if (record < 0)
        return;
    edited_.Record = record;
    RememberNeighbour();
    edited_.SavedCopy = controller_.storage_.AppendInternalRecord();
    try {
        CopyRecord(record, edited_.SavedCopy, Copied::Different);
    } catch (...) {
        Reset();  // what can't be read couldn't be brought back
        throw;
    }
    for (int item = 0; controller_.CustomDataSource() && IsEditing() && item < controller_.ItemCount(); ++item)
        values_.push_back({.Field = controller_.FieldOf(item)});
    NoteChanges(ChangedBy::Others);
    controller_.Send(Report::EditedRecord);
}

// Records that were deleted in this update still have their places.
void RecordEditing::RememberNeighbour() {
    const std::vector<int>& listed = controller_.FilteredRecords();
    const int place = controller_.GetFilteredIndex(edited_.Record);
    if (place < 0)
        return controller_.pending_.RecordChanged(edited_.Record, nullptr);  // it gets one now
    const auto is_there = [](int record) { return record >= 0; };
    const auto next = std::find_if(listed.begin() + place + 1, listed.end(), is_there);
    const auto previous = std::find_if(listed.rend() - place, listed.rend(), is_there);
    if (next != listed.end())
        edited_.Next = *next;
    else
        edited_.Previous = previous != listed.rend() ? *previous : edited_.Record;
}

void RecordEditing::SetValue(int item, const Variant& value, TqvEditValueSource source) {
    const KeysWait wait;
    const bool is_text = source == TqvEditValueSource::Text, is_blank = is_text && value.ToString().isEmpty();
    // A number may have more digits than its text.
    const bool is_same = is_text && !is_blank && value.ToString() == controller_.GetDisplayText(edited_.Record, item);
    Variant entered = is_blank ? Variant::Null() : is_same ? controller_.GetValue(edited_.Record, item) : value;
    // A source would have 9 behind 10 among texts. What can't be read as a number it may know to read itself.
    const TqvValueType* const type = controller_.CustomDataSource() ? controller_.GetItemValueTypeClass(item) : nullptr;
    if (type && !type->IsTextType() && entered.IsText())
        type->CoerceValue(entered);
    // A text that was refused, or taken back, leaves an empty cell as empty as it was.
    const bool is_modified = is_modified_ || !is_blank || controller_.GetValue(edited_.Record, item).HasValue();
    const Updating update(controller_);
    controller_.SetValue(edited_.Record, item, entered);
    is_modified_ = is_modified && IsEditing();  // its source may have taken the record away
}

// ---- what it changes in a record of a source, which others may change as well ----

int RecordEditing::ChangeValue(int record, const TqvCustomDataField& field, const Variant& value) {
    if (record != edited_.Record || values_.empty())
        return controller_.StoreRecordValue(record, field, value);
    NoteChanges(ChangedBy::Others);
    if (!IsEditing())
        return NoRecord;
    record = controller_.StoreRecordValue(edited_.Record, field, value);
    NoteChanges(ChangedBy::Edit);
    const auto entered = std::ranges::find(values_, &field, [](const SourceValue& each) { return each.Field.Get(); });
    if (entered != values_.end()) {
        entered->IsEntered = true;
        std::rotate(std::find_if_not(values_.begin(), entered, std::mem_fn(&SourceValue::IsEntered)), entered,
                    entered + 1);
    }
    return IsEditing() ? edited_.Record : record;
}

// One value may bring others along, such as a sum. The source may take the record away, and the list with it, whenever
// it is asked.
void RecordEditing::NoteChanges(ChangedBy who) {
    for (std::size_t i = 0; i < values_.size(); ++i) {
        const TqvCustomDataField* const field = values_[i].Field.Get();
        const Variant present = field ? controller_.GetRecordValue(edited_.Record, *field) : Variant();
        if (i >= values_.size() || present.IsSameAs(values_[i].Present))
            continue;
        values_[i].Present = present;
        if (who == ChangedBy::Others)
            values_[i].Former = present;
    }
}

// What was entered comes first, in its order. A sum is right again by itself then, and its source need not take one.
// Where it isn't, since it was another one before, it is written in its turn.
void RecordEditing::TakeBackValues() {
    NoteChanges(ChangedBy::Others);
    for (int round = 0; round < 2; ++round)
        for (std::size_t i = 0; i < values_.size(); ++i) {
            const SourceValue value = values_[i];
            const bool is_back =
                !value.Field || value.Former.IsSameAs(controller_.GetRecordValue(edited_.Record, *value.Field));
            if (!is_back && IsEditing())  // the source may have ended the edit when it was asked for the value
                controller_.StoreRecordValue(edited_.Record, *value.Field, value.Former);
        }
}

// Handlers may destroy the controller, which is answered with false, but they don't start the same thing again.
template <class Work>
bool RecordEditing::Once(bool& is_running, const Work& work) {
    if (is_running)
        return true;
    const InScope running(controller_, is_running, true);
    work();
    return !running.HasHolderEnded();
}

bool RecordEditing::UpdateEditorData() {
    return !is_changing_ || Once(is_updating_data_, [this] { controller_.FlushEditorValue(); });
}

void RecordEditing::CommitEditorData() {
    if (UpdateEditorData())
        is_changing_ = false;
}

// ---- moved: a new record ----

void RecordEditing::InsertRecord(bool at_end) {
    const bool has_values = is_changing_ || HasValues();
    if (is_inserting_ && !has_values)
        return;
    const WeakLink<TqvCustomDataController> alive(controller_);
    if (has_values)
        Post(Blank::IsCancelled, Typing::Ends);
    if (!alive)
        return;
    const KeysWait wait;
    controller_.FireBeforeInsert();
    if (!alive || is_inserting_)  // or the handler has done it
        return;
    // A command for the selected record would mean another one than the new one. Marked ones stay when one is appended.
    const bool gets_selected = !at_end || controller_.GetSelectedCount() <= 1;
    {
        const Updating update(controller_);
        if (edited_.Record >= 0)  // it has no claim to its place any more
            controller_.pending_.RecordChanged(edited_.Record, nullptr);
        Reset();
        if (gets_selected)
            controller_.selection_.Forget();
        MakeNewRecord(at_end);
        if (edited_.Record >= 0)
            controller_.SetFocus(controller_.FocusOf(edited_.Record));
        controller_.FireNewRecord(edited_.Record);
        if (!alive)
            return;
        is_changing_ = false;
    }
    if (alive && gets_selected && controller_.IsMultiSelect())
        controller_.SyncSelectionWithFocus();  // which has its row by now, unless the application's update goes on
    if (alive)
        controller_.FireAfterInsert();
}

// The record before which it comes, or after which when it is the last, says in which groups it belongs.
void RecordEditing::MakeNewRecord(bool at_end) {
    const bool is_new_item = controller_.uses_new_item_row_;
    const int row_count = controller_.RowCount();
    int reference = controller_.GetFocusedRecordIndex();
    if (row_count > 0 && at_end && !is_new_item)
        reference = controller_.GetRowInfo(row_count - 1).RecordIndex;
    else if (row_count > 0 && reference < 0)
        reference = controller_.GetRowInfo(0).RecordIndex;
    std::vector<Variant> group_values;
    for (const SortingField& entry : controller_.grouping_.All())
        if (reference >= 0)
            group_values.push_back(controller_.GetRecordValue(reference, *entry.Field));

    const HeldRecord neighbour(controller_, reference < 0 ? NoRecord : reference);  // the new one may change its number
    if (is_new_item) {
        controller_.MoveFocusToNewItemRow(true);
        edited_ = {.Record = controller_.GetNewItemRecordIndex()};
        controller_.Send(Report::EditedRecord);  // no record has come, so nothing else tells of it
    } else if (at_end || reference < 0) {
        const int made = controller_.AppendNewRecord();
        edited_ = {.Record = made, .Previous = neighbour};
    } else {
        const int made = controller_.InsertNewRecord(reference);
        edited_ = {.Record = made, .Next = neighbour};
    }
    is_inserting_ = true;
    AssignGroupingValues(group_values);
}

void RecordEditing::AssignGroupingValues(const std::vector<Variant>& values) {
    if (!controller_.options_.testFlag(TqvDataControllerOption::AssignGroupingValues))
        return;
    for (int level = 0; level < std::min(controller_.grouping_.Count(), int(values.size())); ++level)
        controller_.SetValue(edited_.Record, controller_.grouping_[level].Field->Index(), values[std::size_t(level)]);
}

// ---- posted, or dropped ----

void RecordEditing::Post(Blank blank, Typing typing) {
    if (!IsEditing() || is_posting_)
        return;
    const KeysWait wait;
    // Not in the update, which tells of a new record as a whole, and not of the value that was typed last. Handlers
    // work out others from it.
    if (!UpdateEditorData() || !IsEditing())
        return;
    const Updating update(controller_);
    const bool has_joined = joined_record_ != NoRecord;  // and is only still shown in the new-item row
    if (is_inserting_ && !is_modified_ && (has_joined || blank != Blank::IsPosted)) {
        if (has_joined && typing == Typing::Ends)
            DeleteNewRecord();
        else if (!has_joined && blank == Blank::IsCancelled)
            Cancel();
        return;
    }
    const bool is_new = is_inserting_, is_new_item = edited_.Record < 0;
    const WeakLink<TqvCustomDataController> alive(controller_);
    const InScope saving(controller_, saved_, is_new ? joined_record_ : HeldRecord(controller_, edited_.Record));
    const bool goes_on = Once(is_posting_, [this] { controller_.FireBeforePost(); });
    if (!goes_on || !IsEditing())
        return;
    int stored = edited_.Record;
    if (stored >= 0)
        AskForID(stored);
    // The source may change others with it, which takes the focus from here; and whoever loses that posts.
    if (is_new_item && !Once(is_posting_, [&] { stored = StoreNewItemRecord(); }))
        return;
    const HeldRecord record(controller_, stored);
    const bool is_at_end = is_new ? controller_.IsEOF() : typed_.WasNewAtEnd;
    const bool stays = !is_new_item && typing == Typing::GoesOn;
    SetTypedInto(stays ? Typed{record, Sparing::UntilLeft, is_at_end} : Typed());
    Reset();
    FocusNeighbourIfHidden(record);
    controller_.DataChanged(DataChangeKind::Record, -1, record);
    controller_.FireAfterPost();
    if (!alive || record == NoRecord)
        return;
    AskForID(record);
    if (typing == Typing::GoesOn && is_new_item && !IsEditing() && controller_.IsNewItemRowEditing())
        GoOnInNewItemRow(record);
}

// Whoever types one record after the other expects the next key to do the same, whether a program has just saved or
// not.
void RecordEditing::GoOnInNewItemRow(int record) {
    edited_ = {.Record = controller_.GetNewItemRecordIndex(), .SavedCopy = controller_.storage_.AppendInternalRecord()};
    is_inserting_ = true;
    joined_record_ = HeldRecord(controller_, record);
    for (const int copy : {edited_.Record, edited_.SavedCopy})
        CopyRecord(record, copy, Copied::Different);
}

// The record that has joined the others may have changed there as well. When the source refuses a value of a new one,
// the whole record goes again. What was typed stays in the new-item row, and is posted once more from there.
int RecordEditing::StoreNewItemRecord() {
    if (joined_record_ != NoRecord)
        return CopyRecord(edited_.Record, joined_record_, Copied::Changed);
    const HeldRecord made(controller_, controller_.AppendNewRecord());
    try {
        return CopyRecord(edited_.Record, made, Copied::Entered);
    } catch (...) {
        if (made != NoRecord)
            Guarded([&] { controller_.DeleteRecordAt(made); });
        throw;
    }
}

void RecordEditing::Cancel() {
    if (!IsEditing() || is_cancelling_)
        return;
    const KeysWait wait;
    const WeakLink<TqvCustomDataController> alive(controller_);
    const bool goes_on = Once(is_cancelling_, [this] { controller_.FireBeforeCancel(); });
    if (!goes_on || !IsEditing())
        return;
    {
        const Updating update(controller_);
        if (is_inserting_)
            DeleteNewRecord();
        else
            RestoreRecord();
    }
    if (alive)
        controller_.FireAfterCancel();
}

void RecordEditing::RestoreRecord() {
    if (controller_.CustomDataSource())
        TakeBackValues();
    else
        CopyRecord(edited_.SavedCopy, edited_.Record, Copied::Different);
    const int record = edited_.Record;
    Reset();
    controller_.pending_.RecordChanged(record, nullptr);
    controller_.NoteDataChange({});
}

// The one next to it gets its focus.
void RecordEditing::DeleteNewRecord() {
    const EditedRecord edited = edited_;
    Reset();
    if (edited.Record < 0) {  // the new-item row is empty again
        controller_.pending_.Add(ViewChange::Values);
        return controller_.NoteDataChange({DataChangeKind::Deleted});
    }
    const bool had_focus = controller_.GetFocusedRecordIndex() == edited.Record;
    const int beside = edited.Next != NoRecord ? edited.Next : edited.Previous;
    const bool is_hidden = controller_.GetFilteredIndex(beside) < 0;  // since it was left for the new one
    const HeldRecord neighbour(controller_, is_hidden ? controller_.FocusWithout(edited.Record).Record : beside);
    controller_.DeleteRecordAt(edited.Record);
    if (had_focus && neighbour >= 0) {
        controller_.SetFocus(controller_.FocusOf(neighbour));
        controller_.Change(ViewChange::FocusIfHidden);   // by a filter that has come since
    } else if (had_focus && controller_.IsGridMode()) {  // the neighbour is no longer loaded
        controller_.FocusInWindow(edited.Record);
    }
}

void RecordEditing::Reset() {
    TqvDataStorage& storage = controller_.storage_;
    const EditedRecord edited = std::exchange(edited_, {});
    joined_record_ = {};
    is_inserting_ = is_changing_ = is_modified_ = false;
    values_.clear();
    if (edited.SavedCopy != NoRecord)
        storage.DeleteRecord(edited.SavedCopy);
    if (edited.Record != NoRecord && edited.Record < 0) {
        storage.DeleteRecord(edited.Record);
        controller_.new_item_record_.reset();
    }
}

// A source may have fields that can't be changed, and may give values of its own to a new record. Answers the record's
// number afterwards, as StoreRecordValue does.
int RecordEditing::CopyRecord(int from, int to, Copied what) {
    const HeldRecord read(controller_, from), written(controller_, to);  // the source may move them
    const auto is_there = [&] { return read != NoRecord && written != NoRecord; };
    TqvDataStorage& storage = controller_.storage_;
    for (int i = 0; i < storage.DefCount() && is_there(); ++i) {
        const TqvValueDef& def = storage.Def(i);
        if (def.Type.Cells == CellKind::Object)  // those belong to their record
            continue;
        const Variant value = controller_.GetRecordValue(read, *def.Link);
        if (!is_there())
            break;
        const int other = what == Copied::Changed ? edited_.SavedCopy : int(written);
        const bool is_copied =
            what == Copied::Entered ? value.HasValue() : !value.IsSameAs(controller_.GetRecordValue(other, *def.Link));
        if (is_copied && is_there())
            controller_.StoreRecordValue(written, *def.Link, value);
        if (def.KeepText && is_there())
            storage.StoreDisplayText(written, def, controller_.GetRecordDisplayText(read, *def.Link));
    }
    return written;
}

void RecordEditing::RecordsMoved(const RecordShift& shift) {
    if (shift.HasDeleted(edited_.Record))
        Reset();
    for (int* const record : {&edited_.Record, &edited_.Previous, &edited_.Next})
        shift.Follow(*record);
}

}  // namespace kwv
