#include "library/grid/layout/column_container_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/layout/table_view_info.h"

namespace kwv {

TqvGridColumnContainerViewInfo::TqvGridColumnContainerViewInfo(TqvGridTableViewInfo& view_info)
    : TqvCustomGridPartViewInfo(view_info) {}

void TqvGridColumnContainerViewInfo::ForEachPart(const PartVisit& visit) const {
    for (const auto& item : items_)
        visit(*item);
}

TqvGridTableViewInfo& TqvGridColumnContainerViewInfo::GridViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridPartViewInfo::GridViewInfo());
}

TqvGridTableView& TqvGridColumnContainerViewInfo::GridView() const { return GridViewInfo().GridView(); }

// --- its items

TqvGridColumnHeaderViewInfo& TqvGridColumnContainerViewInfo::AddItem(LatePtr<TqvGridColumnHeaderViewInfo> item) {
    return *items_.emplace_back(std::move(item));
}

TqvGridColumnHeaderViewInfo* TqvGridColumnContainerViewInfo::FindItem(const TqvGridColumn& column) const {
    const auto found = std::ranges::find_if(items_, [&](const auto& item) { return item->IsOf(column); });
    return found != items_.end() ? found->get() : nullptr;
}

int TqvGridColumnContainerViewInfo::ItemHeight() {
    if (!item_height_)
        item_height_ = CalculateItemHeight();
    return *item_height_;
}

int TqvGridColumnContainerViewInfo::CalculateItemHeight() {
    if (items_.empty()) {
        CheckCalculateParams();
        return GetCellHeight(FontHeight(Params.Font)) + 2 * GetItemBorderWidth();
    }
    int height = 0;
    for (const auto& item : items_)
        height = std::max(height, item->CalculateHeight());
    return height;
}

int TqvGridColumnContainerViewInfo::GetColumnIndent(const TqvGridColumn& column) const {
    return column.IsMostLeft() ? GridViewInfo().GetLevelsIndentWidth() : 0;
}

int TqvGridColumnContainerViewInfo::GetColumnWidth(const TqvGridColumn& column) const {
    return GetColumnIndent(column) + column.Width();
}

int TqvGridColumnContainerViewInfo::GetColumnMinWidth(const TqvGridColumn& column) const {
    return GetColumnIndent(column) + column.MinWidth();
}

int TqvGridColumnContainerViewInfo::GetItemBorderWidth() const { return LookAndFeelPainter().HeaderBorderWidth(); }

std::optional<TRect> TqvGridColumnContainerViewInfo::GetItemVisibleBounds() const {
    return GridViewInfo().GetRecordsAreaBoundsWithParts();
}

// --- layout

void TqvGridColumnContainerViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridPartViewInfo::Calculate(left, top, width, height);
    CalculateItems();
}

// --- painting

void TqvGridColumnContainerViewInfo::DrawContent(TCanvas& canvas) {
    const SavedState saved(canvas);
    canvas.IntersectClip(Bounds());
    const bool items_first = DrawItemsFirst();
    if (items_first)
        DrawItems(canvas);
    TqvCustomGridPartViewInfo::DrawContent(canvas);
    if (!items_first)
        DrawItems(canvas);
}

void TqvGridColumnContainerViewInfo::DrawItems(TCanvas& canvas) {
    for (const auto& item : items_)
        item->Paint(canvas);
}

// --- hit tests

std::optional<TqvGridHitTest> TqvGridColumnContainerViewInfo::GetHitTest(TPoint at) {
    for (const auto& item : items_)
        if (auto hit = item->GetHitTest(at))
            return hit;
    return TqvCustomGridPartViewInfo::GetHitTest(at);
}

void TqvGridColumnContainerViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridPartViewInfo::InitHitTest(hit);
    hit.ContainerKind = GetKind();
}

// --- where a column is dropped

TRect TqvGridColumnContainerViewInfo::GetZoneBounds() const {
    TRect zone = Bounds();
    zone.Right = GridViewInfo().GetClientBounds().Right;
    return zone;
}

std::optional<int> TqvGridColumnContainerViewInfo::GetInsertionZone(TPoint at) const {
    if (IsDestroying() || !GetVisible() || !GetZoneBounds().Contains(at))
        return {};
    const auto lies_behind = [at](const auto& item) { return at.X < (item->Bounds().Left + item->Bounds().Right) / 2; };
    return int(std::ranges::find_if(items_, lies_behind) - items_.begin());
}

TRect TqvGridColumnContainerViewInfo::GetZoneMarkBounds(int zone) {
    if (zone < Count())
        return Item(zone).Bounds();
    if (Count() == 0)
        return Bounds();
    TRect behind_last = items_.back()->Bounds();
    behind_last.Left = behind_last.Right;
    return behind_last;
}

}  // namespace kwv
