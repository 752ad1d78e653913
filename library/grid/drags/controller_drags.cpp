// Which drag a press begins, and what the controllers know of the one that is running.
#include "library/grid/columns/column.h"
#include "library/grid/drags/column_moving.h"
#include "library/grid/drags/sizing_objects.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_hints.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"

namespace kwv {

// --- every view

std::unique_ptr<TqvDragAndDropObject> TqvCustomGridController::StartDragAndDrop(TPoint at) {
    const TqvGridHitTest hit = ViewInfo().GetHitTest(at);
    std::unique_ptr<TqvDragAndDropObject> drag = IsOwnHitTest(hit) ? CreateDragAndDropObject(hit) : nullptr;
    if (drag)
        Hints().HideHint();
    return drag;
}

std::unique_ptr<TqvDragAndDropObject> TqvCustomGridController::CreateDragAndDropObject(const TqvGridHitTest&) {
    return nullptr;
}

TqvCustomGridDragAndDropObject* TqvCustomGridController::GetDragAndDropObject() const {
    if (GridView().IsReleased() || Site().DragDropPhase() != TqvControl::DragPhase::Running)
        return nullptr;
    return dynamic_cast<TqvCustomGridDragAndDropObject*>(Site().DragAndDropObject());
}

void TqvCustomGridController::BeforePaint() {
    if (TqvCustomGridDragAndDropObject* const drag = GetDragAndDropObject())
        drag->BeforePaint();
}

void TqvCustomGridController::AfterPaint() {
    if (TqvCustomGridDragAndDropObject* const drag = GetDragAndDropObject())
        drag->AfterPaint();
}

// --- views with items

TqvCustomGridTableItem* TqvCustomGridTableController::MovingItem() const {
    const auto* const moving = dynamic_cast<TqvCustomGridTableItemMovingObject*>(GetDragAndDropObject());
    return moving ? moving->SourceItem() : nullptr;
}

// --- the table view

std::unique_ptr<TqvDragAndDropObject> TqvGridTableController::CreateDragAndDropObject(const TqvGridHitTest& hit) {
    switch (hit.DragKind()) {
        case TqvGridDragKind::ColumnMoving:
            if (hit.Item && hit.Item->CanMove())
                return std::make_unique<TqvGridColumnHeaderMovingObject>(GridView(), hit);
            break;
        case TqvGridDragKind::ColumnSizing: return std::make_unique<TqvGridColumnHorzSizingObject>(GridView(), hit);
        case TqvGridDragKind::RowSizing: return std::make_unique<TqvGridRowSizingObject>(GridView(), hit);
        case TqvGridDragKind::None: break;
    }
    return TqvCustomGridTableController::CreateDragAndDropObject(hit);
}

TqvGridColumn* TqvGridTableController::SizingColumn() const {
    const auto* const sizing = dynamic_cast<TqvCustomGridColumnSizingObject*>(GetDragAndDropObject());
    return sizing ? sizing->Column() : nullptr;
}

// A header that was dragged is not clicked, even where it is dropped on its old place.
void TqvGridTableController::EndDragAndDrop(bool accepted) {
    SetHeaderPressedColumn(nullptr);
    TqvCustomGridTableController::EndDragAndDrop(accepted);
}

}  // namespace kwv
