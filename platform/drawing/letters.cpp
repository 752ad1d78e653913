#include "platform/drawing/letters.h"

#include "platform/drawing/canvas_state.h"

#include <QCoreApplication>
#include <QPainter>
#include <QRawFont>
#include <QVarLengthArray>
#include <unordered_map>

namespace kwv {

namespace {

// A raw font holds its font engine, and must let go of that before the application ends.
std::unordered_map<const QFont*, FontLetters>& Kept() {
    static std::unordered_map<const QFont*, FontLetters> kept;
    if (kept.empty())
        qAddPostRoutine([] { kept.clear(); });
    return kept;
}

// Greek, Cyrillic, kana, Han and Hangul syllables.
bool NeverJoins(QChar character) {
    const char16_t code = character.unicode();
    return ((code >= 0x370 && code < 0x530) || (code >= 0x3041 && code < 0x3100) || (code >= 0x3400 && code < 0xA000) ||
            (code >= 0xAC00 && code < 0xD7A4)) &&
           character.isLetter();
}

}  // namespace

FontLetters& FontLetters::Of(const TFont& font) {
    const QFont& made = ToQt(font);
    return Kept().try_emplace(&made, made).first->second;
}

// A letter that the font lacks comes from another one, which only Qt can choose.
FontLetters::FontLetters(const QFont& font)
    : metrics_(font), average_width_(QFontMetrics(font).averageCharWidth()), pixel_size_(font.pixelSize()),
      has_lines_(font.underline() || font.strikeOut()) {
    const QRawFont raw = QRawFont::fromFont(font);
    if (!raw.isValid())
        return;
    run_.setRawFont(raw);
    for (char16_t code = 0; code < End; ++code) {
        const QChar character(code);
        Letter& letter = letters_[code];
        int count = 1;
        QPointF advance;
        if (character.isPrint() && raw.glyphIndexesForChars(&character, 1, &letter.Glyph, &count) &&
            raw.advancesForGlyphIndexes(&letter.Glyph, &advance, 1))
            letter.Advance = advance.x();
    }
}

const FontLetters::Letter* FontLetters::Find(QChar character) const {
    const char16_t code = character.unicode();
    return code < End && letters_[code].Glyph != 0 ? &letters_[code] : nullptr;
}

std::optional<qreal> FontLetters::Advance(QChar character) {
    if (const Letter* const letter = Find(character))
        return letter->Advance;
    if (!NeverJoins(character))
        return {};
    const auto [known, is_new] = other_advances_.try_emplace(character.unicode(), 0);
    if (is_new)
        known->second = metrics_.horizontalAdvance(QString(character));
    return known->second;
}

std::optional<int> FontLetters::Width(QStringView text) {
    qreal width = 0;
    for (const QChar character : text) {
        const std::optional<qreal> advance = Advance(character);
        if (!advance)
            return {};
        width += *advance;
    }
    return qRound(width);
}

bool FontLetters::Draw(QPainter& painter, QPoint on_baseline, QStringView text) {
    if (has_lines_)
        return false;
    QVarLengthArray<quint32, 64> glyphs;
    QVarLengthArray<QPointF, 64> places;
    qreal x = 0;
    for (const QChar character : text) {
        const Letter* const letter = Find(character);
        if (!letter)
            return false;
        glyphs.append(letter->Glyph);
        places.append({x, 0});
        x += letter->Advance;
    }
    run_.setRawData(glyphs.data(), places.data(), int(glyphs.size()));
    painter.drawGlyphRun(on_baseline, run_);
    return true;
}

// A stamp fits only at whole pixels. Large letters are outlines to Qt, which fills those of a text together.
std::optional<LetterStamp> FontLetters::TakeStamp(QChar character, int scale) {
    constexpr int LargestSize = 48;
    const Letter* const letter = Find(character);
    if (!letter || has_lines_ || letter->Advance != int(letter->Advance) || pixel_size_ * scale > LargestSize)
        return {};
    return LetterStamp::Take(2 * pixel_size_ * scale, [&](QPainter& painter) {
        painter.scale(scale, scale);
        Draw(painter, {}, {&character, 1});
    });
}

bool FontLetters::Stamp(QImage& image, int scale, const QRegion& clip, QPoint on_baseline, QStringView text,
                        QRgb color) {
    std::array<KeptStamp, End>& stamps = stamps_[scale];
    int width = 0;
    for (const QChar character : text) {
        if (character.unicode() >= End)
            return false;
        KeptStamp& kept = stamps[character.unicode()];
        if (!kept.IsTried)
            kept = {true, TakeStamp(character, scale)};
        if (!kept.Stamp)
            return false;
        width += int(letters_[character.unicode()].Advance);
    }
    const int reach = 2 * pixel_size_;
    ForEachPiece(clip, QRect(on_baseline, QSize(width, 0)).adjusted(-reach, -reach, reach, reach), [&](QRect piece) {
        QPoint origin = on_baseline;
        for (const QChar character : text) {
            stamps[character.unicode()].Stamp->Press(image, Scaled(piece, scale), origin * scale, color);
            origin.rx() += int(letters_[character.unicode()].Advance);
        }
    });
    return true;
}

}  // namespace kwv
