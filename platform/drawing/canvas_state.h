// What a canvas knows beside its public fields. For the sources of TCanvas only.
//
// Shapes are worked out in logical device pixels; only what writes pixels or talks to Qt knows the scale.
#pragma once

#include "platform/drawing/pixels.h"

#include <optional>

namespace kwv {

struct TCanvas::State {
    // What is saved and restored beside the public fields.
    struct Place {
        std::optional<QRegion> Clip;
        TPoint WindowOrigin;
        TPoint ViewportOrigin;
        TPoint PenAt;
    };
    struct Saved {
        Place Where;
        TPen Pen;
        TBrush Brush;
        TFont Font;
        TColor TextBackground;
    };
    // Between BeginPath and EndPath lines and shapes are gathered here.
    struct Path {
        // No window goes beyond it. One may shape a window that is larger than the canvas.
        static constexpr QRect Reach{QPoint(-32768, -32768), QPoint(32767, 32767)};
        bool IsOpen = false;
        QRegion Inside;
        QPolygon Figure;  // the lines that still go on
        void AddLine(QPoint from, QPoint to);
        void EndFigure();
    };

    State(QImage& target, std::optional<QRegion> boundary);

    int Scale() const { return std::max(1, qRound(Target.devicePixelRatio())); }
    QRect Whole() const { return {0, 0, Target.width() / Scale(), Target.height() / Scale()}; }
    TPoint Offset() const { return Now.ViewportOrigin - Now.WindowOrigin; }
    QRect ToDevice(const TRect& rect) const { return rect.MovedBy(Offset()).ToQt(); }
    QPolygon ToDevice(std::span<const TPoint> points) const;

    const QRegion& Visible();  // both clips and the image's edges
    void SetPlace(Place place);
    void SetClip(std::optional<QRegion> clip);

    void Fill(const QRect& area, const Ink& ink, RasterOp rop = ropPattern);
    void Fill(const QRegion& area, const Ink& ink, RasterOp rop = ropPattern);
    // The part of a shape that can still show, with a pen along its edge. Only that is worked out, so that one may zoom
    // into a drawing. A path takes all that a window can show.
    QRect WithinReach(const QRect& shape, int pen_width);
    // What can be seen of a line with a wide pen, which is a square that runs along it.
    QRegion Thickened(std::span<const QRect> line, int width);
    void DrawShape(const TCanvas& canvas, const QRegion& inside, const QRegion& outline);
    // Calls write(row, picture, x, y) with each visible run of the target and as many pixels of the picture.
    template <class Write>
    void Transfer(const TRect& target, const QImage& picture, const TRect& part, Write write);
    // The picture in a canvas's pixels; its own alpha counts only where asked.
    void Blend(const TRect& target, const QImage& picture, const TRect& part, int alpha, bool per_pixel);
    void DrawText(const TCanvas& canvas, const QRegion& clip, TPoint at, const QString& whole);

    // Qt's painter, kept open, clipped, and in device coordinates.
    QPainter& PainterWith(const QRegion& clip);

    QImage& Target;
    const std::optional<QRegion> Boundary;
    Place Now;
    std::vector<Saved> SavedStates;
    Path Gathered;
    const QFont* PainterFont = nullptr;  // what the painter has, with this colour
    TColor PainterColor = clNone;
    bool PainterIsLent = false;  // somebody else has changed it

private:
    std::optional<QRegion> visible_;
    QRect visible_whole_;  // the image for which it was worked out
    QImage painted_;       // the target's pixels, without their scale
    QPainter painter_;
    std::optional<QRegion> painter_clip_;
};

inline QRect Scaled(const QRect& rect, int scale) { return {rect.topLeft() * scale, rect.size() * scale}; }
std::optional<Ink> BrushInk(const TCanvas& canvas);  // none for a clear brush
std::optional<Ink> PenInk(const TCanvas& canvas);
RasterOp PenRop(PenMode mode);

// Calls with each piece of the area that the region leaves.
template <class Visit>
void ForEachPiece(const QRegion& region, const QRect& area, Visit visit) {
    // The pieces stand in rows from top to bottom.
    const auto first = std::partition_point(region.begin(), region.end(),
                                            [&](const QRect& piece) { return piece.bottom() < area.top(); });
    for (auto piece = first; piece != region.end() && piece->top() <= area.bottom(); ++piece)
        if (const QRect part = *piece & area; !part.isEmpty())
            visit(part);
}

}  // namespace kwv
