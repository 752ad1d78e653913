// What the painted looks draw, as pictures.
#include "library/foundation/look/painters.h"

#include "library/foundation/look/flat_painter.h"
#include "library/foundation/look/scroll_bar_patterns.h"
#include "library/foundation/look/shapes.h"
#include "library/foundation/look/ultra_flat_painter.h"
#include "platform/base/scope.h"
#include "tests/support/picture.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using State = TqvButtonState;
constexpr TColor Untouched = Rgb(1, 2, 3);

// A picture of what is drawn, on ground that no look has.
template <class Draw>
std::string Picture(int width, int height, Draw draw) {
    QImage sheet(width, height, QImage::Format_RGB32);
    sheet.fill(ToQt(Untouched));
    {
        TCanvas canvas(sheet);
        draw(canvas, TRect{0, 0, width, height});
    }
    ColorLetters letters = SystemLetters();
    letters[Untouched] = '.';
    letters[ColorToRGB(clHighlight)] = 'B';
    return Letters(sheet, letters);
}

std::string Frame(const TqvCustomLookAndFeelPainter& look, State state) {
    return Picture(9, 7, [&](TCanvas& canvas, const TRect& rect) { look.DrawButtonFrame(canvas, rect, state); });
}

class OtherColors {
public:
    explicit OtherColors(const SystemColorTable& colors) : before_(SetSystemColors(colors)) {}
    ~OtherColors() { SetSystemColors(before_); }

private:
    SystemColorTable before_;
};

}  // namespace

TEST(Painters, FrameButtonsInTheirOwnWay) {
    EXPECT_EQ(Frame(StandardPainter(), State::Default), R"(
KKKKKKKKK
KHHHHHHDK
KHLLLLSDK
KHL...SDK
KHSSSSSDK
KDDDDDDDK
KKKKKKKKK
)");
    EXPECT_EQ(Frame(StandardPainter(), State::Pressed), R"(
KKKKKKKKK
KSSSSSSSK
KS.....SK
KS.....SK
KS.....SK
KSSSSSSSK
KKKKKKKKK
)");
    EXPECT_EQ(Frame(FlatPainter(), State::Default), R"(
KKKKKKKKK
KHHHHHHSK
KH.....SK
KH.....SK
KH.....SK
KSSSSSSSK
KKKKKKKKK
)");
    EXPECT_EQ(Frame(UltraFlatPainter(), State::Hot), R"(
BBBBBBBBB
B.......B
B.......B
B.......B
B.......B
B.......B
BBBBBBBBB
)");
}

TEST(Painters, OpenHeadersTowardsTheirNeighbors) {
    const auto frame = [](const TqvCustomLookAndFeelPainter& look, SideSet neighbors) {
        return Picture(9, 6, [&](TCanvas& canvas, const TRect& rect) {
            look.DrawHeaderFrame(canvas, rect, neighbors, look.HeaderBorderSides(neighbors));
        });
    };
    EXPECT_EQ(frame(StandardPainter(), Sides::Left | Sides::Right), R"(
HHHHHHHHH
F.......F
H.......S
H.......S
F.......F
SSSSSSSSS
)");
    EXPECT_EQ(frame(UltraFlatPainter(), Sides::Left), R"(
KKKKKKKKK
........K
........K
........K
........K
KKKKKKKKK
)");
}

TEST(Painters, DrawSmallShapesToThePixel) {
    EXPECT_EQ(
        Picture(10, 10,
                [](TCanvas& canvas, const TRect& rect) { FlatPainter().DrawDropDownTriangle(canvas, rect, clBlack); }),
        R"(
..........
..........
..........
..........
..KKKKK...
...KKK....
....K.....
..........
..........
..........
)");
    EXPECT_EQ(Picture(9, 9, [](TCanvas& canvas, const TRect& rect) { DrawExpanderCross(canvas, rect, false); }), R"(
.........
.........
....K....
....K....
..KKKKK..
....K....
....K....
.........
.........
)");
    EXPECT_EQ(
        Picture(5, 7, [](TCanvas& canvas, const TRect& rect) { DrawGroupExpanderMark(canvas, rect, false, clBlack); }),
        R"(
K...K
KK.KK
.KKK.
K.K.K
KK.KK
.KKK.
..K..
)");
}

TEST(Painters, PutCaptionsALittleAboveTheMiddleOfLowButtons) {
    const auto above_letter = [](int height) {
        const std::string rows = Picture(9, height, [](TCanvas& canvas, const TRect& rect) {
            canvas.Font.Name = u"Test Boxes"_s;
            canvas.Font.Height = -10;
            FlatPainter().DrawPushButton(canvas, {.Rect = rect, .Caption = u"a"_s, .Framed = false});
        });
        return int(rows.find('K')) / 10;
    };
    EXPECT_EQ(above_letter(18), 5);
    EXPECT_EQ(above_letter(17), 3);
}

