// The picture on a push button: a bitmap of its own, or else an image of a list.
//
// A bitmap holds up to four images side by side: normal, disabled, pressed, and one that isn't used. What it lacks is
// made from the first one.
#pragma once

#include "library/foundation/look/painter_arguments.h"
#include "platform/drawing/image_list.h"

namespace kwv {

class TqvButtonGlyph {
public:
    // Calls `on_change` whenever the picture may be another.
    explicit TqvButtonGlyph(std::function<void()> on_change);
    TqvButtonGlyph(const TqvButtonGlyph&) = delete;
    TqvButtonGlyph& operator=(const TqvButtonGlyph&) = delete;

    TBitmap& Bitmap() { return bitmap_; }
    // Copies it. A bitmap that is a row of two to four squares is taken as that many images.
    void SetBitmap(const TBitmap& value);
    int NumGlyphs() const { return count_; }
    void SetNumGlyphs(int value);  // Kept within 1 and 4.

    int ImageIndex() const { return image_index_; }
    void SetImage(TCustomImageList* images, int index);

    TSize Size() const;  // Of one image. Zero without a picture.
    void Draw(TCanvas& canvas, const TRect& rect, TqvButtonState state) const;

private:
    std::function<void()> changed_;
    TBitmap bitmap_;
    int count_ = 1;
    ImagesInUse images_{[this] { changed_(); }};
    int image_index_ = -1;
};

}  // namespace kwv
