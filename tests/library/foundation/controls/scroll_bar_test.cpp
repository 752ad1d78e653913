// A scroll bar under the mouse, and where its parts are.
#include "library/foundation/controls/scroll_bar.h"

#include "platform/base/clock.h"
#include "platform/objects/object_text.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

using Kind = ScrollBarKind;

class ScrollBars : public WindowTest {
protected:
    ScrollBars() {
        bar->SetKind(Kind::Vertical);
        bar->SetParent(form.get());
        bar->SetBounds(20, 0, 17, 200);
        bar->LargeChange = 10;
        bar->SetScrollValues({0, 100, 50, 10});
        bar->OnScroll = [this](TqvScrollBar&, ScrollCode code, int& position) {
            codes.push_back(code);
            if (on_scroll)
                on_scroll(position);
        };
        form->SetBounds(300, 80, 300, 300);
        Show();
    }

    TqvScrollBar* bar = Create<TqvScrollBar>(form.get());
    std::vector<ScrollCode> codes;
    std::function<void(int&)> on_scroll;
};

}  // namespace

TEST(ScrollBarLayout, FollowsValuesAndLength) {
    struct Row {
        const char* What;
        int Length;
        ScrollBarValues Values;
        bool Enabled;
        int Arrow, ThumbFrom, ThumbTo;  // the same twice: no thumb
    };
    const Row rows[] = {
        {"a page of ten", 200, {0, 100, 50, 10}, true, 17, 99, 115},
        {"at its end", 200, {0, 100, 91, 10}, true, 17, 167, 183},
        {"a position behind the last page", 200, {0, 100, 100, 10}, true, 17, 167, 183},
        {"all is seen", 200, {0, 100, 0, 100}, true, 17, 17, 181},
        {"no page", 200, {0, 100, 100, 0}, true, 17, 166, 183},
        {"the shortest thumb", 200, {0, 100000, 0, 1}, true, 17, 17, 25},
        {"negative values", 200, {-100, 0, -50, 10}, true, 17, 99, 115},
        {"without an end", 200, {0, INT_MAX, INT_MAX, 10}, true, 17, 175, 183},
        {"all numbers", 200, {INT_MIN, INT_MAX, 0, 0}, true, 17, 92, 109},
        {"disabled", 200, {0, 100, 50, 10}, false, 17, 0, 0},
        {"no room for a thumb", 40, {0, 100, 50, 10}, true, 17, 0, 0},
        {"shorter than two arrows", 20, {0, 100, 50, 10}, true, 10, 0, 0},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.What);
        const auto lay_out = [&](Kind kind, TSize size) {
            return LayOutScrollBar(kind, size, row.Values, row.Enabled, 8);
        };
        const ScrollBarLayout vertical = lay_out(Kind::Vertical, {17, row.Length});
        const ScrollBarLayout horizontal = lay_out(Kind::Horizontal, {row.Length, 17});
        EXPECT_EQ(vertical.FirstArrow, (TRect{0, 0, 17, row.Arrow}));
        EXPECT_EQ(vertical.SecondArrow, (TRect{0, row.Length - row.Arrow, 17, row.Length}));
        EXPECT_EQ(vertical.Thumb.IsEmpty(), row.ThumbFrom == row.ThumbTo);
        if (vertical.Thumb.IsEmpty())
            continue;
        EXPECT_EQ(vertical.Thumb, (TRect{0, row.ThumbFrom, 17, row.ThumbTo}));
        EXPECT_EQ(horizontal.Thumb, (TRect{row.ThumbFrom, 0, row.ThumbTo, 17}));
    }
}

TEST_F(ScrollBars, RefuseARangeThatIsNoneAndKeepTheirValues) {
    constexpr ScrollBarValues Refused[] = {{0, 100, 0, 101}, {1, 0, 0, 0}, {0, 100, 0, -1}};
    for (const ScrollBarValues& values : Refused)
        EXPECT_THROW(bar->SetScrollValues(values), EInvalidOperation);
    EXPECT_EQ(bar->Values(), (ScrollBarValues{0, 100, 50, 10}));
    bar->SetScrollValues({0, 100, 500, 100});
    EXPECT_EQ(bar->Position(), 100);
}

TEST_F(ScrollBars, ReachBothEndsOfTheLongestRange) {
    bar->SetScrollValues({INT_MIN, INT_MAX, 0, 0});
    hand.Move(*bar, 8, 100);
    hand.Press();
    hand.Move(*bar, 8, 190);
    EXPECT_EQ(bar->Position(), INT_MAX);
    hand.Move(*bar, 8, 10);
    EXPECT_EQ(bar->Position(), INT_MIN);
    hand.Release();
}

