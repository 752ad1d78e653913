#include "library/grid/layout/group_by_box_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_view.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_strings.h"
#include "platform/base/scope.h"

namespace kwv {

namespace {

// The room left of the first item, above it and below the last, and between two.
constexpr int LeftMargin = 6, VertMargin = 8, ItemGap = 4;
// A link line begins so far left of its item's right edge, and turns so far below the item.
constexpr int LinkInset = 8, LinkDrop = 4;

}  // namespace

QString TqvGridGroupByBoxColumnHeaderViewInfo::GetCaption() const { return Column().GetAlternateCaption(); }

int TqvGridGroupByBoxColumnHeaderViewInfo::CalculateWidth() {
    CheckCalculateParams();
    const InScope measuring(is_measuring_, true);
    return GetBestFitWidth();
}

// --- what the options say

bool TqvGridGroupByBoxViewInfo::GetVisible() const { return GridView().OptionsView().GroupByBox(); }

QString TqvGridGroupByBoxViewInfo::GetText() {
    return Count() == 0 ? GridString("sqvGridGroupByBoxCaption") : QString();
}

TqvViewParams TqvGridGroupByBoxViewInfo::GetViewParams() {
    return GridView().Styles().ResolveAttributes(TqvGridTableViewStyles::vsGroupByBox);
}

const TBitmap* TqvGridGroupByBoxViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbGroupByBox);
}

// --- layout

LatePtr<TqvGridColumnHeaderViewInfo> TqvGridGroupByBoxViewInfo::CreateItem(TqvGridColumn& column) {
    return MakeLate<TqvGridGroupByBoxColumnHeaderViewInfo>(*this, column);
}

void TqvGridGroupByBoxViewInfo::CreateItems() {
    for (int level = 0; level < GridView().GroupedColumnCount(); ++level)
        AddItem(CreateItem(GridView().GroupedColumn(level)));
}

int TqvGridGroupByBoxViewInfo::CalculateWidth() { return GridViewInfo().SiteClientBounds().Width(); }

// Empty, it is as high as with one header of the usual frame, whatever the look.
int TqvGridGroupByBoxViewInfo::CalculateHeight() {
    const int stairs = Count() == 0 ? GetHeightForText() + 2 : ItemHeight() + (Count() - 1) * StepHeight();
    return stairs + 2 * VertMargin;
}

void TqvGridGroupByBoxViewInfo::CalculateItems() {
    TPoint at = GetItemsAreaBounds().TopLeft() + TPoint{LeftMargin, VertMargin};
    for (const auto& item : Items()) {
        item->Calculate(at.X, at.Y);
        at = at + TPoint{item->GetWidth() + ItemGap, StepHeight()};
    }
}

TRect TqvGridGroupByBoxViewInfo::GetTextAreaBounds() const {
    TRect area = TqvGridColumnContainerViewInfo::GetTextAreaBounds();
    area.Left += LeftMargin;
    return area;
}

TRect TqvGridGroupByBoxViewInfo::GetLinkLineBounds(int index, Qt::Orientation piece) const {
    const TRect& item = Item(index).Bounds();
    const int left = item.Right - LinkInset, bottom = item.Bottom + LinkDrop;
    return piece == Qt::Vertical ? TRect{left, item.Bottom, left + 1, bottom}
                                 : TRect{left, bottom - 1, item.Right + ItemGap, bottom};
}

// In the gap between two items, and halfway down their step.
TRect TqvGridGroupByBoxViewInfo::GetZoneMarkBounds(int zone) {
    TRect mark = TqvGridColumnContainerViewInfo::GetZoneMarkBounds(zone);
    if (Count() == 0)
        return {mark.Left + LeftMargin, mark.Top + VertMargin, mark.Right, mark.Bottom - VertMargin};
    if (zone >= Count())
        return mark.MovedBy(ItemGap / 2, 0);
    return mark.MovedBy(-ItemGap / 2, zone > 0 ? -StepHeight() / 2 : 0);
}

// --- painting

bool TqvGridGroupByBoxViewInfo::DrawItemsFirst() const { return LookAndFeelPainter().PaintsGroupByBoxItemsFirst(); }

void TqvGridGroupByBoxViewInfo::DrawContent(TCanvas& canvas) {
    TqvGridColumnContainerViewInfo::DrawContent(canvas);
    for (int index = 0; index + 1 < Count(); ++index)
        for (const Qt::Orientation piece : {Qt::Vertical, Qt::Horizontal})
            canvas.FillRect(GetLinkLineBounds(index, piece), clBtnText);
}

void TqvGridGroupByBoxViewInfo::DrawBackgroundRect(TCanvas& canvas, const TRect& rect) {
    LookAndFeelPainter().DrawGroupByBoxBackground(canvas, rect, HasBackgroundBitmap(), Params.Color,
                                                  GetBackgroundBitmap());
}

}  // namespace kwv
