// Rectangles, the week and the system.
#include "library/base/geometry.h"
#include "library/base/locale.h"
#include "library/base/native_look.h"
#include "platform/values/formats.h"

#include <gtest/gtest.h>

namespace kwv {

void PrintTo(const TRect& r, std::ostream* out) { *out << r.Left << ',' << r.Top << ',' << r.Right << ',' << r.Bottom; }

namespace {

TEST(Geometry, FitsProportionsIntoTheCorner) {
    constexpr int Far = 2'000'000'000;
    const struct {
        TRect Area;
        TSize Proportions;
        TRect Result;
    } cases[] = {
        {{0, 0, 200, 100}, {1, 1}, {0, 0, 100, 100}},
        {{0, 0, 100, 200}, {1, 1}, {0, 0, 100, 100}},
        {{5, 5, 25, 15}, {100'000, 300'000}, {5, 5, 8, 15}},
        {{0, 0, Far, Far}, {Far, 1}, {0, 0, Far, 1}},
        {{5, 5, 25, 15}, {0, 3}, {5, 5, 5, 5}},
        {{5, 5, 25, 5}, {1, 1}, {5, 5, 5, 5}},
    };
    for (const auto& row : cases)
        EXPECT_EQ(RectFitAspect(row.Area, row.Proportions), row.Result);
}

TEST(Geometry, CentresAndTakesMarginsOff) {
    EXPECT_EQ(CenterRectInRect({0, 0, 5, 5}, {2, 2}), (TRect{1, 1, 3, 3}));
    EXPECT_EQ(CenterRectInRect({-10, -10, -5, -5}, {2, 2}), (TRect{-9, -9, -7, -7})) << "the same pixels, scrolled";
    EXPECT_EQ(RectInsideMargins({10, 10, 50, 40}, {1, 2, 3, 4}), (TRect{11, 12, 47, 36}));
}

TEST(LocaleQuestions, FollowTheUsersLocale) {
    const struct {
        const char* Name;
        int FirstDayOfWeek;
        bool IsSpecial;
    } cases[] = {{"de_DE", 1, false}, {"en_US", 0, false}, {"zh_CN", 1, true}};
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromLatin1(row.Name));
        EXPECT_EQ(GetFirstDayOfWeek(), row.FirstDayOfWeek) << row.Name;
        EXPECT_EQ(IsSpecialCharsetText(1, u"周一"_s), row.IsSpecial) << row.Name;
    }
    SetLocaleForTests({});
    EXPECT_TRUE(IsSpecialCharsetText(178, u"الأحد"_s));
    EXPECT_FALSE(IsSpecialCharsetText(134, u"Mon"_s));
    EXPECT_FALSE(IsSpecialCharsetText(128, u"月"_s));
}

TEST(NativeLook, IsThereWhenItDrawsAllThatIsAsked) {
    EXPECT_FALSE(CanUseThemeTypes({}));
    auto recording = std::make_unique<RecordingStyle>();
    recording->Unknown = {StyleClass::Tab};
    auto before = SetVisualStyle(std::move(recording));
    EXPECT_TRUE(CanUseThemeTypes({}));
    EXPECT_TRUE(CanUseThemeTypes({StyleClass::Button, StyleClass::ComboBox}));
    EXPECT_FALSE(CanUseThemeTypes({StyleClass::Button, StyleClass::Tab}));
    SetVisualStyle(std::move(before));
}

}  // namespace

}  // namespace kwv
