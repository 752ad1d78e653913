#include "library/grid/rows/rows_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/special_rows.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

using Parts = TqvGridTableViewStyles;

// The fonts that the view's styles have for some of the rows. Where the height of a row doesn't follow from its own
// texts, it has to do for these as well.
std::vector<TFont> GetFontsOfSomeRows(const TqvGridTableView& view, std::initializer_list<int> parts) {
    std::vector<TFont> fonts;
    for (const int part : parts)
        if (!view.Styles().UsesDefaultFont(part))
            fonts.push_back(view.Styles().ResolveAttributes(part).Font);
    return fonts;
}

}  // namespace

TqvGridRowsViewInfo::TqvGridRowsViewInfo(TqvGridTableViewInfo& view_info) : TqvCustomGridRecordsViewInfo(view_info) {}

TqvGridRowsViewInfo::~TqvGridRowsViewInfo() = default;

void TqvGridRowsViewInfo::BeforeDestruction() {
    for (TqvCustomGridRowViewInfo* const row : SpecialRows())
        row->Leave();
    TqvCustomGridRecordsViewInfo::BeforeDestruction();
}

TqvGridTableViewInfo& TqvGridRowsViewInfo::GridViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridRecordsViewInfo::GridViewInfo());
}

TqvGridTableView& TqvGridRowsViewInfo::GridView() const { return GridViewInfo().GridView(); }

TqvCustomGridRowViewInfo& TqvGridRowsViewInfo::Item(int position) const {
    return static_cast<TqvCustomGridRowViewInfo&>(TqvCustomGridRecordsViewInfo::Item(position));
}

// --- the special rows

std::vector<TqvCustomGridRowViewInfo*> TqvGridRowsViewInfo::SpecialRows() const {
    std::vector<TqvCustomGridRowViewInfo*> rows;
    for (TqvCustomGridRowViewInfo* const row : {filter_row_.get(), new_item_row_.get()})
        if (row)
            rows.push_back(row);
    return rows;
}

void TqvGridRowsViewInfo::CreateSpecialRows() {
    const auto lay_out = [this](TqvCustomGridRecord* record) {
        TqvCustomGridRecordViewInfo* const row = record ? record->CreateViewInfo(*this).release() : nullptr;
        return LatePtr<TqvCustomGridRowViewInfo>(static_cast<TqvCustomGridRowViewInfo*>(row));
    };
    filter_row_ = lay_out(GridView().ViewData().FilterRow());
    new_item_row_ = lay_out(GridView().ViewData().NewItemRecord());
}

void TqvGridRowsViewInfo::PlaceSpecialRows() {
    int top = Bounds().Top;
    for (TqvCustomGridRowViewInfo* const row : SpecialRows()) {
        if (!row->IsCalculated())
            row->CalculateAt(Bounds().Left, top);
        top += HeightOf(*row);
    }
}

TqvCustomGridRecordViewInfo* TqvGridRowsViewInfo::GetRecordViewInfo(const TqvCustomGridRecord& record) const {
    for (TqvCustomGridRowViewInfo* const row : SpecialRows())
        if (&row->GridRecord() == &record)
            return row;
    return TqvCustomGridRecordsViewInfo::GetRecordViewInfo(record);
}

std::vector<TqvGridTableDataCellViewInfo*> TqvGridRowsViewInfo::CellsOf(const TqvCustomGridTableItem& item) const {
    std::vector<TqvGridTableDataCellViewInfo*> cells = TqvCustomGridRecordsViewInfo::CellsOf(item);
    const std::vector<TqvCustomGridRowViewInfo*> above = SpecialRows();
    for (auto row = above.rbegin(); row != above.rend(); ++row)
        if (TqvGridTableDataCellViewInfo* const cell = (*row)->GetCellViewInfoByItem(item))
            cells.insert(cells.begin(), cell);
    return cells;
}

