// Which parts the native look asks for, and what it does without an engine.
#include "library/foundation/look/built_in_style.h"
#include "library/foundation/look/painters.h"
#include "tests/support/picture.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using State = TqvButtonState;

class NativeLook : public testing::Test {
protected:
    void SetUp() override {
        auto engine = std::make_unique<RecordingStyle>();
        engine_ = engine.get();
        SetVisualStyle(std::move(engine));
    }
    void TearDown() override { SetVisualStyle(nullptr); }

    std::vector<StylePart> PartsOf(const std::function<void(TCanvas& canvas)>& draw) {
        engine_->Drawn.clear();
        QImage sheet(60, 60, QImage::Format_RGB32);
        TCanvas canvas(sheet);
        draw(canvas);
        std::vector<StylePart> parts;
        for (const auto& entry : engine_->Drawn)
            parts.push_back(entry.Part);
        return parts;
    }

    RecordingStyle* engine_ = nullptr;
};

constexpr TRect Area = {2, 2, 42, 42};
constexpr State AllStates[] = {State::Default, State::Normal, State::Hot, State::Pressed, State::Disabled};

}  // namespace

TEST_F(NativeLook, AsksForThePartOfEachElement) {
    using Parts = std::vector<StylePart>;
    const TqvCustomLookAndFeelPainter& look = NativePainter();
    const struct {
        const char* What;
        std::function<void(TCanvas&)> Draw;
        Parts Expected;
    } Cases[] = {
        {"pressed checked box",
         [&](TCanvas& canvas) { look.DrawCheckBox(canvas, Area, State::Pressed, TqvCheckBoxState::Checked); },
         {{StyleClass::Button, 3, 7}}},
        {"default button",
         [&](TCanvas& canvas) { look.DrawPushButton(canvas, {.Rect = Area, .State = State::Default}); },
         {{StyleClass::Button, 1, 5}}},
        {"button in a tool bar",
         [&](TCanvas& canvas) { look.DrawPushButton(canvas, {.Rect = Area, .InToolBar = true}); },
         {{StyleClass::ToolBar, 1, 1}}},
        {"hot navigator",
         [&](TCanvas& canvas) { look.DrawNavigatorButton(canvas, Area, State::Hot); },
         {{StyleClass::ToolBar, 1, 5}}},
        {"second vertical arrow, hot",
         [&](TCanvas& canvas) {
             look.PaintScrollBarElement(canvas, Area, ScrollBarKind::Vertical, ScrollBarPart::SecondArrow, State::Hot);
         },
         {{StyleClass::ScrollBar, 1, 6}}},
        {"horizontal thumb with its gripper",
         [&](TCanvas& canvas) {
             look.PaintScrollBarElement(canvas, Area, ScrollBarKind::Horizontal, ScrollBarPart::Thumb, State::Pressed);
         },
         {{StyleClass::ScrollBar, 2, 3}, {StyleClass::ScrollBar, 8, 3}}},
        {"thumb too short for it",
         [&](TCanvas& canvas) {
             look.PaintScrollBarElement(canvas, {0, 0, 17, 12}, ScrollBarKind::Vertical, ScrollBarPart::Thumb,
                                        State::Normal);
         },
         {{StyleClass::ScrollBar, 3, 1}}},
        {"last header",
         [&](TCanvas& canvas) {
             HeaderCell cell;
             cell.Rect = Area;
             cell.IsRightMost = true;
             look.DrawHeaderCell(canvas, cell);
         },
         {{StyleClass::Header, 3, 1}}},
        {"open group",
         [&](TCanvas& canvas) { look.DrawGroupExpander(canvas, Area, true, State::Hot); },
         {{StyleClass::ExplorerBar, 6, 2}}},
        {"disabled group box",
         [&](TCanvas& canvas) { look.DrawGroupBoxBorder(canvas, Area, false); },
         {{StyleClass::Button, 4, 2}}},
    };
    for (const auto& one : Cases)
        EXPECT_EQ(PartsOf(one.Draw), one.Expected) << one.What;
}

TEST_F(NativeLook, MeasuresWithTheEngineAndElseLikeStandard) {
    const TqvCustomLookAndFeelPainter& look = NativePainter();
    engine_->PartlyTransparent = true;
    EXPECT_EQ(look.ButtonGroupBorderWidths(3, 1), (TRect{2, 2, 2, 2}));
    EXPECT_EQ(look.AdjustButtonInGroupBounds(Area, 3, 1), Area.Inflated(1, 1));
    EXPECT_EQ(look.FilterCloseButtonExtent(), (TSize{17, 17}));

    SetVisualStyle(MakeBuiltInStyle());
    EXPECT_EQ(look.ButtonBorderWidth(State::Default), 3);
    EXPECT_EQ(look.CheckBoxExtent(), (TSize{13, 13}));
    EXPECT_EQ(look.ExpanderExtent(), 9);
    EXPECT_EQ(look.HeaderBorderWidth(), 1);
    EXPECT_EQ(look.FilterCloseButtonExtent(), (TSize{17, 17}));
    EXPECT_EQ(look.ScrollBarMinThumbSize(ScrollBarKind::Vertical), 12);

    SetVisualStyle(nullptr);
    for (const State state : AllStates)
        EXPECT_EQ(look.ButtonBorderWidth(state), StandardPainter().ButtonBorderWidth(state));
    EXPECT_EQ(look.ScrollBarMinThumbSize(ScrollBarKind::Vertical), 8);
    EXPECT_EQ(look.FilterCloseButtonExtent(), (TSize{16, 14}));
}

