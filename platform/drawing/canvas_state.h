// What a canvas knows beside its public fields. Shared by the sources of TCanvas and by nobody else.
#pragma once

#include "platform/drawing/pixels.h"

#include <optional>

struct TCanvas::State {
    // What is saved and restored with the public fields.
    struct Place {
        std::optional<QRegion> Clip;
        TPoint WindowOrigin;
        TPoint ViewportOrigin;
        TPoint PenAt;
    };
    struct Saved {
        Place Now;
        TPen Pen;
        TBrush Brush;
        TFont Font;
        TColor TextBackground;
    };

    explicit State(QImage& target, std::optional<QRegion> boundary = {}) : Target(target), Boundary(boundary) {}

    int Scale() const { return std::max(1, qRound(Target.devicePixelRatio())); }
    QRect Whole() const { return {0, 0, Target.width() / Scale(), Target.height() / Scale()}; }
    TPoint Offset() const { return Now.ViewportOrigin - Now.WindowOrigin; }
    QRect ToDevice(const TRect& rect) const { return rect.MovedBy(Offset().X, Offset().Y).ToQt(); }

    void SetClip(std::optional<QRegion> clip);
    const QRegion& Visible();                       // both clips and the image's edges

    // These take device coordinates.
    void Fill(const QRect& area, const Ink& ink, RasterOp rop = ropPattern);
    void Fill(const QRegion& area, const Ink& ink, RasterOp rop = ropPattern);
    void DrawText(const TCanvas& canvas, const QRegion& clip, int x, int y, const QString& text);

    // Qt's painter, kept open and without a transform but the scale. Whoever changes more calls ForgetPainter.
    QPainter& PainterWith(const QRegion& clip);
    void ForgetPainter();

    QImage& Target;
    const std::optional<QRegion> Boundary;
    Place Now;
    std::vector<Saved> SavedStates;
    TFont PainterFont;                              // what the painter has, while it is known
    bool PainterKnown = false;

private:
    QRegion visible_;
    QRect visible_whole_;                           // the image for which it was worked out; empty: not yet
    QImage painted_;                                // the same pixels as the target's, without their scale
    QPainter painter_;
    QRegion painter_clip_;
};

std::optional<Ink> BrushInk(const TCanvas& canvas);   // none for a clear brush
RasterOp PenRop(PenMode mode);

// Calls with each piece of the area that the region leaves.
template <class Visit>
void ForEachPiece(const QRegion& visible, const QRect& area, Visit visit) {
    // The pieces stand in rows from top to bottom.
    const auto first = std::partition_point(visible.begin(), visible.end(),
                                            [&](const QRect& piece) { return piece.bottom() < area.top(); });
    for (auto piece = first; piece != visible.end() && piece->top() <= area.bottom(); ++piece)
        if (const QRect part = *piece & area; !part.isEmpty())
            visit(part);
}
