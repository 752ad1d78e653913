// Lookup items: completing what is typed, stepping through them, and their list.
#include "tests/library/editors/text/text_editor_test.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using enum TqvEditEditingStyle;

namespace {

class Lookup : public TextEditorTest {
protected:
    TChoiceEdit& AddChoice(TqvEditEditingStyle style) {
        auto& edit = AddEdit<TChoiceEdit>();
        edit.Properties().Style = style;
        edit.Properties().LookupItems().SetLines({u"Apple"_s, u"Apricot"_s, u"Pear"_s, u"Plum"_s});
        AddEdit();
        return edit;
    }
    // What the editor shows after each of the keys; "<" is Backspace.
    Log ShownAfterEach(const TqvCustomTextEdit& edit, const QString& keys) {
        Log shown;
        for (const QChar key : keys) {
            key == u'<' ? hand.Key(u"Backspace"_s) : hand.Type(key);
            shown.push_back(Shown(edit));
        }
        return shown;
    }
};

}  // namespace

TEST(LookupSteps, LeadThroughAListOfTwenty) {
    using enum LookupDirection;
    const struct {
        int From;
        LookupDirection Direction;
        int To, WithWrap;
    } rows[] = {
        {5, First, 0, 0},       {5, Last, 19, 19},     {-1, Next, 0, 0},     {19, Next, 19, 0},
        {0, Prior, 0, 19},      {-1, Prior, -1, 19},   {9, PageUp, 2, 2},    {3, PageUp, 0, 0},
        {0, PageUp, 0, 19},     {-1, PageUp, -1, 19},  {-1, PageDown, 7, 7}, {5, PageDown, 12, 12},
        {17, PageDown, 19, 19}, {19, PageDown, 19, 0},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        EXPECT_EQ(LookupIndexAfterStep(row.From, 20, 8, row.Direction, LookupWrap::No), row.To);
        EXPECT_EQ(LookupIndexAfterStep(row.From, 20, 8, row.Direction, LookupWrap::Yes), row.WithWrap);
    }
}

TEST_F(Lookup, FreeTextIsCompletedAndBecomesTheItem) {
    auto& edit = AddEdit();
    edit.Properties().LookupItems().SetLines({u"Apple"_s, u"Apricot"_s});
    edit.Properties().OnNewLookupDisplayText = [&](TPersistent&, const QString& text) {
        log.push_back(text.toStdString());
    };
    AddEdit();
    Enter(edit);
    EXPECT_THAT(ShownAfterEach(edit, u"apr"_s), ElementsAre("a[pple]", "ap[ple]", "apr[icot]"));
    hand.Key(u"Tab"_s);
    EXPECT_EQ(edit.EditValue(), u"Apricot");
    EXPECT_THAT(log, IsEmpty());

    hand.Key(u"Shift+Tab"_s);
    EXPECT_THAT(ShownAfterEach(edit, u"ap<<ax"_s),
                ElementsAre("a[pple]", "ap[ple]", "a[pple]", "[]", "a[pple]", "ax[]"));
    hand.Key(u"Home"_s);
    EXPECT_THAT(ShownAfterEach(edit, u"a"_s), ElementsAre("a[]ax")) << "inside the text nothing is searched";
    hand.Key(u"Tab"_s);
    EXPECT_THAT(log, ElementsAre("aax"));

    edit.Properties().OnChange = [&](auto&) { edit.SetText(edit.Text().toUpper()); };
    Enter(edit);
    EXPECT_THAT(ShownAfterEach(edit, u"apr"_s), ElementsAre("A[PPLE]", "AP[PLE]", "APR[ICOT]"));
}

TEST_F(Lookup, AMovedCaretEndsTheCompletionAndEnterAcceptsIt) {
    auto& edit = AddChoice(Edit);
    edit.BeepOnEnter = false;
    Enter(edit);
    hand.Type(u"pe"_s);
    hand.Key(u"End"_s);
    EXPECT_THAT(ShownAfterEach(edit, u"<"_s), ElementsAre("pea[]"));

    edit.SelectAll();
    hand.Type(u"pl"_s);
    hand.Key(u"Return"_s);
    EXPECT_EQ(Shown(edit), "[Plum]");
    EXPECT_EQ(edit.EditValue(), u"Plum");
    EXPECT_EQ(edit.ItemIndex(), 3);
}

