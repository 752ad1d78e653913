// What frames and buttons of editors look like, and what is painted anew after a change.
#include "library/editors/view/edit_drawing.h"
#include "tests/library/editors/view/edit_view_test.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

using Kind = TqvEditButtonKind;
using State = TqvEditButtonState;
using Style = TqvEditButtonStyle;

// Puts pictures of one height beside each other.
std::string SideBySide(const std::vector<std::string>& pictures) {
    QStringList rows;
    for (const std::string& picture : pictures) {
        const QStringList own = QString::fromStdString(picture).split(u'\n', Qt::SkipEmptyParts);
        rows.resize(own.size());
        for (int y = 0; y < own.size(); ++y)
            rows[y] += (rows[y].isEmpty() ? u""_s : u" "_s) + own[y];
    }
    return '\n' + rows.join(u'\n').toStdString() + '\n';
}

class EditPaintingTest : public EditViewTest {
protected:
    EditPaintingTest() { NameFlatColors(false); }

    // "o" is the face of a hot button, "p" that of a pressed one.
    void NameFlatColors(bool is_office11) {
        letters[ColorToRGB(GetFlatButtonStateColor(State::Hot, is_office11))] = 'o';
        letters[ColorToRGB(GetFlatButtonStateColor(State::Pressed, is_office11))] = 'p';
        letters[ColorToRGB(GetEditHighlightColor(is_office11))] = 'h';
    }

    // The last button normal, hot, pressed and disabled.
    std::string InEachState(Style button_style) {
        style.SetButtonStyle(button_style);
        std::vector<std::string> pictures;
        for (const State state : {State::Normal, State::Hot, State::Pressed, State::Disabled}) {
            info.OnGetButtonState = [this, state](auto&, int index, State& shown) {
                if (index == info.ButtonCount() - 1)
                    shown = state;
            };
            pictures.push_back(Picture());
        }
        return SideBySide(pictures);
    }

    // A cell that one button fills.
    TqvEditButton& OnlyButton(Kind kind, int width, int height) {
        placement = EditPlacement::Inplace;
        bounds = {0, 0, width, height};
        return AddButton(kind, width);
    }
};

// Equal regions may be cut into different rectangles.
MATCHER_P(Covers, region, "") { return arg.xored(region).isEmpty(); }

// Notes where it is painted.
class TSheetControl : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

    QRegion TakePainted() {
        Update();
        return std::exchange(painted_, {});
    }

protected:
    void Paint(TCanvas& canvas) override {
        for (int y = 0; y < Height(); ++y)
            for (int x = 0; x < Width(); ++x)
                if (canvas.IsVisible({x, y, x + 1, y + 1}))
                    painted_ += QRect(x, y, 1, 1);
    }

private:
    QRegion painted_;
};

}  // namespace

