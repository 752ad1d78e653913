// Text in rows. In the box font letters are 5 wide and ideographs 10; a row is 10 high.
#include "library/foundation/text/text_rows.h"

#include "platform/values/formats.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using enum TextRowFlag;

class TextRows : public testing::Test {
protected:
    TextRows() { SetLocaleForTests(u"de_DE"_s); }
    ~TextRows() override { SetLocaleForTests({}); }
};

// The rows with a bar behind each, and "+" where text is missing.
std::string RowsOf(const QString& text, TSize room, TextRowFlags flags, const TextRowOptions& options = {}) {
    const TqvTextRows rows(BoxFont(), text, {0, 0, room.Width, room.Height}, flags, options);
    std::string shown;
    for (int row = 0; row < rows.Count(); ++row)
        shown += text.sliced(rows[row].Start, rows[row].Length).toStdString() + '|';
    return rows.Fits() ? shown : shown + '+';
}

// What is drawn, a sign every 5 pixels: "a" for a letter, "A" for a highlighted one, "_" for the ground of a highlight.
std::string Drawn(const QString& text, TRect rect, TextRowFlags flags, const TextHighlight& highlight = {},
                  bool force_ellipsis = false) {
    QImage sheet = Sheet(60, 40);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    TqvTextRows(BoxFont(), text, rect, flags).Draw(canvas, highlight, force_ellipsis);
    std::string rows;
    for (int y = 4; y < 40; y += 10) {
        std::string row;
        for (int x = 0; x < 60; x += 5) {
            const TColor color = canvas.Pixel(x + 1, y);
            row += color == clBlack ? 'a' : color == clRed ? 'A' : color == clBlue ? '_' : ' ';
        }
        rows += row.substr(0, row.find_last_not_of(' ') + 1) + '|';
    }
    return rows.substr(0, rows.find_last_not_of('|') + 1);
}

constexpr TextHighlight Red(int start, int length) { return {start, length, clBlue, clRed}; }

}  // namespace

TEST_F(TextRows, BreakBetweenWordsAndIdeographs) {
    const struct {
        QString Text;
        int Width;
        TextRowFlags Flags;
        std::string Rows;
    } cases[] = {
        {u"中文。字"_s, 20, WordWrap, "中|文。|字|"},
        {u"ab cde fghijk"_s, 25, WordWrap, "ab |cde |fghijk|"},
        {u"ab cde fghijk"_s, 25, WordWrap | BreakLongWords, "ab |cde |fghij|k|"},
        {u"ab cde fghijk"_s, 25, WordWrap | EditControl, "ab |cde |fghij|k|"},
        {u"ab cde fghijk"_s, 25, SpreadWrapped, "ab|cde|fghijk|"},
        {u"ab cde fghijk"_s, 25, Left, "ab cde fghijk|"},
        {u"ab\r\nc\n\rd\re\n\nf\n"_s, 25, Left, "ab|c|d|e||f|"},
        {u"ab\r\nc"_s, 25, SingleLine | WordWrap, "ab|"},

        // One blank is dropped where a row is wrapped, and it makes no row of its own at the end of a line.
        {u"abcde fghij"_s, 25, WordWrap, "abcde|fghij|"},
        {u"abcde fghij"_s, 25, WordWrap | Right, "abcde|fghij|"},
        {u"abcde fghij"_s, 25, Spread, "abcde|fghij|"},
        {u"abcde \nfghijk\nl"_s, 25, WordWrap, "abcde|fghijk|l|"},
        {u"ab  cde fgh"_s, 20, WordWrap | Center, "ab |cde|fgh|"},
        {u"abcd   \tefg"_s, 20, WordWrap, "abcd|  \t|efg|"},
        {u"abcd   \tefg"_s, 20, WordWrap | TrimLeadingSpaces, "abcd|\tefg|"},

        // However narrow the place is, every row takes something; what a reader sees as one character stays whole.
        {u"ab 中\n\nc"_s, -5, WordWrap, "ab|中||c|"},
        {u"ab 中\n\nc"_s, -5, WordWrap | BreakLongWords, "a|b|中||c|"},
        {u"e\u0301\U0001F600x"_s, 0, WordWrap | BreakLongWords, "e\u0301|\U0001F600|x|"},
    };
    for (const auto& [text, width, flags, rows] : cases)
        EXPECT_EQ(RowsOf(text, {width, 200}, flags), rows) << text.toStdString() << " " << width;

    for (const QString& locale : {u"zh_CN"_s, u"zh_TW"_s, u"ja_JP"_s, u"ko_KR"_s}) {
        SetLocaleForTests(locale);
        EXPECT_EQ(RowsOf(u"ab cde fghijk"_s, {25, 200}, WordWrap), "ab |cde |fghij|k|") << locale.toStdString();
    }
}