TEST_F(Lookup, WhereOnlyItemsAreAllowedOtherTextsAreRefused) {
    auto& edit = AddChoice(EditList);
    Enter(edit);
    EXPECT_THAT(ShownAfterEach(edit, u"xaprx<"_s),
                ElementsAre("[]", "A[pple]", "Ap[ple]", "Apr[icot]", "Apr[icot]", "Ap[ple]"));
    hand.Key(u"Del"_s);
    SetClipboardText(u"x"_s);
    hand.Key(u"Ctrl+V"_s);
    edit.SetText(u"Cherry"_s);
    EXPECT_EQ(Shown(edit), "Ap[ple]");

    hand.Key(u"Tab"_s);
    EXPECT_EQ(edit.EditValue(), u"Apple");
    edit.Properties().LookupItems().Delete(0);
    EXPECT_EQ(edit.EditValue(), u"Apple") << "its item may come back";
    EXPECT_EQ(edit.ItemIndex(), -1);
}

TEST_F(Lookup, AWholeItemIsFoundBehindALongerOne) {
    for (const TqvEditEditingStyle style : {Edit, EditList, FixedList}) {
        auto& edit = AddChoice(style);
        edit.Properties().LookupItems().SetLines({u"Pear tree"_s, u"Pear"_s, u"Pea"_s});
        Enter(edit);
        hand.Type(u"pear"_s);
        EXPECT_EQ(edit.ItemIndex(), 1);
        hand.Key(u"Tab"_s);
        EXPECT_EQ(edit.EditValue(), u"Pear");
    }
}

TEST_F(Lookup, WhereOnlyItemsAreAllowedAPastedOneIsChosen) {
    for (const TqvEditEditingStyle style : {EditList, FixedList}) {
        auto& edit = AddChoice(style);
        Enter(edit);
        SetClipboardText(u"pear"_s);
        hand.Key(u"Ctrl+A"_s);
        hand.Key(u"Ctrl+V"_s);
        hand.Key(u"Tab"_s);
        EXPECT_EQ(edit.EditValue(), u"Pear") << "as the item is spelt";
        EXPECT_EQ(edit.ItemIndex(), 2);
    }
}

TEST_F(Lookup, AFixedListIsSearchedByWhatIsTypedOrByItsLastLetter) {
    auto& edit = AddChoice(FixedList);
    Enter(edit);
    EXPECT_THAT(ShownAfterEach(edit, u"pla<"_s), ElementsAre("P[ear]", "Pl[um]", "Pl[um]", "P[ear]"));
    EXPECT_EQ(edit.PixelAt(5, 8), ColorToRGB(clWindowText));
    EXPECT_EQ(edit.PixelAt(13, 8), ColorToRGB(clHighlight)) << "between the letters of the rest";
    hand.Key(u"Ctrl+C"_s);
    EXPECT_EQ(ClipboardText(), u"Pear");
    EXPECT_THAT(ShownAfterEach(edit, u"l"_s), ElementsAre("Pl[um]")) << "copying doesn't end the search";

    hand.Key(u"Left"_s);
    EXPECT_THAT(ShownAfterEach(edit, u"a"_s), ElementsAre("A[pple]"));
    edit.Properties().SetFixedListTyping(false);
    EXPECT_THAT(ShownAfterEach(edit, u"prp<"_s), ElementsAre("Ap[ple]", "Apr[icot]", "P[ear]", "[]Pear"));
}

TEST_F(Lookup, KeysAndTheWheelStepThroughTheItems) {
    auto& edit = AddChoice(FixedList);
    edit.OnClick = [&](TPersistent&) { log.push_back(edit.EditValue().ToString().toStdString()); };
    Enter(edit);
    for (const char* const key : {"Down", "PgDown", "Down", "Up", "Home", "End", "Ctrl+PgUp"})
        hand.Key(QString::fromLatin1(key));
    hand.Move(edit, 5, 5);
    hand.Wheel(-1);
    hand.Wheel(1);
    EXPECT_THAT(log, ElementsAre("Apple", "Plum", "Pear", "Apple", "Plum", "Apple", "Apricot", "Apple"));
    EXPECT_TRUE(edit.EditModified());
}

