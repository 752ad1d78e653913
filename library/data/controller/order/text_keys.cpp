#include "library/data/controller/order/text_keys.h"

#include "library/data/values/text_order.h"
#include "platform/values/formats.h"

#include <QStringEncoder>

#include <unicode/ucol.h>

namespace kwv {

namespace {

struct CloseCollator {
    void operator()(UCollator* collator) const { ucol_close(collator); }
};
using Collator = std::unique_ptr<UCollator, CloseCollator>;

// In the order of CompareTexts.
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
        opened = {locale, locale == u"C"_s ? Collator() : OpenCollator(locale, ignore_case, normalizes)};
    return opened.Open.get();
}

constexpr char16_t FirstMark = 0x300;
constexpr std::size_t Readable = 8;  // behind the last key

}  // namespace

TextKeys::TextKeys(TextRules rules) : rules_(rules) {
    starts_.Resize(1, 0);
    if (rules.ByLocale) {
        collator_ = CollatorInUse(rules.IgnoreCase, false);
        normalizing_collator_ = CollatorInUse(rules.IgnoreCase, true);
    }
}

void TextKeys::Add(int record, std::string_view utf8) {
    if (!rules_.ByLocale) {
        const std::string_view text = rules_.IgnoreCase ? upper_(utf8) : utf8;
        bytes_.GrowTo(WriteOrdinalKey(bytes_.RoomFor(LongestOrdinalKey(text)), text));
    } else if (std::ranges::all_of(utf8, IsAscii)) {
        units_.resize(utf8.size());
        std::ranges::copy(utf8, units_.begin());
        AppendLocaleKey(units_);
    } else {
        AppendLocaleKey(FromUtf8(utf8));
    }
    EndKey(record);
}

void TextKeys::Add(int record, const QString& text) {
    if (!rules_.ByLocale) {
        QStringEncoder encoder(QStringEncoder::Utf8, QStringEncoder::Flag::Stateless);
        utf8_.resize(std::size_t(encoder.requiredSpace(text.size())));
        return Add(record, std::string_view(utf8_.data(), encoder.appendToBuffer(utf8_.data(), text)));
    }
    AppendLocaleKey(text);
    EndKey(record);
}

void TextKeys::AppendLocaleKey(QStringView text) {
    if (!collator_) {
        for (const QChar unit : rules_.IgnoreCase ? text.toString().toCaseFolded() : text.toString())
            bytes_.Append(std::array{char(unit.row()), char(unit.cell())}.data(), 2);
        return;
    }
    const bool may_have_marks = std::ranges::any_of(text, [](QChar unit) { return unit.unicode() >= FirstMark; });
    // Most keys fit into the room that is given at first.
    int room = 4 * int(text.size()) + 16, needed = 0;
    do {
        needed =
            ucol_getSortKey(may_have_marks ? normalizing_collator_ : collator_, text.isEmpty() ? u"" : text.utf16(),
                            int(text.size()), reinterpret_cast<std::uint8_t*>(bytes_.RoomFor(std::size_t(room))), room);
    } while (needed > std::exchange(room, needed));
    bytes_.GrowTo(bytes_.end() + needed);
}

void TextKeys::EndKey(int record) {
    bytes_.RoomFor(Readable);
    const std::size_t start = starts_[starts_.size() - 1], passed_over = std::size_t(record) + 1 - starts_.size();
    std::size_t* const end = std::fill_n(starts_.RoomFor(passed_over + 1), passed_over, start);
    *end = bytes_.size();
    starts_.GrowTo(end + 1);
}

}  // namespace kwv
