// The pixels of a GIF's picture, packed and as a bitmap has them.
#pragma once

#include "imaging/gif/gif_file.h"
#include "imaging/gif/lzw.h"
#include "platform/drawing/bitmap_file.h"

namespace kwv {

// Rows that aren't whole stay at colour 0, and the picture is then marked as corrupted.
BitmapPixels UnpackPixels(GifPicture& picture, const PercentDone& progress = {});

// The data of a picture that isn't interlaced.
QByteArray PackPixels(const BitmapPixels& pixels, const PercentDone& progress = {});

}  // namespace kwv
