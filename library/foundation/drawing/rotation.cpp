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
    if (rect.IsEmpty())
        return;
    const TRect whole{0, 0, rect.Width(), rect.Height()};
    QImage picture = canvas.MakeBuffer({whole.Right, whole.Bottom});
    TCanvas(picture).CopyRect(whole, canvas, rect);
    picture = Rotated(picture, Back(rotation));
    {
        TCanvas turned(picture);
        turned.Pen = canvas.Pen;
        turned.Brush = canvas.Brush;
        turned.Font = canvas.Font;
        turned.TextBackground = canvas.TextBackground;
        draw(turned, {0, 0, turned.Size().Width, turned.Size().Height});
    }
    canvas.DrawImage(rect, Rotated(picture, rotation), whole);
}

}  // namespace kwv
