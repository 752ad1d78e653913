// Bytes by which texts are sorted, for each way of sorting them. The first byte that differs decides.
#pragma once

#include "library/data/storage/block.h"
#include "library/data/values/utf8.h"

struct UCollator;

namespace kwv {

struct TextRules {
    bool ByLocale = false;  // as the user's language has it; otherwise by the codes of their characters
    bool IgnoreCase = false;
    bool operator==(const TextRules&) const = default;
};

class TextKeys {
public:
    explicit TextKeys(TextRules rules);

    // Records come in ascending order. Those that are passed over have an empty key.
    void Add(int record, std::string_view utf8);
    void Add(int record, const QString& text);

    // Eight more bytes can be read behind each key.
    std::string_view operator[](int record) const {
        const std::size_t start = starts_[std::size_t(record)];
        return {bytes_.begin() + start, starts_[std::size_t(record) + 1] - start};
    }

    // Where it is noted where that key lies, for a prefetch.
    const void* Directory(int record) const { return &starts_[std::size_t(record)]; }

private:
    void AppendLocaleKey(QStringView text);
    void EndKey(int record);

    TextRules rules_;
    // Null for a locale without an order of its own. Texts without combining marks have the same keys without
    // normalization, and sooner.
    const UCollator *collator_ = nullptr, *normalizing_collator_ = nullptr;
    UpperCaser upper_;
    std::string utf8_;  // this one and the next are room for the text at hand
    std::u16string units_;
    Block<char> bytes_;
    Block<std::size_t> starts_;  // of each record's key, and of the next one to come
};

}  // namespace kwv
