// Each style, pixel for pixel. The second tab is the current one.
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/color_schemes.h"
#include "library/pagecontrol/painters/tab_colors.h"
#include "tests/library/pagecontrol/tab_stage.h"

namespace kwv {
namespace {

class TabPictures : public TabControlStage {
protected:
    static constexpr TColor ControlColor = Rgb(200, 220, 200);

    // With a darker face, its light variant isn't white.
    TabPictures() {
        SystemColorTable colors = before_;
        colors[clBtnFace & 0xFF] = Rgb(192, 192, 192);
        SetSystemColors(colors);
    }
    ~TabPictures() override { SetSystemColors(before_); }

    // Gradients are off, so that each area has one letter.
    std::string Picture(TqvPCStyleID style, TSize size, int tabs, TqvPCOptions options = {}) {
        control->SetStyle(style);
        control->SetColor(ControlColor);
        control->SetOptions(options);
        control->SetShowFrame(true);
        control->SetTabWidth(style == 10 ? 32 : style == 9 ? 28 : 18);
        control->SetBounds(0, 0, size.Width, size.Height);
        control->Tabs().SetLines(QStringList(tabs, u"a"_s));
        control->SetTabIndex(1);
        control->Focusable = false;
        Show();
        letters.insert({{ControlColor, '.'}, {ColorToRGB(clHighlight), 'B'}, {ColorToRGB(clBtnFace), '-'}});
        letters.merge(SystemLetters());
        return Letters(control->Picture(), letters);
    }

