// What lies behind a control, painted into it: for controls that let their parent show through.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

// The rectangle lies in the client area of the control, where the canvas has its origin.
void PaintParentBackground(TWinControl& control, TCanvas& canvas, const TRect& rect, bool with_siblings);
// As the native look does it: without siblings.
inline void DrawParentBackground(TWinControl& control, TCanvas& canvas, const TRect& rect) {
    PaintParentBackground(control, canvas, rect, false);
}

}  // namespace kwv