// Everything that a control draws, on one sheet.
static QImage SheetOf(const TqvCustomLookAndFeelPainter& look) {
    QImage sheet(400, 960, QImage::Format_RGB32);
    sheet.fill(Qt::white);
    TCanvas canvas(sheet);
    for (int i = 0; i < 5; ++i) {
        const State state = AllStates[i];
        int y = 2;
        const auto next = [&](int height = 24) {
            const TRect rect{2 + 78 * i, y, 72 + 78 * i, y + height};
            y += height + 4;
            return rect;
        };
        look.DrawPushButton(canvas, {.Rect = next(), .State = state, .Caption = u"Text"_s});
        look.DrawCheckBox(canvas, next(13), state, TqvCheckBoxState::Checked);
        look.DrawRadioButton(canvas, next(13).Left, y, {.State = state, .Checked = true});
        look.DrawNavigatorButton(canvas, next(), state);
        look.DrawFilterCloseGlyph(canvas, next(), state);
        look.DrawFilterDropDownGlyph(canvas, next(), state, true);
        look.DrawArrowButton(canvas, next(), state, ArrowDirection::Left);
        HeaderCell cell;
        cell.Rect = cell.TextRect = next();
        cell.Text = u"Text"_s;
        cell.State = state;
        look.DrawHeaderCell(canvas, cell);
        cell.Rect = cell.TextRect = next();
        look.DrawHeaderSection(canvas, cell);
        look.DrawHeaderPressedEffect(canvas, next());
        look.DrawSortMark(canvas, next(), i % 2 == 0);
        cell.Rect = next();
        look.DrawFooterCell(canvas, cell);
        look.DrawFooterPanel(canvas, next(), Sides::All);
        look.DrawIndicatorCell(canvas, next(), IndicatorGlyph::Arrow, clBtnFace);
        look.DrawGroupExpander(canvas, next(), true, state);
        look.DrawSeparatorLine(canvas, next(), i % 2 == 0 ? Qt::Horizontal : Qt::Vertical);
        look.DrawControlBorder(canvas, next());
        look.DrawGroupBoxBorder(canvas, next(), i % 2 == 0);
        look.DrawSizeGrip(canvas, next(17), clBtnFace);
        look.PaintScrollBarElement(canvas, next(17), ScrollBarKind::Vertical, ScrollBarPart(i + 1), state);
        look.DrawRaisedFace(canvas, next());
        const Qt::Orientation orientation = i % 2 == 0 ? Qt::Horizontal : Qt::Vertical;
        TqvViewParams params;
        params.Color = clWindow;
        look.DrawTabsArea(canvas, next(), Sides::All, false);
        look.DrawTabFrame(canvas, next(1), Sides::Top, Sides::All, false);
        look.DrawProgressBar(canvas, next(), next(8), params);
        look.DrawSplitterBar(canvas, next(), true, orientation);
        look.DrawSplitterBorder(canvas, next(), params, orientation);
        look.DrawTrackBarTrack(canvas, next(4), orientation, clWindow);
        look.DrawTrackBarThumb(canvas, {.Rect = next(), .Orientation = orientation, .Kind = TrackBarThumbKind(i % 3)});
        const TRect page = next();
        look.DrawNavigationButton(canvas, {.Rect = page, .ArrowRect = page.Inflated(-20, -8), .State = state});
        look.DrawCalendarMonthHeader(canvas, {.Rect = next(), .Params = params});
        look.DrawExpander(canvas, next(13), i % 2 == 0);  // last, because nobody can draw over it
    }
    return sheet;
}

TEST_F(NativeLook, LooksLikeStandardWhileThereIsNoEngine) {
    const QImage native = SheetOf(NativePainter());
    EXPECT_NE(native, SheetOf(StandardPainter()));
    const auto engine = SetVisualStyle(nullptr);
    EXPECT_EQ(SheetOf(NativePainter()), SheetOf(StandardPainter()));
    SetVisualStyle(std::make_unique<RecordingStyle>());
    EXPECT_EQ(SheetOf(NativePainter()), native);
}

// The scroll bars and group boxes of Office11 are those of the native look.
TEST_F(NativeLook, LendsItsScrollBarsToOffice11) {
    EXPECT_EQ(PartsOf([](TCanvas& canvas) {
                  Office11Painter().PaintScrollBarElement(canvas, Area, ScrollBarKind::Vertical,
                                                          ScrollBarPart::PageAfter, State::Normal);
                  Office11Painter().DrawGroupBoxBorder(canvas, Area, true);
              }),
              (std::vector<StylePart>{{StyleClass::ScrollBar, 7, 1}, {StyleClass::Button, 4, 1}}));
}

}  // namespace kwv
