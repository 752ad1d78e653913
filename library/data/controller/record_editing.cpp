#include "library/data/controller/record_editing.h"

#include "library/data/controller/data_controller.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

namespace {

auto FindChange(auto& changes, const TqvCustomDataField& field) {
    return std::ranges::find_if(changes, [&](const auto& change) { return change.Field == &field; });
}

}  // namespace

TqvDataEditStates RecordEditing::State() const {
    if (!IsEditing())
        return {};
    return TqvDataEditStates(is_inserting_ ? TqvDataEditState::Inserting : TqvDataEditState::Editing)
        .setFlag(TqvDataEditState::Changing, is_changing_)
        .setFlag(TqvDataEditState::Modified, HasValues());
}

// ---- a record that is there ----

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
    TqvDataStorage& storage = controller_.storage_;
    edited_.SavedCopy = storage.AppendInternalRecord();
    CopyRecord(record, edited_.SavedCopy, Copied::All);
    controller_.KeepMastersInSight();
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
    const Variant entered = is_blank ? Variant::Null() : is_same ? controller_.GetValue(edited_.Record, item) : value;
    // A text that was refused, or taken back, leaves an empty cell as empty as it was.
    const bool is_modified =
        is_modified_ || entered.HasValue() || controller_.GetValue(edited_.Record, item).HasValue();
    const Updating update(controller_);
    controller_.SetValue(edited_.Record, item, entered);
    is_modified_ = is_modified && IsEditing();  // its source may have taken the record away
}

// ---- what it changes in a record that others may change as well ----

// The source may take the record away, or move it, whenever it is asked.
int RecordEditing::ChangeValue(int record, const TqvCustomDataField& field, const Variant& value) {
    if (record < 0 || record != edited_.Record || !controller_.CustomDataSource())
        return controller_.StoreRecordValue(record, field, value);
    const std::vector<Variant> found = Values();
    if (!IsEditing())
        return NoRecord;
    record = controller_.StoreRecordValue(edited_.Record, field, value);
    const std::vector<Variant> left = Values();
    NoteChanges(found, left);
    const auto has_come_along = [&](const ValueChange& change) {
        const auto item = change.Field ? std::size_t(change.Field->Index()) : left.size();
        return change.Field != &field && item < std::min(found.size(), left.size()) &&
               !left[item].IsSameAs(found[item]);
    };
    std::ranges::stable_partition(changes_, std::not_fn(has_come_along));
    return IsEditing() ? edited_.Record : record;
}

std::vector<Variant> RecordEditing::Values() const {
    std::vector<Variant> values;
    for (int item = 0; item < controller_.ItemCount() && IsEditing(); ++item)
        values.push_back(controller_.GetRecordValue(edited_.Record, controller_.FieldOf(item)));
    return values;
}

// One value may bring others along, such as a sum.
void RecordEditing::NoteChanges(const std::vector<Variant>& found, const std::vector<Variant>& left) {
    for (std::size_t i = 0; i < std::min(found.size(), left.size()); ++i) {
        if (left[i].IsSameAs(found[i]))
            continue;
        const TqvCustomDataField& field = controller_.FieldOf(int(i));
        auto change = FindChange(changes_, field);
        if (change == changes_.end())
            change = changes_.insert(change, {field, found[i], found[i]});
        if (!change->Left.IsSameAs(found[i]))  // others have changed it in between
            change->Found = found[i];
        change->Left = left[i];
    }
}

