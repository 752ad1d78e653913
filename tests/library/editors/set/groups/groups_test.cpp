#include "library/editors/dropdown/combo_box.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/groups/group_box_view.h"
#include "library/editors/set/groups/radio_group.h"
#include "library/editors/set/groups/radio_group_button.h"
#include "library/editors/set/groups/radio_group_filter_helper.h"
#include "library/editors/set/start_up.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

namespace {

void AddFive(TqvCustomEditProperties& properties) {
    auto& radio = static_cast<TqvCustomRadioGroupProperties&>(properties);
    for (int value = 10; value < 15; ++value)
        radio.Items().Add(u"Item"_s, value);
    radio.SetColumns(2);
}

class Groups : public EditorTest {
protected:
    const StartUp set{LibraryEditorSetStartUp()};
};

}  // namespace

TEST_F(Groups, TheCaptionInterruptsTheFrameAndLeadsToTheFirstChild) {
    using enum TqvCaptionAlignment;
    auto& box = AddEditor<TqvGroupBox>(Variant::Null());
    box.SetCaption(u"&Group"_s);
    TWitness& child = *Add("Child", 20, 30);
    child.SetParent(&box);
    Add("Other", 250, 10)->SetFocus();
    Show();
    EXPECT_EQ(box.PixelAt(50, 5), ColorToRGB(clHighlight));
    EXPECT_EQ(box.PixelAt(12, 5), ColorToRGB(box.GetBackgroundColor()));
    hand.Key(u"Alt+G"_s);
    EXPECT_TRUE(child.Focused());

    const std::pair<TqvCaptionAlignment, TRect> places[] = {
        {TopLeft, {8, 0, 33, 10}},     {TopRight, {152, 0, 177, 10}},     {BottomCenter, {80, 95, 105, 105}},
        {LeftBottom, {0, 71, 10, 97}}, {RightCenter, {175, 40, 185, 65}},
    };
    for (const auto& [alignment, rect] : places) {
        box.SetAlignment(alignment);
        EXPECT_EQ(box.ViewInfo().TextRect, rect);
    }
}

TEST_F(Groups, WhatStandsInADisabledOneLooksDisabled) {
    auto& box = AddEditor<TqvGroupBox>(Variant::Null());
    const auto check = [&]<class T>(std::type_identity<T>) {
        SCOPED_TRACE(T::Info().Name().toStdString());
        auto& inside = *Create<T>(form.get());
        inside.SetParent(&box);
        inside.SetBounds(10, 20, 100, 25);
        inside.SetCaption(u"Inside"_s);
        const auto picture_while_disabled = [&](TWinControl& disabled) {
            disabled.SetEnabled(false);
            Settle();
            const QImage picture = box.Picture();
            disabled.SetEnabled(true);
            Settle();
            return picture.copy(12, 22, 90, 20);
        };
        const QImage disabled = picture_while_disabled(inside);
        EXPECT_NE(disabled, box.Picture().copy(12, 22, 90, 20));
        EXPECT_EQ(disabled, picture_while_disabled(box));
        Release(&inside);
    };
    Show();
    check(std::type_identity<TqvCheckBox>());
    check(std::type_identity<TqvRadioButton>());
    check(std::type_identity<TqvButton>());
    check(std::type_identity<TqvComboBox>());
}

TEST_F(Groups, ARadioGroupPassesTheStepsOfEveryEditor) {
    const auto click = [](Hand& at, TqvCustomEdit& edit) {
        auto& group = static_cast<TqvRadioGroup&>(edit);
        at.Click(group.Button((group.ItemIndex() + 1) % 5), 5, 5);
    };
    CheckEditor<TqvRadioGroup>({.Value = 10, .Change = click, .Prepare = AddFive});
}

TEST_F(Groups, TabStopsAtAGroupWithoutACheckAndAnswersNothing) {
    TWitness &before = *Add("Before", 250, 10), &behind = *Add("Behind", 250, 40);
    auto& group = AddEditor<TqvRadioGroup>(Variant::Null());
    AddFive(group.Properties());
    group.SetCaption(u"&Group"_s);
    group.SetTabOrder(1);
    group.Properties().Items()[0].SetEnabled(false);
    Show();
    before.SetFocus();
    for (const auto& [key, from] : {std::pair{u"Tab"_s, &before}, {u"Shift+Tab"_s, &behind}, {u"Alt+G"_s, &before}}) {
        from->SetFocus();
        hand.Key(key);
        EXPECT_EQ(group.GetFocusedButtonIndex(), 1) << "the first that can be chosen";
        EXPECT_EQ(group.ItemIndex(), -1);
    }
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(behind.Focused() && group.EditValue().IsNull());
    hand.Key(u"Shift+Tab"_s);
    hand.Key(u"Space"_s);
    EXPECT_EQ(group.ItemIndex(), 1);
    hand.Key(u"Down"_s);
    EXPECT_EQ(group.ItemIndex(), 2);
    hand.Key(u"Shift+Tab"_s);
    EXPECT_TRUE(before.Focused());
    hand.Key(u"Tab"_s);
    EXPECT_EQ(group.GetFocusedButtonIndex(), 2) << "where the check is";
    group.SetEnabled(false);  // until an instrument has answered
    group.SetEnabled(true);
    hand.Key(u"Down"_s);
    EXPECT_EQ(group.ItemIndex(), 3);
}

