#include "library/data/controller/data_controller.h"

#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/incremental_search.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/data_strings.h"
#include "platform/objects/class_info.h"
#include "platform/windows/timer.h"

namespace kwv {

template <>
struct NamesOf<TqvDataControllerOption> {
    static constexpr const char* Names[] = {
        "dcoAnsiSort",      "dcoCaseInsensitive",           "dcoAssignGroupingValues",    "dcoAssignMasterDetailKeys",
        "dcoSaveExpanding", "dcoSortByDisplayText",         "dcoFocusTopRowAfterSorting", "dcoGroupsAlwaysExpanded",
        "dcoImmediatePost", "dcoInsertOnNewItemRowFocusing"};
};

const ClassInfo& TqvCustomDataController::Info() {
    using T = TqvCustomDataController;
    static const ClassInfo info = Describe<T>("TqvCustomDataController", TPersistent::Info())
                                      .Object("Filter", [](T& controller) -> auto& { return controller.Filter(); })
                                      .Property("Options", &T::Options, &T::SetOptions, DefaultDataControllerOptions)
                                      .Object("Summary", [](T& controller) -> auto& { return controller.Summary(); })
                                      .Event("OnAfterCancel", &T::OnAfterCancel)
                                      .Event("OnAfterDelete", &T::OnAfterDelete)
                                      .Event("OnAfterInsert", &T::OnAfterInsert)
                                      .Event("OnAfterPost", &T::OnAfterPost)
                                      .Event("OnBeforeCancel", &T::OnBeforeCancel)
                                      .Event("OnBeforeDelete", &T::OnBeforeDelete)
                                      .Event("OnBeforeInsert", &T::OnBeforeInsert)
                                      .Event("OnBeforePost", &T::OnBeforePost)
                                      .Event("OnNewRecord", &T::OnNewRecord)
                                      .Event("OnCompare", &T::OnCompare, &T::SetOnCompare)
                                      .Event("OnDataChanged", &T::OnDataChanged)
                                      .Event("OnDetailCollapsing", &T::OnDetailCollapsing)
                                      .Event("OnDetailCollapsed", &T::OnDetailCollapsed)
                                      .Event("OnDetailExpanding", &T::OnDetailExpanding)
                                      .Event("OnDetailExpanded", &T::OnDetailExpanded)
                                      .Event("OnFilterRecord", &T::OnFilterRecord, &T::SetOnFilterRecord)
                                      .Event("OnGroupingChanged", &T::OnGroupingChanged)
                                      .Event("OnRecordChanged", &T::OnRecordChanged)
                                      .Event("OnSortingChanged", &T::OnSortingChanged);
    return info;
}

const ClassInfo& TqvDataController::Info() {
    static const ClassInfo info("TqvDataController", &TqvCustomDataController::Info());
    return info;
}

TqvCustomDataController::TqvCustomDataController(TComponent* owner)
    : DataTable(*this), owner_(owner), summary_(std::make_unique<TqvDataSummary>(*this)),
      search_(std::make_unique<TqvDataControllerSearch>(*this)), details_(std::make_unique<DataDetails>(*this)) {
    storage_.OnInternalRecordsCleared = [this] {
        editing_.Reset();
        new_item_record_.reset();
    };
}

TqvCustomDataController::~TqvCustomDataController() {
    CutLinks();
    is_destroying_ = true;
    storage_.OnInternalRecordsCleared = nullptr;
}

void TqvCustomDataController::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvCustomDataController*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    const Updating update(*this);
    SetOptions(other->options_);
    RowFilter().AssignCriteria(other->Filter(), false);
    summary_->Assign(*other->summary_);
    static_cast<DataControllerEvents&>(*this) = *other;
    SetOnCompare(other->on_compare_);
    SetOnFilterRecord(other->on_filter_record_);
}

void TqvCustomDataController::SetActive(bool value) {
    is_active_ = value;
    ReloadData();
}

void TqvCustomDataController::SetOptions(TqvDataControllerOptions value) {
    if (options_ == value)
        return;
    options_ = value;
    Refresh();
}

void TqvCustomDataController::SetOnCompare(const CompareEvent& handler) {
    if (std::exchange(on_compare_, handler) || handler)
        Refresh();
}

void TqvCustomDataController::SetOnFilterRecord(const AllowEvent& handler) {
    if (std::exchange(on_filter_record_, handler) || handler)
        RowFilter().MarkChanged();
}

bool TqvCustomDataController::CanChangeDetailExpanding(int record, bool expanded) {
    bool allow = true;
    (expanded ? OnDetailExpanding : OnDetailCollapsing)(*this, record, allow);
    return allow;
}

void TqvCustomDataController::CheckRow(int row) const {
    if (row < 0 || row >= RowCount())
        throw EqvInvalidDataControllerOperation(DataString("qvSDataRowIndexError"));
}

TqvCustomDataController::SummaryItemClass TqvCustomDataController::GetSummaryItemClass() const {
    return {TqvDataSummaryItem::Info(), [](TCollection* items) { return std::make_unique<TqvDataSummaryItem>(items); }};
}

TqvCustomDataController::SummaryItemClass TqvCustomDataController::GetSummaryGroupItemLinkClass() const {
    return {TqvDataSummaryGroupItemLink::Info(),
            [](TCollection* links) { return std::make_unique<TqvDataSummaryGroupItemLink>(links); }};
}

// ---- items ----

void TqvCustomDataController::FieldRemoving(TqvCustomDataField& field) {
    if (grouping_.IndexOf(&field) >= 0)
        ClearSelection();
    sorting_.SetOrder(&field, TqvDataSortOrder::None);
    grouping_.SetIndex(&field, -1);
    summary_->ClearFieldReferences(field);
    if (incremental_filter_field_ == &field)
        ResetIncrementalFilter();
    if (search_->GetItemIndex() == field.Index() && search_->Forget())
        Send(Report::Search);
    if (summary_order_field_ == &field)
        SetSortingBySummaryItemIndex(-1);
    std::ranges::replace(grouped_fields_, &field, nullptr);
    pending_.FieldRemoved(field);
    is_overtaken_ = true;
    ItemsMoved();
    ReloadWindow();
}

void TqvCustomDataController::ItemsMoved() { Change(ViewChange::Layout); }

}  // namespace kwv
