// Paints a whole view, from front to back: first the cells, and then the background wherever they have left room.
#pragma once

#include "library/grid/view/view_handler.h"
#include "platform/drawing/geometry.h"

#include <QRegion>

namespace kwv {

class TCanvas;

class TqvCustomGridPainter : public TqvGridViewHandler {
public:
    using TqvGridViewHandler::TqvGridViewHandler;

    // Paints the view's own layout, or another one of the same view. The canvas keeps its state. Answers false when
    // the layout is outdated, or a handler made it so.
    bool Paint(TCanvas& canvas, TqvCustomGridViewInfo* view_info = nullptr);
    // The canvas of the painting that is under way; outside of one, a canvas for measuring.
    TCanvas& Canvas() const;
    bool IsPaintingOn(const TCanvas& canvas) const { return canvas_ == &canvas; }
    // The layout that is being painted, or else the view's own.
    TqvCustomGridViewInfo& ViewInfo() const;

    // Says that a rectangle has been painted. Each call costs: make one for a row, not one for each cell.
    void ExcludeFromBackground(const TRect& rect);
    // Dotted while the grid has the focus. Without the focus it is an inverted frame, unless it is hidden then.
    virtual void DrawFocusRect(TCanvas& canvas, const TRect& rect, bool hide_without_focus);

    void Invalidate();
    void InvalidateRect(const TRect& rect);
    void InvalidateRegion(const QRegion& region);

protected:
    // The steps of Paint, in this order.
    virtual void StartPainting();
    virtual void PaintContent() {}
    virtual void DrawBackground();

private:
    void FillBackground(const QRegion& region);

    TCanvas* canvas_ = nullptr;
    TqvCustomGridViewInfo* view_info_ = nullptr;
    QRegion background_;
};

}  // namespace kwv
