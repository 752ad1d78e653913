// Loops over the items go by position: a handler that an item calls may scroll the view.
#include "library/grid/rows/records_view_info.h"

#include "library/grid/data/view_data.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/table/custom_table_view.h"

namespace kwv {

TqvCustomGridRecordsViewInfo::TqvCustomGridRecordsViewInfo(TqvCustomGridTableViewInfo& view_info)
    : view_info_(view_info) {}

TqvCustomGridRecordsViewInfo::~TqvCustomGridRecordsViewInfo() = default;

void TqvCustomGridRecordsViewInfo::BeforeDestruction() {
    for (const auto& item : items_)
        item->Leave();
}

TqvCustomGridTableView& TqvCustomGridRecordsViewInfo::GridView() const { return view_info_.GridView(); }

// --- its items

int TqvCustomGridRecordsViewInfo::PositionOfRow(int row) const {
    const int position = view_info_.CalculateDown() ? row - first_row_ : first_row_ - row;
    return position >= 0 && position < Count() ? position : -1;
}

TqvCustomGridRecordViewInfo* TqvCustomGridRecordsViewInfo::GetRecordViewInfo(const TqvCustomGridRecord& record) const {
    const int position = PositionOfRow(record.Index());
    return position >= 0 && &Item(position).GridRecord() == &record ? &Item(position) : nullptr;
}

std::vector<TqvGridTableDataCellViewInfo*> TqvCustomGridRecordsViewInfo::CellsOf(
    const TqvCustomGridTableItem& item) const {
    std::vector<TqvGridTableDataCellViewInfo*> cells;
    for (const auto& record : items_)
        if (TqvGridTableDataCellViewInfo* const cell = record->GetCellViewInfoByItem(item))
            cells.push_back(cell);
    return cells;
}

int TqvCustomGridRecordsViewInfo::GetMaxCount() const {
    const TqvCustomGridTableViewData& rows = view_info_.ViewData();
    if (!rows.IsRowIndexInRange(first_row_))
        return 0;
    return view_info_.CalculateDown() ? rows.RecordCount() - first_row_ : first_row_ + 1;
}

LatePtr<TqvCustomGridRecordViewInfo> TqvCustomGridRecordsViewInfo::CreateItem(int position) {
    // A handler of the item before may have changed the rows, or have had the view laid out anew.
    if (IsDestroying() || view_info_.IsOutdated() || position >= GetMaxCount())
        throw ELayoutOutdated();
    const int row = view_info_.CalculateDown() ? first_row_ + position : first_row_ - position;
    return view_info_.ViewData().GetRecord(row).CreateViewInfo(*this);
}

TqvCustomGridRecordViewInfo& TqvCustomGridRecordsViewInfo::ProvideItem(int position) {
    if (position == Count())
        items_.push_back(CreateItem(position));
    return Item(position);
}

int TqvCustomGridRecordsViewInfo::HeightOf(TqvCustomGridRecordViewInfo& item) { return std::max(item.GetHeight(), 1); }

void TqvCustomGridRecordsViewInfo::SetCounts(int count, int visible_count) {
    items_.resize(std::size_t(count));
    visible_count_ = visible_count;
}

// --- layout

void TqvCustomGridRecordsViewInfo::Calculate() {
    background_bitmap_ = GetBackgroundBitmap();
    first_row_ = view_info_.FirstRecordIndex();
    CalculateConstants();
    bounds_ = CalculateBounds();
    content_bounds_ = CalculateContentBounds();
    CalculateItems();
}

TRect TqvCustomGridRecordsViewInfo::CalculateBounds() const { return view_info_.GetContentBounds(); }

bool TqvCustomGridRecordsViewInfo::CanOffsetRecords(int delta) const { return std::abs(delta) < Count(); }

int TqvCustomGridRecordsViewInfo::OffsetRecords(int delta) {
    first_row_ += delta;
    int dy = 0;
    if (delta > 0) {
        dy = Item(0).Bounds().Top - Item(delta).Bounds().Top;
        items_.erase(items_.begin(), items_.begin() + delta);
    }
    for (int position = 0; position < -delta; ++position)
        dy += HeightOf(**items_.insert(items_.begin() + position, CreateItem(position)));
    CalculateItems();
    return dy;
}

void TqvCustomGridRecordsViewInfo::Offset(int dx, int dy) {
    bounds_ = bounds_.MovedBy(dx, dy);
    content_bounds_ = content_bounds_.MovedBy(dx, dy);
    for (int position = 0; position < Count(); ++position)
        Item(position).DoOffset(dx, dy);
}

// --- what it passes on to its items

void TqvCustomGridRecordsViewInfo::Paint(TCanvas& canvas) {
    for (int position = 0; position < Count(); ++position)
        Item(position).Paint(canvas);
}

std::optional<TqvGridHitTest> TqvCustomGridRecordsViewInfo::GetHitTest(TPoint at) {
    if (!view_info_.GetRecordsAreaBounds().Contains(at))
        return {};
    for (int position = 0; position < Count(); ++position)
        if (auto hit = Item(position).GetHitTest(at))
            return hit;
    return {};
}

void TqvCustomGridRecordsViewInfo::ControlFocusChanged() {
    for (int position = 0; position < Count(); ++position)
        Item(position).ControlFocusChanged();
}

// --- what its items ask

const TBitmap* TqvCustomGridRecordsViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvCustomGridTableBackgroundBitmaps::bbContent);
}

TRect TqvCustomGridRecordsViewInfo::GetCellAreaBounds(const TqvCustomGridCellViewInfo&) const {
    return view_info_.GetRecordsAreaBounds();
}

bool TqvCustomGridRecordsViewInfo::GetAutoCellHeight() const {
    return GridView().OptionsView().CellAutoHeight() || GridView().OnGetCellHeight;
}

}  // namespace kwv
