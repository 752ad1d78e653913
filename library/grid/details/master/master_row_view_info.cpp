#include "library/grid/details/master/master_row_view_info.h"

#include "library/base/geometry.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/details/master/master_row.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info_cache.h"

#include <limits>

namespace kwv {

// --- the details site of a row

using DetailsSite = TqvGridDetailsSiteViewInfo;

DetailsSite::TqvGridDetailsSiteViewInfo(TqvGridMasterDataRowViewInfo& row)
    : TqvCustomGridDetailsSiteViewInfo(*row.GridView().Level()), row_(row), row_index_(row.GridRecord().Index()) {}

void DetailsSite::BeforeDestruction() {
    if (auto* const cached = CacheItem(); cached && TabControl() && TabControl()->Parent())
        cached->FirstShownTab = TabControl()->FirstShownTab();
    TqvCustomGridDetailsSiteViewInfo::BeforeDestruction();
}

TqvCustomGridViewInfoCacheItem* DetailsSite::CacheItem() const {
    return row_.GridView().ViewInfoCache().FindItem(row_index_);
}

TqvGridLevel* DetailsSite::GetActiveLevel() const { return row_.GridRecord().ActiveDetailLevel(); }
TqvCustomGridRecord* DetailsSite::GetMasterRecord() const { return &row_.GridRecord(); }
TqvCustomGridView* DetailsSite::FindActiveGridView() { return row_.GridRecord().ActiveDetailGridView(); }
TWinControl& DetailsSite::GetContainer() const { return row_.GridView().Site(); }

void DetailsSite::StopIfOutdated() const {
    if (IsDestroying() && row_.GridViewInfo().IsCalculating())
        throw ELayoutOutdated();
    row_.GridViewInfo().StopIfOutdated();
}

int DetailsSite::GetMaxWidth() const { return row_.GridViewInfo().GetContentBounds().Right - row_.GetDetailsLeft(); }
int DetailsSite::GetMaxHeight() const { return LimitHeight(row_.GetDetailsRoom()); }
bool DetailsSite::HasMaxHeight() { return GetHeight() == LimitHeight(std::numeric_limits<int>::max()); }

int DetailsSite::LimitHeight(int height) const {
    const TqvGridLevel* const shown = GetActiveLevel();
    return Level().CheckHeight(shown && shown->Count() == 0 ? shown->CheckHeight(height) : height);
}

// Measuring calls handlers, which may clear the cache: its item is asked for twice.
TqvGridViewHeight DetailsSite::MeasureView(TqvCustomGridView& view, TSize room) {
    if (const auto* const cached = CacheItem(); cached && cached->Detail && cached->Detail->Answers(view, room))
        return cached->Detail->Size;
    const TqvGridViewHeight size = TqvCustomGridDetailsSiteViewInfo::MeasureView(view, room);
    if (auto* const cached = CacheItem())
        cached->Detail = MeasuredDetail{view, room, size};
    return size;
}

DetailsSite::Line DetailsSite::GetLineBelowLeftTabs() const {
    const TqvGridTableViewInfo& layout = row_.GridViewInfo();
    return {layout.HasHorzGridLines() ? layout.GetGridLineWidth() : 0, layout.GetGridLineColor()};
}

TqvGridLevelTabControl& DetailsSite::ProvideTabControl() {
    return row_.GridView().Details().ProvideTabControl(row_.GridRecord().RecordIndex());
}

std::optional<int> DetailsSite::RecallFirstShownTab() const {
    return CacheItem() ? CacheItem()->FirstShownTab : std::nullopt;
}

bool DetailsSite::HasLevelData(const TqvGridLevel& level) const {
    return row_.GridRecord().DetailHasData(level.Index());
}
bool DetailsSite::ShowTabHotkeys() const { return row_.GridRecord().IsFocused(); }

void DetailsSite::InitTabHitTest(TqvGridHitTest& hit) const {
    hit.GridView = row_.GridView();
    row_.SetRecordOf(hit);
}

void DetailsSite::TabClick(TqvGridLevel& level, FocusView focus) {
    GridDetails& details = row_.GridView().Details();
    const int record = row_.GridRecord().RecordIndex(), index = level.Index();
    details.SetActiveIndex(record, index);
    if (TqvCustomGridView* const view = focus == FocusView::Yes ? details.View(record, index) : nullptr)
        view->SetFocused(true);
}

// --- the cell of the expand button

TqvGridExpandButtonCellViewInfo::TqvGridExpandButtonCellViewInfo(TqvGridMasterDataRowViewInfo& row)
    : TqvGridCellViewInfo(row), row_(row) {}

// The line below the cells turns down beside the details.
SideSet TqvGridExpandButtonCellViewInfo::GetBorders() const {
    const SideSet borders = GridViewInfo().GetCellBorders(false);
    return SideSet(borders).setFlag(Sides::Right, borders.testFlag(Sides::Bottom));
}

TRect TqvGridExpandButtonCellViewInfo::GetBorderBounds(Sides side) const {
    TRect bounds = TqvGridCellViewInfo::GetBorderBounds(side);
    if (side == Sides::Right)
        bounds.Top += row_.GetContentHeight() - GetBorderSize(Sides::Bottom);
    return bounds;
}

// --- the row

using Row = TqvGridMasterDataRowViewInfo;

Row::TqvGridMasterDataRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvGridMasterDataRow& row)
    : TqvGridDataRowViewInfo(records, row) {}

