// The special rows, and the view data that keeps them. The filter row's values stand in filter_row_values.cpp.
#include "library/grid/editing/special_rows.h"

#include "library/grid/data/view_data.h"
#include "library/grid/editing/special_row_view_info.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/windows/keys.h"

namespace kwv {

// --- the new-item row. Its record is another one after each post and cancel, so its index is asked for each time.

TqvGridNewItemRow::TqvGridNewItemRow(TqvCustomGridTableViewData& view_data) : TqvGridDataRow(view_data, -1, {}) {}

bool TqvGridNewItemRow::RefreshRecordInfo() {
    SetRecordIndex(DataController().GetNewItemRecordIndex());
    return true;
}

Variant TqvGridNewItemRow::Value(int item) const {
    return DataController().GetValue(DataController().GetNewItemRecordIndex(), item);
}

void TqvGridNewItemRow::SetValue(int item, const Variant& value) {
    DataController().SetValue(DataController().GetNewItemRecordIndex(), item, value);
}

QString TqvGridNewItemRow::DisplayText(int item) const {
    return DataController().GetDisplayText(DataController().GetNewItemRecordIndex(), item);
}

void TqvGridNewItemRow::SetDisplayText(int item, const QString& text) {
    DataController().SetDisplayText(DataController().GetNewItemRecordIndex(), item, text);
}

bool TqvGridNewItemRow::Selected() const { return DataController().IsNewItemRowEditing(); }

void TqvGridNewItemRow::SetSelected(bool value) { DataController().SetNewItemRowFocused(value); }

LatePtr<TqvCustomGridRecordViewInfo> TqvGridNewItemRow::CreateViewInfo(TqvCustomGridRecordsViewInfo& records) {
    return MakeLate<TqvGridNewItemRowViewInfo>(records, *this);
}

// --- the filter row

void TqvGridFilterRow::SetSelected(bool value) {
    if (is_selected_ == value)
        return;
    TqvGridTableController& controller = GridView().Controller();
    controller.PrepareFilterRowFocusChange(value);
    if (std::exchange(is_selected_, value) == value || GridView().IsDestroying())
        return;
    Invalidate();
    controller.AnnounceFilterRowFocus();
}

void TqvGridFilterRow::KeyDown(int& key, ShiftState shift) {
    TqvGridNewItemRow::KeyDown(key, shift);
    TqvCustomGridTableItem* const item = GridView().Controller().FocusedItem();
    if (key == VK_ESCAPE) {
        key = 0;
        SetFocused(false);
    } else if (key == VK_DELETE && !shift && item) {
        key = 0;
        item->SetEditValue(Variant::Null());
    }
}

LatePtr<TqvCustomGridRecordViewInfo> TqvGridFilterRow::CreateViewInfo(TqvCustomGridRecordsViewInfo& records) {
    return MakeLate<TqvGridFilterRowViewInfo>(records, *this);
}

// --- the view data. Once made they stay, also while they are hidden: cells and handlers may still point to them.

namespace {

const TqvGridTableView& TableOf(const TqvGridViewData& rows) { return static_cast<TqvGridTableView&>(rows.GridView()); }

}  // namespace

TqvCustomGridRecord* TqvCustomGridTableViewData::NewItemRecord() {
    if (!HasNewItemRecord())
        return nullptr;
    if (!new_item_record_ && (new_item_record_ = CreateNewItemRecord()))
        new_item_record_->RefreshRecordInfo();
    return new_item_record_.get();
}

bool TqvGridViewData::HasNewItemRecord() const { return TableOf(*this).NewItemRow().Visible(); }

bool TqvGridViewData::IsFilterRowVisible() const { return TableOf(*this).FilterRow().Visible(); }

TqvGridFilterRow* TqvGridViewData::FilterRow() {
    if (!filter_row_ && IsFilterRowVisible())
        filter_row_ = CreateFilterRow();
    return filter_row_ && (IsFilterRowVisible() || filter_row_->Selected()) ? filter_row_.get() : nullptr;
}

LatePtr<TqvCustomGridRecord> TqvGridViewData::CreateNewItemRecord() { return MakeLate<TqvGridNewItemRow>(*this); }

LatePtr<TqvGridFilterRow> TqvGridViewData::CreateFilterRow() { return MakeLate<TqvGridFilterRow>(*this); }

TqvCustomGridRecord* TqvGridViewData::GetRecordByKind(TqvGridRecordKind kind, int row) {
    return kind == TqvGridRecordKind::Filter ? FilterRow() : TqvCustomGridTableViewData::GetRecordByKind(kind, row);
}

TqvGridRecordKind TqvGridViewData::GetRecordKind(const TqvCustomGridRecord& record) const {
    return &record == filter_row_.get() ? TqvGridRecordKind::Filter : TqvCustomGridTableViewData::GetRecordKind(record);
}

}  // namespace kwv
