#include "platform/drawing/letter_stamp.h"

#include "platform/drawing/pixels.h"

#include <QPainter>

namespace kwv {

namespace {

// The four channels of a pixel, each with 16 bits to grow into.
constexpr std::uint64_t Channels = 0x00FF'00FF'00FF'00FF;
std::uint64_t Spread(QRgb pixel) { return (pixel | std::uint64_t(pixel) << 24) & Channels; }
QRgb Gather(std::uint64_t wide) { return QRgb(wide | wide >> 24); }

// All channels times share / 255, rounded as Qt does.
std::uint64_t Share(std::uint64_t wide, unsigned share) {
    constexpr std::uint64_t Half = 0x0080'0080'0080'0080;
    wide *= share;
    return (wide + (wide >> 8 & Channels) + Half) >> 8 & Channels;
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
        const std::size_t before = stamp.dots_.size();
        for (int x = -reach; x < reach; ++x)
            if (const int covered = qGreen(row[x]); covered > 0) {
                stamp.dots_.push_back({std::int16_t(x), std::uint8_t(covered)});
                stamp.bounds_ |= QRect(x, y, 1, 1);
            }
        if (const std::size_t count = stamp.dots_.size() - before)
            stamp.rows_.push_back({std::int16_t(y), std::int16_t(count)});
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
    const qsizetype row_length = image.bytesPerLine() / qsizetype(sizeof(QRgb));
    QRgb* const pixels = PixelRow(image, 0);
    const std::uint64_t ink = Spread(color);
    const Dot* dot = dots_.data();
    for (const Row row : rows_) {
        const qsizetype start = (origin.y() + row.Y) * row_length + origin.x();
        for (const Dot* const end = dot + row.Count; dot != end; ++dot) {
            if (!is_whole && !seen.contains(dot->X, row.Y))
                continue;
            QRgb& pixel = pixels[start + dot->X];
            pixel = Gather(Share(ink, dot->Coverage) + Share(Spread(pixel), 255 - dot->Coverage));
        }
    }
}

}  // namespace kwv
