// How changes of a data controller are gathered, and how they are reported once they are worked out.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/incremental_search.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

namespace {

using Kind = DataChangeKind;

constexpr int MostRounds = 4;  // of calculations that handlers ask for again and again

struct Overtaken : EAbort {};

}  // namespace

// ---- gathering ----

void TqvCustomDataController::EndUpdate() {
    if (update_count_ == 1 && !details_->LoadWaiting())
        return;
    if (--update_count_ == 0)
        ApplyChanges();
}

void TqvCustomDataController::Change(ViewChanges changes) {
    pending_.Add(changes);
    has_new_rules_ |=
        changes.testAnyFlags(ViewChange::Everything | ViewChange::Sorting | ViewChange::Grouping | ViewChange::Summary);
    is_overtaken_ |= changes.testAnyFlags(ViewChange::Sorting | ViewChange::Grouping | ViewChange::Summary);
    ApplyChanges();
}

void TqvCustomDataController::Send(Reports reports) {
    reports_ |= reports;
    ApplyChanges();
}

void TqvCustomDataController::DataChanged(Kind kind, int item, int record) {
    // What another type makes of a field, a new one for instance, matters only where the field has a say.
    const auto has_no_say = [&](const TqvCustomDataField& changed) {
        const auto is_same = [&](const TqvCustomDataField& field) { return &field == &changed; };
        return !ArrangesRecords(is_same) && !summary_->HasHandlers() && !summary_->HasFieldThat(is_same);
    };
    if (kind <= Kind::Record && record >= 0)
        pending_.RecordChanged(record, item < 0 ? nullptr : &FieldOf(item));
    else if ((kind <= Kind::Record && IsNewItemRecord(record)) || (item >= 0 && has_no_say(FieldOf(item))))
        pending_.Add(ViewChange::Values);
    else
        pending_.Add(ViewChange::Everything);
    if (record >= -1)
        details_->ForgetAnswers(kind <= Kind::Record ? record : -1);
    if (record == search_->found_ && search_->End())
        reports_ |= Report::Search;
    has_new_rules_ |= kind == Kind::Everything;
    NoteDataChange({kind, kind == Kind::Everything ? -1 : item, record});
    ApplyChanges();
}

void TqvCustomDataController::NoteDataChange(const TqvDataChangedInfo& change) {
    data_change_ = data_change_ ? JoinChanges(*data_change_, change) : change;
    if (is_calculating_)  // the list is half made, and can't follow a single change
        pending_.Add(ViewChange::Everything);
    if (TqvCustomDataController* const master = IsEditing() ? nullptr : details_->GetMasterDataController())
        master->details_->DetailChanged();
}

void TqvCustomDataController::RecordAdded(int record) {
    pending_.RecordAdded(record);
    NoteDataChange({Kind::Added, -1, record});
}

void TqvCustomDataController::RecordDeleted() {
    pending_.RecordDeleted();
    NoteDataChange({Kind::Deleted});
}

void TqvCustomDataController::RecordsMoved(const RecordShift& shift) {
    is_overtaken_ = true;
    list_.Shift(shift);
    pending_.RecordsMoved(shift);
    editing_.RecordsMoved(shift);
    if (shift.HasDeleted(bookmark_))
        reports_ |= Report::Bookmark;
    if (shift.HasDeleted(focus_.Record)) {
        if (!is_multi_select_ && is_focused_row_selected_)
            pending_.Add(ViewChange::Selection);
        const bool is_on_group = focus_.Level < list_.Groups.Levels();  // which goes on with the rest of its records
        if (focus_.Row >= 0 && !is_on_group)
            lost_focus_row_ = std::exchange(focus_.Row, -1);
    }
    for (int* const record :
         {&focus_.Record, &reported_focus_.Record, &focus_after_post_.Record, &record_in_focused_group_, &bookmark_})
        *record = shift.NumberOf(*record);
    followers_.Tell(shift);
    details_->RecordsMoved(shift);
}

