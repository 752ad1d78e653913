// What the grid has to do with a form designer. A designer sets the grid's DesignController; it then hears what the
// person picks and changes with the mouse, and the grid frames what is selected.
#pragma once

#include "platform/base/weak_link.h"
#include "platform/windows/messages.h"

#include <vector>

namespace kwv {

class TPersistent;
class TqvCustomGridView;
class TqvGridControl;

// The objects are levels, views, items and summary items. Those of a detail arrive as those of its pattern.
class IqvGridDesignController : public Linkable {
public:
    enum class Selecting : std::uint8_t { Replace, Add };

    virtual ~IqvGridDesignController() = default;

    virtual bool IsObjectSelected(const TPersistent& object) const = 0;
    virtual void SelectObjects(const std::vector<TPersistent*>& objects, Selecting how) = 0;
    // Called before an item or a level ends.
    virtual void UnselectObject(TPersistent& object) = 0;
    // The person has changed something that the form stores.
    virtual void DesignerModified() = 0;
    // A level or a view has come, gone or moved, or has another name or caption.
    virtual void NotifyDesignChange() = 0;
};

// The way to the designer, made where it is needed: `GridDesigner(view).Modified();`
// At run time, and without a design controller, it does nothing.
class GridDesigner {
public:
    explicit GridDesigner(const TqvGridControl* grid);
    explicit GridDesigner(const TqvCustomGridView& view);

    bool IsSelected(TPersistent& object) const;
    // With Shift the object joins the selection.
    void Select(TPersistent& object, ShiftState shift) const;
    void SelectAll(std::vector<TPersistent*> objects) const;
    void Unselect(TPersistent& object) const;
    void Modified() const;
    void StructureChanged() const;

private:
    TPersistent& Designed(TPersistent& object) const;

    IqvGridDesignController* controller_ = nullptr;
    const TqvCustomGridView* view_ = nullptr;
};

}  // namespace kwv
