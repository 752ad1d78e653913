#include "library/grid/rows/record_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info_cache.h"

namespace kwv {

TqvCustomGridRecordViewInfo::TqvCustomGridRecordViewInfo(TqvCustomGridRecordsViewInfo& records,
                                                         TqvCustomGridRecord& record)
    : TqvCustomGridViewCellViewInfo(records.GridViewInfo()), records_(records), record_(record), record_link_(record) {}

// The record knows only what the user sees of it.
void TqvCustomGridRecordViewInfo::Initialize() {
    TqvCustomGridViewCellViewInfo::Initialize();
    if (!record_.ViewInfo() && !GridViewInfo().IsInternalUse())
        record_.SetViewInfo(this);
}

void TqvCustomGridRecordViewInfo::BeforeDestruction() {
    if (record_link_ && record_.ViewInfo() == this)
        record_.SetViewInfo(nullptr);
    TqvCustomGridViewCellViewInfo::BeforeDestruction();
}

TqvCustomGridTableViewInfo& TqvCustomGridRecordViewInfo::GridViewInfo() const {
    return static_cast<TqvCustomGridTableViewInfo&>(TqvCustomGridViewCellViewInfo::GridViewInfo());
}

TqvCustomGridTableView& TqvCustomGridRecordViewInfo::GridView() const { return GridViewInfo().GridView(); }
TqvCustomGridTableController& TqvCustomGridRecordViewInfo::Controller() const { return GridView().Controller(); }

TqvCustomGridViewInfoCacheItem* TqvCustomGridRecordViewInfo::CacheItem() const {
    TqvCustomGridViewInfoCache& cache = GridView().ViewInfoCache();
    const int row = record_.Index();
    const bool is_kept = row >= 0 && row < cache.Count() && !GridView().HasFixedRecordHeight();
    return is_kept ? &cache.Item(row) : nullptr;
}

// --- how it is drawn

bool TqvCustomGridRecordViewInfo::Selected() const {
    if (!selected_)
        selected_ = CalculateSelected();
    return *selected_;
}

bool TqvCustomGridRecordViewInfo::CalculateSelected() const { return GridView().DrawsRecordSelected(record_); }
bool TqvCustomGridRecordViewInfo::Focused() const { return GridView().DrawsRecordFocused(record_); }
bool TqvCustomGridRecordViewInfo::Expanded() const { return record_.Expanded(); }
bool TqvCustomGridRecordViewInfo::HasExpandButton() const { return record_.Expandable(); }
const TBitmap* TqvCustomGridRecordViewInfo::GetBackgroundBitmap() const { return records_.BackgroundBitmap(); }

// --- layout

void TqvCustomGridRecordViewInfo::CalculateAt(int left, int top) {
    selected_.reset();
    Calculate(left, top, CalculateWidth(), GetHeight());
}

void TqvCustomGridRecordViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridViewCellViewInfo::Calculate(left, top, width, height);
    expand_button_bounds_ = HasExpandButton() ? CalculateExpandButtonBounds(GetExpandButtonAreaBounds()) : TRect();
}

// Measuring calls handlers, which may clear the cache: its item is asked for twice.
int TqvCustomGridRecordViewInfo::GetHeight() {
    if (const auto* const cached = height_ ? nullptr : CacheItem())
        height_ = cached->Height;
    if (!height_) {
        height_ = std::max(CalculateHeight(), 1);
        if (auto* const cached = CacheItem())
            cached->Height = height_;
    }
    return *height_;
}

bool TqvCustomGridRecordViewInfo::GetFullyVisible() const {
    const int position = records_.PositionOfRow(record_.Index());
    return position >= 0 && position < records_.VisibleCount();
}

void TqvCustomGridRecordViewInfo::PrepareRecalculation() {
    selected_.reset();
    TqvCustomGridViewCellViewInfo::PrepareRecalculation();
}

void TqvCustomGridRecordViewInfo::Offset(int dx, int dy) {
    TqvCustomGridViewCellViewInfo::Offset(dx, dy);
    if (!expand_button_bounds_.IsEmpty())
        expand_button_bounds_ = expand_button_bounds_.MovedBy(dx, dy);
}

TRect TqvCustomGridRecordViewInfo::GetBoundsForItem(const TqvCustomGridTableItem* item) const {
    return item ? GetItemAreaBounds(*item) : Bounds();
}

// --- painting

void TqvCustomGridRecordViewInfo::DoPaint(TCanvas& canvas) {
    DrawBackground(canvas);
    DrawContent(canvas);
    DrawFocusRect(canvas);
    if (HasExpandButton())
        DrawExpandButton(canvas);
    GridView().Painter().ExcludeFromBackground(Bounds());
}

void TqvCustomGridRecordViewInfo::DrawBackground(TCanvas& canvas) {
    DrawBackgroundBitmap(canvas, GetBackgroundBitmapBounds());
}

void TqvCustomGridRecordViewInfo::DrawFocusRect(TCanvas& canvas) {
    if (Focused() && IsWholeRecordSelection())
        GridView().Painter().DrawFocusRect(canvas, GetFocusRectBounds(), GetHideFocusRectOnExit());
}

bool TqvCustomGridRecordViewInfo::GetHideFocusRectOnExit() const {
    return GridView().OptionsSelection().HideFocusRect();
}

bool TqvCustomGridRecordViewInfo::IsWholeRecordSelection() const {
    return !record_.CanFocusCells() || GridView().OptionsSelection().InvertSelect();
}

void TqvCustomGridRecordViewInfo::DrawExpandButton(TCanvas& canvas) {
    const SavedState saved(canvas);
    LookAndFeelPainter().DrawExpander(canvas, expand_button_bounds_, Expanded());
}

// --- mouse

std::optional<TqvGridHitTest> TqvCustomGridRecordViewInfo::GetHitTest(TPoint at) {
    std::optional<TqvGridHitTest> hit = TqvCustomGridViewCellViewInfo::GetHitTest(at);
    if (hit && CanHitExpandButton() && HasExpandButton() && GetExpandButtonAreaBounds().Contains(at))
        hit->Code = TqvGridHitCode::ExpandButton;
    return hit;
}

void TqvCustomGridRecordViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridViewCellViewInfo::InitHitTest(hit);
    SetRecordOf(hit);
}

void TqvCustomGridRecordViewInfo::SetRecordOf(TqvGridHitTest& hit) const {
    hit.RecordKind = GridView().ViewData().GetRecordKind(record_);
    hit.RowIndex = record_.Index();
}

bool TqvCustomGridRecordViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    if (TqvCustomGridViewCellViewInfo::MouseDown(hit, button, shift))
        return true;
    if (IsDestroying())
        return false;
    if (button == MouseButton::Left && hit.Code == TqvGridHitCode::ExpandButton) {
        record_.ToggleExpanded();
        return true;
    }
    return button != MouseButton::Middle && CanMouseFocus(hit) && GridView().Site().IsFocused() &&
           ProcessMouseDownFocus(shift);
}

// The first press of a double click has focused the record, and the rows may have moved since.
bool TqvCustomGridRecordViewInfo::ProcessMouseDownFocus(ShiftState shift) {
    if (!(shift & Shift::Double))
        record_.SetFocused(true);
    return !GridView().IsDestroying();
}

}  // namespace kwv
