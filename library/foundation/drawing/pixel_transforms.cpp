#include "library/foundation/drawing/pixel_transforms.h"

#include "platform/drawing/pixels.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

int ToByte(double value) { return int(std::clamp<std::int64_t>(RoundHalfEven(value), 0, 255)); }

template <class Change>
QRgb WithColors(QRgb pixel, Change change) {
    return qRgba(change(qRed(pixel)), change(qGreen(pixel)), change(qBlue(pixel)), qAlpha(pixel));
}

QRgb Weighted(QRgb pixel, double red, double green, double blue) {
    const int grey = ToByte(red * qRed(pixel) + green * qGreen(pixel) + blue * qBlue(pixel));
    return qRgba(grey, grey, grey, qAlpha(pixel));
}
QRgb Grey(QRgb pixel) { return Weighted(pixel, 0.299, 0.587, 0.114); }

QRgb Faded(QRgb pixel) {
    if (qAlpha(pixel) == 255)
        return WithColors(pixel, [](int value) { return value + MulDiv(255 - value, 3, 10); });
    const auto thinned = [](int value) { return MulDiv(value, 200, 255); };
    return qRgba(thinned(qRed(pixel)), thinned(qGreen(pixel)), thinned(qBlue(pixel)), thinned(qAlpha(pixel)));
}

QRgb Disabled(QRgb pixel) {
    constexpr int VeilAlpha = 192, Strength = 238;
    const QRgb shadow = ToPixel(clBtnShadow);
    return BlendPixel(qRgba(qRed(shadow), qGreen(shadow), qBlue(shadow), VeilAlpha), Grey(pixel), Strength);
}

}  // namespace

QRgb Transformed(QRgb pixel, PixelTransform transform) {
    switch (transform) {
        case PixelTransform::Fade: return Faded(pixel);
        case PixelTransform::Disable: return Disabled(pixel);
        case PixelTransform::Grey: return Grey(pixel);
        case PixelTransform::LuminanceGrey: return Weighted(pixel, 0.0729, 0.7146, 0.2125);
        case PixelTransform::AverageGrey: break;
    }
    const int average = (qRed(pixel) + qGreen(pixel) + qBlue(pixel)) / 3;
    return WithColors(pixel, [average](int) { return average; });
}

void TransformPixels(QImage& picture, PixelTransform transform) {
    for (int y = 0; y < picture.height(); ++y)
        for (QRgb& pixel : std::span(PixelRow(picture, y), std::size_t(picture.width())))
            if (pixel != 0)
                pixel = Transformed(pixel, transform);
}

QRgb BlendPixel(QRgb source, QRgb there, int alpha) {
    const double share = alpha / 255.0;
    const double uncovered = 1 - share * qAlpha(source) / 255;
    const auto mixed = [&](int from, int below) { return ToByte(share * from + uncovered * below); };
    return qRgba(mixed(qRed(source), qRed(there)), mixed(qGreen(source), qGreen(there)),
                 mixed(qBlue(source), qBlue(there)), mixed(qAlpha(source), qAlpha(there)));
}

}  // namespace kwv
