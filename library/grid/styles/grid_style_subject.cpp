#include "library/grid/styles/grid_style_subject.h"

#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_styles.h"

namespace kwv {

// This is asked for every cell, and comparing types is many times faster than a dynamic_cast.
const GridStyleSubject& GridStyleSubject::Of(const TqvStyleSubject* subject) {
    static const GridStyleSubject nothing;
    return subject && typeid(*subject) == typeid(GridStyleSubject) ? static_cast<const GridStyleSubject&>(*subject)
                                                                   : nothing;
}

TqvStyle* AskForFooterStyle(const ColumnStyleEvents& events, TqvGridTableView& view, const GridStyleSubject& cell) {
    auto* const row = static_cast<TqvCustomGridRow*>(cell.Record);
    auto* const column = static_cast<TqvGridColumn*>(cell.Item);
    TqvStyle* style = nullptr;
    AskForStyle(events.OnGetFooterStyle, view, row, column, style);
    AskForStyle(events.OnGetFooterStyleEx, view, row, column, cell.GroupLevel, style);
    if (cell.Summary)
        AskForStyle(events.OnGetFooterSummaryStyle, view, row, column, cell.GroupLevel, *cell.Summary, style);
    return style;
}

}  // namespace kwv