TEST_F(EditPaintingTest, EachButtonStyleInEachState) {
    OnlyButton(Kind::Glyph, 8, 5);
    EXPECT_EQ(InEachState(Style::ThreeD), R"(
LLLLLLLD LLLLLLLD SSSSSSSS LLLLLLLD
LHHHHHSD LHHHHHSD SFFFFFFS LHHHHHSD
LHFFFFSD LHFFFFSD SFFFFFFS LHFFFFSD
LSSSSSSD LSSSSSSD SFFFFFFS LSSSSSSD
DDDDDDDD DDDDDDDD SSSSSSSS DDDDDDDD
)");
    bounds.Bottom = 3;
    EXPECT_EQ(InEachState(Style::Flat), R"(
FHHHHHHS FHHHHHHS FSSSSSSH FHHHHHHS
FHFFFFFS FHFFFFFS FSFFFFFH FHFFFFFS
FSSSSSSS FSSSSSSS FHHHHHHH FSSSSSSS
)");
    EXPECT_EQ(InEachState(Style::Simple), R"(
yyyyyyyy FHHHHHHS FSSSSSSH yyyyyyyy
yFFFFFFy FHFFFFFS FSFFFFFH yFFFFFFy
yyyyyyyy FSSSSSSS FHHHHHHH yyyyyyyy
)");
    EXPECT_EQ(InEachState(Style::HotFlat), R"(
SSSSSSSS SSSSSSSS SSSSSSSS SSSSSSSS
SFFFFFFS SSSSSSSS SKKKKKKS SFFFFFFS
SSSSSSSS SSSSSSSS SSSSSSSS SSSSSSSS
)");
    EXPECT_EQ(InEachState(Style::UltraFlat), R"(
yyyyyyyy hhhhhhhh hhhhhhhh yyyyyyyy
yFFFFFFy hooooooh hpppppph yFFFFFFy
yyyyyyyy hhhhhhhh hhhhhhhh yyyyyyyy
)");
    NameFlatColors(true);
    EXPECT_EQ(InEachState(Style::Office11), R"(
yyyyyyyy hhhhhhhh hhhhhhhh yyyyyyyy
yFFFFFFy hooooooh hpppppph yFFFFFFy
yyyyyyyy hhhhhhhh hhhhhhhh yyyyyyyy
)");
}

TEST_F(EditPaintingTest, ButtonsShareLinesWithNeighboursAndBorder) {
    AddButton(Kind::Glyph, 5);
    AddButton(Kind::Glyph, 5);
    style.SetTransparentBorder(false);
    style.SetBorderStyle(TqvEditBorderStyle::Single);
    style.SetBorderColor(clRed);
    bounds = {0, 0, 13, 5};
    EXPECT_EQ(InEachState(Style::UltraFlat), R"(
rrrrrrrrrrrrr rrrrrrrrrrrrr rrrrrrrrrrrrr rrrrrrrrrrrrr
ryyyyyyyyyyyr ryyyyyyhoooor ryyyyyyhppppr ryyyyyyyyyyyr
ryyFFFyyFFFyr ryyFFFyhoooor ryyFFFyhppppr ryyFFFyyFFFyr
ryyyyyyyyyyyr ryyyyyyhoooor ryyyyyyhppppr ryyyyyyyyyyyr
rrrrrrrrrrrrr rrrrrrrrrrrrr rrrrrrrrrrrrr rrrrrrrrrrrrr
)");
    style.SetButtonStyle(Style::HotFlat);
    EXPECT_EQ(Picture(), R"(
rrrrrrrrrrrrr
rySSSSSSSSSSr
rySFFFSFFFFSr
rySSSSSSSSSSr
rrrrrrrrrrrrr
)");
}

TEST_F(EditPaintingTest, WhatStandsOnAButtonSinksOrIsEtched) {
    TqvEditButton& button = OnlyButton(Kind::Down, 11, 11);
    style.SetButtonTransparency(TqvEditButtonTransparency::Always);
    letters[clYellow] = ' ';
    const auto content = [&] {
        QString rows = QString::fromStdString(InEachState(Style::UltraFlat));
        return rows.replace(u'h', u' ').replace(u' ', u'.').toStdString();
    };
    EXPECT_EQ(content(), R"(
...............................................
...............................................
...............................................
...............................................
...KKKKK.......KKKKK...................SSSSS...
....KKK.........KKK.........KKKKK.......SSSHH..
.....K...........K...........KKK.........SHH...
..............................K...........H....
...............................................
...............................................
...............................................
)");
    button.SetKind(Kind::Ellipsis);
    button.SetWidth(13);
    bounds = {0, 0, 13, 5};
    EXPECT_EQ(content(), R"(
.......................................................
.......................................................
...K..K..K.......K..K..K.....................S..S..S...
................................K..K..K.......H..H..H..
.......................................................
)");
}