void Row::Initialize() {
    TqvGridDataRowViewInfo::Initialize();
    expand_cell_ = CreateExpandButtonCellViewInfo();
    if (Expanded())
        details_ = CreateDetailsSiteViewInfo();
}

void Row::ForEachPart(const PartVisit& visit) const {
    TqvGridDataRowViewInfo::ForEachPart(visit);
    if (expand_cell_)
        visit(*expand_cell_);
}

void Row::BeforeDestruction() {
    if (details_)
        details_->Leave();
    TqvGridDataRowViewInfo::BeforeDestruction();
}

LatePtr<TqvGridDetailsSiteViewInfo> Row::CreateDetailsSiteViewInfo() { return MakeLate<DetailsSite>(*this); }

LatePtr<TqvGridExpandButtonCellViewInfo> Row::CreateExpandButtonCellViewInfo() {
    return MakeLate<TqvGridExpandButtonCellViewInfo>(*this);
}

TqvGridMasterDataRow& Row::GridRecord() const {
    return static_cast<TqvGridMasterDataRow&>(TqvGridDataRowViewInfo::GridRecord());
}

// --- across

int Row::GetCellsAreaLeft() const { return TqvGridDataRowViewInfo::GetCellsAreaLeft() + GridViewInfo().LevelIndent(); }

int Row::GetCellsAreaWidth() const {
    return std::max(TqvGridDataRowViewInfo::GetCellsAreaWidth() - GridViewInfo().LevelIndent(), 0);
}

int Row::GetDetailsLeft() const {
    return GridViewInfo().GetContentBounds().Left + GetIndentWidth() + GridViewInfo().LevelIndent();
}

TRect Row::GetExpandButtonAreaBounds() const {
    return RectFromBounds(GetContentLeft(), Bounds().Top, GridViewInfo().LevelIndent(), GetContentHeight());
}

// --- down

// The cache has only the height of the data, since that of the details depends on the room.
int Row::GetHeight() {
    data_height_ = TqvGridDataRowViewInfo::GetHeight();
    details_height_ = details_ ? details_->GetHeight() : 0;
    return data_height_ + details_height_;
}

int Row::GetContentHeight() const { return TqvGridDataRowViewInfo::GetContentHeight() - details_height_; }

bool Row::AreDetailsCut() const {
    return details_ && !IsDestroying() && !details_->GetFullyVisible() && !details_->HasMaxHeight();
}

bool Row::GetFullyVisible() const { return TqvGridDataRowViewInfo::GetFullyVisible() && !AreDetailsCut(); }

// At the end of a page a detail may be cut, as long as it can be scrolled. On the way up from there, none may.
bool Row::IsComplete() { return !AreDetailsCut() || (GridViewInfo().CalculateDown() && details_->ShowsARecord()); }

// --- layout

void Row::Calculate(int left, int top, int width, int height) {
    TqvGridDataRowViewInfo::Calculate(left, top, width, height);
    PlaceExpandButtonCell();
    if (!details_)
        return;
    details_->Calculate(GetDetailsLeft(), Bounds().Top + GetContentHeight());
    details_->ShowHotkeysChanged();
}

void Row::PlaceExpandButtonCell() {
    const int right = details_ ? GetDetailsLeft() : GetCellsAreaLeft();
    expand_cell_->CalculateFromBounds(
        {GetContentLeft(), Bounds().Top, right, Bounds().Top + GetContentHeight() + details_height_});
}

// A master is only ever moved sideways.
void Row::Offset(int dx, int dy) {
    TqvGridDataRowViewInfo::Offset(dx, dy);
    PlaceExpandButtonCell();
}

// --- its details

bool Row::IsDetailVisible(const TqvCustomGridView& detail) const {
    return details_ && !IsDestroying() && IsCalculated() && details_->GetActiveGridView() == &detail;
}

void Row::ShowDetails() {
    if (details_ && IsCalculated())
        details_->Show();
}

bool Row::HandleKey(QChar key) { return details_ && details_->ProcessDialogChar(key); }

// --- painting and hit test

TRect Row::GetPaintBounds() const {
    TRect bounds = TqvGridDataRowViewInfo::GetPaintBounds();
    if (details_)
        bounds.Right = std::max(bounds.Right, details_->Bounds().Right);
    return bounds;
}

// Cells that have scrolled to the left lie over the cell of the button.
void Row::DrawContent(TCanvas& canvas) {
    expand_cell_->Paint(canvas);
    TqvGridDataRowViewInfo::DrawContent(canvas);
    if (!details_)
        return;
    details_->Paint(canvas);
    GridView().Painter().ExcludeFromBackground(details_->Bounds());
    GridView().Painter().ExcludeFromBackground(expand_cell_->Bounds());
}

std::optional<TqvGridHitTest> Row::GetHitTest(TPoint at) {
    if (details_ && details_->Bounds().Contains(at))
        return details_->GetHitTest(at);
    return TqvGridDataRowViewInfo::GetHitTest(at);
}

}  // namespace kwv
