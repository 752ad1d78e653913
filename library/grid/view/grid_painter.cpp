#include "library/grid/view/grid_painter.h"

#include "library/foundation/drawing/canvas.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_cell_view_info.h"
#include "library/grid/view/view_info.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"

namespace kwv {

bool TqvCustomGridPainter::Paint(TCanvas& canvas, TqvCustomGridViewInfo* view_info) {
    const InScope on_canvas(canvas_, &canvas);
    const InScope of_layout(view_info_, view_info);
    const InScope own_background(background_, QRegion());
    const auto paint = [&] {
        const SavedState saved(canvas);
        StartPainting();
        PaintContent();
        DrawBackground();
    };
    bool is_whole = false;
    Controller().BeforePaint();
    TryFinally([&] { is_whole = ViewInfo().WorkOnCells(paint); }, [this] { Controller().AfterPaint(); });
    return is_whole;
}

TCanvas& TqvCustomGridPainter::Canvas() const { return canvas_ ? *canvas_ : ViewInfo().Canvas(); }

TqvCustomGridViewInfo& TqvCustomGridPainter::ViewInfo() const {
    return view_info_ ? *view_info_ : GridView().ViewInfo();
}

// --- background

// The strips around the client bounds are filled beforehand, so that the parts in them need not cover them wholly.
void TqvCustomGridPainter::StartPainting() {
    const TRect site = ViewInfo().SiteClientBounds();
    background_ = ViewInfo().GetClientBounds().Intersected(site).ToQt();
    if (TqvCustomGridViewCellViewInfo* const selector = ViewInfo().DesignSelectorViewInfo())
        selector->Paint(Canvas());
    FillBackground(QRegion(site.ToQt()) - background_);
}

void TqvCustomGridPainter::ExcludeFromBackground(const TRect& rect) { background_ -= rect.ToQt(); }

void TqvCustomGridPainter::DrawBackground() { FillBackground(background_); }

void TqvCustomGridPainter::FillBackground(const QRegion& region) {
    if (region.isEmpty())
        return;
    TCanvas& canvas = Canvas();
    const TBitmap* const bitmap = ViewInfo().GetBackgroundBitmap();
    canvas.Brush = {};
    canvas.Brush.Color = ViewInfo().GetBackgroundColor();
    for (const QRect& rect : region)
        FillRectWithBitmap(canvas, TRect::FromQt(rect), bitmap);
}

void TqvCustomGridPainter::DrawFocusRect(TCanvas& canvas, const TRect& rect, bool hide_without_focus) {
    if (GridView().IsControlFocused())
        return canvas.DrawFocusRect(rect);
    if (hide_without_focus || rect.IsEmpty())
        return;
    const TRect inside = rect.Inflated(-1, -1);
    for (const QRect& edge : QRegion(rect.ToQt()) - (inside.IsEmpty() ? QRect() : inside.ToQt()))
        canvas.InvertRect(TRect::FromQt(edge));
}

// --- asking for paint

void TqvCustomGridPainter::Invalidate() { Site().Invalidate(); }
void TqvCustomGridPainter::InvalidateRect(const TRect& rect) { Site().InvalidateRect(rect, false); }
void TqvCustomGridPainter::InvalidateRegion(const QRegion& region) { Site().InvalidateRegion(region, false); }

}  // namespace kwv
