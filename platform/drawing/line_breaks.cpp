#include "platform/drawing/line_breaks.h"

#include <QTextBoundaryFinder>
#include <algorithm>

namespace kwv {

namespace {

constexpr QStringView NeverFirst =
    u"!%),.:;>?]}¨°·ˇˉ–—―‖‘’”•‥…‧′″℃∶╴、。〃々〉》」』】〕〗〞゛゜"
    u"︰︱︳︴︶︸︺︼︾﹀﹂﹄﹏﹐﹑﹒﹔﹕﹖﹗﹚﹜﹞！＂％＇），－．：；＞？］｜｝～｡｣､ﾞﾟ";

// Longer sequences that show as one character don't occur in texts that people write.
constexpr int LongestCharacter = 32;

// Western letters and punctuation, symbols, kana, Han and their signs never join what stands before them. Anything else
// may be an accent or the like.
constexpr bool StandsAlone(QChar character) {
    const char16_t code = character.unicode();
    if (code < 0x2000)
        return (code >= 0x20 && code < 0x300) || (code >= 0x370 && code < 0x483) || (code >= 0x48A && code < 0x530) ||
               code >= 0x1E00;
    if (code < 0x3000)
        return (code >= 0x2010 && code < 0x2028) || (code >= 0x2030 && code < 0x205F) ||
               (code >= 0x20A0 && code < 0x20D0) || (code >= 0x2100 && code < 0x2C00);
    return (code >= 0x4E00 && code < 0xA000) || code < 0x302A || (code >= 0x3041 && code < 0x3097) ||
           (code >= 0x30A0 && code < 0x3100) || (code >= 0xFF01 && code < 0xFF9E);
}

char32_t CharacterAt(QStringView text, int at) {
    const QChar first = text[at];
    if (first.isHighSurrogate() && at + 1 < text.size() && text[at + 1].isLowSurrogate())
        return QChar::surrogateToUcs4(first, text[at + 1]);
    return first.unicode();
}

}  // namespace

bool IsIdeographic(char32_t character) {
    switch (QChar::script(character)) {
        case QChar::Script_Han:
        case QChar::Script_Hiragana:
        case QChar::Script_Katakana:
        case QChar::Script_Hangul:
        case QChar::Script_Bopomofo: return true;
        default: return (character >= 0x3000 && character <= 0x303F) || (character >= 0xFF00 && character <= 0xFF60);
    }
}

bool MayNotBeginRow(QChar character) { return character >= QChar(0xFFE0) || NeverFirst.contains(character); }

int PieceEnd(QStringView text, int from, BreakRule rule) {
    const int length = int(text.size());
    if (from >= length || IsLineBreak(text[from]))
        return from;
    if (IsBlank(text[from]))
        return from + 1;

    const bool around_ideographs = rule == BreakRule::FarEastern;
    const auto is_ideograph = [&](int at) { return around_ideographs && IsIdeographic(CharacterAt(text, at)); };
    int end = NextCharacter(text, from);
    if (is_ideograph(from))
        return end < length && MayNotBeginRow(text[end]) ? end + 1 : end;
    while (end < length && !IsBlank(text[end]) && !IsLineBreak(text[end]) && !is_ideograph(end))
        end = NextCharacter(text, end);
    return end;
}

int BehindLineBreak(QStringView text, int at) {
    const int next = at + 1;
    const bool is_pair = next < text.size() && IsLineBreak(text[next]) && text[next] != text[at];
    return is_pair ? next + 1 : next;
}

QString FirstLineOf(const QString& text) { return text.first(std::ranges::find_if(text, IsLineBreak) - text.begin()); }

bool MayReadFromRight(QChar character) {
    struct Range {
        char16_t First, Last;
    };
    constexpr Range Ranges[] = {{0x0590, 0x08FF}, {0x200E, 0x200F}, {0x202A, 0x202E}, {0x2066, 0x2069},
                                {0xD802, 0xD803}, {0xD83A, 0xD83B}, {0xFB1D, 0xFDFF}, {0xFE70, 0xFEFF}};
    const char16_t code = character.unicode();
    return code >= Ranges[0].First &&
           std::ranges::any_of(Ranges, [&](Range range) { return code >= range.First && code <= range.Last; });
}

bool NeedsShaping(QStringView text) {
    constexpr auto is_syllable = [](QChar character) {
        return character >= QChar(0xAC00) && character < QChar(0xD7A4);
    };
    return std::ranges::any_of(
        text, [&](QChar character) { return !StandsAlone(character) && !is_syllable(character) && character >= u' '; });
}

int NextCharacter(QStringView text, int from) {
    if (from + 1 >= text.size() || StandsAlone(text[from + 1]))
        return std::min(from + 1, int(text.size()));
    const QStringView rest = text.sliced(from).first(std::min(LongestCharacter, int(text.size()) - from));
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, rest.data(), rest.size());
    return from + std::max(0, int(finder.toNextBoundary()));
}

int PreviousCharacter(QStringView text, int from) {
    if (from <= 1 || StandsAlone(text[from - 1]))
        return std::max(from - 1, 0);
    const int length = std::min(LongestCharacter, from);
    const QStringView before = text.sliced(from - length, length);
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, before.data(), before.size());
    finder.toEnd();
    return from - length + std::max(0, int(finder.toPreviousBoundary()));
}

}  // namespace kwv
