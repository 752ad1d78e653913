#include "library/data/controller/order/field_order.h"

#include "library/data/values/order.h"

#include <QtEndian>
#include <bit>

namespace kwv {

namespace {

using Entries = std::span<SortEntry>;
using Tie = FieldOrder::Tie;

// ---- keys of numbers ----

constexpr std::uint64_t SignBit = std::uint64_t(1) << 63;

std::uint64_t KeyOf(std::integral auto value) { return std::uint64_t(std::int64_t(value)) ^ SignBit; }
std::uint64_t KeyOf(Currency value) { return KeyOf(value.TenThousandths); }

std::uint64_t KeyOf(double value) {
    if (std::isnan(value))
        return 0;
    const auto bits = std::bit_cast<std::uint64_t>(value + 0.0);  // −0 is 0
    return bits & SignBit ? ~bits : bits | SignBit;
}
std::uint64_t KeyOf(DateValue value) { return KeyOf(TimeLine(value.Days)); }

std::uint64_t KeyOf(const TimeStamp& value, std::size_t depth) {
    const auto join = [](std::uint16_t first, std::uint16_t second, std::uint32_t rest) {
        return std::uint64_t(first) << 48 | std::uint64_t(second) << 32 | rest;
    };
    if (depth == 0)
        return join(std::uint16_t(value.Year ^ 0x8000), value.Month, std::uint32_t(value.Day) << 16 | value.Hour);
    return join(value.Minute, value.Second, value.Nanoseconds);
}

// ---- keys of bytes: the depth counts bytes, and eight more can be read behind the last ----

// Seven bytes and how many of them there are, so that what is shorter comes first; 8 says that more follow.
constexpr std::size_t BytesInKey = 7;
constexpr std::uint64_t MoreFollows = 8;

enum class Letters { AsTheyAre, Upper };

template <Letters Case>
std::uint64_t WordAt(const char* bytes) {
    const auto word = qFromBigEndian<quint64>(bytes);
    return Case == Letters::Upper ? UpperAscii(word) : word;
}

template <Letters Case>
std::uint64_t KeyOf(std::string_view bytes, std::size_t depth) {
    const std::size_t left = bytes.size() - depth;
    const std::uint64_t behind = ~std::uint64_t(0) >> 8 * std::min(left, BytesInKey);
    return (WordAt<Case>(bytes.data() + depth) & ~behind) | std::min<std::uint64_t>(left, MoreFollows);
}

// Up to where the two are the same, as far as the limit.
template <Letters Case>
std::size_t EndOfSame(std::string_view a, std::string_view b, std::size_t depth, std::size_t limit) {
    limit = std::min(limit, b.size());
    for (; depth < limit; depth += sizeof(std::uint64_t))
        if (const std::uint64_t differing = WordAt<Case>(&a[depth]) ^ WordAt<Case>(&b[depth]))
            return std::min(limit, depth + std::size_t(std::countl_zero(differing)) / 8);
    return limit;
}

// What all of them go on with says nothing about their order, and is passed in one step however long it is.
template <Letters Case, class Texts>
std::size_t FillKeysOfBytes(Entries entries, std::size_t depth, const Texts& texts) {
    // The texts lie all over the memory. Far ahead it is asked where one lies, and then for the text.
    const auto fetched = [&](std::size_t i) {
        const auto ahead = [&](std::size_t count) { return entries[std::min(i + count, entries.size() - 1)].Record; };
        __builtin_prefetch(texts.Directory(ahead(24)));
        const std::string_view coming = texts[ahead(12)];
        __builtin_prefetch(coming.data() + depth);
        __builtin_prefetch(coming.data() + std::min(coming.size(), depth + 32));
        return texts[entries[i].Record];
    };
    const std::string_view first = texts[entries[0].Record];
    std::size_t common = first.size();
    std::size_t outdated = 0;  // the keys before this one were taken while more seemed to be common
    for (std::size_t i = 0; i < entries.size(); ++i) {
        const std::string_view bytes = fetched(i);
        if (const std::size_t same = EndOfSame<Case>(first, bytes, depth, common); same < common) {
            common = same;
            outdated = i;
        }
        entries[i].Key = KeyOf<Case>(bytes, common);
    }
    for (std::size_t i = 0; i < outdated; ++i)
        entries[i].Key = KeyOf<Case>(fetched(i), common);
    return common + BytesInKey;
}

Tie TieOfBytes(std::uint64_t key) { return (key & 0xFF) == MoreFollows ? Tie::NextKey : Tie::Nothing; }

std::weak_ordering CompareByRules(const Variant& a, const Variant& b, TextRules rules) {
    if (rules == TextRules() || !a.IsText() || !b.IsText())
        return SortOrder(a, b);
    TextKeys keys(rules);
    keys.Add(0, a.ToString());
    keys.Add(1, b.ToString());
    return keys[0] <=> keys[1];
}

// ---- columns ----

class ColumnOrder : public FieldOrder {
public:
    using CompareRecords = std::function<std::weak_ordering(int, int)>;

