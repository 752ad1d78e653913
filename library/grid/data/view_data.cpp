#include "library/grid/data/view_data.h"

#include "library/editors/description/edit_properties.h"
#include "library/grid/columns/item_editor.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/details/master/master_row.h"
#include "library/grid/editing/special_rows.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"

namespace kwv {

TqvCustomGridTableViewData::TqvCustomGridTableViewData(TqvCustomGridTableView& view) : TqvCustomGridViewData(view) {}

TqvCustomGridTableView& TqvCustomGridTableViewData::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridViewData::GridView());
}

// --- records

int TqvCustomGridTableViewData::RecordCount() const { return DataController().RowCount(); }

TqvCustomGridRecord& TqvCustomGridTableViewData::GetRecord(int row) {
    if (TqvCustomGridRecord* const record = GetRecordFromList(row))
        return *record;
    return *(records_[row] = CreateRecord(row, DataController().GetRowInfo(row)));
}

TqvCustomGridRecord* TqvCustomGridTableViewData::GetRecordFromList(int row) const {
    const auto found = records_.find(row);
    return found == records_.end() ? nullptr : found->second.get();
}

TqvCustomGridRecord* TqvCustomGridTableViewData::GetRecordByRecordIndex(int record) {
    TqvCustomDataController& data = DataController();
    if (record < 0 || record >= data.RecordCount())
        return data.IsNewItemRecord(record) ? NewItemRecord() : nullptr;
    if (!GridView().IsUpdateLocked() && data.IsInfoReady())
        return RecordAt(data.GetRowIndexByRecordIndex(record, false));
    const auto found = std::ranges::find_if(records_, [record](const auto& entry) {
        return entry.second->IsData() && entry.second->RecordIndex() == record;
    });
    return found == records_.end() ? nullptr : found->second.get();
}

TqvCustomGridRecord* TqvCustomGridTableViewData::GetRecordByKind(TqvGridRecordKind kind, int row) {
    if (kind == TqvGridRecordKind::NewItem)
        return NewItemRecord();
    return kind == TqvGridRecordKind::Normal ? RecordAt(row) : nullptr;
}

TqvGridRecordKind TqvCustomGridTableViewData::GetRecordKind(const TqvCustomGridRecord& record) const {
    return &record == new_item_record_.get() ? TqvGridRecordKind::NewItem : TqvGridRecordKind::Normal;
}

TqvCustomGridRecord* TqvCustomGridTableViewData::GetEditingRecord() {
    return DataController().IsEditing() ? GetRecordByRecordIndex(DataController().GetEditingRecordIndex()) : nullptr;
}

void TqvCustomGridTableViewData::RefreshRecords() {
    KeepFewRecords();
    std::erase_if(records_, [](const auto& entry) { return !entry.second->RefreshRecordInfo(); });
    if (TqvCustomGridRecord* const new_item = NewItemRecord())
        new_item->RefreshRecordInfo();
}

void TqvCustomGridTableViewData::RecordsMoved(const RecordShift& shift) {
    KeepFewRecords();
    for (const auto& [row, record] : records_)
        record->RecordsMoved(shift);
}

// Into a new map, since one that has held a million records would keep their buckets.
void TqvCustomGridTableViewData::KeepFewRecords() {
    constexpr std::size_t Few = 500;
    if (records_.size() <= Few)
        return;
    for (auto& [row, record] : std::exchange(records_, {}))
        if (record->ViewInfo())
            records_.emplace(row, std::move(record));
}

// --- groups and details

void TqvCustomGridTableViewData::ExpandAll(Recurse recurse) {
    const Updating update(GridView());
    DataController().FullExpand();
    GridView().Details().ExpandAll(recurse);
}

void TqvCustomGridTableViewData::CollapseAll(Recurse recurse) {
    const Updating update(GridView());
    GridView().Details().CollapseAll(recurse);
    if (recurse == Recurse::Yes)
        DataController().FullCollapse();
    else
        DataController().CollapseShownGroups();
}

// --- texts

std::optional<QString> TqvCustomGridTableViewData::GetItemDisplayText(int record, TqvCustomGridTableItem& item) const {
    const TqvCustomEditProperties* const properties = item.GetPropertiesForRecordIndex(record);
    if (!properties || item.Index() < 0 || record >= DataController().RecordCount() ||
        (properties->UsesDataDisplayText(EditFocus::Unfocused) && !HidesText(*properties)))
        return {};
    return properties->ComposeDisplayText(DataController().GetValue(record, item.Index()));
}

// --- the rows of the table view

TqvGridViewData::TqvGridViewData(TqvCustomGridTableView& view) : TqvCustomGridTableViewData(view) {}

TqvGridViewData::~TqvGridViewData() = default;

LatePtr<TqvCustomGridRecord> TqvGridViewData::CreateRecord(int row, const TqvRowInfo& info) {
    if (info.Level < DataController().Groups().Levels())
        return MakeLate<TqvGridGroupRow>(*this, row, info);
    if (GridView().IsMaster())
        return MakeLate<TqvGridMasterDataRow>(*this, row, info);
    return MakeLate<TqvGridDataRow>(*this, row, info);
}

TqvGridMasterDataRow* TqvGridViewData::MasterRow(int row) { return dynamic_cast<TqvGridMasterDataRow*>(RecordAt(row)); }

TqvGridMasterDataRow* TqvGridViewData::GetDesignMasterRow() {
    if (IsEmpty() || !GridView().IsMaster())
        return nullptr;
    const int top = std::max(GridView().Controller().TopRowIndex(), 0);
    for (int row = top; row <= GridView().Controller().LastVisibleRowIndex(); ++row)
        if (TqvGridMasterDataRow* const master = MasterRow(row); master && master->Expanded())
            return master;

    int first = top;
    for (; IsRowIndexInRange(first) && !MasterRow(first); ++first)
        GetRecord(first).SetExpanded(true);
    if (TqvGridMasterDataRow* const master = MasterRow(first))
        master->SetExpanded(true);
    return MasterRow(first);
}

TqvCustomGridView* TqvGridViewData::GetRecordDetailView(TqvGridLevel& level) {
    const KeepLateObjects keep;
    TqvGridMasterDataRow* const master = GetDesignMasterRow();
    if (!master)
        return nullptr;
    if (level.Parent() == GridView().Level())
        master->SetActiveDetailIndex(level.Index());
    master->MakeVisible();
    return master->ActiveDetailLevel() == &level ? master->ActiveDetailGridView() : nullptr;
}

}  // namespace kwv
