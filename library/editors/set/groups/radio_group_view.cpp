#include "library/editors/set/groups/radio_group_view.h"

#include "library/base/geometry.h"
#include "library/editors/set/groups/radio_group_properties.h"
#include "library/editors/view/edit_drawing.h"

namespace kwv {

// --- The picture. Marks and letters stand on the pixels where the windows of an editor have them.

TRect TqvRadioGroupButtonViewInfo::GlyphArea(TSize glyph, Alignment caption_side) const {
    return TqvGroupBoxButtonViewInfo::GlyphArea(glyph, caption_side).MovedBy(InPlace || Themed ? 0 : 1, 0);
}

std::unique_ptr<TqvEditButtonViewInfo> TqvCustomRadioGroupViewInfo::CreateButtonViewInfo() const {
    return std::make_unique<TqvRadioGroupButtonViewInfo>();
}

void TqvCustomRadioGroupViewInfo::DrawButtonGlyph(TCanvas& canvas, const TqvGroupBoxButtonViewInfo& button,
                                                  const TRect& glyph) const {
    const TqvCustomLookAndFeelPainter& painter =
        AddedPainter ? *AddedPainter
                     : GetLookAndFeelPainter(ButtonStyleToLookAndFeelKind(button.DrawStyle), button.Themed);
    painter.DrawRadioButton(canvas, glyph.Left, glyph.Top,
                            {.State = ToPainterState(button.State),
                             .Checked = button.ButtonIndex == CheckedIndex,
                             .Designing = IsDesigning});
}

void TqvCustomRadioGroupViewInfo::DrawButtonCaption(TCanvas& canvas, const TqvGroupBoxButtonViewInfo& button,
                                                    const TRect& glyph) const {
    constexpr TRect Margins{5, 0, 1, 0}, NativeMargins{3, -1, 0, -1};
    TRect room = button.ButtonBounds;
    room.Left = glyph.Right;
    room = RectInsideMargins(room, button.Themed ? NativeMargins : Margins).MovedBy(0, IsInplace ? 0 : -1);
    canvas.Font = TextFont();
    kwv::DrawText(canvas, button.Caption, room, CaptionDrawFlags);
}

// --- The layout

void TqvCustomRadioGroupViewData::EditValueToDrawValue(TCanvas&, const Variant& value, TqvCustomEditViewInfo& info) {
    const auto& properties = static_cast<const TqvCustomRadioGroupProperties&>(Properties());
    static_cast<TqvCustomRadioGroupViewInfo&>(info).CheckedIndex =
        PreviewMode ? -1 : properties.GetItemIndexOfValue(value);
}

TqvButtonGroupMetrics TqvCustomRadioGroupViewData::GetButtonMetrics() const {
    const TqvLookAndFeel& look_and_feel = Style().LookAndFeel();
    const bool is_native = IsButtonNativeStyle(look_and_feel);
    return {.Glyph = look_and_feel.PainterFor({StyleClass::Button}).RadioButtonExtent(),
            .ButtonIndent = IsInplace() ? 1 : 6,
            .ButtonWidthCorrection = IsInplace() ? -2 : -6,
            .GlyphTextSpaceFixed = is_native ? 1 : 3,
            .WidthCorrectionFixed = IsInplace() ? -5 : -6,
            .GlyphTextSpaceAuto = is_native ? 5 : 7,
            .ExtraWidthAuto = IsInplace() ? 1 : 6};
}

}  // namespace kwv