TEST(Painters, RoundTheCornersOfTabs) {
    const auto tab = [](bool vertical) {
        return Picture(9, 7, [&](TCanvas& canvas, const TRect& r) {
            const auto draw = [&](const TRect& strip, Sides side) {
                StandardPainter().DrawTabFrame(canvas, strip, side, Sides::All, vertical);
            };
            draw({r.Left, r.Top, r.Left + 1, r.Bottom}, Sides::Left);
            draw({r.Left, r.Top, r.Right, r.Top + 1}, Sides::Top);
            draw({r.Right - 1, r.Top, r.Right, r.Bottom}, Sides::Right);
            draw({r.Left, r.Bottom - 1, r.Right, r.Bottom}, Sides::Bottom);
        });
    };
    EXPECT_EQ(tab(false), R"(
.HHHHHHH.
H.......H
H.......S
H.......S
H.......S
H.......S
HHHHHHHHH
)");
    EXPECT_EQ(tab(true), R"(
.HHHHHHHH
.H......H
H.......H
H.......H
H.......H
.H......H
.SSSSSSSS
)");
}

TEST(Painters, DrawRadioButtonsInTwoRings) {
    EXPECT_EQ(Picture(13, 13,
                      [](TCanvas& canvas, const TRect&) {
                          StandardPainter().DrawRadioButton(canvas, 0, 0, {.Checked = true});
                      }),
              R"(
....SSSSS....
..SSDDDDDSS..
.SDDHHHHHDLH.
.SDHHHHHHHLH.
SDHHHKKKHHHLH
SDHHKKKKKHHLH
SDHHKKKKKHHLH
SDHHKKKKKHHLH
SDHHHKKKHHHLH
.SDHHHHHHHLH.
.SDLHHHHHLLH.
..HHLLLLLHH..
....HHHHH....
)");
}

// A grayed box shows neither a mark nor a sign of its own; a disabled one is faint.
TEST(Painters, MarkOnlyCheckedBoxes) {
    const auto box = [](State state, TqvCheckBoxState check) {
        return Picture(13, 13, [&](TCanvas& canvas, const TRect& rect) {
            StandardPainter().DrawCheckBox(canvas, rect, state, check);
        });
    };
    EXPECT_EQ(box(State::Normal, TqvCheckBoxState::Checked), R"(
DDDDDDDDDDDDL
DSSSSSSSSSSHL
DSHHHHHHHHHHL
DSHHHHHHHKHHL
DSHHHHHHKKHHL
DSHKHHHKKKHHL
DSHKKHKKKHHHL
DSHKKKKKHHHHL
DSHHKKKHHHHHL
DSHHHKHHHHHHL
DSHHHHHHHHHHL
DHHHHHHHHHHHL
LLLLLLLLLLLLL
)");
    EXPECT_EQ(box(State::Normal, TqvCheckBoxState::Grayed), box(State::Normal, TqvCheckBoxState::Unchecked));
    EXPECT_EQ(box(State::Disabled, TqvCheckBoxState::Checked).find('K'), std::string::npos);
}

TEST(Painters, PaintScrollBars) {
    const auto part = [](const TqvCustomLookAndFeelPainter& look, ScrollBarPart which, State state) {
        return Picture(8, 6, [&](TCanvas& canvas, const TRect& rect) {
            look.PaintScrollBarElement(canvas, rect, ScrollBarKind::Vertical, which, state);
        });
    };
    for (const State state : {State::Normal, State::Hot, State::Pressed})
        EXPECT_EQ(part(StandardPainter(), ScrollBarPart::Thumb, state), R"(
FFFFFFFD
FHHHHHSD
FHFFFFSD
FHFFFFSD
FSSSSSSD
DDDDDDDD
)");
    for (const auto* const look : {&StandardPainter(), &FlatPainter(), &UltraFlatPainter()}) {
        EXPECT_EQ(part(*look, ScrollBarPart::PageAfter, State::Pressed).substr(0, 18), "\nKDKDKDKD\nDKDKDKDK");
        EXPECT_EQ(part(*look, ScrollBarPart::Thumb, State::Disabled).find_first_not_of(".\n"), std::string::npos);
    }
}

TEST(Painters, TintWhatIsHotInTheColorOfSelections) {
    SystemColorTable colors = SystemColors();
    colors[clBtnFace & 0xFF] = Rgb(212, 208, 200);
    colors[clHighlight & 0xFF] = Rgb(10, 36, 106);
    colors[clWindow & 0xFF] = clWhite;
    {
        const OtherColors classic(colors);
        EXPECT_EQ(UltraFlatPainter().ButtonFaceColor(State::Hot), Rgb(183, 191, 212));
        EXPECT_EQ(UltraFlatPainter().ButtonFaceColor(State::Pressed), Rgb(136, 147, 177));
    }
    colors[clBtnFace & 0xFF] = clBlack;
    const OtherColors contrast(colors);
    EXPECT_EQ(ColorToRGB(UltraFlatPainter().ButtonFaceColor(State::Hot)), Rgb(10, 36, 106));
}

