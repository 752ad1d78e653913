#include "library/editors/set/checks/check_drawing.h"

#include "library/base/geometry.h"
#include "library/editors/view/edit_drawing.h"
#include "library/foundation/drawing/glyphs.h"
#include "library/foundation/look/native_parts.h"
#include "library/foundation/look/painters.h"
#include "platform/base/scope.h"

namespace kwv {

namespace {

using Frame = TqvEditBorderStyle;
using NullLook = TqvCheckBoxNullValueShowingStyle;

// From the rectangle of a check to its face.
constexpr int FaceMargin = 2;

bool IsPlainLine(Frame style) { return style == Frame::UltraFlat || style == Frame::Office11; }
bool IsGrayed(const EditCheck& check) { return check.State == TqvCheckBoxState::Grayed; }
bool IsDisabled(const EditCheck& check) { return check.ButtonState == TqvButtonState::Disabled; }
bool IsPressed(const EditCheck& check) { return check.ButtonState == TqvButtonState::Pressed; }
bool IsTouched(const EditCheck& check) { return IsPressed(check) || check.ButtonState == TqvButtonState::Hot; }

bool HasMark(const EditCheck& check) {
    return check.State == TqvCheckBoxState::Checked || (IsGrayed(check) && check.NullStyle == NullLook::GrayedChecked);
}

// Black where the system's checked box differs from its unchecked one.
QImage MakeCheckMarkMask() {
    const TSize size = StandardPainter().CheckBoxExtent();
    const auto picture = [size](bool is_checked) {
        QImage box(size.Width, size.Height, QImage::Format_RGB32);
        box.fill(Qt::white);
        TCanvas(box).DrawFrameControl({0, 0, size.Width, size.Height}, FrameControl::CheckBox, {.Checked = is_checked});
        return box;
    };
    const QImage unchecked = picture(false);
    QImage mask = picture(true);
    for (int y = 0; y < size.Height; ++y)
        for (int x = 0; x < size.Width; ++x)
            mask.setPixelColor(x, y, mask.pixel(x, y) == unchecked.pixel(x, y) ? Qt::white : Qt::black);
    return mask;
}

void StampMark(TCanvas& canvas, const TRect& face, TColor color) {
    static const QImage mask = MakeCheckMarkMask();
    const TPoint corner = face.TopLeft() - TPoint{FaceMargin, FaceMargin};
    const TRect shown = face.Intersected(RectFromBounds(corner.X, corner.Y, mask.width(), mask.height()));
    const InScope brush(canvas.Brush, TBrush{.Color = color, .Picture = {}});
    canvas.DrawImage(shown, mask, shown.MovedBy(-corner), ropBrushWhereBlack);
}

void DrawFromGlyphs(TCanvas& canvas, const EditCheck& check) {
    const TBitmap& bitmap = *check.Glyphs.Bitmap;
    const int index = GetCheckGlyphIndex(check.State, check.ButtonState, check.Glyphs);
    const int left = check.Rect.Left - index * (bitmap.Width() / check.Glyphs.Count);
    const int top = check.Rect.Top - (bitmap.Height() - check.Rect.Height()) / 2;
    const SavedState saved(canvas);
    canvas.IntersectClip(check.Rect);
    canvas.FillRect(check.Rect, check.Background);
    DrawGlyphOrImage(canvas, RectFromBounds(left, top, bitmap.Width(), bitmap.Height()), bitmap,
                     IsDisabled(check) ? GlyphDrawMode::Disabled : GlyphDrawMode::Normal);
}

TColor PlainLineColor(const EditCheck& check) {
    const bool is_office11 = check.FrameStyle == Frame::Office11;
    if (IsDisabled(check))
        return clBtnShadow;
    if (IsTouched(check) || check.Designing || check.Focused)
        return GetEditHighlightColor(is_office11);
    return is_office11 ? clBtnText : clBtnShadow;
}

void DrawFrame(TCanvas& canvas, const EditCheck& check) {
    const int width = GetContainerBorderWidth(check.FrameStyle), inset = FaceMargin - width;
    if (inset > 0 && check.Background != clNone)
        FrameRect(canvas, check.Rect, check.Background, inset);
    const TRect rect = check.Rect.Inflated(-inset, -inset);
    switch (check.FrameStyle) {
        case Frame::None: return;
        case Frame::Single:
        case Frame::Thick: return FrameRect(canvas, rect, check.BorderColor, width);
        case Frame::Flat: return FrameRect(canvas, canvas.DrawEdge(rect, EdgeStyle::SunkenOuter), clBtnFace);
        case Frame::ThreeD:
            return DrawTwoColorFrame(canvas, canvas.DrawEdge(rect, EdgeStyle::SunkenOuter), cl3DDkShadow, cl3DLight);
        case Frame::UltraFlat:
        case Frame::Office11: return FrameRect(canvas, rect, PlainLineColor(check));
    }
}

TColor PlainFaceColor(const EditCheck& check) {
    if (IsTouched(check))
        return GetFlatButtonStateColor(IsPressed(check) ? TqvEditButtonState::Pressed : TqvEditButtonState::Hot,
                                       check.FrameStyle == Frame::Office11);
    return IsDisabled(check) || (IsGrayed(check) && !HasMark(check)) ? clBtnFace : clWindow;
}

void DrawFace(TCanvas& canvas, const EditCheck& check) {
    const TRect face = check.Rect.Inflated(-FaceMargin, -FaceMargin);
    if (face.IsEmpty())
        return;
    if (IsPlainLine(check.FrameStyle)) {
        canvas.FillRect(face, PlainFaceColor(check));
        if (HasMark(check))
            StampMark(canvas, face, IsGrayed(check) || IsDisabled(check) ? clBtnShadow : clBtnText);
        return;
    }
    const SavedState saved(canvas);
    canvas.IntersectClip(face);
    canvas.DrawFrameControl(check.Rect, FrameControl::CheckBox,
                            {.Checked = HasMark(check),
                             .Grayed = IsGrayed(check),
                             .Pressed = IsPressed(check),
                             .Disabled = IsDisabled(check),
                             .Flat = check.FrameStyle != Frame::ThreeD});
}

}  // namespace

bool CheckGlyphs::IsUsable() const { return Count > 0 && HasGlyph(Bitmap); }

void DrawEditCheck(TCanvas& canvas, const EditCheck& check) {
    EditCheck shown = check;
    if (IsGrayed(check) && check.NullStyle == NullLook::Unchecked)
        shown.State = TqvCheckBoxState::Unchecked;

    if (shown.Glyphs.IsUsable())
        return DrawFromGlyphs(canvas, shown);
    if (shown.AddedPainter) {
        canvas.FillRect(shown.Rect, shown.Background);
        return shown.AddedPainter->DrawCheckBox(canvas, shown.Rect, shown.ButtonState, shown.State);
    }
    if (shown.NativeStyle && DrawPart(canvas, CheckBoxPart(shown.ButtonState, shown.State), shown.Rect))
        return;
    DrawFrame(canvas, shown);
    DrawFace(canvas, shown);
}

TSize GetEditCheckSize(const EditCheck& check) {
    const CheckGlyphs& glyphs = check.Glyphs;
    if (glyphs.IsUsable())
        return {glyphs.Bitmap->Width() / glyphs.Count, glyphs.Bitmap->Height()};
    if (check.AddedPainter)
        return check.AddedPainter->CheckBoxExtent();
    const bool is_native = check.NativeStyle && VisualStyleFor(StyleClass::Button);
    return (is_native ? NativePainter() : StandardPainter()).CheckBoxExtent();
}

int GetEditCheckInset(const EditCheck& check) {
    const bool has_inset = !check.NativeStyle && !check.AddedPainter && !check.Glyphs.IsUsable();
    return has_inset ? FaceMargin - GetContainerBorderWidth(check.FrameStyle) : 0;
}

// A pressed image that is missing is replaced by the one that isn't pressed.
int GetCheckGlyphIndex(TqvCheckBoxState state, TqvButtonState button_state, const CheckGlyphs& glyphs) {
    const int columns = glyphs.FixedColumns || glyphs.Count % 3 == 0 || glyphs.Count % 2 != 0 ? 3 : 2;
    const int index = int(state) + (button_state == TqvButtonState::Pressed ? columns : 0);
    return index < glyphs.Count ? index : index % columns;
}

}  // namespace kwv
