#include "library/foundation/containers/inner_list_box.h"

#include "platform/base/clock.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

using Kind = ScrollBarKind;

// A frame with a list in it, which writes down what it is told.
class TFramedList : public TqvContainer {
public:
    explicit TFramedList(TComponent* owner) : TqvContainer(owner) {}

    TqvCustomInnerListBox* List = nullptr;
    Log Heard;
    Event<const std::string& /*what*/> OnMoment;  // may end it

protected:
    void Initialize() override {
        TqvContainer::Initialize();
        List = &CreateInnerControl<TqvCustomInnerListBox>();
    }
    void Tell(const std::string& what) {
        Heard.push_back(what);
        OnMoment(what);
    }
    void KeyDown(int& key, ShiftState shift) override {
        const WeakLink<TFramedList> self(this);
        Tell("key " + std::to_string(key));
        if (self)
            TqvContainer::KeyDown(key, shift);
    }
    void KeyPress(QChar& key) override { Tell("character " + std::to_string(key.unicode())); }
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override {
        const WeakLink<TFramedList> self(this);
        Tell("down " + std::to_string(x) + " " + std::to_string(y));
        if (self)
            TqvContainer::MouseDown(button, shift, x, y);
    }
    void MouseUp(MouseButton, ShiftState, int, int) override { Tell("up"); }
    void DoClick() override { Tell("click"); }
    void DblClick() override { Tell("double click"); }
    void FocusChanged() override {
        const WeakLink<TFramedList> self(this);
        Tell(Focused() ? "focus" : "no focus");
        if (self)
            TqvContainer::FocusChanged();
    }
    void DragOver(TPersistent&, TPoint, DragState, bool& accept) override {
        accept = true;
        Tell("over");
    }
    void DragDrop(TPersistent&, TPoint at) override { Tell("drop " + std::to_string(at.X)); }
    void DoStartDrag(TDragObject*& object) override {
        const WeakLink<TFramedList> self(this);
        Tell("drag");
        if (self)
            TqvContainer::DoStartDrag(object);
    }
};

// "aa", "ab", … "ae", "ba", …: five for each letter.
void Fill(TListBox& list, int count = 50) {
    for (int i = 0; i < count; ++i)
        list.Items().Add(QString(QChar(u'a' + i / 5)) + QChar(u'a' + i % 5));
}

class InnerListBox : public ControlTest {
protected:
    InnerListBox() { Clock::Hold(QDateTime::currentDateTime()); }
    ~InnerListBox() override { Clock::Release(); }

    // Seven rows.
    TqvCustomInnerListBox* PutList() {
        auto* const list = Put<TqvCustomInnerListBox>(20, 30, 100, 70);
        Fill(*list);
        return list;
    }
    TFramedList* PutFramed() {
        auto* const framed = Put<TFramedList>(20, 30, 104, 74);
        Fill(*framed->List);
        return framed;
    }
};

std::string Selection(const TListBox& list) {
    std::string selected;
    for (int i = 0; i < list.Count(); ++i)
        selected += list.Selected(i) ? std::to_string(i) + " " : "";
    return selected;
}

}  // namespace

// --- scroll bars

TEST_F(InnerListBox, AndItsScrollBarMoveTogether) {
    TqvCustomInnerListBox* const list = PutList();
    const TqvScrollBar& bar = list->ScrollBar(Kind::Vertical);
    Show();
    EXPECT_EQ(bar.Values(), (ScrollBarValues{0, 49, 0, 7}));
    EXPECT_EQ(bar.BoundsRect(), (TRect{103, 30, 120, 100}));
    const int thumb = bar.Layout().Thumb.Top + 2;
    const struct {
        const char* What;
        std::function<void()> Do;
        int Top;
    } steps[] = {
        {"arrow", [&] { hand.Click(bar, 8, 66); }, 1},
        {"page", [&] { hand.Click(bar, 8, 50); }, 8},
        {"wheel on the list", [&] { hand.Move(*list, 5, 5), hand.Wheel(-1); }, 11},
        {"wheel on the bar", [&] { hand.Move(bar, 8, 5), hand.Wheel(1); }, 8},
        {"End", [&] { hand.Key(u"End"_s); }, 43},
        {"Up, out of view", [&] { hand.Key(u"Home"_s); }, 0},
        {"thumb to the end", [&] { hand.Drag(bar, {8, thumb}, {8, 69}); }, 43},
        {"thumb to the start", [&] { hand.Drag(bar, {8, bar.Layout().Thumb.Top + 2}, {8, 0}); }, 0},
        {"program", [&] { list->SetTopIndex(20); }, 20},
    };
    for (const auto& [what, act, top] : steps) {
        act();
        EXPECT_EQ(list->TopIndex(), top) << what;
        EXPECT_EQ(bar.Position(), top) << what;
    }
}

