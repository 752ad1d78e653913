// What stands on the button of an editor: three dots, an arrow, a glyph or a caption.
#include "library/base/geometry.h"
#include "library/editors/view/edit_drawing.h"
#include "library/editors/view/edit_view_info.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/drawing/glyphs.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

namespace {

// In the middle. On a pressed button it moves down and to the right, where there is room for that.
TRect PlaceContent(const TqvEditButtonViewInfo& button, const TRect& room, TSize size) {
    const TRect rect = RectFromBounds(room.Left + (room.Width() - size.Width) / 2,
                                      room.Top + (room.Height() - size.Height) / 2, size.Width, size.Height);
    if (!button.IsPressed())
        return rect;
    return rect.MovedBy(rect.Right < room.Right ? 1 : 0, rect.Bottom < room.Bottom ? 1 : 0);
}

void DrawEllipsis(TCanvas& canvas, const TqvEditButtonViewInfo& button, const EditButtonFace& face) {
    constexpr int Gap = 2;
    const int dot = face.Content.Width() > 11 ? 2 : 1;
    const TRect dots = PlaceContent(button, face.Content, {3 * dot + 2 * Gap, dot});
    DrawEnabledOrEtched(button.IsEnabled(), face.TextColor, [&](int shift, TColor color) {
        for (int x = dots.Left; x < dots.Right; x += dot + Gap)
            canvas.FillRect(RectFromBounds(x + shift, dots.Top + shift, dot, dot).Intersected(face.Content), color);
    });
}

// The arrow takes its size from the whole button, so that it is the same with every frame.
void DrawDownArrow(TCanvas& canvas, const TqvEditButtonViewInfo& button, const EditButtonFace& face) {
    const TRect& content = face.Content;
    const int spare = button.ButtonBounds.Width() - content.Width();
    const int pressed = button.IsPressed() ? 1 : 0;
    const int left = content.Left - DivRoundUp(spare, 2) + pressed;
    const int height = button.InPlace ? button.ButtonBounds.Height() : content.Height();
    const int top = content.Top - (height - content.Height()) / 2 + pressed;
    const TRect rect = RectFromBounds(left, top, button.ButtonBounds.Width(), height);

    // Clipping costs more than the arrow, and only small buttons need it.
    std::optional<SavedState> saved;
    const int reach = std::min(rect.Width(), rect.Height()) / 2 + 5;
    if (content.Width() < reach || content.Height() < reach) {
        saved.emplace(canvas);
        canvas.IntersectClip(content);
    }
    DrawEnabledOrEtched(button.IsEnabled(), face.TextColor, [&](int shift, TColor color) {
        DrawArrow(canvas, rect.MovedBy(shift, shift), ArrowDirection::Down, color);
    });
}

EditorButtonSign SignOf(TqvEditButtonKind kind) {
    switch (kind) {
        case TqvEditButtonKind::Ellipsis: return EditorButtonSign::Ellipsis;
        case TqvEditButtonKind::Down: return EditorButtonSign::Down;
        default: return EditorButtonSign::None;
    }
}

void DrawGlyph(TCanvas& canvas, const TqvEditButtonViewInfo& button, const TRect& room) {
    const TBitmap* const glyph = button.Glyph.Get();
    if (!HasGlyph(glyph))
        return;
    const TSize size{std::min(glyph->Width(), room.Width()), std::min(glyph->Height(), room.Height())};
    DrawGlyphOrImage(canvas, PlaceContent(button, room, size), *glyph,
                     button.IsEnabled() ? GlyphDrawMode::Normal : GlyphDrawMode::Disabled);
}

void DrawCaption(TCanvas& canvas, const TqvCustomEditViewInfo& info, const TqvEditButtonViewInfo& button,
                 const EditButtonFace& face) {
    using enum CanvasTextFlag;
    constexpr std::array Alignments = {Left, Right, CenterHorz};
    const CanvasTextFlags flags =
        Alignments[std::size_t(button.ContentAlign)] | CenterVert | SingleLine | ShowPrefix | EndEllipsis;
    const int margin = button.InPlace ? 0 : 1;
    const int pressed = button.IsPressed() ? 1 : 0;
    const TRect rect = RectInsideMargins(face.Content, {1, margin, 2, margin}).MovedBy(pressed, pressed);

    TColor text_color = button.CaptionColor == clDefault ? info.TextColor : button.CaptionColor;
    if (button.DrawStyle == TqvEditButtonStyle::HotFlat && button.IsPressedOrHot())
        text_color = face.TextColor;

    const SavedState saved(canvas);
    canvas.IntersectClip(face.Content);
    canvas.Font = info.PreparedFont();
    canvas.TextBackground = clNone;
    DrawEnabledOrEtched(button.IsEnabled(), text_color, [&](int shift, TColor color) {
        canvas.Font.Color = color;
        DrawText(canvas, button.CaptionText, rect.MovedBy(shift, shift), flags);
    });
}

}  // namespace

void TqvCustomEditViewInfo::DrawButtonContent(TCanvas& canvas, int index, const EditButtonFace& face) const {
    const TqvEditButtonViewInfo& button = Button(index);
    if (AddedPainter) {
        const EditorButtonSign sign = SignOf(button.ButtonKind);
        AddedPainter->DrawEditButton(canvas, {face.Content, sign, ToPainterState(button.State), button.AtLeft});
        if (sign != EditorButtonSign::None)
            return;
    }
    switch (button.ButtonKind) {
        case TqvEditButtonKind::Ellipsis: return DrawEllipsis(canvas, button, face);
        case TqvEditButtonKind::Down: return DrawDownArrow(canvas, button, face);
        case TqvEditButtonKind::Glyph: return DrawGlyph(canvas, button, face.Content);
        case TqvEditButtonKind::Text: return DrawCaption(canvas, *this, button, face);
    }
}

}  // namespace kwv
