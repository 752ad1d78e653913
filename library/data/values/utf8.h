// Texts as columns keep them, looked at without making a QString of each.
#pragma once

#include <QString>
#include <cstdint>
#include <string>
#include <string_view>

namespace kwv {

constexpr char32_t FirstBeyondUnicode = 0x110000;

inline bool IsAscii(char byte) { return std::uint8_t(byte) < 0x80; }
inline bool IsWithinCharacter(char byte) { return (std::uint8_t(byte) & 0xC0) == 0x80; }
// A byte order mark at the start is a letter of the text, which QString would leave out.
inline QString FromUtf8(std::string_view utf8) {
    const QString text = QString::fromUtf8(utf8.data(), qsizetype(utf8.size()));
    return utf8.starts_with("\xEF\xBB\xBF") ? QChar(QChar::ByteOrderMark) + text : text;
}

// Takes the first character off a text that isn't empty. A byte that is no UTF-8 counts as one beyond Unicode.
inline char32_t TakeCharacter(std::string_view& utf8) {
    const std::uint8_t first = std::uint8_t(utf8[0]);
    if ((first & 0xF0) == 0xE0 && utf8.size() >= 3 && IsWithinCharacter(utf8[1]) && IsWithinCharacter(utf8[2])) {
        const auto character = char32_t((first & 0x0F) << 12 | (utf8[1] & 0x3F) << 6 | (utf8[2] & 0x3F));
        utf8.remove_prefix(3);
        return character;  // the usual ideograph, without a loop
    }
    const std::size_t length = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    bool is_valid = length > 1 || first < 0x80;
    for (std::size_t i = 1; i < length && is_valid; ++i) {
        is_valid = i < utf8.size() && IsWithinCharacter(utf8[i]);
        if (is_valid)
            character = character << 6 | (std::uint8_t(utf8[i]) & 0x3F);
    }
    utf8.remove_prefix(is_valid ? length : 1);
    return is_valid ? character : FirstBeyondUnicode + first;
}

// Eight bytes at once: a to z become A to Z, and all others stay.
constexpr std::uint64_t UpperAscii(std::uint64_t bytes) {
    constexpr std::uint64_t Each = 0x0101010101010101, High = 0x80 * Each;
    const std::uint64_t low = bytes & ~High;
    const std::uint64_t are_small = (low + (0x80 - 'a') * Each) & ~(low + (0x7F - 'z') * Each) & ~bytes & High;
    return bytes ^ are_small >> 2;
}

// As string_view::find, but not slowed down by a text in which the first byte is frequent.
std::size_t FindBytes(std::string_view text, std::string_view wanted);

// Turns one text after the other into upper case, as QString::toUpper does.
class UpperCaser {
public:
    // The answer holds until the next call.
    std::string_view operator()(std::string_view utf8);

private:
    std::string_view ByCharacters(std::string_view utf8);

    std::string buffer_;
};

// Asks many texts whether they begin with the same one, as QString::startsWith does when it ignores case.
class CaselessPrefix {
public:
    explicit CaselessPrefix(const QString& prefix);

    bool Begins(std::string_view utf8) const;

private:
    std::size_t CountSame(std::string_view utf8) const;

    std::string prefix_;     // a to z in place of A to Z
    std::string case_bits_;  // for each byte the bit in which its capital differs; 0 where there is none
};

}  // namespace kwv
