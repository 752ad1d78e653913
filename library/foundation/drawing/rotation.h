// Pictures and drawings in quarter turns.
#pragma once

#include "platform/drawing/bitmap.h"

#include <functional>

namespace kwv {

enum class Rotation : std::uint8_t { None, Left, Right, Half };  // Left: counter-clockwise, to be read from below

// Flipped, top and bottom of the turned picture change places.
QImage Rotated(const QImage& picture, Rotation rotation, bool flip = false);
void RotateBitmap(TBitmap& bitmap, Rotation rotation, bool flip = false);

// Has something drawn as if the rectangle lay upright, and puts it there turned, over what is there.
void DrawRotated(TCanvas& canvas, const TRect& rect, Rotation rotation,
                 const std::function<void(TCanvas& canvas, const TRect& rect)>& draw);

}  // namespace kwv
