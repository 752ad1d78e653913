#include "library/editors/masks/standard_mask.h"

#include "platform/base/scope.h"
#include "platform/values/formats.h"

#include <gtest/gtest.h>

namespace kwv {
namespace {

TqvStandardMask MaskOf(const char* picture) {
    TqvStandardMask mask;
    mask.AssignMask(QString::fromUtf8(picture));
    return mask;
}

TEST(StandardMask, LaysValuesIntoItsPositions) {
    PinFormats([](TFormatSettings& formats) {
        formats.DateSeparator = u'.';
        formats.TimeSeparator = u'h';
    });
    const AtScopeEnd unpin([] { UnpinFormats(); });
    // clang-format off
    constexpr struct {
        const char *Picture, *Text, *Masked, *Value;
    } cases[] = {
        {"(000)",        "12",     "(12_)",    "(12 )"},
        {"!(000)",       "12",     "(_12)",    "( 12)"},
        {"(000);0",      "12",     "(12_)",    "12 "},
        {"0 00;0;*",     "1 3",    "1 *3",     "1 3"},
        {"0 00;1;*",     "1 3",    "1 3*",     "1 3 "},
        {"00;1;",        "1",      "1_;1;",    "1 ;1;"},
        {"00",           "a1",     "1_",       "1 "},
        {"00L0",         "a1",     "__a1",     "  a1"},
        {"000",          "1_3",    "1_3",      "1 3"},
        {"00/00 00:00",  "010203", "01.02 03h__", "01.02 03h  "},
        {">LL<L<>LL",    "abCdE",  "ABcdE",    "ABcdE"},
        {"0\\0#a\\",     "1-x",    "10-x",     "10-x"},
        {">LAC-Cc",      "中𠮷",   "__中-𠮷_", "  中-𠮷 "},
    };
    // clang-format on
    for (const auto& [picture, text, masked, value] : cases) {
        SCOPED_TRACE(picture);
        const TqvStandardMask mask = MaskOf(picture);
        const QString result = mask.ApplyText(QString::fromUtf8(text), MaskCaseUse::Convert, MaskedTextKind::Value);
        EXPECT_EQ(result.toStdString(), masked);
        EXPECT_EQ(mask.GetValueText(result).toStdString(), value);
    }
}

TEST(StandardMask, KeepsLiteralsAndCaseWhenAsked) {
    EXPECT_EQ(MaskOf("0 00;0").ApplyText(u"1 3"_s, MaskCaseUse::Convert, MaskedTextKind::WithLiterals), u"1 3_"_s);
    EXPECT_EQ(MaskOf(">LL").ApplyText(u"aB"_s, MaskCaseUse::Keep, MaskedTextKind::Value), u"aB"_s);
    EXPECT_EQ(MaskOf("CC").ApplyText(u"𠮷"_s.first(1) + u'x', MaskCaseUse::Keep, MaskedTextKind::Value), u"x_"_s);
}

TEST(StandardMask, IsFullWhenOnlyOptionalPositionsAreBlank) {
    EXPECT_TRUE(MaskOf("009").IsFullValidText(u"12_"_s));
    EXPECT_TRUE(MaskOf("#la").IsFullValidText(u"_ _"_s));
    EXPECT_TRUE(MaskOf("C").IsFullValidText(u"_"_s)) << "the blank is a character like any other";
    EXPECT_FALSE(MaskOf("000").IsFullValidText(u"12_"_s));
    EXPECT_FALSE(MaskOf("009").IsFullValidText(u"12"_s));
    EXPECT_FALSE(MaskOf("009").IsFullValidText(u"12x"_s));
    EXPECT_FALSE(MaskOf("0-9").IsFullValidText(u"1 2"_s));
}

}  // namespace
}  // namespace kwv
