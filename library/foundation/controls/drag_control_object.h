// What is dragged from a control of the library to another control: the cursor tells a copy from a move, and the
// control may draw a picture for the pointer.
#pragma once

#include "platform/windows/drag_and_drop.h"

namespace kwv {

class TqvControl;

class TqvDragControlObject : public TDragObject {
public:
    explicit TqvDragControlObject(TqvControl& control);

    TCursor GetDragCursor(bool accepted, TPoint at) override;
    QImage DragPicture(TPoint& hot_spot) override;

private:
    WeakLink<TqvControl> source_;
};

}  // namespace kwv