TEST_F(InnerListBox, TakesItsBarsAlong) {
    TqvCustomInnerListBox* const list = PutList();
    const TqvScrollBar& bar = list->ScrollBar(Kind::Vertical);
    Show();
    list->SetBounds(40, 50, 100, 70);
    EXPECT_EQ(bar.BoundsRect(), (TRect{123, 50, 140, 120}));
    list->SetEnabled(false);
    EXPECT_FALSE(bar.Enabled());
    list->SetTopIndex(3);
    EXPECT_FALSE(bar.Enabled());
    list->SetEnabled(true);
    EXPECT_TRUE(bar.Enabled());

    list->SetVisible(false);
    EXPECT_FALSE(bar.Visible());
    list->SetVisible(true);
    EXPECT_TRUE(bar.Visible());
    list->SetParent(Put<TqvControl>(0, 0, 200, 150));
    EXPECT_EQ(bar.Parent(), list->Parent());
    EXPECT_TRUE(bar.Visible());

    list->Items().BeginUpdate();
    list->Items().Clear();
    EXPECT_TRUE(bar.Visible()) << "until the end of the update";
    list->Items().EndUpdate();
    EXPECT_FALSE(bar.Visible());
}

TEST_F(InnerListBox, HasASquareBetweenItsBarsInTheColourOfItsLook) {
    TFramedList* const framed = PutFramed();
    TqvCustomInnerListBox& list = *framed->List;
    list.LookAndFeel().SetNativeStyle(false);
    Show();
    EXPECT_TRUE(list.GetSizeGripRect().IsEmpty());
    list.SetScrollWidth(300);
    const TRect square = list.GetSizeGripRect();
    EXPECT_EQ(square, (TRect{list.Width() - 17, list.Height() - 17, list.Width(), list.Height()}));
    for (const auto kind : {TqvLookAndFeelKind::Standard, TqvLookAndFeelKind::Office11}) {
        list.LookAndFeel().SetKind(kind);
        const TColor color = ColorToRGB(list.LookAndFeel().Painter().Color(PainterColor::SizeGripArea));
        Settle();
        EXPECT_EQ(PixelOf(list.Picture(), square.Left + 5, square.Top + 5), color);
    }
    hand.Click(list.ScrollBar(Kind::Horizontal), 70, 8);
    EXPECT_LT(list.ItemRect(0).Left, 0);
}

// --- typing

TEST_F(InnerListBox, FindsWhatIsTyped) {
    TqvCustomInnerListBox* const list = PutList();
    int clicks = 0;
    list->OnClick = [&](TPersistent&) { ++clicks; };
    Show();
    const struct {
        int Pause;
        QString Typed;
        int Found;
        // clang-format off
    } steps[] = {
        {0, u"a"_s, 0},   {499, u"b"_s, 1}, {500, u"b"_s, 5}, {100, u"C"_s, 7},
        {100, u"x"_s, 7}, {100, u"\b"_s, 7}, {100, u"\b"_s, 5}, {100, u"\b"_s, 0},
    };
    // clang-format on
    for (const auto& [pause, typed, found] : steps) {
        Clock::Advance(pause);
        typed == u"\b" ? hand.Key(u"Backspace"_s) : hand.Type(typed);
        EXPECT_EQ(list->ItemIndex(), found) << typed.toStdString();
    }
    EXPECT_EQ(clicks, 7) << "one for each that was found";
    hand.Key(u"Esc"_s);
    hand.Key(u"Ctrl+A"_s);
    EXPECT_EQ(list->ItemIndex(), 0);

    list->Items().Clear();
    hand.Type(u"a"_s);
    hand.Key(u"Backspace"_s);
    EXPECT_EQ(list->ItemIndex(), -1);
    EXPECT_EQ(clicks, 7);
}