TEST_F(Lookup, CodeChoosesAnItemWithoutEditing) {
    auto& edit = AddChoice(Edit);
    TPersistent object;
    edit.Properties().LookupItems().PutObject(2, &object);
    edit.SetText(u"Pear"_s);
    edit.OnEditing = [&](TPersistent&, bool& can_edit) { can_edit = false, log.emplace_back("editing"); };
    edit.SetItemIndex(2);
    EXPECT_EQ(edit.ItemObject(), &object);
    edit.SetItemIndex(1);
    edit.SetItemIndex(9);
    EXPECT_EQ(edit.EditValue(), u"Apricot");
    EXPECT_FALSE(edit.ModifiedAfterEnter());
    EXPECT_THAT(log, IsEmpty());

    edit.LookupData()->Go(LookupDirection::Next, LookupWrap::No);
    EXPECT_EQ(edit.EditValue(), u"Apricot") << "a step is the person's";

    edit.Properties().OnEditValueChanged = [&](TPersistent&) {
        TStrings& items = edit.Properties().LookupItems();
        items.Move(items.IndexOf(edit.EditValue().ToString()), 0);
    };
    for (const char* const chosen : {"Plum", "Pear"}) {
        edit.SetItemIndex(3);
        EXPECT_EQ(edit.EditValue(), QString::fromLatin1(chosen)) << "the item that stood there";
        EXPECT_EQ(edit.ItemIndex(), 0);
        EXPECT_FALSE(edit.ModifiedAfterEnter());
    }
}

TEST_F(Lookup, TheKeyFollowsATextOnlyToItsOwnItem) {
    auto& edit = AddChoice(Edit);
    edit.Properties().LookupItems().Add(u"App"_s);
    TqvCustomTextEditLookupData& data = *edit.LookupData();
    const auto follow = [&](const QString& text) {
        edit.SetText(text);
        return std::pair(edit.ItemIndex(), data.CurrentItemIndex());
    };
    EXPECT_EQ(follow(u"plum"_s), std::pair(3, 3));
    EXPECT_EQ(follow(u"App"_s), std::pair(4, 4));
    EXPECT_EQ(follow(u"Apr"_s), std::pair(-1, 1));
    edit.Properties().SetLookupWholeItems(true);
    EXPECT_EQ(follow(u"Pe"_s), std::pair(-1, -1));
}

TEST_F(Lookup, ATextIsSearchedOnlyInTheItemsThatAreNew) {
    static_assert(HasOnlyLookupItems<TqvCustomTextEditLookupData> && !HasOnlyLookupItems<ListedItems>);
    constexpr int Count = 1000;
    auto& edit = AddChoice(Edit);
    auto& data = static_cast<ListedItems&>(*edit.LookupData());
    data.RemembersMisses = true;  // it only counts
    TStringList& items = edit.Properties().LookupItems();
    edit.SetText(u"Zebra"_s);
    data.AskedItems = 0;
    for (int item = 0; item < Count; ++item)
        items.Add(QString::number(item));
    EXPECT_LT(data.AskedItems, 20 * Count);
    EXPECT_EQ(edit.ItemIndex(), -1);
    data.AskedItems = 0;
    for (int item = 0; item < Count; ++item) {
        items.Put(item, QString::number(-item));
        items.Insert(item, u"0"_s);
        items.Delete(item);
    }
    EXPECT_LT(data.AskedItems, 60 * Count);
    items.Put(2, u"zebra"_s);
    EXPECT_EQ(edit.ItemIndex(), 2);
}

