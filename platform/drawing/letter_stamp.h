// The pixels that one letter covers, and how far. Setting them takes a fraction of the time that Qt needs to find them.
#pragma once

#include <QImage>
#include <functional>
#include <optional>
#include <vector>

class QPainter;

namespace kwv {

class LetterStamp {
public:
    // Has the letter drawn in the painter's pen, at most so many pixels away from the painter's origin. Answers none
    // where a stamp would set other pixels than Qt: for a coloured letter, or a font that is blended with a gamma.
    static std::optional<LetterStamp> Take(int reach, const std::function<void(QPainter&)>& draw);

    // The clip lies inside the image, which is a canvas's.
    void Press(QImage& image, const QRect& clip, QPoint origin, QRgb color) const;

private:
    struct Dot {
        std::int16_t X;  // from the origin, as the row's Y
        std::uint8_t Coverage;
    };
    struct Row {
        std::int16_t Y, Count;
    };

    std::vector<Row> rows_;
    std::vector<Dot> dots_;  // of one row after the other
    QRect bounds_;           // of the dots
};

}  // namespace kwv
