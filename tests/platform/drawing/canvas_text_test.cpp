// Text on a canvas, and the fonts: what is measured is what is drawn.
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(CanvasText, StandsWhereItIsMeasured) {
    for (const int scale : {1, 2, 3}) {
        QImage sheet = Sheet(24, 10, scale);
        TCanvas canvas(sheet);
        canvas.Font.Name = u"Test Boxes"_s;
        canvas.Font.Height = -10;
        EXPECT_EQ(canvas.TextExtent(u"ab中"_s), (TSize{20, 10}));
        canvas.TextBackground = clRed;
        canvas.TextRect({2, 0, 18, 9}, 1, 1, u"ab中"_s);
        EXPECT_EQ(Show(sheet), R"(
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
)") << scale;
    }
}

TEST(CanvasText, TurnsAroundItsCorner) {
    QImage sheet = Sheet(12, 12);
    TCanvas canvas(sheet);
    canvas.Font.Name = u"Test Boxes"_s;
    canvas.Font.Height = -10;
    canvas.Font.Angle = 900;
    canvas.TextOut(1, 11, u"ab"_s);
    EXPECT_EQ(Show(sheet), R"(
............
............
..KKKKKKK...
..KKKKKKK...
..KKKKKKK...
..KKKKKKK...
............
..KKKKKKK...
..KKKKKKK...
..KKKKKKK...
..KKKKKKK...
............
)");
}

// In real fonts widths add up: a text gives the same pixels as its letters side by side.
TEST(CanvasText, DrawnWidthsAreTheMeasuredOnes) {
    const QString text = u"AVAToffi fi 0.1,中文。ÄWj"_s;
    for (const int height : {-9, -11, -12, -13, -16}) {
        for (const int scale : {1, 2}) {
            QImage whole = Sheet(300, 30, scale), letters = Sheet(300, 30, scale);
            TCanvas one(whole), two(letters);
            one.Font.Name = u"DejaVu Sans"_s;
            one.Font.Height = height;
            one.Font.Style.Bold = height == -12;
            two.Font = one.Font;
            one.TextOut(5, 5, text);
            for (int x = 5; const QChar letter : text) {
                two.TextOut(x, 5, letter);
                x += two.TextWidth(letter);
            }
            EXPECT_EQ(whole, letters) << height << " at scale " << scale;
        }
    }
}

TEST(CanvasText, HeightsAndSizes) {
    TFont font;
    font.SetSize(9);
    EXPECT_EQ(font.Height, -12);
    EXPECT_EQ(font.Size(), 9);
    font.Name = u"Test Boxes"_s;
    font.Height = -20;
    EXPECT_EQ(FontHeight(font), 20);
    font.Name = u"DejaVu Sans"_s;
    font.Height = 20;
    EXPECT_LE(FontHeight(font), 20);
    EXPECT_GE(FontHeight(font), 18);
    EXPECT_LT(ToQt(font).pixelSize(), 20);
}

TEST(CanvasText, DamagedFontsAreDrawnAllTheSame) {
    QImage sheet = Sheet(40, 20);
    TCanvas canvas(sheet);
    for (const int extreme : {INT_MIN, INT_MAX}) {
        canvas.Font.Height = canvas.Font.Angle = extreme;
        canvas.TextOut(0, 0, u"a"_s);
        EXPECT_LT(FontHeight(canvas.Font), 10'000);
    }
}

}  // namespace kwv
