// The drag of a column's header. What a drop does depends on where it comes from and where it lands:
//
//     from \ to   header              group-by box       the form, or nowhere
//     header      moves               groups             hides, if the form is open or ColumnHiding is on
//     box         ungroups and shows  changes its level  ungroups
//     form        shows               groups             nothing
#pragma once

#include "library/grid/drags/moving_objects.h"

namespace kwv {

class TqvGridColumn;
class TqvGridColumnContainerViewInfo;
class TqvGridTableView;

class TqvGridColumnHeaderMovingObject : public TqvCustomGridTableItemMovingObject {
public:
    TqvGridColumnHeaderMovingObject(TqvGridTableView& view, const TqvGridHitTest& source);

    TqvGridTableView& GridView() const;
    // Null once it has left the view.
    TqvGridColumn* Column() const;

protected:
    // False for the zones just before and just behind the column's own place in the destination.
    virtual bool DestinationDiffersFromSource() const;
    // Gives the column the index of its zone in the header.
    virtual void MoveColumnToDestination();

    TqvCustomGridCellViewInfo* GetSourceItemViewInfo() const override;
    Place LocateDestination(const TqvGridHitTest& hit) const override;
    bool CanDropInto(ContainerKind kind) const override;
    bool IsValidDestination() const override;
    bool CanRemove() const override;
    TRect GetArrowAreaBounds(TqvArrowPlace place) const override;
    TRect GetArrowsClientRect() const override;
    ScrollDirection GetScrollDirection(TPoint at) const override;
    void BeforeEndDragAndDrop(bool accepted) override;

private:
    // Null unless it is the header or the group-by box, and is laid out.
    TqvGridColumnContainerViewInfo* Container(ContainerKind kind) const;

    // Each answers whether it has changed the column.
    bool Drop(TqvGridColumn& column);
    bool DropIntoHeader(TqvGridColumn& column);
    bool DropIntoGroupByBox(TqvGridColumn& column);
    bool Remove(TqvGridColumn& column);
};

}  // namespace kwv
