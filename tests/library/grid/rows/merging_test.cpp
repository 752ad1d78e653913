// Sorted by City the rows are Li and Bo in Wuhan, An and Cy in Xian, and Di in Yulin.
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_selection.h"
#include "tests/library/grid/rows/sample_rows.h"

namespace kwv {

namespace {

using testing::ElementsAre;

class Merging : public SampleRows {
protected:
    Merging() {
        city->SetSortOrder(TqvDataSortOrder::Ascending);
        city->Options().SetCellMerging(true);
    }
    // The rows below which City has a line.
    std::vector<int> Lines() const {
        std::vector<int> rows;
        for (int row = 0; row < 5; ++row)
            if (ColorAt(150, CellAt(row, name).Bounds().Bottom - 1) == LineColor())
                rows.push_back(row);
        return rows;
    }
};

}  // namespace

TEST_F(Merging, MakesOneCellOfEqualOnes) {
    Controller().SetFocusedRowIndex(4);
    EXPECT_THAT(Lines(), ElementsAre(1, 3, 4));
    EXPECT_EQ(ColorAt(50, 67), LineColor());
    EXPECT_EQ(DrawnPart(PartOf(Site().Picture(), {100, 48, 199, 87})).Height(), 7) << "one text";

    SetText(1, city, "Wuhan");
    EXPECT_THAT(Lines(), ElementsAre(2, 3, 4));
    EXPECT_EQ(CellAt(0, city).Bounds(), (TRect{100, 48, 200, 108}));
    RowAt(1).ClearCellMerging();
    EXPECT_EQ(CellAt(0, city).Bounds(), (TRect{100, 48, 200, 68}));

    view->OptionsView().SetRowSeparatorWidth(2);
    EXPECT_THAT(Lines(), ElementsAre(0, 1, 2, 3, 4));
}

TEST_F(Merging, FollowsTheHandlerButEndsAtAGroup) {
    city->OnCompareValuesForCellMerging = [](auto&, auto*, auto&, auto*, auto&, bool& are_equal) { are_equal = true; };
    view->PostLayoutChange();
    EXPECT_EQ(CellAt(0, city).MergedCells().size(), 4U);
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    EXPECT_EQ(CellAt(1, city).MergedCells().size(), 1U);
    EXPECT_FALSE(CellAt(4, city).IsMerged());
}

TEST_F(Merging, ShowsTheSelectionOfAnyOfItsRows) {
    Controller().SetFocusedItem(name);
    for (const int row : {3, 2, 4, 1, 0}) {
        Controller().SetFocusedRowIndex(row);
        EXPECT_EQ(ColorAt(150, 100) == SelectionColor(), row == 2 || row == 3) << row;
        EXPECT_EQ(ColorAt(150, 120), ColorAt(150, 100)) << row;
        EXPECT_TRUE(LooksFresh()) << row;
    }
}

TEST_F(Merging, IsPaintedWhereverItIsOutOfDateAndTakesTheClicksOfItsRows) {
    TColor color = clWhite;
    city->OnCustomDrawCell = [&](auto&, TCanvas& canvas, auto&, bool&) { canvas.Brush.Color = color; };
    Settle();
    color = clYellow;
    Site().InvalidateRect({140, 115, 160, 125});
    EXPECT_EQ(ColorAt(150, 120), clYellow);

    EXPECT_EQ(HitAt(150, 120).RowIndex, 3);
    view->OnCellClick = [&](auto&, TqvGridTableDataCellViewInfo& cell, auto&&...) {
        log.push_back(std::to_string(cell.GridRecord().Index()));
    };
    Click(150, 120);
    EXPECT_THAT(log, ElementsAre("2"));
    EXPECT_EQ(Controller().FocusedRowIndex(), 2);
}

}  // namespace kwv
