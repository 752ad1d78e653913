#include "library/grid/layout/table_painter.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/filter/filter_box_view_info.h"
#include "library/grid/layout/footer_view_info.h"
#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/indicator_view_info.h"
#include "library/grid/layout/navigator_site_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/finally.h"

namespace kwv {

// --- every view with records

TqvCustomGridTablePainter::TqvCustomGridTablePainter(TqvCustomGridTableView& view) : TqvCustomGridPainter(view) {}

TqvCustomGridTableView& TqvCustomGridTablePainter::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridPainter::GridView());
}

TqvCustomGridTableViewInfo& TqvCustomGridTablePainter::ViewInfo() const {
    return static_cast<TqvCustomGridTableViewInfo&>(TqvCustomGridPainter::ViewInfo());
}

void TqvCustomGridTablePainter::StartPainting() {
    DrawNavigator();
    TqvCustomGridPainter::StartPainting();
}

void TqvCustomGridTablePainter::DrawNavigator() {
    if (TqvNavigatorSiteViewInfo* const navigator = ViewInfo().NavigatorSiteViewInfo())
        navigator->Paint(Canvas());
}

void TqvCustomGridTablePainter::PaintContent() {
    TqvCustomGridPainter::PaintContent();
    DrawRecords();
}

void TqvCustomGridTablePainter::DrawFilterBox() { ViewInfo().FilterViewInfo().Paint(Canvas()); }

// Clipped to one rectangle, on which drawing is fastest.
void TqvCustomGridTablePainter::DrawRecords() {
    const TRect area = ViewInfo().GetRecordsAreaBounds();
    if (area.IsEmpty())
        return;
    const SavedState saved(Canvas());
    Canvas().IntersectClip(area);
    ViewInfo().RecordsViewInfo().Paint(Canvas());
}

void TqvCustomGridTablePainter::DrawBackground() {
    TqvCustomGridPainter::DrawBackground();
    if (ViewInfo().IsNoDataInfoTextVisible())
        DrawNoDataInfoText();
}

void TqvCustomGridTablePainter::DrawNoDataInfoText() {
    const TRect area = ViewInfo().GetNoDataInfoTextAreaBounds();
    if (area.IsEmpty())
        return;
    ApplyStyleAttributes(Canvas(), ViewInfo().GetNoDataInfoTextParams());
    DrawText(Canvas(), ViewInfo().GetNoDataInfoText(), area,
             CanvasTextFlag::CenterHorz | CanvasTextFlag::CenterVert | CanvasTextFlag::WordWrap);
}

void TqvCustomGridTablePainter::DrawFocusRect(TCanvas& canvas, const TRect& rect, bool hide_without_focus) {
    if (GridView().OptionsView().FocusRect())
        TqvCustomGridPainter::DrawFocusRect(canvas, rect, hide_without_focus);
}

void TqvCustomGridTablePainter::Scroll(TPoint by) {
    if (!Site().HandleAllocated())
        return;
    if (!CanScroll(by))
        return GridView().PostRepaint();
    Controller().BeforePaint();
    TryFinally([&] { by.Y != 0 ? ScrollRecords(by.Y) : ScrollWindowArea(by.X); },
               [this] { Controller().AfterPaint(); });
}

// Rectangles that wait in a locked grid to be repainted wouldn't move along.
bool TqvCustomGridTablePainter::CanScroll(TPoint) const {
    const TqvCustomGridTableViewInfo& layout = ViewInfo();
    return !GridView().IsDesigning() && !(Control() && Control()->IsChangeLocked()) && !layout.GetBackgroundBitmap() &&
           !layout.RecordsViewInfo().BackgroundBitmap() && !layout.IsNoDataInfoTextVisible();
}

void TqvCustomGridTablePainter::ScrollRecords(int) { GridView().PostRepaint(); }

void TqvCustomGridTablePainter::ScrollWindowArea(int) { GridView().PostRepaint(); }

// --- the table view

TqvGridTablePainter::TqvGridTablePainter(TqvGridTableView& view) : TqvCustomGridTablePainter(view) {}

TqvGridTableView& TqvGridTablePainter::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridTablePainter::GridView());
}

TqvGridTableViewInfo& TqvGridTablePainter::ViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridTablePainter::ViewInfo());
}

// Each keeps the later ones out of its bounds: columns that are scrolled to the left lie below the indicator.
void TqvGridTablePainter::PaintContent() {
    DrawGroupByBox();
    DrawFilterBox();
    DrawIndicator();
    DrawHeader();
    DrawFooter();
    TqvCustomGridTablePainter::PaintContent();
}

void TqvGridTablePainter::DrawGroupByBox() { ViewInfo().GroupByBoxViewInfo().Paint(Canvas()); }
void TqvGridTablePainter::DrawIndicator() { ViewInfo().IndicatorViewInfo().Paint(Canvas()); }
void TqvGridTablePainter::DrawHeader() { ViewInfo().HeaderViewInfo().Paint(Canvas()); }
void TqvGridTablePainter::DrawFooter() { ViewInfo().FooterViewInfo().Paint(Canvas()); }

bool TqvGridTablePainter::CanScroll(TPoint by) const {
    using Bitmaps = TqvGridTableBackgroundBitmaps;
    const auto has_bitmap = [this](int part) { return GridView().BackgroundBitmaps().GetBitmap(part) != nullptr; };
    if (!TqvCustomGridTablePainter::CanScroll(by) || ViewInfo().RecordsViewInfo().GetGroupBackgroundBitmap() ||
        has_bitmap(Bitmaps::bbFooter) || has_bitmap(Bitmaps::bbPreview))
        return false;
    if (by.Y != 0)
        return !has_bitmap(Bitmaps::bbIndicator) && !GridView().HasCellMergingColumns();
    const auto has_text = [](const TqvGridSpecialRowOptions& row) {
        return row.Visible() && !row.InfoText().isEmpty();
    };
    if (has_text(GridView().FilterRow()) || has_text(GridView().NewItemRow()))
        return false;
    return !GridView().IsMaster() && !ViewInfo().HeaderViewInfo().GetItemsBackgroundBitmap();
}

void TqvGridTablePainter::ScrollRecords(int dy) { MovePicture({0, dy}, ViewInfo().GetRecordsAreaBoundsForScrolling()); }

void TqvGridTablePainter::ScrollWindowArea(int dx) {
    MovePicture({dx, 0}, ViewInfo().GetRecordsAreaBoundsWithParts());
    Site().Update();
}

void TqvGridTablePainter::MovePicture(TPoint by, const TRect& area) {
    Site().ScrollWindow(by.X, by.Y, area.Intersected(ViewInfo().SiteClientBounds()));
    // The dots of the focus rectangle belong to every second pixel of the window.
    if ((by.X + by.Y) % 2 != 0)
        GridView().Controller().InvalidateFocusedRecord();
}

}  // namespace kwv
