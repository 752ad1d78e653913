#include "library/data/controller/pending_changes.h"

#include <algorithm>

namespace kwv {

using Option = TqvDataControllerOption;

namespace {

using enum ViewChange;
using ListWork = ViewPlan::ListWork;
using SumWork = ViewPlan::SumWork;

constexpr ViewChanges OfData = Values | RecordCount | Everything;
constexpr ViewChanges OfOrder = Sorting | Grouping;

constexpr int Few = 16;

}  // namespace

// ---- gathering ----

bool PendingChanges::MayMoveRecords() const { return Has(OfData | OfOrder); }

void PendingChanges::NoteRecord(int record) {
    if (record_count_ > MostRecords || std::ranges::find(records_, record) != records_.end())
        return;
    records_.push_back(record);
    ++record_count_;
}

void PendingChanges::RecordChanged(int record, const TqvCustomDataField* field) {
    Add(Values);
    NoteRecord(record);
    if (std::ranges::find(fields_, field) == fields_.end())
        fields_.push_back(field);
}

void PendingChanges::RecordAdded(int record) {
    Add(RecordCount);
    NoteRecord(record);
}

void PendingChanges::RecordDeleted() {
    Add(RecordCount);
    record_count_ += record_count_ <= MostRecords;
}

void PendingChanges::RecordsMoved(const RecordShift& shift) {
    shift.ApplyTo(records_);
    std::erase(records_, -1);
}

void PendingChanges::FieldRemoved(const TqvCustomDataField& field) { std::ranges::replace(fields_, &field, nullptr); }

// ---- deciding ----

ViewPlan PendingChanges::Plan(const ViewFacts& view) const {
    ViewPlan plan;
    plan.CollapsesAll =
        view.IsGrouped && Has(OfData) && !(view.Options & (Option::SaveExpanding | Option::GroupsAlwaysExpanded));
    plan.List = ListWorkFor(view);
    plan.Records = records_;
    plan.ExpandsAll = Has(AllExpanded) || view.Options.testFlag(Option::GroupsAlwaysExpanded);
    plan.Sums = SumWorkFor(view, plan.List);
    plan.Fields = fields_;

    plan.Sorts = Has(OfOrder);
    plan.FocusesTopRow = plan.Sorts && view.Options.testFlag(Option::FocusTopRowAfterSorting);
    plan.FocusesIfHidden = Has(FocusIfHidden);
    plan.MovesRows = plan.List != ListWork::None || plan.Sums != SumWork::None || Has(Expansion | FocusIfHidden) ||
                     plan.CollapsesAll || (Has(Focus) && MayMoveRecords());
    plan.Reported = ReportsFor(view, plan);
    return plan;
}

bool PendingChanges::HasField(const ViewFacts::OfField& test) const {
    return std::ranges::any_of(fields_, [&](const TqvCustomDataField* field) { return !field || test(*field); });
}

int PendingChanges::MostMoved(const ViewFacts& view) {
    constexpr int OneInSo = 64;
    if (!view.IsGrouped)
        return std::clamp(view.RecordCount / OneInSo, Few, MostRecords);
    // Each record moves all behind it and renumbers the groups. These are nanoseconds, of which only the proportions
    // count.
    const double moving_one = 800 + 0.06 * view.RecordCount + 15.0 * view.GroupCount;
    const double sorting_all = 5000 + 20.0 * view.RecordCount + 100.0 * view.GroupCount;
    return std::min(int(sorting_all / moving_one), MostRecords);
}

ListWork PendingChanges::ListWorkFor(const ViewFacts& view) const {
    if (Has(Everything) || (view.HasFailed && MayMoveRecords()))
        return ListWork::Rebuild;
    const bool can_move = !Has(OfOrder) && !view.ArrangesOnlyAll;
    if (Has(RecordCount) || HasField(view.Arranges))
        return can_move && record_count_ <= MostMoved(view) ? ListWork::MoveRecords : ListWork::Rebuild;
    if (Has(OfOrder))
        return ListWork::Sort;
    // Moving a record to where it is finds the groups whose summaries it has changed. To sum up all of them soon takes
    // less time.
    const bool finds_groups = can_move && view.IsGrouped && record_count_ <= Few && HasField(view.IsSummed);
    return finds_groups ? ListWork::MoveRecords : ListWork::None;
}

// Whether they change for another reason than their records.
bool PendingChanges::ChangesSummaries(const ViewFacts& view) const {
    const ViewChanges of_selection = view.IsMultiSelect ? ViewChanges(Selection) : Selection | Focus | Expansion;
    return Has(Summary) || (view.SumsSelection && Has(of_selection));
}

SumWork PendingChanges::SumWorkFor(const ViewFacts& view, ListWork list) const {
    const bool needs_all = list == ListWork::Rebuild || ChangesSummaries(view) ||
                           ((view.SumsSelection || view.HandlersSum) && MayMoveRecords()) ||
                           (list == ListWork::None && view.IsGrouped && HasField(view.IsSummed));
    if (needs_all)
        return SumWork::All;
    return list == ListWork::None && !HasField(view.IsSummed) ? SumWork::None : SumWork::Touched;
}

// What is reported follows from what has changed, never from the work that could be spared.
Reports PendingChanges::ReportsFor(const ViewFacts& view, const ViewPlan& plan) const {
    const bool changes_summaries = ChangesSummaries(view);
    const bool changes_rows = Has(Everything | Grouping | Expansion) || plan.CollapsesAll ||
                              (changes_summaries && view.OrdersGroups) ||
                              (view.HasFailed && plan.List == ListWork::Rebuild);
    Reports reports;
    reports.setFlag(Report::Data, changes_rows || Has(OfData));
    reports.setFlag(Report::Layout, changes_rows || changes_summaries || Has(RecordCount | Sorting | Layout));
    reports.setFlag(Report::Summary, changes_summaries || Has(OfData | Grouping) || (Has(Sorting) && view.IsGrouped));
    reports.setFlag(Report::Focus, Has(Focus));
    reports.setFlag(Report::Selection, Has(Selection));
    return reports;
}

}  // namespace kwv
