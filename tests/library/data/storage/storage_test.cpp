// Fields, records and values of the storage.
#include "library/data/storage/data_storage.h"
#include "platform/values/formats.h"

#include <gmock/gmock.h>

namespace kwv {

namespace {

using Kind = Variant::Kind;
const Variant Null = Variant::Null();

Variant Text(const QString& text) { return Variant::Text(text); }

// Tells when it goes.
class Counted : public TPersistent {
public:
    explicit Counted(int& alive) : alive_(alive) { ++alive_; }
    ~Counted() override { --alive_; }

private:
    int& alive_;
};

class Storage : public testing::Test {
protected:
    TqvDataStorage storage_;

    std::vector<int> IDs() const {
        std::vector<int> ids;
        for (int record = 0; record < storage_.RecordCount(); ++record)
            ids.push_back(storage_.GetRecordID(record));
        return ids;
    }
};

}  // namespace

TEST(ValueTypes, AreFoundByTheirCaption) {
    for (const TqvValueType& type : ValueTypes)
        EXPECT_EQ(GetValueTypeClassList().FindByCaption(type.GetCaption()), &type) << type.ClassName;
    EXPECT_EQ(TqvSQLTimeStampValueType.GetCaption(), u"SQLTimeStamp"_s);
    EXPECT_EQ(GetValueTypeClassList().FindByCaption(u"string"_s), nullptr);
}

TEST(ValueTypes, AnApplicationRegistersItsOwn) {
    static constexpr TqvValueType PartNumber{"TPartNumberValueType", Variant::Kind::Text, CellKind::Text};
    TqvValueTypeClassList& types = GetValueTypeClassList();
    const std::size_t count = types.Items().size();
    types.Register(PartNumber);
    types.Register(PartNumber);
    EXPECT_EQ(types.Items().size(), count + 1);
    EXPECT_EQ(types.FindByCaption(u"TPartNumber"_s), &PartNumber);
    types.Unregister(PartNumber);
    EXPECT_EQ(types.FindByCaption(u"TPartNumber"_s), nullptr);
}

TEST(ValueTypes, CoerceOrLeaveAsItWas) {
    const struct {
        const TqvValueType& Type;
        Variant Value;
        Variant Result;  // Empty: refused
    } rows[] = {
        {TqvIntegerValueType, u"12", 12},  {TqvIntegerValueType, u"x", {}},         {TqvIntegerValueType, Null, Null},
        {TqvSmallintValueType, 70000, {}}, {TqvStringValueType, 12, Text(u"12"_s)}, {TqvVariantValueType, u"x", u"x"},
        {TqvObjectValueType, 12, {}},
    };
    for (const auto& row : rows) {
        Variant value = row.Value;
        EXPECT_EQ(row.Type.CoerceValue(value), !row.Result.IsEmpty()) << row.Type.ClassName;
        EXPECT_TRUE(value.IsSameAs(row.Result.IsEmpty() ? row.Value : row.Result)) << row.Type.ClassName;
    }
}

// What goes into a field of each type, what comes out, how it reads, and a value that can't go in.
TEST_F(Storage, KeepsValuesOfEveryType) {
    const Variant picture = Variant::Bytes("\xFF\xD8");
    const struct {
        const TqvValueType& Type;
        Variant Value, Back;
        QString Shown;
        Variant Refused;
    } rows[] = {
        {TqvStringValueType, 12, Text(u"12"_s), u"12"_s, Variant::Array{}},
        {TqvStringValueType, u"张三😀", Text(u"张三😀"_s), u"张三😀"_s, Variant::Array{}},
        {TqvStringValueType, u"\uFEFFa"_s, Text(u"\uFEFFa"_s), u"\uFEFFa"_s, Variant::Array{}},
        {TqvStringValueType, picture, picture, picture.ToString(), Variant::Array{}},
        {TqvWideStringValueType, Text(u"a"_s), u"a", u"a"_s, Variant::Array{}},
        {TqvSmallintValueType, u"-5", std::int16_t(-5), u"-5"_s, 40000},
        {TqvIntegerValueType, 1.5, 2, u"2"_s, std::int64_t(1) << 40},
        {TqvWordValueType, 40000, std::uint16_t(40000), u"40000"_s, -1},
        {TqvBooleanValueType, 5, true, u"True"_s, u"perhaps"},
        {TqvFloatValueType, u"0.5", 0.5, u"0.5"_s, u"half"},
        {TqvCurrencyValueType, 0.12346, Currency{1235}, u"0.1235"_s, u"much"},
        {TqvDateTimeValueType, 2, DateValue{2}, u"1900-01-01"_s, u"never"},
        {TqvLargeIntValueType, std::int64_t(1) << 40, std::int64_t(1) << 40, u"1099511627776"_s, 1e30},
        {TqvFMTBcdValueType, u"12.50", Decimal{"12.5"}, u"12.5"_s, u"many"},
        {TqvSQLTimeStampValueType, DateValue{2.5}, DateValue{2.5}, u"1900-01-01 12:00:00"_s, u"never"},
        {TqvVariantValueType, Variant(), Variant(), QString(), {}},
    };
    PinFormats([](TFormatSettings& formats) {
        formats.ShortDateFormat = u"yyyy-mm-dd"_s;
        formats.LongTimeFormat = u"hh:nn:ss"_s;
    });
    storage_.SetRecordCount(2);
    for (const auto& row : rows) {
        const TqvValueDef& def = storage_.AddDef(row.Type);
        storage_.StoreValue(1, def, row.Value);
        EXPECT_TRUE(storage_.GetValue(1, def).IsSameAs(row.Back)) << row.Type.ClassName;
        EXPECT_EQ(storage_.GetDisplayText(1, def), row.Shown) << row.Type.ClassName;
        if (!row.Refused.IsEmpty()) {
            EXPECT_THROW(storage_.StoreValue(1, def, row.Refused), EVariantError) << row.Type.ClassName;
            EXPECT_TRUE(storage_.GetValue(1, def).IsSameAs(row.Back)) << row.Type.ClassName;
        }
        EXPECT_EQ(storage_.CompareRecords(0, 1, def), std::weak_ordering::less) << row.Type.ClassName;
        storage_.StoreValue(1, def, Null);
        EXPECT_TRUE(storage_.GetValue(1, def).IsNull()) << row.Type.ClassName;
    }
    UnpinFormats();
}

TEST_F(Storage, FieldsComeAndGoAroundTheValuesOfOthers) {
    const TqvValueDef& name = storage_.AddDef(TqvStringValueType);
    storage_.SetRecordCount(2);
    const int internal = storage_.AppendInternalRecord();
    for (const int record : {1, internal})
        storage_.StoreValue(record, name, u"kept");

    TqvValueDef& first = storage_.AddDef(TqvIntegerValueType);
    const TqvValueDef& second = storage_.AddDef(TqvIntegerValueType, {.KeepText = true});
    for (const int record : {1, internal}) {
        EXPECT_TRUE(storage_.GetValue(record, second).IsNull());
        storage_.StoreValue(record, second, 7);
        storage_.StoreDisplayText(record, second, u"seven"_s);
    }
    storage_.RemoveDef(first);
    for (const int record : {1, internal}) {
        EXPECT_EQ(storage_.GetValue(record, name), u"kept");
        EXPECT_EQ(storage_.GetValue(record, second), 7);
        EXPECT_EQ(storage_.GetDisplayText(record, second), u"seven"_s);
        EXPECT_EQ(storage_.GetDisplayText(record, name), u"kept"_s);
    }
    EXPECT_EQ(storage_.GetDisplayText(0, second), QString());
}

TEST_F(Storage, KeepsOnlyWhatItIsToldToKeep) {
    const TqvValueDef& outside = storage_.AddDef(TqvIntegerValueType, {.KeepValue = false});
    const TqvValueDef& handle = storage_.AddDef(TqvIntegerValueType);
    storage_.SetRecordCount(1);
    storage_.StoreValue(0, handle, 5);
    storage_.SetKeptValuesOnly(true);
    EXPECT_EQ(storage_.RecordCount(), 1);
    EXPECT_TRUE(storage_.GetValue(0, handle).IsNull());

    const int internal = storage_.AppendInternalRecord();
    for (const int record : {0, internal})
        for (const TqvValueDef* def : {&outside, &handle})
            storage_.StoreValue(record, *def, 6);
    EXPECT_TRUE(storage_.GetValue(0, outside).IsNull());
    EXPECT_EQ(storage_.GetValue(0, handle), 6);
    EXPECT_EQ(storage_.GetValue(internal, outside), 6);
    EXPECT_EQ(storage_.CompareRecords(0, internal, outside), std::weak_ordering::less);
}

TEST_F(Storage, LoadsManyRecordsFromAReader) {
    class Squares : public TqvValueDefReader {
    public:
        int Number = 0;
        Variant ProvideValue(const TqvValueDef&) override { return Number * Number; }
        QString ProvideText(const TqvValueDef&) override { return QString::number(Number) + u'²'; }
        bool IsSkipped(const TqvValueDef& def) override { return &def.Type == &TqvStringValueType; }
    } squares;
    const TqvValueDef& square = storage_.AddDef(TqvIntegerValueType, {.KeepText = true});
    const TqvValueDef& skipped = storage_.AddDef(TqvStringValueType);
    storage_.SetRecordCount(1);
    storage_.BeginBulkLoad(50);
    for (squares.Number = 1; squares.Number <= 100; ++squares.Number)  // more than were expected
        storage_.FillRecordFromReader(storage_.AppendRecord(), squares);
    storage_.EndBulkLoad();
    EXPECT_EQ(storage_.GetValue(100, square), 10'000);
    EXPECT_EQ(storage_.GetDisplayText(100, square), u"100²"_s);
    EXPECT_TRUE(storage_.GetValue(100, skipped).IsNull());
    EXPECT_TRUE(storage_.GetValue(0, square).IsNull());
    EXPECT_EQ(storage_.Values(square)->SlotCount(), storage_.RecordCount());
}

TEST_F(Storage, InternalRecordsTakeTheFirstFreeNumber) {
    const TqvValueDef& def = storage_.AddDef(TqvIntegerValueType);
    EXPECT_EQ(storage_.AppendInternalRecord(), -1);
    EXPECT_EQ(storage_.AppendInternalRecord(), -2);
    storage_.StoreValue(-1, def, 5);
    storage_.DeleteRecord(-1);
    EXPECT_EQ(storage_.AppendInternalRecord(), -1);
    EXPECT_TRUE(storage_.GetValue(-1, def).IsNull());

    int told = 0;
    storage_.OnInternalRecordsCleared = [&] { ++told; };
    storage_.Clear(true);
    EXPECT_EQ(storage_.AppendInternalRecord(), -3);
    storage_.Clear();
    EXPECT_EQ(told, 1);
    EXPECT_EQ(storage_.AppendInternalRecord(), -1);
}

TEST_F(Storage, CountsRecordIDs) {
    using testing::ElementsAre;
    storage_.SetWithRecordIDs(true);
    storage_.SetRecordCount(3);
    storage_.InsertRecordAt(1);
    EXPECT_THAT(IDs(), ElementsAre(1, 4, 2, 3));
    storage_.RemoveDef(storage_.AddDef(TqvIntegerValueType));
    EXPECT_THAT(IDs(), ElementsAre(1, 4, 2, 3));
    storage_.SetRecordCount(-5);
    EXPECT_EQ(storage_.AppendRecord(), 0);
    EXPECT_THAT(IDs(), ElementsAre(1));
}

TEST_F(Storage, RefusesRecordsThatAreNotThere) {
    const TqvValueDef& def = storage_.AddDef(TqvIntegerValueType);
    storage_.SetRecordCount(1);
    for (const int record : {1, -100})
        EXPECT_THROW(storage_.GetValue(record, def), EListError) << record;
    EXPECT_THROW(storage_.InsertRecordAt(2), EListError);
}

TEST_F(Storage, OwnsObjects) {
    int alive = 0;
    TqvValueDef& def = storage_.AddDef(TqvObjectValueType);
    storage_.SetRecordCount(4);
    const auto store = [&](int record) { storage_.StoreObject(record, def, std::make_unique<Counted>(alive)); };
    for (int record = 0; record < 4; ++record)
        store(record);
    EXPECT_EQ(storage_.GetValue(1, def).ToObject(), storage_.GetObject(1, def));
    store(1);
    EXPECT_EQ(alive, 4);
    EXPECT_THROW(storage_.StoreValue(1, def, 12345678), EVariantError);
    EXPECT_THROW(storage_.StoreValue(0, def, storage_.GetValue(1, def)), EVariantError);
    storage_.StoreValue(0, def, Null);
    EXPECT_EQ(alive, 3);
    storage_.DeleteRecord(1);
    EXPECT_EQ(alive, 2);
    EXPECT_NE(storage_.GetObject(1, def), nullptr);
    storage_.RemoveDef(def);
    EXPECT_EQ(alive, 0);
}

// Loops read the columns without asking for each record.
TEST_F(Storage, HandsOutItsColumns) {
    const TqvValueDef& number = storage_.AddDef(TqvIntegerValueType);
    const TqvValueDef& name = storage_.AddDef(TqvStringValueType);
    storage_.SetRecordCount(100);
    for (int record = 0; record < 100; record += 2)
        storage_.StoreValue(record, number, record);
    EXPECT_TRUE(storage_.Slots().AreInOrder());
    EXPECT_EQ(storage_.Values(number)->HasValue().Words()[0], 0x5555555555555555);
    const auto sum = [&](const TqvValueDef& def) {
        return VisitColumn(*storage_.Values(def), []<class Column>(const Column& column) {
            if constexpr (std::is_same_v<Column, FixedColumn<std::int32_t>>)
                return std::accumulate(column.Cells().begin(), column.Cells().end(), 0);
            return -1;
        });
    };
    EXPECT_EQ(sum(number), 2450);
    EXPECT_EQ(sum(name), -1);

    const auto* texts = dynamic_cast<const TextColumn*>(storage_.Values(name));
    storage_.StoreValue(7, name, u"abc");
    EXPECT_TRUE(texts->IsAscii());
    storage_.StoreValue(8, name, u"李");
    EXPECT_FALSE(texts->IsAscii());
    EXPECT_EQ(texts->View(8), "李");
}

TEST_F(Storage, TextsThatChangeLeaveNoGarbage) {
    const TqvValueDef& def = storage_.AddDef(TqvStringValueType);
    storage_.SetRecordCount(10);
    const auto* column = dynamic_cast<const TextColumn*>(storage_.Values(def));
    for (int length = 1; length < 1000; ++length)
        storage_.StoreValue(length % 10, def, QString(length, QChar(u'a' + length % 10)));
    std::size_t used = 0, end = 0;
    for (int record = 0; record < 10; ++record) {
        EXPECT_EQ(storage_.GetValue(record, def), QString(990 + record, QChar(u'a' + record)));
        used += column->Cells()[record].Length;
        end = std::max<std::size_t>(end, column->Cells()[record].Start + column->Cells()[record].Length);
    }
    EXPECT_LE(end, 2 * used);
}

}  // namespace kwv
