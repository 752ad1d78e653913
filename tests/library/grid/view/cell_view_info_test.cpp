#include "library/grid/view/grid_hints.h"
#include "platform/base/clock.h"
#include "tests/library/grid/view/plain_view.h"

namespace kwv {

using GridCell = PlainViewTest;

TEST_F(GridCell, IsClickedOnlyWhenTheButtonIsReleasedOverIt) {
    Show();
    const WeakLink<TqvCustomGridCellViewInfo> cell = view.GetHitTest({20, 20}).Cell;
    hand.Move(view.Site(), 20, 20);
    EXPECT_EQ(cell->GetState(), TqvGridCellState::Hot);
    hand.Press();
    EXPECT_EQ(cell->GetState(), TqvGridCellState::Pressed);
    hand.Move(view.Site(), 100, 20);
    EXPECT_EQ(cell->GetState(), TqvGridCellState::Hot);
    hand.Release();
    EXPECT_EQ(cell->GetState(), TqvGridCellState::Normal);
    EXPECT_EQ(view.Clicks, 0);

    hand.Click(view.Site(), 20, 20);
    EXPECT_EQ(view.Clicks, 1);
}

TEST_F(GridCell, ANewLayoutEndsItsHitTestsAndHandsItsPressOn) {
    Show();
    const TqvGridHitTest hit = view.GetHitTest({20, 20});
    hand.Move(view.Site(), 20, 20);
    hand.Press();
    view.PostLayoutChange();
    EXPECT_FALSE(hit.Cell);
    EXPECT_EQ(view.Site().CaptureHolder(), view.GetHitTest({20, 20}).Cell.Get());
    hand.Release();
    EXPECT_EQ(view.Clicks, 1);
}

TEST_F(GridCell, ShowsAHintOverATextThatIsCutUntilTheMouseLeaves) {
    Clock::Hold(QDateTime::currentDateTime());
    const GridHints& hints = view.Controller().Hints();
    view.Caption = u"fits"_s;
    view.PostLayoutChange();
    Show();
    hand.Move(view.Site(), 20, 20);
    EXPECT_EQ(hints.Window(), nullptr);

    view.Caption = u"does not fit in"_s;
    view.PostLayoutChange();
    hand.Move(view.Site(), 21, 20);
    Clock::Advance(300);
    Settle();
    ASSERT_NE(hints.Window(), nullptr);
    EXPECT_EQ(&hints.Window()->Class(), &TPlainHint::Info());
    EXPECT_EQ(hints.Window()->Caption(), view.Caption);
    EXPECT_EQ(hints.Window()->ClientToScreen({3, 1}), view.Site().ClientToScreen({12, 12}));
    hand.Click(view.Site(), 22, 18);
    EXPECT_EQ(view.Clicks, 1) << "the mouse goes through the hint";

    hand.Move(view.Site(), 150, 80);
    Clock::Advance(20);
    Settle();
    EXPECT_EQ(hints.Window(), nullptr);
    Clock::Release();
}

TEST_F(GridCell, ALayoutThatAHandlerOutdatesBeginsAnew) {
    int calls = 0;
    view.OnParams = [&] {
        if (++calls == 1)
            view.PostChange(TqvGridChange(TqvGridChange::Data, &view));
    };
    view.PostLayoutChange();
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(view.Layouts, 1) << "the first one stops at the handler";
    EXPECT_THAT(view.Executed, ::testing::Contains("data"));
    EXPECT_TRUE(view.GetHitTest({20, 20}).Cell);
}

TEST_F(GridCell, AHandlerThatOutdatesEveryLayoutDoesNotHangTheProgram) {
    Show();
    view.OnParams = [&] { view.ViewInfo().MarkOutdated(); };
    view.PostLayoutChange();
    Settle();
    EXPECT_EQ(view.GetHitTest({20, 20}).Code, TqvGridHitCode::None);

    view.OnParams = nullptr;
    view.PostRepaint();
    EXPECT_EQ(view.Site().PixelAt(12, 12), clRed);
}

}  // namespace kwv
