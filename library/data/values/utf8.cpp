#include "library/data/values/utf8.h"

#include <cstring>

namespace kwv {

namespace {

constexpr std::size_t WordSize = sizeof(std::uint64_t);

std::uint64_t WordAt(const char* bytes) {
    std::uint64_t word;
    std::memcpy(&word, bytes, WordSize);
    return word;
}

char UpperByte(char byte) { return char(byte - (std::uint8_t(byte - 'a') < 26 ? 'a' - 'A' : 0)); }

// Whether a character begins here that isn't ASCII and may have a case. Those from U+3000 to U+9FFF have none.
bool MayBeginLetter(char byte) { return (std::uint8_t(byte) >= 0xC0) & (std::uint8_t(byte - 0xE3) > 0xE9 - 0xE3); }

// Of the characters that take two bytes. Some become several: ß is SS.
const std::string& UpperOfShort(char32_t character) {
    static const std::vector<std::string> table = [] {
        std::vector<std::string> all;
        for (char16_t unit = 0; unit < 0x800; ++unit)
            all.push_back(QString(QChar(unit)).toUpper().toStdString());
        return all;
    }();
    return table[character];
}

bool HasUpperCase(char32_t character) {
    return character < FirstBeyondUnicode &&
           (QChar::toUpper(character) != character || QChar::isLower(character) || QChar::isTitleCase(character));
}

}  // namespace

std::string_view UpperCaser::operator()(std::string_view utf8) {
    if (buffer_.size() < utf8.size())
        buffer_.resize(utf8.size());
    char* const upper = buffer_.data();
    std::uint8_t has_other_letters = 0;
    const auto turn = [&](std::size_t first, std::size_t count) {
        const char* __restrict const from = utf8.data() + first;
        char* __restrict const to = upper + first;
        for (std::size_t i = 0; i < count; ++i) {
            to[i] = UpperByte(from[i]);
            has_other_letters |= MayBeginLetter(from[i]);
        }
    };
    // In steps that the compiler makes one instruction of. The last one overlaps the one before it.
    constexpr std::size_t Step = 16;
    if (utf8.size() < Step)
        turn(0, utf8.size());
    else
        for (std::size_t first = 0; first < utf8.size(); first += Step)
            turn(std::min(first, utf8.size() - Step), Step);
    return has_other_letters ? ByCharacters(utf8) : std::string_view(upper, utf8.size());
}

std::string_view UpperCaser::ByCharacters(std::string_view utf8) {
    buffer_.clear();
    while (!utf8.empty()) {
        const std::string_view before = utf8;
        const char32_t character = TakeCharacter(utf8);
        if (character < 0x80)
            buffer_ += UpperByte(char(character));
        else if (character < 0x800)
            buffer_ += UpperOfShort(character);
        else if (HasUpperCase(character))
            buffer_ += QString::fromUcs4(&character, 1).toUpper().toStdString();
        else
            buffer_ += before.substr(0, before.size() - utf8.size());
    }
    return buffer_;
}

bool CaselessPrefix::Begins(std::string_view utf8) const {
    std::string_view prefix = prefix_;
    const std::size_t length = std::min(prefix.size(), utf8.size());
    std::size_t same = 0;
    while (same + WordSize <= length && UpperAscii(WordAt(&prefix[same])) == UpperAscii(WordAt(&utf8[same])))
        same += WordSize;
    while (same < length && UpperByte(prefix[same]) == UpperByte(utf8[same]))
        ++same;
    if (same == length)
        return same == prefix.size();

    while (same > 0 && IsWithinCharacter(prefix[same]))
        --same;
    if (!MayBeginLetter(prefix[same]) && !MayBeginLetter(utf8[same]))
        return false;
    prefix.remove_prefix(same);
    utf8.remove_prefix(same);
    while (!prefix.empty() && !utf8.empty()) {
        const char32_t own = TakeCharacter(utf8);
        if (own >= FirstBeyondUnicode || QChar::toCaseFolded(own) != QChar::toCaseFolded(TakeCharacter(prefix)))
            return false;
    }
    return prefix.empty();
}

}  // namespace kwv
