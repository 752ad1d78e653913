#include "library/grid/drags/grid_drag_object.h"

#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"

namespace kwv {

TqvCustomGridDragAndDropObject::TqvCustomGridDragAndDropObject(TqvCustomGridView& view, const TqvGridHitTest& source)
    : TqvDragAndDropObject(view.Site()), view_(view), source_(source) {}

TqvCustomGridController& TqvCustomGridDragAndDropObject::Controller() const { return view_.Controller(); }
TqvCustomGridViewInfo& TqvCustomGridDragAndDropObject::ViewInfo() const { return view_.ViewInfo(); }
TqvGridSite& TqvCustomGridDragAndDropObject::Site() const { return view_.Site(); }

bool TqvCustomGridDragAndDropObject::IsRunning() const { return Controller().GetDragAndDropObject() == this; }

}  // namespace kwv