// Every row looks only at the letters that it may hold, or this takes minutes.
TEST_F(TextRows, BreakAWordThatIsVeryLong) {
    const TqvTextRows rows(BoxFont(), QString(100'000, u'x'), {0, 0, 100, 50},
                           WordWrap | BreakLongWords | CalcRowCount);
    EXPECT_EQ(rows.Count(), 5000);
    EXPECT_EQ(rows[4999].Length, 20);
}

TEST_F(TextRows, EndWhereNoMoreCanBeSeen) {
    const QString text = u"a\nb\nc\nd"_s;
    const struct {
        int Height;
        TextRowFlags Flags;
        int MaxRows;
        std::string Rows;
    } cases[] = {
        {40, Left, 0, "a|b|c|d|"},
        {21, Left, 0, "a|b|c|+"},
        {20, Left, 0, "a|b|+"},
        {29, EditControl, 0, "a|b|+"},
        {29, EditControl | NoClip, 0, "a|b|c|+"},
        {5, EditControl, 0, "a|+"},
        {20, CenterVert, 0, "a|b|c|d|"},
        {20, CenterVert, 3, "a|b|c|+"},
        {20, CalcRowCount, 0, "a|b|c|d|"},
        {20, CalcRowCount, 3, "a|b|c|"},
    };
    for (const auto& [height, flags, max_rows, rows] : cases)
        EXPECT_EQ(RowsOf(text, {50, height}, flags, {.MaxRows = max_rows}), rows) << height << " " << int(flags);
}

TEST_F(TextRows, StandWhereTheyAreAligned) {
    const auto places = [](TSize room, TextRowFlags flags, const TextRowOptions& options = {}) {
        TqvTextRows rows(BoxFont(), u"ab\nc\nd"_s, {0, 0, room.Width, room.Height}, flags, options);
        rows.MoveBy(100, 200);
        std::vector<TPoint> all;
        for (int row = 0; row < rows.Count(); ++row)
            all.push_back({rows[row].Left - 100, rows[row].Top - 200});
        return all;
    };
    using Places = std::vector<TPoint>;
    EXPECT_EQ(places({30, 51}, Distributed), (Places{{0, 0}, {0, 21}, {0, 41}}));
    EXPECT_EQ(places({30, 30}, Distributed), (Places{{0, 0}, {0, 10}, {0, 20}}));
    EXPECT_EQ(places({30, 51}, Center | CenterVert), (Places{{10, 10}, {12, 20}, {12, 30}}));
    EXPECT_EQ(places({30, 51}, Right | Bottom), (Places{{20, 21}, {25, 31}, {25, 41}}));
    EXPECT_EQ(places({8, 20}, Right | Bottom), (Places{{-2, -10}, {3, 0}, {3, 10}}));
    EXPECT_EQ(places({8, 20}, Right | Bottom | KeepLeftInside | KeepTopInside), (Places{{0, 0}, {3, 10}, {3, 20}}));
    EXPECT_EQ(places({30, 60}, AutoIndents, {.LeftIndent = 3, .LineSpacing = 1.25}),
              (Places{{5, 2}, {5, 14}, {5, 26}}));
}

TEST_F(TextRows, AreDrawnWithDotsAndHighlight) {
    const struct {
        QString Text;
        TRect Rect;
        TextRowFlags Flags;
        TextHighlight Highlight;
        std::string Picture;
    } cases[] = {
        {u"ab cd ef"_s, {0, 0, 40, 40}, Left, {}, "aa aa aa"},
        {u"ab cd\nef"_s, {0, 0, 60, 40}, Right, {}, "       aa aa|          aa"},

        // One text, highlighted across its rows, from before its beginning, beyond its end.
        {u"ab cd ef"_s, {0, 0, 25, 40}, WordWrap, Red(1, 6), "aA_AA|Aa"},
        {u"ab cd ef"_s, {0, 0, 40, 40}, Left, Red(-3, 4), "Aa aa aa"},
        {u"ab cd ef"_s, {0, 0, 40, 40}, Right, Red(7, INT_MAX), "aa aa aA"},
        {u"ab cd ef"_s, {0, 0, 40, 40}, Left, {0, 2, clNone, clRed}, "AA aa aa"},
        {u"ab cd ef"_s, {0, 0, 40, 40}, Left, {2, 2, clBlue, clDefault}, "aa_aa aa"},

        // Text and dots are placed as one. The dots stand for what is highlighted before them.
        {u"abcdefgh"_s, {0, 0, 30, 40}, EndEllipsis | SingleLine, {}, "aaaaaa"},
        {u"中中中中"_s, {0, 0, 30, 40}, EndEllipsis | SingleLine | Left, {}, "aaaaa"},
        {u"中中中中"_s, {0, 0, 30, 40}, EndEllipsis | SingleLine | Right, {}, " aaaaa"},
        {u"中中中中中"_s, {10, 0, 45, 40}, EndEllipsis | SingleLine | Center, {}, "  aaaaaaa"},
        {u"ab cd"_s, {0, 0, 20, 40}, EndEllipsis | SingleLine | Right, Red(0, 1), "AAAA"},
        {u"ab cdefg"_s, {0, 0, 30, 40}, EndEllipsis | SingleLine, Red(0, 2), "AA aaa"},
        {u"ab cdefg"_s, {0, 0, 30, 40}, EndEllipsis | SingleLine, Red(1, 7), "aA_AAA"},
        {u"ab cd ef"_s, {0, 0, 25, 10}, EndEllipsis | WordWrap, {}, "aaaaa"},
        {u"ab cd ef"_s, {0, 0, 25, 20}, EndEllipsis | WordWrap | EditControl, {}, "aa aa|aa"},
        {u"ab\n\ncd"_s, {0, 0, 25, 20}, EndEllipsis, {}, "aa|aaa"},
        {u"abcd"_s, {0, 0, 10, 40}, EndEllipsis | SingleLine, {}, "aa"},

        // Blanks grow, except in the last row of a paragraph and where dots follow.
        {u"a bc def g\nh i"_s, {0, 0, 45, 40}, SpreadWrapped, {}, "a  aa aaa|a|a a"},
        {u"a bc def g\nh i"_s, {0, 0, 45, 40}, Spread, {}, "a  aa aaa|a|a       a"},
        {u"a bc def g\nh i"_s, {0, 0, 45, 40}, Spread, Red(1, 2), "a__Aa aaa|a|a       a"},
        {u"a bc def g"_s, {0, 0, 45, 10}, Spread | EndEllipsis, {}, "a aa aaaa"},

        // Rows are clipped to the rectangle.
        {u"abcdef"_s, {10, 0, 25, 40}, Right, {}, "  aaa"},
        {u"abcdef"_s, {20, 0, 35, 40}, Right | NoClip, {}, " aaaaaa"},
        {u"a\nb\nc"_s, {0, 10, 15, 20}, CenterVert, {}, "|a"},
    };
    for (const auto& [text, rect, flags, highlight, picture] : cases)
        EXPECT_EQ(Drawn(text, rect, flags, highlight), picture) << text.toStdString() << " " << int(flags);
    EXPECT_EQ(Drawn(u"ab"_s, {0, 0, 60, 40}, EndEllipsis, {}, true), "aaaaa");
}

TEST_F(TextRows, AHighlightFillsItsPartOfTheRow) {
    QImage sheet = Sheet(32, 12);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    TqvTextRows(BoxFont(), u"ab cdefg"_s, {1, 1, 31, 11}, EndEllipsis | SingleLine).Draw(canvas, Red(1, 7));
    EXPECT_EQ(Show(sheet), R"(
................................
......BBBBBBBBBBBBBBBBBBBBBBBBB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
.KKKK.RRRRBBBBBBRRRRBRRRRBRRRRB.
......BBBBBBBBBBBBBBBBBBBBBBBBB.
......BBBBBBBBBBBBBBBBBBBBBBBBB.
................................
)");
    EXPECT_EQ(canvas.Font, BoxFont());
    EXPECT_FALSE(canvas.HasClip());
}

// Whatever is highlighted, the letters stay where they are.
TEST_F(TextRows, AHighlightMovesNothing) {
    const QString text = u"Fields of a\tgrid: 数据（网格），以及\r\nanother AVAT line, שלום עולם"_s;
    for (const TextRowFlags flags : {TextRowFlags(Left), Center | WordWrap | ExpandTabs, Spread | BreakLongWords,
                                     Right | EndEllipsis | SingleLine})
        for (const int start : {0, 3, 13, 40}) {
            const auto drawn = [&](const TextHighlight& highlight) {
                QImage sheet = Sheet(300, 300);
                TCanvas canvas(sheet);
                canvas.Font.Name = u"DejaVu Sans"_s;
                TqvTextRows(canvas.Font, text, {10, 5, 130, 290}, flags).Draw(canvas, highlight);
                return sheet;
            };
            EXPECT_EQ(drawn({start, 9, clNone, clWindowText}), drawn({})) << int(flags) << " " << start;
        }
}

TEST_F(TextRows, AHighlightFollowsTheDirectionOfTheText) {
    TFont font;
    font.Name = u"DejaVu Sans"_s;
    for (const QString& text : {u"שלום"_s, u"shalom"_s}) {
        QImage sheet = Sheet(100, 20);
        TCanvas canvas(sheet);
        const TqvTextRows rows(font, text, {10, 0, 100, 20}, Left);
        rows.Draw(canvas, {0, 1, clRed, clRed});
        const int lower_edge = rows.RowHeight() - 1;
        EXPECT_EQ(canvas.Pixel(10, lower_edge), text.isRightToLeft() ? clWhite : clRed);
        EXPECT_EQ(canvas.Pixel(10 + rows.Width() - 1, lower_edge), text.isRightToLeft() ? clRed : clWhite);
    }
}

TEST_F(TextRows, TellTheSizeThatTheyNeed) {
    QImage sheet = Sheet(60, 60);
    TCanvas canvas(sheet);
    canvas.Font = BoxFont();
    const struct {
        QString Text;
        TRect Rect;
        TextRowFlags Flags;
        TextRowOptions Options;
        int Answer;
        TRect Needed;
    } cases[] = {
        {u"ab\ncde"_s, {5, 5, 50, 5}, CalcRect, {}, 20, {5, 5, 20, 25}},
        {u"ab\ncde"_s, {5, 5, 50, 50}, CalcRect | Right | CenterVert, {}, 20, {5, 5, 20, 25}},
        {u"ab\ncde"_s, {5, 5, 50, 50}, CalcRect | CalcRowCount, {.MaxRows = 1}, 1, {5, 5, 15, 15}},
        {u"ab\ncde"_s, {5, 5, 50, 50}, CalcRect | AutoIndents, {.LeftIndent = 4}, 20, {5, 5, 28, 29}},
        {u"ab cde"_s, {5, 5, 25, 50}, CalcRect | WordWrap, {}, 10, {5, 5, 35, 15}},
        {u"ab cde"_s, {5, 5, 25, 50}, CalcRect | WordWrap | BreakLongWords, {}, 20, {5, 5, 25, 25}},
        {u"ab cde"_s, {5, 5, 5, 50}, CalcRect, {}, 0, {5, 5, 5, 50}},
        {u"&ab"_s, {5, 5, 25, 50}, CalcRect | HidePrefix, {}, 10, {5, 5, 15, 15}},
        {u"&"_s, {5, 5, 25, 50}, CalcRect | HidePrefix, {}, 0, {5, 5, 25, 50}},
        {u"ab"_s, {5, 5, 25, 5}, Left, {}, 0, {5, 5, 25, 5}},
    };
    for (const auto& [text, rect, flags, options, answer, needed] : cases) {
        TRect place = rect;
        EXPECT_EQ(DrawWideText(canvas, text, place, flags, options), answer) << text.toStdString() << int(flags);
        EXPECT_EQ(place, needed) << text.toStdString() << int(flags);
    }
    EXPECT_EQ(sheet, Sheet(60, 60));

    TRect place{0, 0, 50, 50};
    EXPECT_EQ(DrawWideText(canvas, u"a\nb"_s, place, CenterVert), 35);
    EXPECT_EQ(DrawWideText(canvas, u"a\nb"_s, place, CalcRowCount), 2);
    EXPECT_EQ(place, (TRect{0, 0, 50, 50}));
}

TEST_F(TextRows, BecomeBarsWhereNobodyCouldReadThem) {
    const auto drawn = [](bool is_bold) {
        QImage sheet = Sheet(12, 6);
        TCanvas canvas(sheet);
        TFont font = BoxFont();
        font.Height = -5;
        font.Style.Bold = is_bold;
        canvas.Font.Color = clBlack;
        TqvTextRows(font, u"ab"_s, {1, 0, 12, 6}, GreekTinyText).Draw(canvas);
        return Show(sheet);
    };
    EXPECT_EQ(drawn(false), R"(
............
.K.K.K......
..K.K.K.....
.K.K.K......
............
............
)");
    EXPECT_EQ(drawn(true), R"(
............
.KKKKKK.....
.KKKKKK.....
.KKKKKK.....
............
............
)");
}

}  // namespace kwv
