#include "library/data/controller/order/field_order.h"

#include "library/data/values/order.h"
#include "library/data/values/text_order.h"

#include <bit>

namespace kwv {

namespace {

// ---- keys of numbers ----

constexpr std::uint64_t SignBit = std::uint64_t(1) << 63;

std::uint64_t KeyOf(std::integral auto value, int /*word*/) { return std::uint64_t(std::int64_t(value)) ^ SignBit; }
std::uint64_t KeyOf(Currency value, int word) { return KeyOf(value.TenThousandths, word); }

std::uint64_t KeyOf(double value, int /*word*/) {
    if (std::isnan(value))
        return 0;
    const auto bits = std::bit_cast<std::uint64_t>(value + 0.0);  // −0 is 0
    return bits & SignBit ? ~bits : bits | SignBit;
}
std::uint64_t KeyOf(DateValue value, int word) { return KeyOf(TimeLine(value.Days), word); }

std::uint64_t KeyOf(const TimeStamp& value, int word) {
    const auto join = [](std::uint16_t first, std::uint16_t second, std::uint32_t rest) {
        return std::uint64_t(first) << 48 | std::uint64_t(second) << 32 | rest;
    };
    if (word == 0)
        return join(std::uint16_t(value.Year ^ 0x8000), value.Month, std::uint32_t(value.Day) << 16 | value.Hour);
    return join(value.Minute, value.Second, value.Nanoseconds);
}

// ---- keys of bytes ----

// Seven bytes and how many of them there are, so that what is shorter comes first; 8 says that more follow.
constexpr std::size_t BytesInWord = 7;
constexpr std::uint64_t MoreFollows = 8;

std::uint64_t KeyOf(std::string_view bytes, int word) {
    bytes.remove_prefix(std::min(bytes.size(), std::size_t(word) * BytesInWord));
    std::uint64_t key = 0;
    const std::size_t count = std::min(bytes.size(), BytesInWord);
    for (std::size_t i = 0; i < count; ++i)
        key |= std::uint64_t(std::uint8_t(bytes[i])) << (56 - 8 * i);
    return key | (bytes.size() > BytesInWord ? MoreFollows : count);
}

bool BytesFollow(std::uint64_t key) { return (key & 0xFF) == MoreFollows; }

// How many bytes all of them begin with. They say nothing about the order.
template <class GetBytes>
std::size_t CommonLength(const FieldOrder& order, std::span<const SortEntry> entries, const GetBytes& get_bytes) {
    std::optional<std::string_view> common;
    for (const SortEntry& entry : entries) {
        if (order.IsNull(entry.Record))
            continue;
        const std::string_view bytes = get_bytes(entry.Record);
        if (!common)
            common = bytes;
        else if (!bytes.starts_with(*common))
            common = common->substr(0, std::size_t(std::ranges::mismatch(*common, bytes).in1 - common->begin()));
        if (common->empty())
            break;
    }
    return common ? common->size() : 0;
}

// ---- orders ----

// Whether one word of a record's value can leave more to say.
template <class Cell>
bool MoreThan(const FixedColumn<Cell>&, std::uint64_t, int word) {
    return std::is_same_v<Cell, TimeStamp> && word == 0;
}
bool MoreThan(const TextColumn&, std::uint64_t key, int) { return BytesFollow(key); }

// Numbers and dates; texts when all of them are ASCII, because then the text is its own key.
template <class Column>
class ColumnOrder : public FieldOrder {
public:
    ColumnOrder(const TqvDataStorage& storage, const TqvValueDef& def, const Column& column)
        : storage_(storage), def_(def), column_(column) {}

    std::weak_ordering Compare(int record1, int record2) const override {
        return storage_.CompareRecords(record1, record2, def_);
    }
    void Prepare(std::span<const SortEntry> entries) override {
        if constexpr (IsText)
            common_ =
                CommonLength(*this, entries, [this](int record) { return column_.View(storage_.Slots()[record]); });
    }
    bool HasKeys() const override { return true; }
    bool IsNull(int record) const override { return !column_.HasValue()[storage_.Slots()[record]]; }
    void FillKeys(std::span<SortEntry> entries, int word) const override {
        const RecordSlots& slots = storage_.Slots();
        for (SortEntry& entry : entries)
            if constexpr (IsText)
                entry.Key = KeyOf(column_.View(slots[entry.Record]).substr(common_), word);
            else
                entry.Key = KeyOf(column_.Cells()[std::size_t(slots[entry.Record])], word);
    }
    bool HasOneWord() const override { return !IsText && !std::is_same_v<Column, FixedColumn<TimeStamp>>; }
    bool HasNextWord(std::uint64_t key, int word) const override { return MoreThan(column_, key, word); }

private:
    static constexpr bool IsText = std::is_same_v<Column, TextColumn>;

    const TqvDataStorage& storage_;
    const TqvValueDef& def_;
    const Column& column_;
    std::size_t common_ = 0;
};

class BytesOrder : public FieldOrder {
public:
    explicit BytesOrder(AppendRecordKey append_key) : append_key_(std::move(append_key)) {}