void TqvGridRowsViewInfo::Offset(int dx, int dy) {
    for (TqvCustomGridRowViewInfo* const row : SpecialRows())
        row->DoOffset(dx, 0);
    TqvCustomGridRecordsViewInfo::Offset(dx, dy);
}

void TqvGridRowsViewInfo::Paint(TCanvas& canvas) {
    for (TqvCustomGridRowViewInfo* const row : SpecialRows())
        row->Paint(canvas);
    TqvCustomGridRecordsViewInfo::Paint(canvas);
}

std::optional<TqvGridHitTest> TqvGridRowsViewInfo::GetHitTest(TPoint at) {
    for (TqvCustomGridRowViewInfo* const row : SpecialRows())
        if (auto hit = GridViewInfo().GetRecordsAreaBounds().Contains(at) ? row->GetHitTest(at) : std::nullopt)
            return hit;
    return TqvCustomGridRecordsViewInfo::GetHitTest(at);
}

// --- layout

void TqvGridRowsViewInfo::CalculateConstants() {
    data_row_height_ = CalculateDataRowHeight();
    group_row_height_ = CalculateGroupRowHeight();
    GridViewInfo().StopIfOutdated();
    CreateSpecialRows();
}

bool TqvGridRowsViewInfo::IsScrollable() const { return GridViewInfo().HeaderViewInfo().IsScrollable(); }

TRect TqvGridRowsViewInfo::CalculateBounds() const {
    TRect bounds = TqvCustomGridRecordsViewInfo::CalculateBounds();
    if (IsScrollable())
        bounds.Left -= GridViewInfo().Controller().LeftPos();
    bounds.Right = bounds.Left + GetDataWidth();
    return bounds;
}

TRect TqvGridRowsViewInfo::CalculateContentBounds() const {
    TRect bounds = TqvCustomGridRecordsViewInfo::CalculateContentBounds();
    for (TqvCustomGridRowViewInfo* const row : SpecialRows())
        bounds.Top += HeightOf(*row);
    return bounds;
}

// The first row is there and counts as visible however little room it has.
void TqvGridRowsViewInfo::CalculateItems() {
    const bool places_rows = GridViewInfo().CalculateDown() && !GridViewInfo().OnlyMeasures();
    if (places_rows)
        PlaceSpecialRows();
    const TRect area = ContentBounds();
    int count = 0, visible_count = 0, top = area.Top;
    is_first_row_fully_visible_ = true;
    visible_rows_height_ = 0;
    for (; count < GetMaxCount() && (count == 0 || top < area.Bottom); ++count) {
        auto& row = static_cast<TqvCustomGridRowViewInfo&>(ProvideItem(count));
        row.SetRestHeight(area.Bottom - top);
        const int bottom = top + HeightOf(row);
        if (row.IsCalculated())
            row.DoOffset(0, top - row.Bounds().Top);
        else if (places_rows)
            row.CalculateAt(area.Left, top);
        const bool fits = bottom <= area.Bottom && row.IsComplete();
        if (count == 0)
            is_first_row_fully_visible_ = fits;
        if (count == 0 || fits) {
            ++visible_count;
            visible_rows_height_ = bottom - area.Top;
        }
        top = bottom;
    }
    SetCounts(count, visible_count);
    if (places_rows && GridView().HasCellMergingColumns())
        for (int position = 0; position < Count(); ++position)
            Item(position).CalculateCellMerging();
}

// --- data rows

bool TqvGridRowsViewInfo::IsDataRowHeightAssigned() const {
    return GridViewInfo().AllowsCustomHeights() && GridView().OptionsView().DataRowHeight() != 0;
}

int TqvGridRowsViewInfo::CalculateDataRowHeight() const {
    return IsDataRowHeightAssigned() ? GridView().OptionsView().DataRowHeight() : CalculateDefaultDataRowHeight();
}

