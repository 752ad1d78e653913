// Text in a rectangle. In the box font letters are 5 wide and ideographs 10; a row is 10 high.
#include "library/foundation/drawing/canvas_text.h"

#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using enum CanvasTextFlag;

// Where the letters are.
TRect Drawn(const QString& text, CanvasTextFlags flags, bool enabled = true, Rotation rotation = Rotation::None,
            const TRect& rect = {10, 10, 50, 45}) {
    QImage sheet = Sheet(60, 60);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    DrawText(canvas, text, rect, flags, enabled, rotation);
    return DrawnPart(sheet);
}

}  // namespace

TEST(CanvasText, StandsInItsRectangle) {
    // The box of a letter is 4 × 7 and begins one row below the top of the line.
    const struct {
        QString Text;
        CanvasTextFlags Flags;
        TRect Drawn;
    } cases[] = {
        {u"ab"_s, SingleLine, {10, 11, 19, 18}},
        {u"ab"_s, SingleLine | Right | Bottom, {40, 36, 49, 43}},
        {u"ab"_s, SingleLine | CenterHorz | CenterVert, {25, 23, 34, 30}},
        {u"a\nb"_s, Bottom, {10, 26, 14, 43}},  // several rows as one block
        {u"a\nb"_s, CenterVert, {10, 18, 14, 35}},
        {u"aaa bbb ccc ddd eee"_s, WordWrap | Bottom, {10, 16, 44, 43}},  // only whole rows
        {u"a long plain row"_s, SingleLine | Right, {10, 11, 49, 18}},    // its beginning is seen
        {u"&a"_s, SingleLine, {10, 11, 19, 18}},
        {u"&a"_s, SingleLine | ShowPrefix, {10, 11, 15, 20}},  // with the line below the letter
    };
    for (const auto& test : cases)
        EXPECT_EQ(Drawn(test.Text, test.Flags), test.Drawn) << test.Text.toStdString() << test.Flags;
    EXPECT_EQ(Drawn(u"ab"_s, SingleLine | Right, false), (TRect{39, 11, 48, 18}));  // room for the light
    EXPECT_EQ(Drawn(u"ab"_s, SingleLine, true, Rotation::Left), (TRect{11, 36, 18, 45}));
    for (const CanvasTextFlag down : {Top, CenterVert, Bottom})
        EXPECT_EQ(Drawn(u"ab"_s, WordWrap | down, true, Rotation::None, {10, 10, 50, 16}), (TRect{10, 11, 19, 16}))
            << "too low for a row";
}

TEST(CanvasText, IsMeasuredWhereItWouldStand) {
    QImage sheet = Sheet(1, 1);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    const TRect rect{10, 10, 50, 45};
    EXPECT_EQ(TextExtentInRect(canvas, u"ab"_s, rect, SingleLine | Right | Bottom), (TRect{40, 35, 50, 45}));
    EXPECT_EQ(TextExtentInRect(canvas, u"aa bb cc dd"_s, rect, WordWrap | CenterHorz | CenterVert),
              (TRect{10, 17, 50, 37}));
    EXPECT_EQ(TextExtentInRect(canvas, {}, rect, Right), (TRect{50, 10, 50, 10}));

    TRect measured{3, 4, 3, 4};
    EXPECT_EQ(DrawTextInColor(canvas, u"ab"_s, measured, TextFormat::CalcRect | TextFormat::SingleLine), 10);
    EXPECT_EQ(measured, (TRect{3, 4, 13, 14}));
    EXPECT_EQ(GetFontTextExtent(BoxFont(), u"ab"_s, 15), (TSize{20, 20}));  // 15 points are 20 pixels
}

TEST(CanvasText, TakesTheNarrowestWidthForItsRows) {
    const auto wrapped = [](const QString& text, int width) {
        return TextSize(BoxFont(), text, TextFormat::WordBreak | TextFormat::NoFullWidthCharBreak, width);
    };
    for (const QString& text : {u"one two three four five six"_s, u"a bb ccc dddd eeeee"_s, u"aaaaaaaaaaaa b c"_s})
        for (const int rows : {2, 3}) {
            const int width = CalcTextRect(BoxFont(), text, rows).Width;
            const bool is_longest_word = width == wrapped(text, 1).Width;
            EXPECT_LE(wrapped(text, width).Height, rows * 10) << text.toStdString();
            EXPECT_TRUE(is_longest_word || wrapped(text, width - 1).Height > rows * 10) << text.toStdString();
        }
    EXPECT_EQ(CalcTextRect(BoxFont(), u"a b"_s), (TSize{15, 10}));
    EXPECT_EQ(CalcTextRect(BoxFont(), u"a b"_s, 3, true), (TSize{5, 30}));
    EXPECT_EQ(CalcTextRect(BoxFont(), u"a b c"_s, 0), (TSize{5, 30}));
}

}  // namespace kwv
