#include "library/data/values/text_order.h"

#include "library/data/values/utf8.h"
#include "platform/values/code_page.h"

#include <QtEndian>
#include <array>
#include <bit>
#include <cstring>

namespace kwv {

namespace {

constexpr std::uint32_t FirstMissing = 0x10000;  // above every code of two bytes
constexpr int LeastLead = 0x81, LeastTrail = 0x40;

// The code of each character, its first byte in the upper half; 0 for those that the code page lacks.
using Codes = std::array<std::uint16_t, 0x10000>;

Codes ReadCodes() {
    std::vector<std::uint16_t> codes;
    for (int byte = 0x80; byte <= 0xFF; ++byte)
        codes.push_back(std::uint16_t(byte << 8));
    for (int lead = LeastLead; lead <= 0xFF; ++lead)
        for (int trail = LeastTrail; trail <= 0xFF; ++trail)
            codes.push_back(std::uint16_t(lead << 8 | trail));

    QByteArray bytes;
    for (const std::uint16_t code : codes) {
        bytes += char(code >> 8);
        if (code & 0xFF)
            bytes += char(code & 0xFF);
        bytes += '\n';
    }
    const QStringList characters = FromCodePage(bytes).split(u'\n');

    Codes result = {};
    for (std::size_t i = 0; i < codes.size(); ++i) {
        const QString& character = characters[qsizetype(i)];
        if (character.size() != 1 || character[0] == QChar::ReplacementCharacter)
            continue;
        std::uint16_t& code = result[character[0].unicode()];
        code = code == 0 ? codes[i] : code;
    }
    return result;
}

const Codes& CodesInUse() {
    static const Codes codes = ReadCodes();
    return codes;
}

std::uint32_t PlaceOf(char32_t character, const Codes* codes = nullptr) {
    if (character < 0x80)
        return character << 8;
    const std::uint16_t code = character < 0x10000 ? (codes ? *codes : CodesInUse())[character] : 0;
    return code != 0 ? code : FirstMissing + character;
}

char32_t CharacterAt(QStringView text, qsizetype at) {
    const bool is_pair = text[at].isHighSurrogate() && at + 1 < text.size();
    return is_pair ? QChar::surrogateToUcs4(text[at], text[at + 1]) : text[at].unicode();
}

}  // namespace

std::strong_ordering CompareOrdinal(std::string_view a, std::string_view b) {
    // Names mostly differ in their first character, but in which of its bytes can't be foreseen.
    if (!a.empty() && !b.empty() && !IsAscii(a[0])) {
        const Codes& codes = CodesInUse();
        std::string_view rest_of_a = a, rest_of_b = b;
        if (const auto order = PlaceOf(TakeCharacter(rest_of_a), &codes) <=> PlaceOf(TakeCharacter(rest_of_b), &codes);
            order != 0)
            return order;
    }
    auto same = std::size_t(std::mismatch(a.begin(), a.end(), b.begin(), b.end()).first - a.begin());
    if (same == a.size() || same == b.size())
        return a.size() <=> b.size();
    while (same > 0 && (IsWithinCharacter(a[same]) || IsWithinCharacter(b[same])))
        --same;
    a.remove_prefix(same);
    b.remove_prefix(same);

    std::strong_ordering order = std::strong_ordering::equal;
    while (order == 0 && !a.empty() && !b.empty())
        order = PlaceOf(TakeCharacter(a)) <=> PlaceOf(TakeCharacter(b));
    return order != 0 ? order : a.size() <=> b.size();
}

std::strong_ordering CompareOrdinal(QStringView a, QStringView b) {
    qsizetype at = std::mismatch(a.begin(), a.end(), b.begin(), b.end()).first - a.begin();
    if (at == a.size() || at == b.size())
        return a.size() <=> b.size();
    if (at > 0 && a[at].isLowSurrogate())
        --at;
    return PlaceOf(CharacterAt(a, at)) <=> PlaceOf(CharacterAt(b, at));
}

char* WriteOrdinalKey(char* key, std::string_view utf8) {
    constexpr std::size_t Word = sizeof(quint64);
    const Codes* codes = nullptr;  // an ASCII text needs none
    while (!utf8.empty()) {
        if (IsAscii(utf8[0]) && utf8.size() >= Word) {  // a word is copied, and counts as far as it is ASCII
            std::memcpy(key, utf8.data(), Word);
            const int count = std::countr_zero(qFromLittleEndian<quint64>(utf8.data()) & 0x8080808080808080) / 8;
            key += count;
            utf8.remove_prefix(std::size_t(count));
            continue;
        }
        if (IsAscii(utf8[0])) {
            *key++ = char(TakeCharacter(utf8));
            continue;
        }
        codes = codes ? codes : &CodesInUse();
        const std::uint32_t place = PlaceOf(TakeCharacter(utf8), codes);
        if (place >= FirstMissing) {
            const std::uint32_t character = place - FirstMissing;
            key = std::ranges::copy(
                      std::array{'\xFF', '\xFF', char(character >> 16), char(character >> 8), char(character)}, key)
                      .out;
            continue;
        }
        const char lead = char(place >> 8), trail = char(place);
        *key++ = lead;
        if (trail != 0 || lead == '\xFF')  // alone, it would look like the start of a missing character
            *key++ = trail;
    }
    return key;
}

}  // namespace kwv
