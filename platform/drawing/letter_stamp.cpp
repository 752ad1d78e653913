#include "platform/drawing/letter_stamp.h"

#include "platform/drawing/pixels.h"

#include <QPainter>

namespace kwv {

namespace {

// All four channels times share / 255, rounded as Qt does. Each has 16 bits to grow into.
QRgb Share(QRgb pixel, unsigned share) {
    constexpr std::uint64_t Channels = 0x00FF'00FF'00FF'00FF, Half = 0x0080'0080'0080'0080;
    std::uint64_t wide = ((pixel | std::uint64_t(pixel) << 24) & Channels) * share;
    wide = (wide + (wide >> 8 & Channels) + Half) >> 8 & Channels;
    return QRgb(wide | wide >> 24);
}

}  // namespace

// White on black shows the coverage. Two other colours show whether that is all there is to the letter.
std::optional<LetterStamp> LetterStamp::Take(int reach, const std::function<void(QPainter&)>& draw) {
    const QPoint origin(reach, reach);
    const auto sheet = [&](QRgb paper) {
        QImage image(2 * reach, 2 * reach, QImage::Format_RGB32);
        image.fill(paper);
        return image;
    };
    const auto drawn_by_qt = [&](QRgb paper, QRgb ink) {
        QImage image = sheet(paper);
        QPainter painter(&image);
        painter.translate(origin);
        painter.setPen(QColor(ink));
        draw(painter);
        painter.end();
        return image;
    };

    LetterStamp stamp;
    const QImage coverage = drawn_by_qt(qRgb(0, 0, 0), qRgb(255, 255, 255));
    for (int y = -reach; y < reach; ++y) {
        const QRgb* const row = PixelRow(coverage, reach + y) + reach;
        for (int x = -reach; x < reach; ++x)
            if (const int covered = qGreen(row[x]); covered > 0) {
                stamp.dots_.push_back({std::int16_t(x), std::int16_t(y), std::uint8_t(covered)});
                stamp.bounds_ |= QRect(x, y, 1, 1);
            }
    }
    const bool may_be_cut = !stamp.dots_.empty() && !coverage.rect().contains(stamp.bounds_.translated(origin), true);

    constexpr QRgb Paper = qRgb(250, 131, 17), Ink = qRgb(43, 98, 201);
    QImage pressed = sheet(Paper);
    stamp.Press(pressed, pressed.rect(), origin, Ink);
    if (may_be_cut || pressed != drawn_by_qt(Paper, Ink))
        return {};
    return stamp;
}

void LetterStamp::Press(QImage& image, const QRect& clip, QPoint origin, QRgb color) const {
    const QRect seen = bounds_ & clip.translated(-origin);
    if (seen.isEmpty())
        return;
    const bool is_whole = seen == bounds_;
    QRgb* const pixels = PixelRow(image, 0);
    const qsizetype next_row = image.bytesPerLine() / qsizetype(sizeof(QRgb));
    for (const auto [x, y, covered] : dots_) {
        if (!is_whole && !seen.contains(x, y))
            continue;
        QRgb& pixel = pixels[(origin.y() + y) * next_row + origin.x() + x];
        pixel = Share(color, covered) + Share(pixel, 255 - covered);
    }
}

}  // namespace kwv
