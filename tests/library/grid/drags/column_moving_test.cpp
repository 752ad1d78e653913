#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/view/grid_cursors.h"
#include "tests/library/grid/drags/dragging_grid.h"
#include "tests/support/longer_runs.h"

namespace kwv {
namespace {

class ColumnMoving : public DraggingGrid {
protected:
    TPoint InBoxOn(int level) const {
        return view->ViewInfo().GroupByBoxViewInfo().Item(level).Bounds().TopLeft() + TPoint{5, 5};
    }
    int HeaderMiddle() const { return view->ViewInfo().HeaderViewInfo().Bounds().Top + 8; }
    // Where the two arrows point, as a rectangle without width. Empty while there are none.
    TRect Marked() const {
        if (!Moving().Arrow(0)->Visible())
            return {};
        const TRect above = InView(*Moving().Arrow(0)), below = InView(*Moving().Arrow(1));
        return {above.Left + above.Width() / 2, above.Bottom, below.Left + below.Width() / 2, below.Top};
    }
};

TEST_F(ColumnMoving, AHeaderGoesWhereItIsDropped) {
    const auto nothing = [] {};
    const auto hiding = [&] { Customize().SetColumnHiding(true); };
    const struct {
        const char* What;
        std::function<void()> Prepare;
        int From;
        TPoint To;
        const char* Columns;
    } cases[] = {
        // clang-format off
        {"behind the next",       nothing,  50, {170, InHeader}, "City Name Qty"},
        {"behind itself",         nothing,  50, {120, InHeader}, "Name City Qty"},
        {"before itself",         nothing, 150, { 70, InHeader}, "Name City Qty"},
        {"to the front",          nothing, 230, { 20, InHeader}, "Qty Name City"},
        {"far behind the last",   nothing,  50, {350, InHeader}, "City Qty Name"},
        {"just below the header", nothing,  50, {170, 62},       "City Name Qty"},
        {"further below",         nothing,  50, {170, 63},       "Name City Qty"},
        {"into the box",          nothing,  50, {170, InBox},    "City Qty | Name"},
        {"away, with hiding",     hiding,   50, {170, InRows},   "City Qty"},
        {"past a hidden one",     [&] { city->SetVisible(false); },            50, {150, InHeader}, "Qty Name"},
        {"one that can't move",   [&] { name->Options().SetMoving(false); },   50, {170, InHeader}, "Name City Qty"},
        {"one that can't group",  [&] { name->Options().SetGrouping(false); }, 50, {170, InBox},    "Name City Qty"},
        {"one that isn't offered", [&] { hiding(), name->SetVisibleForCustomization(false); },
                                            50, {170, InRows},   "Name City Qty"},
        {"the only one",          [&] { hiding(), city->SetVisible(false), qty->SetVisible(false); },
                                            50, {170, InRows},   "Name"},
        // clang-format on
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.What);
        test.Prepare();
        const std::string before = Columns();
        Drag({test.From, InHeader}, test.To);
        EXPECT_EQ(Columns(), test.Columns);
        EXPECT_EQ(log.size(), before == test.Columns ? 0u : 1u);
        EXPECT_EQ(view->SortedItemCount(), 0) << "the release was taken for a click";
        BeginAnew();
    }
}

TEST_F(ColumnMoving, AGroupedColumnChangesItsLevelOrLeavesTheBox) {
    Drag({150, InHeader}, {170, InBox});
    Drag({20, HeaderMiddle()}, {300, InBox});
    EXPECT_EQ(Columns(), "Qty | City Name");

    Drag(InBoxOn(0), InBoxOn(1));  // just behind itself
    EXPECT_EQ(TakeLog(), (Log{"moved City", "moved Name"}));
    Drag(InBoxOn(0), {300, InBox});
    EXPECT_EQ(Columns(), "Qty | Name City");
    Drag(InBoxOn(1), {300, HeaderMiddle()});
    EXPECT_EQ(Columns(), "Qty City | Name");
    Drag(InBoxOn(0), {170, InRows});
    EXPECT_EQ(Columns(), "Name Qty City");
    EXPECT_EQ(TakeLog(), (Log{"moved City", "moved City", "moved Name"}));

    Customize().SetColumnHiding(true);
    name->ChangeGroupIndex(0);
    Drag(InBoxOn(0), {170, InRows});
    EXPECT_EQ(Columns(), "Qty City");
}

TEST_F(ColumnMoving, PictureArrowsAndCursorShowWhatADropWouldDo) {
    Customize().SetColumnFiltering(false);  // its button comes and goes with the mouse
    const TRect header = view->ViewInfo().HeaderViewInfo().Item(0).Bounds();
    const QImage unpressed = PartOf(Site().Picture(), header);
    Carry({50, InHeader}, {52, InHeader});
    EXPECT_FALSE(Controller().IsDragging());

    MoveTo({120, 43});
    EXPECT_EQ(Controller().MovingItem(), name);
    EXPECT_EQ(InView(*Moving().DragImage()), header.MovedBy(70, 3));
    EXPECT_EQ(Moving().DragImage()->Picture(), unpressed);
    EXPECT_EQ(FloatingWindows(), 1);
    EXPECT_EQ(Desk::Get().ScreenCursor(), crArrow);

    MoveTo({170, InHeader});
    EXPECT_EQ(Marked(), (TRect{200, 32, 200, 48}));
    MoveTo({300, InHeader});
    EXPECT_EQ(Marked(), (TRect{264, 32, 264, 48}));
    MoveTo({300, InBox});
    EXPECT_EQ(Marked(), (TRect{6, 8, 6, 24}));
    MoveTo({300, InRows});
    EXPECT_EQ(FloatingWindows(), 1);
    EXPECT_EQ(Desk::Get().ScreenCursor(), GridNoDropCursor);
    Customize().SetColumnHiding(true);
    MoveTo({301, InRows});
    EXPECT_EQ(Desk::Get().ScreenCursor(), GridRemoveCursor);

    hand.Key(u"Esc"_s);
    EXPECT_EQ(FloatingWindows(), 0);
    EXPECT_EQ(Desk::Get().ScreenCursor(), crDefault);
    MoveTo({50, InHeader});
    hand.Release();
    EXPECT_EQ(Columns(), "Name City Qty");
    EXPECT_EQ(view->SortedItemCount(), 0);
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(ColumnMoving, NearAnEdgeTheColumnsScrollUnderTheDrag) {
    city->SetWidth(650);
    Carry({50, InHeader}, {392, InHeader});
    EXPECT_EQ(Marked(), TRect{});
    Clock::Advance(35 * 5);
    EXPECT_EQ(Controller().LeftPos(), 50);
    EXPECT_EQ(Marked().Left, 399) << "the middle of City has passed the mouse, and its end is out of view";
    Clock::Advance(35 * 50);
    EXPECT_EQ(Marked().Left, 400 - 1);
    MoveTo({5, InHeader});
    Clock::Advance(35);
    MoveTo({360, InHeader});
    Clock::Advance(350);
    EXPECT_EQ(Controller().LeftPos(), 814 - 400 - 10);
    EXPECT_EQ(Marked().Left, 346);
    hand.Release();
    EXPECT_EQ(Columns(), "City Name Qty");
}

// On a display these come from outside: tests/support/on_display.sh, with KWV_DRAGS=100.
TEST_F(ColumnMoving, EachOfManyDragsArrivesOnce) {
    const int count = NumberFromOutside("KWV_DRAGS", 4);
    for (int drag = 0; drag < count; ++drag) {
        hand.Drag(Site(), {50, InHeader}, {170, InHeader});
        ASSERT_EQ(TakeLog(), Log{drag % 2 == 0 ? "moved Name" : "moved City"}) << drag;
    }
}

}  // namespace
}  // namespace kwv
