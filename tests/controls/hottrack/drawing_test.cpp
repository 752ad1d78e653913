// Borders and gradients on a small canvas.
#include "controls/hottrack/borders.h"
#include "controls/hottrack/color_arithmetic.h"
#include "controls/hottrack/gradients.h"
#include "tests/support/picture.h"

#include <QPainter>
#include <gtest/gtest.h>

namespace kwv {

using namespace hottrack;

namespace {

constexpr TRect Canvas{0, 0, 7, 6};

template <class Work>
QImage Draw(const TRect& size, Work&& work) {
    QImage picture(size.Width(), size.Height(), QImage::Format_RGB32);
    picture.fill(ToQt(clBtnFace));
    QPainter painter(&picture);
    work(painter);
    return picture;
}

std::string Bordered(Border border, int sides, TRect* inside = nullptr) {
    return Letters(Draw(Canvas, [&](QPainter& painter) {
        const TRect inner = DrawStyledBorder(painter, Canvas, border, sides);
        if (inside)
            *inside = inner;
    }));
}

}  // namespace

TEST(Borders, FramesLieInsideOneAnother) {
    TRect inside;
    EXPECT_EQ(Bordered(Border::RaisedButton, AllSides, &inside), R"(
HHHHHHD
HLLLLSD
HLFFFSD
HLFFFSD
HSSSSSD
DDDDDDD
)");
    EXPECT_EQ(inside, (TRect{2, 2, 5, 4}));

    EXPECT_EQ(Bordered(Border::Lowered, TopSide | RightSide, &inside), R"(
SSSSSSH
DDDDDLH
FFFFFLH
FFFFFLH
FFFFFLH
FFFFFLH
)");
    EXPECT_EQ(inside, (TRect{0, 2, 5, 6}));
}

TEST(Borders, GrooveIsClosedAtItsCornersAndOpenEnds) {
    EXPECT_EQ(Bordered(Border::Etched, AllSides), R"(
SSSSSSH
SHHHHSH
SHFFFSH
SHFFFSH
SSSSSSH
HHHHHHH
)");
    EXPECT_EQ(Bordered(Border::Etched, TopSide), R"(
SSSSSSS
HHHHHHH
FFFFFFF
FFFFFFF
FFFFFFF
FFFFFFF
)");
    EXPECT_EQ(Bordered(Border::Etched, LeftSide | BottomSide), R"(
SHFFFFF
SHFFFFF
SHFFFFF
SHFFFFF
SSSSSSS
HHHHHHH
)");
}

TEST(Borders, ColorlessSidesStillCount) {
    TRect inside;
    const QImage picture = Draw(Canvas, [&](QPainter& painter) {
        inside = DrawFrameSides(painter, Canvas, clNone, clBlack);
        EXPECT_EQ(DrawFrameSides(painter, inside, clBlack, clBlack, NoSides), inside);
    });
    EXPECT_EQ(inside, (TRect{1, 1, 6, 5}));
    EXPECT_EQ(Letters(picture), R"(
FFFFFFK
FFFFFFK
FFFFFFK
FFFFFFK
FFFFFFK
KKKKKKK
)");
}

TEST(Borders, OnAnotherFaceTheyAreItsShades) {
    const TColor face = clTeal;
    const QImage picture =
        Draw(Canvas, [&](QPainter& painter) { DrawColorStyledBorder(painter, Canvas, Border::RaisedButton, face); });
    EXPECT_EQ(PixelOf(picture, 0, 0), LightenColor(face, 100));
    EXPECT_EQ(PixelOf(picture, 1, 1), LightenColor(face, 40));
    EXPECT_EQ(PixelOf(picture, 5, 4), DarkenColor(face, 50));
    EXPECT_EQ(PixelOf(picture, 6, 5), DarkenColor(face, 100));
}

TEST(Gradients, EveryShapeRunsFromStartToEnd) {
    constexpr TRect Area{0, 0, 21, 21};
    const struct {
        const char* name;
        Gradient gradient;
        QPoint start, end;
    } cases[] = {
        {"down right", Gradient::DownRight, {0, 0}, {20, 20}},
        {"up right", Gradient::UpRight, {0, 20}, {20, 0}},
        {"up", Gradient::Up, {3, 20}, {17, 0}},
        {"middle row, above", Gradient::FromMiddleRow, {3, 10}, {17, 0}},
        {"middle row, below", Gradient::FromMiddleRow, {3, 10}, {17, 20}},
        {"to left", Gradient::ToLeft, {20, 3}, {0, 17}},
        {"middle column", Gradient::FromMiddleColumn, {10, 3}, {0, 17}},
        {"wide box", Gradient::WideBox, {6, 10}, {0, 20}},
        {"high box", Gradient::HighBox, {10, 6}, {20, 0}},
        {"box", Gradient::Box, {10, 10}, {20, 20}},
        {"large box", Gradient::LargeBox, {7, 7}, {0, 0}},
    };
    const TColor start = Rgb(20, 155, 240);
    const TColor end = Rgb(209, 230, 7);
    for (const auto& one : cases) {
        const QImage picture = Draw(Area, [&](QPainter& painter) {
            DrawGradient(painter, Area, one.gradient, start, end);
            DrawGradient(painter, {5, 5, 5, 9}, one.gradient, clRed, clRed);  // empty: draws nothing
        });
        EXPECT_EQ(PixelOf(picture, one.start.x(), one.start.y()), start) << one.name;
        EXPECT_EQ(PixelOf(picture, one.end.x(), one.end.y()), end) << one.name;
        const TColor between = PixelOf(picture, (one.start.x() + one.end.x()) / 2, (one.start.y() + one.end.y()) / 2);
        EXPECT_GT(RedOf(between), 60) << one.name;
        EXPECT_LT(RedOf(between), 170) << one.name;
    }
}

TEST(Gradients, BandsAndRing) {
    constexpr TRect Area{0, 0, 7, 6};
    ColorLetters letters = {{ColorToRGB(clBtnFace), 'F'}};
    for (int i = 0; i <= 5; ++i)
        letters[Rgb(10 * i, 0, 0)] = char('0' + i);
    const QImage ring = Draw(
        Area, [&](QPainter& painter) { FillGradientInFrame(painter, Area, Gradient::Up, clBlack, Rgb(50, 0, 0)); });
    EXPECT_EQ(Letters(ring, letters), R"(
5555555
4444444
33FFF33
22FFF22
1111111
0000000
)");
    const QImage bands = Draw(
        {0, 0, 1, 6}, [&](QPainter& painter) { DrawGradient(painter, Area, Gradient::Up, clBlack, Rgb(50, 0, 0), 4); });
    EXPECT_EQ(Letters(bands, letters), "\n4\n4\n0\n0\n0\n0\n");
}

}  // namespace kwv
