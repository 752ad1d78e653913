// Every event of a table that its layout, its painting or its input fires, and the settings that let them all fire.
#pragma once

#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/grid_data_controller.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

// The column holds numbers.
inline void ShowAllParts(TqvGridTableView& view, TqvGridColumn& column) {
    const Updating update(view);
    view.OptionsView().SetIndicator(true);
    view.OptionsView().SetFooter(true);
    view.OptionsView().SetGroupFooters(TqvGridGroupFootersMode::AlwaysVisible);
    view.OptionsView().SetGroupSummaryLayout(TqvGridGroupSummaryLayout::AlignWithColumns);
    view.OptionsBehavior().SetCellHints(true);
    column.Options().SetCellMerging(true);
    column.Summary().SetFooterKind(TqvSummaryKind::Sum);
    column.Summary().SetGroupFooterKind(TqvSummaryKind::Max);
    column.Summary().SetGroupKind(TqvSummaryKind::Min);
}

// Calls visit(name, event) for each. The column is the one that was given to ShowAllParts.
template <class Visit>
void ForEachTableEvent(TqvGridTableView& view, TqvGridColumn& column, Visit visit) {
#define VISIT(event) visit(#event, event)
    TqvGridControl& grid = *view.Control();
    VISIT(grid.OnLayoutChanged);
    VISIT(grid.OnDataChanged);

    VISIT(view.OnDblClick);
    VISIT(view.OnKeyDown);
    VISIT(view.OnKeyUp);
    VISIT(view.OnMouseDown);
    VISIT(view.OnMouseMove);
    VISIT(view.OnMouseUp);
    VISIT(view.OnMouseWheel);
    VISIT(view.OnCanFocusRecord);
    VISIT(view.OnCanSelectRecord);
    VISIT(view.OnFocusedRecordChanged);
    VISIT(view.OnFocusedItemChanged);
    VISIT(view.OnSelectionChanged);
    VISIT(view.OnTopRecordIndexChanged);
    VISIT(view.OnLeftPosChanged);
    VISIT(view.OnCellClick);
    VISIT(view.OnCellDblClick);
    VISIT(view.OnColumnHeaderClick);
    VISIT(view.OnColumnSizeChanged);
    VISIT(view.OnGetCellHeight);
    VISIT(view.OnCustomDrawCell);
    VISIT(view.OnCustomDrawColumnHeader);
    VISIT(view.OnCustomDrawFooterCell);
    VISIT(view.OnCustomDrawGroupCell);
    VISIT(view.OnCustomDrawGroupSummaryCell);
    VISIT(view.OnCustomDrawIndicatorCell);
    VISIT(view.OnCustomDrawPartBackground);

    VISIT(view.Styles().OnGetContentStyle);
    VISIT(view.Styles().OnGetFooterStyle);
    VISIT(view.Styles().OnGetFooterSummaryStyle);
    VISIT(view.Styles().OnGetGroupStyle);
    VISIT(view.Styles().OnGetGroupSummaryStyle);
    VISIT(view.Styles().OnGetHeaderStyle);
    VISIT(view.Styles().OnGetPreviewStyle);

    VISIT(view.DataController().OnDataChanged);
    VISIT(view.DataController().OnGroupingChanged);
    VISIT(view.DataController().OnSortingChanged);
    VISIT(view.DataController().Summary().OnAfterSummary);
    VISIT(view.DataController().Summary().FooterSummaryItems()[0].OnGetText);
    VISIT(view.DataController().Summary().DefaultGroupSummaryItems()[1].OnGetText);

    VISIT(column.OnCompareValuesForCellMerging);
    VISIT(column.OnCompareRowValuesForCellMerging);
    VISIT(column.OnCustomDrawCell);
    VISIT(column.OnCustomDrawHeader);
    VISIT(column.OnCustomDrawFooterCell);
    VISIT(column.OnCustomDrawGroupSummaryCell);
    VISIT(column.OnGetCellHint);
    VISIT(column.OnGetDataText);
    VISIT(column.OnGetDisplayText);
    VISIT(column.OnGetProperties);
    VISIT(column.OnHeaderClick);
    VISIT(column.Styles().OnGetContentStyle);
    VISIT(column.Styles().OnGetFooterStyleEx);
    VISIT(column.Styles().OnGetGroupSummaryStyle);
    VISIT(column.Styles().OnGetHeaderStyle);
#undef VISIT
}

}  // namespace kwv
