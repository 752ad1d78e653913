// The base of the library's controls: when its scroll bars show, and what a press does.
#include "tests/library/foundation/controls/scrolled.h"

#include "platform/windows/menu.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

using Kind = ScrollBarKind;

class Controls : public WindowTest {
protected:
    Controls() {
        form->SetClientSize(400, 300);
        control->SetParent(form.get());
        control->SetBounds(20, 30, 200, 100);
        Show();
        control->Heard.clear();
    }
    // Visible and enabled, visible and disabled, hidden.
    std::string BarsOf(const TScrolled& scrolled) {
        std::string seen;
        for (const Kind kind : {Kind::Horizontal, Kind::Vertical}) {
            const TqvControlScrollBar& bar = *scrolled.ScrollBar(kind);
            seen += !bar.Visible() ? '-' : bar.Enabled() ? (kind == Kind::Horizontal ? 'H' : 'V') : 'x';
        }
        return seen;
    }
    std::string Bars() { return BarsOf(*control); }

    TScrolled* control = Create<TScrolled>(form.get());
};

}  // namespace

TEST_F(Controls, ShowTheBarsTheyNeed) {
    constexpr ScrollBarInfo fits{.Max = 9, .Page = 10}, larger{.Max = 10, .Page = 10};
    constexpr ScrollBarInfo fits_but_stays{.Max = 9, .Page = 10, .MayHide = false};
    constexpr ScrollBarInfo never{.Max = 99, .Page = 10, .MayShow = false};
    constexpr ScrollBarInfo empty{.Max = -1, .Page = 0};
    struct Row {
        ScrollBarInfo Rows, Columns;
        ScrollStyle Allowed;
        const char* Bars;
    };
    const Row rows[] = {
        {larger, fits, ScrollStyle::Both, "-V"},         {larger, larger, ScrollStyle::Both, "HV"},
        {larger, larger, ScrollStyle::Horizontal, "H-"}, {larger, larger, ScrollStyle::None, "--"},
        {fits_but_stays, fits, ScrollStyle::Both, "-x"}, {never, larger, ScrollStyle::Both, "H-"},
        {empty, empty, ScrollStyle::Both, "--"},         {{.Max = 99, .Page = -4}, fits, ScrollStyle::Both, "-V"},
    };
    for (const Row& row : rows) {
        control->Rows = row.Rows;
        control->Columns = row.Columns;
        control->SetScrollBars(row.Allowed);
        control->UpdateScrollBars();
        EXPECT_EQ(Bars(), row.Bars);
    }
}

TEST_F(Controls, KeepTheBarsAtTheirEdges) {
    control->Columns = {.Max = 50, .Page = 10};
    control->UpdateScrollBars();
    EXPECT_EQ(control->GetClientBounds(), (TRect{0, 0, 183, 83}));
    EXPECT_EQ(control->ScrollBar(Kind::Vertical)->BoundsRect(), (TRect{183, 0, 200, 83}));
    EXPECT_EQ(control->ScrollBar(Kind::Horizontal)->BoundsRect(), (TRect{0, 83, 183, 100}));
    const TControl* const corner = control->ControlAtPos({190, 90}, true);
    EXPECT_TRUE(corner && control->IsInternalControl(*corner));

    Create<TWitness>(control, u"child"_s, log)->SetParent(control);
    control->SetBounds(20, 30, 150, 80);
    EXPECT_EQ(control->ScrollBar(Kind::Vertical)->BoundsRect(), (TRect{133, 0, 150, 63}));
    EXPECT_TRUE(control->IsInternalControl(*control->Controls().back())) << "above all others";
    control->LookAndFeel().SetNativeStyle(false);
    control->SetHasBorder(true);
    const int border = control->Painter().ControlBorderWidth();
    EXPECT_EQ(control->GetClientBounds(), (TRect{border, border, 133 - border, 63 - border}));
}

TEST_F(Controls, KeepTheirOwnColourInTheNativeLook) {
    auto before = SetVisualStyle(std::make_unique<RecordingStyle>());
    control->SetColor(clRed);
    EXPECT_EQ(control->PixelAt(50, 50), clRed);
    SetVisualStyle(std::move(before));
}

// The content wraps: with the bar there is nothing to scroll, without it there is.
TEST_F(Controls, EndAFlipOfTheBars) {
    control->OnLayout = [this] { control->Rows.Max = control->IsScrollBarVisible(Kind::Vertical) ? 5 : 99; };
    control->UpdateScrollBars();
    EXPECT_EQ(Bars(), "-x");
    control->SetWidth(210);
    EXPECT_EQ(Bars(), "-x");

    // The same, but it is laid out only when its bounds have changed.
    control->OnLayout = [this] { control->Rows.Max = control->ScrollBar(Kind::Vertical)->Visible() ? 5 : 99; };
    control->UpdateScrollBars();
    EXPECT_EQ(Bars(), "-x");
    int calls = 0;
    control->OnLayout = [&] {
        control->Rows.Max = ++calls % 2 ? 5 : 99;
        control->Columns.Max = calls % 3 ? 5 : 99;
    };
    control->UpdateScrollBars();
    EXPECT_LT(calls, 50);

    // Here the content is laid out anew once, and then needs none for good.
    control->Columns.Max = control->Rows.Max = 5;
    control->OnLayout = {};
    control->UpdateScrollBars();
    calls = 0;
    control->OnLayout = [&] { control->Rows.Max = ++calls <= 2 ? 99 : 5; };
    control->UpdateScrollBars();
    EXPECT_EQ(Bars(), "--");
}

