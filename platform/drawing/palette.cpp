#include "platform/drawing/palette.h"

#include "platform/drawing/pixels.h"

#include <unordered_set>

namespace kwv {

namespace {

constexpr std::array<QRgb, 2> BlackAndWhite = {0xFF000000, 0xFFFFFFFF};
constexpr std::array<QRgb, 16> SixteenColors = {0xFF000000, 0xFF800000, 0xFF008000, 0xFF808000, 0xFF000080, 0xFF800080,
                                                0xFF008080, 0xFFC0C0C0, 0xFF808080, 0xFFFF0000, 0xFF00FF00, 0xFFFFFF00,
                                                0xFF0000FF, 0xFFFF00FF, 0xFF00FFFF, 0xFFFFFFFF};

// Six levels of each channel, and 40 greys between them.
QList<QRgb> ManyColors() {
    QList<QRgb> colors;
    for (int i = 0; i < 216; ++i)
        colors.push_back(qRgb(i / 36 * 51, i / 6 % 6 * 51, i % 6 * 51));
    for (int i = 1; i <= 40; ++i)
        colors.push_back(qRgb(i * 6, i * 6, i * 6));
    return colors;
}

// In the order in which they appear; nothing when there are more than the limit.
QList<QRgb> OwnColors(const QImage& pixels, int limit) {
    QList<QRgb> colors;
    std::unordered_set<QRgb> seen;
    for (int y = 0; y < pixels.height(); ++y)
        for (const QRgb pixel : std::span(PixelRow(pixels, y), std::size_t(pixels.width()))) {
            const QRgb color = pixel | NoAlpha;
            if ((!colors.isEmpty() && color == colors.last()) || !seen.insert(color).second)
                continue;
            if (colors.size() == limit)
                return {};
            colors.push_back(color);
        }
    return colors;
}

int Distance(QRgb one, QRgb other) {
    const int red = qRed(one) - qRed(other), green = qGreen(one) - qGreen(other), blue = qBlue(one) - qBlue(other);
    return red * red + green * green + blue * blue;
}

// Looks up the nearest colour, and remembers what it has found. A photograph has more colours than that, so each is
// compared only with those that can be nearest to some colour in the same small cube.
class ColorFinder {
public:
    explicit ColorFinder(const QList<QRgb>& palette) : palette_(palette) {}

    std::uint8_t IndexOf(QRgb color) {
        Found& found = found_[(color * 0x9E3779B1u) >> 20];
        if (found.Color != color)
            found = {color, Find(color)};
        return found.Index;
    }

private:
    struct Found {
        QRgb Color = 0;  // none: colours come with their highest byte set
        std::uint8_t Index = 0;
    };
    static constexpr int Side = 16, Cubes = 256 / Side;

    std::uint8_t Find(QRgb color) {
        const int cube = qRed(color) / Side * Cubes * Cubes + qGreen(color) / Side * Cubes + qBlue(color) / Side;
        std::vector<std::uint8_t>& near = near_[std::size_t(cube)];
        if (near.empty())
            near = NearCubeOf(color);
        return *std::ranges::min_element(near, {}, [&](std::uint8_t i) { return Distance(palette_[i], color); });
    }

    std::vector<std::uint8_t> NearCubeOf(QRgb color) const {
        const auto middle = [](int channel) { return channel / Side * Side + Side / 2; };
        const QRgb from = qRgb(middle(qRed(color)), middle(qGreen(color)), middle(qBlue(color)));
        // From the middle to a colour of the cube it is half a diagonal at most. By so much one of the palette comes
        // nearer, and the nearest goes away.
        const double diagonal = std::sqrt(3.0) * Side;
        const double reach = std::sqrt(Distance(palette_[NearestColor(palette_, from)], from)) + diagonal;
        std::vector<std::uint8_t> near;
        for (int i = 0; i < palette_.size(); ++i) {
            const QRgb found = palette_[i];  // of equal ones the first counts
            if (Distance(found, from) <= reach * reach && palette_.indexOf(found) == i)
                near.push_back(std::uint8_t(i));
        }
        return near;
    }

    const QList<QRgb>& palette_;
    std::vector<Found> found_ = std::vector<Found>(4096);
    std::vector<std::vector<std::uint8_t>> near_ = std::vector<std::vector<std::uint8_t>>(Cubes * Cubes * Cubes);
};

}  // namespace

QList<QRgb> PaletteFor(const QImage& pixels, int bits) {
    if (bits == 1)
        return {BlackAndWhite.begin(), BlackAndWhite.end()};
    const int size = 1 << bits;
    QList<QRgb> colors = pixels.isNull() ? QList<QRgb>() : OwnColors(pixels, size);
    if (!colors.isEmpty()) {
        colors.resize(size, NoAlpha);
        return colors;
    }
    return bits == 4 ? QList<QRgb>(SixteenColors.begin(), SixteenColors.end()) : ManyColors();
}

int NearestColor(const QList<QRgb>& palette, QRgb color) {
    const auto nearer = [color](QRgb one, QRgb other) { return Distance(one, color) < Distance(other, color); };
    return int(std::min_element(palette.begin(), palette.end(), nearer) - palette.begin());
}

QImage MatchPalette(const QImage& pixels, const QList<QRgb>& palette, const QImage& indexes_before) {
    QImage indexes = indexes_before.isNull() ? QImage(pixels.size(), QImage::Format_Indexed8) : indexes_before;
    indexes.setColorTable(palette);
    const bool has_before = !indexes_before.isNull();
    ColorFinder nearest(palette);
    for (int y = 0; y < pixels.height(); ++y) {
        const QRgb* const row = PixelRow(pixels, y);
        std::uint8_t* const index = indexes.scanLine(y);
        for (int x = 0; x < pixels.width(); ++x) {
            const QRgb color = row[x] | NoAlpha;
            if (!has_before || palette[index[x]] != color)
                index[x] = nearest.IndexOf(color);
        }
    }
    return indexes;
}

}  // namespace kwv
