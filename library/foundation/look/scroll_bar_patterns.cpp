#include "library/foundation/look/scroll_bar_patterns.h"

namespace kwv {

void FillScrollBarPage(TCanvas& canvas, const TRect& rect, bool pressed) {
    const SavedState restore(canvas);
    canvas.Brush.Style = BrushStyle::Pattern;
    canvas.Brush.Pattern = {0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA};
    canvas.Brush.Color = pressed ? cl3DDkShadow : clBtnHighlight;
    canvas.Font.Color = pressed ? clBlack : clBtnFace;  // of the pixels between
    canvas.FillRect(rect);
}

}  // namespace kwv
