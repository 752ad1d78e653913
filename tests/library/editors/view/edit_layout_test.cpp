// Where frame, buttons and content of an editor stand, and what the mouse makes of its buttons.
#include "library/editors/view/edit_drawing.h"
#include "tests/library/editors/view/edit_view_test.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

using Kind = TqvEditButtonKind;
using State = TqvEditButtonState;
using EditLayoutTest = EditViewTest;

}  // namespace

TEST_F(EditLayoutTest, AButtonTakesItsWidthFromTheClientRectangle) {
    AddButton();
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(TRect{102, 2, 119, 19}));
    EXPECT_EQ(info.ClientRect, (TRect{2, 2, 102, 19}));

    style.SetShadow(true);
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(TRect{99, 2, 116, 16}));
    EXPECT_EQ(info.ClientRect, (TRect{2, 2, 99, 16}));

    placement = EditPlacement::Inplace;
    bounds = {0, 0, 100, 18};
    prepare = [](auto& view_data) { view_data.InplaceBorderExtent = {1, 1, 1, 1}; };
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(TRect{82, 1, 99, 17}));
    EXPECT_EQ(info.ClientRect, (TRect{1, 1, 82, 17}));
    EXPECT_TRUE(info.HasContentOffsets);
}

TEST_F(EditLayoutTest, WithoutATransparentBorderOnlyTheEdgesTakeRoom) {
    style.SetTransparentBorder(false);
    style.SetEdges(Sides::Left | Sides::Bottom);
    for (const auto& [border, client] : {std::pair{TqvEditBorderStyle::None, TRect{0, 0, 121, 21}},
                                         {TqvEditBorderStyle::Office11, {1, 0, 121, 20}},
                                         {TqvEditBorderStyle::ThreeD, {2, 0, 121, 19}}}) {
        style.SetBorderStyle(border);
        LayOut();
        EXPECT_EQ(info.ClientRect, client);
    }
}

TEST_F(EditLayoutTest, ButtonsFormAGroupAtEachSide) {
    AddButton(Kind::Down, 10).SetLeftAlignment(true);
    AddButton(Kind::Down, 20).SetVisible(false);
    AddButton(Kind::Down, 1).SetLeftAlignment(true);  // No narrower than its frame.
    AddButton(Kind::Text).SetCaption(u"&Browse"_s);
    AddButton(Kind::Glyph).Glyph().SetSize(8, 8);
    AddButton(Kind::Ellipsis).SetHint(u"Open|Opens a file"_s);
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(TRect{6, 2, 16, 19}, TRect{2, 2, 6, 19}, TRect{53, 2, 90, 19},
                                           TRect{90, 2, 102, 19}, TRect{102, 2, 119, 19}));
    EXPECT_EQ(info.Button(1).ButtonIndex, 2);
    EXPECT_EQ(info.ClientRect, (TRect{16, 2, 53, 19}));
    EXPECT_EQ(info.GetPartBounds(EditPartContent), info.ClientRect);
    EXPECT_EQ(info.GetPartAt({20, 5}), EditPartContent);
    EXPECT_EQ(info.GetPartAt({0, 0}), EditPartNone);
    EXPECT_EQ(info.GetPartAt({95, 5}), 3);

    info.Origin = {100, 100};
    EXPECT_FALSE(info.GetHintInfo(canvas, {195, 105}));
    const std::optional<EditHint> hint = info.GetHintInfo(canvas, {210, 105});
    ASSERT_TRUE(hint);
    EXPECT_EQ(hint->Text, u"Open"_s);
    EXPECT_EQ(hint->Rect.TopLeft(), (TPoint{210, 125}));
}

TEST_F(EditLayoutTest, TheLastButtonsGetWhatRoomThereIs) {
    for (int i = 0; i < 3; ++i)
        AddButton();
    bounds = {50, 0, 80, 21};
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(TRect{}, TRect{44, 2, 61, 19}, TRect{61, 2, 78, 19}));
    EXPECT_EQ(info.Button(1).ShownRect, (TRect{52, 2, 61, 19}));
    EXPECT_EQ(info.ClientRect.Right, 44);
}

TEST_F(EditLayoutTest, StretchedButtonsShareTheWidth) {
    properties.SetButtonsLayoutKind(TqvEditButtonsLayout::ButtonsOnly);
    TqvEditButton& first = AddButton();
    TqvEditButton& second = AddButton();
    const auto meeting_point = [&] {
        LayOut();
        EXPECT_EQ(info.Button(0).ShownRect, (TRect{2, 2, info.Button(1).ShownRect.Left, 19}));
        EXPECT_EQ(info.Button(1).ButtonBounds.Right, 119);
        return info.Button(1).ButtonBounds.Left;
    };
    EXPECT_EQ(meeting_point(), 61);
    first.SetStretchable(false);
    EXPECT_EQ(meeting_point(), 19);
    second.SetStretchable(false);
    EXPECT_EQ(meeting_point(), 61);
    first.SetLeftAlignment(true);
    EXPECT_EQ(meeting_point(), 61);
    EXPECT_FALSE(info.Button(0).AtLeft || info.Button(0).IsRightEnd || info.Button(1).IsLeftEnd);

    bounds.Bottom = 4;
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(TRect{}, TRect{}));
}

