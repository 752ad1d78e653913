// The library's texts by product, and the texts of stored views.
#include "library/base/hex_text.h"
#include "library/base/library_strings.h"
#include "library/base/start_up.h"
#include "platform/base/library_texts.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(LibraryTexts, AreTranslatedAndListenersHearOfIt) {
    const StartUp start_up(LibraryBaseStartUp());
    const TqkResourceStringsRepository& repository = GetResourceStringsRepository();
    ASSERT_EQ(repository.Products().size(), 1U);
    EXPECT_EQ(repository.Products()[0].Strings.size(), 24U);

    int told = 0;
    const Listening listening = LibraryTextsChanged().Add([&] { ++told; });
    SetLibraryTextTranslator([](const QString& text) { return u"~"_s + text; });
    EXPECT_EQ(told, 1);
    EXPECT_EQ(LibraryString("qvSDateToday"), u"~today"_s);
    SetLibraryTextTranslator({});
    EXPECT_EQ(LibraryString("qvSDateToday"), u"today"_s);
}

TEST(LibraryTexts, TheEarlierOfTwoProductsLeavesFirst) {
    static constexpr ResourceString First[] = {{"a", "1"}};
    static constexpr ResourceString Second[] = {{"a", "2"}};
    TqkResourceStringsRepository repository;
    repository.RegisterProduct(u"P"_s, First);
    repository.RegisterProduct(u"P"_s, Second);
    EXPECT_EQ(repository.IndexOfProduct(u"P"_s), 0);
    EXPECT_EQ(repository.IndexOfProduct(u"p"_s), -1);
    repository.UnregisterProduct(u"P"_s);
    repository.UnregisterProduct(u"p"_s);
    ASSERT_EQ(repository.Products().size(), 1U);
    EXPECT_EQ(repository.Products()[0].Strings.data(), Second);
}

TEST(HexText, EndsAtTheFirstBadPair) {
    const struct {
        QString Text;
        QByteArray Bytes;
        // clang-format off
    } cases[] = {
        {u"01ab"_s, "\x01\xAB"}, {u"01abF"_s, "\x01\xAB"}, {u"01 2ab"_s, "\x01"},
        {u"01+2AB"_s, "\x01"},   {u"0x41"_s, ""},          {u"414２41"_s, "A"},
    };
    // clang-format on
    for (const auto& row : cases)
        EXPECT_EQ(HexToString(row.Text), row.Bytes) << row.Text.toStdString();
}

TEST(HexText, HoldsAWholeStream) {
    TMemoryStream stream("\x01\xAB");
    stream.SetPosition(1);
    const QString text = StreamToHexString(stream);
    EXPECT_EQ(text, u"Hex:01AB"_s);

    TMemoryStream copy;
    HexStringToStream(u"Hex:0"_s, copy);
    EXPECT_EQ(StreamToHexString(copy), QString());
    HexStringToStream(text, copy);
    EXPECT_EQ(copy.Bytes(), stream.Bytes());
}

TEST(StoredTruth, IsOneOfTwoWords) {
    EXPECT_TRUE(StringToBoolean(u"true"_s));
    EXPECT_FALSE(StringToBoolean(u"FALSE"_s));
    EXPECT_THROW(StringToBoolean(u"yes"_s), EPropertyConvertError);
}

}  // namespace

}  // namespace kwv
