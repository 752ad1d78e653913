#include "library/foundation/controls/drag_control_object.h"

#include "library/foundation/controls/control.h"
#include "library/foundation/controls/cursors.h"
#include "platform/drawing/image_list.h"

namespace kwv {

TqvDragControlObject::TqvDragControlObject(TqvControl& control) : TDragObject(control), source_(control) {}

TCursor TqvDragControlObject::GetDragCursor(bool accepted, TPoint at) {
    return accepted && source_ && source_->IsCopyDragDrop() ? crDragCopy : TDragObject::GetDragCursor(accepted, at);
}

QImage TqvDragControlObject::DragPicture(TPoint&) {
    const TSize size = source_ ? source_->GetDragImagesSize() : TSize{};
    if (size.Width <= 0 || size.Height <= 0)
        return {};
    QImage drawn = NewDragPicture(size);
    TCanvas canvas(drawn);
    canvas.Font = source_->Font();
    source_->DrawDragImage(canvas, {0, 0, size.Width, size.Height});
    const auto pictures = MakeOwned<TCustomImageList>();
    pictures->SetSize(drawn.width(), drawn.height());
    pictures->AddMasked(TBitmap(drawn), clDefault);  // the colour of its lower left corner is transparent
    QImage picture = pictures->Picture(0);
    picture.setDevicePixelRatio(drawn.devicePixelRatio());
    return picture;
}

}  // namespace kwv
