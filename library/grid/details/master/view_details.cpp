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

void AssignSummaryEvents(TqvDataSummaryItems& items, TqvDataSummaryItems& source) {
    items.OnSummary = source.OnSummary;
    for (int index = 0; index < std::min(items.Count(), source.Count()); ++index)
        items[index].OnGetText = source[index].OnGetText;
}

void AssignSummaryEvents(TqvDataSummary& summary, TqvDataSummary& source) {
    summary.OnAfterSummary = source.OnAfterSummary;
    AssignSummaryEvents(summary.FooterSummaryItems(), source.FooterSummaryItems());
    AssignSummaryEvents(summary.DefaultGroupSummaryItems(), source.DefaultGroupSummaryItems());
    for (int index = 0; index < std::min(summary.SummaryGroups().Count(), source.SummaryGroups().Count()); ++index)
        AssignSummaryEvents(summary.SummaryGroups()[index].SummaryItems(),
                            source.SummaryGroups()[index].SummaryItems());
}

void AssignItemEvents(TqvCustomGridTableItem& item, const TqvCustomGridTableItem& source) {
    static_cast<TableItemEvents&>(item) = source;
    item.Tag = source.Tag;  // setting it tells nobody either
    if (item.Properties() && source.Properties())
        item.Properties()->AssignEvents(*source.Properties());
    item.Styles().OnGetContentStyle = source.Styles().OnGetContentStyle;
    auto* const column = dynamic_cast<TqvGridColumn*>(&item);
    const auto* const model = dynamic_cast<const TqvGridColumn*>(&source);
    if (!column || !model)
        return;
    static_cast<ColumnEvents&>(*column) = *model;
    static_cast<ColumnStyleEvents&>(column->Styles()) = model->Styles();
}

}  // namespace

void TqvCustomGridTableView::AssignEvents(const TqvCustomGridView& source) {
    TqvCustomGridView::AssignEvents(source);
    const auto* const table = dynamic_cast<const TqvCustomGridTableView*>(&source);
    if (!table)
        return;
    static_cast<CustomTableViewEvents&>(*this) = *table;
    static_cast<kwv::DataControllerEvents&>(DataController()) = table->DataController();
    AssignSummaryEvents(DataController().Summary(), table->DataController().Summary());
    Styles().OnGetContentStyle = table->Styles().OnGetContentStyle;
    NavigatorButtons().OnButtonClick = table->NavigatorButtons().OnButtonClick;
    for (int index = 0; index < NavigatorButtonCount; ++index) {
        const auto action = TqvNavigatorAction(index);
        NavigatorButtons().Button(action).OnClick = table->NavigatorButtons().Button(action).OnClick;
    }
    for (TqvCustomGridTableItem* const item : Items())
        if (const TqvCustomGridTableItem* const model = table->FindItemByID(item->ID()))
            AssignItemEvents(*item, *model);
}

void TqvGridTableView::AssignEvents(const TqvCustomGridView& source) {
    TqvCustomGridTableView::AssignEvents(source);
    const auto* const table = dynamic_cast<const TqvGridTableView*>(&source);
    if (!table)
        return;
    static_cast<TableViewEvents&>(*this) = *table;
    static_cast<ColumnStyleEvents&>(Styles()) = table->Styles();
    Styles().OnGetGroupStyle = table->Styles().OnGetGroupStyle;
    Styles().OnGetPreviewStyle = table->Styles().OnGetPreviewStyle;
}

}  // namespace kwv
