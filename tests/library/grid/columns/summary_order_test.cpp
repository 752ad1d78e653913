#include "library/grid/columns/column_summary.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using GroupsBySummary = SampleGrid;

TEST_F(GroupsBySummary, FollowTheSumAsItChanges) {
    city->SetGroupIndex(0);
    qty->Summary().SetGroupKind(TqvSummaryKind::Sum);
    qty->Summary().SetSortByGroupSummary(true);
    EXPECT_EQ(Rows(), "[Yulin] [Wuhan] [Xian]");

    view->ViewData().Row(0).SetExpanded(true);
    Controller().SetFocusedRowIndex(1);
    qty->Focus();
    hand.Type(u"99"_s);
    hand.Key(u"Return"_s);
    Data().Post();
    EXPECT_EQ(Rows(), "[Wuhan] [Xian] [Yulin] Di");
}

TEST_F(GroupsBySummary, WithEqualCountsKeepTheOrderOfTheirValues) {
    city->SetGroupIndex(0);
    city->SetSortOrder(TqvDataSortOrder::Descending);
    qty->Summary().SetGroupFooterKind(TqvSummaryKind::Count);
    qty->Summary().SetSortByGroupFooterSummary(true);
    EXPECT_EQ(Rows(), "[Xian] [Wuhan] [Yulin]");
    qty->Summary().SetSortByGroupFooterSummary(false);
    EXPECT_EQ(Rows(), "[Yulin] [Xian] [Wuhan]");
}

}  // namespace
}  // namespace kwv
