// The glyphs, widths and pixels of a font's Latin letters, kept once they are known. Of letters of other scripts that
// never join, the widths alone.
//
// Qt shapes a text each time it measures or draws it, which takes longer than setting the pixels. The fonts of a canvas
// have neither kerning nor ligatures, so for these letters shaping only ever finds the same glyph and the same advance.
// A text with any other character is left to Qt.
#pragma once

#include "platform/drawing/font.h"
#include "platform/drawing/letter_stamp.h"

#include <QFontMetricsF>
#include <QGlyphRun>
#include <array>
#include <map>
#include <optional>
#include <unordered_map>

namespace kwv {

class FontLetters {
public:
    static FontLetters& Of(const TFont& font);
    explicit FontLetters(const QFont& font);

    int AverageWidth() const { return average_width_; }  // Qt would read it from the font's file each time
    // None unless the widths of all its letters are kept.
    std::optional<int> Width(QStringView text);
    // Sets the pixels that drawText would, in the painter's pen. Answers false when it has left the text to that.
    bool Draw(QPainter& painter, QPoint on_baseline, QStringView text);
    // The same without a painter, on the image of a canvas. Place and clip aren't scaled yet.
    bool Stamp(QImage& image, int scale, const QRegion& clip, QPoint on_baseline, QStringView text, QRgb color);

private:
    struct Letter {
        quint32 Glyph = 0;  // 0: it isn't kept
        qreal Advance = 0;
    };
    static constexpr char16_t End = 0x180;  // of Latin Extended-A

    struct KeptStamp {
        bool IsTried = false;
        std::optional<LetterStamp> Stamp;
    };

    const Letter* Find(QChar character) const;
    std::optional<qreal> Advance(QChar character);
    std::optional<LetterStamp> TakeStamp(QChar character, int scale);

    std::array<Letter, End> letters_;
    std::map<int /*scale*/, std::array<KeptStamp, End>> stamps_;
    QFontMetricsF metrics_;
    std::unordered_map<char16_t, qreal> other_advances_;
    QGlyphRun run_;
    int average_width_;
    int pixel_size_;
    bool has_lines_;  // below or through the text
};

}  // namespace kwv