    ColorLetters letters;

private:
    const SystemColorTable before_ = SystemColors();
};

TEST_F(TabPictures, Tabs) {
    EXPECT_EQ(Picture(1, {80, 26}, 3, TqvPCOption::CloseButton), R"(
....................HHHHHHHHHHHHHHHHHH......................LLLLLLLLLLLLLLLLLLLD
...................HLLLLLLLLLLLLLLLLLLD.....................LHHHHHHHHHHHHHHHHHSD
....HHHHHHHHHHHHHHHL------------------SDHHHHHHHHHHHHHH......LH----------------SD
...HLLLLLLLLLLLLLLHL------------------SDLLLLLLLLLLLLLLD.....LH----------------SD
..HL--------------HL------------------SD--------------SD....LH----------------SD
..HL--------------HL------------------SD--------------SD....LH---KK-----KK----SD
..HL--------------HL------KKKK--------SD--------------SD....LH---KKK---KKK----SD
..HL--------------HL------KKKK--------SD--------------SD....LH----KKK-KKK-----SD
..HL----KKKK------HL------KKKK--------SD----KKKK------SD....LH-----KKKKK------SD
..HL----KKKK------HL------KKKK--------SD----KKKK------SD....LH------KKK-------SD
..HL----KKKK------HL------KKKK--------SD----KKKK------SD....LH-----KKKKK------SD
..HL----KKKK------HL------KKKK--------SD----KKKK------SD....LH----KKK-KKK-----SD
..HL----KKKK------HL------KKKK--------SD----KKKK------SD....LH---KKK---KKK----SD
..HL----KKKK------HL------------------SD----KKKK------SD....LH---KK-----KK----SD
..HL----KKKK------HL------------------SD----KKKK------SD....LH----------------SD
..HL--------------HL------------------SD--------------SD....LH----------------SD
..HL--------------HL------------------SD--------------SD....LH----------------SD
..HL--------------HL------------------SD--------------SD....LH----------------SD
..HL--------------HL------------------SD--------------SD....LSSSSSSSSSSSSSSSSSSD
..HL--------------HL------------------SD--------------SD....DDDDDDDDDDDDDDDDDDDD
HHHHHHHHHHHHHHHHHHHL------------------SDHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHD
HLLLLLLLLLLLLLLLLLLL--------------------LLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLSD
HL............................................................................SD
HL............................................................................SD
HSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSD
DDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDD
)");
}

TEST_F(TabPictures, TabsOnTheRight) {
    control->SetTabPosition(TqvTabPosition::Right);
    EXPECT_EQ(Picture(1, {26, 44}, 2), R"(
HHHHHD....................
HLLLSD....................
HL..SD....................
HL..SD....................
HL..-HHHHHHHHHHHHHHHHHHH..
HL..-LLLLLLLLLLLLLLLLLLLH.
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------KKKKKKK-----SD
HL..--------KKKKKKK-----SD
HL..--------KKKKKKK-----SD
HL..--------KKKKKKK-----SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..--------------------SD
HL..SSSSSSSSSSSSSSSSSSSSD.
HL..SDDDDDDDDDDDDDDDDDDD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----KKKKKKK-----SD..
HL..SD----KKKKKKK-----SD..
HL..SD----KKKKKKK-----SD..
HL..SD----KKKKKKK-----SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SD----------------SD..
HL..SDSSSSSSSSSSSSSSSSD...
HL..SDDDDDDDDDDDDDDDDD....
HSSSSD....................
DDDDDD....................
)");
}

TEST_F(TabPictures, Buttons) {
    EXPECT_EQ(Picture(2, {80, 28}, 5), R"(
HHHHHHHHHHHHHHHHHD...DDDDDDDDDDDDDDDDDH.LLLLLLLLLLLLLLLLLLLDLLLLLLLLLLLLLLLLLLLD
HLLLLLLLLLLLLLLLSD...DSSSSSSSSSSSSSSSLH.LHHHHHHHHHHHHHHHHHSDLHHHHHHHHHHHHHHHHHSD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH----------------SDLH----------------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH----------------SDLH----------------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH----------------SDLH----------------SD
HL----KKKK------SD...DSHHHHHHHHHHHHHHLH.LH--------S-------SDLH------K---------SD
HL----KKKK------SD...DSHHHHHKKKKHHHHHLH.LH-------SSH------SDLH------KK--------SD
HL----KKKK------SD...DSHHHHHKKKKHHHHHLH.LH------SSSH------SDLH------KKK-------SD
HL----KKKK------SD...DSHHHHHKKKKHHHHHLH.LH-----SSSSH------SDLH------KKKK------SD
HL----KKKK------SD...DSHHHHHKKKKHHHHHLH.LH----SSSSSH------SDLH------KKKKK-----SD
HL----KKKK------SD...DSHHHHHKKKKHHHHHLH.LH-----SSSSH------SDLH------KKKK------SD
HL----KKKK------SD...DSHHHHHKKKKHHHHHLH.LH------SSSH------SDLH------KKK-------SD
HL--------------SD...DSHHHHHKKKKHHHHHLH.LH-------SSH------SDLH------KK--------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH--------SH------SDLH------K---------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH---------H------SDLH----------------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH----------------SDLH----------------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH----------------SDLH----------------SD
HL--------------SD...DSHHHHHHHHHHHHHHLH.LH----------------SDLH----------------SD
HSSSSSSSSSSSSSSSSD...DLLLLLLLLLLLLLLLLH.LSSSSSSSSSSSSSSSSSSDLSSSSSSSSSSSSSSSSSSD
DDDDDDDDDDDDDDDDDD...HHHHHHHHHHHHHHHHHH.DDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDD
................................................................................
................................................................................
HHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHD
HLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLSD
HL............................................................................SD
HL............................................................................SD
HSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSD
DDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDD
)");
}

TEST_F(TabPictures, FlatButtons) {
    EXPECT_EQ(Picture(3, {60, 28}, 2), R"(
------------------..........SSSSSSSSSSSSSSSSSH..............
------------------....SH....SDDDDDDDDDDDDDDDLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------KKKK--------....SH....SDHHHHHHHHHHHHHHLH..............
------KKKK--------....SH....SDHHHHHKKKKHHHHHLH..............
------KKKK--------....SH....SDHHHHHKKKKHHHHHLH..............
------KKKK--------....SH....SDHHHHHKKKKHHHHHLH..............
------KKKK--------....SH....SDHHHHHKKKKHHHHHLH..............
------KKKK--------....SH....SDHHHHHKKKKHHHHHLH..............
------KKKK--------....SH....SDHHHHHKKKKHHHHHLH..............
------------------....SH....SDHHHHHKKKKHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SDHHHHHHHHHHHHHHLH..............
------------------....SH....SLLLLLLLLLLLLLLLLH..............
------------------..........HHHHHHHHHHHHHHHHHH..............
............................................................
............................................................
HHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHD
HLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLLSD
HL........................................................SD
HL........................................................SD
HSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSD
DDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDDD
)");
}

TEST_F(TabPictures, ExtraFlat) {
    letters = {{LightBtnFaceColor(), 'l'}};
    EXPECT_EQ(Picture(5, {104, 26}, 4, TqvPCOption::CloseButton), R"(
llllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllHHHHHHHHHHHHHHHHHHHHllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------Kllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------Kllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------KllllllllllllllllllSlllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------KllllllllllllllllllSlllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------KllllllllllllllllllSlllllllllllllllllllllllllllllllllllllllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllllllllllllllllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllllllKKllllKKllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKllllllllllllllllllllKKllKKlllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllllllllKKKKllllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKllllllllllllllllllllllKKlllllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllllllllKKKKllllll
llllllllllllKKKKllllllllH------KKKK--------KllllllKKKKllllllllSllllllKKKKllllllllllllllllllllKKllKKlllll
llllllllllllllllllllllllH------------------KllllllllllllllllllSlllllllllllllllllllllllllllllKKllllKKllll
llllllllllllllllllllllllH------------------KllllllllllllllllllSlllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------KllllllllllllllllllSlllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------Kllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllH------------------Kllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
HHHHHHHHHHHHHHHHHHHHHHHHH------------------KHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHH
H------------------------------------------------------------------------------------------------------S
H------------------------------------------------------------------------------------------------------S
H------------------------------------------------------------------------------------------------------S
H------------------------------------------------------------------------------------------------------S
SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS
)");
}

TEST_F(TabPictures, UltraFlat) {
    letters = {{LightBtnFaceColor(), 'l'}};
    EXPECT_EQ(Picture(6, {100, 26}, 4, TqvPCOption::GoDialog | TqvPCOption::AlwaysShowGoDialogButton), R"(
llllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllKKKKKKKKKKKKKKKKKKKKllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllK------------------KllllllllllllllllllllllllllllllllllllllllllllSSSSSSSSSSSl
llllllllllllllllllllllllK------------------KllllllllllllllllllllllllllllllllllllllllllllSlllllllllSl
llllllllllllllllllllllllK------------------KllllllllllllllllllSlllllllllllllllllllllllllSlllllllllSl
llllllllllllllllllllllllK------------------KllllllllllllllllllSlllllllllllllllllllllllllSlllllllllSl
llllllllllllllllllllllllK------------------KllllllllllllllllllSlllllllllllllllllllllllllSlllllllllSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSlllllllllSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSlKKKKKKKlSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSllKKKKKllSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSlllKKKlllSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSllllKllllSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSlllllllllSl
llllllllllllKKKKllllllllK------KKKK--------KllllllKKKKllllllllSllllllKKKKlllllllllllllllSlllllllllSl
llllllllllllllllllllllllK------------------KllllllllllllllllllSlllllllllllllllllllllllllSlllllllllSl
llllllllllllllllllllllllK------------------KllllllllllllllllllSlllllllllllllllllllllllllSlllllllllSl
llllllllllllllllllllllllK------------------KllllllllllllllllllSlllllllllllllllllllllllllSSSSSSSSSSSl
llllllllllllllllllllllllK------------------Kllllllllllllllllllllllllllllllllllllllllllllllllllllllll
llllllllllllllllllllllllK------------------Kllllllllllllllllllllllllllllllllllllllllllllllllllllllll
KKKKKKKKKKKKKKKKKKKKKKKKK------------------KKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKKK
S--------------------------------------------------------------------------------------------------S
S--------------------------------------------------------------------------------------------------S
S--------------------------------------------------------------------------------------------------S
S--------------------------------------------------------------------------------------------------S
SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS
)");
}

TEST_F(TabPictures, Flat) {
    EXPECT_EQ(Picture(7, {64, 24}, 3), R"(
....................HHHHHHHHHHHHHHHHHH..........................
...................HHHHHHHHHHHHHHHHHHHH.........................
....HHHHHHHHHHHHHH..------------------HSHHHHHHHHHHHHHH..........
...HHHHHHHHHHHHHHHH.------------------HSHHHHHHHHHHHHHHH.........
..HH--------------HS------------------HS--------------HS........
..HH--------------HS------------------HS--------------HS........
..HH--------------HS------KKKK--------HS--------------HS........
..HH--------------HS------KKKK--------HS--------------HS........
..HH----KKKK------HS------KKKK--------HS----KKKK------HS........
..HH----KKKK------HS------KKKK--------HS----KKKK------HS........
..HH----KKKK------HS------KKKK--------HS----KKKK------HS........
..HH----KKKK------HS------KKKK--------HS----KKKK------HS........
..HH----KKKK------HS------KKKK--------HS----KKKK------HS........
..HH----KKKK------HS------------------HS----KKKK------HS........
..HH----KKKK------HS------------------HS----KKKK------HS........
..HH--------------HS------------------HS--------------HS........
..HH--------------HS------------------HS--------------HS........
..HH--------------HS------------------HS--------------HS........
..HH--------------HS------------------HS--------------HS........
..HH--------------HS------------------HS--------------HS........
HHHHHHHHHHHHHHHHHHHH------------------HSHHHHHHHHHHHHHHHHHHHHHHHS
H..............................................................S
H..............................................................S
SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS
)");
}

TEST_F(TabPictures, Office11) {
    using enum Office11;
    const auto middle = [](auto first, auto second) {
        return BlendColorsPercent(Office11Color(first), Office11Color(second), 50);
    };
    letters = {{Office11Color(Border), '#'},
               {middle(TabArea1, TabArea2), 'a'},
               {middle(Selected1, Selected2), 's'},
               {Office11Color(SeparatorDark), 'd'},
               {Office11Color(SeparatorLight), 'l'}};
    EXPECT_EQ(Picture(8, {92, 28}, 4), R"(
############################################################################################
#aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa####################aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadaaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadlaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadlaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadlaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadlaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaKKKKaaaaaaaaa#ssssssKKKKssssssss#aaaaaaaKKKKaaaaaaaadlaaaaaaKKKKaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadlaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaadlaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaaalaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaa#ssssssssssssssssss#aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
##########################ssssssssssssssssss################################################
ssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssss
ssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssssss
############################################################################################
#aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
#aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa#
############################################################################################
)");
}

TEST_F(TabPictures, Slanted) {
    EXPECT_EQ(Picture(9, {76, 20}, 3), R"(
................SSSSSSSSSSS..........SSSSSSSSSSS..........SSSSSSSSSSS.......
...............S...........S........SBBBBBBBBBBBS........S...........S......
..............S.............S......SBBBBBBBBBBBBBS......S.............S.....
.............S..............S.....SBBBBBBBBBBBBBBS.....S..............S.....
............S...............S....S...............S....S...............S.....
...........S................S...S................S...S................S.....
..........S.......KKKK......S..S.......KKKK......S..S.......KKKK......S.....
.........S........KKKK......S.S........KKKK......S.S........KKKK......S.....
........S.........KKKK......SS.........KKKK......SS.........KKKK......S.....
.......S..........KKKK......S..........KKKK......S..........KKKK......S.....
......S...........KKKK.....S...........KKKK......S..........KKKK......S.....
.....S............KKKK....S............KKKK......S..........KKKK......S.....
....S.............KKKK...S.............KKKK......S..........KKKK......S.....
...S....................S........................S....................S.....
..S....................S.........................S....................S.....
.S....................S..........................S....................S.....
SSSSSSSSSSSSSSSSSSSSSS...........................SSSSSSSSSSSSSSSSSSSSSSSSSSS
S..........................................................................S
S..........................................................................S
SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS
)");
}

TEST_F(TabPictures, CutCornersAtTheBottomInTwoRows) {
    control->TabSlants().SetKind(TqvTabSlantKind::CutCorner);
    control->SetTabPosition(TqvTabPosition::Bottom);
    control->SetMultiLine(true);
    EXPECT_EQ(Picture(9, {60, 33}, 3), R"(
SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS
S..........................................................S
S..........................................................S
SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS............................S
S...........................S.S............................S
S...........................S.S............................S
S............KKKK...........S.S.............KKKK...........S
S............KKKK...........S.S.............KKKK...........S
S............KKKK...........S.S.............KKKK...........S
S............KKKK...........S.S.............KKKK...........S
S............KKKK...........S.S.............KKKK...........S
S............KKKK...........S.S.............KKKK...........S
S............KKKK...........S.S.............KKKK...........S
S...........................S.S............................S
.S..........................S..S...........................S
..S.........................S...S..........................S
SSSS........................SSSSSSBBBBBBBBBBBBBBBBBBBBBBBBBS
S...S.......................S.....SBBBBBBBBBBBBBBBBBBBBBBBBS
S....S......................S......SBBBBBBBBBBBBBBBBBBBBBBBS
S.....SSSSSSSSSSSSSSSSSSSSSSSKKKK...SSSSSSSSSSSSSSSSSSSSSSSS
S............................KKKK..........................S
S............................KKKK..........................S
S............................KKKK..........................S
S............................KKKK..........................S
S............................KKKK..........................S
S............................KKKK..........................S
S..........................................................S
.S.........................................................S
..S........................................................S
...S.......................................................S
....S......................................................S
.....S.....................................................S
......SSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSSS
)");
}

TEST_F(TabPictures, OneNote) {
    const NotebookColors& scheme = OneNoteColors();
    const TColor light = BlendColorsPercent(clWhite, ControlColor, 60);
    letters = {{scheme.Border, '#'},
               {scheme.Outline, 'o'},
               {light, 'L'},
               {BlendColorsPercent(light, ControlColor, 70), 'D'},
               {BlendColorsPercent(BlendColorsPercent(clWhite, scheme.InnerLine, 50), ControlColor, 50), 'l'},
               {BlendColorsPercent(scheme.InnerLine, ControlColor, 50), 'd'}};
    EXPECT_EQ(Picture(10, {84, 19}, 3), R"(
.....................?oooooooooooo.......?############.......?oooooooooooo..........
...................oolllllllllllldo....##LLLLLLLLLLLLD#....oolllllllllllldo.........
.................ooll.............do.##LL.............D#.ooll.............do........
................oll...............do#LL...............D#oll...............do........
...............ol.................d#L.................D#l.................do........
..............ol........KKKK......#L........KKKK......D#........KKKK......do........
.............ol.........KKKK.....#L.........KKKK......D#........KKKK......do........
............ol..........KKKK....#L..........KKKK......D#........KKKK......do........
...........ol...........KKKK...#L...........KKKK......D#........KKKK......do........
..........ol............KKKK..#L............KKKK......D#........KKKK......do........
.........ol.............KKKK.#L.............KKKK......D#........KKKK......do........
........ol..............KKKK#L..............KKKK......D#........KKKK......do........
.......ol..................#L.........................D#..................do........
......ol..................#L..........................D#..................do........
....?ol.................?#L...........................D#..................do........
########################?...............................############################
#..................................................................................#
#..................................................................................#
####################################################################################
)");
}

}  // namespace
}  // namespace kwv
