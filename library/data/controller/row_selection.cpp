#include "library/data/controller/row_selection.h"

#include <algorithm>

namespace kwv {

std::vector<SelectedRow>::const_iterator TqvDataSelection::PlaceOf(int row) const {
    return std::ranges::lower_bound(rows_, row, {}, &SelectedRow::Row);
}

bool TqvDataSelection::Contains(int row) const {
    const auto place = PlaceOf(row);
    return place != rows_.end() && place->Row == row;
}

void TqvDataSelection::Add(const SelectedRow& row) {
    if (Contains(row.Row))
        return;
    rows_.insert(PlaceOf(row.Row), row);
    changed_();
}

void TqvDataSelection::Remove(int row) {
    if (!Contains(row))
        return;
    rows_.erase(PlaceOf(row));
    if (Anchor == row)
        Anchor = -1;
    changed_();
}

void TqvDataSelection::Clear() {
    if (rows_.empty())
        return;
    rows_.clear();
    changed_();
}

void TqvDataSelection::Replace(std::vector<SelectedRow> rows) {
    std::ranges::sort(rows, {}, &SelectedRow::Row);
    const bool has_lost_some = rows.size() < rows_.size();
    rows_ = std::move(rows);
    if (!Contains(Anchor))
        Anchor = -1;
    if (has_lost_some)
        changed_();
}

void TqvDataSelection::ShiftRecords(const RecordShift& shift) {
    std::erase_if(rows_, [&](const SelectedRow& row) { return shift.HasDeleted(row.Record); });
    for (SelectedRow& row : rows_)
        row.Record = shift.NumberOf(row.Record);
}

}  // namespace kwv
