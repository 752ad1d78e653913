// Text in a rectangle. In the box font letters are 5 wide and ideographs 10; a row is 10 high.
#include "platform/drawing/text.h"

#include "tests/platform/drawing/sheet.h"

#include <QGuiApplication>
#include <gtest/gtest.h>

namespace kwv {

namespace {

using enum TextFormat;

// What is drawn, a letter for each box: "a" for a letter, "W" for an ideograph, and a bar between the rows.
std::string Rows(const QString& text, TSize room, TextFormats format) {
    QImage sheet = Sheet(100, 50);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    DrawText(canvas, text, TRect{0, 0, room.Width, room.Height}, format);
    const auto is_black = [&](int x, int y) { return canvas.Pixel(x, y) == clBlack; };
    std::string rows;
    for (int y = 4; y < 50; y += 10) {
        std::string row;
        for (int x = 0; x < 95; x += row.back() == 'W' ? 10 : 5)
            row += !is_black(x, y) ? ' ' : is_black(x + 4, y) ? 'W' : 'a';
        rows += row.substr(0, row.find_last_not_of(' ') + 1) + '|';
    }
    return rows.substr(0, rows.find_last_not_of('|') + 1);
}

}  // namespace

TEST(Text, StandsInRows) {
    const struct {
        QString Text;
        TSize Room;
        TextFormats Format;
        std::string Rows;
    } cases[] = {
        {u"a b\r\nc\n\nd"_s, {20, 50}, Left, "a a|a||a"},
        {u"a b\r\nc"_s, {50, 50}, SingleLine, "a a  a"},
        {u"aa bbb c"_s, {25, 50}, WordBreak, "aa|aaa a"},
        {u"aa   bbb"_s, {25, 50}, WordBreak | Right, "   aa|  aaa"},
        {u"a longer b"_s, {15, 50}, WordBreak | NoClip, "a|aaaaaa|a"},
        {u"a longer b"_s, {15, 50}, WordBreak | EditControl, "a|aaa|aaa|a"},
        {u"中文字。ab中"_s, {35, 50}, WordBreak, "WW|WWaa|W"},
        {u"中文 字。ab中"_s, {35, 50}, WordBreak | NoFullWidthCharBreak | NoClip, "WW|WWaaW"},
        {u"a b c d"_s, {5, 25}, WordBreak, "a|a|a"},
        {u"a b c d"_s, {5, 25}, WordBreak | EditControl, "a|a"},
        {u"a b"_s, {5, 5}, WordBreak | EditControl | NoClip, "a|a"},
        {u"one two six"_s, {25, 20}, WordBreak | EndEllipsis, "aaa|aaaaa"},
        {u"a b"_s, {25, 20}, SingleLine | Center | Bottom, "| a a"},
    };
    for (const auto& [text, room, format, rows] : cases)
        EXPECT_EQ(Rows(text, room, format), rows) << text.toStdString() << " " << int(format);
}

TEST(Text, IsShortenedAtItsEndOrInAPath) {
    const struct {
        QString Text, Short;
        TextFormats Format;
    } cases[] = {
        {u"Some longer text"_s, u"Some long..."_s, EndEllipsis},
        {u"Some longer text"_s, u"Some long..."_s, PathEllipsis},
        {u"C:\\data\\old\\file.txt"_s, u"C:\\da...\\file.txt"_s, PathEllipsis},
        {u"/home/someone/a.b"_s, u"/home/s.../a.b"_s, PathEllipsis},
        {u"/home/someone.txt"_s, u".../som"_s, PathEllipsis},
        {u"anything"_s, u"..."_s, EndEllipsis},
    };
    TFont font;
    font.Name = u"DejaVu Sans"_s;
    for (const auto& [text, shortened, format] : cases) {
        const int room = RunWidth(font, shortened);
        const auto drawn = [&, flags = format](const QString& what) {
            QImage sheet = Sheet(200, 20);
            TCanvas canvas(sheet);
            canvas.Font = font;
            DrawText(canvas, what, TRect{0, 0, room, 20}, flags | SingleLine);
            return sheet;
        };
        EXPECT_EQ(drawn(text), drawn(shortened)) << text.toStdString();
    }
}

// The background behind the letters shows exactly what they take.
TEST(Text, IsMeasuredAsItIsDrawn) {
    const QString text = u"Fields &of a\tgrid: 数据（网格），以及\r\nanother AVAT line"_s;
    for (const QString& font : {u"DejaVu Sans"_s, u"Test Boxes"_s})
        for (const TextFormats format :
             {TextFormats(Left), TextFormats(SingleLine), ExpandTabs | NoPrefix, WordBreak | ExpandTabs,
              WordBreak | EditControl, SingleLine | EndEllipsis, WordBreak | NoFullWidthCharBreak})
            for (const int width : {1, 40, 77, 500}) {
                QImage sheet = Sheet(600, 600);
                TCanvas canvas(sheet);
                canvas.Font.Name = font;
                canvas.Font.Color = clWhite;
                canvas.TextBackground = clRed;
                TRect rect{3, 5, 3 + width, 600};
                DrawText(canvas, text, rect, format | CalcRect);
                EXPECT_EQ(DrawnPart(sheet), TRect{});
                DrawText(canvas, text, TRect{3, 5, 3 + width, 600}, format | NoClip);
                EXPECT_EQ(DrawnPart(sheet), rect) << font.toStdString() << " " << int(format) << " " << width;
            }
}

TEST(Text, RunsAddUp) {
    TFont font;
    font.Name = u"DejaVu Sans"_s;
    const QString run = u"AV 1.\tdata 数据\U0001F600e\u0301x"_s;
    int width = 0;
    for (int at = 0, end = 0; at < run.size(); at = end) {
        end = NextCharacter(run, at);
        width += RunWidth(font, run.sliced(at, end - at));
        EXPECT_EQ(RunWidth(font, run.first(end)), width) << end;
        EXPECT_EQ(CharactersThatFit(font, run, width), end);
    }
    EXPECT_EQ(CharactersThatFit(font, run, RunWidth(font, run.first(1)) - 1), 0);

    QImage sheet = Sheet(300, 20);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    canvas.Font.Color = clRed;
    DrawSpacedRun(canvas, 10, 0, u"a b c"_s, 7);
    EXPECT_EQ(DrawnPart(sheet), (TRect{10, 1, 10 + 25 + 7 - 1, 8}));
    EXPECT_EQ(canvas.Pixel(10 + 10 + 4, 3), clRed);
    EXPECT_EQ(canvas.Pixel(10 + 10 + 3, 3), clWhite);

    // Tabs go to the next multiple of eight average widths behind their origin.
    const int stop = 8 * AverageCharWidth(canvas.Font);
    EXPECT_EQ(TabbedRunWidth(canvas.Font, u"ab\tc\t"_s), 2 * stop);
    EXPECT_EQ(TabbedRunWidth(canvas.Font, u"\tc"_s, stop - 1), 1 + 5);
    sheet.fill(Qt::white);
    DrawTabbedRun(canvas, 12, 0, u"a\tb"_s, 2);
    EXPECT_EQ(DrawnPart(sheet).Right, 2 + stop + 4);
}

TEST(Text, PlainRunsAreAsWideAsQtShapesThem) {
    QString ascii = u"AVA To ffi "_s;
    for (char16_t character = u' '; character <= u'~'; ++character)
        ascii += QChar(character);
    for (const QString& name : {TFont::DefaultName(), u"Serif"_s, u"Monospace"_s})
        for (const int height : {-9, -13, 40}) {
            TFont font;
            font.Name = name;
            font.Height = height;
            font.Style.Italic = font.Style.Bold = height == -13;
            EXPECT_EQ(RunWidth(font, ascii), MetricsOf(font).horizontalAdvance(ascii)) << name.toStdString() << height;
        }
}

TEST(Text, MarksItsAccelerator) {
    const struct {
        QString Caption, Text;
        int Index;
        // clang-format off
    } cases[] = {{u"&Open"_s, u"Open"_s, 0},      {u"Save &As"_s, u"Save As"_s, 5}, {u"A && &B"_s, u"A & B"_s, 4},
                 {u"&One &Two"_s, u"One Two"_s, 0}, {u"none&"_s, u"none"_s, -1},       {QString(), QString(), -1}};
    // clang-format on
    for (const auto& [caption, text, index] : cases) {
        const Accelerator parsed = ParseAccelerator(caption);
        EXPECT_EQ(parsed.Text, text);
        EXPECT_EQ(parsed.Index, index) << caption.toStdString();
    }
    EXPECT_TRUE(IsAccelerator(u'a', u"Save &As"_s));
    EXPECT_FALSE(IsAccelerator(u's', u"Save &As"_s));
    EXPECT_FALSE(IsAccelerator(QChar(), u"Save As"_s));

    QImage sheet = Sheet(16, 21);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    DrawText(canvas, u"a b&c"_s, TRect{1, 0, 14, 20}, WordBreak);
    EXPECT_EQ(DrawnPart(sheet.copy(0, 9, 16, 12)), (TRect{1, 2, 11, 11}));
    EXPECT_EQ(canvas.Pixel(1, 19), clWhite);
    EXPECT_EQ(canvas.Pixel(6, 19), clBlack);
    EXPECT_EQ(canvas.Pixel(10, 19), clBlack);
}

TEST(Text, DisabledTextIsEngraved) {
    QImage sheet = Sheet(8, 10);
    TCanvas canvas(sheet);
    canvas.FillRect({0, 0, 8, 10}, clBtnFace);
    canvas.Font = BoxFont();
    DrawDisabledText(canvas, u"a"_s, TRect{1, 0, 8, 10}, SingleLine);
    EXPECT_EQ(Show(sheet), R"(
FFFFFFFF
FSSSSFFF
FSSSS.FF
FSSSS.FF
FSSSS.FF
FSSSS.FF
FSSSS.FF
FSSSS.FF
FF....FF
FFFFFFFF
)");
    EXPECT_EQ(canvas.Font, BoxFont());
}

TEST(Font, NewOnesFollowTheApplicationsFont) {
    const QFont before = QGuiApplication::font();
    EXPECT_EQ(TFont().Name, before.family());
    QGuiApplication::setFont(QFont(u"Another family"_s));
    EXPECT_EQ(TFont().Name, u"Another family"_s);
    QGuiApplication::setFont(before);
    EXPECT_EQ(TFont().Name, before.family());
}

}  // namespace kwv