TEST_F(Lookup, ATextIsFoundLikeInAPlainListAfterAnyChanges) {
    auto& edit = AddChoice(Edit);
    auto& data = static_cast<ListedItems&>(*edit.LookupData());
    data.RemembersMisses = true;
    TStringList& items = edit.Properties().LookupItems();
    std::mt19937 random(WalkSeed(7));
    const auto below = [&](int count) { return int(random() % unsigned(count)); };
    const auto letter = [&] { return QString(QChar(u"aAbBcdefgh"[below(10)])); };
    const auto change = [&] {
        const int count = items.Count(), what = below(8);
        if (count == 0 || (what < 3 && count < 8))
            what == 0 ? void(items.Add(letter())) : items.Insert(below(count + 1), letter());
        else if (what < 6)
            items.Put(below(count), letter());
        else
            items.Delete(below(count));
    };
    QString wanted;
    for (int step = 0; step < 3'000; ++step) {
        if (step % 20 == 0)
            edit.SetText(wanted = letter());
        change();
        if (below(4) == 0) {
            const Updating update(items);
            change();
            change();
        }
        ASSERT_EQ(data.FindItemByText(wanted), items.IndexOf(wanted)) << step;
    }
}

TEST_F(Lookup, ATextIsFoundWhenItsItemComes) {
    auto& edit = AddChoice(Edit);
    auto& data = static_cast<ListedItems&>(*edit.LookupData());
    TStringList& items = edit.Properties().LookupItems();
    edit.SetText(u"Zebra"_s);
    EXPECT_EQ(edit.ItemIndex(), -1);
    data.Prefix = u"Z"_s;  // in another language, for instance
    items.Put(1, u"ebra"_s);
    EXPECT_EQ(edit.ItemIndex(), 1);
    data.Prefix = {};
    EXPECT_FALSE(data.ContainsText(u"Zebra"_s));

    items.Put(2, u"zebra"_s);
    EXPECT_EQ(edit.ItemIndex(), 2);
    items.Delete(2);
    EXPECT_EQ(edit.ItemIndex(), -1);
    items.Insert(1, u"ZEBRA"_s);
    EXPECT_EQ(edit.ItemIndex(), 1);
    items.Delete(1);
    items.Add(u"Zebra"_s);
    EXPECT_EQ(edit.ItemIndex(), items.Count() - 1);
    items.SortBy([](int first, int second) { return second - first; });
    EXPECT_EQ(edit.ItemIndex(), 0);
}

TEST_F(Lookup, TheChosenItemIsTheOneThatShowsAlsoWhenOnEditingChangesTheList) {
    for (const auto style : {Edit, EditList, FixedList})
        for (const QStringList& others : {QStringList{u"Cherry"_s, u"Date"_s, u"Apricot"_s}, QStringList()}) {
            SCOPED_TRACE(testing::Message() << int(style) << " with " << others.size());
            auto& edit = AddChoice(style);
            edit.SetItemIndex(1);
            Enter(edit);
            edit.OnEditing = [&](TPersistent&, bool&) { edit.Properties().LookupItems().SetLines(others); };
            hand.Type(u"x"_s);
            EXPECT_EQ(edit.ItemIndex(), style == Edit || others.isEmpty() ? -1 : 2);
        }
}

TEST_F(Lookup, TheHighlightOfAShownListWaitsToBeApplied) {
    auto& edit = AddChoice(Edit);
    edit.SetItemIndex(0);
    Enter(edit);
    TqvCustomTextEditLookupData& data = *edit.LookupData();
    data.InitializeVisualArea(*form);
    data.PositionVisualArea({150, 10, 250, 60});
    TqvCustomEditListBox& list = *data.GetListControl();

    hand.Key(u"Down"_s);
    EXPECT_EQ(list.ItemIndex(), 1);
    data.CloseUp();
    EXPECT_EQ(list.ItemIndex(), 0);

    hand.Move(list, 50, 25);
    EXPECT_TRUE(data.IsMouseOverList(list.ClientToScreen({99, 49})));
    EXPECT_EQ(list.PixelAt(21, 25), ColorToRGB(clHighlight));
    EXPECT_EQ(list.PixelAt(17, 25), ColorToRGB(clHighlightText)) << "the last letter of Pear";
    EXPECT_EQ(edit.Text(), u"Apple");
    data.ApplyListSelection();
    EXPECT_EQ(edit.EditValue(), u"Pear");
}

}  // namespace kwv
