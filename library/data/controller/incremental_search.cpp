#include "library/data/controller/incremental_search.h"

#include "library/data/controller/data_controller.h"

namespace kwv {

int TqvDataControllerSearch::GetItemIndex() const { return field_ ? field_->Index() : -1; }

bool TqvDataControllerSearch::Locate(int item, const QString& text) {
    TqvCustomDataField& field = controller_.FieldOf(item);
    if (text.isEmpty())
        return false;
    const int start = std::max(controller_.GetFilteredIndex(controller_.GetFocusedRecordIndex()), 0);
    const int record = controller_.FindRecordByDisplayText(start, item, text, true, true, true);
    const Updating update(controller_);
    if (!FocusMatch(record))
        return false;
    field_ = &field;
    text_ = text;
    controller_.Send(Report::Search);
    return true;
}

bool TqvDataControllerSearch::LocateNext(bool forward) {
    const int place = controller_.GetFilteredIndex(controller_.GetFocusedRecordIndex());
    if (!IsSearching() || place < 0)
        return false;
    const int start = place + (forward ? 1 : -1);
    const int record = controller_.FindRecordByDisplayText(start, GetItemIndex(), text_, true, false, forward);
    const Updating update(controller_);
    return FocusMatch(record);
}

bool TqvDataControllerSearch::FocusMatch(int record) {
    if (record < 0 || !controller_.ChangeFocusedRecordIndex(record))
        return false;
    found_record_ = record;
    controller_.SyncSelectionWithFocus();
    return true;
}

void TqvDataControllerSearch::FocusMoved() {
    const int row = controller_.GetRowIndexByRecordIndex(found_record_, false);
    if (row < 0 || row != controller_.GetFocusedRowIndex())
        StopSearch();
}

void TqvDataControllerSearch::StopSearch() {
    if (!IsSearching())
        return;
    field_ = nullptr;
    text_.clear();
    controller_.Send(Report::Search);
}

}  // namespace kwv
