#include "library/foundation/drawing/resampling.h"

#include "platform/drawing/pixels.h"

#include <numbers>

namespace kwv {

namespace {

constexpr double Radius = 3;
constexpr int FullWeight = 256;

struct Tap {
    int Source;
    int Weight;
};
using Taps = std::vector<Tap>;  // what one new pixel is made of: weights that add up to the full one

double Sinc(double x) { return x == 0 ? 1 : std::sin(std::numbers::pi * x) / (std::numbers::pi * x); }
double Lanczos(double x) { return std::abs(x) < Radius ? Sinc(x) * Sinc(x / Radius) : 0; }

// Outside the picture it is mirrored, as often as it takes.
int Reflected(int position, int size) {
    while (position < 0 || position >= size)
        position = position < 0 ? -position : 2 * size - 1 - position;
    return position;
}

Taps TapsAround(double center, double width, int size) {
    const int first = int(std::floor(center - Radius * width)), last = int(std::ceil(center + Radius * width));
    const auto share = [&](int at) { return Lanczos((center - at) / width); };
    double all = 0;
    for (int at = first; at <= last; ++at)
        all += share(at);
    // Rounding the sums, not each weight, leaves nothing over.
    Taps taps;
    double so_far = 0;
    for (int at = first, given = 0; at <= last; ++at) {
        so_far += share(at);
        const int weight = int(std::lrint(so_far / all * FullWeight)) - given;
        if (weight != 0)
            taps.push_back({Reflected(at, size), weight});
        given += weight;
    }
    return taps;
}

// For the new pixels from one position to another.
std::vector<Taps> TapsFor(int size, int new_size, int from, int to) {
    const bool ends_meet = size > 1 && new_size > 1;  // first and last pixel stay where they are
    const double scale = ends_meet ? double(new_size - 1) / (size - 1) : double(new_size) / size;
    std::vector<Taps> taps;
    for (int i = from; i < to; ++i)
        taps.push_back(TapsAround(ends_meet ? i / scale : (size - 1) / 2.0, std::max(1.0, 1 / scale), size));
    return taps;
}

template <class PixelAt>
QRgb Sum(const Taps& taps, PixelAt pixel_at) {
    int blue = 0, green = 0, red = 0, alpha = 0;
    for (const Tap& tap : taps) {
        const QRgb pixel = pixel_at(tap.Source);
        blue += qBlue(pixel) * tap.Weight;
        green += qGreen(pixel) * tap.Weight;
        red += qRed(pixel) * tap.Weight;
        alpha += qAlpha(pixel) * tap.Weight;
    }
    const int covered = std::clamp(alpha / FullWeight, 0, 255);
    const auto color = [covered](int sum) { return std::clamp(sum / FullWeight, 0, covered); };  // premultiplied
    return qRgba(color(red), color(green), color(blue), covered);
}

}  // namespace

QImage StretchLanczos3(const QImage& picture, TSize size, const TRect& part) {
    if (picture.isNull() || part.IsEmpty())
        return {};
    const auto format = picture.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32;
    const QImage source = picture.convertToFormat(format);

    const std::vector<Taps> columns = TapsFor(source.width(), size.Width, part.Left, part.Right);
    const std::vector<Taps> rows = TapsFor(source.height(), size.Height, part.Top, part.Bottom);
    std::vector<bool> is_needed(std::size_t(source.height()));
    for (const Taps& taps : rows)
        for (const Tap& tap : taps)
            is_needed[std::size_t(tap.Source)] = true;

    QImage across(part.Width(), source.height(), format);
    for (int y = 0; y < across.height(); ++y) {
        if (!is_needed[std::size_t(y)])
            continue;
        const QRgb* const row = PixelRow(source, y);
        for (int x = 0; x < across.width(); ++x)
            PixelRow(across, y)[x] = Sum(columns[std::size_t(x)], [row](int from) { return row[from]; });
    }

    QImage stretched(part.Width(), part.Height(), format);
    for (int y = 0; y < stretched.height(); ++y)
        for (int x = 0; x < stretched.width(); ++x)
            PixelRow(stretched, y)[x] =
                Sum(rows[std::size_t(y)], [&across, x](int from) { return PixelRow(std::as_const(across), from)[x]; });
    return stretched;
}

void DrawSmoothly(TCanvas& canvas, const TRect& rect, const QImage& picture, int alpha) {
    const TRect whole{0, 0, rect.Width(), rect.Height()};
    if (picture.width() == whole.Right && picture.height() == whole.Bottom)
        return canvas.AlphaBlend(rect, picture, whole, alpha, true);
    const TPoint origin = canvas.ToDevice(rect.TopLeft());
    const QRect sheet(0, 0, canvas.Size().Width, canvas.Size().Height);
    const TRect part = TRect::FromQt((canvas.ClipRegion() & sheet).boundingRect()).MovedBy(-origin).Intersected(whole);
    const QImage stretched = StretchLanczos3(picture, {whole.Right, whole.Bottom}, part);
    canvas.AlphaBlend(part.MovedBy(rect.TopLeft()), stretched, {0, 0, part.Width(), part.Height()}, alpha, true);
}

}  // namespace kwv