TEST_F(Controls, HideTwoBarsThatOnlyNeedEachOther) {
    control->CountsPixels = true;
    control->Rows = {.Max = 99, .Page = 83};
    control->Columns = {.Max = 199, .Page = 183};
    control->UpdateScrollBars();
    EXPECT_EQ(Bars(), "--");
    control->Rows.Max = 100;
    control->UpdateScrollBars();
    EXPECT_EQ(Bars(), "HV");
}

TEST_F(Controls, WaitWhileTheBarsAreLocked) {
    control->UnlockScrollBars();
    control->LockScrollBars();
    control->LockScrollBars();
    control->Rows.Max = 5;
    control->UpdateScrollBars();
    control->UnlockScrollBars();
    EXPECT_EQ(Bars(), "-V");
    control->UnlockScrollBars();
    EXPECT_EQ(Bars(), "--");
}

TEST_F(Controls, ScrollWithBarAndWheel) {
    hand.Click(*control->ScrollBar(Kind::Vertical), 8, 95);
    EXPECT_EQ(control->Rows.Position, 1);
    EXPECT_TRUE(control->Focused());
    hand.Move(*control, 50, 50);
    hand.Wheel(-2);
    EXPECT_EQ(control->Rows.Position, 7);
    hand.Wheel(1);
    EXPECT_EQ(control->Rows.Position, 4);
    SystemMetrics& metrics = Desk::Get().Metrics;
    const SystemMetrics before = std::exchange(metrics, {.WheelScrollLines = -1});
    hand.Wheel(-1);
    EXPECT_EQ(control->Rows.Position, 14);
    EXPECT_EQ(control->ScrollBar(Kind::Vertical)->Position(), 14);
    metrics.ScrollBarWidth = 25;
    Desk::Get().TellSettings(WM_SETTINGCHANGE, SETTING_METRICS);
    EXPECT_EQ(control->ScrollBar(Kind::Vertical)->BoundsRect(), (TRect{175, 0, 200, 100}));
    metrics = before;
}

// --- presses

TEST_F(Controls, TakeTheFocusWithAPress) {
    TWitness* const other = Add("other", 250, 30);
    other->SetFocus();
    hand.Move(*other, 5, 5);
    control->Heard.clear();
    hand.Click(*control, 50, 50);
    EXPECT_THAT(control->Heard, ElementsAre("enter", "focus", "before", "click"));

    // A control that doesn't let go keeps the focus, and the press counts for nothing.
    other->SetFocus();
    control->Heard.clear();
    other->OnLeave = [] { throw EAbort(); };
    hand.Click(*control, 50, 50);
    EXPECT_TRUE(other->Focused());
    EXPECT_EQ(std::ranges::count(control->Heard, "before") + std::ranges::count(control->Heard, "click"), 0);

    control->FocusWhenClicked = false;
    control->Heard.clear();
    hand.Click(*control, 50, 50);
    EXPECT_THAT(control->Heard, ElementsAre("before", "click")) << "where no focus was asked for, none is refused";
    other->OnLeave = {};
}

TEST_F(Controls, KnowFarPlaces) {
    control->SetBounds(-38900, 30, 40000, 100);
    TPoint pressed;
    control->OnMouseDown = [&](TControl&, MouseButton, ShiftState, int x, int y) { pressed = {x, y}; };
    hand.Click(*control, 39000, 50);
    EXPECT_EQ(pressed, (TPoint{39000, 50}));
}

TEST_F(Controls, OpenAMenuByKeyAtTheirCorner) {
    TPopupMenu* const menu = Create<TPopupMenu>(form.get());
    menu->Items().Add(u"One"_s);
    control->SetPopupMenu(menu);
    control->SetFocus();
    TPoint opened;
    const MenuRunner before = SetMenuRunner([&](TPopupMenu&, TPoint at) -> TMenuItem* { return opened = at, nullptr; });
    hand.Key(u"Menu"_s);
    SetMenuRunner(before);
    EXPECT_EQ(opened, control->ClientToScreen({0, 0}));
}

TEST_F(Controls, MayEndAtAnyMoment) {
    for (const char* const last : {"focus", "before", "click", "enter", "leave", "scroll", "cancel"}) {
        SCOPED_TRACE(last);
        TScrolled* const doomed = Create<TScrolled>(form.get());
        doomed->SetParent(form.get());
        doomed->SetBounds(20, 150, 200, 100);
        Settle();
        const WeakLink<TScrolled> alive(doomed);
        doomed->OnMoment = [&](const std::string& what) {
            if (what == last)
                Release(doomed);
        };
        hand.Click(*doomed, 50, 50);
        if (alive)
            hand.Click(*alive->ScrollBar(Kind::Vertical), 8, 90);
        if (alive) {
            hand.Move(*doomed, 50, 50);
            hand.Wheel(-1);
        }
        if (alive)
            alive->Perform(WM_CANCELMODE);
        hand.Move(*control, 5, 5);
        EXPECT_FALSE(alive);
    }
}

}  // namespace kwv
