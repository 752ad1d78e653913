// Records in streams: their bytes, and what damaged ones leave behind.
#include "library/data/storage/data_storage.h"

#include <gmock/gmock.h>

namespace kwv {

namespace {

class RecordStream : public testing::Test {
protected:
    RecordStream() { storage_.SetRecordCount(1); }

    const TqvValueDef& Add(const TqvValueType& type, const Variant& value, bool keep_text = false) {
        const TqvValueDef& def = storage_.AddDef(type, {.KeepText = keep_text});
        storage_.StoreValue(0, def, value);
        defs_.push_back(&def);
        return def;
    }
    QByteArray Saved() const {
        TMemoryStream stream;
        storage_.SaveRecord(0, stream, defs_);
        return stream.Bytes();
    }
    void Load(const QByteArray& bytes) {
        TMemoryStream stream(bytes);
        storage_.LoadRecords(1, stream, defs_);
        EXPECT_EQ(stream.Left(), 0);
    }
    std::vector<Variant> Values() const {
        std::vector<Variant> values;
        for (const TqvValueDef* def : defs_)
            values.push_back(storage_.GetValue(0, *def));
        return values;
    }

    TqvDataStorage storage_;
    std::vector<const TqvValueDef*> defs_;
};

}  // namespace

TEST_F(RecordStream, HasItsBytes) {
    const struct {
        const TqvValueType& Type;
        Variant Value;
        const char* Bytes;  // after marker and the mark of a record with values
    } rows[] = {
        {TqvIntegerValueType, Variant::Null(), "01"},
        {TqvIntegerValueType, 7, "00 07000000"},
        {TqvSmallintValueType, -1, "00 ffff"},
        {TqvWordValueType, 40000, "00 409c"},
        {TqvBooleanValueType, true, "00 01"},
        {TqvFloatValueType, 1, "00 0000000000000080ff3f"},
        {TqvCurrencyValueType, 1, "00 1027000000000000"},
        {TqvDateTimeValueType, 1.5, "00 000000000000f83f"},
        {TqvLargeIntValueType, -2, "00 feffffffffffffff"},
        {TqvFMTBcdValueType, u"12.5", "00 060431322e35"},
        {TqvSQLTimeStampValueType, DateValue{1.5}, "00 11000000000000f83f"},
        {TqvVariantValueType, 300, "00 032c01"},
        {TqvVariantValueType, Variant(), "00 0d"},
        {TqvStringValueType, u"a中", "00 0300000061d6d0"},
        {TqvStringValueType, Variant::Bytes("\xFF\xD8"), "00 02000000ffd8"},
        {TqvWideStringValueType, u"ß", "00 01000000df00"},
    };
    for (const auto& row : rows) {
        const QByteArray bytes = "QKAFMT" + QByteArray::fromHex("00") + QByteArray::fromHex(row.Bytes);
        const TqvValueDef& def = Add(row.Type, row.Value);
        const Variant before = storage_.GetValue(0, def);
        EXPECT_EQ(Saved().toHex(' '), bytes.toHex(' ')) << row.Type.ClassName;
        storage_.StoreValue(0, def, Variant::Null());
        Load(bytes);
        EXPECT_EQ(storage_.GetValue(0, def), before) << row.Type.ClassName;
        storage_.RemoveDef(storage_.Def(0));
        defs_.clear();
    }
    EXPECT_EQ(Saved(), QByteArray("QKAFMT\x01", 7));
}

TEST_F(RecordStream, HasRecordIDsAndDisplayTexts) {
    storage_.SetWithRecordIDs(true);
    storage_.AssignRecordID(0, 7);
    const TqvValueDef& def = Add(TqvStringValueType, u"abc", true);
    storage_.StoreDisplayText(0, def, u"ABC"_s);
    const QByteArray bytes("QKAFMT\0\x07\0\0\0\0\x03\0\0\0abc\x03\0\0\0ABC", 26);
    EXPECT_EQ(Saved(), bytes);

    storage_.StoreValue(0, def, Variant::Null());
    EXPECT_EQ(Saved(), QByteArray("QKAFMT\0\x07\0\0\0\x01\x03\0\0\0ABC", 19));
    storage_.SetRecordCount(0);
    storage_.SetRecordCount(1);
    Load(bytes);
    EXPECT_EQ(storage_.GetDisplayText(0, def), u"ABC"_s);
    EXPECT_EQ(storage_.GetRecordID(0), 7);
    EXPECT_EQ(storage_.GetRecordID(storage_.AppendRecord()), 8);
}

// One text that the code page lacks turns the whole record into UTF-16, and even then a picture stays as it is.
TEST_F(RecordStream, LosesNoCharacterAndNoByte) {
    Add(TqvStringValueType, u"😀");
    Add(TqvStringValueType, Variant::Bytes("\xFF\x80"));
    Add(TqvVariantValueType, u"😀");
    const std::vector<Variant> before = Values();
    const QByteArray bytes = Saved();
    EXPECT_TRUE(bytes.startsWith("QKUFMT"));
    storage_.Clear();
    storage_.SetRecordCount(1);
    Load(bytes);
    EXPECT_EQ(Values(), before);
}

TEST_F(RecordStream, ReadsWhatOthersWrote) {
    const TqvValueDef& flag = Add(TqvBooleanValueType, Variant::Null());
    const TqvValueDef& number = Add(TqvFMTBcdValueType, Variant::Null());
    Load(QByteArray("\0\0\x05\0\x06\x04"
                    "12,5",
                    10));  // no marker, another True, the comma of some locale
    EXPECT_TRUE(storage_.GetValue(0, flag).IsSameAs(true));
    EXPECT_EQ(storage_.GetValue(0, number), Decimal{"12.5"});
}

TEST_F(RecordStream, LeavesTheOldRecordWholeWhenDamaged) {
    for (const TqvValueType& type : ValueTypes)
        if (&type != &TqvObjectValueType)
            Add(type, type.IsTextType() ? Variant(u"text") : Variant(1), true);
    const QByteArray good = Saved();
    for (const TqvValueDef* def : defs_)
        storage_.StoreValue(0, *def, 0);
    const std::vector<Variant> before = Values();
    for (qsizetype length = 0; length < good.size(); ++length) {
        EXPECT_THROW(Load(good.left(length)), EReadError) << length;
        ASSERT_EQ(Values(), before) << length;
    }
    Load(good);
    EXPECT_EQ(Saved(), good);
}

TEST_F(RecordStream, ReplacesAllRecordsOrNone) {
    const TqvValueDef& def = Add(TqvIntegerValueType, 1);
    storage_.SetWithRecordIDs(true);
    storage_.StoreValue(0, def, 1);
    TMemoryStream saved;
    for (int i = 0; i < 3; ++i)
        storage_.SaveRecord(0, saved, defs_);
    storage_.StoreValue(0, def, 5);

    const auto load = [&](const QByteArray& bytes, int count) {
        TMemoryStream stream(bytes);
        storage_.LoadRecords(count, stream, defs_);
    };
    EXPECT_THROW(load(saved.Bytes().chopped(1), 3), EReadError);
    EXPECT_THROW(load(saved.Bytes(), std::numeric_limits<int>::max()), EReadError);
    EXPECT_THROW(load(saved.Bytes(), -1), EReadError);
    EXPECT_EQ(storage_.RecordCount(), 1);
    EXPECT_EQ(storage_.GetValue(0, def), 5);

    load(saved.Bytes(), 3);
    EXPECT_EQ(storage_.RecordCount(), 3);
    EXPECT_EQ(storage_.GetValue(2, def), 1);
    EXPECT_EQ(storage_.GetRecordID(storage_.AppendRecord()), 2);
}

}  // namespace kwv
