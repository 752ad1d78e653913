// What a held mouse does in a control: drags inside it and to others, scrolling with the middle button, tracking.
#include "library/foundation/controls/cursors.h"
#include "library/foundation/controls/drag_control_object.h"
#include "library/foundation/controls/mouse_tracking.h"
#include "platform/base/clock.h"
#include "tests/library/foundation/controls/scrolled.h"
#include "tests/support/picture.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class MouseOperations : public WindowTest {
protected:
    MouseOperations() {
        form->SetClientSize(400, 300);
        control->SetParent(form.get());
        control->SetBounds(20, 30, 200, 100);
        Show();
        control->Heard.clear();
    }
    ~MouseOperations() override {
        if (Clock::IsHeld())
            Clock::Release();
    }

    TScrolled* control = Create<TScrolled>(form.get());
};

class Drag : public TqvDragAndDropObject {
public:
    Drag(TqvControl& control, Log& log, bool at_once = false)
        : TqvDragAndDropObject(control), log_(log), at_once_(at_once) {}
    bool StartsAtOnce() const override { return at_once_; }
    Event<const std::string& /*what*/> OnMoment;
    Event<> OnQuestion;  // whether it may be dropped here

protected:
    void Tell(const std::string& what) {
        log_.push_back(what);
        OnMoment(what);
    }
    void DoBeginDragAndDrop() override { Tell("begin"); }
    void DirtyChanged() override { Tell(IsDirty() ? "erase" : "draw"); }
    void DoDragAndDrop(TPoint at, bool& accepted) override {
        OnQuestion();
        accepted = at.X > 100;
        TqvDragAndDropObject::DoDragAndDrop(at, accepted);
        Tell(std::to_string(PreviousPoint().X) + " to " + std::to_string(at.X));
    }
    void DoEndDragAndDrop(bool accepted) override { Tell(accepted ? "done" : "given up"); }

private:
    Log& log_;
    bool at_once_;
};

struct Holder : IqvCaptureHolder {
    void CaptureLost() override { ++Lost; }
    int Lost = 0;
};

}  // namespace

TEST_F(MouseOperations, DragInsideTheControl) {
    const auto press = [&](bool at_once) {
        control->NextDrag = std::make_unique<Drag>(*control, log, at_once);
        hand.Move(*control, 50, 50);
        log.clear();
        hand.Press();
    };
    Desk& desk = Desk::Get();
    press(false);
    hand.Move(*control, 54, 50);
    EXPECT_EQ(TakeLog(), Log{}) << "still a click";
    hand.Move(*control, 60, 50);
    EXPECT_EQ(desk.ScreenCursor(), crNoDrop);
    hand.Move(*control, 120, 50);
    EXPECT_EQ(desk.ScreenCursor(), crDrag);
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("begin", "60 to 60", "60 to 120", "erase", "done"));
    EXPECT_EQ(desk.ScreenCursor(), crDefault);
    EXPECT_FALSE(control->DragAndDropObject());

    press(true);
    hand.Key(u"A"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("begin", "erase", "given up")) << "by any key";
    hand.Release();

    press(true);
    desk.CancelCapture();
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("begin", "erase", "given up"));

    press(true);
    static_cast<Drag&>(*control->DragAndDropObject()).OnQuestion = [&] { desk.CancelCapture(); };
    hand.Move(*control, 60, 50);
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("begin", "erase", "given up", "50 to 60")) << "nothing is drawn afterwards";
    EXPECT_EQ(desk.ScreenCursor(), crDefault);
}

TEST_F(MouseOperations, ClickAControlThatMovesWithTheFocus) {
    Add("other", 250, 30)->SetFocus();
    control->OnEnter = [&](TPersistent&) { control->SetLeft(control->Left() - 15); };
    control->NextDrag = std::make_unique<Drag>(*control, log);
    TPoint pressed;
    control->OnMouseDown = [&](TControl&, MouseButton, ShiftState, int x, int y) { pressed = {x, y}; };
    hand.Move(*control, 50, 50);
    hand.Press();
    EXPECT_EQ(pressed, (TPoint{65, 50}));
    hand.Move(*control, 66, 50);
    EXPECT_EQ(control->DragDropPhase(), TqvControl::DragPhase::Starting) << "the mouse has hardly moved";
    hand.Release();
}

TEST_F(MouseOperations, EndWithTheirControl) {
    for (const char* const last : {"begin", "60 to 60", "erase", "done"}) {
        auto drag = std::make_unique<Drag>(*control, log);
        drag->OnMoment = [&](const std::string& what) {
            if (what == last)
                Release(std::exchange(control, nullptr));
        };
        control->NextDrag = std::move(drag);
        hand.Drag(*control, {50, 50}, {70, 50});
        EXPECT_FALSE(control) << last;
        EXPECT_EQ(Desk::Get().ScreenCursor(), crDefault) << last;
        control = Create<TScrolled>(form.get());
        control->SetParent(form.get());
        control->SetBounds(20, 30, 200, 100);
        Settle();
    }
}

