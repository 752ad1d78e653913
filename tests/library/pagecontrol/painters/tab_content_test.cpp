#include "library/pagecontrol/painters/tab_content.h"

#include "library/pagecontrol/painters/tab_colors.h"
#include "tests/library/pagecontrol/tab_stage.h"

namespace kwv {
namespace {

TEST(TabContent, IsCenteredShortenedAndTurned) {
    using Settings = TabContentSettings;
    const auto upright = [](Settings& settings, Rotation direction) {
        settings.Bounds = {100, 100, 121, 160};
        settings.Direction = direction;
    };
    const struct {
        const char* Name;
        std::function<void(Settings&)> Change;
        TRect Image, Caption;
        // clang-format off
    } Cases[] = {
        {"both",       [](Settings&) {},                                   {113, 107, 121, 115}, {127, 106, 147, 116}},
        {"no image",   [](Settings& s) { s.HasImage = false; },            {},                   {120, 106, 140, 116}},
        {"no caption", [](Settings& s) { s.Caption.clear(); },             {126, 107, 134, 115}, {}},
        {"border",     [](Settings& s) { s.ImageBorder = 2; },             {113, 107, 121, 115}, {129, 106, 149, 116}},
        {"tight",      [](Settings& s) { s.Caption = u"abcdefgh"_s; },    {103, 107, 111, 115}, {117, 106, 157, 116}},
        {"shortened",  [](Settings& s) { s.Caption = u"abcdefghij"_s; },  {103, 107, 111, 115}, {117, 106, 157, 116}},
        {"only dots",  [](Settings& s) { s.Bounds.Right = 135; },          {110, 107, 118, 115}, {}},
        {"upwards",    [&](Settings& s) { upright(s, Rotation::Left); },   {107, 139, 115, 147}, {106, 113, 116, 133}},
        {"downwards",  [&](Settings& s) { upright(s, Rotation::Right); },  {106, 113, 114, 121}, {105, 127, 115, 147}},
        {"column",     [](Settings& s) { s.HasImageColumn = true; },       {104, 107, 112, 115}, {127, 106, 147, 116}},
        {"right",      [](Settings& s) { s.HasImage = false; s.CaptionAlignment = Alignment::Right; },
                                                                           {},                   {125, 106, 145, 116}},
    };
    // clang-format on
    for (const auto& [name, change, image, caption] : Cases) {
        Settings settings{.Bounds = {100, 100, 160, 121},
                          .Margins = {.Image = {2, 0}, .Text = {2, 0}, .Content = {4, 4}, .MinContent = {1, 1}},
                          .Caption = u"a&bcd"_s,
                          .Font = BoxFont(),
                          .HasImage = true,
                          .ImageSize = {8, 8},
                          .WidestCaption = 30};
        change(settings);
        const TabContentData content = LayOutTabContent(settings);
        EXPECT_EQ(content.ImageRect, image) << name;
        EXPECT_EQ(content.CaptionRect, caption) << name;
    }
}

TEST(TabColors, BrighterKeepsTheHueAndStopsAtFullBrightness) {
    EXPECT_EQ(IncreaseColorBrightness(clBlack, 85), clBlack);
    EXPECT_EQ(IncreaseColorBrightness(Rgb(204, 204, 204), 30), clWhite);
    // One colour of each sixth of the circle. Fractions are cut off.
    constexpr std::pair<TColor, TColor> Cases[] = {
        {Rgb(101, 51, 21), Rgb(151, 76, 31)}, {Rgb(51, 101, 21), Rgb(76, 151, 31)},
        {Rgb(21, 101, 51), Rgb(31, 151, 76)}, {Rgb(21, 51, 101), Rgb(31, 76, 151)},
        {Rgb(51, 21, 101), Rgb(76, 31, 151)}, {Rgb(101, 21, 51), Rgb(151, 31, 76)},
    };
    for (const auto& [color, brighter] : Cases)
        EXPECT_EQ(IncreaseColorBrightness(color, 50), brighter);
}

}  // namespace
}  // namespace kwv
