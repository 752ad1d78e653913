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
    if (!column)
        return Variant::Null();
    const Variant value = Value(column->Index());
    const bool is_range = ViewData().HasCustomDataHandling(*column, TqvGridDataOperation::Grouping);
    return is_range ? ViewData().PrepareValue(*column, value, TqvGridDataOperation::Grouping) : value;
}

QString TqvGridGroupRow::DisplayText(int item) const {
    TqvGridColumn* const column = HasRecordInStorage() ? GroupedColumn() : nullptr;
    if (!column || !ViewData().HasCustomDataHandling(*column, TqvGridDataOperation::Grouping))
        return TqvCustomGridRow::DisplayText(item);
    return ViewData().GetGroupOrFilterDisplayText(RecordIndex(), *column, TqvGridDataOperation::Grouping);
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
