#include "library/foundation/controls/drag_and_drop_object.h"

#include "library/foundation/controls/control.h"
#include "platform/windows/desk.h"

void TqvDragAndDropObject::SetDirty(bool value) {
    if (std::exchange(dirty_, value) != value)
        DirtyChanged();
}

TPoint TqvDragAndDropObject::ClientPointer() const { return control_.ScreenToClient(Desk::Get().Pointer()); }

void TqvDragAndDropObject::BeginDragAndDrop() {
    current_ = previous_ = ClientPointer();
    DoBeginDragAndDrop();
}

void TqvDragAndDropObject::DragAndDrop(TPoint at, bool& accepted) {
    previous_ = std::exchange(current_, at);
    DoDragAndDrop(at, accepted);
}

void TqvDragAndDropObject::DoDragAndDrop(TPoint, bool& accepted) {
    SetDirty(false);
    Desk::Get().SetScreenCursor(DragAndDropCursor(accepted));
}

void TqvDragAndDropObject::EndDragAndDrop(bool accepted) {
    BeforeEndDragAndDrop(accepted);
    DoEndDragAndDrop(accepted);
}