TEST_F(EditPaintingTest, CaptionsAndGlyphsStayWithinTheirButton) {
    TqvEditButton& button = OnlyButton(Kind::Text, 30, 14);
    button.SetCaption(u"ab"_s);
    button.SetTextColor(clRed);
    const auto red_part = [&] {
        Picture();
        QRegion red;
        for (int y = 0; y < bounds.Bottom; ++y)
            for (int x = 0; x < bounds.Right; ++x)
                if (PixelOf(sheet, x, y) == clRed)
                    red += QRect(x, y, 1, 1);
        return TRect::FromQt(red.boundingRect());
    };
    EXPECT_EQ(red_part().Left, 9);
    button.SetContentAlignment(Alignment::Left);
    EXPECT_EQ(red_part().Left, 3);

    button.SetKind(Kind::Glyph);
    button.Glyph().SetSize(4, 40);
    button.Glyph().Canvas().FillRect({0, 0, 4, 40}, clRed);
    button.Glyph().SetTransparentColor(clBlue);
    EXPECT_EQ(red_part(), (TRect{13, 1, 17, 13}));
}

TEST_F(EditPaintingTest, EachBorderStyle) {
    bounds = {0, 0, 9, 8};
    style.SetShadow(true);
    style.SetBorderColor(clRed);
    std::vector<std::string> pictures;
    using enum TqvEditBorderStyle;
    for (const TqvEditBorderStyle border : {None, Single, Thick, Flat, ThreeD, UltraFlat}) {
        style.SetBorderStyle(border);
        pictures.push_back(Picture());
    }
    pictures.push_back(Picture({.At = {3, 2}}));
    EXPECT_EQ(SideBySide(pictures), R"(
......... ......... rrrrrr... SSSSSH... SSSSSH... ......... .........
......... .rrrr.... rrrrrr... SFFFFH... SDDDLH... .SSSS.... .hhhh....
..yy..... .ryyr.... rryyrr... SFyyFH... SDyyLH... .SyyS.... .hyyh....
......... .rrrr.... rrrrrrSSS SFFFFHSSS SLLLLHSSS .SSSS.... .hhhh....
......... ....SSSS. rrrrrrSSS HHHHHHSSS HHHHHHSSS ....SSSS. ....SSSS.
....SSS.. ....SSSS. ...SSSSSS ...SSSSSS ...SSSSSS ....SSSS. ....SSSS.
......... ....SSSS. ...SSSSSS ...SSSSSS ...SSSSSS ....SSSS. ....SSSS.
......... ......... ...SSSSSS ...SSSSSS ...SSSSSS ......... .........
)");
}

TEST_F(EditPaintingTest, HandlersDrawInPlaceOfBackgroundAndButton) {
    OnlyButton(Kind::Glyph, 4, 3);
    bounds.Right = 6;
    info.OnDrawBackground = [](auto&, TCanvas*, bool& handled) { handled = true; };
    info.OnDrawButtonBorder = [](auto&, TCanvas*, int, TRect& background, TRect&, bool& handled) {
        ++background.Top;
        handled = true;
    };
    info.OnDrawButtonBackground = [](const auto& sender, TCanvas* on, const TRect& rect, int, bool& handled) {
        if (on) {
            on->FillRect(rect, clRed);
            sender.DrawButtons(*on);  // Not a second time.
        }
        handled = true;
    };
    EXPECT_EQ(Picture(), "\n......\n..rrrr\n..rrrr\n");
    EXPECT_TRUE(info.IsButtonCustomDrawn(0));
    EXPECT_EQ(info.GetBackgroundKind(), TqvEditBackgroundKind::Event);
    info.OnDrawButton = [](auto&, TCanvas*, int, bool& handled) { handled = true; };
    EXPECT_EQ(Picture(), "\n......\n......\n......\n");
}

