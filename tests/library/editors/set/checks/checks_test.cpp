#include "library/base/errors.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_box_view.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/groups/radio_group_properties.h"
#include "library/editors/set/start_up.h"
#include "library/editors/view/edit_utilities.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "platform/base/library_texts.h"
#include "platform/windows/action.h"
#include "tests/library/editors/editor_checks.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

using ::testing::ElementsAre;

namespace {

using enum TqvCheckBoxState;
using Format = TqvCheckStatesValueFormat;

class Checks : public EditorTest {
protected:
    TqvCheckListBox& AddList(const QStringList& texts = {u"Red"_s, u"Green"_s, u"Blue"_s}) {
        TqvCheckListBox& list = *Create<TqvCheckListBox>(form.get());
        list.Style().LookAndFeel().SetNativeStyle(false);
        list.Style().SetFont(BoxFont());
        list.SetParent(form.get());
        for (const QString& text : texts)
            list.Items().Add(text);
        return list;
    }
    TNotifyEvent Note(const char* what) {
        return [this, what](TPersistent&) { log.push_back(what); };
    }

    const StartUp set{LibraryEditorSetStartUp()};
};

}  // namespace

TEST_F(Checks, ABoxPassesTheStepsOfEveryEditor) {
    CheckEditor<TqvCheckBox>({.Value = false, .Change = [](Hand& at, TqvCustomEdit& edit) { at.Click(edit, 9, 9); }});
}

TEST_F(Checks, ABoxTogglesWhenItIsLetGo) {
    auto& box = *Create<TqvCheckBox>(form.get());
    Place(box);
    EXPECT_TRUE(box.EditValue().IsSameAs(false));
    box.Properties().SetAllowGrayed(true);
    box.OnClick = Note("click");
    box.Properties().OnChange = Note("change");
    box.Properties().OnEditValueChanged = Note("value");
    Show();
    for (const Variant& next : {Variant::Null(), Variant(true), Variant(false)}) {
        hand.Click(box, 9, 9);
        EXPECT_TRUE(box.EditValue().IsSameAs(next));
        EXPECT_THAT(TakeLog(), ::testing::UnorderedElementsAre("click", "change", "value"));
    }
    hand.Drag(box, {9, 9}, {9, 90});
    EXPECT_EQ(box.State(), Unchecked);
    hand.Move(box, 9, 9);
    hand.Press();
    hand.Key(u"Esc"_s);
    hand.Move(box, 10, 9);
    hand.Release();
    EXPECT_EQ(box.State(), Unchecked) << "Escape gives up the press";
    hand.Hold(u"Space"_s);
    EXPECT_EQ(box.State(), Grayed);
    EXPECT_EQ(TakeLog().size(), 3u);
    EXPECT_EQ(box.Properties().GetCheckState(5), Grayed);
}

TEST_F(Checks, ABoxInACellIsCentredAndTogglesWhenSpaceActivatesIt) {
    auto& box = AddEditor<TqvCheckBox>(false, EditPlacement::Inplace);
    MeasuringCanvas measuring;
    TqvCustomCheckBoxViewInfo cell;
    box.Properties().CreateViewData(box.Style(), box.Placement())->ComputeLayout(measuring, {0, 0, 101, 19}, {}, cell);
    EXPECT_EQ(cell.CheckRect, (TRect{44, 3, 57, 16}));
    struct : TqvCheckBoxProperties {
        bool HasInplaceCaption() const override { return true; }
    } captioned;
    captioned.CreateViewData(box.Style(), box.Placement())->ComputeLayout(measuring, {0, 0, 101, 19}, {}, cell);
    EXPECT_EQ(cell.CheckRect, (TRect{2, 3, 15, 16}));
    Show();
    TqvEditDataSlot data;
    box.ActivateByKey(u' ', data);
    SendKeyToEdit(box, WM_KEYUP, VK_SPACE);
    EXPECT_TRUE(box.Checked() && box.ModifiedAfterEnter());
}

TEST_F(Checks, ABoxFollowsItsActionUnlessItIsGrayed) {
    auto& box = AddEditor<TqvCheckBox>(false);
    TAction& action = *Create<TAction>(form.get());
    box.OnClick = Note("click");
    action.SetChecked(true);
    box.SetAction(&action);
    EXPECT_TRUE(box.Checked());
    action.SetChecked(false);
    EXPECT_FALSE(box.Checked());
    box.SetEditValue(Variant::Null());
    action.SetChecked(true);
    EXPECT_EQ(box.State(), Grayed);
    EXPECT_THAT(log, ::testing::IsEmpty());
}