TEST_F(InnerListBox, TakesBackAWholeCharacter) {
    TqvCustomInnerListBox* const list = Put<TqvCustomInnerListBox>(20, 30, 100, 70);
    for (const QString& text : {u"b"_s, u"ax"_s, u"a\U0001F600"_s, u"ae\u0301"_s})
        list->Items().Add(text);
    Show();
    for (const auto& [typed, found] : {std::pair(u"\U0001F600"_s, 2), {u"e\u0301"_s, 3}}) {
        hand.Type(u"a"_s + typed);
        EXPECT_EQ(list->ItemIndex(), found);
        hand.Key(u"Backspace"_s);
        EXPECT_EQ(list->ItemIndex(), 1) << "the first that begins with a";
        Clock::Advance(500);
    }
}

TEST_F(InnerListBox, ASpaceMarksAnItemAndOnlyGoesOnWithASearch) {
    TqvCustomInnerListBox* const list = Put<TqvCustomInnerListBox>(20, 30, 100, 70);
    for (const QString& text : {u"row"_s, u"row 1"_s, u"row 2"_s})
        list->Items().Add(text);
    list->SetMultiSelect(true);
    Show();
    hand.Type(u"row 2"_s);
    EXPECT_EQ(Selection(*list), "2 ");
    Clock::Advance(500);
    hand.Key(u"Space"_s);
    EXPECT_EQ(Selection(*list), "");
    hand.Key(u"Space"_s);
    EXPECT_EQ(Selection(*list), "2 ");
}

// --- its container

TEST_F(InnerListBox, GivesKeysToItsContainerFirst) {
    TFramedList* const framed = PutFramed();
    TqvCustomInnerListBox& list = *framed->List;
    list.OnKeyPress = [&](TWinControl&, QChar& key) { log.push_back("list " + std::to_string(key.unicode())); };
    TWitness* const next = Add("next", 150, 30);
    Show();
    framed->SetFocus();
    EXPECT_TRUE(list.Focused());
    framed->Heard.clear();
    log.clear();

    hand.Type(u"b"_s);
    EXPECT_THAT(std::exchange(framed->Heard, {}), ElementsAre("key 66", "character 98", "click"));
    EXPECT_THAT(TakeLog(), ElementsAre("list 98"));
    hand.Key(u"Return"_s);
    EXPECT_THAT(std::exchange(framed->Heard, {}), ElementsAre("key 13", "character 13"));
    EXPECT_THAT(TakeLog(), ElementsAre());
    EXPECT_EQ(list.ItemIndex(), 5);

    hand.Key(u"Tab"_s);
    EXPECT_THAT(framed->Heard, ElementsAre("key 9", "no focus"));
    EXPECT_TRUE(next->Focused());
    EXPECT_THAT(TakeLog(), ElementsAre("next got focus from ", "next enter"));
}

TEST_F(InnerListBox, TellsItsContainerOfMouseAndFocus) {
    TFramedList* const framed = PutFramed();
    framed->OnContextPopup = [&](TControl&, TPoint at, bool& handled) {
        framed->Heard.push_back("menu " + std::to_string(at.X) + " " + std::to_string(at.Y));
        handled = true;
    };
    Show();
    Desk::Get().SetFocus(Add("other", 150, 30));
    EXPECT_EQ(framed->List->BoundsRect().TopLeft(), (TPoint{2, 2}));
    framed->Heard.clear();
    hand.Click(*framed->List, 5, 25, MouseButton::Right);
    EXPECT_THAT(std::exchange(framed->Heard, {}), ElementsAre("down 7 27", "up", "menu 7 27")) << "no focus";
    hand.Click(*framed->List, 5, 25);
    EXPECT_THAT(std::exchange(framed->Heard, {}), ElementsAre("focus", "down 7 27", "click", "up"));
    framed->SetFocus();
    EXPECT_THAT(framed->Heard, ElementsAre());
}

TEST_F(InnerListBox, DragsWhatIsSelected) {
    TFramedList* const framed = PutFramed();
    TqvCustomInnerListBox& list = *framed->List;
    framed->SetDragMode(DragMode::Automatic);
    list.SetMultiSelect(true);
    auto* const target = Add("target", 150, 30);
    std::string dropped;
    target->OnDragOver = [](auto&, auto&, auto, auto, bool& accept) { accept = true; };
    target->OnDragDrop = [&](auto&&...) { dropped = Selection(list); };
    Show();

    const auto drag = [&](int row) {
        hand.Move(list, 5, 10 * row + 5);
        hand.Press();
        hand.Move(list, 5, 10 * row + 9);  // not yet a drag, nor another choice
        hand.Move(list, 5, 10 * row + 15);
        hand.Move(*target, 5, 5);
        hand.Release();
        return std::exchange(dropped, {});
    };
    EXPECT_EQ(drag(2), "2 ");
    hand.Click(list, 5, 15);
    hand.Keys = Shift::Shift;
    hand.Click(list, 5, 35);
    hand.Keys = {};
    EXPECT_EQ(Selection(list), "1 2 3 ");
    EXPECT_EQ(drag(2), "1 2 3 ");
    EXPECT_EQ(Selection(list), "1 2 3 ");

    hand.Keys = Shift::Ctrl;
    hand.Click(list, 5, 25);
    EXPECT_EQ(Selection(list), "1 3 ");
    hand.Keys = {};
    hand.Click(list, 5, 15);
    EXPECT_EQ(Selection(list), "1 ") << "nothing was dragged";
}

