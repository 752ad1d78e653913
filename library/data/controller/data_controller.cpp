#include "library/data/controller/data_controller.h"

#include "library/data/controller/data_details.h"
#include "library/data/controller/data_filter.h"
#include "library/data/controller/data_summary.h"
#include "library/data/controller/incremental_search.h"
#include "library/data/data_strings.h"

using Option = TqvDataControllerOption;

namespace {

[[noreturn]] void Fail(StringOf<DataStrings> text) { throw EqvInvalidDataControllerOperation(DataString(text)); }

}  // namespace

DataUpdate::~DataUpdate() noexcept(false) {
    if (!controller_)
        return;
    // While one exception is on its way, a second one from the end would end the program.
    if (std::uncaught_exceptions() > exceptions_before_)
        Guarded([this] { controller_->EndUpdate(); });
    else
        controller_->EndUpdate();
}

TqvCustomDataController::TqvCustomDataController(TComponent* owner)
    : owner_(owner),
      filter_(std::make_unique<TqvDataFilterCriteria>(*this, TqvDataFilterCriteria::Use::OfRows)),
      summary_(std::make_unique<TqvDataSummary>(*this)),
      search_(std::make_unique<TqvDataControllerSearch>(*this)),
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
    const DataUpdate update(*this);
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
    const bool may_show_others = events.OnCompare || events.OnFilterRecord || events_.OnCompare || events_.OnFilterRecord;
    events_ = events;
    if (may_show_others)
        Refresh();
}

void TqvCustomDataController::CheckItem(int item) const {
    if (item < 0 || item >= ItemCount())
        Fail("qvSDataItemIndexError");
}

void TqvCustomDataController::CheckRecord(int record) const {
    const bool is_new_item = new_item_record_ != 0 && record == new_item_record_;
    if (!is_new_item && (record < 0 || record >= RecordCount()))
        Fail("qvSDataRecordIndexError");
}

void TqvCustomDataController::CheckRow(int row) const {
    if (row < 0 || row >= RowCount())
        Fail("qvSDataRowIndexError");
}

TqvCustomDataController::SummaryItemClass TqvCustomDataController::GetSummaryItemClass() const {
    return {TqvDataSummaryItem::Info(), [](TCollection* items) { return std::make_unique<TqvDataSummaryItem>(items); }};
}

TqvCustomDataController::SummaryItemClass TqvCustomDataController::GetSummaryGroupItemLinkClass() const {
    return {TqvDataSummaryGroupItemLink::Info(),
            [](TCollection* links) { return std::make_unique<TqvDataSummaryGroupItemLink>(links); }};
}

// ---- items ----

TqvCustomDataField& TqvCustomDataController::AddItem(TPersistent* item) {
    if (fields_.FindByItem(item))
        Fail("qvSDataItemExistError");
    return fields_.Add(item);
}

void TqvCustomDataController::RemoveItem(TPersistent* item) {
    TqvCustomDataField* const field = fields_.FindByItem(item);
    if (!field)
        return;
    const DataUpdate update(*this);
    if (grouping_.IndexOf(field) >= 0)
        ClearSelection();
    sorting_.SetOrder(field, TqvDataSortOrder::None);
    grouping_.SetIndex(field, -1);
    ItemRemovedListeners.Tell(item);
    summary_->ClearFieldReferences(*field);
    if (incremental_filter_field_ == field)
        ResetIncrementalFilter();
    if (search_->GetItemIndex() == field->Index())
        search_->StopSearch();
    if (summary_order_field_ == field)
        SetSortingBySummaryItemIndex(-1);
    changed_fields_.assign(1, nullptr);
    fields_.Remove(*field);
    Change(ViewChange::Layout);
}

void TqvCustomDataController::SyncItemIndexes() {
    for (int i = 0; i < ItemCount(); ++i)
        if (TqvCustomDataField* const field = fields_.FindByItem(GetItem(i)))
            fields_.Move(*field, i);
    Change(ViewChange::Layout);
}

TqvCustomDataField& TqvCustomDataController::FieldOf(int item) const {
    CheckItem(item);
    return fields_[item];
}

void TqvCustomDataController::SetItemValueTypeClass(int item, const TqvValueType* type) {
    TqvCustomDataField& field = FieldOf(item);
    if (field.ValueType() == type)
        return;
    const DataUpdate update(*this);
    field.SetValueType(type);
    Refresh();
    ItemValueTypeChanged(item);
}

void TqvCustomDataController::SetItemTextStored(int item, bool value) {
    if (FieldOf(item).IsTextStored() == value)
        return;
    FieldOf(item).SetTextStored(value);
    Refresh();
}

int TqvCustomDataController::GetItemID(const TPersistent* item) const {
    const TqvCustomDataField* const field = fields_.FindByItem(item);
    return field ? field->Index() : -1;
}

QString TqvCustomDataController::GetItemName(const TPersistent* item) const {
    const auto* const component = dynamic_cast<const TComponent*>(item);
    return component ? component->Name() : QString();
}

TPersistent* TqvCustomDataController::FindItemByID(int id) const {
    for (int i = 0; id >= 0 && i < ItemCount(); ++i)
        if (GetItemID(fields_[i].Item()) == id)
            return fields_[i].Item();
    return nullptr;
}

TPersistent* TqvCustomDataController::FindItemByName(const QString& name) const {
    for (int i = 0; !name.isEmpty() && i < ItemCount(); ++i)
        if (GetItemName(fields_[i].Item()).compare(name, Qt::CaseInsensitive) == 0)
            return fields_[i].Item();
    return nullptr;
}
