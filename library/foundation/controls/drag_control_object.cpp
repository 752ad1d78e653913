#include "library/foundation/controls/drag_control_object.h"

#include "library/foundation/controls/control.h"
#include "library/foundation/controls/cursors.h"

TqvDragControlObject::TqvDragControlObject(TqvControl& control) : TDragObject(control), source_(control) {}

TCursor TqvDragControlObject::GetDragCursor(bool accepted, TPoint at) {
    return accepted && source_ && source_->IsCopyDragDrop() ? crDragCopy : TDragObject::GetDragCursor(accepted, at);
}

QImage TqvDragControlObject::DragPicture(TPoint&) {
    const TSize size = source_ ? source_->GetDragImagesSize() : TSize{};
    if (size.Width <= 0 || size.Height <= 0)
        return {};
    QImage picture(size.Width, size.Height, QImage::Format_RGB32);
    picture.fill(Qt::white);
    TCanvas canvas(picture);
    canvas.Font = source_->Font();
    source_->DrawDragImage(canvas, {0, 0, size.Width, size.Height});
    return picture;
}
