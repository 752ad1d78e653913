#include "tests/library/grid/view/plain_view.h"

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class GridChanges : public PlainViewTest {
protected:
    void Post(TqvGridChange::Kinds kind, TqvGridFocusMove move = {}) {
        TqvGridChange change(kind, &view);
        change.Focus = move;
        view.PostChange(change);
    }
    void PostFour() {
        view.PostRepaintRect({0, 0, 5, 5});
        view.PostRepaintRect({0, 0, 5, 5});
        view.PostLayoutChange();
        Post(TqvGridChange::FocusedRecord);
    }
};

TEST_F(GridChanges, OnlyWhatIsNotCoveredRunsAndTheFocusWithoutTheLock) {
    grid->LockChanges();
    PostFour();
    EXPECT_THAT(view.Executed, IsEmpty());
    grid->UnlockChanges();
    EXPECT_THAT(view.Executed, ElementsAre("layout, locked", "focus"));
    EXPECT_FALSE(grid->IsChangeLocked());
}

TEST_F(GridChanges, CancellingDropsThemButDataNeverWaits) {
    view.BeginUpdate();
    PostFour();
    Post(TqvGridChange::Data);
    view.CancelUpdate();
    grid->UnlockChanges();  // one too many
    view.PostRepaint();
    EXPECT_THAT(view.Executed, ElementsAre("data, locked", "repaint"));
}

TEST_F(GridChanges, TwoMovesOfTheFocusAreOne) {
    grid->LockChanges();
    Post(TqvGridChange::FocusedRecord, {0, 1, 10, 11, false});
    Post(TqvGridChange::FocusedRecord, {1, 2, 11, 12, false});
    grid->UnlockChanges();
    EXPECT_THAT(view.Executed, ElementsAre("focus"));
    EXPECT_EQ(view.LastMove.PreviousRecord, 10);
    EXPECT_EQ(view.LastMove.Record, 12);
}

TEST_F(GridChanges, AMastersLayoutCoversThoseOfAllItsDetails) {
    TPlainView& grandchild = AddView(*AddView(*view.Level()).Level());
    const TqvGridChange of_master(TqvGridChange::Layout, &view), of_detail(TqvGridChange::Layout, &grandchild);
    EXPECT_TRUE(of_detail.IsCoveredBy(of_master));
    EXPECT_FALSE(of_master.IsCoveredBy(of_detail));
    EXPECT_TRUE(of_master.IsCoveredBy(TqvGridChange(TqvGridChange::Size)));
    EXPECT_FALSE(TqvGridChange(TqvGridChange::Layout).IsCoveredBy(of_master));
}

TEST_F(GridChanges, OneThatThrowsLeavesTheOthersToRunAndTheGridUnlocked) {
    view.OnExecute = [&] {
        view.OnExecute = nullptr;
        throw EInvalidOperation(u"no"_s);
    };
    view.BeginUpdate();
    PostFour();
    EXPECT_THROW(view.EndUpdate(), EInvalidOperation);
    EXPECT_THAT(view.Executed, ElementsAre("layout, locked", "focus"));
    EXPECT_FALSE(grid->IsChangeLocked() || view.IsUpdateLocked());
}

TEST_F(GridChanges, TheLayoutOfSettingsWaitsUntilSomebodyLooks) {
    using enum TqvViewChangeKind;
    Show();
    Settle();
    const auto layouts_by = [&](const std::function<void()>& work) {
        view.Layouts = 0;
        work();
        return view.Layouts;
    };
    const auto change_settings = [&] {
        for (const TqvViewChangeKind kind : {Size, Layout, Properties, Size})
            view.Changed(kind);
    };
    EXPECT_EQ(layouts_by(change_settings), 0);
    EXPECT_EQ(layouts_by([&] { view.GetHitTest({}); }), 1);
    EXPECT_EQ(layouts_by([&] { view.GetHitTest({}); }), 0);
    change_settings();
    EXPECT_EQ(layouts_by([&] { Settle(); }), 1);

    change_settings();
    const auto look_while_locked = [&] {
        grid->LockChanges();
        view.Changed(Layout);
        view.GetHitTest({});
        grid->CancelChanges();
    };
    EXPECT_EQ(layouts_by(look_while_locked), 0);
    EXPECT_EQ(layouts_by([&] { view.Site(); }), 1);  // for what was changed before
    change_settings();
    EXPECT_EQ(layouts_by([&] { Post(TqvGridChange::FocusedRecord); }), 1);  // which may scroll
    change_settings();
    EXPECT_EQ(layouts_by([&] { const Updating update(view); }), 1);  // who begins one may look in it
}

TEST_F(GridChanges, ACancelledUpdateLeavesTheLayoutThatHadWaitedBefore) {
    Show();
    Settle();
    view.Changed(TqvViewChangeKind::Size);
    grid->LockChanges();
    Settle();
    view.Layouts = 0;
    grid->CancelChanges();
    Settle();
    EXPECT_EQ(view.Layouts, 1);
}

TEST_F(GridChanges, AHandlerThatAnswersEachLayoutWithAChangeLetsTheProgramRest) {
    Show();
    Settle();
    const std::function<void()> changes[] = {
        [&] { view.Changed(TqvViewChangeKind::Size); },
        [&] { view.OnKeyDown = [](auto&&...) {}; },
    };
    for (const auto& change : changes) {  // neither the stack overflows nor does the loop go on for ever
        view.Layouts = 0;
        grid->OnLayoutChanged = [&](auto&&...) { change(); };
        change();
        Settle();
        EXPECT_GT(view.Layouts, 0);
        grid->OnLayoutChanged = nullptr;
        Settle();
    }
}

TEST_F(GridChanges, AViewThatDiesTakesItsChangesAndItsLockAlong) {
    view.BeginUpdate();
    PostFour();
    Release(&view);
    EXPECT_THAT(view.Executed, IsEmpty());
    EXPECT_FALSE(grid->IsChangeLocked());
    EXPECT_THAT(grid->Views(), IsEmpty());
}

TEST_F(GridChanges, PaintingThatALockRefusedIsMadeUpFor) {
    Show();
    view.BeginUpdate();
    grid->SetWidth(210);
    view.Site().SetWidth(210);
    Settle();
    view.CancelUpdate();
    EXPECT_EQ(view.Site().PixelAt(12, 12), clRed);
}

}  // namespace kwv
