#include "library/grid/layout/header_view_info.h"

#include "library/base/auto_widths.h"
#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_view.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

// --- what the options say

bool TqvGridHeaderViewInfo::GetVisible() const { return GridView().OptionsView().Header(); }
bool TqvGridHeaderViewInfo::IsAutoWidth() const { return GridView().OptionsView().ColumnAutoWidth(); }
bool TqvGridHeaderViewInfo::IsHeightAssigned() const { return GridView().OptionsView().HeaderHeight() != 0; }
TqvViewParams TqvGridHeaderViewInfo::GetViewParams() { return GridView().Styles().GetHeaderParams(nullptr); }
bool TqvGridHeaderViewInfo::DrawItemsFirst() const { return LookAndFeelPainter().PaintsHeaderItemsFirst(); }

bool TqvGridHeaderViewInfo::GetItemMultiLine() const {
    return GridViewInfo().AllowsCustomHeights() && GridView().OptionsView().HeaderAutoHeight();
}

const TBitmap* TqvGridHeaderViewInfo::GetItemsBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbHeader);
}

// --- its items

LatePtr<TqvGridColumnHeaderViewInfo> TqvGridHeaderViewInfo::CreateItem(TqvGridColumn& column) {
    return MakeLate<TqvGridColumnHeaderViewInfo>(*this, column);
}

// Each takes its width at once, so that the width of the data can be told also when a column has gone meanwhile.
void TqvGridHeaderViewInfo::CreateItems() {
    for (int index = 0; index < GridView().VisibleColumnCount(); ++index) {
        TqvGridColumn& column = GridView().VisibleColumn(index);
        AddItem(CreateItem(column)).SetWidth(GetColumnWidth(column));
    }
}

TqvGridColumnHeaderViewInfo* TqvGridHeaderViewInfo::FindItem(const TqvGridColumn& column) const {
    const int index = column.VisibleIndex();
    return index >= 0 && index < Count() && Item(index).IsOf(column) ? &Item(index) : nullptr;
}

SideSet TqvGridHeaderViewInfo::GetItemNeighbours(const TqvGridColumn& column) const {
    return SideSet().setFlag(Sides::Left, !column.IsLeft()).setFlag(Sides::Right, !column.IsRight());
}

// --- widths

int TqvGridHeaderViewInfo::CalculateWidth() { return GridViewInfo().DataWidth(); }

int TqvGridHeaderViewInfo::GetWidth() {
    int width = 0;
    for (const auto& item : Items())
        width += item->CalculateWidth();
    return width;
}

void TqvGridHeaderViewInfo::CalculateAutoWidths() {
    std::vector<TqvAutoWidthItem> widths;
    for (const auto& item : Items())
        widths.push_back(item->GetAutoWidthItem());
    kwv::CalculateAutoWidths(widths, std::max(GridViewInfo().GetContentWidth(), 0));
    for (std::size_t index = 0; index < widths.size(); ++index)
        Items()[index]->SetWidth(widths[index].ResultWidth);
}

void TqvGridHeaderViewInfo::AssignColumnWidths() {
    if (GridViewInfo().IsOutdated())
        return;
    const KeepLateObjects keep;
    const Updating update(GridView());
    for (const auto& item : Items())
        item->Column().SetWidth(item->GetRealWidth());
}

// --- layout

void TqvGridHeaderViewInfo::CalculateVisible() {
    if (IsAutoWidth())
        CalculateAutoWidths();
    TqvGridColumnContainerViewInfo::CalculateVisible();
}

void TqvGridHeaderViewInfo::CalculateInvisible() {
    CalculateVisible();
    TqvGridColumnContainerViewInfo::CalculateInvisible();
    TqvCustomGridPartViewInfo::Calculate(0, 0, 0, 0);
}

int TqvGridHeaderViewInfo::CalculateItemHeight() {
    return IsHeightAssigned() ? GridView().OptionsView().HeaderHeight()
                              : TqvGridColumnContainerViewInfo::CalculateItemHeight();
}

void TqvGridHeaderViewInfo::CalculateItems() {
    TPoint at = GetItemsAreaBounds().TopLeft();
    for (const auto& item : Items()) {
        item->Calculate(at.X, at.Y);
        at.X += item->GetWidth();
    }
}

// A drop need not be exact: it may lie a little above or below the row, and left of its first column.
TRect TqvGridHeaderViewInfo::GetZoneBounds() const {
    constexpr int Reach = 15;
    TRect zone = TqvGridColumnContainerViewInfo::GetZoneBounds().Inflated(0, Reach);
    zone.Left = GridViewInfo().GetClientBounds().Left;
    return zone;
}

}  // namespace kwv
