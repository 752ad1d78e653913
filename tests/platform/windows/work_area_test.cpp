#include "platform/windows/work_area.h"

#include "platform/windows/desk.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(WorkArea, TakesRectanglesIn) {
    const TRect work = Desk::Get().WorkArea({0, 0});
    const auto at = [&](int left, int top, int width, int height) {
        return TRect{work.Left + left, work.Top + top, work.Left + left + width, work.Top + top + height};
    };
    const int width = work.Width(), height = work.Height();
    const struct {
        TRect Given, Moved;
    } rows[] = {
        {at(10, 20, 100, 50), at(10, 20, 100, 50)},
        {at(-30, -1, 100, 50), at(0, 0, 100, 50)},
        {at(width - 99, height - 49, 100, 50), at(width - 100, height - 50, 100, 50)},
        {at(500, 20, width + 1, height + 1), at(0, 0, width + 1, height + 1)},
    };
    for (const auto& row : rows)
        EXPECT_EQ(MoveRectIntoWorkArea(row.Given, row.Given.TopLeft()), row.Moved) << row.Given.Left;
    EXPECT_EQ(Desk::Get().WorkArea({-32000, -32000}), work) << "beside all screens";
}

}  // namespace kwv
