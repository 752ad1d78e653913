// Bitmaps with at most 256 colours, made from those that have more.
#pragma once

#include "platform/base/stream.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

enum class TReductionMethod {
    Histogram,  // the most frequent colours; up to 256 stay as they are
    MedianCut,
    Levels7R8G4B,  // so many levels of each channel, whatever the picture
    Levels6R6G6B,
    Tripel,  // each pixel keeps one channel, in turn
    Grayscale,
};
inline TReductionMethod DefaultReductionMethod = TReductionMethod::Histogram;

// The same picture with 8 bits. Pixels of a colour that is to be kept share its entry with no others.
TBitmap ReduceColors(const TBitmap& bitmap, TReductionMethod method, TColor kept = clNone);

// The bitmap as a file image in that format. Only for 8 bits are its colours reduced by the method.
TMemoryStream BitmapToDibStream(const TBitmap& bitmap, PixelFormat format,
                                TReductionMethod method = DefaultReductionMethod);

}  // namespace kwv
