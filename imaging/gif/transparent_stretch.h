// Bitmaps drawn in any size, without the pixels of one colour.
#pragma once

#include "platform/drawing/bitmap.h"

namespace kwv {

// clNone draws every pixel; clDefault leaves out the colour of the bottom left one. Of a bitmap with 1 bit the white
// pixels are left out, whatever the colour. A target without a size takes that of the bitmap, an empty part means all.
void TransparentStretchBitmap(TCanvas& canvas, const TBitmap& bitmap, TColor transparent, TRect target,
                              TRect part = {});

}  // namespace kwv
