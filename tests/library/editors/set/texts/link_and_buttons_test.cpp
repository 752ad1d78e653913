// The hyperlink editor, the button edit, and the list of recently used texts.
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/mru_edit.h"
#include "library/foundation/controls/cursors.h"
#include "platform/drawing/bitmap.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/dropdown/drop_down_test.h"
#include "tests/library/editors/set/painted_cell.h"

namespace kwv {
namespace {

using ::testing::ElementsAre;

void TypeALetter(Hand& hand, TqvCustomEdit&) { hand.Type(u"x"_s); }

// Writes the editor into a form and reads that into another one.
template <class Edit>
Edit& Reloaded(TForm& target, const std::function<void(Edit&)>& prepare) {
    RegisterClass(Edit::Info());
    const auto source = MakeOwned<TForm>();
    Edit& edit = *Create<Edit>(source.get());
    edit.SetName(u"Editor"_s);
    edit.SetParent(source.get());
    prepare(edit);
    ReadComponent(WriteComponent(*source), target);
    return dynamic_cast<Edit&>(*target.FindComponent(u"Editor"_s));
}

// --- buttons

using ButtonEdit = DropDownTest;

TEST_F(ButtonEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvButtonEdit>({.Value = u"a", .Change = TypeALetter, .LeaveAlone = {u"EditMask"_s}});
}

TEST_F(ButtonEdit, TheClickKeyPressesItsEllipsis) {
    auto& edit = AddEditor<TqvButtonEdit>(u"a");
    edit.Properties().OnButtonClick = [&](TPersistent&, int index) { log.push_back(std::to_string(index)); };
    Enter(edit);
    Keys({"Ctrl+Return"});
    EXPECT_THAT(log, ElementsAre("0"));
}

TEST_F(ButtonEdit, LoadsAsManyButtonsAsWereStored) {
    for (const int count : {0, 2}) {
        const auto target = MakeOwned<TForm>();
        const auto prepare = [count](TqvButtonEdit& edit) {
            edit.Properties().Buttons().Clear();
            for (int i = 0; i < count; ++i)
                edit.Properties().Buttons().Add();
        };
        EXPECT_EQ(Reloaded<TqvButtonEdit>(*target, prepare).Properties().Buttons().Count(), count);
    }
}

// --- links

class HyperLinkEdit : public DropDownTest {
protected:
    QStringList opened;

private:
    InScope<std::function<void(const QString&)>> links_{SystemDialogs().OpenLink,
                                                        [this](const QString& address) { opened += address; }};
};

TEST_F(HyperLinkEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvHyperLinkEdit>({.Value = u"http://a", .Change = TypeALetter});
}

TEST_F(HyperLinkEdit, AddsItsPrefixWhereThatIsAsked) {
    using enum TqvHyperLinkEditUsePrefix;
    const struct {
        const char* Typed;
        TqvHyperLinkEditUsePrefix Use;
        const char *Value, *Opened;
    } cases[] = {
        {" example.org ", Always, "http://example.org", "http://example.org"},
        {"https://example.org", Always, "https://example.org", "https://example.org"},
        {"HTTP://example.org", Always, "HTTP://example.org", "HTTP://example.org"},
        {"file:///notes/a", Always, "http://file:///notes/a", "http://file:///notes/a"},
        {"example.org", OnlyOnExecute, "example.org", "http://example.org"},
        {"/notes/a b.txt", Never, "/notes/a b.txt", "/notes/a b.txt"},
    };
    auto& link = AddEditor<TqvHyperLinkEdit>(Variant::Null());
    AddEditor<TqvHyperLinkEdit>(Variant::Null());
    for (const auto& one : cases) {
        link.Clear();
        link.Properties().UsePrefix = one.Use;
        Enter(link);
        hand.Type(QString::fromLatin1(one.Typed));
        Keys({"Ctrl+Return", "Tab"});
        EXPECT_EQ(link.EditValue().ToString().toStdString(), one.Value);
        EXPECT_EQ(std::exchange(opened, {}).join(u'|').toStdString(), one.Opened);
    }
}

TEST_F(HyperLinkEdit, OpensOnceByMouseAndNeverWithAHandlerOrWithoutAText) {
    auto& link = AddEditor<TqvHyperLinkEdit>(Variant::Null());
    Enter(link);
    Keys({"Ctrl+Return"});
    link.SetEditValue(u"a");
    hand.DoubleClick(link, 50, 8);
    EXPECT_THAT(opened, ElementsAre(u"http://a"_s));

    link.Properties().SetSingleClick(true);
    hand.Move(*form, 300, 300);
    hand.Click(link, 80, 8);
    EXPECT_EQ(opened.size(), 2);
    EXPECT_EQ(link.Cursor(), crHand);
    hand.Move(*form, 300, 300);
    EXPECT_EQ(link.Cursor(), crDefault);

    link.Properties().OnStartClick = [&](TPersistent&) { log.push_back("start"); };
    Keys({"Ctrl+Return"});
    EXPECT_THAT(log, ElementsAre("start"));
    EXPECT_EQ(opened.size(), 2);
}

TEST_F(HyperLinkEdit, LooksLikeALinkOnAFormAndInACellAndStoresAnEmptyPrefix) {
    auto& link = AddEditor<TqvHyperLinkEdit>(u"a");
    Show();
    link.Properties().SetLinkColor(clRed);
    EXPECT_EQ(link.InnerEdit()->Font().Color, clRed);
    EXPECT_TRUE(link.InnerEdit()->Font().Style.Underline);
    EXPECT_EQ(PixelOf(PaintedCell<TqvHyperLinkEditViewInfo>(link.Properties(), u"a", {30, 14}).Picture, 2, 5), clRed);

    const auto target = MakeOwned<TForm>();
    const auto prepare = [](TqvHyperLinkEdit& edit) { edit.Properties().Prefix.clear(); };
    EXPECT_EQ(Reloaded<TqvHyperLinkEdit>(*target, prepare).Properties().Prefix, u"");
}

// --- recently used texts

class MRUEdit : public DropDownTest {
protected:
    static std::string ItemsOf(const TqvMRUEdit& edit) {
        return edit.Properties().Items().Text().simplified().toStdString();
    }
    void Confirm(TqvMRUEdit& edit, const QString& text) {
        edit.SelectAll();
        hand.Type(text);
        Keys({"Return"});
    }
};

TEST_F(MRUEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvMRUEdit>({.Value = u"a", .Change = TypeALetter, .LeaveAlone = {u"EditMask"_s}});
}

TEST_F(MRUEdit, KeepsTheLatestTextsFirst) {
    auto& edit = AddEditor<TqvMRUEdit>(Variant::Null());
    edit.Properties().SetMaxItemCount(3);
    edit.Properties().OnDeleteLookupItem = [&](TqvCustomMRUEditProperties&, int index) {
        log.push_back(std::to_string(index));
    };
    Enter(edit);
    Keys({"Return"});
    for (const QChar letter : u"abcd"_s)
        Confirm(edit, letter);
    EXPECT_EQ(ItemsOf(edit), "d c b");
    Confirm(edit, u"b"_s);
    EXPECT_EQ(ItemsOf(edit), "b d c");
    EXPECT_THAT(log, ElementsAre("3"));

    Keys({"Down", "Down"});
    EXPECT_EQ(edit.Text(), u"c");
    EXPECT_EQ(ItemsOf(edit), "b d c") << "stepping doesn't reorder";
    edit.SetItemIndex(1);
    EXPECT_EQ(edit.EditValue().ToString(), u"d");
    EXPECT_EQ(ItemsOf(edit), "d b c");

    edit.OnClick = [&](TPersistent&) { log.push_back("click"); };
    Keys({"F4", "Down", "Return"});
    EXPECT_EQ(ItemsOf(edit), "b d c");
    edit.Properties().SetMaxItemCount(1);
    EXPECT_THAT(log, ElementsAre("3", "click", "2", "1"));
}

TEST_F(MRUEdit, ASortedListForgetsWhatWasUsedLongestAgo) {
    auto& edit = AddEditor<TqvMRUEdit>(Variant::Null());
    edit.Properties().SetSorted(true);
    edit.Properties().LookupItems().SetText(u"d\ne"_s);
    edit.Properties().SetMaxItemCount(3);
    Enter(edit);
    std::string lists;
    for (const QChar letter : u"bzafb"_s) {
        Confirm(edit, letter);
        lists += ItemsOf(edit) + "|";
    }
    EXPECT_EQ(lists, "b d e|b d z|a b z|a f z|a b f|");
}

TEST_F(MRUEdit, ItsEllipsisHasTheClickAndCarriesTheGlyph) {
    using enum TqvEditButtonKind;
    auto& edit = AddEditor<TqvMRUEdit>(Variant::Null());
    TqvMRUEditProperties& properties = edit.Properties();
    properties.OnButtonClick = [&](TPersistent&) { log.push_back("click"); };
    Enter(edit);
    for (const int button : {0, 1})
        hand.Click(edit.ClientToScreen(edit.ViewInfo().Button(button).ButtonBounds.TopLeft() + TPoint{4, 4}));
    EXPECT_THAT(log, ElementsAre("click"));

    const auto kinds = [](const TqvMRUEditProperties& of) {
        return std::pair(of.Buttons()[0].Kind(), of.Buttons()[1].Kind());
    };
    const TBitmap glyph(4, 4);
    properties.SetButtonGlyph(&glyph);
    EXPECT_EQ(kinds(properties), std::pair(Down, Glyph));
    properties.SetShowEllipsis(false);
    TqvMRUEditProperties copy;
    copy.Assign(properties);
    EXPECT_EQ(kinds(copy), std::pair(Glyph, Ellipsis));
    EXPECT_EQ(copy.Buttons().VisibleButtonCount(), 1);
}

}  // namespace
}  // namespace kwv
