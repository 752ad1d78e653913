// How the frame of an editor is painted: its background, border and shadow.
#include "library/base/geometry.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_drawing.h"
#include "library/editors/view/edit_view_info.h"
#include "library/foundation/drawing/parent_background.h"

namespace kwv {

namespace {

// A frame of the native look: its part, where that is drawn, and what it leaves for the editor's colour.
struct ThemedFrame {
    StylePart Part;
    TRect Rect;
    TRect Content;
};

ThemedFrame ThemedFrameOf(const TqvCustomEditViewInfo& info, EditFrameKind kind) {
    constexpr int BorderPart = 6;
    const StylePart border{StyleClass::Edit, BorderPart, info.NativeState()};
    switch (kind) {
        case EditFrameKind::Edit: return {border, info.Bounds, info.Bounds.Inflated(-2, -2)};
        case EditFrameKind::ComboBox: return {border, info.Bounds, RectInsideMargins(info.Bounds, {3, 3, 4, 3})};
        case EditFrameKind::DropDownList: return {{StyleClass::Button, 1, info.NativeState()}, info.Bounds, {}};
    }
    Q_UNREACHABLE();
}

}  // namespace

void TqvCustomEditViewInfo::Paint(TCanvas& canvas) const {
    OnPaint(*this, canvas);
    DoPaint(canvas);
}

// --- What lies behind the content

TqvEditBackgroundKind TqvCustomEditViewInfo::GetBackgroundKind() const {
    using enum TqvEditBackgroundKind;
    const bool is_transparent = Transparent || (Edit && Edit->IsTransparent());
    if (IsInplace)
        return IsBackgroundEventUsed() ? Event : is_transparent ? None : Color;
    if (is_transparent)
        return ParentImage;
    if (Edit && Edit->HasParentBackground())
        return ParentBackground;
    return IsNative() ? Color : Frame;
}

bool TqvCustomEditViewInfo::HasNoOpaqueBackground() const {
    const TqvEditBackgroundKind kind = GetBackgroundKind();
    return kind != TqvEditBackgroundKind::Frame && kind != TqvEditBackgroundKind::Color;
}

void TqvCustomEditViewInfo::DrawBackgroundKind(TCanvas& canvas, const TRect& rect, const TRect& leave_out) const {
    const SavedState saved(canvas);
    if (!leave_out.IsEmpty())
        canvas.ExcludeClip(leave_out);
    switch (const TqvEditBackgroundKind kind = GetBackgroundKind()) {
        case TqvEditBackgroundKind::Event:
            canvas.IntersectClip(rect);
            IsBackgroundDrawnByEvent(&canvas);
            break;
        case TqvEditBackgroundKind::Frame: DrawEditFrame(canvas); break;
        case TqvEditBackgroundKind::None: break;
        case TqvEditBackgroundKind::Color: canvas.FillRect(rect, BackgroundColor); break;
        case TqvEditBackgroundKind::ParentImage:
        case TqvEditBackgroundKind::ParentBackground:
            if (Edit)
                PaintParentBackground(*Edit, canvas, rect, kind == TqvEditBackgroundKind::ParentImage);
            break;
    }
}

// --- The frame

void TqvCustomEditViewInfo::DrawEditFrame(TCanvas& canvas, EditInside inside, EditFrameKind kind) const {
    if (!IsBackgroundDrawnByEvent(&canvas)) {
        if (IsNative())
            DrawThemedEditBackground(canvas, inside, kind);
        else
            DrawStandardEditBackground(canvas, inside);
    }
    DrawButtons(canvas);
}

void TqvCustomEditViewInfo::DrawStandardEditBackground(TCanvas& canvas, EditInside inside) const {
    if (!IsInplace)
        DrawStandardBorder(canvas);
    if (Transparent)
        return;
    if (inside == EditInside::Fill)
        canvas.FillRect(IsInplace ? Bounds : BorderRect, BackgroundColor);
    else if (IsInplace && HasContentOffsets)
        FillFrameRegion(canvas, Bounds, BorderRect, BackgroundColor);
}

// On a side without an edge the border lies outside the editor's window.
void TqvCustomEditViewInfo::DrawStandardBorder(TCanvas& canvas) const {
    const SavedState saved(canvas);
    const int width = GetContainerBorderWidth(BorderStyle);
    if (Shadow)
        PaintContainerShadow(canvas, InflateRectAtEdges(BorderRect, width, Edges | Sides::Left | Sides::Top));
    const TRect outer = BorderRect.Inflated(width, width);
    const TRect inner = outer.Inflated(-1, -1);
    switch (BorderStyle) {
        case TqvEditBorderStyle::None: break;
        case TqvEditBorderStyle::Flat:
            canvas.DrawEdge(outer, EdgeStyle::SunkenOuter, Edges);
            FrameRect(canvas, inner, clBtnFace);
            break;
        case TqvEditBorderStyle::ThreeD:
            canvas.DrawEdge(outer, EdgeStyle::SunkenOuter, Edges);
            DrawTwoColorFrame(canvas, inner, cl3DDkShadow, cl3DLight, Edges);
            break;
        default: FrameRect(canvas, outer, BorderColor, width);
    }
}

void TqvCustomEditViewInfo::DrawThemedEditBackground(TCanvas& canvas, EditInside inside, EditFrameKind kind) const {
    if (IsInplace || BorderStyle == TqvEditBorderStyle::None) {
        if (!Transparent)
            canvas.FillRect(Bounds, BackgroundColor);
        return;
    }
    const ThemedFrame frame = ThemedFrameOf(*this, kind);
    if (VisualStyleEngine* const engine = VisualStyleFor(frame.Part.Class)) {
        const SavedState saved(canvas);
        canvas.IntersectClip(Bounds);
        canvas.ExcludeClip(frame.Content);
        if (Edit && engine->IsPartlyTransparent(frame.Part))
            DrawParentBackground(*Edit, canvas, Bounds);
        engine->Draw(canvas, frame.Part, frame.Rect);
    }
    if (Transparent)
        return;
    if (inside == EditInside::Fill)
        canvas.FillRect(frame.Content, BackgroundColor);
    else if (kind != EditFrameKind::DropDownList)
        FillFrameRegion(canvas, frame.Content, BorderRect, BackgroundColor);
}

// --- Its buttons

void TqvCustomEditViewInfo::DrawButtons(TCanvas& canvas) const {
    if (ButtonCount() == 0 || is_drawing_buttons_ || (Edit && Edit->IsButtonsPaintedByEdit(canvas)))
        return;
    const InScope drawing(is_drawing_buttons_, true);
    for (int index = 0; index < ButtonCount(); ++index)
        DrawButton(canvas, index);
}

}  // namespace kwv
