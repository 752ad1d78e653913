// Which records a data controller shows, and how that is worked out anew. What is to be done says the plan of
// pending_changes.h; nothing here decides to leave a step out.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/values/text_match.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/values/dates.h"
#include "platform/windows/timer.h"

namespace kwv {

namespace {

using ListWork = ViewPlan::ListWork;
using SumWork = ViewPlan::SumWork;

}  // namespace

// ---- the filters ----

Variant TqvCustomDataController::GetFilterRecordValue(int record, const TqvCustomDataField& field) const {
    return GetRecordValue(record, field);
}

bool TqvCustomDataController::IsFiltering() const {
    return RowFilter().IsFiltering() || IsIncrementalFiltering() || on_filter_record_;
}

bool TqvCustomDataController::AcceptsRecord(int record) {
    if (editing_.IsSpared(record))  // what is typed would go to another one
        return true;
    bool accept = true;
    if (!IsGridMode())
        on_filter_record_(*this, record, accept);
    StopIfOvertaken();
    if (accept && IsIncrementalFiltering())
        accept = TextMatchesPattern(GetDisplayText(record, incremental_filter_field_->Index()),
                                    incremental_filter_text_, true);
    return accept && (!RowFilter().IsFiltering() || RowFilter().MatchRecord(record));
}

// The same for all records. None when nothing filters them.
std::optional<Bits> TqvCustomDataController::AcceptedRecords() {
    std::optional<Bits> accepted;
    if (IsIncrementalFiltering())
        accepted = RecordsBeginningWith(incremental_filter_field_->Index(), incremental_filter_text_);
    if ((on_filter_record_ && !IsGridMode()) || (IsIncrementalFiltering() && !accepted)) {
        accepted = Bits(RecordCount());
        for (int record = RecordCount() - 1; record >= 0; --record)
            accepted->Set(record, AcceptsRecord(record));
        return accepted;
    }
    if (RowFilter().IsFiltering() && accepted)
        *accepted &= RowFilter().MatchingRecords();
    else if (RowFilter().IsFiltering())
        accepted = RowFilter().MatchingRecords();
    for (const int spared : {editing_.Edited().Record, int(editing_.TypedInto().Record)})
        if (accepted && spared >= 0 && editing_.IsSpared(spared))
            accepted->Set(spared, true);
    return accepted;
}

// ---- what the plan goes by ----

ViewFacts TqvCustomDataController::Facts() const {
    const bool is_ordered = sorting_.Count() + grouping_.Count() > 0;
    const auto changes_with = [this](const TqvCustomDataField& changed) {
        return [this, &changed](const TqvCustomDataField& field) { return MayChangeWith(field, changed); };
    };
    return {.Arranges = [=, this](const auto& changed) { return ArrangesRecords(changes_with(changed)); },
            .IsSummed = [=, this](const auto& changed) { return summary_->HasFieldThat(changes_with(changed)); },
            .RecordCount = RecordCount(),
            .GroupCount = list_.Groups.Count(),
            .HasFailed = has_failed_,
            .ArrangesOnlyAll = is_sorted_by_source_ || on_filter_record_ || (on_compare_ && is_ordered),
            .HandlersSum = summary_->HasHandlers(),
            .SumsSelection = summary_->CountsSelection(),
            .IsMultiSelect = is_multi_select_,
            .IsGrouped = grouping_.Count() + list_.Groups.Levels() > 0,
            .OrdersGroups = summary_->SortsGroups() || list_.HasReorderedGroups(),
            .Options = options_};
}

// Whether the changed values have a say in the filters or the order. What a handler or the control computes for a
// record may follow from any of its values.
bool TqvCustomDataController::ArrangesRecords(const ViewFacts::OfField& has_changed) const {
    if (on_filter_record_ || IsIncrementalFiltering())
        return true;
    if (IsGridMode())
        return false;
    for (int i = 0; i < fields_.Count(); ++i) {
        const TqvCustomDataField& field = fields_[i];
        const bool orders = sorting_.IndexOf(&field) >= 0 || grouping_.IndexOf(&field) >= 0;
        if (orders && (has_changed(field) || !IsSortedByOwnValues(field)))
            return true;
        const bool filters = RowFilter().IsFiltering() && RowFilter().FindConditionByLink(field.Item());
        if (filters && (has_changed(field) || HasFilterValue(field)))
            return true;
    }
    return false;
}

// ---- working it out ----

void TqvCustomDataController::CalculateView() {
    const WeakLink<TqvCustomDataController> alive(*this);
    if (pending_.MayMoveRecords() && grouping_.Count() + list_.Groups.Levels() > 0)
        OnUpdateControl(TqvGroupingChangingInfo());
    if (!alive)
        return;
    if (pending_.MayMoveRecords())
        FollowToday();
    const PendingChanges pending = std::exchange(pending_, {});
    ViewPlan plan = pending.Plan(Facts());
    reports_ |= plan.Reported;
    if (plan.FocusesTopRow || (plan.List != ListWork::None && IsRegrouped()))
        selection_.Forget();
    if (!plan.MovesRows)
        return;

    const AtScopeEnd compare_focus([&] { CompareFocus(plan); });
    const bool sums_selection = summary_->CountsSelection();  // which is known only when the rows are
    const RowFocus neighbour = std::exchange(focus_after_post_, {});
    const bool is_record = neighbour.Level >= list_.Groups.Levels();  // whatever groups come now
    KeepingRows(plan, [&] {
        UpdateList(plan);
        const bool is_hidden = focus_.Record >= 0 && list_.PlaceOf(focus_.Record) < 0;
        if (is_hidden && neighbour.Record >= 0 && list_.PlaceOf(neighbour.Record) >= 0)
            SetFocus(is_record ? FocusOf(neighbour.Record) : neighbour);
        if (!sums_selection)
            SumUp(plan);
    });
    if (sums_selection)
        KeepingRows(plan, [&] { SumUp(plan); });
}

// Whether the rows will stand in other groups than before. Where the last groups go, they only stand in other places.
bool TqvCustomDataController::IsRegrouped() const {
    return grouping_.Count() > 0 && !std::ranges::equal(grouping_.All(), grouped_fields_, {}, &SortingField::Field);
}

// When the focused record has only moved with the others, the focus hasn't. Posting it moves it by itself.
void TqvCustomDataController::CompareFocus(const ViewPlan& plan) {
    const bool is_same = focus_.Record == reported_focus_.Record && focus_.Level == reported_focus_.Level;
    const bool is_posted = plan.FocusesIfHidden && std::ranges::find(plan.Records, focus_.Record) != plan.Records.end();
    const bool has_only_moved = is_same && !is_posted && !plan.Sorts && !(reports_ & Report::Focus);
    if (!is_same || focus_.Row != reported_focus_.Row)
        reports_ |= has_only_moved ? Report::FocusedRow : Report::Focus;
}

// On another day "is today" and "Today" mean other records, also among those that haven't changed.
void TqvCustomDataController::FollowToday() {
    constexpr int CheckInterval = 30'000;
    const auto has_ranges = [this](const SortingField& entry) {
        return HasSortingValue(*entry.Field, SortPurpose::Grouping);
    };
    if (!RowFilter().IsFiltering() && std::ranges::none_of(grouping_.All(), has_ranges))
        return day_watch_.reset();
    if (std::exchange(day_, Today()) != Today())
        pending_.Add(ViewChange::Everything);
    if (day_watch_)
        return;
    day_watch_ = MakeOwned<TTimer>();
    day_watch_->SetInterval(CheckInterval);
    day_watch_->SetOnTimer([this](TPersistent&) {
        if (day_ != Today())
            Change(ViewChange::Everything | ViewChange::FocusIfHidden);
    });
}

// Focus, selection, anchor and bookmark stay with their records and groups while the work moves these.
void TqvCustomDataController::KeepingRows(const ViewPlan& plan, const std::function<void()>& work) {
    const bool has_selection = selection_.Count() > 0;
    const Bits selected =
        list_.RecordsAt(list_.Groups.MarkSelection(selection_.Ranges()), has_selection ? RecordCount() : 0);
    const int anchor = MarkAnchor();
    const FocusMark focus = MarkFocus(plan);
    const auto work_or_show_all = [&] {
        try {
            work();
        } catch (...) {
            ShowAllRecords();
            throw;
        }
    };
    TryFinally(work_or_show_all, [&] {
        TakeFocus(focus, plan);
        selection_.Replace(
            list_.Groups.TakeSelection(has_selection ? list_.PlacesOf(selected) : std::vector<IndexRange>()));
        TakeAnchor(anchor);
        if (reported_selection_.Count == 1 && GetSelectedCount() == 1 && !(reports_ & Report::Selection))
            reported_selection_.OnlyRow = GetSelectedRowIndex(0);
        if (bookmark_ >= 0 && list_.PlaceOf(bookmark_) < 0)
            ClearBookmark();
    });
}

// After a filter or a handler has failed, until the records or their order change again.
void TqvCustomDataController::ShowAllRecords() {
    has_failed_ = true;
    KeepGroupStates();
    list_.AssignAll(RecordCount());
    summary_->ForgetFooter();
    reports_ |= Report::Data | Report::Layout;
}

void TqvCustomDataController::UpdateList(ViewPlan& plan) {
    if (plan.CollapsesAll) {
        former_groups_.Clear();
        for (TqvDataGroupInfo& group : list_.Groups)
            group.IsExpanded = false;
    }
    RowFilter().StartPass();
    if (plan.List == ListWork::MoveRecords) {
        const auto is_accepted = [this](int record) { return AcceptsRecord(record); };
        if (list_.Replace(plan.Records, is_accepted, MakeListRules(MakeOrder())))
            plan.Fields = {nullptr};  // other records count now
    } else if (plan.List != ListWork::None) {
        SortList(plan.List);
    }
    if (plan.ExpandsAll)
        for (TqvDataGroupInfo& group : list_.Groups)
            group.IsExpanded = true;
    list_.Groups.Number(list_.Count());
}

void TqvCustomDataController::SortList(ListWork work) {
    const std::optional<Bits> listed =
        work == ListWork::Rebuild ? AcceptedRecords() : list_.RecordsAt({{0, list_.Count()}}, RecordCount());
    KeepGroupStates();
    if (listed)
        list_.Assign(*listed);
    else
        list_.AssignAll(RecordCount());
    has_failed_ = is_sorted_by_source_ = false;
    std::vector<const TqvCustomDataField*> fields;
    std::ranges::transform(grouping_.All(), std::back_inserter(fields), &SortingField::Field);
    if (std::exchange(grouped_fields_, fields) != fields)  // before sorting, because handlers may ask for groups
        former_groups_.Clear();

    if (grouping_.Count() + sorting_.Count() > 0 && !IsGridMode()) {
        std::optional<std::vector<int>> places = source_records_.Sort();
        is_sorted_by_source_ = places.has_value();
        list_.Sort(MakeListRules(places ? MakeSourceOrder(std::move(*places)) : MakeOrder()));
    }
    list_.Groups.TakeOverStates(former_groups_);
    former_groups_.Clear();
}

// Until the records have been grouped anew, which takes several attempts when handlers interrupt it.
void TqvCustomDataController::KeepGroupStates() {
    if (list_.Groups.Levels() > 0)
        former_groups_ = std::exchange(list_.Groups, {});
}

void TqvCustomDataController::SumUp(const ViewPlan& plan) {
    if (plan.Sums == SumWork::None)
        return;
    if (plan.Sums == SumWork::All)
        summary_->CalculateAll(list_);
    else
        summary_->CalculateTouched(list_, plan.Fields);
    if (summary_->SortsGroups())
        summary_->SortGroups(list_);
    else
        list_.RestoreGroupOrder();
}

}  // namespace kwv
