#include "library/editors/list_box/styled_list_box.h"

#include "library/editors/start_up.h"
#include "platform/objects/object_text.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

// Holds a text, and may refuse to let go of the focus.
class TextBinding : public TqvDataBinding {
public:
    using TqvDataBinding::TqvDataBinding;

    QString Text;
    bool Refuses = false;

    Variant ReadStoredValue(TqvEditValueSource, bool) override { return Text; }
    void WriteStoredValue(TqvEditValueSource, const Variant& value) override { Text = value.ToString(); }
    void RefreshDisplay() override { NotifyDataChange(); }
    void CommitOnExit() override {
        if (Refuses)
            throw EInvalidOperation(u"refused"_s);
        NotifyUpdateData();
    }
};

class TBoundListBox : public TqvListBox {
public:
    using TqvListBox::TqvListBox;
    TextBinding& Binding() { return static_cast<TextBinding&>(DataBinding()); }

protected:
    std::unique_ptr<TqvCustomDataBinding> CreateDataBinding() override {
        return std::make_unique<TextBinding>(this, this);
    }
};

class StyledListBoxTest : public ControlTest {
protected:
    template <class T = TqvListBox>
    T& List(int left = 10) {
        T& list = *Put<T>(left, 10, 121, 97);
        list.Style().LookAndFeel().SetNativeStyle(false);
        for (const char* item : {"Apple", "Banana", "Cherry"})
            list.Items().Add(QString::fromLatin1(item));
        return list;
    }
};

}  // namespace

TEST_F(StyledListBoxTest, SnapsToWholeRows) {
    TqvListBox& list = List();
    Show();
    list.SetIntegralHeight(true);
    EXPECT_EQ(list.Height(), 94);
    EXPECT_EQ(list.InnerListBox().BoundsRect(), (TRect{2, 2, 119, 92}));
    const auto snapped = [&](int height) {
        list.SetHeight(height);
        return list.Height();
    };
    EXPECT_EQ(snapped(5), 14);
    EXPECT_EQ(snapped(54), 54);
    list.SetScrollWidth(500);
    EXPECT_EQ(snapped(97), 91);

    list.SetAlign(Align::Left);
    EXPECT_EQ(list.Height(), form->ClientRect().Height());
    list.SetAlign(Align::None);
    EXPECT_EQ(snapped(list.Height()), list.Height());
    list.SetBounds(10, 10, 121, 97);

    // This width needs a horizontal bar only beside a vertical one.
    list.SetScrollWidth(110);
    EXPECT_EQ(snapped(97), 94);
    EXPECT_EQ(snapped(33), 31);

    list.SetScrollWidth(0);
    list.OnMeasureItem = [](TqvListBox&, int index, int& height) { height = 20 + index; };
    list.SetListStyle(ListStyle::OwnerDrawVariable);
    EXPECT_EQ(snapped(97), 4 + 20 + 21 + 22 + 16);

    list.SetAlign(Align::Left);
    EXPECT_EQ(list.Height(), form->ClientRect().Height());
}

TEST_F(StyledListBoxTest, ReadOnlyTakesTheFocusAndChoosesNothing) {
    TqvListBox& other = List();
    TqvListBox& list = List(140);
    int clicks = 0, presses = 0;
    list.OnClick = [&](TPersistent&) { ++clicks; };
    list.OnMouseDown = [&](auto&&...) { ++presses; };
    Show();
    other.SetFocus();
    list.SetReadOnly(true);
    hand.Click(list, 20, 15);
    EXPECT_TRUE(list.Focused());
    EXPECT_EQ(presses, 1);
    hand.DoubleClick(list, 20, 15);
    for (const QString& key : {u"Down"_s, u"End"_s, u"c"_s, u"Backspace"_s})
        hand.Key(key);
    EXPECT_EQ(list.ItemIndex(), -1);
    EXPECT_EQ(clicks, 0);

    list.SetReadOnly(false);
    hand.Click(list, 20, 25);
    EXPECT_EQ(list.ItemIndex(), 2);
    EXPECT_EQ(list.ItemAtPos({20, 21}, true), 1);
    EXPECT_EQ(list.ItemRect(1), (TRect{2, 12, 119, 22}));
    hand.Key(u"Up"_s);
    EXPECT_EQ(list.ItemIndex(), 1);
    EXPECT_EQ(clicks, 2);
}

