// Pictures in another size, smoothly: each new pixel is a weighted sum of the old ones around it.
#pragma once

#include "platform/drawing/canvas.h"

namespace kwv {

// Only that part of the new picture.
QImage StretchLanczos3(const QImage& picture, TSize size, const TRect& part);
inline QImage StretchLanczos3(const QImage& picture, TSize size) {
    return StretchLanczos3(picture, size, {0, 0, size.Width, size.Height});
}

// Fills the rectangle with a picture of any size. What lies outside the canvas isn't worked out.
void DrawSmoothly(TCanvas& canvas, const TRect& rect, const QImage& picture, int alpha = 255);

}  // namespace kwv
