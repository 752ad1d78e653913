// The images of a tab control. It follows the changes and the end of the list that the application has assigned, and
// draws the images turned with their captions.
#pragma once

#include "library/pagecontrol/tab_types.h"
#include "platform/base/event.h"
#include "platform/drawing/image_list.h"

namespace kwv {

class TCanvas;

class TqvPCImageList {
public:
    TCustomImageList* BaseImages() const { return base_images_.Get(); }
    void SetBaseImages(TCustomImageList* value) { base_images_.Set(value); }
    // Fires when the list was exchanged, changed or released.
    Event<> OnChange;

    int Count() const;
    // 0 × 0 without a list.
    TSize GetImageSize() const;
    TSize GetRotatedImageSize(Rotation rotation) const;

    // Draws over what is there; the turned image has its upper left corner at the point. Raises EqkException for an
    // image that isn't there.
    void Draw(TCanvas& canvas, TPoint at, int index, bool enabled, Rotation rotation = Rotation::None) const;

private:
    ImagesInUse base_images_{[this] { OnChange(); }};
};

}  // namespace kwv
