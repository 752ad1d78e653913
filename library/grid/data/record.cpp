#include "library/grid/data/record.h"

#include "library/grid/columns/table_item.h"
#include "library/grid/data/view_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_drags.h"
#include "platform/windows/keys.h"

namespace kwv {

TqvCustomGridRecord::TqvCustomGridRecord(TqvCustomGridTableViewData& view_data, int index, const TqvRowInfo& info)
    : view_data_(view_data), index_(index), info_(info) {}

void TqvCustomGridRecord::BeforeDestruction() {
    CutLinks();
    view_info_ = nullptr;
}

TqvCustomGridTableView& TqvCustomGridRecord::GridView() const { return view_data_.GridView(); }
TqvCustomGridTableController& TqvCustomGridRecord::Controller() const { return GridView().Controller(); }
TqvCustomDataController& TqvCustomGridRecord::DataController() const { return view_data_.DataController(); }

// --- where it is

bool TqvCustomGridRecord::HasRow() const { return !IsDestroying() && view_data_.IsRowIndexInRange(index_); }

bool TqvCustomGridRecord::HasRecordInStorage() const {
    return !IsDestroying() && RecordIndex() >= 0 && RecordIndex() < DataController().RecordCount();
}

bool TqvCustomGridRecord::RefreshRecordInfo() {
    if (!HasRow())
        return false;
    const TqvRowInfo now = DataController().GetRowInfo(index_);
    const bool is_data = now.Level >= DataController().Groups().Levels();
    if (now.RecordIndex != info_.RecordIndex || now.Level != info_.Level || is_data != IsData())
        return false;
    info_ = now;
    return true;
}

bool TqvCustomGridRecord::IsLast() const { return index_ == view_data_.RecordCount() - 1; }

TqvCustomGridRecord* TqvCustomGridRecord::ParentRecord() const {
    const GroupTree& groups = DataController().Groups();
    if (!HasRow())
        return nullptr;
    if (Level() == 0 || groups.Levels() == 0)
        return GridView().MasterRecord();
    const int own = groups.GroupOfRow(index_);
    const int parent = IsData() ? own : groups[own].Parent;
    return parent < 0 ? nullptr : view_data_.RecordAt(groups[parent].Row);
}

int TqvCustomGridRecord::LevelOfNextRow() const {
    return view_data_.IsRowIndexInRange(index_ + 1) ? DataController().GetRowInfo(index_ + 1).Level : 0;
}

bool TqvCustomGridRecord::IsLastAtLevel(int depth) const { return IsLast() || LevelOfNextRow() < Level() - depth; }

int TqvCustomGridRecord::GetLastLevelCount() const { return std::max(Level() - LevelOfNextRow(), 0); }

// --- what it is

bool TqvCustomGridRecord::IsNewItemRecord() const { return this == view_data_.NewItemRecord(); }

bool TqvCustomGridRecord::IsEditing() const { return this == view_data_.GetEditingRecord(); }

// --- values

int TqvCustomGridRecord::ValueCount() const { return DataController().ItemCount(); }

Variant TqvCustomGridRecord::Value(int item) const {
    return HasRecordInStorage() ? DataController().GetRowValue(info_, item) : Variant::Null();
}

void TqvCustomGridRecord::SetValue(int item, const Variant& value) {
    if (HasRecordInStorage())
        DataController().SetValue(RecordIndex(), item, value);
}

QString TqvCustomGridRecord::DisplayText(int item) const {
    return HasRecordInStorage() ? DataController().GetRowDisplayText(info_, item) : QString();
}

void TqvCustomGridRecord::SetDisplayText(int item, const QString& text) {
    if (HasRecordInStorage())
        DataController().SetDisplayText(RecordIndex(), item, text);
}

// --- expanding

void TqvCustomGridRecord::SetExpanded(bool value) {
    if (value == Expanded())
        return;
    if (value)
        ExpandRecord(Recurse::No);
    else
        CollapseRecord(Recurse::No);
}

void TqvCustomGridRecord::ExpandRecord(Recurse recurse) {
    const KeepLateObjects keep;
    if (HasRow() && Expandable())
        DoExpand(recurse);
}

void TqvCustomGridRecord::CollapseRecord(Recurse recurse) {
    const KeepLateObjects keep;
    if (HasRow() && Expandable())
        DoCollapse(recurse);
}

// --- focus and selection

bool TqvCustomGridRecord::CanFocus() { return GridView().AllowsRecordFocus(*this); }

bool TqvCustomGridRecord::CanFocusCells() const { return GridView().OptionsSelection().CellSelect(); }

bool TqvCustomGridRecord::IsFocused() const { return Controller().FocusedRecord() == this; }

void TqvCustomGridRecord::SetFocused(bool value) {
    if (value && (HasRow() || (IsSpecial() && view_data_.GetRecordByKind(view_data_.GetRecordKind(*this), -1))))
        Controller().SetFocusedRecord(this);
    else if (!value && IsFocused())
        Controller().SetFocusedRecord(nullptr);
}

bool TqvCustomGridRecord::IsDragHighlighted() const { return Controller().RecordDrags().IsDragHighlighted(*this); }

bool TqvCustomGridRecord::Selected() const { return HasRow() && DataController().IsRowSelected(index_); }

void TqvCustomGridRecord::SetSelected(bool value) {
    if (HasRow() && Controller().MultiSelect())
        DataController().ChangeRowSelection(index_, value);
}

// The key that begins a composition of the input method goes on, into the editor. It may be one with Shift, as for 빵.
void TqvCustomGridRecord::KeyDown(int& key, ShiftState shift) {
    const bool opens_editor =
        key == VK_PROCESSKEY || (key == VK_F2 && !shift) || (key == VK_RETURN && (!shift || shift == Shift::Shift));
    if (TqvCustomGridTableItem* const item = opens_editor && HasCells() ? Controller().FocusedItem() : nullptr) {
        item->SetEditing(true);
        if (item->Editing() && key != VK_PROCESSKEY)
            key = 0;
    }
    if ((key == VK_ADD || key == VK_SUBTRACT) && Expandable()) {
        Controller().IgnoreNextChar = true;
        SetExpanded(std::exchange(key, 0) == VK_ADD);
    }
}

// --- on the screen

TqvCustomGridRecordViewInfo* TqvCustomGridRecord::ViewInfo() const {
    const KeepLateObjects keep;
    GridView().BringUpToDate();
    return view_info_;
}

bool TqvCustomGridRecord::Visible() const { return ViewInfo() && view_info_->GetFullyVisible(); }

void TqvCustomGridRecord::MakeVisible() { Controller().MakeRecordVisible(this); }

void TqvCustomGridRecord::Invalidate(TqvCustomGridTableItem* item) {
    if (!view_info_)
        return;
    TqvGridChange change(TqvGridChange::Record, &GridView());
    change.RecordKind = view_data_.GetRecordKind(*this);
    change.RowIndex = index_;
    change.Item = item;
    GridView().PostChange(change);
}

}  // namespace kwv
