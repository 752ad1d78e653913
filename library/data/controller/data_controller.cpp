#include "library/data/controller/data_controller.h"

#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/controller/incremental_search.h"
#include "library/data/data_strings.h"

namespace kwv {

TqvCustomDataController::TqvCustomDataController(TComponent* owner)
    : DataTable(*this), owner_(owner),
      filter_(std::make_unique<TqvDataFilterCriteria>(*this, TqvDataFilterCriteria::Use::OfRows)),
      summary_(std::make_unique<TqvDataSummary>(*this)), search_(std::make_unique<TqvDataControllerSearch>(*this)),
      details_(std::make_unique<DataDetails>(*this)) {
    storage_.OnInternalRecordsCleared = [this] {
        editing_.Reset();
        new_item_record_ = 0;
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
    filter_->AssignCriteria(*other->filter_, false);
    summary_->Assign(*other->summary_);
    SetHandlers(other->events_);
}

void TqvCustomDataController::SetOptions(TqvDataControllerOptions value) {
    if (options_ == value)
        return;
    options_ = value;
    Refresh();
}

void TqvCustomDataController::SetHandlers(const Events& events) {
    const bool may_show_others =
        events.OnCompare || events.OnFilterRecord || events_.OnCompare || events_.OnFilterRecord;
    events_ = events;
    if (may_show_others)
        Refresh();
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
    if (search_->GetItemIndex() == field.Index())
        search_->StopSearch();
    if (summary_order_field_ == &field)
        SetSortingBySummaryItemIndex(-1);
    changed_fields_.assign(1, nullptr);
    ItemsMoved();
}

void TqvCustomDataController::ItemsMoved() { Change(ViewChange::Layout); }

}  // namespace kwv
