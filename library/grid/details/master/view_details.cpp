// What a table view does as a master, as a detail and as a clone.
#include "library/data/controller/summaries/data_summary.h"
#include "library/editors/description/edit_properties.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

// --- as a master

int TqvCustomGridTableView::GetDefaultDetailIndex() const {
    const TqvGridLevel* const first = Level() ? Level()->GetFirstVisibleItem() : nullptr;
    return first ? first->Index() : -1;
}

bool TqvCustomGridTableView::IsDetailOpen(const TqvCustomGridView& detail) const { return Details().IsOpen(detail); }

// The rows in view are asked, not the data: during an update these may be out of step.
bool TqvCustomGridTableView::IsDetailVisible(const TqvCustomGridView& detail) const {
    const TqvCustomGridRecordsViewInfo& rows = ViewInfo().RecordsViewInfo();
    for (int position = 0; position < rows.Count(); ++position)
        if (rows.Item(position).IsDetailVisible(detail))
            return true;
    return false;
}

// Its expand buttons and tabs may come and go with the records of its details.
void TqvGridTableView::DetailDataChanged(TqvCustomGridView& detail) {
    TqvCustomGridTableView::DetailDataChanged(detail);
    if (!HideExpandButtonsForEmptyDetails())
        return;
    PostSizeChange();
    if (Control())
        Control()->CheckFocusedView();
}

bool TqvGridTableView::HideExpandButtonsForEmptyDetails() const {
    return !OptionsView().ExpandButtonsForEmptyDetails();
}

void TqvCustomGridTableView::ForgetMeasures() {
    TqvCustomGridView::ForgetMeasures();
    Controller().ForgetMaxTopRowIndex();
}

// --- as a detail

TqvCustomGridRecord* TqvCustomGridTableView::MasterRecord() const {
    const TqvCustomGridView* const master = MasterGridView();
    return master ? master->ViewData().GetRecordByKind(TqvGridRecordKind::Normal, MasterRowIndex()) : nullptr;
}

void TqvCustomGridTableView::MakeMasterRecordVisible() {
    const KeepLateObjects keep;
    if (TqvCustomGridRecord* const record = KeepsMasterInPlace ? nullptr : MasterRecord(); record && CanFocus())
        record->MakeVisible();
}

// --- as a clone

namespace {

void AssignSummaryEvents(TqvDataSummaryItems& items, const TqvDataSummaryItems& source) {
    CopyHandlers(source, items);
    for (int index = 0; index < std::min(items.Count(), source.Count()); ++index)
        CopyHandlers(source[index], items[index]);
}

void AssignSummaryEvents(TqvDataSummary& summary, TqvDataSummary& source) {
    CopyHandlers(source, summary);
    AssignSummaryEvents(summary.FooterSummaryItems(), source.FooterSummaryItems());
    AssignSummaryEvents(summary.DefaultGroupSummaryItems(), source.DefaultGroupSummaryItems());
    for (int index = 0; index < std::min(summary.SummaryGroups().Count(), source.SummaryGroups().Count()); ++index)
        AssignSummaryEvents(summary.SummaryGroups()[index].SummaryItems(),
                            source.SummaryGroups()[index].SummaryItems());
}

}  // namespace

void TqvCustomGridTableView::AssignEvents(TqvCustomGridView& source) {
    TqvCustomGridView::AssignEvents(source);
    auto* const table = dynamic_cast<TqvCustomGridTableView*>(&source);
    if (!table)
        return;
    AssignSummaryEvents(DataController().Summary(), table->DataController().Summary());
    for (TqvCustomGridTableItem* const item : Items())
        if (const TqvCustomGridTableItem* const model = table->FindItemByID(item->ID()))
            item->AssignEvents(*model);
}

}  // namespace kwv
