// Grid mode: a source that has more records than are to be loaded hands over a window of them, already filtered and in
// their order. So a record's number is also its place and its row.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/incremental_search.h"
#include "platform/base/scope.h"

namespace kwv {

bool TqvCustomDataController::IsGridMode() const {
    return grouping_.Count() == 0 && CustomDataSource() && CustomDataSource()->IsGridMode();
}

int TqvCustomDataController::ScrollGridMode(int distance) {
    if (distance == 0 || !IsGridMode() || !PostIfEditing() || !IsGridMode())
        return 0;
    const Updating update(*this);
    const int focused = focus_.Record;
    const int moved = CustomDataSource()->CursorMoveBy(*this, distance);
    ReloadData();
    if (focused >= 0 && focus_.Record < 0)
        FocusInWindow(focused - moved);
    return moved;
}

// The window goes there, if it doesn't show that end.
bool TqvCustomDataController::GotoEnd(bool is_last) {
    const WeakLink<TqvCustomDataController> alive(*this);
    if (IsGridMode() && !(is_last ? IsEOF() : IsBOF()) && PostIfEditing() && IsGridMode()) {
        const Updating update(*this);
        if (is_last)
            CustomDataSource()->CursorLast(*this);
        else
            CustomDataSource()->CursorFirst(*this);
        ReloadData();
        FocusInWindow(is_last ? RecordCount() - 1 : 0);
    }
    return alive && ChangeFocusedRowIndex(is_last ? RowCount() - 1 : 0);
}

// The nearest record that is loaded gets the focus.
void TqvCustomDataController::FocusInWindow(int record) {
    if (RecordCount() > 0)
        SetFocus(FocusOf(std::clamp(record, 0, RecordCount() - 1)));
}

bool TqvCustomDataController::IsBOF() const {
    if (IsGridMode())
        return CustomDataSource()->IsCursorAtFirst(*this);
    return RowCount() == 0 || focus_.Row == 0;
}

bool TqvCustomDataController::IsEOF() const {
    if (IsGridMode())
        return CustomDataSource()->IsCursorAtEnd(*this);
    return RowCount() == 0 || focus_.Row == RowCount() - 1;
}

// Other conditions or another order bring other records. Groups need all of them.
void TqvCustomDataController::ReloadWindow() {
    if (CustomDataSource() && CustomDataSource()->IsGridMode())
        ReloadData();
}

// The incremental search leaves it to the source.
int TqvCustomDataController::SearchWindow(const TextSearch& search, bool is_next) {
    const InScope locked(*this, search_->lock_count_, search_->lock_count_ + 1);
    const WeakLink<TqvCustomDataField> field(FieldOf(search.Item));  // the handlers of the post may remove it
    if (!PostIfEditing() || !field || !IsGridMode())
        return -1;
    TqvCustomRecordSource::WindowSearch asked{.Item = source_records_.HandleOf(field->Index()),
                                              .Text = search.Text,
                                              .IsNext = is_next,
                                              .GoesForward = search.GoesForward};
    if (focus_.Record >= 0)
        asked.From = source_records_.NumberOf(focus_.Record);
    const std::optional<int> found = CustomDataSource()->SearchInGridMode(*this, asked);
    if (!found)
        return -1;
    ReloadData();
    return source_records_.Find(*found);
}

}  // namespace kwv