TEST_F(EditLayoutTest, ButtonsCanHideUntilTheEditorIsHotOrFocused) {
    AddButton();
    const auto shown = [&](TqvEditButtonTransparency transparency) {
        style.SetButtonTransparency(transparency);
        std::string when;
        for (const char situation : {'-', 'h', 'f'}) {
            prepare = [&](auto& view_data) { view_data.Focused = situation == 'f'; };
            LayOut(situation == 'h' ? EditMouse{.At = {5, 5}} : EditMouse{});
            if (info.ButtonCount() > 0 && !info.Button(0).NoBackground)
                when += situation;
        }
        return when;
    };
    EXPECT_EQ(shown(TqvEditButtonTransparency::None), "-hf");
    EXPECT_EQ(shown(TqvEditButtonTransparency::Inactive), "hf");
    EXPECT_EQ(shown(TqvEditButtonTransparency::Always), "");
    EXPECT_EQ(shown(TqvEditButtonTransparency::HideInactive), "f");
    EXPECT_EQ(shown(TqvEditButtonTransparency::HideUnselected), "hf");
}

TEST_F(EditLayoutTest, AButtonIsPressedOnlyByALeftPressOnIt) {
    AddButton().SetEnabled(false);
    AddButton();
    constexpr TPoint On{110, 10}, Off{20, 10};
    using enum MouseButton;
    const struct {
        EditMouse Mouse;
        State Expected;
    } steps[] = {
        {{On}, State::Hot},
        {{On, Right, Shift::Right}, State::Normal},
        {{On, Left, Shift::Left | Shift::Ctrl}, State::Pressed},
        {{On, None, Shift::Left}, State::Pressed},
        {{On, Left, {}}, State::Hot},
        {{Off, Left, Shift::Left}, State::Normal},
        {{On, None, Shift::Left}, State::Normal},
    };
    for (const auto& [mouse, expected] : steps) {
        LayOut(mouse);
        EXPECT_EQ(info.Button(1).State, expected) << &mouse - &steps[0].Mouse;
        EXPECT_EQ(info.PressedButton, expected == State::Pressed ? 1 : -1);
        EXPECT_EQ(info.HotButton, expected == State::Hot ? 1 : -1);
    }
    LayOut({{90, 10}, Left, Shift::Left});
    EXPECT_EQ(info.Button(0).State, State::Disabled);
    EXPECT_FALSE(info.HasPressed);
}

TEST_F(EditLayoutTest, TheFrameIsAsLargeAsItsButtonsNeed) {
    AddButton(Kind::Glyph).Glyph().SetSize(10, 30);
    style.SetButtonStyle(TqvEditButtonStyle::ThreeD);
    EXPECT_EQ(ViewData()->GetEditSize(canvas, {}), (TSize{4 + 14, 4 + 30 + 4}));
    EXPECT_EQ(ViewData()->GetEditSize(canvas, {}, {.Width = 7}).Width, 7);

    // A cell stretches its buttons, but not when it is measured.
    properties.Buttons()[0].SetKind(Kind::Down);
    properties.SetButtonsLayoutKind(TqvEditButtonsLayout::AutoWidth);
    placement = EditPlacement::Inplace;
    EXPECT_EQ(ViewData()->GetEditSize(canvas, {}), (TSize{17, 12}));
    LayOut();
    EXPECT_THAT(ButtonRects(), ElementsAre(bounds));
}

TEST_F(EditLayoutTest, HandlersMayTakeButtonsAwayMeanwhile) {
    for (int i = 0; i < 3; ++i)
        AddButton();
    info.OnDrawButtonBorder = [&](auto&&...) {
        properties.Buttons().Clear();
        LayOut();
    };
    Picture();
    EXPECT_EQ(info.ButtonCount(), 0);

    for (int i = 0; i < 3; ++i)
        AddButton();
    prepare = [&](auto& view_data) {
        view_data.OnGetDefaultButtonWidth = [&](auto&&...) { properties.Buttons().Clear(); };
    };
    LayOut();
    EXPECT_EQ(info.ClientRect, (TRect{2, 2, 119, 19}));
}

}  // namespace kwv
