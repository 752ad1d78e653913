#include "library/foundation/containers/container_view_info.h"

#include "library/foundation/drawing/canvas.h"
#include "library/foundation/look/painters.h"

namespace kwv {

void TqvContainerViewInfo::Offset(int dx, int dy) {
    for (TRect* const rect : {&Bounds, &BorderRect, &ClientRect})
        *rect = rect->MovedBy(dx, dy);
}

void TqvContainerViewInfo::Paint(TCanvas& canvas) const {
    if (VisualStyleEngine* const engine = NativePart ? VisualStyleFor(NativePart->Class) : nullptr)
        return PaintNative(canvas, *engine);
    if (Shadow)
        PaintContainerShadow(canvas, FrameBounds());
    DrawBorder(canvas, FrameBounds());
    canvas.FillRect(BorderRect, BackgroundColor);
}

void TqvContainerViewInfo::PaintNative(TCanvas& canvas, VisualStyleEngine& engine) const {
    if (BorderStyle == TqvContainerBorderStyle::None)
        return canvas.FillRect(Bounds, BackgroundColor);
    canvas.FillRect(Bounds, NativePainter().Color(PainterColor::Border));
    canvas.FillRect(engine.ContentRect({NativePart->Class, 1, NativePart->State}, Bounds), BackgroundColor);
}

void TqvContainerViewInfo::DrawBorder(TCanvas& canvas, TRect rect) const {
    switch (BorderStyle) {
        case TqvContainerBorderStyle::Flat:
            rect = canvas.DrawEdge(rect, EdgeStyle::SunkenOuter, Edges);
            return FrameRect(canvas, rect, clBtnFace, 1, Edges);
        case TqvContainerBorderStyle::ThreeD: canvas.DrawEdge(rect, EdgeStyle::Sunken, Edges); return;
        default: return FrameRect(canvas, rect, BorderColor, BorderWidth, Edges);
    }
}

}  // namespace kwv
