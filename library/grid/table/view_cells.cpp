// What the rows and cells of a table view ask it: whether they are drawn focused or selected, and what the
// application's handlers say.
#include "library/grid/data/view_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/rows/table_cell_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/choices.h"

namespace kwv {

// --- focus and selection

bool TqvCustomGridTableView::DrawsRecordActive(const TqvCustomGridRecord& record) const {
    return IsControlFocused() || record.IsDragHighlighted();
}

bool TqvCustomGridTableView::DrawsRecordFocused(const TqvCustomGridRecord& record) const {
    return Focused() && Controller().IsRecordFocused(record);
}

bool TqvCustomGridTableView::DrawsRecordSelected(const TqvCustomGridRecord& record) const {
    return (record.Selected() && (Focused() || OptionsSelection().MultiSelect())) || record.IsDragHighlighted();
}

bool TqvCustomGridTableView::KeepsSelectionVisible() const {
    return !OptionsSelection().HideSelection() || IsControlFocused();
}

bool TqvCustomGridTableView::DrawsCellSelected(const TqvCustomGridRecord& record,
                                               const TqvCustomGridTableItem* item) const {
    const TqvCustomGridTableOptionsSelection& options = OptionsSelection();
    if (!record.HasCells() || !options.CellSelect())
        return true;
    const bool is_focused = item && item == Controller().FocusedItem() && DrawsRecordFocused(record);
    return options.InvertSelect() ? !is_focused : is_focused || options.MultiSelect();
}

bool TqvCustomGridTableView::DrawsRecordCellSelected(const TqvCustomGridRecord* record,
                                                     const TqvCustomGridTableItem* item,
                                                     const TqvGridTableCellViewInfo* cell) const {
    if (!record || (cell && !cell->CanDrawSelected()))
        return false;
    if (!(cell ? cell->RecordViewInfo().Selected() : DrawsRecordSelected(*record)))
        return false;
    return ((cell && cell->AlwaysSelectedWithRecord()) || DrawsCellSelected(*record, item)) && KeepsSelectionVisible();
}

// --- events

bool TqvCustomGridTableView::AllowsRecordFocus(TqvCustomGridRecord& record) {
    bool allow = true;
    CallHandler(OnCanFocusRecord, *this, record, allow);
    return allow;
}

bool TqvCustomGridTableView::AllowsRecordSelection(int row) {
    bool allow = true;
    if (TqvCustomGridRecord* const record = OnCanSelectRecord ? ViewData().RecordAt(row) : nullptr)
        CallHandler(OnCanSelectRecord, *this, *record, allow);
    return allow;
}

bool TqvCustomGridTableView::FireCellClick(TqvGridTableDataCellViewInfo& cell, MouseButton button, ShiftState shift) {
    bool handled = false;
    CallHandler(OnCellClick, *this, cell, button, shift, handled);
    return handled;
}

bool TqvCustomGridTableView::FireCellDblClick(TqvGridTableDataCellViewInfo& cell, MouseButton button,
                                              ShiftState shift) {
    bool handled = false;
    CallHandler(OnCellDblClick, *this, cell, button, shift, handled);
    return handled;
}

void TqvCustomGridTableView::FireCustomDrawCell(TCanvas& canvas, TqvGridTableDataCellViewInfo& cell, bool& done) {
    CallHandler(OnCustomDrawCell, *this, canvas, cell, done);
}

void TqvCustomGridTableView::FireCustomDrawPartBackground(TCanvas& canvas, TqvCustomGridCellViewInfo& part,
                                                          bool& done) {
    LetChoose(OnCustomDrawPartBackground, *this, canvas, part, done);
}

void TqvCustomGridTableView::FireGetCellHeight(TqvCustomGridRecord& record, TqvCustomGridTableItem& item,
                                               TqvGridTableDataCellViewInfo& cell, int& height) {
    LetChoose(OnGetCellHeight, *this, record, item, cell, height);
}

QString TqvCustomGridTableView::FireGetDragDropText(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) {
    QString text = record && item ? record->DisplayText(item->Index()) : QString();
    CallHandler(OnGetDragDropText, *this, record, item, text);
    return text;
}

void TqvCustomGridTableView::FireFocusedItemChanged(TqvCustomGridTableItem* previous, TqvCustomGridTableItem* focused) {
    CallHandler(OnFocusedItemChanged, *this, previous, focused);
}

// Wherever that stands now. A collapsed group stands for what it hides. Null when it has gone.
TqvCustomGridRecord* TqvCustomGridTableView::RecordOf(const ToldFocus& told) {
    const GroupTree& groups = DataController().Groups();
    const int place = DataController().GetFilteredIndex(told.Record);
    if (place < 0)
        return nullptr;
    const bool is_group = told.GroupLevel >= 0 && groups.Levels() > 0;
    if (const int row = groups.RowOfPlace(place); row >= 0 && !is_group)
        return ViewData().RecordAt(row);
    int group = groups.GroupOfRecord(place);
    while (is_group && groups[group].Level > told.GroupLevel)
        group = groups[group].Parent;
    return ViewData().RecordAt(groups[group].Row);
}

void TqvCustomGridTableView::FireFocusedRecordChanged(const TqvGridFocusMove& move) {
    TqvCustomGridRecord* const focused = ViewData().RecordAt(move.Row);
    TqvCustomGridRecord* const previous = RecordOf(told_focus_);
    told_focus_ = {};
    if (focused)
        told_focus_ = {focused->RecordIndex(),
                       focused->IsData() ? -1 : DataController().GetRowInfo(focused->Index()).Level};
    CallHandler(OnFocusedRecordChanged, *this, previous, focused, move.NewItemRowChanged);
}

}  // namespace kwv