    // With no bits, no value is Null.
    ColumnOrder(const RecordSlots& slots, const Bits* has_value, CompareRecords compare)
        : slots_(slots), has_value_(has_value), compare_(std::move(compare)) {}

    std::weak_ordering Compare(int record1, int record2) const override { return compare_(record1, record2); }
    void Prepare(std::span<const SortEntry>) override {
        has_nulls_ = has_value_ && has_value_->CountOnes() < slots_.Count();
    }
    bool HasNulls() const override { return has_nulls_; }
    bool IsNull(int record) const override { return !(*has_value_)[slots_[record]]; }

protected:
    const RecordSlots& slots_;

private:
    const Bits* has_value_;
    CompareRecords compare_;
    bool has_nulls_ = false;
};

template <class Cell>
class FixedOrder : public ColumnOrder {
public:
    FixedOrder(const RecordSlots& slots, const FixedColumn<Cell>& column, CompareRecords compare)
        : ColumnOrder(slots, &column.HasValue(), std::move(compare)), column_(column) {}

    std::size_t FillKeys(Entries entries, std::size_t depth) const override {
        const std::span<const Cell> cells = column_.Cells();
        for (SortEntry& entry : entries)
            if constexpr (HasTwoKeys)
                entry.Key = KeyOf(cells[std::size_t(slots_[entry.Record])], depth);
            else
                entry.Key = KeyOf(cells[std::size_t(slots_[entry.Record])]);
        return depth + 1;
    }
    Tie TieOf(std::uint64_t, std::size_t depth) const override {
        return HasTwoKeys && depth == 0 ? Tie::NextKey : Tie::Nothing;
    }
    bool HasTies() const override { return HasTwoKeys; }

private:
    static constexpr bool HasTwoKeys = std::is_same_v<Cell, TimeStamp>;

    const FixedColumn<Cell>& column_;
};

// The texts of a column by record, with the operations of TextKeys.
struct ColumnTexts {
    const RecordSlots& Slots;
    const TextColumn& Column;

    std::string_view operator[](int record) const { return Column.View(Slots[record]); }
    const void* Directory(int record) const { return &Column.Cells()[std::size_t(Slots[record])]; }
};

// ASCII texts are their own keys, and are read where they lie. For others keys are made.
class TextOrder : public ColumnOrder {
public:
    TextOrder(const RecordSlots& slots, const TextColumn& column, const Bits* has_value, TextRules rules,
              CompareRecords compare)
        : ColumnOrder(slots, has_value, std::move(compare)), texts_{slots, column}, rules_(rules) {}

    void Prepare(std::span<const SortEntry> entries) override {
        ColumnOrder::Prepare(entries);
        if (texts_.Column.IsAscii() && !rules_.ByLocale)
            return;
        const std::size_t common = texts_.Column.IsAscii() ? CommonWords(entries) : 0;
        keys_.emplace(rules_);
        for (const SortEntry& entry : entries)
            if (!HasNulls() || !IsNull(entry.Record))
                keys_->Add(entry.Record, texts_[entry.Record].substr(common));
    }
    std::size_t FillKeys(Entries entries, std::size_t depth) const override {
        if (keys_)
            return FillKeysOfBytes<Letters::AsTheyAre>(entries, depth, *keys_);
        return rules_.IgnoreCase ? FillKeysOfBytes<Letters::Upper>(entries, depth, texts_)
                                 : FillKeysOfBytes<Letters::AsTheyAre>(entries, depth, texts_);
    }
    Tie TieOf(std::uint64_t key, std::size_t) const override { return TieOfBytes(key); }

private:
    // The length of the words or folders with which all texts begin, and for which no keys are needed. A part of a word
    // won't do: a language may take two letters for one.
    std::size_t CommonWords(std::span<const SortEntry> entries) const {
        std::optional<std::string_view> common;
        for (const SortEntry& entry : entries) {
            if (HasNulls() && IsNull(entry.Record))
                continue;
            const std::string_view text = texts_[entry.Record], before = common.value_or(text);
            common = text.substr(0, EndOfSame<Letters::AsTheyAre>(before, text, 0, before.size()));
        }
        return common.value_or("").find_last_of(" /\\") + 1;
    }

    const ColumnTexts texts_;
    const TextRules rules_;
    std::optional<TextKeys> keys_;
};

// ---- values of any kind ----

// The first key of a number is that of its nearest double. The keys that no double has are left for the other kinds,
// and the bytes of a text follow behind that one.
class ValueOrder : public FieldOrder {
public:
    ValueOrder(ValueOfRecord value_of, TextRules rules) : value_of_(std::move(value_of)), rules_(rules) {}

