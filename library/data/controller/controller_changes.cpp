// How changes of a data controller are gathered, worked out and reported.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/controller/incremental_search.h"
#include "platform/base/scope.h"

namespace kwv {

using Kind = DataChangeKind;

namespace {

constexpr int MostRounds = 4;           // of calculations that handlers ask for again and again
constexpr std::size_t FewRecords = 16;  // are moved one by one

// Makes all calls, whatever one of them throws, and throws the first exception at the end.
class CallAll {
public:
    explicit CallAll(const TqvCustomDataController& controller) : controller_(&controller) {}

    template <class Call>
    void operator()(Call&& call) {
        if (!controller_)  // a handler has destroyed the controller
            return;
        try {
            call();
        } catch (...) {
            error_ = error_ ? error_ : std::current_exception();
        }
    }
    void ThrowFirst() const {
        if (error_)
            std::rethrow_exception(error_);
    }

private:
    WeakLink<const TqvCustomDataController> controller_;
    std::exception_ptr error_;
};

}  // namespace

TqvDataChangedInfo JoinChanges(const TqvDataChangedInfo& a, const TqvDataChangedInfo& b) {
    if (a == b)
        return a;
    const bool same_record = a.RecordIndex == b.RecordIndex && a.Kind <= Kind::Record && b.Kind <= Kind::Record;
    return same_record ? TqvDataChangedInfo{Kind::Record, -1, a.RecordIndex} : TqvDataChangedInfo{};
}

// ---- gathering ----

void TqvCustomDataController::EndUpdate() {
    if (--update_count_ == 0)
        ApplyChanges();
}

void TqvCustomDataController::Change(ViewChanges changes) {
    changes_ |= changes;
    ApplyChanges();
}

void TqvCustomDataController::Send(Reports reports) {
    reports_ |= reports;
    ApplyChanges();
}

void TqvCustomDataController::DataChanged(Kind kind, int item, int record) {
    const TqvDataChangedInfo change{kind, item, record};
    data_change_ = data_change_ ? JoinChanges(*data_change_, change) : change;
    if (kind <= Kind::Record && record >= 0)
        return RecordChanged(record, item < 0 ? nullptr : &fields_[item]);
    Change(record < 0 && kind <= Kind::Record ? ViewChange::Value : ViewChange::Records);
}

// Null: any of its fields.
void TqvCustomDataController::RecordChanged(int record, const TqvCustomDataField* field) {
    if (field && !DependsOn(*field) && record != editing_.Edited().Record)
        return Change(ViewChange::Value);
    if (std::ranges::find(changed_records_, record) == changed_records_.end())
        changed_records_.push_back(record);
    if (std::ranges::find(changed_fields_, field) == changed_fields_.end())
        changed_fields_.push_back(field);
    Change(changed_records_.size() > FewRecords ? ViewChange::Records : ViewChange::ChangedRecords);
}

void TqvCustomDataController::Refresh() { Change(ViewChange::Records); }

void TqvCustomDataController::InvalidateInfo(bool only_layout) {
    Change(only_layout ? ViewChange::Layout : ViewChange::Summary);
}

void TqvCustomDataController::FlushPendingNotifications() {
    const Reports waiting = std::exchange(waiting_for_owner_, {});
    CallAll calls(*this);
    if (waiting & Report::Data)
        calls([this] { FireDataChanged({}); });
    if (waiting & Report::Summary)
        calls([this] { summary_->FireAfterSummary(); });
    calls.ThrowFirst();
}

// ---- working out ----

void TqvCustomDataController::ApplyChanges() {
    if (update_count_ > 0 || is_calculating_ || is_destroying_)
        return;
    CallAll calls(*this);
    calls([this] { CalculateInRounds(); });
    calls([this] { ReportAll(std::exchange(reports_, {})); });
    calls.ThrowFirst();
}

// Handlers may change something while they are asked about records. What they change after the last round waits for the
// next change.
void TqvCustomDataController::CalculateInRounds() {
    const InScope calculating(*this, is_calculating_, true);
    for (int round = 0; !calculating.HasHolderEnded() && round < MostRounds && changes_; ++round) {
        const ViewChanges changes = std::exchange(changes_, {});
        constexpr ViewChanges Data =
            ViewChange::Records | ViewChange::ChangedRecords | ViewChange::Expansion | ViewChange::Value;
        reports_.setFlag(Report::Data, reports_.testFlag(Report::Data) || changes & Data);
        if (changes & (ViewChange::Sorting | ViewChange::Layout | ViewChange::Summary))
            reports_ |= Report::Layout;
        if (changes & (ViewChange::Focus | ViewChange::NewItemRow))
            reports_ |= Report::Focus;
        if (changes & ViewChange::Selection)
            reports_ |= Report::Selection;
        CalculateView(changes);
    }
}

// ---- reporting ----

void TqvCustomDataController::ReportAll(Reports reports) {
    const bool ends_search = reports & Report::EditedRecord || (data_change_ && data_change_->Kind > Kind::Record);
    if (IsOwnerLoading())
        waiting_for_owner_ |= reports & (Report::Data | Report::Summary);
    CallAll calls(*this);
    if (reports & Report::Summary && !IsOwnerLoading())
        calls([this] { summary_->FireAfterSummary(); });
    if (reports & Report::Data)
        calls([this] { ReportData(); });
    else if (reports & Report::Layout)
        calls([this] { NotifyControl(TqvLayoutChangedInfo()); });
    else if (reports & Report::EditedRecord)
        calls([this] { NotifyControl(TqvUpdateRecordInfo{focus_.Record}); });
    if (reports & Report::Focus)
        calls([this] { ReportFocus(); });
    if (ends_search)
        calls([this] { search_->StopSearch(); });
    if (reports & Report::Selection)
        calls([this] { ReportSelection(); });
    if (reports & Report::Search)
        calls([this] { NotifyControl(TqvSearchChangedInfo()); });
    if (reports & Report::Bookmark)
        calls([this] { NotifyControl(TqvBookmarkChangedInfo()); });
    if (reports & Report::Grouping)
        calls([this] { Fire(events_.OnGroupingChanged); });
    if (reports & Report::Sorting)
        calls([this] { FireSortingChanged(); });
    calls.ThrowFirst();
}

// A copy of the event: its handler may destroy the controller, and the event with it.
void TqvCustomDataController::Fire(Events::Notify event) {
    if (event && !IsOwnerLoading())
        event(*this);
}

// The handler may sort again without being called for that.
void TqvCustomDataController::FireSortingChanged() {
    if (is_telling_of_sorting_)
        return;
    const InScope telling(*this, is_telling_of_sorting_, true);
    Fire(events_.OnSortingChanged);
}

void TqvCustomDataController::NotifyControl(const TqvUpdateControlInfo& info) { OnUpdateControl(info); }

void TqvCustomDataController::ReportData() {
    TqvDataChangedInfo change = std::exchange(data_change_, std::nullopt).value_or(TqvDataChangedInfo());
    const bool names_record = change.RecordIndex != -1;
    if (change.Kind <= Kind::Record && !names_record)
        change = {};
    else if (change.Kind == Kind::Value && change.ItemIndex < 0)
        change.Kind = Kind::Record;
    CallAll calls(*this);
    calls([&] { NotifyControl(change); });
    calls([&] { FireDataChanged(change); });
    calls.ThrowFirst();
}

void TqvCustomDataController::FireDataChanged(const TqvDataChangedInfo& change) {
    if (IsOwnerLoading() || IsOwnerDestroying() || details_->IsPattern())
        return;
    CallAll calls(*this);
    if (change.Kind <= Kind::Record)
        calls([&] { events_.OnRecordChanged(*this, change.RecordIndex, change.ItemIndex); });
    calls([&] { Fire(events_.OnDataChanged); });
    calls([&] { DataChangedListeners.Tell(*this); });
    calls.ThrowFirst();
}

void TqvCustomDataController::ReportFocus() {
    const RowFocus before = std::exchange(reported_focus_, focus_), now = focus_;
    const bool new_item_row_changed = std::exchange(focus_.NewItemRowChanged, false);
    reported_focus_.NewItemRowChanged = false;
    CallAll calls(*this);
    if (before.Row != now.Row)
        calls([&] { NotifyControl(TqvFocusedRowChangedInfo{before.Row, now.Row}); });
    if (before.Record >= 0 || now.Record >= 0 || new_item_row_changed)
        calls([&] {
            NotifyControl(
                TqvFocusedRecordChangedInfo{before.Record, now.Record, before.Row, now.Row, new_item_row_changed});
        });
    calls([&] { search_->FocusMoved(); });
    calls.ThrowFirst();
}

void TqvCustomDataController::ReportSelection() {
    const SelectionExtent now{GetSelectedCount(), GetSelectedCount() == 1 ? GetSelectedRowIndex(0) : -1};
    const SelectionExtent before = std::exchange(reported_selection_, now);
    TqvSelectionChangedInfo info;
    if (before.Count <= 1 && now.Count <= 1)
        for (const int row : {before.OnlyRow, now.OnlyRow})
            if (row >= 0 && std::ranges::find(info.Rows, row) == info.Rows.end())
                info.Rows.push_back(row);
    NotifyControl(info);
}

}  // namespace kwv
