#include "library/grid/view/design.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_view.h"

namespace kwv {

using enum IqvGridDesignController::Selecting;

GridDesigner::GridDesigner(const TqvGridControl* grid) {
    if (grid && grid->Is(ComponentState::Designing) && !grid->Is(ComponentState::Loading) &&
        !grid->Is(ComponentState::Destroying))
        controller_ = grid->DesignController.Get();
}

GridDesigner::GridDesigner(const TqvCustomGridView& view) : GridDesigner(view.Control()) { view_ = &view; }

TPersistent& GridDesigner::Designed(TPersistent& object) const {
    return view_ ? view_->Controller().GetDesignObject(object) : object;
}

bool GridDesigner::IsSelected(TPersistent& object) const {
    return controller_ && controller_->IsObjectSelected(Designed(object));
}

void GridDesigner::Select(TPersistent& object, ShiftState shift) const {
    if (controller_)
        controller_->SelectObjects({&Designed(object)}, shift.testFlag(Shift::Shift) ? Add : Replace);
}

void GridDesigner::SelectAll(std::vector<TPersistent*> objects) const {
    if (!controller_)
        return;
    for (TPersistent*& object : objects)
        object = &Designed(*object);
    controller_->SelectObjects(objects, Replace);
}

// The object itself: when one of a detail ends, that of the pattern stays.
void GridDesigner::Unselect(TPersistent& object) const {
    if (controller_)
        controller_->UnselectObject(object);
}

void GridDesigner::Modified() const {
    if (controller_)
        controller_->DesignerModified();
}

void GridDesigner::StructureChanged() const {
    if (controller_)
        controller_->NotifyDesignChange();
}

}  // namespace kwv
