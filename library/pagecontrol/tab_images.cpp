#include "library/pagecontrol/tab_images.h"

#include "library/base/geometry.h"
#include "library/pagecontrol/page_control_strings.h"

namespace kwv {

int TqvPCImageList::Count() const { return BaseImages() ? BaseImages()->Count() : 0; }

TSize TqvPCImageList::GetImageSize() const {
    const TCustomImageList* const images = BaseImages();
    if (!images || images->Width() <= 0 || images->Height() <= 0)
        return {};
    return {images->Width(), images->Height()};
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
        [&](TCanvas& upright, const TRect& rect) { BaseImages()->Draw(upright, rect.Left, rect.Top, index, enabled); });
}

}  // namespace kwv
