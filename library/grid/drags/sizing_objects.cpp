#include "library/grid/drags/sizing_objects.h"

#include "library/grid/columns/column.h"
#include "library/grid/data/record.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_cursors.h"
#include "library/grid/view/site.h"

namespace kwv {

// --- the drag

TqvCustomGridSizingObject::TqvCustomGridSizingObject(TqvGridTableView& view, const TqvGridHitTest& source)
    : TqvCustomGridDragAndDropObject(view, source), destination_(source.Pos) {}

TqvGridTableView& TqvCustomGridSizingObject::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridDragAndDropObject::GridView());
}

int TqvCustomGridSizingObject::DragDelta() const {
    const std::optional<TRect> element = GetSizedElementBounds();
    const TPoint corner = element ? element->TopLeft() : starting_corner_;
    const TPoint moved = (destination_ - corner) - (SourcePoint() - starting_corner_);
    return SizesHorizontally() ? moved.X : moved.Y;
}

TCursor TqvCustomGridSizingObject::DragAndDropCursor(bool) const {
    return SizesHorizontally() ? GridHorzSizeCursor : GridVertSizeCursor;
}

void TqvCustomGridSizingObject::DoBeginDragAndDrop() {
    const std::optional<TRect> element = GetSizedElementBounds();
    if (!element)
        return Site().FinishDragAndDrop(false);
    starting_size_ = CurrentSize();
    starting_corner_ = element->TopLeft();
    ShowMark(GetMarkBounds());
}

void TqvCustomGridSizingObject::DoDragAndDrop(TPoint at, bool& accepted) {
    destination_ = at;
    accepted = true;
    TqvCustomGridDragAndDropObject::DoDragAndDrop(at, accepted);
    ShowMark(GetMarkBounds());
}

void TqvCustomGridSizingObject::BeforeEndDragAndDrop(bool accepted) {
    TqvCustomGridDragAndDropObject::BeforeEndDragAndDrop(accepted);
    ShowMark({});
    if (!accepted || !GetSizedElementBounds())
        return;
    if (const int size = ProposedSize(); size != starting_size_ && GetSizedElementBounds())
        ApplySize(size);
}

// --- its mark

// A column's runs from its header down to the footer, and a row's across the records.
TRect TqvCustomGridSizingObject::GetMarkBounds() const {
    const std::optional<TRect> element = GetSizedElementBounds();
    if (!element)
        return {};
    const TRect client = ViewInfo().GetClientBounds();
    const int edge = (SizesHorizontally() ? element->Left : element->Top) + ProposedSize();
    return SizesHorizontally() ? TRect{edge - MarkThickness(), element->Top, edge, client.Bottom}
                               : TRect{client.Left, edge - MarkThickness(), client.Right, edge};
}

// It lies over the site's picture, so whatever is painted or scrolled meanwhile leaves nothing of it behind.
void TqvCustomGridSizingObject::ShowMark(const TRect& bounds) {
    const TRect before = std::exchange(mark_, bounds);
    if (before == bounds)
        return;
    Site().Overlay = nullptr;
    if (!bounds.IsEmpty())
        Site().Overlay = [bounds](TCanvas& canvas) { canvas.InvertRect(bounds); };
    for (const TRect& changed : {before, bounds})
        Site().InvalidateRect(changed, false);
}

// --- a column

TqvGridColumn* TqvCustomGridColumnSizingObject::Column() const {
    TqvCustomGridTableItem* const item = Source().Item.Get();
    return GridView().IndexOfItem(item) >= 0 ? static_cast<TqvGridColumn*>(item) : nullptr;
}

TqvGridColumnHeaderViewInfo* TqvCustomGridColumnSizingObject::Header() const {
    const TqvGridColumn* const column = Column();
    return column && !ViewInfo().IsOutdated() ? GridView().ViewInfo().HeaderViewInfo().FindItem(*column) : nullptr;
}

std::optional<TRect> TqvCustomGridColumnSizingObject::GetSizedElementBounds() const {
    const TqvGridColumnHeaderViewInfo* const header = Header();
    return header ? std::optional(header->GetAreaBounds()) : std::nullopt;
}

int TqvGridColumnHorzSizingObject::CurrentSize() const { return Header()->GetWidth(); }

int TqvGridColumnHorzSizingObject::ProposedSize() const {
    return Header()->CheckWidth(TqvCustomGridColumnSizingObject::ProposedSize());
}

// The first header also covers the indents of the rows.
void TqvGridColumnHorzSizingObject::ApplySize(int size) {
    const int indent = Header()->GetWidth() - Header()->GetRealWidth();
    Column()->ForceWidth(size - indent);
    if (TqvGridColumn* const column = Column())
        GridView().DoColumnSizeChanged(*column);
}

// --- a row

TqvCustomGridRowViewInfo* TqvGridRowSizingObject::RowViewInfo() const {
    const TqvCustomGridRecord* const record = ViewInfo().IsOutdated() ? nullptr : Source().Record();
    return record ? static_cast<TqvCustomGridRowViewInfo*>(record->ViewInfo()) : nullptr;
}

std::optional<TRect> TqvGridRowSizingObject::GetSizedElementBounds() const {
    const TqvCustomGridRowViewInfo* const row = RowViewInfo();
    return row && row->CanSize() ? std::optional(row->Bounds()) : std::nullopt;
}

int TqvGridRowSizingObject::CurrentSize() const { return RowViewInfo()->GetSizingHeight(); }

int TqvGridRowSizingObject::ProposedSize() const {
    return RowViewInfo()->CheckHeight(TqvCustomGridSizingObject::ProposedSize());
}

void TqvGridRowSizingObject::ApplySize(int size) { RowViewInfo()->SetSizingHeight(size); }

}  // namespace kwv
