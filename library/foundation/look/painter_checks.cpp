// Check boxes and radio buttons.
#include "library/base/geometry.h"
#include "library/foundation/look/painter.h"
#include "library/foundation/look/radio_button_images.h"

namespace kwv {

TColor TqvCustomLookAndFeelPainter::CheckBoxFaceColor(TqvButtonState state) const {
    return state == TqvButtonState::Pressed || state == TqvButtonState::Disabled ? clBtnFace : clWindow;
}

// A grayed box is empty, like an unchecked one.
void TqvCustomLookAndFeelPainter::DrawCheckBox(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                               TqvCheckBoxState check) const {
    DrawCheckBoxFrame(canvas, rect, state);
    const bool is_faint = state == TqvButtonState::Disabled || check == TqvCheckBoxState::Grayed;
    DrawCheckMark(canvas, rect.Inflated(-CheckBoxBorderWidth(), -CheckBoxBorderWidth()), state,
                  check == TqvCheckBoxState::Checked, is_faint ? clGrayText : clBtnText);
}

void TqvCustomLookAndFeelPainter::DrawCheckBoxByFlag(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                     bool checked) const {
    DrawCheckBox(canvas, rect, state, checked ? TqvCheckBoxState::Checked : TqvCheckBoxState::Unchecked);
}

void TqvCustomLookAndFeelPainter::DrawCheckMark(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked,
                                                TColor color) const {
    if (canvas.Brush.Style == BrushStyle::Solid)
        canvas.FillRect(rect, CheckBoxFaceColor(state));
    if (!checked)
        return;
    const SavedState restore(canvas);
    canvas.Pen = {.Color = color};
    const int width = rect.Width() - 2, height = rect.Height() - 4;
    const int x = RangeMidpoint(rect.Left, rect.Right) - 1;
    for (int row = 0; row < 3; ++row) {
        const int y = RangeMidpoint(rect.Top, rect.Bottom + height) - 2 + row;
        canvas.Polyline(
            std::array{TPoint{x + 1 - width / 2, y - height / 2}, TPoint{x, y}, TPoint{x + width / 2 + 2, y - height}});
    }
}

TSize TqvCustomLookAndFeelPainter::RadioButtonExtent() const { return RadioButtonImageSize; }

void TqvCustomLookAndFeelPainter::DrawRadioButton(TCanvas& canvas, int x, int y, const RadioButton& button) const {
    DrawRadioButtonImage(canvas, {x, y}, *this, button);
}

}  // namespace kwv