TEST_F(EditPaintingTest, TheNativeLookDrawsFrameAndButtons) {
    auto recording = std::make_unique<RecordingStyle>();
    RecordingStyle& native = *recording;
    auto before = SetVisualStyle(std::move(recording));
    const AtScopeEnd restore([&] { SetVisualStyle(std::move(before)); });
    style.LookAndFeel().SetNativeStyle(true);
    const auto drawn = [&](TPoint mouse) {
        native.Drawn.clear();
        Picture({.At = mouse});
        std::vector<std::pair<StylePart, TRect>> parts;
        for (const RecordingStyle::Entry& entry : native.Drawn)
            parts.emplace_back(entry.Part, entry.Rect);
        return parts;
    };
    using Part = std::pair<StylePart, TRect>;

    AddButton();
    EXPECT_THAT(drawn({110, 10}), ElementsAre(Part{{StyleClass::Edit, 6, 2}, bounds},
                                              Part{{StyleClass::ComboBox, 6, 2}, {104, 0, 121, 21}}));
    properties.Buttons()[0].SetKind(Kind::Ellipsis);
    EXPECT_THAT(drawn({-5, 0}), ElementsAre(Part{{StyleClass::Edit, 6, 1}, bounds},
                                            Part{{StyleClass::Button, 1, 1}, {101, 3, 118, 18}}));
    properties.Buttons()[0].SetKind(Kind::Down);
    placement = EditPlacement::Inplace;
    EXPECT_THAT(drawn({-5, 0}), ElementsAre(Part{{StyleClass::ComboBox, 1, 1}, {104, 0, 121, 21}}));
}

TEST_F(EditPaintingTest, OnlyWhatLooksDifferentIsPaintedAnew) {
    AddButton();
    AddButton();
    TSheetControl& control = *Put<TSheetControl>(0, 0, 140, 30);
    Show();
    control.TakePainted();
    info.Origin = {10, 5};
    const auto in_control = [&](const TRect& rect) { return QRegion(rect.MovedBy(10, 5).ToQt()); };
    TqvCustomEditViewInfo old;
    const auto repainted = [&](TPoint mouse) {
        old.Assign(info);
        LayOut({.At = mouse});
        const bool has_changed = info.RepaintEx(control, info.ClientRect.MovedBy(10, 5), &old);
        const QRegion painted = control.TakePainted();
        EXPECT_EQ(has_changed, !painted.isEmpty());
        return painted;
    };
    LayOut();
    EXPECT_THAT(repainted({20, 10}), Covers(in_control(bounds) - in_control(info.ClientRect)));
    EXPECT_THAT(repainted({30, 10}), Covers(QRegion()));
    EXPECT_EQ(info.UpdateRegion(old), QRegion());
    EXPECT_THAT(repainted({110, 10}), Covers(in_control({102, 2, 119, 19})));
    EXPECT_EQ(info.UpdateRegion(old), QRegion(102, 2, 17, 17));
    EXPECT_THAT(repainted({90, 10}), Covers(in_control({85, 2, 119, 19})));

    style.SetButtonStyle(Style::UltraFlat);
    style.SetBorderStyle(TqvEditBorderStyle::Thick);
    EXPECT_THAT(repainted({90, 10}), Covers(in_control(bounds) - in_control(info.BorderRect)));
    EXPECT_EQ(info.UpdateRegion(old), QRegion(bounds.ToQt()));
}

TEST_F(EditPaintingTest, ArrowsSuitTheirRoomAndStack) {
    EXPECT_EQ(CalculateArrowSize({10, 20}, ArrowDirection::Up), (TSize{5, 3}));
    EXPECT_EQ(CalculateArrowSize({9, 9}, ArrowDirection::Left), (TSize{3, 5}));

    canvas.FillRect({0, 0, 7, 5}, Untouched);
    DrawEditArrow(canvas, {0, 0, 7, 5}, {ArrowDirection::Left, 2, 1, true}, clRed);
    EXPECT_EQ(Letters(sheet.copy(0, 0, 7, 5), letters), R"(
.......
.......
...r.r.
..rrrr.
...r.r.
)");
}

}  // namespace kwv
