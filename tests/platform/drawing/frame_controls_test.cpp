// The frames and small pictures of the system's controls, pixel by pixel. White is a full stop.
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// The control in each of the states, side by side.
std::string Picture(FrameControl control, TSize size, std::initializer_list<FrameControlState> states) {
    QImage sheet = Sheet((size.Width + 1) * int(states.size()) - 1, size.Height);
    TCanvas canvas(sheet);
    for (int x = 0; const FrameControlState& state : states) {
        canvas.DrawFrameControl({x, 0, x + size.Width, size.Height}, control, state);
        x += size.Width + 1;
    }
    return Show(sheet);
}

constexpr FrameControlState Plain, Checked{.Checked = true}, Disabled{.Checked = true, .Disabled = true},
    Pressed{.Pressed = true}, Flat{.Checked = true, .Flat = true};

}  // namespace

TEST(FrameControls, Edges) {
    const auto edge = [](EdgeStyle style, SideSet sides = Sides::All) {
        QImage sheet = Sheet(7, 5);
        TCanvas canvas(sheet);
        canvas.FillRect({0, 0, 7, 5}, clRed);
        canvas.FillRect(canvas.DrawEdge({0, 0, 7, 5}, style, sides), clBlue);
        return Show(sheet);
    };
    EXPECT_EQ(edge(EdgeStyle::Raised), R"(
LLLLLLD
L....SD
L.BBBSD
LSSSSSD
DDDDDDD
)");
    EXPECT_EQ(edge(EdgeStyle::Sunken), R"(
SSSSSS.
SDDDDL.
SDBBBL.
SLLLLL.
.......
)");
    EXPECT_EQ(edge(EdgeStyle::Etched), R"(
SSSSSS.
S....S.
S.BBBS.
SSSSSS.
.......
)");
    EXPECT_EQ(edge(EdgeStyle::SunkenInner, Sides::Top | Sides::Right), R"(
DDDDDDL
BBBBBBL
BBBBBBL
BBBBBBL
BBBBBBL
)");
}

TEST(FrameControls, CheckBoxes) {
    EXPECT_EQ(Picture(FrameControl::CheckBox, {13, 13}, {Plain, Checked, Disabled, Flat}), R"(
SSSSSSSSSSSS..SSSSSSSSSSSS..SSSSSSSSSSSS..WWWWWWWWWWWWW
SDDDDDDDDDDL..SDDDDDDDDDDL..SDDDDDDDDDDL..W...........W
SD.........L..SD.........L..SDFFFFFFFFFL..W...........W
SD.........L..SD.......K.L..SDFFFFFFFSFL..W........K..W
SD.........L..SD......KK.L..SDFFFFFFSSFL..W.......KK..W
SD.........L..SD.K...KKK.L..SDFSFFFSSSFL..W..K...KKK..W
SD.........L..SD.KK.KKK..L..SDFSSFSSSFFL..W..KK.KKK...W
SD.........L..SD.KKKKK...L..SDFSSSSSFFFL..W..KKKKK....W
SD.........L..SD..KKK....L..SDFFSSSFFFFL..W...KKK.....W
SD.........L..SD...K.....L..SDFFFSFFFFFL..W....K......W
SD.........L..SD.........L..SDFFFFFFFFFL..W...........W
SLLLLLLLLLLL..SLLLLLLLLLLL..SLLLLLLLLLLL..W...........W
..........................................WWWWWWWWWWWWW
)");
}

TEST(FrameControls, RadioButtons) {
    EXPECT_EQ(Picture(FrameControl::RadioButton, {13, 13}, {Plain, Checked, Disabled, Flat}), R"(
....SSSSS.........SSSSS.........SSSSS.........WWWWW....
..SSDDDDDSS.....SSDDDDDSS.....SSDDDDDSS.....WW.....WW..
.SDD.....DL....SDD.....DL....SDDFFFFFDL....W.........W.
.SD.......L....SD.......L....SDFFFFFFFL....W.........W.
SD.........L..SD...KKK...L..SDFFFSSSFFFL..W....KKK....W
SD.........L..SD..KKKKK..L..SDFFSSSSSFFL..W...KKKKK...W
SD.........L..SD..KKKKK..L..SDFFSSSSSFFL..W...KKKKK...W
SD.........L..SD..KKKKK..L..SDFFSSSSSFFL..W...KKKKK...W
SD.........L..SD...KKK...L..SDFFFSSSFFFL..W....KKK....W
.SD.......L....SD.......L....SDFFFFFFFL....W.........W.
.SDL.....LL....SDL.....LL....SDLFFFFFLL....W.........W.
....LLLLL.........LLLLL.........LLLLL.......WW.....WW..
..............................................WWWWW....
)");
}

TEST(FrameControls, ScrollArrows) {
    EXPECT_EQ(Picture(FrameControl::ScrollUp, {13, 13}, {Plain, Pressed, Disabled}), R"(
............D.DDDDDDDDDDDD..............D
.LLLLLLLLLLSD.DSSSSSSSSSSL...LLLLLLLLLLSD
.LFFFFFFFFFSD.DSFFFFFFFFFL...LFFFFFFFFFSD
.LFFFFFFFFFSD.DSFFFFFFFFFL...LFFFFFFFFFSD
.LFFFFFFFFFSD.DSFFFFFFFFFL...LFFFFFFFFFSD
.LFFFFKFFFFSD.DSFFFFFFFFFL...LFFFFSFFFFSD
.LFFFKKKFFFSD.DSFFFFFKFFFL...LFFFSSSFFFSD
.LFFKKKKKFFSD.DSFFFFKKKFFL...LFFSSSSSFFSD
.LFFFFFFFFFSD.DSFFFKKKKKFL...LFFF.....FSD
.LFFFFFFFFFSD.DSFFFFFFFFFL...LFFFFFFFFFSD
.LFFFFFFFFFSD.DSFFFFFFFFFL...LFFFFFFFFFSD
.SSSSSSSSSSSD.DLLLLLLLLLLL...SSSSSSSSSSSD
DDDDDDDDDDDDD...............DDDDDDDDDDDDD
)");

    QImage sheet = Sheet(29, 9);
    TCanvas canvas(sheet);
    canvas.DrawFrameControl({0, 0, 9, 9}, FrameControl::ScrollDown, Flat);
    canvas.DrawFrameControl({10, 0, 19, 9}, FrameControl::ScrollLeft, Flat);
    canvas.DrawFrameControl({20, 0, 29, 9}, FrameControl::ScrollRight, Flat);
    EXPECT_EQ(Show(sheet), R"(
SSSSSSSSS.SSSSSSSSS.SSSSSSSSS
SFFFFFFFS.SFFFFFFFS.SFFFFFFFS
SFFFFFFFS.SFFFFFFFS.SFFFFFFFS
SFFKKKFFS.SFFFKFFFS.SFFKFFFFS
SFFFKFFFS.SFFKKFFFS.SFFKKFFFS
SFFFFFFFS.SFFFKFFFS.SFFKFFFFS
SFFFFFFFS.SFFFFFFFS.SFFFFFFFS
SFFFFFFFS.SFFFFFFFS.SFFFFFFFS
SSSSSSSSS.SSSSSSSSS.SSSSSSSSS
)");
}

TEST(FrameControls, SizeGrip) {
    EXPECT_EQ(Picture(FrameControl::SizeGrip, {14, 13}, {Plain}), R"(
..............
..............
.............S
............SS
...........SS.
..........SS..
.........SS..S
........SS..SS
.......SS..SS.
......SS..SS..
.....SS..SS..S
....SS..SS..SS
...SS..SS..SS.
)");
}

}  // namespace kwv