TEST_F(MouseOperations, RunADragThatCodeHasBegun) {
    hand.Move(*Add("elsewhere", 250, 30), 5, 5);
    hand.Press();
    log.clear();
    Log drag;
    control->RunDragAndDrop(std::make_unique<Drag>(*control, drag));
    hand.Move(*control, 150, 50);
    hand.Release();
    EXPECT_THAT(drag, ElementsAre("begin", "235 to 150", "erase", "done"));
    EXPECT_FALSE(Desk::Get().Capture());
}

TEST_F(MouseOperations, OfferTheWheelToHandlersBeforeScrolling) {
    control->OnMouseWheel = [&](TControl&, ShiftState, int delta, TPoint, bool&) {
        log.push_back(std::to_string(delta));
    };
    control->OnMouseWheelUp = [&](TControl&, ShiftState, TPoint, bool& handled) { handled = true; };
    control->OnMouseWheelDown = [&](TControl&, ShiftState, TPoint, bool&) { log.push_back("down"); };
    hand.Move(*control, 50, 50);
    hand.Wheel(-1);
    hand.Wheel(1);
    EXPECT_THAT(log, ElementsAre("-120", "down", "120"));
    EXPECT_EQ(control->Rows.Position, 3);
}

TEST_F(MouseOperations, HoldTheMouseForAPart) {
    Holder first, second;
    control->SetCaptureHolder(&first);
    EXPECT_TRUE(control->MouseCapture());
    control->SetCaptureHolder(&second);
    EXPECT_EQ(first.Lost, 1);
    EXPECT_TRUE(control->MouseCapture());
    Desk::Get().CancelCapture();
    EXPECT_EQ(second.Lost, 1);
    {
        Holder gone;
        control->SetCaptureHolder(&gone);
    }
    EXPECT_EQ(control->CaptureHolder(), nullptr);
    control->SetCaptureHolder(nullptr);
    EXPECT_FALSE(control->MouseCapture()) << "it is let go, though its holder has died";
}

// --- drags to other controls

TEST_F(MouseOperations, TellAClickFromADrag) {
    struct Row {
        const char* What;
        std::function<void()> Do;
        bool Drags, Clicks;
    };
    const Row rows[] = {
        {"release", [] {}, false, true},
        {"near, then release", [&] { hand.Move(*control, 46, 50); }, false, true},
        {"away", [&] { hand.Move(*control, 44, 50); }, true, false},
        {"Esc",
         [&] {
             hand.Key(u"Esc"_s);
             hand.Move(*control, 70, 50);
         },
         false, true},
    };
    control->SetDragMode(DragMode::Automatic);
    int keys = 0;
    control->OnKeyDown = [&](TWinControl&, int&, ShiftState) { ++keys; };
    control->SetKeys(DLGC_WANTALLKEYS);
    for (const Row& row : rows) {
        SCOPED_TRACE(row.What);
        hand.Move(*control, 50, 50);
        hand.Press();
        control->Heard.clear();
        row.Do();
        EXPECT_EQ(Desk::Get().Dragged() != nullptr, row.Drags);
        hand.Release();
        EXPECT_EQ(std::ranges::count(control->Heard, "click"), row.Clicks);
        EXPECT_FALSE(control->IsDragging());
    }
    EXPECT_EQ(keys, 1) << "Esc is passed on";

    SetMouseManner({{}, 50});
    Hand quick;  // clicks, and drags at once
    quick.Move(*control, 50, 50);
    quick.Press();
    quick.Release();
    quick.Press();
    quick.Move(*control, 44, 50);
    EXPECT_TRUE(control->IsDragging());
    quick.Release();
    SetMouseManner({});
}