// Colours that are those of others follow them when a look has its own.
TEST(Painters, TakeColorsFromTheLookThatAsks) {
    using enum PainterColor;
    EXPECT_EQ(StandardPainter().Color(FooterText), clBtnText);
    EXPECT_EQ(StandardPainter().Color(RowSeparator), clBtnShadow);
    EXPECT_EQ(Office11Painter().Color(CalendarHotHeaderText), clHighlightText);
    EXPECT_EQ(FlatPainter().Color(CalendarHotHeaderText), Rgb(0, 102, 204));
    for (const PainterColorRow& row : CommonPainterColors())
        EXPECT_EQ(FindPainterColor(CommonPainterColors(), row.Which), &row.Value) << "twice: " << int(row.Which);
    EXPECT_EQ(CommonPainterColors().size(), std::size_t(SpareColorAM) + 1);

    struct WhiteEditors : TqvFlatLookAndFeelPainter {
        TColor Color(PainterColor which) const override {
            return which == PainterColor::Editor ? clWhite : TqvFlatLookAndFeelPainter::Color(which);
        }
    };
    EXPECT_EQ(WhiteEditors().Color(EditorContent), clWhite);
    EXPECT_EQ(FlatPainter().Color(EditorContent), clWindow);
    // Whoever changes what lies below a text and the text itself has changed both for the calendar as well.
    struct LightOnDark : TqvFlatLookAndFeelPainter {
        TColor Color(PainterColor which) const override {
            return which == Header || which == Editor           ? clNavy
                   : which == HeaderText || which == EditorText ? clWhite
                                                                : TqvFlatLookAndFeelPainter::Color(which);
        }
    };
    for (const PainterColor ground : {CalendarHeader, EditorContent})
        EXPECT_EQ(LightOnDark().Color(ground), clNavy);
    for (const PainterColor text : {CalendarHeaderText, CalendarDayText})
        EXPECT_EQ(LightOnDark().Color(text), clWhite);
    EXPECT_EQ(Office11Painter().Color(SpareColorW), Office11Color(Office11::Spare));
    EXPECT_EQ(StandardPainter().Color(SpareColorM), clWindow);
    EXPECT_EQ(NativePainter().Color(SpareColorM), Rgb(255, 255, 213));
}

// Whatever draws an arrow asks the look for it, so an application's look needs to change it in one place.
TEST(Painters, DrawTheArrowsOfADescendant) {
    struct Arrowless : TqvUltraFlatLookAndFeelPainter {
        void DrawDropDownTriangle(TCanvas&, const TRect&, TColor) const override {}
        void DrawNavigationArrow(TCanvas&, const TRect&, bool, TColor) const override {}
    };
    EXPECT_EQ(Picture(9, 7,
                      [](TCanvas& canvas, const TRect& rect) {
                          Arrowless().DrawFilterDropDownGlyph(canvas, rect, State::Disabled, true);
                      })
                  .find_first_not_of("\nBF"),
              std::string::npos);
    // A page button isn't tinted while the mouse is over it.
    EXPECT_EQ(Picture(5, 4,
                      [](TCanvas& canvas, const TRect& rect) {
                          Arrowless().DrawNavigationButtonContent(canvas, {.Rect = rect, .State = State::Hot});
                      }),
              R"(
SSSSS
FFFFS
FFFFS
SSSSS
)");
}

TEST(Painters, KnowTheirBordersInGroupsOfButtons) {
    EXPECT_EQ(UltraFlatPainter().ButtonGroupBorderWidths(1, 0), (TRect{2, 2, 1, 2}));
    EXPECT_EQ(UltraFlatPainter().ButtonGroupBorderWidths(3, 2), (TRect{1, 2, 2, 2}));
    EXPECT_EQ(FlatPainter().ButtonGroupBorderWidths(3, 1), (TRect{1, 1, 1, 1}));
}