TEST_F(Checks, AnActionThatSwitchesItselfSwitchesTheBox) {
    auto& box = AddEditor<TqvCheckBox>(false);
    TAction& action = *Create<TAction>(form.get());
    action.OnExecute = [&](TPersistent&) { action.SetChecked(!action.Checked()); };
    box.SetAction(&action);
    Show();
    for (const bool is_on : {true, false}) {
        hand.Click(box, 9, box.Height() / 2);
        EXPECT_TRUE(box.Checked() == is_on && action.Checked() == is_on);
    }
}

TEST_F(Checks, ABoxStoresAnEmptyTextOfAState) {
    auto& box = AddEditor<TqvCheckBox>(false);
    box.SetName(u"Box"_s);
    box.Properties().SetDisplayUnchecked({});
    const auto read = MakeOwned<TForm>();
    ReadComponent(WriteComponent(*form), *read);
    const auto& loaded = dynamic_cast<TqvCheckBox&>(*read->FindComponent(u"Box"_s)).Properties();
    EXPECT_EQ(loaded.DisplayUnchecked(), QString());
    EXPECT_EQ(loaded.DisplayChecked(), u"True"_s);
}

TEST_F(Checks, TheTextsOfTheStatesFollowTheTranslationUntilTheyAreSet) {
    auto& box = AddEditor<TqvCheckBox>(true);
    box.SetName(u"Box"_s);
    box.Properties().SetDisplayUnchecked(u"off"_s);
    const QString form_before = WriteComponent(*form);
    SetLibraryTextTranslator([](const QString& text) { return u'[' + text + u']'; });
    EXPECT_EQ(box.ComposeDisplayText(), u"[True]"_s);
    EXPECT_EQ(box.Properties().DisplayUnchecked(), u"off"_s);
    EXPECT_EQ(WriteComponent(*form), form_before);
    SetLibraryTextTranslator({});
}

TEST_F(Checks, AreDrawnWithAFrameAndAMarkOrFromImages) {
    QImage picture(13, 13, QImage::Format_RGB32);
    TCanvas canvas(picture);
    DrawEditCheck(canvas, {.Rect = {0, 0, 13, 13}, .State = Checked, .Background = clRed});
    EXPECT_EQ(Letters(picture, {{clRed, '.'}, {ColorToRGB(clBtnShadow), 'S'}, {clWhite, ' '}, {clBlack, '#'}}), R"(
.............
.SSSSSSSSSSS.
.S         S.
.S       # S.
.S      ## S.
.S #   ### S.
.S ## ###  S.
.S #####   S.
.S  ###    S.
.S   #     S.
.S         S.
.SSSSSSSSSSS.
.............
)");
    EXPECT_EQ(GetCheckGlyphIndex(Checked, TqvButtonState::Pressed, {.Count = 4}), 1);
    EXPECT_EQ(GetCheckGlyphIndex(Grayed, TqvButtonState::Pressed, {.Count = 4, .FixedColumns = false}), 0);
}

TEST_F(Checks, StatesAreWrittenAndReadInFourFormats) {
    const struct {
        Format Of;
        Variant Value;
        QStringList Refused;
    } cases[] = {
        {Format::Captions, u"5:Green;3:Red", {u"3:Red;4:Pink"_s, u"9:Red"_s, u"3:Red;"_s}},
        {Format::Indices, u"1;0", {u"1;"_s, u"3"_s, u"2147483648"_s, u"0,,1"_s, u";0;1"_s}},
        {Format::Integer, std::int64_t(1), {u"abc"_s}},
        {Format::StatesString, u"120", {u"13"_s}},
    };
    const TqvCheckListBoxItems& items = AddList().Items();
    TqvCheckStates states;
    for (const auto& [format, value, refused] : cases) {
        EXPECT_TRUE(CheckStatesToEditValue({Checked, Grayed, Unchecked}, items, format).IsSameAs(value));
        EXPECT_TRUE(EditValueToCheckStates(value, items, format, states));
        EXPECT_THAT(states, ElementsAre(Checked, format == Format::Integer ? Unchecked : Grayed, Unchecked));
        for (const QString& text : refused) {
            EXPECT_FALSE(EditValueToCheckStates(text, items, format, states)) << text.toStdString();
            EXPECT_THAT(states, ::testing::Each(Unchecked));
        }
    }
    const TqvCheckListBoxItems& chinese = AddList({u"红"_s, u"绿色"_s}).Items();
    EXPECT_EQ(CheckStatesToEditValue({Checked, Grayed}, chinese, Format::Captions).ToString(), u"4:绿色;2:红"_s);
    EXPECT_TRUE(EditValueToCheckStates(u"4:绿色;2:红", chinese, Format::Captions, states));
    EXPECT_FALSE(EditValueToCheckStates(u"1:红", chinese, Format::Captions, states));

    const TqvCheckListBoxItems& letters = AddList({u"F"_s, u"f"_s, u"m"_s}).Items();
    EXPECT_TRUE(EditValueToCheckStates(u";1:f1:M", letters, Format::Captions, states));
    EXPECT_THAT(states, ElementsAre(Unchecked, Checked, Checked));
}

