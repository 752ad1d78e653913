// One drag inside a control: a column that is moved or sized. The control makes it at the press and ends it at the
// release; it follows the mouse and draws what the person is to see.
#pragma once

#include "platform/windows/control.h"

namespace kwv {

class TqvControl;

class TqvDragAndDropObject : public Linkable {
public:
    explicit TqvDragAndDropObject(TqvControl& control);
    virtual ~TqvDragAndDropObject() = default;
    TqvDragAndDropObject(const TqvDragAndDropObject&) = delete;
    TqvDragAndDropObject& operator=(const TqvDragAndDropObject&) = delete;

    TqvControl& Control() const { return *control_; }
    TPoint CurrentPoint() const { return current_; }  // in the control's client area
    TPoint PreviousPoint() const { return previous_; }
    bool IsDirty() const { return dirty_; }  // what was drawn doesn't hold any more
    void SetDirty(bool value);

    virtual bool StartsAtOnce() const { return false; }  // with the press, without a first move

    void BeginDragAndDrop();
    void DragAndDrop(TPoint at, bool& accepted);
    void EndDragAndDrop(bool accepted);

protected:
    virtual TPoint ClientPointer() const;
    virtual TCursor DragAndDropCursor(bool accepted) const { return accepted ? crDrag : crNoDrop; }
    virtual void DirtyChanged() {}  // draw it, or take it away
    virtual void DoBeginDragAndDrop() { DirtyChanged(); }
    virtual void DoDragAndDrop(TPoint at, bool& accepted);
    virtual void BeforeEndDragAndDrop(bool /*accepted*/) { SetDirty(true); }
    virtual void DoEndDragAndDrop(bool /*accepted*/) {}

private:
    WeakLink<TqvControl> control_;
    TPoint current_{-1, -1}, previous_{-1, -1};
    bool dirty_ = false;
};

}  // namespace kwv
