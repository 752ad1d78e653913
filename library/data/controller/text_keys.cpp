#include "library/data/controller/text_keys.h"

#include "library/data/values/text_order.h"
#include "platform/values/formats.h"

#include <unicode/ucol.h>

namespace {

struct CloseCollator {
    void operator()(UCollator* collator) const { ucol_close(collator); }
};
using Collator = std::unique_ptr<UCollator, CloseCollator>;

// In the order of CompareTexts.
Collator OpenCollator(const QString& locale, bool ignore_case) {
    UErrorCode error = U_ZERO_ERROR;
    Collator collator(ucol_open(locale.toUtf8().constData(), &error));
    ucol_setAttribute(collator.get(), UCOL_NORMALIZATION_MODE, UCOL_ON, &error);
    ucol_setStrength(collator.get(), ignore_case ? UCOL_SECONDARY : UCOL_TERTIARY);
    return U_SUCCESS(error) ? std::move(collator) : Collator();
}

// Null for a locale without an order of its own.
const UCollator* CollatorInUse(bool ignore_case) {
    struct Opened {
        QString Locale;
        Collator Open;
    };
    static Opened collators[2];
    Opened& opened = collators[ignore_case];
    if (opened.Locale != Locale().Name)
        opened = {Locale().Name, Locale().Name == u"C"_qs ? Collator() : OpenCollator(Locale().Name, ignore_case)};
    return opened.Open.get();
}

void AppendUnits(std::string& key, const QString& text) {
    for (const QChar unit : text)
        key.append({char(unit.row()), char(unit.cell())});
}

}  // namespace

void AppendTextKey(std::string& key, const QString& text, TextRules rules) {
    if (!rules.ByLocale)
        return AppendOrdinalKey(key, (rules.IgnoreCase ? text.toUpper() : text).toStdString());
    const UCollator* const collator = CollatorInUse(rules.IgnoreCase);
    if (!collator)
        return AppendUnits(key, rules.IgnoreCase ? text.toCaseFolded() : text);

    std::array<std::uint8_t, 256> bytes;
    const auto* const units = reinterpret_cast<const UChar*>(text.utf16());
    const int length = ucol_getSortKey(collator, units, int(text.size()), bytes.data(), int(bytes.size()));
    if (length <= int(bytes.size())) {
        key.append(bytes.begin(), bytes.begin() + length);
        return;
    }
    std::vector<std::uint8_t> longer(std::size_t(length), 0);
    ucol_getSortKey(collator, units, int(text.size()), longer.data(), length);
    key.append(longer.begin(), longer.end());
}
