// Pictures and drawings in quarter turns.
#pragma once

#include "platform/drawing/bitmap.h"

#include <functional>

enum class Rotation : std::uint8_t { None, Left, Right, Half };   // Left: counter-clockwise, to be read from below

QImage Rotated(const QImage& picture, Rotation rotation, bool flip = false);   // flip: top and bottom change places first
void RotateBitmap(TBitmap& bitmap, Rotation rotation, bool flip = false);

// Draws on a copy of what is in the rectangle, turned back, so that the drawing stands turned when it is put in place.
// The rectangle that draw gets begins at (0, 0).
void DrawRotated(TCanvas& canvas, const TRect& rect, Rotation rotation,
                 const std::function<void(TCanvas& canvas, const TRect& rect)>& draw);
