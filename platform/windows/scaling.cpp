// A form grows and shrinks with the height of its text, and asks each of its controls to do so.
#include "platform/values/rounding.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

void TControl::ChangeScale(int multiplier, int divisor) {
    const auto scaled = [=](int length) { return MulDiv(length, multiplier, divisor); };
    SetBounds(scaled(left_), scaled(top_), scaled(width_), scaled(height_));
    if (parent_font_)
        return;
    TFont font = font_;
    font.Height = scaled(font.Height);
    SetFont(font);
}

void TWinControl::ChangeScale(int multiplier, int divisor) {
    const auto scaling = AlignLater();
    ScaleControls(multiplier, divisor);
    TControl::ChangeScale(multiplier, divisor);
}

void TWinControl::ScaleControls(int multiplier, int divisor) {
    const std::vector<WeakLink<TControl>> children(controls_.begin(), controls_.end());
    for (const auto& child : children)
        if (child)
            child->ChangeScale(multiplier, divisor);
    const TRect client = ClientRect();  // which follows them, so their anchors are reckoned from its new size
    for (TControl* const child : controls_)
        if (child->Align() == kwv::Align::None)
            child->anchored_in_ = {MulDiv(client.Width(), multiplier, divisor),
                                   MulDiv(client.Height(), multiplier, divisor)};
}

// Most controls have the form's letters, so these grow first.
void TCustomForm::ScaleBy(int multiplier, int divisor) {
    if (multiplier == divisor || multiplier <= 0 || divisor <= 0)
        return;
    const auto scaling = AlignLater();
    const auto scaled = [=](int length) { return MulDiv(length, multiplier, divisor); };
    TFont font = Font();
    font.Height = scaled(font.Height);
    SetFont(font);
    ScaleControls(multiplier, divisor);
    const TRect client = ClientRect();
    const TSizeConstraints limits = Constraints();
    SetConstraints(
        {scaled(limits.MinWidth), scaled(limits.MinHeight), scaled(limits.MaxWidth), scaled(limits.MaxHeight)});
    SetClientSize(scaled(client.Width()), scaled(client.Height()));
}

// It was designed for another resolution or another font, and has the letters that it is to have.
void TCustomForm::ScaleToFont() {
    TFont font = Font();
    const int resolution = Desk::Get().Metrics.PixelsPerInch;
    if (PixelsPerInch > 0 && PixelsPerInch != resolution) {
        font.Height = MulDiv(font.Height, resolution, PixelsPerInch);
        PixelsPerInch = resolution;
    }
    const int height = FontHeight(font);
    if (TextHeight > 0)
        ScaleBy(height, std::exchange(TextHeight, height));
    SetFont(font);
}

}  // namespace kwv
