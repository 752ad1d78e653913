// What every canvas does: lines, clips, origins, saved states, text.
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

TEST(Canvas, LinesLeaveOutTheirEndPoint) {
    QImage sheet = Sheet(9, 6);
    TCanvas canvas(sheet);
    canvas.Line(0, 0, 3, 0);
    canvas.Line(8, 0, 5, 0);
    canvas.Line(0, 5, 0, 2);
    canvas.MoveTo(2, 2);
    canvas.LineTo(5, 5);
    canvas.Line(8, 2, 6, 6);
    EXPECT_EQ(Show(sheet), R"(
KKK...KKK
.........
..K.....K
K..K...K.
K...K..K.
K.....K..
)");
}

TEST(Canvas, RectanglesMeetTheClipsAndTheOrigin) {
    QImage sheet = Sheet(10, 6);
    TCanvas canvas(sheet, QRegion(1, 1, 8, 4));
    canvas.SetViewportOrigin({2, 0});
    canvas.SetWindowOrigin({0, -1});
    canvas.FillRect({-9, -9, 99, 99}, clRed);
    canvas.SetClipRegion(QRect(0, 0, 5, 9));
    canvas.SetClipRegion(QRect(7, 2, 1, 2), CombineRegion::Add);
    canvas.ExcludeClip({0, 1, 2, 2});
    canvas.FillRect({-9, -9, 99, 99}, clBlue);
    canvas.SetClipRegion(QRect(0, 3, 99, 99));
    canvas.IntersectClip({0, 0, 1, 99});
    canvas.FillRect({-9, -9, 99, 99}, clBlack);
    EXPECT_EQ(Show(sheet), R"(
..........
.BBBBRRRR.
.BRRBRRBR.
.BKBBRRBR.
.BKBBRRRR.
..........
)");
    EXPECT_TRUE(canvas.IsVisible({0, 0, 1, 99}));
    EXPECT_FALSE(canvas.IsVisible({1, 0, 9, 99}));
    canvas.ClearClip();
    EXPECT_EQ(canvas.ClipRegion(), QRegion(0, 0, 30000, 30000));
}

TEST(Canvas, RestoringAnOuterStateDropsTheInnerOnes) {
    QImage sheet = Sheet(4, 1);
    TCanvas canvas(sheet);
    canvas.Brush.Color = clRed;
    const int outer = canvas.SaveState();
    canvas.Brush.Color = clBlue;
    canvas.SetWindowOrigin({1, 1});
    canvas.SetClipRegion({});
    canvas.SaveState();
    canvas.Brush.Color = clBlack;
    canvas.RestoreState();
    EXPECT_EQ(canvas.Brush.Color, clBlue);
    canvas.SaveState();
    canvas.RestoreState(outer);
    canvas.RestoreState();   // nothing is left
    canvas.FillRect({1, 0, 3, 1});
    EXPECT_EQ(Show(sheet), "\n.RR.\n");
}

TEST(Canvas, TextStandsWhereItIsMeasured) {
    for (const int scale : {1, 2, 3}) {
        QImage sheet = Sheet(24, 12, scale);
        TCanvas canvas(sheet);
        canvas.Font.Name = u"Test Boxes"_qs;
        canvas.Font.Height = -10;
        EXPECT_EQ(canvas.TextExtent(u"ab中"_qs), (TSize{20, 10}));
        canvas.TextBackground = clRed;
        canvas.TextRect({2, 0, 18, 9}, 1, 1, u"ab中"_qs);
        EXPECT_EQ(Show(sheet.scaled(24, 12)), R"(
........................
..RRRRRRRRRRRRRRRR......
..KKKRKKKKRKKKKKKK......
..KKKRKKKKRKKKKKKK......
..KKKRKKKKRKKKKKKK......
..KKKRKKKKRKKKKKKK......
..KKKRKKKKRKKKKKKK......
..KKKRKKKKRKKKKKKK......
..KKKRKKKKRKKKKKKK......
........................
........................
........................
)") << scale;
    }
}
