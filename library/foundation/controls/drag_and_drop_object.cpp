#include "library/foundation/controls/drag_and_drop_object.h"

#include "library/foundation/controls/control.h"
#include "platform/windows/desk.h"

namespace kwv {

TqvDragAndDropObject::TqvDragAndDropObject(TqvControl& control) : control_(control) {}

void TqvDragAndDropObject::SetDirty(bool value) {
    if (std::exchange(dirty_, value) != value)
        DirtyChanged();
}

TPoint TqvDragAndDropObject::ClientPointer() const { return control_->ScreenToClient(Desk::Get().Pointer()); }

void TqvDragAndDropObject::BeginDragAndDrop() {
    current_ = previous_ = ClientPointer();
    DoBeginDragAndDrop();
}

void TqvDragAndDropObject::DragAndDrop(TPoint at, bool& accepted) {
    previous_ = std::exchange(current_, at);
    DoDragAndDrop(at, accepted);
}

// Whoever was asked where it may be dropped may have ended the drag: then nothing is drawn any more.
void TqvDragAndDropObject::DoDragAndDrop(TPoint, bool& accepted) {
    if (!control_ || control_->DragAndDropObject() != this)
        return;
    Desk::Get().SetScreenCursor(DragAndDropCursor(accepted));
    SetDirty(false);
}

void TqvDragAndDropObject::EndDragAndDrop(bool accepted) {
    BeforeEndDragAndDrop(accepted);
    if (control_)
        DoEndDragAndDrop(accepted);
}

}  // namespace kwv