// Whether the value is the one that the edit has left there.
bool RecordEditing::HasWritten(const TqvCustomDataField& field) const {
    const auto change = FindChange(changes_, field);
    if (change == changes_.end())
        return false;
    const Variant left = change->Left;
    return left.IsSameAs(controller_.GetRecordValue(edited_.Record, field));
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

// ---- a new record ----

void RecordEditing::InsertRecord(bool at_end) {
    const bool has_values = is_changing_ || HasValues();
    if (is_inserting_ && !has_values)
        return;
    const WeakLink<TqvCustomDataController> alive(controller_);
    if (has_values)
        Post(false);
    if (!alive)
        return;
    const KeysWait wait;
    controller_.FireBeforeInsert();
    if (!alive || is_inserting_)  // or the handler has done it
        return;
    {
        const Updating update(controller_);
        if (edited_.Record >= 0)  // it has no claim to its place any more
            controller_.pending_.RecordChanged(edited_.Record, nullptr);
        Reset();
        controller_.selection_.Forget();  // or a command for the selected records would mean others than the new one
        MakeNewRecord(at_end);
        if (edited_.Record >= 0)
            controller_.SetFocus(controller_.FocusOf(edited_.Record));
        controller_.FireNewRecord(edited_.Record);
        if (!alive)
            return;
        is_changing_ = false;
    }
    if (alive && controller_.IsMultiSelect())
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

    int neighbour = reference < 0 ? NoRecord : reference;  // whose number the new one may change
    const Listening following =
        controller_.followers_.Add([&](const RecordShift& shift) { neighbour = shift.NumberOf(neighbour); });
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
    controller_.KeepMastersInSight();
    AssignGroupingValues(group_values);
}

void RecordEditing::AssignGroupingValues(const std::vector<Variant>& values) {
    if (!controller_.options_.testFlag(TqvDataControllerOption::AssignGroupingValues))
        return;
    for (int level = 0; level < std::min(controller_.grouping_.Count(), int(values.size())); ++level)
        controller_.SetValue(edited_.Record, controller_.grouping_[level].Field->Index(), values[std::size_t(level)]);
}

// ---- the end ----

int RecordEditing::Post(bool force, Typing typing) {
    if (!IsEditing() || is_posting_)
        return NoRecord;
    const KeysWait wait;
    // Not in the update, which tells of a new record as a whole, and not of the value that was typed last. Handlers
    // work out others from it.
    if (!UpdateEditorData() || !IsEditing())
        return NoRecord;
    const Updating update(controller_);
    if (joined_record_ != NoRecord && !is_modified_) {  // nothing has been typed since
        const int joined = joined_record_;
        if (typing == Typing::Ends)
            DeleteNewRecord();
        return joined;
    }
    if (is_inserting_ && !is_modified_ && !force) {
        if (typing == Typing::Ends)
            Cancel();
        return NoRecord;
    }
    const bool is_new = is_inserting_, is_new_item = edited_.Record < 0;
    const WeakLink<TqvCustomDataController> alive(controller_);
    saved_ = is_new ? joined_record_ : edited_.Record;
    const AtScopeEnd is_saved([&] {
        if (alive)
            saved_ = NoRecord;
    });
    const bool goes_on = Once(is_posting_, [this] { controller_.FireBeforePost(); });
    if (!goes_on || !IsEditing())
        return NoRecord;
    int record = edited_.Record;
    if (!is_new)
        AskForID(record);
    // The source may change others with it, which takes the focus from here; and whoever loses that posts.
    if (is_new_item && !Once(is_posting_, [&] { record = StoreNewItemRecord(); }))
        return NoRecord;
    const Listening following = controller_.followers_.Add(
        [&](const RecordShift& shift) { record = shift.HasDeleted(record) ? NoRecord : shift.NumberOf(record); });
    Bits posted(controller_.RecordCount());
    posted.Set(record, true);
    controller_.focus_after_post_ = controller_.FocusWithout(posted);  // if the filter hides it now
    const bool is_at_end = is_new ? controller_.IsEOF() : controller_.IsSavedAtEnd();
    controller_.typed_record_ = typing == Typing::GoesOn && !is_new_item ? record : -1;
    controller_.saved_at_end_ = is_at_end ? controller_.typed_record_ : -1;
    Reset();
    controller_.Change(ViewChange::FocusIfHidden);
    controller_.DataChanged(DataChangeKind::Record, -1, record);
    controller_.FireAfterPost();
    // A handler may have saved it, and only that has given it the ID by which it is known from now on.
    if (is_new && alive && controller_.CustomDataSource() && controller_.CustomDataSource()->HasRecordIDs())
        controller_.ReloadData();
    else if (alive && record != NoRecord)
        AskForID(record);
    if (!alive)
        return NoRecord;
    if (typing == Typing::GoesOn && is_new_item && record != NoRecord && !IsEditing() &&
        controller_.IsNewItemRowEditing())
        GoOnInNewItemRow(record);
    return record;
}

// Whoever types one record after the other expects the next key to do the same, whether a program has just saved or
// not.
void RecordEditing::GoOnInNewItemRow(int record) {
    edited_ = {.Record = controller_.GetNewItemRecordIndex(), .SavedCopy = controller_.storage_.AppendInternalRecord()};
    is_inserting_ = true;
    joined_record_ = record;
    for (const int copy : {edited_.Record, edited_.SavedCopy})
        CopyRecord(record, copy, Copied::All);
}

// The record that has joined the others may have changed there as well.
int RecordEditing::StoreNewItemRecord() {
    return joined_record_ == NoRecord ? AppendNewItemRecord()
                                      : CopyRecord(edited_.Record, joined_record_, Copied::Changed);
}

// The key by which the source knows a record may be one of its values, and is stored with them.
void RecordEditing::AskForID(int record) {
    Guarded([&] { controller_.source_records_.AskForID(record); });
}

// When the source refuses a value, the whole record goes again. What was typed stays in the new-item row, and is posted
// once more from there.
int RecordEditing::AppendNewItemRecord() {
    int made = controller_.AppendNewRecord();
    const Listening following = controller_.followers_.Add(
        [&](const RecordShift& shift) { made = shift.HasDeleted(made) ? NoRecord : shift.NumberOf(made); });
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
    const int record = controller_.CustomDataSource()
                           ? TakeBackChanges()
                           : CopyRecord(edited_.SavedCopy, edited_.Record, Copied::Different);
    Reset();
    controller_.pending_.RecordChanged(record, nullptr);
    controller_.NoteDataChange({DataChangeKind::Record, -1, record});
}

// What others have changed meanwhile stays. When the source refuses a value, the rest can be tried again. A value that
// is taken back may bring others along, as it did when it was entered, so those are looked at once more. They stand
// behind it: a sum is right again by itself then, and its source need not take one.
int RecordEditing::TakeBackChanges() {
    std::vector<ValueChange> changes = changes_;
    std::erase_if(changes, [this](const ValueChange& change) {
        return !change.Field || !IsEditing() || !HasWritten(*change.Field);
    });
    const auto is_taken_back = [this](const ValueChange& change) {
        return change.Found.IsSameAs(controller_.GetRecordValue(edited_.Record, *change.Field));
    };
    for (int round = 0; round < 2; ++round)
        for (const ValueChange& change : changes)
            if (change.Field && IsEditing() && !is_taken_back(change) && IsEditing())
                controller_.StoreRecordValue(edited_.Record, *change.Field, change.Found);
    return edited_.Record;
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
    int neighbour = edited.Next != NoRecord ? edited.Next : edited.Previous;
    const Listening following =
        controller_.followers_.Add([&](const RecordShift& shift) { neighbour = shift.NumberOf(neighbour); });
    controller_.DeleteRecordAt(edited.Record);
    if (had_focus && neighbour >= 0)
        controller_.SetFocus(controller_.FocusOf(neighbour));
    else if (had_focus && controller_.IsGridMode())  // the neighbour is no longer loaded
        controller_.FocusInWindow(edited.Record);
}

void RecordEditing::Reset() {
    TqvDataStorage& storage = controller_.storage_;
    const EditedRecord edited = std::exchange(edited_, {});
    joined_record_ = NoRecord;
    is_inserting_ = is_changing_ = is_modified_ = false;
    changes_.clear();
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
    const auto is_there = [&] { return from != NoRecord && to != NoRecord; };
    const Listening following = controller_.followers_.Add([&](const RecordShift& shift) {  // the source may move them
        for (int* const record : {&from, &to})
            *record = shift.HasDeleted(*record) ? NoRecord : shift.NumberOf(*record);
    });
    TqvDataStorage& storage = controller_.storage_;
    for (int i = 0; i < storage.DefCount() && is_there(); ++i) {
        const TqvValueDef& def = storage.Def(i);
        if (def.Type.Cells == CellKind::Object)  // those belong to their record
            continue;
        const Variant value = controller_.GetRecordValue(from, *def.Link);
        if (!is_there())
            break;
        const int other = what == Copied::Changed ? edited_.SavedCopy : to;
        const bool is_copied =
            what == Copied::All || (what == Copied::Entered && value.HasValue()) ||
            (what != Copied::Entered && !value.IsSameAs(controller_.GetRecordValue(other, *def.Link)));
        if (is_copied && is_there())
            to = controller_.StoreRecordValue(to, *def.Link, value);
        if (def.KeepText && is_there())
            storage.StoreDisplayText(to, def, controller_.GetRecordDisplayText(from, *def.Link));
    }
    return to;
}

void RecordEditing::RecordsMoved(const RecordShift& shift) {
    if (shift.HasDeleted(edited_.Record))
        Reset();
    for (int* const record : {&edited_.Record, &edited_.Previous, &edited_.Next, &joined_record_, &saved_})
        *record = shift.HasDeleted(*record) ? NoRecord : shift.NumberOf(*record);
}

}  // namespace kwv
