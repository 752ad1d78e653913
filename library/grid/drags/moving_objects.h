// The drags that carry something to another place. A picture of it follows the mouse, and two arrows show where it
// would go.
#pragma once

#include "library/foundation/controls/content_scrolling.h"
#include "library/foundation/popups/drag_images.h"
#include "library/grid/drags/grid_drag_object.h"
#include "platform/windows/timer.h"

#include <array>

namespace kwv {

class TqvCustomGridItemsListBox;
class TqvCustomGridTableController;
class TqvCustomGridTableView;

class TqvCustomGridMovingObject : public TqvCustomGridDragAndDropObject {
public:
    using TqvCustomGridDragAndDropObject::TqvCustomGridDragAndDropObject;

    // What is carried. Null once it is gone, which ends the drag at the next move.
    virtual TPersistent* SourceObject() const = 0;
    // These windows are there from the beginning of the drag to its end. The first arrow stands above, or at the left.
    TqvDragImage* DragImage() const { return image_.get(); }
    TqvDragAndDropArrow* Arrow(int index) const { return arrows_.at(std::size_t(index)).get(); }

protected:
    // --- where it comes from

    // The cell that shows the source in the view, or null.
    virtual TqvCustomGridCellViewInfo* GetSourceItemViewInfo() const { return nullptr; }
    virtual bool IsSourceCustomizationForm() const = 0;
    // Null while the form is closed.
    virtual TqvCustomGridItemsListBox* GetCustomizationFormListBox() const = 0;
    // In the client area of the site. Empty when neither a cell nor the form shows the source.
    virtual TRect GetSourceItemBounds() const;
    virtual Owned<TqvDragImage> CreateDragImage() const { return MakeOwned<TqvDragImage>(); }
    virtual void InitDragImage(TqvDragImage& image);

    // --- where it would go

    // Whether a drop at the present place would put it somewhere else. Only then are there arrows.
    virtual bool IsValidDestination() const = 0;
    // Whether a drop where nothing takes it would remove it.
    virtual bool CanRemove() const = 0;
    virtual bool AreArrowsVertical() const { return true; }
    // The rectangle at whose edge that arrow stands.
    virtual TRect GetArrowAreaBounds(TqvArrowPlace place) const = 0;
    // The arrows point to no place outside of it.
    virtual TRect GetArrowsClientRect() const;
    virtual Owned<TqvDragAndDropArrow> CreateArrow() const { return MakeOwned<TqvDragAndDropArrow>(); }

    // Called around a step of scrolling under the drag.
    virtual void BeforeScrolling() {}
    virtual void AfterScrolling() { UpdateArrows(); }

    TCursor DragAndDropCursor(bool accepted) const override;
    void DirtyChanged() override;
    void DoBeginDragAndDrop() override;
    void DoDragAndDrop(TPoint at, bool& accepted) override;
    void BeforeEndDragAndDrop(bool accepted) override;

private:
    TqvCustomGridItemsListBox* SourceListBox() const;
    TqvArrowPlace GetArrowPlace(std::size_t index) const;
    void UpdateArrows();
    void UpdateDragImage();

    Owned<TqvDragImage> image_;
    std::array<Owned<TqvDragAndDropArrow>, 2> arrows_;
};

// In a view with records, which scrolls while the mouse rests near an edge.
class TqvCustomGridTableMovingObject : public TqvCustomGridMovingObject {
public:
    TqvCustomGridTableMovingObject(TqvCustomGridTableView& view, const TqvGridHitTest& source);

    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableController& Controller() const;

protected:
    // Which way the view scrolls while the mouse is at this point, and the milliseconds between two steps.
    virtual ScrollDirection GetScrollDirection(TPoint) const { return ScrollDirection::None; }
    virtual int GetScrollInterval(ScrollDirection) const { return 35; }

    void DoDragAndDrop(TPoint at, bool& accepted) override;
    void BeforeEndDragAndDrop(bool accepted) override;

private:
    void SetScrollDirection(ScrollDirection direction);
    void ScrollOneStep();

    ScrollDirection scroll_direction_ = ScrollDirection::None;
    Owned<TTimer> scroll_timer_;
};

// Carries an item from one container to another, or to another place in the same.
class TqvCustomGridTableItemMovingObject : public TqvCustomGridTableMovingObject {
public:
    using ContainerKind = TqvGridItemContainerKind;
    struct Place {
        ContainerKind Kind = ContainerKind::None;
        // The index of the item before which it would go, where the container has an order.
        std::optional<int> Zone = {};
        bool operator==(const Place&) const = default;
    };

    using TqvCustomGridTableMovingObject::TqvCustomGridTableMovingObject;

    // Null once it has left the view.
    TqvCustomGridTableItem* SourceItem() const;
    TPersistent* SourceObject() const override;
    ContainerKind SourceKind() const { return Source().ContainerKind; }
    const Place& Destination() const { return destination_; }

protected:
    // What lies below the mouse, and then whether the item may go into that container. The source is there.
    virtual Place LocateDestination(const TqvGridHitTest& hit) const;
    virtual bool CanDropInto(ContainerKind kind) const;

    bool IsSourceCustomizationForm() const override { return SourceKind() == ContainerKind::CustomizationForm; }
    TqvCustomGridItemsListBox* GetCustomizationFormListBox() const override;
    void DoBeginDragAndDrop() override;
    void DoDragAndDrop(TPoint at, bool& accepted) override;

private:
    Place destination_;
};

}  // namespace kwv
