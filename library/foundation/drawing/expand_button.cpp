#include "library/foundation/drawing/expand_button.h"

#include "library/foundation/drawing/canvas.h"

namespace kwv {

TBitmap Office11ExpandButton(bool expanded) {
    constexpr int Size = 11, Middle = Size / 2, ArmLength = 2;
    TBitmap button(Size, Size, PixelFormat::Bit24);
    TCanvas& canvas = button.Canvas();
    canvas.Gradient({0, 0, Size, Size}, clWhite, Rgb(214, 221, 228), false);
    DrawTwoColorFrame(canvas, {0, 0, Size, Size}, ExpandButtonLight, ExpandButtonDark);
    canvas.FillRect({Middle - ArmLength, Middle, Middle + ArmLength + 1, Middle + 1}, clBlack);
    if (!expanded)
        canvas.FillRect({Middle, Middle - ArmLength, Middle + 1, Middle + ArmLength + 1}, clBlack);
    return button;
}

}  // namespace kwv
