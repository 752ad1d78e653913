#include "library/data/controller/order/text_keys.h"

#include "library/data/values/text_order.h"
#include "platform/values/formats.h"

#include <QStringDecoder>
#include <QVarLengthArray>
#include <unicode/ucol.h>

namespace kwv {

namespace {

struct CloseCollator {
    void operator()(UCollator* collator) const { ucol_close(collator); }
};
using Collator = std::unique_ptr<UCollator, CloseCollator>;

// In the order of CompareTexts. Texts without combining marks have the same keys without normalization, and sooner.
Collator OpenCollator(const QString& locale, bool ignore_case, bool normalizes) {
    UErrorCode error = U_ZERO_ERROR;
    Collator collator(ucol_open(locale.toUtf8().constData(), &error));
    ucol_setAttribute(collator.get(), UCOL_NORMALIZATION_MODE, normalizes ? UCOL_ON : UCOL_OFF, &error);
    ucol_setStrength(collator.get(), ignore_case ? UCOL_SECONDARY : UCOL_TERTIARY);
    return U_SUCCESS(error) ? std::move(collator) : Collator();
}

// Null for a locale without an order of its own.
const UCollator* CollatorInUse(bool ignore_case, bool normalizes) {
    struct Opened {
        QString Locale;
        Collator Open;
    };
    static Opened collators[2][2];
    Opened& opened = collators[ignore_case][normalizes];
    const QString& locale = Locale().Name;
    if (opened.Locale != locale)
        opened = {locale, locale == u"C"_qs ? Collator() : OpenCollator(locale, ignore_case, normalizes)};
    return opened.Open.get();
}

// The marks begin with U+0300, whose first byte is this. Everything before has smaller ones.
bool MayHaveMarks(std::string_view utf8) {
    return std::ranges::any_of(utf8, [](char byte) { return std::uint8_t(byte) >= 0xCC; });
}

QString FromUtf8(std::string_view utf8) { return QString::fromUtf8(utf8.data(), qsizetype(utf8.size())); }

void AppendUnits(std::string& key, const QString& text) {
    for (const QChar unit : text)
        key.append({char(unit.row()), char(unit.cell())});
}

void AppendLocaleKey(std::string& key, std::string_view utf8, const UCollator& collator) {
    QVarLengthArray<char16_t, 256> units(qsizetype(utf8.size()));  // there are never more of them than bytes
    QStringDecoder decoder(QStringDecoder::Utf8);
    QChar* const begin = reinterpret_cast<QChar*>(units.data());
    const int length = int(decoder.appendToBuffer(begin, {utf8.data(), qsizetype(utf8.size())}) - begin);

    // Most keys fit into the room that is given at first.
    const std::size_t start = key.size();
    std::size_t room = 4 * utf8.size() + 16, needed = 0;
    do {
        key.resize(start + room);
        needed = std::size_t(ucol_getSortKey(&collator, units.data(), length,
                                             reinterpret_cast<std::uint8_t*>(key.data() + start), int(room)));
    } while (needed > std::exchange(room, needed));
    key.resize(start + needed);
}

}  // namespace

void AppendTextKey(std::string& key, std::string_view utf8, TextRules rules) {
    if (!rules.ByLocale && !rules.IgnoreCase)
        return AppendOrdinalKey(key, utf8);
    if (!rules.ByLocale)
        return AppendOrdinalKey(key, FromUtf8(utf8).toUpper().toStdString());
    const UCollator* const collator = CollatorInUse(rules.IgnoreCase, MayHaveMarks(utf8));
    if (collator)
        return AppendLocaleKey(key, utf8, *collator);
    const QString text = FromUtf8(utf8);
    AppendUnits(key, rules.IgnoreCase ? text.toCaseFolded() : text);
}

}  // namespace kwv
