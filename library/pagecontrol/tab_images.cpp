#include "library/pagecontrol/tab_images.h"

#include "library/base/free_notificator.h"
#include "library/base/geometry.h"
#include "library/pagecontrol/page_control_strings.h"
#include "platform/drawing/image_list.h"

namespace kwv {

TqvPCImageList::TqvPCImageList() : free_notificator_(MakeOwned<TqvFreeNotificator>()) {
    free_notificator_->OnComponentFreed = [this](TComponent& component) {
        if (&component == base_images_)
            SetBaseImages(nullptr);
    };
}

TqvPCImageList::~TqvPCImageList() = default;

void TqvPCImageList::SetBaseImages(TCustomImageList* value) {
    if (base_images_ == value)
        return;
    free_notificator_->RemoveSender(base_images_);
    base_images_ = value;
    free_notificator_->AddSender(base_images_);
    changes_ = value ? value->Changes.Add([this](TCustomImageList&) { OnChange(); }) : Listening();
    OnChange();
}

int TqvPCImageList::Count() const { return base_images_ ? base_images_->Count() : 0; }

TSize TqvPCImageList::GetImageSize() const {
    if (!base_images_ || base_images_->Width() <= 0 || base_images_->Height() <= 0)
        return {};
    return {base_images_->Width(), base_images_->Height()};
}

TSize TqvPCImageList::GetRotatedImageSize(Rotation rotation) const {
    const TSize size = GetImageSize();
    return rotation == Rotation::Left || rotation == Rotation::Right ? TSize{size.Height, size.Width} : size;
}

void TqvPCImageList::Draw(TCanvas& canvas, TPoint at, int index, bool enabled, Rotation rotation) const {
    if (Count() == 0)
        throw PageControlError("TqvPCImageList", "Draw", PageControlString("sqvPCNoBaseImages"));
    if (index < 0 || index >= Count())
        throw PageControlError("TqvPCImageList", "Draw",
                               FillIn(PageControlString("sqvPCImageListIndexError"), index, Count() - 1));
    const TSize size = GetRotatedImageSize(rotation);
    DrawRotated(
        canvas, RectFromBounds(at.X, at.Y, size.Width, size.Height), rotation,
        [&](TCanvas& upright, const TRect& rect) { base_images_->Draw(upright, rect.Left, rect.Top, index, enabled); });
}

}  // namespace kwv
