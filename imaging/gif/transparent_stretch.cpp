#include "imaging/gif/transparent_stretch.h"

namespace kwv {

void TransparentStretchBitmap(TCanvas& canvas, const TBitmap& bitmap, TColor transparent, TRect target, TRect part) {
    if (bitmap.IsEmpty())
        return;
    if (target.Width() < 1)
        target.Right = target.Left + bitmap.Width();
    if (target.Height() < 1)
        target.Bottom = target.Top + bitmap.Height();
    if (part.IsEmpty())
        part = {0, 0, bitmap.Width(), bitmap.Height()};
    const QImage image = bitmap.ToImage();
    if (transparent == clNone)
        return canvas.DrawImage(target, image, part);
    if (bitmap.Format() == PixelFormat::Bit1) {
        transparent = clWhite;
    } else if (transparent == clDefault) {
        const QRgb corner = image.pixel(0, image.height() - 1);
        transparent = Rgb(qRed(corner), qGreen(corner), qBlue(corner));
    }
    canvas.DrawTransparent(target, image.copy(part.ToQt()), transparent);
}

}  // namespace kwv