void TqvCustomDataController::RecordsReplaced() {
    editing_.Reset();
    selection_.Forget();
    details_->Clear();
    // No number changes, but those that the new records don't reach have gone.
    RecordsMoved({RecordCount(), RecordCount() - std::numeric_limits<int>::max()});
    DataChanged(Kind::Added);
}

void TqvCustomDataController::Refresh() { Change(ViewChange::Everything); }

bool TqvCustomDataController::RefreshIfItemSorted(int item) {
    if (item != -1 && GetItemSortOrder(item) == TqvDataSortOrder::None)
        return false;
    Refresh();
    return true;
}

void TqvCustomDataController::InvalidateInfo(bool only_layout) {
    has_new_rules_ = true;
    Change(only_layout ? ViewChange::Layout : ViewChange::Summary);
}

void TqvCustomDataController::FlushPendingNotifications() {
    Reports waiting = std::exchange(waiting_for_owner_, {});
    CallAll calls(*this);
    calls([this] { RowFilter().OwnerLoaded(); });
    if (pending_.Has(ViewChange::Everything)) {  // a filter was loaded; applying it fires both events
        waiting = {};
        calls([this] { ApplyChanges(); });
    }
    if (waiting & Report::Data)
        calls([this] { FireDataChanged({}); });
    if (waiting & Report::Summary)
        calls([this] { summary_->FireAfterSummary(); });
    calls.ThrowFirst();
}

// ---- working out ----

// Nobody will see the rows of a control that is ending, and what its handlers need may have gone.
void TqvCustomDataController::ApplyChanges() {
    if (update_count_ > 0 || is_calculating_ || IsOwnerDestroying())
        return;
    const KeysWait wait;
    CallAll calls(*this);
    calls([this] { CalculateInRounds(); });
    calls([this] { ReportAll(std::exchange(reports_, {})); });
    calls.ThrowFirst();
}

// Handlers may change something while they are asked about records. What they change after the last round waits for the
// next change.
void TqvCustomDataController::CalculateInRounds() {
    const InScope calculating(*this, is_calculating_, true);
    for (int round = 0; !calculating.HasHolderEnded() && round < MostRounds && !pending_.IsEmpty(); ++round) {
        is_overtaken_ = false;
        try {
            CalculateView();
        } catch (const Overtaken&) {
            pending_.Add(ViewChange::Everything);
        }
    }
}

void TqvCustomDataController::StopIfOvertaken() const {
    if (is_calculating_ && is_overtaken_)
        throw Overtaken();
}

// ---- reporting ----

void TqvCustomDataController::ReportAll(Reports reports) {
    if (reports & Report::EditedRecord && search_->End())
        reports |= Report::Search;
    if (IsOwnerLoading())
        waiting_for_owner_ |= reports & (Report::Data | Report::Summary);
    const InScope reporting(*this, is_reporting_new_rules_, std::exchange(has_new_rules_, false));
    CallAll calls(*this);
    if (reports & Report::Summary && !IsOwnerLoading())
        calls([this] { summary_->FireAfterSummary(); });
    if (reports & Report::Data)
        calls([&] { ReportData(reports.testFlag(Report::Layout)); });
    else if (reports & Report::Layout)
        calls([this] { OnUpdateControl(TqvLayoutChangedInfo()); });
    else if (reports & Report::EditedRecord)
        calls([this] { OnUpdateControl(TqvUpdateRecordInfo{focus_.Record}); });
    if (reports & (Report::Focus | Report::FocusedRow))
        calls([&] { ReportFocus(!(reports & Report::Focus)); });
    if (reports & (Report::Data | Report::Focus))
        calls([this] { search_->FollowFocus(); });
    if (reports & Report::Selection)
        calls([this] { ReportSelection(); });
    calls([this] {
        if (!is_multi_select_)  // there it also goes along with the focus, without a report of its own
            reported_selection_ = {GetSelectedCount(), GetSelectedCount() == 1 ? focus_.Row : -1};
    });
    if (reports & Report::Search)
        calls([this] { OnUpdateControl(TqvSearchChangedInfo()); });
    if (reports & Report::Bookmark)
        calls([this] { OnUpdateControl(TqvBookmarkChangedInfo()); });
    if (reports & Report::Grouping)
        calls([this] { Fire(OnGroupingChanged); });
    if (reports & Report::Sorting)
        calls([this] { FireSortingChanged(); });
    calls.ThrowFirst();
}

