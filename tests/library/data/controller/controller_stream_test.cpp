// Records of a data controller in a stream.
#include "tests/library/data/controller/stored_controller.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using Types = std::initializer_list<const TqvValueType*>;

QByteArray Text(const char* text) {
    TMemoryStream stream;
    WriteStreamAnsiText(stream, text);
    return stream.Bytes();
}

struct ControllerStream : testing::Test {
    StoredController Table{&TqvIntegerValueType, &TqvStringValueType};

    ControllerStream() {
        Table.Fields().AddInternal().SetValueType(&TqvIntegerValueType);
        Table.Fill({{1, u"one"}, {2, u"zwölf 十二"}, {}});
    }
};

}  // namespace

TEST_F(ControllerStream, NamesTheFieldsOfItems) {
    const QByteArray head = Text("DataController1") + QByteArray("\2\0\0\0", 4) + Text("TqvIntegerValueType") +
                            Text("TqvStringValueType") + QByteArray("\3\0\0\0", 4);
    EXPECT_TRUE(Table.Stored().startsWith(head));
    Table.SetRecordCount(0);
    EXPECT_EQ(Table.Stored(), head.chopped(4) + QByteArray(4, '\0'));
}

TEST_F(ControllerStream, TakesTheOldRecordsPlace) {
    StoredController other{&TqvIntegerValueType, &TqvStringValueType};
    other.Fill({{5, u"a"}, {6, u"b"}, {7, u"c"}, {8, u"d"}, {9, u"e"}});
    other.SetMultiSelect(true);
    other.SetItemSortOrder(0, TqvDataSortOrder::Descending);
    other.ChangeFocusedRecordIndex(4);
    other.SelectAll();
    other.SetEditValue(0, 10, TqvEditValueSource::Value);
    other.Reported.clear();

    other.Read("QKAFMT" + Table.Stored());  // with a format marker or without one
    EXPECT_EQ(other.Stored(), Table.Stored());
    EXPECT_EQ(other.GetValue(1, 1), Variant(u"zwölf 十二"));
    EXPECT_EQ(other.FilteredRecords(), std::vector({1, 0, 2}));
    EXPECT_EQ(other.ReportsOf<TqvDataChangedInfo>().size(), 1u);
    EXPECT_EQ(other.GetFocusedRecordIndex(), -1);
    EXPECT_EQ(other.GetSelectedCount(), 0);
    EXPECT_FALSE(other.IsEditing());

    Table.SetRecordCount(0);
    other.Read(Table.Stored());
    EXPECT_EQ(other.RecordCount(), 0);
}

TEST_F(ControllerStream, NeedsNoFields) {
    StoredController bare(Types{}), other(Types{});
    bare.SetRecordCount(3);
    other.Read(bare.Stored());
    EXPECT_EQ(other.RecordCount(), 3);
}

TEST_F(ControllerStream, OfOtherFieldsIsRefused) {
    for (const Types types : {Types{&TqvIntegerValueType}, Types{&TqvIntegerValueType, &TqvIntegerValueType}}) {
        StoredController other(types);
        other.SetRecordCount(1);
        EXPECT_THROW(other.Read(Table.Stored()), EqvInvalidDataControllerOperation);
        EXPECT_EQ(other.RecordCount(), 1);
    }
}

TEST_F(ControllerStream, CutOffAnywhereLeavesTheOldRecords) {
    StoredController other{&TqvIntegerValueType, &TqvStringValueType};
    other.Fill({{5, u"a"}, {6, u"b"}});
    other.ChangeFocusedRecordIndex(1);
    other.SetEditValue(0, 10, TqvEditValueSource::Value);
    other.Reported.clear();
    const QByteArray whole = Table.Stored(), before = other.Stored();
    for (int length = 0; length < whole.size(); ++length)
        EXPECT_THROW(other.Read(whole.first(length)), EReadError) << length;
    EXPECT_EQ(other.Stored(), before);
    EXPECT_TRUE(other.Reported.empty());
    EXPECT_TRUE(other.IsEditing());
    EXPECT_EQ(other.GetFocusedRecordIndex(), 1);
}

}  // namespace kwv