int TqvGridRowsViewInfo::CalculateDefaultDataRowHeight() const {
    const TqvGridTableView& view = GridView();
    std::vector<TFont> fonts;
    if (!GetAutoDataCellHeight())
        fonts = GetFontsOfSomeRows(view,
                                   {Parts::vsContentEven, Parts::vsContentOdd, Parts::vsInactive, Parts::vsSelection});
    fonts.emplace_back();  // that of the column
    int height = 0;
    if (view.VisibleColumnCount() == 0)
        height = FontHeight(view.Styles().GetRecordContentParams(nullptr, nullptr).Font) + 2 * GridCellTextOffset;
    for (int index = 0; index < view.VisibleColumnCount(); ++index) {
        TqvGridColumn& column = view.VisibleColumn(index);
        fonts.back() = view.Styles().GetDataCellParams(nullptr, &column).Font;
        GridViewInfo().StopIfOutdated();
        for (const TFont& font : fonts)
            height = std::max(height, column.CalculateDefaultCellHeight(GridViewInfo().Canvas(), font));
    }
    return RowHeightOfContentHeight(height);
}

int TqvGridRowsViewInfo::RowHeightOfContentHeight(int height) const {
    return height + (GridViewInfo().HasHorzGridLines() ? GridViewInfo().GetGridLineWidth() : 0);
}

bool TqvGridRowsViewInfo::GetAutoDataCellHeight() const {
    return TqvCustomGridRecordsViewInfo::GetAutoDataCellHeight() && GridViewInfo().AllowsCustomHeights() &&
           (!IsDataRowHeightAssigned() || GridView().OnGetCellHeight);
}

bool TqvGridRowsViewInfo::GetItemAutoHeight(const TqvCustomGridTableItem& item) const {
    return TqvCustomGridRecordsViewInfo::GetItemAutoHeight(item) || IsDataRowHeightAssigned();
}

bool TqvGridRowsViewInfo::CanDataRowSizing() const {
    return GridViewInfo().AllowsCustomHeights() && GridView().OptionsCustomize().DataRowSizing();
}

int TqvGridRowsViewInfo::GetDataWidth() const { return GridViewInfo().DataWidth(); }

int TqvGridRowsViewInfo::GetRowSeparatorWidth() const { return GridView().OptionsView().RowSeparatorWidth(); }

bool TqvGridRowsViewInfo::HasLastHorzGridLine(int separator_width) const {
    return GridView().OptionsView().GridLines() == TqvGridLines::Vertical && separator_width == 0;
}

// --- group rows

int TqvGridRowsViewInfo::CalculateGroupRowHeight() const {
    const int assigned = GridView().OptionsView().GroupRowHeight();
    return assigned != 0 ? assigned : GetDefaultGroupRowHeight(GroupHeight::Usual);
}

int TqvGridRowsViewInfo::GetDefaultGroupRowHeight(GroupHeight kind) const {
    return GetGroupRowHeight(kind, GridView().Styles().GetGroupParams(nullptr, 0));
}

int TqvGridRowsViewInfo::GetGroupRowHeight(GroupHeight kind, const TqvViewParams& params) const {
    int height = std::max(FontHeight(params.Font), GridView().LookAndFeelPainter().ExpanderExtent());
    for (const TFont& font : GetFontsOfSomeRows(GridView(), {Parts::vsInactive, Parts::vsSelection}))
        height = std::max(height, FontHeight(font));
    height += 2 * GridCellTextOffset;
    if (GridView().OptionsView().GroupRowStyle() == TqvGridGroupRowStyle::Standard)
        return RowHeightOfContentHeight(height);
    return (kind == GroupHeight::Least ? height : 2 * height) + GetGroupRowSeparatorWidth();
}

int TqvGridRowsViewInfo::GetGroupRowSeparatorWidth() const {
    return GridView().OptionsView().GroupRowStyle() == TqvGridGroupRowStyle::Office11 ? 2 : 0;
}

const TBitmap* TqvGridRowsViewInfo::GetGroupBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbGroup);
}

}  // namespace kwv