void TqvCustomDataController::Fire(const NotifyEvent& event) {
    if (!IsOwnerLoading())
        event(*this);
}

// The handler may sort again without being called for that.
void TqvCustomDataController::FireSortingChanged() {
    if (is_telling_of_sorting_)
        return;
    const InScope telling(*this, is_telling_of_sorting_, true);
    Fire(OnSortingChanged);
}

// When more than one record's row has changed, the control isn't told of that record alone. The application still is.
void TqvCustomDataController::ReportData(bool concerns_all) {
    TqvDataChangedInfo change = std::exchange(data_change_, std::nullopt).value_or(TqvDataChangedInfo());
    const bool names_record = change.RecordIndex >= 0 || IsNewItemRecord(change.RecordIndex);
    if (change.Kind <= Kind::Record && !names_record)
        change = {};
    else if (change.Kind == Kind::Value && change.ItemIndex < 0)
        change.Kind = Kind::Record;
    CallAll calls(*this);
    calls([&] {
        const InScope telling(*this, is_telling_of_change_, true);
        OnUpdateControl(concerns_all && change.Kind <= Kind::Record ? TqvDataChangedInfo() : change);
    });
    calls([&] { FireDataChanged(change); });
    calls.ThrowFirst();
}

void TqvCustomDataController::FireDataChanged(const TqvDataChangedInfo& change) {
    if (IsOwnerLoading() || IsOwnerDestroying() || details_->IsPattern())
        return;
    CallAll calls(*this);
    if (std::exchange(told_change_, std::nullopt) != change && change.Kind <= Kind::Record)
        calls([&] { editing_.TellOfRecord(change.RecordIndex, change.ItemIndex); });
    const auto tell = [&](const auto& others) {
        calls([&] {
            const InScope telling(*this, is_telling_of_change_, true);
            others();
        });
    };
    tell([&] { Fire(OnDataChanged); });
    tell([&] { DataChangedListeners.Tell(*this); });
    calls.ThrowFirst();
}

void TqvCustomDataController::TellOfTypedValue(int item) {
    if (!IsUpdating() || !IsEditing() || IsOwnerLoading() || IsOwnerDestroying() || details_->IsPattern())
        return;
    told_change_ = {Kind::Value, item, editing_.Edited().Record};
    editing_.TellOfRecord(told_change_->RecordIndex, item);
}

void TqvCustomDataController::ReportFocus(bool has_only_moved) {
    const RowFocus now = focus_;
    focus_.NewItemRowChanged = false;
    const RowFocus before = std::exchange(reported_focus_, focus_);
    CallAll calls(*this);
    if (before.Row != now.Row)
        calls([&] { OnUpdateControl(TqvFocusedRowChangedInfo{before.Row, now.Row, has_only_moved}); });
    if (before != now && !has_only_moved)
        calls([&] {
            OnUpdateControl(
                TqvFocusedRecordChangedInfo{before.Record, now.Record, before.Row, now.Row, now.NewItemRowChanged});
        });
    calls.ThrowFirst();
}

void TqvCustomDataController::ReportSelection() {
    const SelectionExtent now{GetSelectedCount(), GetSelectedCount() == 1 ? GetSelectedRowIndex(0) : -1};
    const SelectionExtent before = std::exchange(reported_selection_, now);
    TqvSelectionChangedInfo info;
    if (before.Count <= 1 && now.Count <= 1)
        for (const int row : {before.OnlyRow, now.OnlyRow})
            if (row >= 0 && row < RowCount() && std::ranges::find(info.Rows, row) == info.Rows.end())
                info.Rows.push_back(row);
    OnUpdateControl(info);
}

}  // namespace kwv
