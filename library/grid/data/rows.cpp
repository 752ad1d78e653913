#include "library/grid/data/rows.h"

#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/view_data.h"
#include "library/grid/rows/data_row_view_info.h"
#include "library/grid/rows/group_row_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/windows/keys.h"

namespace kwv {

namespace {

// The row as a record of its group has it: the first, but not the one in edit while there is another. That may have got
// the value of another group already, and goes there when it is posted.
TqvRowInfo AsSeenByItsGroup(const TqvGridGroupRow& row) {
    const TqvCustomDataController& data = row.DataController();
    TqvRowInfo info = row.RowInfo();
    if (!data.IsEditing() || info.RecordIndex != data.GetEditingRecordIndex() || row.Index() >= data.RowCount())
        return info;
    const TqvDataGroupInfo& group = data.Groups()[data.Groups().GroupOfRow(row.Index())];
    const int next = info.ListIndex + 1;
    if (next < group.End && data.FilteredRecords()[std::size_t(next)] >= 0)
        info.RecordIndex = data.FilteredRecords()[std::size_t(next)];
    return info;
}

}  // namespace

TqvGridTableView& TqvCustomGridRow::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridRecord::GridView());
}

void TqvCustomGridRow::KeyDown(int& key, ShiftState shift) {
    TqvCustomGridRecord::KeyDown(key, shift);
    if (!Expandable())
        return;
    if (key == (Expanded() ? VK_LEFT : VK_RIGHT)) {
        key = 0;
        ToggleExpanded();
    } else if (key == VK_MULTIPLY) {
        key = 0;
        Controller().IgnoreNextChar = true;
        ExpandRecord(Recurse::Yes);
    }
}

LatePtr<TqvCustomGridRecordViewInfo> TqvGridDataRow::CreateViewInfo(TqvCustomGridRecordsViewInfo& records) {
    return MakeLate<TqvGridDataRowViewInfo>(records, *this);
}

// --- the row of a group

TqvGridColumn* TqvGridGroupRow::GroupedColumn() const {
    return Level() < GridView().GroupedColumnCount() ? &GridView().GroupedColumn(Level()) : nullptr;
}

Variant TqvGridGroupRow::GetGroupedValue() const {
    const TqvGridColumn* const column = GroupedColumn();
    if (!column || !HasRecordInStorage())
        return Variant::Null();
    const Variant value = DataController().GetRowValue(AsSeenByItsGroup(*this), column->Index());
    const bool is_range = ViewData().HasCustomDataHandling(*column, TqvGridDataOperation::Grouping);
    return is_range ? ViewData().PrepareValue(*column, value, TqvGridDataOperation::Grouping) : value;
}

QString TqvGridGroupRow::DisplayText(int item) const {
    TqvGridColumn* const column = HasRecordInStorage() ? GroupedColumn() : nullptr;
    if (!column)
        return TqvCustomGridRow::DisplayText(item);
    const TqvRowInfo row = AsSeenByItsGroup(*this);
    if (!ViewData().HasCustomDataHandling(*column, TqvGridDataOperation::Grouping))
        return DataController().GetRowDisplayText(row, item);
    return ViewData().GetGroupOrFilterDisplayText(row.RecordIndex, *column, TqvGridDataOperation::Grouping);
}

QString TqvGridGroupRow::BuildGroupCaption() const {
    const TqvGridColumn* const column = GroupedColumn();
    if (!column)
        return {};
    const QString caption = column->GetAlternateCaption();
    const QString value = DisplayText(column->Index());
    return caption.isEmpty() ? value : caption + u" : "_s + value;
}

QString TqvGridGroupRow::BuildGroupText() const {
    const QString caption = BuildGroupCaption();
    const QString summaries = HasRow() ? DataController().Summary().GetGroupRowSummaryText(Index()) : QString();
    return summaries.isEmpty() ? caption : caption + u' ' + summaries;
}

bool TqvGridGroupRow::IsParent() const { return Level() < DataController().Grouping().Count(); }

bool TqvGridGroupRow::Expandable() const {
    return !DataController().Options().testFlag(TqvDataControllerOption::GroupsAlwaysExpanded);
}

void TqvGridGroupRow::ChangeExpanding(bool expanded, Recurse recurse) {
    if (recurse == Recurse::Yes || expanded != DataController().GetRowInfo(Index()).IsExpanded)
        DataController().ChangeExpanding(Index(), expanded, recurse == Recurse::Yes);
}

LatePtr<TqvCustomGridRecordViewInfo> TqvGridGroupRow::CreateViewInfo(TqvCustomGridRecordsViewInfo& records) {
    return MakeLate<TqvGridGroupRowViewInfo>(records, *this);
}

}  // namespace kwv
