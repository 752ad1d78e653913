#include "library/editors/view/edit_metrics.h"

#include "library/editors/description/edit_properties.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/drawing/glyphs.h"
#include "library/foundation/look/native_parts.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// What the frame of a button takes at the left and the right, together.
int HorizontalMargins(const TqvEditButtonViewInfo& button) {
    const StylePart part{button.ThemeClass(), 1, 1};
    VisualStyleEngine* const engine = button.Themed ? VisualStyleFor(part.Class) : nullptr;
    if (!engine)
        return 4;
    const TRect insets = InsetsOf(*engine, part);
    return insets.Left + insets.Right;
}

}  // namespace

int CalculateEditButtonWidth(const TFont& font, const TqvEditButtonViewInfo& button) {
    constexpr int CaptionIndents = 3;
    const int usual = Desk::Get().Metrics.ScrollBarHeight;
    if (button.SetWidth > 0)
        return std::max(button.SetWidth, HorizontalMargins(button));
    if (button.ButtonKind == TqvEditButtonKind::Glyph && HasGlyph(button.Glyph.Get()))
        return button.Glyph->Width() + HorizontalMargins(button);
    if (button.ButtonKind == TqvEditButtonKind::Text)
        return std::max(usual,
                        GetFontTextWidth(font, button.ShownCaption) + CaptionIndents + HorizontalMargins(button));
    return usual;
}

int GetButtonContentVerticalOffset(TqvEditButtonStyle style, bool native) {
    if (VisualStyleEngine* const engine = native ? VisualStyleFor(StyleClass::Button) : nullptr) {
        const TRect insets = InsetsOf(*engine, PushButtonPart(TqvButtonState::Normal));
        return insets.Top + insets.Bottom;
    }
    constexpr std::array Offsets = {0, 4, 2, 2, 2, 2, 2};
    return Offsets[std::size_t(style)];
}

int GetInnerEditHeightCorrection(const TqvCustomEditProperties& properties, EditPlacement placement) {
    return placement == EditPlacement::Inplace && properties.Buttons().Count() > 0 ? 1 : 0;
}

}  // namespace kwv
