// Tiles, frames, regions and turned drawings, on a small white sheet.
#include "library/foundation/drawing/canvas.h"
#include "library/foundation/drawing/rotation.h"

#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// One pixel for each letter.
TBitmap FromLetters(const std::vector<std::string>& rows) {
    const std::map<char, TColor> colors = {{'R', clRed}, {'B', clBlue}, {'K', clBlack}, {'.', clWhite}};
    TBitmap bitmap(int(rows[0].size()), int(rows.size()), PixelFormat::Bit24);
    for (int y = 0; y < bitmap.Height(); ++y)
        for (int x = 0; x < bitmap.Width(); ++x)
            bitmap.Canvas().SetPixel(x, y, colors.at(rows[std::size_t(y)][std::size_t(x)]));
    return bitmap;
}

}  // namespace

TEST(LibraryCanvas, TilesKeepToTheirGridOnBothSidesOfTheOrigin) {
    const TBitmap tile = FromLetters({"RBK", "BB."});
    QImage sheet = Sheet(11, 6);
    TCanvas canvas(sheet);
    canvas.SetViewportOrigin({5, 3});
    FillRectWithBitmap(canvas, {-4, -2, 5, 2}, &tile, true);
    canvas.FillRect({-5, -3, 6, 3}, cl3DDkShadow);  // changes only what isn't excluded
    EXPECT_EQ(Show(sheet), R"(
DDDDDDDDDDD
DKRBKRBKRBD
D.BB.BB.BBD
DKRBKRBKRBD
D.BB.BB.BBD
DDDDDDDDDDD
)");
}

TEST(LibraryCanvas, FramesChosenSidesWithinTheRectangle) {
    QImage sheet = Sheet(14, 5);
    TCanvas canvas(sheet);
    FrameRect(canvas, {0, 0, 2, 5}, clRed, 3);
    DrawTwoColorFrame(canvas, {3, 0, 8, 5}, clRed, clBlue, Sides::Left | Sides::Top | Sides::Bottom, 2);
    TqvStyleAttributes black;
    black.Color = clBlack;
    FillRectWithBorders(canvas, {9, 0, 14, 5}, black, Sides::Left | Sides::Bottom, clBlue);
    EXPECT_EQ(Show(sheet), R"(
RR.RRRRR.BKKKK
RR.RRRRR.BKKKK
RR.RR....BKKKK
RR.BBBBB.BKKKK
RR.BBBBB.BBBBB
)");
}

TEST(LibraryCanvas, RegionsLieWhereTheDrawingLies) {
    QImage sheet = Sheet(9, 6);
    TCanvas canvas(sheet);
    canvas.SetViewportOrigin({2, 1});
    canvas.BeginPath();
    canvas.Rectangle({0, 0, 6, 4});
    canvas.EndPath();
    const QRegion region = PathToRegion(canvas);
    EXPECT_EQ(region, QRegion(0, 0, 6, 4));

    SetClipRegion(canvas, region);
    SetClipRegion(canvas, QRegion(0, 0, 1, 1), CombineRegion::Subtract);
    EXPECT_EQ(GetClipRegion(canvas), region - QRegion(0, 0, 1, 1));
    FillAndFrameRegion(canvas, region, clRed, clBlack);
    EXPECT_EQ(Show(sheet), R"(
.........
...KKKKK.
..KRRRRK.
..KRRRRK.
..KKKKKK.
.........
)");
}

TEST(LibraryCanvas, BitmapsTurnAndFlip) {
    const struct {
        Rotation How;
        bool Flip;
        std::string Picture;
    } cases[] = {
        {Rotation::None, false, "\nRBK\n.BB\n"},    {Rotation::None, true, "\n.BB\nRBK\n"},
        {Rotation::Left, false, "\nKB\nBB\nR.\n"},  {Rotation::Left, true, "\nR.\nBB\nKB\n"},
        {Rotation::Right, false, "\n.R\nBB\nBK\n"}, {Rotation::Right, true, "\nBK\nBB\n.R\n"},
        {Rotation::Half, false, "\nBB.\nKBR\n"},    {Rotation::Half, true, "\nKBR\nBB.\n"},
    };
    for (const auto& test : cases) {
        TBitmap bitmap = FromLetters({"RBK", ".BB"});
        bool has_told = false;
        bitmap.OnChange = [&](TPersistent&) { has_told = true; };
        RotateBitmap(bitmap, test.How, test.Flip);
        EXPECT_EQ(Show(bitmap.ToImage()), test.Picture) << int(test.How) << test.Flip;
        EXPECT_EQ(has_told, test.How != Rotation::None || test.Flip);
    }
}

// The drawing is an L; what was there shows through.
TEST(LibraryCanvas, DrawsTurnedOverWhatIsThere) {
    for (const int scale : {1, 2}) {
        QImage sheet = Sheet(5, 4, scale);
        TCanvas canvas(sheet);
        canvas.FillRect({0, 1, 5, 2}, clBlue);
        DrawRotated(canvas, {1, 0, 5, 3}, Rotation::Left, [](TCanvas& upright, const TRect& rect) {
            EXPECT_EQ(rect, (TRect{0, 0, 3, 4}));
            upright.FillRect({0, 0, 1, 4}, clRed);
            upright.FillRect({0, 3, 3, 4}, clRed);
        });
        EXPECT_EQ(Show(sheet), R"(
....R
BBBBR
.RRRR
.....
)") << scale;
    }
}

// As when somebody zooms into a drawing.
TEST(LibraryCanvas, TurnsOnlyWhatLiesOnTheCanvas) {
    constexpr int Far = 100'000'000;
    for (const Rotation rotation : {Rotation::Left, Rotation::Right, Rotation::Half}) {
        const auto draw = [rotation](QImage sheet, TPoint origin, const TRect& rect) {
            TCanvas canvas(sheet);
            canvas.SetWindowOrigin(origin);
            DrawRotated(canvas, rect, rotation, [](TCanvas& upright, const TRect& turned) {
                const int across = turned.Right / 2, down = turned.Bottom / 2;
                upright.FillRect({0, 0, across, down}, clRed);
                upright.FillRect({across + 1, down, turned.Right, turned.Bottom}, clBlue);
            });
            return sheet;
        };
        const TRect rect{-6, -2, 14, 8};
        const std::string seen = Show(draw(Sheet(40, 30), {-15, -9}, rect).copy(15, 10, 9, 7));
        EXPECT_EQ(Show(draw(Sheet(9, 7), {0, 1}, rect)), seen) << int(rotation);
        EXPECT_EQ(Show(draw(Sheet(9, 7), {0, 1}, {4 - Far, 3 - Far, 4 + Far, 3 + Far})), seen) << int(rotation);
    }
}

}  // namespace kwv