TEST_F(MouseOperations, DragToAnotherControlByItself) {
    TWitness* const target = Add("target", 250, 30);
    TPersistent* dropped = nullptr;
    TCursor cursor = crDefault;
    target->OnDragOver = [&](TControl&, TPersistent&, TPoint, DragState, bool& accept) { accept = true; };
    target->OnDragDrop = [&](TControl&, TPersistent& source, TPoint) {
        const auto* const object = dynamic_cast<TqvDragControlObject*>(&source);
        dropped = object ? object->Control() : nullptr;
    };
    control->SetDragMode(DragMode::Automatic);
    hand.Move(*control, 50, 50);
    control->Heard.clear();
    hand.Press();
    hand.Move(*control, 70, 50);
    TPoint hot_spot;
    const QImage picture = Desk::Get().Dragged()->DragPicture(hot_spot);
    EXPECT_EQ(picture.size(), PartOf(control->Picture(), {0, 0, 30, 10}).size()) << "it is as sharp as the control";
    EXPECT_EQ(PixelOf(picture, 29, 9), ColorToRGB(clHighlight));
    EXPECT_EQ(picture.pixelColor(9, 9).alpha(), 0) << "the colour of its lower left corner is no part of it";
    hand.Keys = Shift::Ctrl;
    hand.Move(*target, 10, 10);
    cursor = Desk::Get().ScreenCursor();
    hand.Release();
    EXPECT_EQ(dropped, control);
    EXPECT_EQ(cursor, IsRealDisplay() ? crDrag : crDragCopy) << "there no key is held";
    EXPECT_EQ(std::ranges::count(control->Heard, "before"), 1) << "the press was an ordinary one, too";
    hand.Keys = {};

    control->MayDrag = false;
    hand.Move(*control, 50, 50);
    hand.Press();
    hand.Move(*control, 70, 50);
    EXPECT_FALSE(control->IsDragging());
    hand.Release();
}

// --- the middle button

TEST(ContentScrolling, IsFasterFurtherAway) {
    struct Row {
        TPoint Offset;
        bool Horizontally, Vertically;
        ScrollDirection Direction;
        int Speed;
    };
    // clang-format off
    constexpr Row rows[] = {
        {{13, 13}, true, true, ScrollDirection::None, 0},      {{0, 14}, true, true, ScrollDirection::Down, 1},
        {{0, -19}, true, true, ScrollDirection::Up, 2},        {{0, 68}, true, true, ScrollDirection::Down, 11},
        {{0, 69}, true, true, ScrollDirection::Down, 12},      {{0, 500}, true, true, ScrollDirection::Down, 12},
        {{-30, 20}, true, true, ScrollDirection::Left, 4},     {{30, 30}, true, true, ScrollDirection::Down, 4},
        {{500, 0}, false, true, ScrollDirection::None, 0},     {{30, 500}, true, false, ScrollDirection::Right, 4},
    };
    // clang-format on
    for (const Row& row : rows) {
        const ContentScrolling scrolling = ScrollingAt(row.Offset, row.Horizontally, row.Vertically);
        EXPECT_EQ(scrolling.Direction, row.Direction) << row.Offset.X << ", " << row.Offset.Y;
        EXPECT_EQ(scrolling.Speed, row.Speed) << row.Offset.X << ", " << row.Offset.Y;
    }
}

TEST_F(MouseOperations, ScrollTheContentUntilTheNextPress) {
    Clock::Hold(QDateTime::currentDateTime());
    TWitness* const other = Add("other", 250, 30);
    InNextLoop([&] {
        hand.Release(MouseButton::Middle);  // a click: it goes on
        EXPECT_EQ(Desk::Get().ShownCursor(), crVerScroll);
        hand.Move(*control, 50, 50 + 14);
        EXPECT_EQ(Desk::Get().ShownCursor(), crDownScroll);
        Clock::Advance(480);
        EXPECT_EQ(control->Rows.Position, 2);
        hand.Move(*control, 50, 50 + 100);
        Clock::Advance(200);
        EXPECT_EQ(control->Rows.Position, 12);
        control->Heard.clear();
        log.clear();
        hand.Click(*other, 5, 5);
    });
    hand.Move(*control, 50, 50);
    hand.Press(MouseButton::Middle);
    EXPECT_EQ(Desk::Get().LoopDepth(), 0);
    EXPECT_EQ(TakeLog(), Log{}) << "the click reaches nobody";
    EXPECT_EQ(Desk::Get().ShownCursor(), crDefault);
    EXPECT_EQ(control->Heard, Log{"leave"});
    Clock::Advance(1000);
    EXPECT_EQ(control->Rows.Position, 12);
    EXPECT_FALSE(control->MouseCapture());
    hand.Click(*other, 5, 5);
    EXPECT_THAT(TakeLog(), testing::Contains("other click"));
}

TEST_F(MouseOperations, ScrollTheContentWhileTheButtonIsHeld) {
    const std::function<void()> endings[] = {
        [&] {
            hand.Move(*control, 50, 90);
            hand.Release(MouseButton::Middle);
        },
        [&] { hand.Key(u"Esc"_s); },
        [&] { Release(std::exchange(control, nullptr)); },
    };
    std::vector<int> keys;
    form->KeyPreview = true;
    form->OnKeyDown = [&](TWinControl&, int& key, ShiftState) { keys.push_back(key); };
    for (const auto& ending : endings) {
        InNextLoop(ending);
        hand.Move(*control, 50, 50);
        hand.Press(MouseButton::Middle);
        EXPECT_EQ(Desk::Get().LoopDepth(), 0);
        hand.Release(MouseButton::Middle);
    }
    EXPECT_THAT(keys, ElementsAre(VK_ESCAPE)) << "it goes on, and closes a dialog, say";
}

