#include "library/grid/rows/data_row_view_info.h"

#include "library/base/geometry.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_view.h"

namespace kwv {

// --- its cells

TqvGridDataRowViewInfo::TqvGridDataRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvGridDataRow& row)
    : TqvCustomGridRowViewInfo(records, row) {}

void TqvGridDataRowViewInfo::ForEachPart(const PartVisit& visit) const {
    for (const auto& cell : cells_)
        visit(*cell);
    if (cells_area_)
        visit(*cells_area_);
    if (preview_)
        visit(*preview_);
}

void TqvGridDataRowViewInfo::Initialize() {
    TqvCustomGridRowViewInfo::Initialize();
    if (GridView().VisibleColumnCount() == 0)
        cells_area_ = CreateCellsAreaViewInfo();
    if (const TqvGridPreview& preview = GridView().Preview(); preview.Active())
        preview_ = CreatePreviewViewInfo(*preview.Column());
}

LatePtr<TqvGridDataCellViewInfo> TqvGridDataRowViewInfo::CreateCellViewInfo(TqvGridColumn& column) {
    return MakeLate<TqvGridDataCellViewInfo>(*this, column);
}

LatePtr<TqvGridPreviewCellViewInfo> TqvGridDataRowViewInfo::CreatePreviewViewInfo(TqvGridColumn& column) {
    return MakeLate<TqvGridPreviewCellViewInfo>(*this, column);
}

LatePtr<TqvGridDataRowCellsAreaViewInfo> TqvGridDataRowViewInfo::CreateCellsAreaViewInfo() {
    return MakeLate<TqvGridDataRowCellsAreaViewInfo>(*this);
}

TqvGridDataRow& TqvGridDataRowViewInfo::GridRecord() const {
    return static_cast<TqvGridDataRow&>(TqvCustomGridRowViewInfo::GridRecord());
}

TqvGridDataCellViewInfo* TqvGridDataRowViewInfo::CellViewInfo(int index) const {
    const int position = index - first_cell_;
    return position >= 0 && position < std::ssize(cells_) ? cells_[std::size_t(position)].get() : nullptr;
}

TqvGridTableDataCellViewInfo* TqvGridDataRowViewInfo::GetCellViewInfoByItem(const TqvCustomGridTableItem& item) const {
    if (IsDestroying() || GridView().IndexOfItem(&item) < 0)
        return nullptr;
    return preview_ && &preview_->Item() == &item ? preview_.get() : CellViewInfo(item.VisibleIndex());
}

void TqvGridDataRowViewInfo::MatchCellsToView() {
    const TqvGridHeaderViewInfo& header = GridViewInfo().HeaderViewInfo();
    int first = 0, end = header.Count();
    while (first < end && !header.Item(first).GetVisible())
        ++first;
    while (first < end && !header.Item(end - 1).GetVisible())
        --end;
    if (first == first_cell_ && end - first == std::ssize(cells_))
        return;

    std::vector<LatePtr<TqvGridDataCellViewInfo>> cells;
    cells.reserve(std::size_t(end - first));
    for (int index = first; index < end; ++index)
        cells.push_back(CellViewInfo(index) ? std::move(cells_[std::size_t(index - first_cell_)])
                                            : CreateCellViewInfo(header.Item(index).Column()));
    cells_ = std::move(cells);
    first_cell_ = first;
}

// --- heights

int TqvGridDataRowViewInfo::CalculateHeight() {
    const int cell_height = CalculateCellHeight();
    return cell_height + (preview_ ? preview_->GetHeight() : 0) + TqvCustomGridRowViewInfo::CalculateHeight();
}

// The columns that are out of view count too, or the row would change its height as it is scrolled sideways.
int TqvGridDataRowViewInfo::CalculateCellHeight() {
    const TqvGridRowsViewInfo& rows = RecordsViewInfo();
    if (!rows.GetAutoDataRecordHeight() || cells_area_)
        return rows.DataRowHeight();
    int highest = 0;
    for (int index = 0; index < GridView().VisibleColumnCount(); ++index)
        highest = std::max(highest, CreateCellViewInfo(GridView().VisibleColumn(index))->CalculateHeight());
    const int height = rows.RowHeightOfContentHeight(highest);
    return GridView().OnGetCellHeight ? height : std::max(height, rows.DataRowHeight());
}

// --- layout

int TqvGridDataRowViewInfo::GetCellLeft(int index) const {
    return GridViewInfo().HeaderViewInfo().Item(index).GetRealBoundsLeft();
}

int TqvGridDataRowViewInfo::GetCellWidth(int index) const {
    return GridViewInfo().HeaderViewInfo().Item(index).GetRealWidth();
}

void TqvGridDataRowViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridRowViewInfo::Calculate(left, top, width, height);
    TRect& area = cells_area_bounds_;
    area = RectFromBounds(GetCellsAreaLeft(), Bounds().Top, GetCellsAreaWidth(), GetContentHeight());
    if (const int preview_height = preview_ ? preview_->GetHeight() : 0; preview_height > 0) {
        const bool is_on_top = preview_->Preview().Place() == TqvGridPreviewPlace::Top;
        preview_->Calculate(area.Left, is_on_top ? area.Top : area.Bottom - preview_height, OwnSize, preview_height);
        area = RectInsideMargins(area, is_on_top ? TRect{0, preview_height, 0, 0} : TRect{0, 0, 0, preview_height});
    }
    MatchCellsToView();
    for (const auto& cell : cells_)
        CalculateCell(*cell);
    if (cells_area_)
        cells_area_->CalculateFromBounds(area);
}

void TqvGridDataRowViewInfo::CalculateCell(TqvGridDataCellViewInfo& cell) {
    const int index = cell.Item().VisibleIndex();
    const int height = cells_area_bounds_.Height();
    cell.Calculate(GetCellLeft(index), cells_area_bounds_.Top + GridViewInfo().GetDataCellTopOffset(index, height),
                   OwnSize, GridViewInfo().GetDataCellHeight(index, height));
}

void TqvGridDataRowViewInfo::Offset(int dx, int dy) {
    TqvCustomGridRowViewInfo::Offset(dx, dy);
    cells_area_bounds_ = cells_area_bounds_.MovedBy(dx, dy);
    if (dx == 0)
        return;
    MatchCellsToView();
    for (const auto& cell : cells_)
        if (!cell->IsCalculated())
            CalculateCell(*cell);
}

// --- merging

void TqvGridDataRowViewInfo::CalculateCellMerging() {
    if (AllowsCellMerging())
        for (const auto& cell : cells_)
            cell->CalculateMerging();
}

void TqvGridDataRowViewInfo::ClearCellMerging() {
    for (const auto& cell : cells_)
        cell->ClearMerging();
}

TRect TqvGridDataRowViewInfo::GetPaintBounds() const {
    TRect bounds = Bounds();
    for (const auto& cell : cells_)
        bounds.Bottom = std::max(bounds.Bottom, cell->Bounds().Bottom);
    return bounds;
}

TRect TqvGridDataRowViewInfo::GetBoundsForItem(const TqvCustomGridTableItem* item) const {
    TRect bounds = TqvCustomGridRowViewInfo::GetBoundsForItem(item);
    if (item)
        return bounds;
    for (const auto& cell : cells_) {
        bounds.Top = std::min(bounds.Top, cell->GetMergedBounds().Top);
        bounds.Bottom = std::max(bounds.Bottom, cell->GetMergedBounds().Bottom);
    }
    return bounds;
}

TRect TqvGridDataRowViewInfo::GetItemAreaBounds(const TqvCustomGridTableItem& item) const {
    const auto* const cell = static_cast<const TqvGridDataCellViewInfo*>(GetCellViewInfoByItem(item));
    return cell ? cell->GetMergedBounds() : TRect();
}

// --- painting and hit test

void TqvGridDataRowViewInfo::DrawContent(TCanvas& canvas) {
    DrawCells(canvas);
    if (preview_)
        preview_->Paint(canvas);
}

void TqvGridDataRowViewInfo::DrawCells(TCanvas& canvas) {
    for (const auto& cell : cells_)
        cell->Paint(canvas);
    if (cells_area_)
        cells_area_->Paint(canvas);
}

std::optional<TqvGridHitTest> TqvGridDataRowViewInfo::GetHitTest(TPoint at) {
    std::optional<TqvGridHitTest> hit = TqvCustomGridRowViewInfo::GetHitTest(at);
    if (hit && hit->Code == TqvGridHitCode::Record)
        ForEachPart([&](TqvCustomGridCellViewInfo& part) {
            if (std::optional<TqvGridHitTest> in_part = part.GetHitTest(at))
                hit = std::move(in_part);
        });
    return hit;
}

// --- sizing by a person

bool TqvGridDataRowViewInfo::CanSize() const { return RecordsViewInfo().CanDataRowSizing(); }

int TqvGridDataRowViewInfo::CheckHeight(int value) const {
    const int rest = GetNonDataHeight();
    return GridView().OptionsView().CheckDataRowHeight(std::max(value - rest, 1)) + rest;
}

void TqvGridDataRowViewInfo::SetSizingHeight(int value) {
    if (value != GetSizingHeight())
        GridView().OptionsView().SetDataRowHeight(value - GetNonDataHeight());
}

}  // namespace kwv
