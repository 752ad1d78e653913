// GIFs read and written beside giflib; colours reduced beside Qt.
#include "benchmarks/support/figures.h"
#include "imaging/gif/color_reduction.h"
#include "imaging/gif/gif_image.h"
#include "platform/base/stream.h"
#include "platform/drawing/pixels.h"
#include "tests/imaging/gif/giflib.h"

#include <QGuiApplication>
#include <random>

using namespace kwv;

namespace {

// Like a photograph: soft shades, some edges, and the grain of a sensor.
QImage Photograph(int width, int height) {
    std::mt19937 random(1);
    QImage scene(width / 16, height / 16, QImage::Format_RGB32);
    scene.fill(QColor(120, 140, 160));
    QPainter painter(&scene);
    painter.setPen(Qt::NoPen);
    const auto below = [&random](int limit) { return int(random() % unsigned(limit)); };
    for (int i = 0; i < 60; ++i) {
        const QPointF middle(below(scene.width()), below(scene.height()));
        const int size = scene.width() / 12 + below(scene.width() / 4);
        QRadialGradient shade(middle, size);
        shade.setColorAt(0, QColor(below(256), below(256), below(256), 220));
        shade.setColorAt(i % 3 == 0 ? 0.95 : 0.2, QColor(below(256), below(256), below(256), 120));
        shade.setColorAt(1, Qt::transparent);
        painter.fillRect(scene.rect(), shade);
    }
    painter.end();
    QImage photograph = scene.scaled(width, height, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    photograph.convertTo(QImage::Format_RGB32);
    const auto grained = [](int value, unsigned grain) { return std::clamp(value + int(grain % 8) - 4, 0, 255); };
    for (int y = 0; y < height; ++y)
        for (QRgb& pixel : std::span(PixelRow(photograph, y), std::size_t(width))) {
            const unsigned grain = random();
            pixel = qRgb(grained(qRed(pixel), grain), grained(qGreen(pixel), grain >> 8),
                         grained(qBlue(pixel), grain >> 16));
        }
    return photograph;
}

double MeanError(const QImage& before, const QImage& after) {
    const QImage colors = after.convertToFormat(QImage::Format_RGB32);
    double sum = 0;
    for (int y = 0; y < before.height(); ++y)
        for (int x = 0; x < before.width(); ++x) {
            const QRgb one = PixelRow(before, y)[x], other = PixelRow(colors, y)[x];
            sum += std::hypot(qRed(one) - qRed(other), qGreen(one) - qGreen(other), qBlue(one) - qBlue(other));
        }
    return sum / before.width() / before.height();
}

void CompareReduction() {
    const QImage photograph = Photograph(4000, 3000);
    const TBitmap bitmap(photograph);
    const auto ours = [&] { return ReduceColors(bitmap, TReductionMethod::Histogram); };
    const auto qt = [&] { return photograph.convertToFormat(QImage::Format_Indexed8); };
    Figure("12 megapixels to 256 colours, to Qt", Ratio(ours, qt), AtMost(0.5));
    Figure("  mean error of a colour, to Qt's", MeanError(photograph, ours().ToImage()) / MeanError(photograph, qt()),
           AtMost(1));
}

void CompareFiles(const char* kind, const QImage& indexes) {
    const PlainGif plain{indexes.size(), indexes.colorTable(), {{{}, indexes}}};
    const QByteArray file = WriteWithGiflib(plain);
    const auto read = [&file] {
        TMemoryStream stream(file);
        TGIFImage gif;
        gif.LoadFromStream(stream);
    };
    const TBitmap bitmap(indexes);
    const auto write = [&bitmap] {
        TGIFImage gif;
        gif.Assign(bitmap);
        TMemoryStream stream;
        gif.SaveToStream(stream);
    };
    const auto name = [kind](const char* work) {
        return QByteArray(work) + " 6 megapixels of " + kind + ", to giflib";
    };
    Figure(name("reading").constData(), Ratio(read, [&] { OpenWithGiflib(file); }, 11), AtMost(0.8));
    Figure(name("writing").constData(), Ratio(write, [&] { WriteWithGiflib(plain); }, 11), AtMost(0.8));
}

// Flat areas with something like text, as on a screen.
QImage Screenshot(int width, int height) {
    std::mt19937 random(1);
    QImage screen(width, height, QImage::Format_Indexed8);
    screen.setColorTable(QList<QRgb>(256, NoAlpha));
    screen.fill(255);
    for (int i = 0; i < 20000; ++i) {
        const int x = int(random() % unsigned(width - 8)), y = int(random() % unsigned(height - 8));
        for (int row = 0; row < 8; ++row)
            std::fill_n(screen.scanLine(y + row) + x + random() % 4, random() % 4, std::uint8_t(i % 20));
    }
    return screen;
}

}  // namespace

int main(int argc, char** argv) {
    QGuiApplication application(argc, argv);
    CompareFiles("a photograph", ReduceColors(TBitmap(Photograph(3000, 2000)), TReductionMethod::Histogram).Indexes());
    CompareFiles("a screen", Screenshot(3000, 2000));
    CompareReduction();
    return ExitCode();
}
