#include "library/editors/push_button/push_button.h"

#include "library/editors/start_up.h"
#include "platform/objects/object_text.h"
#include "platform/windows/action.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

namespace kwv {

namespace {

class PushButtonTest : public ControlTest {
protected:
    ~PushButtonTest() override { SetMenuRunner({}); }

    TqvButton& Button(int left = 10) {
        TqvButton& button = *Put<TqvButton>(left, 10, 60, 24);
        button.LookAndFeel().SetNativeStyle(false);
        button.LookAndFeel().SetKind(TqvLookAndFeelKind::UltraFlat);
        button.OnClick = [this](TPersistent&) { ++clicks; };
        return button;
    }

    TqvButton& ButtonWithMenu(TqvButtonKind kind) {
        TqvButton& button = Button();
        button.SetKind(kind);
        button.SetDropDownMenu(Create<TPopupMenu>(form.get()));
        button.DropDownMenu()->Items().Add(u"Item"_s);
        SetMenuRunner([this](TPopupMenu&, TPoint at) -> TMenuItem* {
            menus.push_back(at);
            if (const std::optional<TPoint> press = std::exchange(closing_press, {}))
                Desk::Get().HandPressOn(MouseButton::Left, *press);
            return nullptr;
        });
        return button;
    }

    int clicks = 0;
    std::vector<TPoint> menus;            // Where each has opened.
    std::optional<TPoint> closing_press;  // Closes the next one.
};

// Squares of these colours in a row.
TBitmap Squares(std::initializer_list<TColor> colors) {
    TBitmap bitmap(6 * int(colors.size()), 6);
    int left = 0;
    for (const TColor color : colors) {
        bitmap.Canvas().FillRect({left, 0, left + 6, 6}, color);
        left += 6;
    }
    bitmap.SetTransparentColor(clFuchsia);
    return bitmap;
}

TColor MiddleOf(TqvButton& button) { return button.PixelAt(button.Width() / 2, button.Height() / 2); }

}  // namespace

TEST(ButtonContentLayout, PlacesGlyphAndCaption) {
    using enum TButtonLayout;
    const struct {
        ButtonArrangement How;
        TPoint Glyph, Text;
    } cases[] = {
        {{GlyphLeft, -1, 4}, {28, 25}, {42, 20}}, {{GlyphLeft, -1, -1}, {20, 25}, {50, 20}},
        {{GlyphLeft, 6, -1}, {6, 25}, {43, 20}},  {{GlyphRight, 6, 4}, {84, 25}, {50, 20}},
        {{GlyphTop, -1, 4}, {45, 13}, {35, 27}},  {{GlyphBottom, 2, 4}, {45, 48}, {35, 24}},
    };
    for (const auto& [how, glyph, text] : cases) {
        const ButtonContentLayout layout = LayOutButtonContent({0, 0, 100, 60}, {10, 10}, {30, 20}, how);
        EXPECT_EQ(layout.Glyph.TopLeft(), glyph);
        EXPECT_EQ(layout.Text.TopLeft(), text);
    }
    EXPECT_EQ(LayOutButtonContent({0, 0, 100, 60}, {}, {30, 20}, {}).Text, (TRect{35, 20, 65, 40}));
}

TEST_F(PushButtonTest, KnowsTheSizeForItsCaption) {
    TqvButton& button = Button();
    button.SetCaption(u"&Open"_s);
    EXPECT_EQ(button.GetOptimalSize(), (TSize{35, 18}));
}

TEST_F(PushButtonTest, EachStateHasItsColourOrTheNormalOne) {
    Button(100);  // It has the focus.
    TqvButton& button = Button();
    Show();
    hand.Move(*form, 90, 80);
    button.Colors().SetDefault(clGreen);
    EXPECT_EQ(MiddleOf(button), clGreen);
    button.Colors().SetNormal(clRed);
    button.Colors().SetHot(clBlue);
    EXPECT_EQ(MiddleOf(button), clRed);
    hand.Move(button, 5, 5);
    EXPECT_EQ(MiddleOf(button), clBlue);
    hand.Press();
    EXPECT_EQ(MiddleOf(button), clRed);
    hand.Move(*form, 90, 80);
    hand.Release();
    EXPECT_EQ(MiddleOf(button), clGreen);
    EXPECT_EQ(clicks, 0);

    button.Colors().SetHot(clNone);
    EXPECT_EQ(button.Colors().AssignedColors(), TqvButtonAssignedColor::Default | TqvButtonAssignedColor::Normal);
    button.OnGetDrawParams = [](TqvCustomButton&, TqvButtonState state, TColor& color, TFont&) {
        color = state == TqvButtonState::Disabled ? clYellow : color;
    };
    button.SetEnabled(false);
    EXPECT_EQ(MiddleOf(button), clYellow);
}

TEST_F(PushButtonTest, AGlyphHasAnImageForEachState) {
    TqvButton& button = Button();
    Show();
    button.SetGlyph(Squares({clRed, clGreen, clBlue}));
    EXPECT_EQ(MiddleOf(button), clRed);
    hand.Move(button, 5, 5);
    hand.Press();
    EXPECT_EQ(MiddleOf(button), clBlue);
    button.SetGlyph(Squares({clRed, clGreen}));
    EXPECT_EQ(MiddleOf(button), clRed);
    hand.Release();
    button.SetEnabled(false);
    EXPECT_EQ(MiddleOf(button), clGreen);

    for (const auto& [width, count] : {std::pair{64, 4}, {50, 4}, {96, 1}}) {
        button.SetGlyph(TBitmap(width, 16));
        EXPECT_EQ(button.NumGlyphs(), count) << width;
    }
}

TEST_F(PushButtonTest, OneOfAGroupStaysDown) {
    for (const bool can_be_focused : {true, false}) {
        const std::array buttons = {&Button(10), &Button(80), &Button(150)};
        for (TqvButton* const button : buttons)
            button->SetGroupIndex(can_be_focused ? 1 : 2);
        buttons[0]->SetCanBeFocused(can_be_focused);
        Show();
        const auto down_after_click = [&](int index) {
            hand.Click(*buttons[index], 5, 5);
            EXPECT_EQ(buttons[index]->Focused(), can_be_focused);
            std::string down;
            for (const TqvButton* const button : buttons)
                down += button->Down() ? 'x' : '-';
            return down;
        };
        clicks = 0;
        EXPECT_EQ(down_after_click(0), "x--");
        EXPECT_EQ(down_after_click(2), "--x");
        EXPECT_EQ(down_after_click(2), "--x");
        buttons[0]->SetAllowAllUp(true);
        EXPECT_EQ(down_after_click(2), "---");
        EXPECT_EQ(clicks, 4);
        buttons[1]->SetDown(true);
        buttons[1]->SetGroupIndex(0);
        EXPECT_FALSE(buttons[1]->Down());
    }
}

TEST_F(PushButtonTest, AnAcceleratorClicksWithoutPressingItDown) {
    TqvButton& button = Button();
    button.SetCaption(u"&Bold"_s);
    button.SetGroupIndex(1);
    Show();
    hand.Key(u"Alt+B"_s);
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(button.Down());
    hand.Key(u"Space"_s);
    EXPECT_TRUE(button.Down());
}

TEST_F(PushButtonTest, ATransparentButtonShowsItsParentUntilTheMouseComes) {
    form->SetColor(clRed);
    TqvButton& button = Button();
    button.SetCanBeFocused(false);
    button.SpeedButtonOptions().SetFlat(true);
    button.SpeedButtonOptions().SetTransparent(true);
    Show();
    hand.Move(*form, 90, 80);
    EXPECT_EQ(button.PixelAt(0, 0), clRed);
    EXPECT_EQ(MiddleOf(button), clRed);
    hand.Move(button, 5, 5);
    EXPECT_EQ(button.PixelAt(0, 0), ColorToRGB(clHighlight));
    EXPECT_NE(MiddleOf(button), clRed);
}

TEST_F(PushButtonTest, TheArrowOfASplitButtonOpensItsMenu) {
    TqvButton& button = ButtonWithMenu(TqvButtonKind::DropDownButton);
    Show();
    closing_press = button.ClientToScreen({52, 10});
    hand.Click(button, 52, 10);
    EXPECT_THAT(menus, ::testing::ElementsAre(button.ClientToScreen({0, 24})));
    hand.Click(button, 52, 10);
    hand.Key(u"Alt+Down"_s);
    hand.Key(u"Shift+Up"_s);
    EXPECT_EQ(menus.size(), 4u);
    EXPECT_EQ(clicks, 0);

    hand.Click(button, 40, 10);
    EXPECT_EQ(menus.size(), 4u);
    EXPECT_EQ(clicks, 1);
}

TEST_F(PushButtonTest, ADropDownButtonOpensItsMenuInPlaceOfAClick) {
    TqvButton& button = ButtonWithMenu(TqvButtonKind::DropDown);
    Show();
    closing_press = button.ClientToScreen({5, 5});
    hand.Click(button, 5, 5);
    EXPECT_EQ(menus.size(), 1u);

    // At the bottom of the screen it opens upwards.
    button.PopupAlignment = PopupAlignment::Right;
    button.SetTop(form->ScreenToClient({0, Desk::Get().WorkArea({}).Bottom}).Y - 25);
    hand.Key(u"Space"_s);
    ASSERT_EQ(menus.size(), 2u);
    EXPECT_EQ(menus.back(), button.ClientToScreen({60, -2 - button.DropDownMenu()->Height()}));
    EXPECT_EQ(button.DropDownMenu()->Alignment, PopupAlignment::Left);

    button.OnDropDownMenuPopup = [](TPersistent&, TPopupMenu*& menu, bool&) { Release(menu); };
    hand.Key(u"Space"_s);
    EXPECT_EQ(button.DropDownMenu(), nullptr);
    EXPECT_EQ(menus.size(), 2u);
    EXPECT_EQ(clicks, 0);
}

TEST_F(PushButtonTest, ShowsImageAndCheckMarkOfItsAction) {
    auto* const images = Create<TCustomImageList>(form.get());
    images->SetSize(6, 6);
    images->AddMasked(Squares({clRed, clGreen}), clFuchsia);
    auto* const action = Create<TAction>(form.get());
    action->Images = images;
    action->SetImageIndex(0);
    TqvButton& button = Button();
    TqvButton& other = Button(100);
    button.SetGroupIndex(1);
    other.SetGroupIndex(1);
    button.SetAction(action);
    Show();
    EXPECT_EQ(MiddleOf(button), clRed);
    action->SetImageIndex(1);
    EXPECT_EQ(MiddleOf(button), clGreen);

    action->SetChecked(true);
    EXPECT_TRUE(button.Down());
    other.SetDown(true);
    EXPECT_FALSE(action->Checked());
    button.OnClick = nullptr;
    action->OnExecute = [&](TPersistent&) { action->SetChecked(!action->Checked()); };
    hand.Click(button, 5, 5);
    EXPECT_TRUE(action->Checked() && button.Down()) << "the handler switches it, as a menu item needs it";
    Release(action);
    EXPECT_NE(MiddleOf(button), clGreen);
}

TEST_F(PushButtonTest, IsWrittenAndReadBack) {
    const StartUp editors(LibraryEditorsStartUp());
    TqvButton& button = Button();
    button.SetName(u"Bold"_s);
    button.SetGlyph(Squares({clRed, clGreen}));
    button.Colors().SetHotText(clRed);
    button.SetGroupIndex(3);
    button.SetDown(true);
    button.PopupAlignment = PopupAlignment::Center;
    const QString text = WriteComponent(*form);
    EXPECT_TRUE(text.contains(u"PopupAlignment = paCenter")) << text.toStdString();
    const auto copy = MakeOwned<TForm>();
    ReadComponent(text, *copy);
    auto& read = dynamic_cast<TqvButton&>(*copy->FindComponent(u"Bold"_s));
    EXPECT_EQ(read.Glyph().Width(), 12);
    EXPECT_EQ(read.NumGlyphs(), 2);
    EXPECT_EQ(read.Colors().HotText(), clRed);
    EXPECT_TRUE(read.Down());
}

TEST_F(PushButtonTest, AHandlerMayEndIt) {
    using Die = const std::function<void()>&;
    SetMenuRunner([](TPopupMenu&, TPoint) { return nullptr; });
    const auto click = [&](TqvButton& button) { hand.Click(button, 95, 5); };
    const auto with_menu = [](TqvButton& button) -> TPopupMenu& {
        button.SetKind(TqvButtonKind::DropDownButton);
        button.SetDropDownMenu(Create<TPopupMenu>(&button));
        return *button.DropDownMenu();
    };
    DieInEach<TqvButton>({
        {"click", [](TqvButton& button, Die die) { button.OnClick = [die](auto&&...) { die(); }; }, click},
        {"paint", [](TqvButton& button, Die die) { button.OnGetDrawParams = [die](auto&&...) { die(); }; }, click},
        {"before the menu",
         [&](TqvButton& button, Die die) {
             with_menu(button);
             button.OnDropDownMenuPopup = [die](auto&&...) { die(); };
         },
         click},
        {"in the menu", [&](TqvButton& button, Die die) { with_menu(button).OnPopup = [die](auto&&...) { die(); }; },
         click},
    });
}

}  // namespace kwv
