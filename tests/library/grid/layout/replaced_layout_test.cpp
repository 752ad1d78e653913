// Handlers that are asked for a text or a style, and change the very layout that is being made for it.
#include "library/grid/options/options_view.h"
#include "library/grid/styles/table_view_styles.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

using ReplacedLayout = SampleGrid;

TEST_F(ReplacedLayout, UngroupsWhileGroupsGetTheirTexts) {
    name->SetGroupIndex(0);
    city->SetGroupIndex(1);
    name->OnGetDataText = [this, done = false](auto&&...) mutable {
        if (!std::exchange(done, true))
            Controller().UngroupAllColumns();
    };
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    Settle();
    EXPECT_EQ(Rows(), "Cy Li Di Bo An");
}

TEST_F(ReplacedLayout, ShowsTheIndicatorWhileAGroupIsMeasured) {
    city->SetGroupIndex(0);
    view->Styles().OnGetGroupStyle = [this](auto&&...) { view->OptionsView().SetIndicator(true); };
    view->OptionsView().SetGroupRowHeight(30);
    EXPECT_EQ(view->OptionsView().GroupRowHeight(), 30);
}

TEST_F(ReplacedLayout, ScrollsWhileCellsComeIntoView) {
    for (int column = 0; column < 10; ++column)
        AddColumn("C");
    Settle();
    view->Styles().OnGetContentStyle = [this, done = false](auto&&...) mutable {
        if (!std::exchange(done, true))
            Controller().SetLeftPos(80);
    };
    for (int press = 0; press < 5; ++press)
        hand.Key(u"Right"_s);
    Settle();
}

}  // namespace kwv