TEST_F(StyledListBoxTest, ReadsAndWritesItsBinding) {
    TBoundListBox& list = List<TBoundListBox>();
    TqvListBox& other = List(140);
    int exits = 0;
    list.OnExit = [&](TPersistent&) { ++exits; };
    Show();
    list.Binding().Text = u"Cherry"_s;
    list.SetItems(other.Items());
    EXPECT_EQ(list.ItemIndex(), 2);
    hand.Click(list, 20, 5);
    hand.Key(u"Esc"_s);
    EXPECT_EQ(list.ItemIndex(), 2);

    hand.Key(u"Up"_s);
    list.Binding().Refuses = true;
    std::vector<QString> errors;
    const auto before = SetExceptionHandler([&](const QString& message) { errors.push_back(message); });
    hand.Key(u"Tab"_s);
    SetExceptionHandler(before);
    EXPECT_THAT(errors, ElementsAre(u"refused"_s));
    EXPECT_TRUE(list.Focused());
    EXPECT_EQ(exits, 0);

    list.Binding().Refuses = false;
    hand.Key(u"Tab"_s);
    EXPECT_EQ(list.Binding().Text, u"Banana"_s);
    EXPECT_EQ(exits, 1);

    list.Binding().Text = u"Date"_s;
    list.Binding().RefreshDisplay();
    EXPECT_EQ(list.ItemIndex(), -1);
}

TEST_F(StyledListBoxTest, AVirtualListAsksAndLetsItsOwnerDraw) {
    TqvListBox& list = List();
    list.SetListStyle(ListStyle::VirtualOwnerDraw);
    list.SetCount(1000);
    list.OnDrawItem = [](TqvListBox&, TCanvas& canvas, int index, const TRect& rect, ItemState) {
        canvas.FillRect(rect, index == 501 ? clRed : clBlue);
    };
    Show();
    list.Perform(LB_SETTOPINDEX, 500);
    EXPECT_EQ(list.TopIndex(), 500);
    EXPECT_EQ(PixelOf(list.Picture(), 50, list.ItemRect(501).Top + 3), clRed);
}

TEST_F(StyledListBoxTest, IsWrittenAndReadBack) {
    const StartUp editors(LibraryEditorsStartUp());
    TqvListBox& list = List();
    list.SetName(u"Fruit"_s);
    list.SetListStyle(ListStyle::OwnerDrawFixed);
    list.SetItemHeight(22);
    list.SetIntegralHeight(true);
    list.SetReadOnly(true);
    list.SetSorted(true);
    const QString text = WriteComponent(*form);
    const auto copy = MakeOwned<TForm>();
    ReadComponent(text, *copy);
    const auto& read = dynamic_cast<TqvListBox&>(*copy->FindComponent(u"Fruit"_s));
    EXPECT_EQ(read.Count(), 3);
    EXPECT_EQ(read.Height(), 92);
    EXPECT_TRUE(read.ReadOnly() && read.Sorted());
}

TEST_F(StyledListBoxTest, AHandlerMayEndIt) {
    using Die = const std::function<void()>&;
    const auto click = [&](TqvListBox& list) {
        list.Items().Add(u"a"_s);
        hand.Click(list, 5, 5);
    };
    DieInEach<TqvListBox>({
        {"click", [](TqvListBox& list, Die die) { list.OnClick = [die](auto&&...) { die(); }; }, click},
        {"press while read-only",
         [](TqvListBox& list, Die die) {
             list.SetReadOnly(true);
             list.OnEnter = list.OnClick = [die](auto&&...) { die(); };
             list.OnMouseDown = [die](auto&&...) { die(); };
         },
         click},
        {"measure", [](TqvListBox& list, Die die) { list.OnMeasureItem = [die](auto&&...) { die(); }; },
         [](TqvListBox& list) {
             list.SetIntegralHeight(true);
             list.Items().Add(u"a"_s);
             list.SetListStyle(ListStyle::OwnerDrawVariable);
         }},
    });
}

}  // namespace kwv