    std::weak_ordering Compare(int record1, int record2) const override {
        std::string key1, key2;
        const bool has_value1 = append_key_(record1, key1), has_value2 = append_key_(record2, key2);
        return has_value1 && has_value2 ? std::weak_ordering(key1 <=> key2) : has_value1 <=> has_value2;
    }
    void Prepare(std::span<const SortEntry> entries) override {
        for (const SortEntry& entry : entries) {
            if (std::size_t(entry.Record) >= keys_.size())
                keys_.resize(std::size_t(entry.Record) + 1);
            const std::size_t start = bytes_.size();
            const bool has_value = append_key_(entry.Record, bytes_);
            keys_[std::size_t(entry.Record)] = {start, bytes_.size() - start, has_value};
        }
        common_ = CommonLength(*this, entries, [this](int record) { return BytesOf(record); });
    }
    bool HasKeys() const override { return true; }
    bool IsNull(int record) const override { return !keys_[std::size_t(record)].HasValue; }
    void FillKeys(std::span<SortEntry> entries, int word) const override {
        for (SortEntry& entry : entries)
            entry.Key = KeyOf(BytesOf(entry.Record).substr(common_), word);
    }
    bool HasNextWord(std::uint64_t key, int) const override { return BytesFollow(key); }

private:
    struct Key {
        std::size_t Start = 0, Length = 0;
        bool HasValue = false;
    };
    std::string_view BytesOf(int record) const {
        const Key& key = keys_[std::size_t(record)];
        return std::string_view(bytes_).substr(key.Start, key.Length);
    }

    AppendRecordKey append_key_;
    std::string bytes_;
    std::size_t common_ = 0;
    std::vector<Key> keys_;  // by record
};

class ValueOrder : public FieldOrder {
public:
    explicit ValueOrder(std::function<Variant(int)> get_value) : get_value_(std::move(get_value)) {}

    std::weak_ordering Compare(int record1, int record2) const override {
        return SortOrder(ValueOf(record1), ValueOf(record2));
    }
    void Prepare(std::span<const SortEntry> entries) override {
        for (const SortEntry& entry : entries) {
            if (std::size_t(entry.Record) >= values_.size())
                values_.resize(std::size_t(entry.Record) + 1);
            values_[std::size_t(entry.Record)] = get_value_(entry.Record);
        }
    }

private:
    Variant ValueOf(int record) const {
        const bool is_kept = record >= 0 && std::size_t(record) < values_.size() && values_[std::size_t(record)];
        return is_kept ? *values_[std::size_t(record)] : get_value_(record);
    }

    std::function<Variant(int)> get_value_;
    std::vector<std::optional<Variant>> values_;  // by record
};

class HandlerOrder : public FieldOrder {
public:
    explicit HandlerOrder(std::function<std::weak_ordering(int, int)> compare) : compare_(std::move(compare)) {}
    std::weak_ordering Compare(int record1, int record2) const override { return compare_(record1, record2); }

private:
    std::function<std::weak_ordering(int, int)> compare_;
};

// Texts that have other characters.
class OrdinalOrder : public BytesOrder {
public:
    OrdinalOrder(const TqvDataStorage& storage, const TqvValueDef& def, const TextColumn& column)
        : BytesOrder([&storage, &column](int record, std::string& key) {
              const int slot = storage.Slots()[record];
              AppendOrdinalKey(key, column.View(slot));
              return column.HasValue()[slot];
          }),
          storage_(storage), def_(def) {}

    std::weak_ordering Compare(int record1, int record2) const override {
        return storage_.CompareRecords(record1, record2, def_);
    }

private:
    const TqvDataStorage& storage_;
    const TqvValueDef& def_;
};

template <class Column>
std::unique_ptr<FieldOrder> MakeOrder(const TqvDataStorage& storage, const TqvValueDef& def, const Column& column) {
    if constexpr (std::is_same_v<Column, TextColumn>)
        if (!column.IsAscii())
            return std::make_unique<OrdinalOrder>(storage, def, column);
    return std::make_unique<ColumnOrder<Column>>(storage, def, column);
}

}  // namespace

std::unique_ptr<FieldOrder> OrderByColumn(const TqvDataStorage& storage, const TqvValueDef& def) {
    // Decimals, values of any kind and objects have no keys.
    if (def.Type.Cells == CellKind::Variant || def.Type.Cells == CellKind::Object)
        return OrderByHandler([&](int record1, int record2) { return storage.CompareRecords(record1, record2, def); });
    return VisitColumn(*storage.Values(def), [&](const auto& column) -> std::unique_ptr<FieldOrder> {
        using Column = std::decay_t<decltype(column)>;
        if constexpr (std::is_same_v<Column, VariantColumn> || std::is_same_v<Column, ObjectColumn>)
            return nullptr;
        else
            return MakeOrder(storage, def, column);
    });
}

std::unique_ptr<FieldOrder> OrderByBytes(AppendRecordKey append_key) {
    return std::make_unique<BytesOrder>(std::move(append_key));
}

std::unique_ptr<FieldOrder> OrderByValue(std::function<Variant(int)> get_value) {
    return std::make_unique<ValueOrder>(std::move(get_value));
}

std::unique_ptr<FieldOrder> OrderByHandler(std::function<std::weak_ordering(int, int)> compare) {
    return std::make_unique<HandlerOrder>(std::move(compare));
}

}  // namespace kwv