TEST(Painters, PointThumbsOfTrackBars) {
    const auto thumb = [](const TqvCustomLookAndFeelPainter& look, TrackBarThumbKind kind,
                          Qt::Orientation orientation) {
        return Picture(7, 7, [&](TCanvas& canvas, const TRect& rect) {
            look.DrawTrackBarThumb(canvas, {.Rect = rect, .Orientation = orientation, .Kind = kind});
        });
    };
    EXPECT_EQ(thumb(StandardPainter(), TrackBarThumbKind::PointsDownOrRight, Qt::Horizontal), R"(
HHHHHHD
HFFFFSD
HFFFFSD
DSFFFSD
.DSFSD.
..DSD..
...D...
)");
    EXPECT_EQ(thumb(UltraFlatPainter(), TrackBarThumbKind::PointsUpOrLeft, Qt::Vertical), R"(
...KKKK
..KFFFK
.KFFFFK
KFFFFFK
.KFFFFK
..KFFFK
...KKKK
)");
}

TEST(Painters, GivePageButtonsRoomForTheirText) {
    NavigationButton button{.Rect = {0, 0, 19, 100}, .IsNext = true};
    StandardPainter().CalculateNavigationButtonLayout(button, true, 40);
    EXPECT_EQ(button.TextRect, (TRect{2, 32, 19, 80}));
    EXPECT_EQ(button.ArrowRect, (TRect{7, 13, 14, 20}));
    StandardPainter().CalculateNavigationButtonLayout(button, true, 50);  // two more, above and below
    EXPECT_EQ(button.Rect, (TRect{0, -2, 19, 102}));
    StandardPainter().CalculateNavigationButtonLayout(button, false, 0);
    EXPECT_EQ(button.Rect, (TRect{0, 33, 19, 66}));
    EXPECT_TRUE(button.TextRect.IsEmpty());
}

TEST(Painters, HaveAColorForEachKey) {
    const std::pair<int, TColor> Keys[] = {{0, clMaroon}, {3, clRed},         {18, clBlue},      {25, clNavy},
                                           {27, clBlue},  {28, clWindowText}, {-1, clWindowText}};
    for (const auto& [key, color] : Keys)
        EXPECT_EQ(StandardPainter().SwatchColor(key), color) << key;
}

TEST(Painters, ShadeOffice11HeadersInTheirLastRows) {
    const auto column = [](State state) {
        QImage sheet(4, 13, QImage::Format_RGB32);
        sheet.fill(Qt::white);
        TCanvas canvas(sheet);
        TextCell cell;
        cell.Rect = {0, 0, 4, 12};
        cell.State = state;
        Office11Painter().DrawTextCell(canvas, cell);
        return sheet;
    };
    const QImage normal = column(State::Normal), hot = column(State::Hot);
    const TColor top = ColorToRGB(Office11Painter().Color(PainterColor::Header));
    EXPECT_EQ(PixelOf(normal, 1, 0), top);
    EXPECT_EQ(PixelOf(normal, 1, 8), top);
    EXPECT_EQ(PixelOf(normal, 1, 11), ColorToRGB(Office11Color(Office11::TabArea2)));
    EXPECT_EQ(PixelOf(normal, 1, 12), clWhite);
    EXPECT_EQ(PixelOf(hot, 1, 9), ColorToRGB(Office11Color(Office11::TabArea1)));
    EXPECT_EQ(PixelOf(hot, 1, 12), ColorToRGB(Office11Color(Office11::Selected2))) << "its warm line covers the border";
}

TEST(Painters, DrawItemsAndBands) {
    EXPECT_EQ(Picture(16, 3,
                      [](TCanvas& canvas, const TRect&) {
                          const TqvCustomLookAndFeelPainter& look = StandardPainter();
                          look.DrawItemFace(canvas, {0, 0, 3, 3}, State::Hot, Qt::Horizontal);
                          look.DrawItemFrameAndFace(canvas, {4, 0, 7, 3}, State::Normal, Sides::Left | Sides::Bottom);
                          look.DrawEdgeFrame(canvas, {8, 0, 11, 3}, Qt::Vertical);
                          TqvViewParams face;
                          face.Color = clBtnFace;
                          look.DrawHeaderSeparatorBand(canvas, {12, 0, 16, 3}, 1, clBtnShadow, face);
                      }),
              R"(
BBB.SFF.S.H.FSSF
BBB.SFF.S.H.FSSF
BBB.SSS.S.H.FSSF
)");
}

// A row of pixels through three whole letters. The tail of the number would begin with a part of one.
TEST(Painters, CutOffASumWhereItCanBeSeen) {
    const std::string row = Picture(24, 1, [](TCanvas& canvas, const TRect&) {
        TextCell sum;
        sum.Rect = {0, -6, 24, 8};
        sum.Horz = Alignment::Right;
        sum.Vert = VerticalAlignment::Center;
        sum.Text = u"18661515"_s;
        sum.Font = BoxFont();
        sum.TextColor = clBlack;
        sum.Color = clWindow;
        StandardPainter().DrawFooterCell(canvas, sum);
    });
    EXPECT_EQ(row, "\nSHHHHHKKKKHKKKKHKKKKHHHH\n");
}

}  // namespace kwv
