#include "platform/values/colors.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(Colors, SystemColoursFollowTheTable) {
    EXPECT_EQ(ColorToRGB(clBtnFace), Rgb(0xF0, 0xF0, 0xF0));
    EXPECT_EQ(ColorToRGB(Rgb(1, 2, 3)), Rgb(1, 2, 3));
    EXPECT_EQ(ColorToRGB(0xFF0000FF), clBlack) << "an index behind the table";

    SystemColorTable other = SystemColors();
    other[clBtnFace & 0xFF] = clRed;
    const SystemColorTable before = SetSystemColors(other);
    EXPECT_EQ(ColorToRGB(clBtnFace), clRed);
    SetSystemColors(before);
}

}  // namespace kwv