TEST_F(ScrollBars, RepeatTheStepOfAHeldArrow) {
    Clock::Hold(QDateTime::currentDateTime());
    std::vector<int> steps;
    int now = 0;
    on_scroll = [&](int&) { steps.push_back(now); };
    hand.Move(*bar, 8, 190);
    hand.Press();
    for (now = 1; now <= 530; ++now)
        Clock::Advance(1);
    EXPECT_THAT(steps, ElementsAre(0, 400, 460, 520));
    EXPECT_EQ(bar->Position(), 54);

    hand.Move(*bar, 8, 150);  // off the arrow it waits
    Clock::Advance(500);
    EXPECT_EQ(bar->Position(), 54);
    hand.Move(*bar, 8, 190);
    Clock::Advance(60);
    EXPECT_EQ(bar->Position(), 55);
    hand.Release();
    Clock::Advance(500);
    EXPECT_EQ(bar->Position(), 55);
    EXPECT_EQ(codes.back(), ScrollCode::EndScroll);
    Clock::Release();
}

// The pages stop where the thumb has come to the mouse.
TEST_F(ScrollBars, PageUpToTheMouse) {
    Clock::Hold(QDateTime::currentDateTime());
    hand.Move(*bar, 8, 150);
    hand.Press();
    Clock::Advance(2000);
    EXPECT_EQ(bar->Position(), 80);
    hand.Release();
    Clock::Release();
}

TEST_F(ScrollBars, TakeTheThumbAlongAndPutItBackFromFarAway) {
    bar->SetScrollValues({0, 100000, 50000, 10000});
    hand.Move(*bar, 8, 105);
    hand.Press();
    hand.Release();
    EXPECT_EQ(bar->Position(), 50000) << "its place stands for many values; a click chooses none of them";

    hand.Press();
    hand.Move(*bar, 8, 125);
    const int moved = bar->Position();
    EXPECT_NEAR(moved, 62000, 500);
    EXPECT_EQ(bar->Layout().Thumb.Top, 120);
    hand.Move(*bar, 17 + 140, 125);
    EXPECT_EQ(bar->Position(), 50000);
    EXPECT_EQ(bar->Layout().Thumb.Top, 100);
    hand.Move(*bar, 17 + 130, 125);
    EXPECT_EQ(bar->Position(), moved);
    hand.Move(*bar, 8, 230);
    EXPECT_EQ(bar->Position(), 90001) << "the end";
    bar->UnlimitedTracking = true;
    hand.Move(*bar, 17 + 140, 125);
    EXPECT_EQ(bar->Position(), moved);
    hand.Release();
    EXPECT_EQ(bar->Position(), moved);
    EXPECT_THAT(std::vector(codes.end() - 2, codes.end()), ElementsAre(ScrollCode::Position, ScrollCode::EndScroll));
}

// A view that is slow to move waits until the thumb is let go.
TEST_F(ScrollBars, TellWhereTheThumbWasLetGo) {
    int seen = 50;
    bar->OnScroll = [&](TqvScrollBar&, ScrollCode code, int& position) {
        if (code == ScrollCode::Position)
            seen = position;
        position = seen;
    };
    hand.Drag(*bar, {8, 105}, {8, 135});
    EXPECT_EQ(seen, 68);
    EXPECT_EQ(bar->Position(), 68);

    hand.Move(*bar, 8, 135);
    hand.Press();
    hand.Move(*bar, 8, 100);
    bar->SetEnabled(false);  // a bar that has no thumb any more has no say
    EXPECT_EQ(seen, 68);
    hand.Release();
}

TEST_F(ScrollBars, LetTheHandlerChooseWithinTheRange) {
    on_scroll = [](int& position) { position = 7000; };
    bar->ScrollBy(ScrollCode::LineDown);
    EXPECT_EQ(bar->Position(), 100);
    on_scroll = {};
    for (const auto& [code, position] : {std::pair(SB_TOP, 0), {SB_PAGEDOWN, 10}, {SB_LINEUP, 9}, {SB_BOTTOM, 100}}) {
        bar->Perform(CN_VSCROLL, code);
        EXPECT_EQ(bar->Position(), position);
    }
}

TEST_F(ScrollBars, MayEndInAnyHandler) {
    const auto end = [this] { Release(std::exchange(bar, nullptr)); };
    const auto anew = [this] {
        Release(bar);
        bar = Create<TqvScrollBar>(form.get());
        bar->SetKind(Kind::Vertical);
        bar->SetParent(form.get());
        bar->SetBounds(20, 0, 17, 200);
        bar->SetScrollValues({0, 100, 50, 10});
    };
    for (const int y : {8, 60, 105, 150, 190})  // each part
        for (const ScrollCode last : {ScrollCode::LineUp, ScrollCode::Track, ScrollCode::EndScroll}) {
            anew();
            bar->OnScroll = [&](TqvScrollBar&, ScrollCode code, int&) {
                if (code == last)
                    end();
            };
            if (last == ScrollCode::LineUp)
                bar->OnChange = [&](TPersistent&) { end(); };
            hand.Drag(*bar, {8, y}, {8, y + 30});
        }
}

TEST_F(ScrollBars, AreReadWithTheirValuesInAnyOrder) {
    bar->SetScrollValues({500, 900, 700, 300});
    const QString text = WriteComponent(*bar);
    const auto read = MakeOwned<TqvScrollBar>();
    ReadComponent(text, *read);
    EXPECT_EQ(read->Values(), bar->Values());
    EXPECT_EQ(read->BoundsRect(), bar->BoundsRect());
}

}  // namespace kwv
