#include "library/foundation/drawing/rotation.h"

namespace kwv {

namespace {

Rotation Back(Rotation rotation) {
    switch (rotation) {
        case Rotation::Left: return Rotation::Right;
        case Rotation::Right: return Rotation::Left;
        default: return rotation;
    }
}

// Where a part of a picture begins when the whole is turned.
TPoint TurnedCorner(const TRect& part, TSize whole, Rotation rotation) {
    switch (rotation) {
        case Rotation::Left: return {part.Top, whole.Width - part.Right};
        case Rotation::Right: return {whole.Height - part.Bottom, part.Left};
        case Rotation::Half: return {whole.Width - part.Right, whole.Height - part.Bottom};
        default: return part.TopLeft();
    }
}

}  // namespace

QImage Rotated(const QImage& picture, Rotation rotation, bool flip) {
    constexpr int Degrees[] = {0, -90, 90, 180};  // clockwise
    const QImage turned = picture.transformed(QTransform().rotate(Degrees[std::size_t(rotation)]));
    return flip ? turned.mirrored() : turned;
}

void RotateBitmap(TBitmap& bitmap, Rotation rotation, bool flip) {
    if (bitmap.IsEmpty() || (rotation == Rotation::None && !flip))
        return;
    const QImage turned = Rotated(bitmap.ToImage(), rotation, flip);
    bitmap.SetSize(turned.width(), turned.height());
    bitmap.SetPixels(TBitmap(turned).Pixels());
}

void DrawRotated(TCanvas& canvas, const TRect& rect, Rotation rotation,
                 const std::function<void(TCanvas& canvas, const TRect& rect)>& draw) {
    if (rotation == Rotation::None)
        return draw(canvas, rect);
    // Only what lies on the canvas is turned: one may zoom into a drawing.
    const TRect part = rect.Intersected(RectFromBounds(-canvas.ToDevice({}), canvas.Size()));
    if (part.IsEmpty())
        return;
    const TRect all{0, 0, part.Width(), part.Height()};
    QImage picture = canvas.MakeBuffer({all.Right, all.Bottom});
    TCanvas(picture).CopyRect(all, canvas, part);
    picture = Rotated(picture, Back(rotation));
    {
        TCanvas turned(picture);
        turned.Pen = canvas.Pen;
        turned.Brush = canvas.Brush;
        turned.Font = canvas.Font;
        turned.TextBackground = canvas.TextBackground;
        const TSize size{rect.Width(), rect.Height()};
        turned.SetWindowOrigin(TurnedCorner(part.MovedBy(-rect.TopLeft()), size, Back(rotation)));
        draw(turned,
             rotation == Rotation::Half ? TRect{0, 0, size.Width, size.Height} : TRect{0, 0, size.Height, size.Width});
    }
    canvas.DrawImage(part, Rotated(picture, rotation), all);
}

}  // namespace kwv
