// The drags that size a column or a row. An inverted line follows the mouse, and the size is set at the release.
#pragma once

#include "library/grid/drags/grid_drag_object.h"

namespace kwv {

class TqvCustomGridRowViewInfo;
class TqvGridColumn;
class TqvGridColumnHeaderViewInfo;
class TqvGridTableView;

class TqvCustomGridSizingObject : public TqvCustomGridDragAndDropObject {
public:
    TqvCustomGridSizingObject(TqvGridTableView& view, const TqvGridHitTest& source);

    TqvGridTableView& GridView() const;
    bool StartsAtOnce() const override { return true; }

protected:
    virtual bool SizesHorizontally() const { return true; }
    // None while the element isn't laid out. Only while it is are the next three called.
    virtual std::optional<TRect> GetSizedElementBounds() const = 0;
    virtual int CurrentSize() const = 0;
    // The size that a release would give it. An override keeps it within the element's limits.
    virtual int ProposedSize() const { return starting_size_ + DragDelta(); }
    // Called at the release, unless the size is still that of the beginning.
    virtual void ApplySize(int size) = 0;

    // How far the mouse has moved since the press, as seen from the element.
    virtual int DragDelta() const;
    virtual int MarkThickness() const { return 1; }
    virtual TRect GetMarkBounds() const;

    TCursor DragAndDropCursor(bool accepted) const override;
    void DoBeginDragAndDrop() override;
    void DoDragAndDrop(TPoint at, bool& accepted) override;
    void BeforeEndDragAndDrop(bool accepted) override;

private:
    // An empty rectangle takes the mark away.
    void ShowMark(const TRect& bounds);

    TPoint destination_;
    int starting_size_ = 0;
    TPoint starting_corner_;  // of the element, which a program may move meanwhile
    TRect mark_;
};

class TqvCustomGridColumnSizingObject : public TqvCustomGridSizingObject {
public:
    using TqvCustomGridSizingObject::TqvCustomGridSizingObject;

    // Null once it has left the view.
    TqvGridColumn* Column() const;

protected:
    // Null while the column has none.
    TqvGridColumnHeaderViewInfo* Header() const;
    std::optional<TRect> GetSizedElementBounds() const override;
};

class TqvGridColumnHorzSizingObject : public TqvCustomGridColumnSizingObject {
public:
    using TqvCustomGridColumnSizingObject::TqvCustomGridColumnSizingObject;

protected:
    int CurrentSize() const override;
    int ProposedSize() const override;
    void ApplySize(int size) override;
};

class TqvGridRowSizingObject : public TqvCustomGridSizingObject {
public:
    using TqvCustomGridSizingObject::TqvCustomGridSizingObject;

protected:
    // Null while the row isn't laid out.
    TqvCustomGridRowViewInfo* RowViewInfo() const;

    bool SizesHorizontally() const override { return false; }
    std::optional<TRect> GetSizedElementBounds() const override;
    int CurrentSize() const override;
    int ProposedSize() const override;
    void ApplySize(int size) override;
};

}  // namespace kwv