TEST_F(Groups, InACellOneClickChecksAndArrowsOnlyMove) {
    auto& group = AddEditor<TqvRadioGroup>(Variant::Null(), EditPlacement::Inplace);
    AddFive(group.Properties());
    group.SetBounds(0, 0, 200, 40);
    group.SetVisible(false);
    group.OnAfterKeyDown = [&](TWinControl&, int&, ShiftState) { log.push_back("passed on"); };
    TqvEditDataSlot data;
    form->OnMouseDown = [&](TControl&, MouseButton, ShiftState shift, int x, int y) {
        group.ActivateByMouse(shift, {x, y}, data);
    };
    Show();
    hand.Click(*form, 150, 20);
    EXPECT_EQ(group.Button(0).BoundsRect(), (TRect{1, 0, 100, 13}));
    EXPECT_EQ(group.Button(4).BoundsRect(), (TRect{100, 13, 199, 26}));
    EXPECT_TRUE(group.EditValue() == 14 && group.ModifiedAfterEnter());

    group.Button(1).SetFocus();
    hand.Key(u"Right"_s);
    EXPECT_EQ(group.GetFocusedButtonIndex(), 4);
    group.Button(2).SetFocus();
    hand.Key(u"Right"_s);
    EXPECT_THAT(log, ::testing::ElementsAre("passed on"));
    EXPECT_EQ(group.ItemIndex(), 4);
}

TEST_F(Groups, AnItemWithoutAValueStandsForItsCaption) {
    auto& group = AddEditor<TqvRadioGroup>(Variant::Null());
    for (const QString& caption : {u"Yes"_s, u"No"_s, u"Maybe"_s})
        group.Properties().Items().Add(caption);
    EXPECT_EQ(group.Properties().GetItemIndexOfValue(u"yes"), -1);
    auto& combo = AddEditor<TqvComboBox>(Variant::Null());
    FilterRadioGroupHelper.PrepareEdit(combo, group.Properties());
    FilterRadioGroupHelper.WriteEditValue(combo, group.Properties(), u"Yes");
    EXPECT_EQ(FilterRadioGroupHelper.ReadEditValue(combo, group.Properties()).Value.ToString(), u"Yes"_s);

    group.SetItemIndex(10);
    EXPECT_EQ(group.EditValue().ToString(), u"Maybe"_s);
    Show();
    group.SetFocus();
    hand.Key(u"Up"_s);
    EXPECT_EQ(group.ItemIndex(), 1);
    group.Properties().Items().Delete(0);
    EXPECT_TRUE(group.ItemIndex() == 0 && group.EditValue() == u"No");
}

TEST_F(Groups, TheCheckShowsTheValueWhenItsItemComesLaterOrChanges) {
    auto& group = AddEditor<TqvRadioGroup>(12);
    group.OnClick = [&](TPersistent&) { log.push_back("click"); };
    AddFive(group.Properties());
    EXPECT_EQ(group.ItemIndex(), 2);
    TqvRadioGroupItems& items = group.Properties().Items();
    items[2].SetValue(99);
    EXPECT_EQ(group.ItemIndex(), -1);
    items[4].SetValue(12);
    EXPECT_EQ(group.ItemIndex(), 4);
    EXPECT_EQ(group.EditValue(), Variant(12));
    EXPECT_THAT(log, ::testing::IsEmpty());

    items.Add(u"Other"_s);
    group.SetItemIndex(5);
    items[5].SetCaption(u"其他"_s);
    EXPECT_TRUE(group.ItemIndex() == 5 && group.EditValue() == u"其他");
}

TEST_F(Groups, TheValueStaysWhileTheListIsLoadedAnew) {
    auto& group = AddEditor<TqvRadioGroup>(Variant::Null());
    group.Properties().OnEditValueChanged = [&](TPersistent&) { log.push_back("changed"); };
    TqvRadioGroupItems& items = group.Properties().Items();
    AddFive(group.Properties());
    Show();
    hand.Click(group.Button(1), 5, 5);
    EXPECT_EQ(std::exchange(log, {}), Log{"changed"});
    items.Delete(0);
    EXPECT_TRUE(group.ItemIndex() == 0 && group.EditValue() == Variant(11));
    items.Clear();
    EXPECT_TRUE(group.ItemIndex() == -1 && group.EditValue() == Variant(11));
    {
        const Updating update(group.Properties());
        items.Add(u"New"_s, 9);
        AddFive(group.Properties());
    }
    EXPECT_TRUE(group.ItemIndex() == 2 && group.EditValue() == Variant(11));
    EXPECT_THAT(log, ::testing::IsEmpty());

    // The captions are the values now. A list with as many others has none of them.
    items.Clear();
    for (const QString& caption : {u"Sine"_s, u"Square"_s})
        items.Add(caption);
    group.SetItemIndex(1);
    {
        const Updating update(group.Properties());
        items.Clear();
        for (const QString& caption : {u"Triangle"_s, u"Noise"_s})
            items.Add(caption);
    }
    EXPECT_TRUE(group.ItemIndex() == -1 && group.EditValue() == u"Square");
}

TEST_F(Groups, OneRadioButtonIsCheckedAndATransparentOneShowsItsParent) {
    form->SetColor(clYellow);
    auto &first = *Create<TqvRadioButton>(form.get()), &second = *Create<TqvRadioButton>(form.get());
    second.SetTop(30);
    for (TqvRadioButton* const button : {&first, &second}) {
        button->SetParent(form.get());
        button->LookAndFeel().SetNativeStyle(false);
        button->SetColor(clRed);
        button->SetChecked(true);
    }
    second.SetTransparent(true);
    Show();
    EXPECT_TRUE(!first.Checked() && second.Checked());
    EXPECT_EQ(first.PixelAt(100, 8), clRed);
    EXPECT_EQ(second.PixelAt(100, 8), clYellow);
}

}  // namespace kwv
