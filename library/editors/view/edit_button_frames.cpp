// How the button of an editor is painted, up to its content: the frame of its style, and the face within that.
#include "library/editors/view/edit_drawing.h"
#include "library/editors/view/edit_view_info.h"
#include "library/foundation/drawing/color_schemes.h"
#include "library/foundation/drawing/gradients.h"

namespace kwv {

namespace {

// Lines along some sides of a rectangle, which then shrinks by them.
struct Stroke {
    SideSet Where;
    TColor LeftTop;
    TColor RightBottom = LeftTop;
};

// These two stand for colours that only the button knows.
constexpr TColor Face = clDefault;
constexpr TColor Editor = clNone;

constexpr SideSet Ring = Sides::All;
constexpr SideSet Flanks = Sides::Left | Sides::Right;

// clang-format off
constexpr Stroke Raised3D[]     = {{Ring, cl3DLight, cl3DDkShadow}, {Ring, clBtnHighlight, clBtnShadow}};
constexpr Stroke Pressed3D[]    = {{Ring, clBtnShadow}, {Ring, Face}};
constexpr Stroke RaisedFlat[]   = {{Sides::Left, Face}, {Ring, clBtnHighlight, clBtnShadow}, {Sides::Right, Face}};
constexpr Stroke PressedFlat[]  = {{Sides::Left, Face}, {Ring, clBtnShadow, clBtnHighlight}, {Sides::Right, Face}};
constexpr Stroke Simple[]       = {{Ring, Editor}, {Flanks, Face}};
constexpr Stroke HotFlat[]      = {{Ring, clBtnShadow}, {Flanks, Face}};
constexpr Stroke HotFlatLeft[]  = {{Ring ^ Sides::Right, clBtnShadow}, {Sides::Right, Face}, {Flanks, Face}};
constexpr Stroke HotFlatRight[] = {{Ring ^ Sides::Left, clBtnShadow}, {Sides::Left, Face}, {Flanks, Face}};
// clang-format on

EditButtonFace DrawStrokes(TCanvas& canvas, const TqvCustomEditViewInfo& info, TRect rect,
                           std::span<const Stroke> strokes, TColor face) {
    const TColor editor = info.Transparent ? clNone : info.BackgroundColor;
    const auto resolved = [&](TColor color) { return color == Face ? face : color == Editor ? editor : color; };
    for (const Stroke& stroke : strokes) {
        DrawTwoColorFrame(canvas, rect, resolved(stroke.LeftTop), resolved(stroke.RightBottom), stroke.Where);
        rect = InflateRectAtEdges(rect, -1, stroke.Where);
    }
    return {rect, rect, face};
}

std::pair<Office11, Office11> GradientOf(TqvEditButtonState state) {
    switch (state) {
        case TqvEditButtonState::Pressed: return {Office11::Pressed1, Office11::Pressed2};
        case TqvEditButtonState::Hot: return {Office11::Selected1, Office11::Selected2};
        default: return {Office11::TabArea1, Office11::TabArea2};
    }
}

}  // namespace

void TqvCustomEditViewInfo::DrawButton(TCanvas& canvas, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    if (button.ShownRect.IsEmpty())
        return;
    std::optional<SavedState> saved;
    if (button.ButtonBounds != button.ShownRect) {
        saved.emplace(canvas);
        canvas.IntersectClip(button.ShownRect);
    }
    if (!IsButtonDrawnByEvent(index, &canvas))
        PaintButton(canvas, index);
}

void TqvCustomEditViewInfo::PaintButton(TCanvas& canvas, int index) const {
    const EditButtonFace face = DrawButtonFrame(canvas, index);
    bool handled = false;
    OnDrawButtonBackground(*this, &canvas, face.Background, index, handled);
    if (!handled && Button(index).Themed)
        DrawThemedButtonBackground(canvas, index, face.Background);
    else if (!handled)
        DrawButtonBackground(canvas, index, face);
    if (!face.Content.IsEmpty())
        DrawButtonContent(canvas, index, face);
}

TColor TqvCustomEditViewInfo::ButtonBackColor(const TqvEditButtonViewInfo& button) const {
    if (button.NoBackground)
        return BackgroundColor;
    const bool is_office11 = button.DrawStyle == TqvEditButtonStyle::Office11;
    if (button.IsPressedOrHot()) {
        if (button.DrawStyle == TqvEditButtonStyle::HotFlat)
            return button.IsPressed() ? clBtnText : clBtnShadow;
        if (button.DrawStyle == TqvEditButtonStyle::UltraFlat || is_office11)
            return GetFlatButtonStateColor(button.State, is_office11);
    }
    return is_office11 && button.IsEnabled() ? Office11Color(Office11::Button) : clBtnFace;
}

// --- Frames

EditButtonFace TqvCustomEditViewInfo::DrawButtonFrame(TCanvas& canvas, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    EditButtonFace own{button.ButtonBounds, button.ButtonBounds, ButtonBackColor(button)};
    bool handled = false;
    OnDrawButtonBorder(*this, &canvas, index, own.Background, own.Content, handled);
    if (handled)
        return own;
    if (button.Themed)
        return DrawThemedButtonFrame(canvas, index);
    if (AddedPainter)  // It draws all of the button together with its sign.
        return {button.ButtonBounds, button.ButtonBounds, Transparent ? clNone : BackgroundColor};

    const auto draw = [&](std::span<const Stroke> strokes) {
        return DrawStrokes(canvas, *this, button.ButtonBounds, strokes, own.BackColor);
    };
    switch (button.DrawStyle) {
        case TqvEditButtonStyle::Default:
        case TqvEditButtonStyle::ThreeD: return draw(button.IsPressed() ? Pressed3D : Raised3D);
        case TqvEditButtonStyle::Simple:
            if (!button.IsPressedOrHot())
                return draw(Simple);
            [[fallthrough]];
        case TqvEditButtonStyle::Flat: return draw(button.IsPressed() ? PressedFlat : RaisedFlat);
        case TqvEditButtonStyle::HotFlat: return DrawHotFlatButtonFrame(canvas, index);
        default: return DrawUltraFlatButtonFrame(canvas, index);
    }
}

// Neighbours share one line: it belongs to the one that is nearer to the content.
EditButtonFace TqvCustomEditViewInfo::DrawHotFlatButtonFrame(TCanvas& canvas, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    std::span<const Stroke> strokes = HotFlat;
    if (!(button.AtLeft ? button.IsRightEnd : button.IsLeftEnd))
        strokes = button.AtLeft ? HotFlatLeft : HotFlatRight;
    EditButtonFace face = DrawStrokes(canvas, *this, button.ButtonBounds, strokes, ButtonBackColor(button));
    if (button.IsPressedOrHot())
        face.TextColor = button.NoBackground && !button.IsPressed() ? clBtnShadow : clWindow;
    return face;
}

bool TqvCustomEditViewInfo::HasBorderAroundButtons() const {
    return IsInplace ? PaintOptions.testFlag(TqvEditPaintOption::ExternalBorder)
                     : BorderStyle != TqvEditBorderStyle::None;
}

EditButtonFace TqvCustomEditViewInfo::DrawUltraFlatButtonFrame(TCanvas& canvas, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    const TRect& bounds = button.ButtonBounds;
    const auto highlight = [&] { return GetEditHighlightColor(button.DrawStyle == TqvEditButtonStyle::Office11); };
    EditButtonFace face{bounds, bounds.Inflated(-2, -1), ButtonBackColor(button)};
    if (!button.IsPressedOrHot()) {
        DrawFrameAndShrink(canvas, face.Background, Transparent ? clNone : BackgroundColor);
    } else if (!HasBorderAroundButtons()) {
        DrawFrameAndShrink(canvas, face.Background, highlight());
    } else {
        // The editor's border is its frame wherever the two touch.
        SideSet lines;
        lines.setFlag(Sides::Left, button.AtLeft ? !button.IsLeftEnd : bounds.Left != BorderRect.Left);
        lines.setFlag(Sides::Right, button.AtLeft ? bounds.Right != BorderRect.Right : !button.IsRightEnd);
        DrawEdgeLines(canvas, face.Background, lines, highlight());
    }
    return face;
}

EditButtonFace TqvCustomEditViewInfo::DrawThemedButtonFrame(TCanvas&, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    EditButtonFace face{button.ButtonBounds, {}};
    if (IsButtonCustomDrawn(index))
        face.Content = button.ButtonBounds;
    else if (!button.IsComboButton && button.ThemePart)  // That of a combo box brings its arrow along.
        if (VisualStyleEngine* const engine = VisualStyleFor(button.ThemePart->Class))
            face.Content = engine->ContentRect(*button.ThemePart, button.ButtonBounds);
    return face;
}

// --- Faces

void TqvCustomEditViewInfo::DrawThemedButtonBackground(TCanvas& canvas, int index, const TRect& rect) const {
    if (const std::optional<StylePart>& part = Button(index).ThemePart)
        DrawPart(canvas, *part, rect);
}

void TqvCustomEditViewInfo::DrawButtonBackground(TCanvas& canvas, int index, const EditButtonFace& face) const {
    const TqvEditButtonViewInfo& button = Button(index);
    if (button.DrawStyle != TqvEditButtonStyle::Office11 || !button.UseGradient || button.NoBackground ||
        !button.IsEnabled() || AddedPainter)
        return canvas.FillRect(face.Background, face.BackColor);

    // Buttons that stand above each other show parts of one gradient.
    const int inset = button.IsPressedOrHot() ? 0 : 1;
    const TRect whole{face.Background.Left, BorderRect.Top + inset, face.Background.Right, BorderRect.Bottom - inset};
    const auto [top, bottom] = GradientOf(button.State);
    const SavedState saved(canvas);
    canvas.IntersectClip(face.Background);
    FillRectWithGradient(canvas, whole, Office11Color(top), Office11Color(bottom), false);
}

}  // namespace kwv
