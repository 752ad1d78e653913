#include "library/grid/editing/special_row_view_info.h"

#include "library/data/controller/filtering/data_filter.h"
#include "library/foundation/look/painter.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/grid_style_subject.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

// --- the new-item row

const TqvGridSpecialRowOptions& TqvGridNewItemRowViewInfo::Options() const { return GridView().NewItemRow(); }
int TqvGridNewItemRowViewInfo::GetInfoTextStyleIndex() const { return TqvGridTableViewStyles::vsNewItemRowInfoText; }
int TqvGridNewItemRowViewInfo::GetSeparatorWidth() const { return Options().SeparatorWidth(); }
TColor TqvGridNewItemRowViewInfo::GetSeparatorColor() const { return Options().GetSeparatorColor(); }
QString TqvGridNewItemRowViewInfo::GetText() { return Options().InfoText(); }

bool TqvGridNewItemRowViewInfo::ShowsInfoText() const { return !Options().InfoText().isEmpty() && !Focused(); }

TqvViewParams TqvGridNewItemRowViewInfo::GetViewParams() {
    const GridStyleSubject row(&GridRecord());
    return GridView().Styles().ResolveAttributes(GetInfoTextStyleIndex(), &row);
}

int TqvGridNewItemRowViewInfo::CalculateCellHeight() {
    const TqvGridRowsViewInfo& rows = RecordsViewInfo();
    const int text_height = Options().InfoText().isEmpty() ? 0 : FontHeight(GetViewParams().Font);
    return std::max(rows.DataRowHeight(), rows.RowHeightOfContentHeight(text_height + 2 * GridCellTextOffset));
}

int TqvGridNewItemRowViewInfo::GetCellLeft(int index) const {
    return GridViewInfo().HeaderViewInfo().Item(index).GetAreaBounds().Left;
}

int TqvGridNewItemRowViewInfo::GetCellWidth(int index) const {
    return GridViewInfo().HeaderViewInfo().Item(index).GetAreaBounds().Width();
}

// The text stands in the middle of what is in view.
TRect TqvGridNewItemRowViewInfo::GetTextAreaBounds() const {
    const TRect in_view = GridViewInfo().GetRecordsAreaBounds();
    TRect area = TqvGridDataRowViewInfo::GetTextAreaBounds();
    area.Left = std::max(area.Left, in_view.Left);
    area.Right = std::min(area.Right, in_view.Right);
    return area;
}

void TqvGridNewItemRowViewInfo::DrawContent(TCanvas& canvas) {
    if (!ShowsInfoText())
        return TqvGridDataRowViewInfo::DrawContent(canvas);
    TRect content = GetContentBounds();
    DrawBackgroundRect(canvas, content);
    DrawText(canvas);
    if (GridViewInfo().GetCellBorders(true).testFlag(Sides::Right)) {
        content.Left = content.Right - GridViewInfo().GetGridLineWidth();
        canvas.FillRect(content, GridViewInfo().GetGridLineColor());
    }
}

void TqvGridNewItemRowViewInfo::DrawSeparator(TCanvas& canvas) {
    const SavedState saved(canvas);
    const TRect bar = GetSeparatorBounds();
    canvas.IntersectClip(bar);
    const TextCell face{.Rect = bar, .TextRect = bar, .Color = GetSeparatorColor()};
    LookAndFeelPainter().DrawHeaderCell(canvas, {face});
}

// --- the filter row

const TqvGridSpecialRowOptions& TqvGridFilterRowViewInfo::Options() const { return GridView().FilterRow(); }
int TqvGridFilterRowViewInfo::GetInfoTextStyleIndex() const { return TqvGridTableViewStyles::vsFilterRowInfoText; }

bool TqvGridFilterRowViewInfo::ShowsInfoText() const {
    return TqvGridNewItemRowViewInfo::ShowsInfoText() && GridView().DataController().Filter().IsBlank();
}

}  // namespace kwv
