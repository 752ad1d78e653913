#include "library/data/values/utf8.h"

#include <QtEndian>

#include <bit>
#include <cstring>

namespace kwv {

namespace {

using Bytes [[gnu::vector_size(16)]] = std::uint8_t;

using Words [[gnu::vector_size(16)]] = std::uint64_t;

constexpr std::uint8_t CaseBit = 'a' - 'A';
// The first bytes of the characters from U+3000 to U+9FFF, which have no case.
constexpr std::uint8_t FirstCaseless = 0xE3, LastCaseless = 0xE9;

Bytes BytesAt(const char* text) {
    Bytes bytes;
    std::memcpy(&bytes, text, sizeof bytes);
    return bytes;
}

bool HasAny(Bytes bytes) { return (Words(bytes)[0] | Words(bytes)[1]) != 0; }

char UpperByte(char byte) { return char(byte - (std::uint8_t(byte - 'a') < 26 ? CaseBit : 0)); }

// Whether a character begins here that isn't ASCII and may have a case.
bool MayBeginLetter(char byte) {
    return std::uint8_t(byte) >= 0xC0 && std::uint8_t(byte - FirstCaseless) > LastCaseless - FirstCaseless;
}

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

// Sixteen places are tried at once, by the first and the last byte. The last step overlaps the one before it.
std::size_t FindBytes(std::string_view text, std::string_view wanted) {
    if (wanted.size() < 2 || text.size() < wanted.size() - 1 + sizeof(Bytes))
        return text.find(wanted);
    const std::size_t last = wanted.size() - 1, places = text.size() - last;
    const Bytes firsts = Bytes() + std::uint8_t(wanted[0]), lasts = Bytes() + std::uint8_t(wanted[last]);
    for (std::size_t next = 0; next < places; next += sizeof(Bytes)) {
        const std::size_t first = std::min(next, places - sizeof(Bytes));
        const auto hits = Bytes((BytesAt(&text[first]) == firsts) & (BytesAt(&text[first + last]) == lasts));
        if (!HasAny(hits))
            continue;
        for (std::size_t i = 0; i < sizeof(Bytes); ++i)
            if (hits[i] && text.substr(first + i).starts_with(wanted))
                return first + i;
    }
    return text.npos;
}

std::string_view UpperCaser::operator()(std::string_view utf8) {
    if (buffer_.size() < utf8.size())
        buffer_.resize(utf8.size());
    char* const upper = buffer_.data();
    if (utf8.size() < sizeof(Bytes)) {
        std::ranges::transform(utf8, upper, UpperByte);
        return std::ranges::any_of(utf8, MayBeginLetter) ? ByCharacters(utf8) : std::string_view(upper, utf8.size());
    }
    // The same, sixteen at a time. The last step overlaps the one before it.
    Bytes other_letters = {};
    for (std::size_t next = 0; next < utf8.size(); next += sizeof(Bytes)) {
        const std::size_t first = std::min(next, utf8.size() - sizeof(Bytes));
        Bytes bytes = BytesAt(utf8.data() + first);
        other_letters |= Bytes((bytes >= 0xC0) & (bytes - FirstCaseless > LastCaseless - FirstCaseless));
        bytes -= Bytes(bytes - 'a' < 26) & CaseBit;
        std::memcpy(upper + first, &bytes, sizeof bytes);
    }
    return HasAny(other_letters) ? ByCharacters(utf8) : std::string_view(upper, utf8.size());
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

CaselessPrefix::CaselessPrefix(const QString& prefix) : prefix_(prefix.toStdString()) {
    for (char& byte : prefix_) {
        case_bits_ += char(std::uint8_t((byte | CaseBit) - 'a') < 26 ? CaseBit : 0);
        byte |= case_bits_.back();
    }
}

// How many bytes at the beginning are the same, but for the case of A to Z.
std::size_t CaselessPrefix::CountSame(std::string_view utf8) const {
    constexpr std::size_t Word = sizeof(quint64);
    const std::size_t length = std::min(prefix_.size(), utf8.size());
    std::size_t same = 0;
    for (; length >= Word && same < length; same += Word) {
        const std::size_t first = std::min(same, length - Word);
        const auto word_of = [=](std::string_view bytes) { return qFromLittleEndian<quint64>(bytes.data() + first); };
        if (const quint64 differing = (word_of(utf8) | word_of(case_bits_)) ^ word_of(prefix_))
            return first + std::size_t(std::countr_zero(differing)) / 8;
    }
    while (same < length && (utf8[same] | case_bits_[same]) == prefix_[same])
        ++same;
    return std::min(same, length);
}

bool CaselessPrefix::Begins(std::string_view utf8) const {
    std::string_view prefix = prefix_;
    std::size_t same = CountSame(utf8);
    if (same == prefix.size() || same == utf8.size())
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
