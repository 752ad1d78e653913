#include "platform/values/code_page.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(CodePage, WritesOnlyWhatFits) {
    EXPECT_EQ(ToCodePage(u"￥中"_s), QByteArray("\xA3\xA4\xD6\xD0"));
    EXPECT_EQ(FromCodePage("\xA3\xA4\xD6\xD0"), u"￥中");
    EXPECT_EQ(ToCodePage(u"中"_s, 950), QByteArray("\xA4\xA4"));
    EXPECT_EQ(ToCodePage(u"what?"_s), QByteArray("what?"));
    for (const QString& text : {u"a😀"_s, u"ö"_s, u"한"_s})
        EXPECT_FALSE(ToCodePage(text)) << text.toStdString();
}

}  // namespace kwv
