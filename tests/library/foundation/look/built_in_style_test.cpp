// The built-in native look knows every part that the library asks for.
#include "library/foundation/look/built_in_style.h"

#include "tests/support/picture.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using enum StyleClass;

constexpr struct {
    StyleClass Class;
    int First, Last;  // parts
    int States;
    TSize Size{};
} AllAsked[] = {
    {Button, 1, 1, 5},
    {Button, 2, 3, 8, {13, 13}},
    {Button, 4, 4, 2},
    {ComboBox, 1, 1, 4},
    {ComboBox, 6, 7, 4},
    {Edit, 0, 1, 6},
    {Edit, 3, 3, 6},
    {Edit, 6, 6, 6},
    {ExplorerBar, 6, 7, 3, {15, 15}},
    {Header, 1, 3, 3},
    {ListBox, 3, 3, 3},
    {ListView, 5, 5, 0},
    {Progress, 1, 1, 0},
    {Progress, 3, 3, 0},
    {ScrollBar, 1, 1, 16, {17, 17}},
    {ScrollBar, 2, 3, 4, {8, 8}},
    {ScrollBar, 4, 7, 4},
    {ScrollBar, 8, 9, 4, {8, 8}},
    {ScrollBar, 10, 10, 1, {16, 16}},
    {Spin, 1, 2, 4, {17, 10}},
    {Spin, 3, 4, 4, {10, 17}},
    {Tab, 1, 7, 4},
    {Tab, 9, 9, 0},
    {ToolBar, 1, 1, 5},
    {ToolBar, 5, 6, 1},
    {TrackBar, 1, 2, 1},
    {TrackBar, 3, 5, 5, {11, 21}},
    {TrackBar, 6, 8, 5, {21, 11}},
    {TreeView, 2, 2, 2, {9, 9}},
    {Window, 18, 18, 4, {15, 15}},
    {Window, 19, 19, 4, {13, 13}},
};

constexpr TRect Place = {4, 4, 30, 30};

QImage Painted(VisualStyleEngine& engine, StylePart part) {
    QImage sheet(34, 34, QImage::Format_RGB32);
    sheet.fill(Qt::magenta);
    TCanvas canvas(sheet);
    engine.Draw(canvas, part, Place, nullptr);
    return sheet;
}

}  // namespace

TEST(BuiltInStyle, DrawsEveryPartWithinItsPlace) {
    const auto engine = MakeBuiltInStyle();
    const QImage empty = Painted(*engine, {Clock, 1, 1});
    for (const auto& asked : AllAsked)
        for (int part = asked.First; part <= asked.Last; ++part) {
            SCOPED_TRACE(QStringLiteral("class %1, part %2").arg(int(asked.Class)).arg(part).toStdString());
            EXPECT_EQ(engine->PartSize({asked.Class, part, 1}).value_or(TSize{}), asked.Size);
            bool shows = false;
            for (int state = 0; state <= asked.States; ++state) {
                QImage sheet = Painted(*engine, {asked.Class, part, state});
                shows = shows || sheet != empty;
                TCanvas(sheet).FillRect(Place, clFuchsia);
                EXPECT_EQ(sheet, empty) << "state " << state << " draws outside";
            }
            EXPECT_TRUE(shows);
        }
    EXPECT_TRUE(engine->Knows(Button));
    EXPECT_FALSE(engine->Knows(Clock));
}

TEST(BuiltInStyle, ClosesTheRingOfRadioButtons) {
    const auto engine = MakeBuiltInStyle();
    const StylePart part{Button, 2, 1};
    QImage sheet(13, 13, QImage::Format_RGB32);
    sheet.fill(Qt::magenta);
    TCanvas canvas(sheet);
    engine->Draw(canvas, part, {0, 0, 13, 13}, nullptr);
    EXPECT_EQ(Letters(sheet, {{clFuchsia, '.'}, {clWhite, 'W'}, {*engine->Color(part, StyleColor::Border), 'R'}}), R"(
....RRRRR....
..RRWWWWWRR..
.RWWWWWWWWWR.
.RWWWWWWWWWR.
RWWWWWWWWWWWR
RWWWWWWWWWWWR
RWWWWWWWWWWWR
RWWWWWWWWWWWR
RWWWWWWWWWWWR
.RWWWWWWWWWR.
.RWWWWWWWWWR.
..RRWWWWWRR..
....RRRRR....
)");
}

}  // namespace kwv