    std::weak_ordering Compare(int record1, int record2) const override {
        return CompareByRules(value_of_(record1), value_of_(record2), rules_);
    }
    void Prepare(std::span<const SortEntry> entries) override {
        first_keys_.Resize(entries.empty() ? 0 : std::size_t(entries.back().Record) + 1);
        for (const SortEntry& entry : entries)
            first_keys_[std::size_t(entry.Record)] = TakeValue(entry.Record, value_of_(entry.Record));
    }
    std::size_t FillKeys(Entries entries, std::size_t depth) const override {
        if (depth > 0)
            return 1 + FillKeysOfBytes<Letters::AsTheyAre>(entries, depth - 1, *texts_);
        for (SortEntry& entry : entries)
            entry.Key = first_keys_[std::size_t(entry.Record)];
        return 1;
    }
    Tie TieOf(std::uint64_t key, std::size_t depth) const override {
        if (depth > 0)
            return TieOfBytes(key);
        return key == Text                                               ? Tie::NextKey
               : key == Other || (needs_comparison_ && key > NotANumber) ? Tie::Comparison
                                                                         : Tie::Nothing;
    }
    bool HasTies() const override { return texts_ || needs_comparison_; }

private:
    enum : std::uint64_t { Empty, Null, NotANumber, Text = ~std::uint64_t(1), Other };

    std::uint64_t TakeValue(int record, const Variant& value) {
        if (!value.HasValue())
            return value.IsNull() ? Null : Empty;
        if (value.IsText()) {
            (texts_ ? *texts_ : texts_.emplace(rules_)).Add(record, value.ToString());
            return Text;
        }
        const std::optional<double> number = value.TryToDouble();
        needs_comparison_ = needs_comparison_ || !number || !IsToldByDouble(value, *number);
        if (!number)
            return Other;
        return std::isnan(*number) ? NotANumber : KeyOf(value.IsDate() ? TimeLine(*number) : *number);
    }

    // No two numbers of up to 15 digits have the same double.
    static bool IsToldByDouble(const Variant& value, double number) {
        if (value.Type() == Variant::Kind::Decimal)
            return std::ranges::count_if(value.ToDecimal().Digits, [](char sign) { return sign >= '0'; }) <= 15;
        return value.Type() == Variant::Kind::Currency ? std::abs(number) < 1e11
                                                       : !value.IsInteger() || std::abs(number) < 1e15;
    }

    ValueOfRecord value_of_;
    const TextRules rules_;
    Block<std::uint64_t> first_keys_;  // by record
    std::optional<TextKeys> texts_;
    bool needs_comparison_ = false;
};

class HandlerOrder : public FieldOrder {
public:
    explicit HandlerOrder(std::function<std::weak_ordering(int, int)> compare) : compare_(std::move(compare)) {}

    std::weak_ordering Compare(int record1, int record2) const override { return compare_(record1, record2); }
    std::size_t FillKeys(Entries entries, std::size_t) const override {
        for (SortEntry& entry : entries)
            entry.Key = 0;
        return 1;
    }
    Tie TieOf(std::uint64_t, std::size_t) const override { return Tie::Comparison; }

private:
    std::function<std::weak_ordering(int, int)> compare_;
};

}  // namespace

std::unique_ptr<FieldOrder> OrderByValue(ValueOfRecord value_of, TextRules rules) {
    return std::make_unique<ValueOrder>(std::move(value_of), rules);
}

std::unique_ptr<FieldOrder> OrderByColumn(const TqvDataStorage& storage, const TqvValueDef& def, TextRules rules) {
    const auto value_of = [&](int record) { return storage.GetValue(record, def); };
    const auto compare = [&storage, &def, value_of, rules](int record1, int record2) {
        return rules == TextRules() ? storage.CompareRecords(record1, record2, def)
                                    : CompareByRules(value_of(record1), value_of(record2), rules);
    };
    return VisitColumn(*storage.Values(def), [&]<class Column>(const Column& column) -> std::unique_ptr<FieldOrder> {
        if constexpr (std::is_same_v<Column, TextColumn>) {
            if (rules != TextRules() && column.HasPictures())  // to which rules for texts don't apply
                return OrderByValue(value_of, rules);
            return std::make_unique<TextOrder>(storage.Slots(), column, &column.HasValue(), rules, compare);
        } else if constexpr (std::is_same_v<Column, VariantColumn> || std::is_same_v<Column, ObjectColumn>) {
            return OrderByValue(value_of, rules);
        } else {
            return std::unique_ptr<FieldOrder>(new FixedOrder(storage.Slots(), column, compare));
        }
    });
}

std::unique_ptr<FieldOrder> OrderByShownTexts(const RecordSlots& slots, const TextColumn& texts, ValueOfRecord value_of,
                                              TextRules rules) {
    return std::make_unique<TextOrder>(slots, texts, nullptr, rules, [value_of, rules](int record1, int record2) {
        return CompareByRules(value_of(record1), value_of(record2), rules);
    });
}

std::unique_ptr<FieldOrder> OrderByHandler(std::function<std::weak_ordering(int, int)> compare) {
    return std::make_unique<HandlerOrder>(std::move(compare));
}

}  // namespace kwv
