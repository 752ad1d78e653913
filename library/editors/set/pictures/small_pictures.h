// The pictures of the image editor's menu, and those that stand for the value of a BLOB editor.
#pragma once

#include "platform/drawing/canvas.h"

namespace kwv {

// Cut, copy, paste, delete, load and save, each 16 × 16.
constexpr int MenuPictureCount = 6;
void DrawMenuPicture(TCanvas& canvas, TPoint at, int index);

// Binary data, a memo, a picture and an embedded object. Each has two indexes: pale for an empty value, then coloured.
constexpr TSize BlobIconSize{18, 16};
void DrawBlobIcon(TCanvas& canvas, TPoint at, int index);

}  // namespace kwv
