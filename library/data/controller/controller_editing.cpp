// How the records that a data controller shows are edited, made and deleted.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "platform/base/scope.h"

#include <ranges>

namespace kwv {

namespace {

// Keeps an ascending list of records on the same records. A shift behind all of them costs nothing.
void Follow(std::vector<int>& records, const RecordShift& shift) {
    if (records.empty() || (shift.KeepsOrder() && shift.NumberOf(records.back()) == records.back()))
        return;
    shift.ApplyTo(records);
    std::erase(records, -1);
    std::ranges::sort(records);
}

}  // namespace

// ---- editing ----

TqvDataEditOperations TqvCustomDataController::GetEditOperations() const {
    using enum TqvDataEditOperation;
    return TqvDataEditOperations(ShowEditor)
        .setFlag(Append, CanAppend())
        .setFlag(Delete, CanDelete())
        .setFlag(Edit, CanModify())
        .setFlag(Insert, CanInsert());
}

void TqvCustomDataController::Append() {
    if (!CanAppend())
        return;
    const bool is_end_loaded = !IsGridMode() || IsEOF();
    if (is_end_loaded || GotoLast())
        editing_.Append();
}

void TqvCustomDataController::Insert() {
    if (!CanInsert())
        return;
    const bool comes_last = IsGridMode() && !CustomDataSource()->CanInsert();
    if (!comes_last || IsEOF() || GotoLast())
        editing_.Insert();
}

void TqvCustomDataController::Edit() {
    if (CanModify())
        editing_.Edit();
}

// The rest of a word is meant for the same record, and so is the next field of a form. In the new-item row they begin
// the next one.
void TqvCustomDataController::Post(bool force) {
    using enum RecordEditing::Blank;
    using enum RecordEditing::Typing;
    if (editing_.IsAskingForValue())  // by a handler that has heard of the value before it is in the record
        return editing_.Post(force ? IsPosted : StaysInEdit, GoesOn);
    const Typist typist = IsNewItemRowEditing() ? Typist::Away : GetTypist();
    editing_.Post(force ? IsPosted : IsCancelled, typist == Typist::InWord || typist == Typist::AtForm ? GoesOn : Ends);
}

void TqvCustomDataController::Cancel() { editing_.Cancel(); }

bool TqvCustomDataController::PostIfEditing() {
    const WeakLink<TqvCustomDataController> alive(*this);
    Post();
    return bool(alive);
}

// What the program does now is no end to what is being typed.
RecordEditing::Typing TqvCustomDataController::TypingNow(Typist least) const {
    return GetTypist() >= least ? RecordEditing::Typing::GoesOn : RecordEditing::Typing::Ends;
}

int TqvCustomDataController::GetEditingRecordIndex() const {
    if (editing_.IsEditing())
        return editing_.Edited().Record;
    return focus_.Record >= 0 ? focus_.Record : NoRecord;
}

bool TqvCustomDataController::EditItem(int item) {
    const bool has_values = FieldOf(item).ValueDef() || CustomDataSource();
    if (!has_values || !CanModify() || !IsItemEditable(item))
        return false;
    const WeakLink<TqvCustomDataController> alive(*this);
    editing_.Edit();
    if (!alive || !editing_.MarkChanging())
        return false;
    editing_.SpareMasters();
    return true;
}

bool TqvCustomDataController::SetEditValue(int item, const Variant& value, TqvEditValueSource source) {
    if (!EditItem(item))
        return false;
    const WeakLink<TqvCustomDataController> alive(*this);
    editing_.SetValue(item, value, source);
    // Where several values make a new record, the next one belongs to it as well.
    if (alive && options_.testFlag(TqvDataControllerOption::ImmediatePost))
        PostUnlessBlank(IsNewItemRowEditing() ? RecordEditing::Typing::GoesOn : TypingNow(Typist::AtValue));
    return true;
}

Variant TqvCustomDataController::GetEditValue(int item, TqvEditValueSource source) const {
    if (is_new_item_row_focused_ && !IsEditing())
        return Variant::Null();
    const int record = GetEditingRecordIndex();
    return source == TqvEditValueSource::Text ? Variant(GetDisplayText(record, item)) : GetValue(record, item);
}

// ---- the row for a new record ----

void TqvCustomDataController::SetUseNewItemRowForEditing(bool value) {
    if (uses_new_item_row_ == value)
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    Cancel();
    if (!alive)
        return;
    ClearSelection();
    uses_new_item_row_ = value;
    DataChanged(DataChangeKind::Everything);
}

void TqvCustomDataController::SetNewItemRowFocused(bool value) {
    if (is_new_item_row_focused_ == value)
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    MoveFocusToNewItemRow(value);
    if (alive && IsNewItemRowEditing() && !editing_.IsInserting() &&
        options_.testFlag(TqvDataControllerOption::InsertOnNewItemRowFocusing))
        Insert();
}

void TqvCustomDataController::MoveFocusToNewItemRow(bool value) {
    if (is_new_item_row_focused_ == value || (value && !MayFocus(NoRecord)))
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    if (value)
        MoveFocus({});
    else if (!IsOwnerDestroying())
        PostIfEditing();
    if (!alive)
        return;
    is_new_item_row_focused_ = value;
    focus_.NewItemRowChanged = true;
    Change(ViewChange::Focus);
}

// ---- deleting ----

void TqvCustomDataController::DeleteFocused(const Question& confirm) {
    if (focus_.Row >= 0)
        DeleteRows({{focus_.Row, focus_.Row + 1}}, confirm);
}

void TqvCustomDataController::DeleteSelection(const Question& confirm) { DeleteRows(SelectedRows(), confirm); }

// From the last record to the first, so that none changes the number of those still to go.
void TqvCustomDataController::DeleteRows(const std::vector<IndexRange>& rows, const Question& confirm) {
    GroupTree::Shown shown = list_.Groups.ShownIn(rows);
    // A range takes in the rows of open groups on its way: such a row has marked records inside, or right above it.
    for (const int marked : shown.Groups | std::views::reverse) {
        const TqvDataGroupInfo& group = list_.Groups[marked];
        const auto leads_here = [&](IndexRange places) {
            return places.First < group.End && places.End >= group.First;
        };
        if (!group.IsExpanded || std::ranges::none_of(shown.Places, leads_here))
            shown.Places.push_back({group.First, group.End});
    }
    std::vector<int> records;
    list_.RecordsAt(shown.Places, RecordCount()).ListOnes(records);
    if (records.empty() || !CanDelete())
        return;

    const WeakLink<TqvCustomDataController> alive(*this);
    // Others insert and delete, too.
    const Listening following = followers_.Add([&](const RecordShift& shift) { Follow(records, shift); });
    if (confirm && (!confirm() || !alive || records.empty() || !CanDelete()))
        return;
    Bits deleted(RecordCount());
    for (const int each : records)
        deleted.Set(each, true);
    // When no person has deleted it, the rest of a word that is typed there isn't meant for the next record.
    const Typist typist = confirm || !IsTypedInto(focus_.Record) ? Typist::Away : GetTypist();
    const bool passes_focus_on = typist == Typist::Away || typist == Typist::AtForm;
    {
        const Updating update(*this);
        const RowFocus nearest = FocusWithout(deleted);
        const HeldRecord next(*this, nearest.Record);
        const AtScopeEnd refocus([&] {  // also when a handler refuses one of the later records
            if (!alive || !passes_focus_on || focus_.Record >= 0)
                return;
            if (next >= 0)
                SetFocus({.Row = nearest.Row, .Record = next, .Level = nearest.Level});
            else if (nearest.Row >= 0 && IsGridMode())  // its record is no longer loaded
                FocusInWindow(nearest.Row);
        });
        while (alive && !records.empty()) {
            const HeldRecord record(*this, records.back());
            records.pop_back();
            FireBeforeDelete(record);
            if (alive && record >= 0)
                DeleteRecordAt(record);
            if (alive && !records.empty())
                FireAfterDelete();
        }
        if (alive)
            selection_.Clear();
    }
    if (alive)
        FireAfterDelete();
}

// What has the focus when these records are gone: the focused row itself if it stays, else the next or the previous
// one. With groups it is rather the one that stands at the same level. A record never gives it to the row of a group,
// which stands for all records there.
TqvCustomDataController::RowFocus TqvCustomDataController::FocusWithout(const Bits& deleted) const {
    const auto after = [&](int row) -> RowFocus {  // with a record that stays; −1: none in this row does
        const IndexRange places = PlacesOfRow(row);
        for (int place = places.First; place < places.End; ++place)
            if (const int record = list_[place]; record >= 0 && !deleted[record])
                return {.Row = row, .Record = record, .Level = GetRowInfo(row).Level};
        return {.Row = row, .Level = GetRowInfo(row).Level};
    };
    const auto search = [&](int row, int step) {
        RowFocus found;
        for (; row >= 0 && row < RowCount() && found.Record < 0; row += step)
            found = after(row);
        return found;
    };
    if (focus_.Row < 0)
        return {};
    const RowFocus next = search(focus_.Row, 1), previous = search(focus_.Row - 1, -1);
    const bool next_is_best = next.Row == focus_.Row || next.Level == focus_.Level || previous.Level != focus_.Level;
    const RowFocus& nearest = previous.Record < 0 || (next.Record >= 0 && next_is_best) ? next : previous;
    return nearest.Record >= 0 && focus_.Level >= list_.Groups.Levels() ? FocusOf(nearest.Record) : nearest;
}

TqvCustomDataController::RowFocus TqvCustomDataController::FocusWithout(int record) const {
    Bits deleted(RecordCount());
    deleted.Set(record, true);
    return FocusWithout(deleted);
}

// ---- bookmark ----

bool TqvCustomDataController::IsBookmarkRow(int row) const {
    const TqvRowInfo info = GetRowInfo(row);
    return IsBookmarkAvailable() && info.RecordIndex == bookmark_ && info.Level == list_.Groups.Levels();
}

void TqvCustomDataController::SaveBookmark() {
    if (bookmark_ == focus_.Record)
        return;
    bookmark_ = focus_.Record;
    Send(Report::Bookmark);
}

void TqvCustomDataController::ClearBookmark() {
    if (std::exchange(bookmark_, -1) >= 0)
        Send(Report::Bookmark);
}

}  // namespace kwv
