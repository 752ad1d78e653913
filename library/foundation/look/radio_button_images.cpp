#include "library/foundation/look/radio_button_images.h"

#include "library/base/geometry.h"
#include "library/foundation/look/pixel_art.h"

namespace kwv {

namespace {

// a, b: the outer ring above and below the diagonal; c, d: the inner one; f: the face; m: the dot.
// clang-format off
constexpr std::string_view Pattern[] = {
    "    aaaaa    ",
    "  aacccccaa  ",
    " accfffffcdb ",
    " acfffffffdb ",
    "acfffmmmfffdb",
    "acffmmmmmffdb",
    "acffmmmmmffdb",
    "acffmmmmmffdb",
    "acfffmmmfffdb",
    " acfffffffdb ",
    " acdfffffddb ",
    "  bbdddddbb  ",
    "    bbbbb    ",
};
// clang-format on

struct RadioRings {
    TColor OuterAbove, OuterBelow, InnerAbove, InnerBelow;
};

TColor FaceOf(const TqvCustomLookAndFeelPainter& look, TqvButtonState state) {
    const bool is_tinted = state == TqvButtonState::Hot || state == TqvButtonState::Pressed;
    if (look.PainterStyle() == PainterStyle::UltraFlat && is_tinted)
        return look.ButtonFaceColor(state);
    return look.CheckBoxFaceColor(state);
}

RadioRings RingsOf(PainterStyle style, const RadioButton& button, TColor face) {
    const bool is_lit =
        button.State == TqvButtonState::Hot || button.State == TqvButtonState::Pressed || button.Focused;
    const bool is_disabled = button.State == TqvButtonState::Disabled;
    switch (style) {
        case PainterStyle::Flat: return {clBtnShadow, clBtnHighlight, cl3DLight, cl3DLight};
        case PainterStyle::UltraFlat: {
            const bool is_marked = is_lit || (button.Designing && !is_disabled);
            const TColor ring = is_marked ? clHighlight : clBtnShadow;
            return {ring, ring, face, face};
        }
        case PainterStyle::Office11: {
            const TColor lit = is_lit || button.Designing ? Office11Color(Office11::HotBorder) : clBtnText;
            const TColor ring = is_disabled ? Office11Color(Office11::DisabledText) : lit;
            return {ring, ring, face, face};
        }
        default: return {clBtnShadow, clBtnHighlight, cl3DDkShadow, cl3DLight};
    }
}

TColor DotOf(PainterStyle style, const RadioButton& button, TColor face) {
    if (!button.Checked)
        return face;
    if (button.State != TqvButtonState::Disabled)
        return clWindowText;
    return style == PainterStyle::Office11 ? Office11Color(Office11::DisabledText) : clBtnShadow;
}

}  // namespace

void DrawRadioButtonImage(TCanvas& canvas, TPoint at, const TqvCustomLookAndFeelPainter& look,
                          const RadioButton& button) {
    if (button.Background != clDefault)
        canvas.FillRect(RectFromBounds(at.X, at.Y, RadioButtonImageSize.Width, RadioButtonImageSize.Height),
                        button.Background);
    const TColor face = FaceOf(look, button.State);
    const RadioRings rings = RingsOf(look.PainterStyle(), button, face);
    DrawPixelArt(canvas, at, Pattern,
                 {{'a', rings.OuterAbove},
                  {'b', rings.OuterBelow},
                  {'c', rings.InnerAbove},
                  {'d', rings.InnerBelow},
                  {'f', face},
                  {'m', DotOf(look.PainterStyle(), button, face)}});
}

}  // namespace kwv