// --- death

TEST_F(InnerListBox, MayEndInAnyHandler) {
    using List = TqvCustomInnerListBox;
    using Die = std::function<void()>;
    std::vector<std::pair<const char*, std::function<void(List & list, Die die)>>> deaths{
        {"enter", [](List& list, Die die) { list.OnEnter = [die](auto&) { die(); }; }},
        {"exit", [](List& list, Die die) { list.OnExit = [die](auto&) { die(); }; }},
        {"mouse down", [](List& list, Die die) { list.OnMouseDown = [die](auto&&...) { die(); }; }},
        {"mouse move", [](List& list, Die die) { list.OnMouseMove = [die](auto&&...) { die(); }; }},
        {"mouse up", [](List& list, Die die) { list.OnMouseUp = [die](auto&&...) { die(); }; }},
        {"list clicked", [](List& list, Die die) { list.OnClick = [die](auto&) { die(); }; }},
        {"dragged over", [](List& list, Die die) { list.OnDragOver = [die](auto&&...) { die(); }; }},
        {"dropped", [](List& list, Die die) { list.OnDragDrop = [die](auto&&...) { die(); }; }},
        {"list key", [](List& list, Die die) { list.OnKeyDown = [die](auto&&...) { die(); }; }},
        {"list key up", [](List& list, Die die) { list.OnKeyUp = [die](auto&&...) { die(); }; }},
        {"list character", [](List& list, Die die) { list.OnKeyPress = [die](auto&&...) { die(); }; }},
    };
    for (const char* const moment : {"focus", "no focus", "down 7 17", "click", "up", "drag", "over", "drop 62",
                                     "key 40", "character 98", "key 9"})
        deaths.push_back({moment, [moment](List& list, Die die) {
                              static_cast<TFramedList*>(list.Container())->OnMoment = [=](const std::string& what) {
                                  if (what == moment)
                                      die();
                              };
                          }});
    TWitness* const next = Add("next", 150, 30);
    for (const auto& [where, prepare] : deaths)
        for (const bool only_list : {true, false}) {
            const WeakLink<TFramedList> framed(PutFramed());
            const WeakLink<List> list(framed->List);
            framed->SetDragMode(DragMode::Automatic);
            Show();
            next->SetFocus();
            prepare(*list, [=] { Release(only_list ? static_cast<TComponent*>(list.Get()) : framed.Get()); });
            hand.Click(*list, 5, 15);
            if (list)
                hand.Drag(*list, {5, 5}, {60, 5});
            for (const auto& key : {u"Down"_s, u"B"_s, u"Tab"_s})
                hand.Key(key);
            EXPECT_FALSE(list) << where;
            Release(framed.Get());
            Settle();
        }
}

TEST_F(InnerListBox, MayEndWhileItScrollsOrSearches) {
    DieInEach<TqvCustomInnerListBox>({
        {"click", [](auto& list, auto die) { list.OnClick = [die](auto&) { die(); }; },
         [&](TqvCustomInnerListBox& list) {
             Fill(list);
             list.SetFocus();
             hand.Type(u"b"_s);
         }},
        {"search",
         [](auto& list, auto die) { list.OnDataFind = [die](auto&, auto&, int& found) { found = 1, die(); }; },
         [&](TqvCustomInnerListBox& list) {
             list.SetListStyle(ListStyle::Virtual);
             list.SetCount(9);
             list.SetFocus();
             hand.Type(u"b"_s);
         }},
        {"painting", [](auto& list, auto die) { list.OnDrawItem = [die](auto&&...) { die(); }; },
         [&](TqvCustomInnerListBox& list) {
             Fill(list);
             hand.Drag(list.ScrollBar(Kind::Vertical), {8, 20}, {8, 30});
         }},
    });
}

}  // namespace kwv