TEST_F(MouseOperations, DontScrollWhatThePressHasTakenAway) {
    const std::function<void()> endings[] = {
        [&] { control->SetEnabled(false); },
        [&] { control->SetVisible(false); },
        [&] { hand.Release(MouseButton::Middle); },  // while a dialog was open, say
        [&] { Release(std::exchange(control, nullptr)); },
    };
    for (const auto& ending : endings) {
        control->SetEnabled(true);
        control->SetVisible(true);
        control->OnMouseDown = [&](auto&&...) { ending(); };
        hand.Move(*control, 50, 50);
        hand.Press(MouseButton::Middle);  // it would wait here
        hand.Release(MouseButton::Middle);
    }
}

TEST_F(MouseOperations, PostAMoveUnlessTheMouseIsCaptured) {
    std::vector<int> moves;
    control->OnMouseMove = [&](TControl&, ShiftState, int x, int) { moves.push_back(x); };
    control->PostMouseMoveAt({7, 7});
    Settle();
    control->SetMouseCapture(true);
    control->PostMouseMoveAt({8, 8});
    Settle();
    control->SetMouseCapture(false);
    EXPECT_THAT(moves, ElementsAre(7));
}

TEST_F(MouseOperations, PostNoMoveToWhatAnotherWindowCovers) {
    int moves = 0;
    hand.Move(*control, 50, 50);
    control->OnMouseMove = [&](auto&&...) { ++moves; };
    const auto refresh = [&] {
        control->PostMouseMove();
        Settle();
        return std::exchange(moves, 0);
    };
    EXPECT_EQ(refresh(), 1);
    const auto card = MakeOwned<TForm>();
    card->SetBounds(form->Left(), form->Top(), 400, 300);
    card->Show();
    SettleActive();
    hand.Move(*card, 100, 100);
    moves = 0;
    EXPECT_EQ(refresh(), 0);
}

// What a program shows while the mouse is over a control stays there, and is told once for each way.
TEST_F(MouseOperations, TellOfTheWayOntoAChild) {
    auto* const outer = Create<TqvControl>(form.get());
    outer->SetParent(form.get());
    outer->SetBounds(20, 150, 200, 100);
    auto* const inner = Create<TWitness>(outer, u"inner"_s, log);
    inner->SetParent(outer);
    inner->SetBounds(50, 20, 50, 20);
    std::vector<std::string> heard;
    outer->OnMouseEnter = [&](TPersistent&) { heard.push_back("enter"); };
    outer->OnMouseLeave = [&](TPersistent&) { heard.push_back("leave"); };
    hand.Move(*outer, 5, 5);
    hand.Move(*inner, 5, 5);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("enter", "leave", "enter"));
    hand.Move(*form, 5, 5);
    EXPECT_THAT(heard, ElementsAre("leave"));
}

// --- tracking, cursors

TEST_F(MouseOperations, TellWhenTheMouseHasLeftAPlace) {
    Clock::Hold(QDateTime::currentDateTime());
    int left = 0;
    MouseTracking tracking;
    const auto start = [&] {
        hand.Move(*control, 50, 50);
        tracking.Start(control, {40, 40, 60, 60}, [&] { ++left; });
        tracking.Start(control, {40, 40, 60, 60}, [&] { left += 100; });
        Clock::Advance(50);
    };
    start();
    EXPECT_EQ(left, 0);
    hand.Move(*control, 60, 50);
    Clock::Advance(50);
    EXPECT_EQ(left, 1);
    EXPECT_FALSE(tracking.IsActive());

    start();
    control->SetEnabled(false);
    Clock::Advance(50);
    EXPECT_EQ(left, 2);
    control->SetEnabled(true);

    start();
    Release(std::exchange(control, nullptr));
    Clock::Advance(50);
    EXPECT_EQ(left, 3);

    tracking.Start(nullptr, {0, 0, 5, 5}, [&] { ++left; }, [](TPoint) { return true; });
    Clock::Advance(50);
    EXPECT_EQ(left, 3) << "the place itself answers";
    tracking.Stop();

    auto ended_by_itself = std::make_unique<MouseTracking>();
    ended_by_itself->Start(nullptr, {0, 0, 5, 5}, [&] { ended_by_itself.reset(); });
    Clock::Advance(50);
    EXPECT_FALSE(ended_by_itself);
}

TEST(Cursors, NestTheHourglass) {
    Desk& desk = Desk::Get();
    desk.SetScreenCursor(crDrag);
    {
        const HourglassCursor outer;
        {
            const HourglassCursor inner;
        }
        EXPECT_EQ(desk.ScreenCursor(), crHourGlass);
    }
    EXPECT_EQ(desk.ScreenCursor(), crDrag);
    desk.SetScreenCursor(crDefault);
}

}  // namespace kwv
