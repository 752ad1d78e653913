#include "library/grid/options/options_selection.h"
#include "library/grid/options/preview.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/view/grid_cursors.h"
#include "platform/system/settings_store.h"
#include "tests/library/grid/drags/dragging_grid.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

class GridSizing : public DraggingGrid {
protected:
    // What the picture has in other colours than that one.
    TRect DifferenceTo(const QImage& other) const {
        const QImage picture = Site().Picture();
        QRect changed;
        for (int y = 0; y < Site().Height(); ++y)
            for (int x = 0; x < Site().Width(); ++x)
                if (PixelOf(picture, x, y) != PixelOf(other, x, y))
                    changed |= QRect(x, y, 1, 1);
        return TRect::FromQt(changed);
    }
    TRect RowBounds(int row) const { return view->ViewData().GetRecord(row).ViewInfo()->Bounds(); }
};

TEST_F(GridSizing, AColumnTakesTheWidthThatItsEdgeIsDraggedTo) {
    const auto nothing = [] {};
    const struct {
        const char* What;
        std::function<void()> Prepare;
        int From, To;
        std::array<int, 3> Widths;
    } cases[] = {
        // clang-format off
        {"wider",            nothing,                                              99, 139, {140, 100, 64}},
        {"below its least",  nothing,                                              99,   0, { 20, 100, 64}},
        {"not at all",       nothing,                                              99,  99, {100, 100, 64}},
        {"the second",       nothing,                                             202, 192, {100,  90, 64}},
        {"behind an indent", [&] { qty->SetGroupIndex(0); },                      117, 157, {140, 100, 64}},
        {"sharing the view", [&] { view->OptionsView().SetColumnAutoWidth(true); }, 152, 399, {360,  20, 20}},
        // clang-format on
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.What);
        test.Prepare();
        Drag({test.From, InHeader}, {test.To, InRows});
        EXPECT_EQ((std::array{name->Width(), city->Width(), qty->Width()}), test.Widths);
        EXPECT_EQ(log.size(), test.From == test.To ? 0u : 1u);
        EXPECT_EQ(view->SortedItemCount(), 0);
        BeginAnew();
    }
}

TEST_F(GridSizing, GoesOnWhereAProgramMovesTheColumn) {
    Carry({99, InHeader}, {109, InHeader});
    name->SetIndex(1);
    Settle();
    hand.Move(Site(), 239, InHeader);
    hand.Release();
    EXPECT_EQ(name->Width(), 140);
}

TEST_F(GridSizing, EndsWithTheArrangementInWhichItWasBegun) {
    const QTemporaryDir folder;
    TIniStore store(folder.filePath(u"state.ini"_s));
    view->StoringName = u"Table"_s;
    view->StoreTo(store);
    Carry({99, InHeader}, {139, InHeader});
    view->RestoreFrom(store);
    EXPECT_EQ(Controller().SizingColumn(), nullptr);
    hand.Release();
    EXPECT_EQ(name->Width(), 100);
}

TEST_F(GridSizing, ADoubleClickOnTheEdgeStillFitsTheColumn) {
    hand.DoubleClick(Site(), 99, InHeader);
    EXPECT_LT(name->Width(), 60);
    EXPECT_EQ(log, Log{"sized Name"});
}

TEST_F(GridSizing, TheMarkFollowsTheMouseAndLeavesNothingBehind) {
    FillTo(100);
    view->OptionsView().SetFooter(true);
    const QImage before = Site().Picture();
    Carry({99, InHeader}, {139, InRows});
    EXPECT_EQ(Controller().SizingColumn(), name);
    EXPECT_EQ(Desk::Get().ScreenCursor(), GridHorzSizeCursor);
    EXPECT_EQ(DifferenceTo(before), (TRect{139, 32, 140, 279}));

    Controller().ScrollRecords(Way::Forward, 2);
    MoveTo({-30, InRows});
    Controller().ScrollRecords(Way::Backward, 2);
    EXPECT_EQ(DifferenceTo(before), (TRect{19, 32, 20, 279}));

    hand.Key(u"Esc"_s);
    hand.Release();
    EXPECT_TRUE(DifferenceTo(before).IsEmpty());
    EXPECT_EQ(name->Width(), 100);
    EXPECT_EQ(Controller().SizingColumn(), nullptr);
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(GridSizing, ARowIsSizedInTheIndicatorWithoutWhatStandsBelowItsCells) {
    TqvGridTableOptionsView& options = view->OptionsView();
    options.SetIndicator(true);
    EXPECT_EQ(HitAt(5, 87).Code, TqvGridHitCode::RowIndicator);
    Customize().SetDataRowSizing(true);
    for (const int y : {83, 84, 91, 92})
        EXPECT_EQ(HitAt(5, y).Code == TqvGridHitCode::RowSizingEdge, y == 84 || y == 91) << y;

    const QImage before = Site().Picture();
    Carry({5, 90}, {5, 100});
    EXPECT_EQ(DifferenceTo(before), (TRect{12, 97, 400, 98}));
    hand.Release();
    EXPECT_EQ(options.DataRowHeight(), 30);
    EXPECT_EQ(Controller().FocusedRowIndex(), 0);

    options.SetRowSeparatorWidth(3);
    view->Preview().SetColumn(city);
    view->Preview().SetVisible(true);
    const int edge = RowBounds(0).Bottom;
    Drag({5, edge}, {5, edge + 5});
    EXPECT_EQ(options.DataRowHeight(), 35);
    EXPECT_EQ(RowBounds(0).Bottom, edge + 5);

    Drag({5, edge + 5}, {5, 0});
    EXPECT_EQ(options.DataRowHeight(), options.CheckDataRowHeight(1));
    hand.DoubleClick(Site(), 5, RowBounds(0).Bottom);
    EXPECT_EQ(options.DataRowHeight(), 0);

    view->OptionsSelection().SetMultiSelect(true);
    Controller().SelectAll();
    const int selected = Controller().SelectedRecordCount(), below = RowBounds(0).Bottom;
    Drag({5, below}, {5, below + 5});
    EXPECT_GT(options.DataRowHeight(), 0);
    EXPECT_EQ(Controller().SelectedRecordCount(), selected);
}

TEST_F(GridSizing, GroupRowsHaveAnOptionAndAHeightOfTheirOwn) {
    view->OptionsView().SetIndicator(true);
    Customize().SetDataRowSizing(true);
    city->SetGroupIndex(0);
    const TRect row = RowBounds(0);
    EXPECT_EQ(HitAt(5, row.Bottom).Code, TqvGridHitCode::RowIndicator);
    Customize().SetGroupRowSizing(true);
    Drag({5, row.Bottom}, {5, row.Bottom + 9});
    EXPECT_EQ(RowBounds(2).Height(), row.Height() + 9);
    EXPECT_EQ(view->OptionsView().DataRowHeight(), 20);
}

}  // namespace
}  // namespace kwv
