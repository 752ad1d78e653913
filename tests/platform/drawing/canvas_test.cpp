// What every canvas does: lines, clips, origins, saved states, text, and the same at every scale.
#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>
#include <random>
#include <set>

namespace kwv {

TEST(Canvas, LinesLeaveOutTheirEndPoint) {
    QImage sheet = Sheet(9, 6);
    TCanvas canvas(sheet);
    canvas.Line(0, 0, 3, 0);
    canvas.Line(8, 0, 5, 0);
    canvas.Line(0, 5, 0, 2);
    canvas.MoveTo(2, 2);
    canvas.LineTo(5, 5);
    canvas.Line(8, 2, 6, 6);
    canvas.Line(4, 2, 4, 2);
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

// As a table has it that is painted with all its records.
TEST(Canvas, IsDrawnOnToTheEndOfAHighPicture) {
    QImage sheet = Sheet(2, 40000);
    TCanvas canvas(sheet);
    canvas.IntersectClip({0, 0, 1, 40000});
    canvas.FillRect({0, 0, 2, 40000}, clRed);
    EXPECT_EQ(canvas.Pixel(0, 39999), clRed);
    EXPECT_EQ(canvas.Pixel(1, 39999), clWhite);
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
    canvas.RestoreState();  // nothing is left
    canvas.FillRect({1, 0, 3, 1});
    EXPECT_EQ(Show(sheet), "\n.RR.\n");
}

TEST(Canvas, FocusRectanglesVanishWhenDrawnTwice) {
    QImage sheet = Sheet(7, 4);
    TCanvas canvas(sheet);
    canvas.FillRect({4, 0, 7, 4}, clRed);
    const QImage before = sheet.copy();
    canvas.DrawFocusRect({1, 0, 6, 4});
    EXPECT_EQ(Letters(sheet, {{clWhite, '.'}, {clBlack, 'K'}, {clRed, 'R'}, {clAqua, 'A'}}), R"(
..K.ARR
.K..RAR
....RRR
.K.KRAR
)");
    canvas.SetWindowOrigin({-3, -1});
    canvas.DrawFocusRect({-2, -1, 3, 3});
    EXPECT_EQ(sheet, before);
    canvas.DrawFocusRect({0, 0, 1, 1});
    canvas.DrawFocusRect({0, 0, 1, 1});
    EXPECT_EQ(sheet, before);
}

TEST(Canvas, PatternsAndTilesAreAnchoredAtTheDevice) {
    QImage sheet = Sheet(12, 4);
    TCanvas canvas(sheet);
    canvas.Font.Color = clBlack;
    canvas.Brush = {clRed, BrushStyle::Pattern, {0x80, 0x40, 0x20, 0x10}, {}};
    canvas.FillRect({0, 0, 5, 4});
    canvas.SetViewportOrigin({7, 1});
    canvas.Brush = {clBlue, BrushStyle::Bitmap, {}, sheet.copy(0, 0, 2, 2)};
    canvas.FillRect({0, 0, 4, 3});
    EXPECT_EQ(Show(sheet), R"(
RKKKK.......
KRKKK..RKRK.
KKRKK..KRKR.
KKKRK..RKRK.
)");
}

TEST(Canvas, ShapesAreOutlinedAndFilled) {
    QImage sheet = Sheet(31, 12);
    TCanvas canvas(sheet);
    canvas.Brush.Color = clRed;
    canvas.Ellipse({0, 0, 12, 12});
    canvas.RoundRect({13, 0, 20, 7}, 4, 4);
    canvas.Rectangle({13, 8, 20, 12});
    const TPoint triangle[] = {{21, 0}, {29, 0}, {25, 4}};
    canvas.Polygon(triangle);
    // Both triangles of a star are inside.
    canvas.Pen.Style = PenStyle::Clear;
    const TPoint twice_around[] = {{21, 6}, {31, 6}, {31, 12}, {21, 12}, {21, 6}, {23, 8}, {29, 8}, {29, 10}, {23, 10}};
    canvas.Polygon(twice_around);
    EXPECT_EQ(Show(sheet), R"(
....KKKK......KKKKK..KKKKKKKKK.
..KKRRRRKK...KRRRRRK..KRRRRRK..
.KRRRRRRRRK..KRRRRRK...KRRRK...
.KRRRRRRRRK..KRRRRRK....KRK....
KRRRRRRRRRRK.KRRRRRK.....K.....
KRRRRRRRRRRK.KRRRRRK...........
KRRRRRRRRRRK..KKKKK..RRRRRRRRRR
KRRRRRRRRRRK.........RRRRRRRRRR
.KRRRRRRRRK..KKKKKKK.RRRRRRRRRR
.KRRRRRRRRK..KRRRRRK.RRRRRRRRRR
..KKRRRRKK...KRRRRRK.RRRRRRRRRR
....KKKK.....KKKKKKK.RRRRRRRRRR
)");
}

// As when somebody zooms into a drawing. Only what can show is worked out.
TEST(Canvas, ShapesThatStandOutLookAsInALargePicture) {
    std::mt19937 random(WalkSeed(1));
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    for (int round = 0; round < 100; ++round) {
        TPoint corners[5];
        for (TPoint& corner : corners)
            corner = {below(200), below(200)};
        const TRect rect{below(100), below(100), 100 + below(100), 100 + below(100)};
        const int pen = 1 + below(6), shape = below(4);
        const auto draw = [&](int size, int left, int top) {
            QImage sheet = Sheet(size, size);
            TCanvas canvas(sheet);
            canvas.SetWindowOrigin({left, top});
            canvas.Brush.Color = clRed;
            canvas.Pen.Width = pen;
            shape == 0   ? canvas.Polyline(corners)
            : shape == 1 ? canvas.Polygon(corners)
            : shape == 2 ? canvas.Ellipse(rect)
                         : canvas.RoundRect(rect, 60, 40);
            return sheet;
        };
        const int left = below(180), top = below(180);
        ASSERT_EQ(draw(20, left, top), draw(200, 0, 0).copy(left, top, 20, 20)) << round;
    }

    QImage sheet = Sheet(6, 8);
    TCanvas canvas(sheet);
    canvas.Brush.Color = clRed;
    constexpr int Far = 500'000'000;
    const TPoint corners[] = {{-Far, -Far}, {Far, Far}, {-Far, Far}};
    canvas.Polygon(corners);
    canvas.Brush.Color = clBlue;
    canvas.Pen.Width = 2;
    canvas.Ellipse({-Far, 5, Far, Far});
    canvas.Line(-Far, Far + 6, Far, -Far + 6);
    EXPECT_EQ(Show(sheet), R"(
K...KK
RK.KKK
RRKKK.
RKKK..
KKKKKK
KKKKKK
KBBBBB
BBBBBB
)");

    canvas.BeginPath();
    canvas.Ellipse({-Far, 5, Far, Far});
    canvas.Polyline(corners);
    canvas.EndPath();
    const QRegion region = canvas.PathToRegion();
    EXPECT_TRUE(region.contains(QPoint(3, 9)));
    EXPECT_TRUE(region.contains(QPoint(3, 4)));
    EXPECT_FALSE(region.contains(QPoint(4, 3)));
}

TEST(Canvas, EmptyAndInvertedRectanglesShowNothing) {
    QImage sheet = Sheet(8, 8);
    TCanvas canvas(sheet);
    for (const TRect rect : {TRect{2, 2, 2, 6}, TRect{6, 1, 2, 5}, TRect{2, 6, 5, 1}, TRect{6, 6, 2, 2}}) {
        canvas.FillRect(rect, clRed);
        canvas.FrameRect(rect);
        canvas.DrawFocusRect(rect);
        canvas.Rectangle(rect);
        canvas.Ellipse(rect);
        canvas.RoundRect(rect, 3, -3);
        canvas.Gradient(rect, clRed, clBlue, true);
        canvas.TextRect(rect, 0, 0, u"abc"_s);
    }
    EXPECT_EQ(sheet, Sheet(8, 8));
}

TEST(Canvas, APathLeavesNoPictureButAShape) {
    QImage sheet = Sheet(9, 4);
    TCanvas canvas(sheet);
    canvas.SetViewportOrigin({1, 0});
    const auto draw = [&] {
        canvas.BeginPath();
        const TPoint corners[] = {{0, 0}, {4, 0}, {4, 4}, {0, 4}};
        canvas.Polyline(corners);
        canvas.Rectangle({5, 1, 7, 3});
        canvas.EndPath();
    };
    draw();
    EXPECT_EQ(canvas.PathToRegion(), QRegion(1, 0, 4, 4) + QRegion(6, 1, 2, 2));
    draw();
    canvas.Brush.Color = clBlue;
    canvas.FillRegion(canvas.PathToRegion());
    canvas.FillRegion(canvas.PathToRegion());  // is gone
    EXPECT_EQ(Show(sheet), R"(
.BBBB....
.BBBB.BB.
.BBBB.BB.
.BBBB....
)");
}

TEST(Canvas, GradientsHaveOneBandForEachColour) {
    QImage sheet = Sheet(600, 3);
    TCanvas canvas(sheet);
    canvas.Gradient({0, 0, 600, 2}, clBlack, clWhite, true);
    std::set<TColor> shades;
    for (int x = 0; x < 600; ++x)
        shades.insert(canvas.Pixel(x, 0));
    EXPECT_EQ(shades.size(), 256u);
    EXPECT_EQ(canvas.Pixel(0, 1), clBlack);
    EXPECT_EQ(canvas.Pixel(599, 1), clWhite);
    canvas.Gradient({0, 0, 3, 3}, clBlack, Rgb(0, 0, 5), false);
    EXPECT_EQ(canvas.Pixel(0, 1), Rgb(0, 0, 3));
    EXPECT_EQ(canvas.Pixel(0, 2), Rgb(0, 0, 5));
    EXPECT_EQ(canvas.Pixel(0, 3), clNone);
}

TEST(Canvas, EveryScaleShowsTheSamePictureInBlocks) {
    const auto scene = [](int scale) {
        QImage sheet = Sheet(60, 40, scale);
        TCanvas canvas(sheet);
        canvas.SetWindowOrigin({-1, -2});
        canvas.Font.Name = u"Test Boxes"_s;
        canvas.Font.Height = -10;
        canvas.Brush = {clRed, BrushStyle::Pattern, {0x80, 0x40, 0x20, 0x10}, {}};
        canvas.Ellipse({0, 0, 13, 17});
        canvas.SetClipRegion(QRegion(0, 0, 60, 20) - QRegion(24, 8, 3, 3) - QRegion(40, 3, 5, 5));
        canvas.Pen.Width = 2;
        canvas.Line(14, 1, 40, 18);
        canvas.Pen = {clAqua, 1, PenStyle::Solid, PenMode::Xor};
        canvas.Line(58, 0, 14, 17);
        canvas.TextBackground = clLime;
        canvas.TextOut(16, 3, u"abc中文"_s);
        canvas.ClearClip();
        canvas.DrawFocusRect({1, 1, 57, 36});
        canvas.DrawFrameControl({2, 20, 19, 37}, FrameControl::ScrollDown, {});
        canvas.Gradient({20, 20, 30, 36}, clRed, clBlue, false);

        QImage buffer = canvas.MakeBuffer({12, 12});
        TCanvas on_buffer(buffer);
        on_buffer.CopyRect({0, 0, 12, 12}, canvas, {5, 5, 17, 17});
        canvas.CopyRect({31, 20, 50, 25}, on_buffer, {0, 12, 12, 0});
        canvas.CopyRect({33, 22, 52, 36}, canvas, {31, 20, 50, 34}, ropNotSource);
        return sheet;
    };
    const QImage plain = scene(1);
    EXPECT_EQ(scene(2).copy(), plain.scaled(120, 80));
    EXPECT_EQ(scene(3).copy(), plain.scaled(180, 120));
}

// The picture may be copied or replaced while a canvas works on it.
TEST(Canvas, CopiesOfThePictureStayAsTheyAre) {
    QImage sheet = Sheet(6, 20);
    TCanvas canvas(sheet);
    canvas.Font.Name = u"Test Boxes"_s;
    canvas.Font.Height = -10;
    canvas.TextOut(0, 0, u"a"_s);
    {
        const QImage copy = sheet;
        canvas.TextOut(0, 10, u"a"_s);
        EXPECT_EQ(PixelOf(copy, 0, 12), clWhite);
    }
    EXPECT_EQ(canvas.Pixel(0, 12), clBlack);
    sheet = Sheet(20, 20);
    canvas.TextOut(10, 10, u"a"_s);
    EXPECT_EQ(PixelOf(sheet, 10, 12), clBlack);
}

}  // namespace kwv
