// Stored blocks: what the marker says, and that no text is lost in the code page.
#include "library/base/marked_stream.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

QByteArray Block(const QString& text) {
    TMemoryStream stream;
    WriteMarkedBlock(stream, [&](TqkStream& block) {
        block.WriteNumber(std::uint8_t(7));
        block.WriteText(text);
    });
    return stream.Bytes();
}

TEST(MarkedBlock, Is8BitUnlessACharacterIsMissingInTheCodePage) {
    const struct {
        QString Text;
        QByteArray Stored;
    } cases[] = {
        {u"ab"_s, QByteArray("QKAFMT\x07\x02\0\0\0ab", 13)},
        {u"中a"_s, QByteArray("QKAFMT\x07\x03\0\0\0\xD6\xD0"
                              "a",
                              14)},
        {u"中😀"_s, QByteArray("QKUFMT\x07\x03\0\0\0\x2D\x4E\x3D\xD8\x00\xDE", 17)},
    };
    for (const auto& row : cases) {
        EXPECT_EQ(Block(row.Text), row.Stored) << row.Text.toStdString();
        TMemoryStream stored(row.Stored);
        TqkStream block(stored);
        EXPECT_EQ(block.ReadNumber<std::uint8_t>(), 7);
        EXPECT_EQ(block.ReadText(), row.Text);
        EXPECT_EQ(stored.Left(), 0);
    }
}

TEST(FormatMarker, IsReadOnlyWhereItStands) {
    const struct {
        QByteArray Bytes;
        bool IsUnicode;
        int Position;
    } cases[] = {
        {"..QKAFMT", false, 8}, {"..QKUFMT", true, 8}, {"..ABCDEF", false, 2}, {"..QKUFM", false, 2}, {"", false, 2},
    };
    for (const auto& row : cases) {
        TMemoryStream stream(row.Bytes);
        stream.SetPosition(2);
        EXPECT_EQ(TqkStream(stream).IsUnicode(), row.IsUnicode) << row.Bytes.toStdString();
        EXPECT_EQ(stream.Position(), row.Position) << row.Bytes.toStdString();
    }
}

TEST(MarkedBlock, EndsInAReadErrorWhereverItIsCut) {
    for (const QString& text : {u"中a"_s, u"中😀"_s}) {
        const QByteArray whole = Block(text);
        for (int size = 7; size < whole.size(); ++size) {
            TMemoryStream cut(whole.left(size));
            TqkStream block(cut);
            block.ReadNumber<std::uint8_t>();
            EXPECT_THROW(block.ReadText(), EReadError) << size;
        }
    }
    for (const char* const damage : {"QKAFMT\xFF\xFF\xFF\x7F", "QKUFMT\xFF\xFF\xFF\x7F", "QKUFMT\xFF\xFF\xFF\xFF"}) {
        TMemoryStream damaged(damage);
        EXPECT_THROW(TqkStream(damaged).ReadText(), EReadError);
    }
}

TEST(MarkedBlock, LeavesTheStreamAsItWasWhenItsWriterFails) {
    TMemoryStream stream;
    EXPECT_THROW(WriteMarkedBlock(stream,
                                  [](TqkStream& block) {
                                      block.WriteText(u"a"_s);
                                      throw EWriteError();
                                  }),
                 EWriteError);
    EXPECT_EQ(stream.Size(), 0);
}

}  // namespace

}  // namespace kwv