TEST_F(Checks, AListMeasuresItsRowsAndTogglesThem) {
    TqvCheckListBox& list = AddList();
    Show();
    EXPECT_EQ(list.InnerCheckListBox().GetCheckRect(0), (TRect{1, 1, 12, 12}));
    EXPECT_EQ(list.CalcOptimalWidth(), 46);
    list.SetIntegralHeight(true);
    list.SetHeight(100);
    EXPECT_EQ(list.Height(), 95);

    list.SetEditValue(5);
    list.OnEditValueChanged = [&](auto&) { log.push_back(list.EditValue().ToString().toStdString()); };
    list.OnClickCheck = [&](auto&, int index, TqvCheckBoxState before, TqvCheckBoxState now) {
        log.push_back(u"%1: %2 to %3"_s.arg(index).arg(int(before)).arg(int(now)).toStdString());
    };
    hand.Click(list, 8, 21);
    EXPECT_THAT(TakeLog(), ElementsAre("7", "1: 0 to 1"));
    hand.DoubleClick(list, 8, 8);
    EXPECT_THAT(TakeLog(), ElementsAre("6", "0: 1 to 0", "7", "0: 0 to 1"));
    hand.DoubleClick(list, 40, 34);
    EXPECT_THAT(TakeLog(), ElementsAre("3", "2: 1 to 0"));
    list.SetReadOnly(true);
    hand.Click(list, 8, 21);
    hand.Key(u"Space"_s);
    EXPECT_THAT(TakeLog(), ::testing::IsEmpty());
}

TEST_F(Checks, AListThatTheKeysReachShowsWhereTheyAre) {
    TqvCheckListBox& list = AddList();
    Show();
    list.SetFocus();
    Settle();
    EXPECT_EQ(list.InnerCheckListBox().FocusedIndex(), 0);
    hand.Key(u"Space"_s);
    EXPECT_EQ(list.EditValue(), 1);
    hand.Key(u"Down"_s);
    hand.Key(u"Space"_s);
    EXPECT_EQ(list.EditValue(), 3);

    list.Items().SetSorted(true);
    list.Items().Add(u"Amber"_s);
    EXPECT_EQ(list.Items()[list.ItemIndex()].Text(), u"Green"_s) << "the keys are still on the same item";
}

// Only what has come or changed is moved. The order is that of sorting all anew.
TEST_F(Checks, PutEachItemInItsPlace) {
    std::mt19937 random(WalkSeed(1));
    TqvRadioGroupProperties properties;
    TqvCaptionItems& items = properties.Items();
    items.SetSorted(true);
    for (int step = 0; step < 300; ++step) {
        const auto any = [&] { return QString(QChar(char16_t(u'a' + random() % 12))); };
        const auto add = [&] { static_cast<TqvCaptionItem&>(items.Add()).SetCaption(any()); };
        const int index = items.Count() > 0 ? int(random() % items.Count()) : 0;
        if (const auto action = random() % 8; items.Count() == 0 || action < 4) {
            add();
        } else if (action == 4) {
            items.Delete(index);
        } else {
            const Updating update(items);
            items[index].SetCaption(any());
            if (action > 5)
                add();
            if (action != 6)
                items.Delete(action == 5 ? index : items.Count() - 1);
        }
        QString captions;
        for (int i = 0; i < items.Count(); ++i)
            captions += items.FetchCaption(i);
        QString sorted = captions;
        std::ranges::sort(sorted);
        ASSERT_EQ(captions, sorted) << step;
    }
}

TEST_F(Checks, AListScrollsNoFurtherThanNeededToAnItemChosenBeforeItShows) {
    TqvCheckListBox& list = AddList(QStringList(20, u"Item"_s));
    list.SetHeight(list.GetHeightForItemCount(5));
    list.SetGlyphCount(3);
    list.SetItemIndex(6);
    Show();
    EXPECT_EQ(list.TopIndex(), 2);
}

TEST_F(Checks, AListHoldsNoMoreItemsThanItsValueCan) {
    TqvCheckListBox& list = AddList(QStringList(64, u"Item"_s));
    EXPECT_THROW(list.Items().AddItem(), EqkException);
    EXPECT_EQ(list.GetListItemCount(), 64);
    list.SetEditValueFormat(Format::Indices);
    list.Items().AddItem().SetState(Grayed);
    EXPECT_THROW(list.SetEditValueFormat(Format::Integer), EqkException);
    EXPECT_EQ(list.EditValue().ToString(), u"64"_s);

    list.SetName(u"List"_s);
    const auto read = MakeOwned<TForm>();
    ReadComponent(WriteComponent(*form), *read);
    EXPECT_EQ(dynamic_cast<TqvCheckListBox&>(*read->FindComponent(u"List"_s)).EditValue().ToString(), u"64"_s);
}

}  // namespace kwv
