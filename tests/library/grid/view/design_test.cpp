// A grid in a form designer.
#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/details/details_site.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/options/options_customize.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using testing::ElementsAre;

struct Designer : IqvGridDesignController {
    std::vector<const TPersistent*> Selected;
    int Modifications = 0, StructureChanges = 0;

    bool IsObjectSelected(const TPersistent& object) const override {
        return std::ranges::count(Selected, &object) > 0;
    }
    void SelectObjects(const std::vector<TPersistent*>& objects, Selecting how) override {
        if (how == Selecting::Replace)
            Selected.clear();
        Selected.insert(Selected.end(), objects.begin(), objects.end());
    }
    void UnselectObject(TPersistent& object) override { std::erase(Selected, &object); }
    void DesignerModified() override { ++Modifications; }
    void NotifyDesignChange() override { ++StructureChanges; }
};

class DesignedGrid : public SampleGrid {
protected:
    DesignedGrid() {
        grid->DesignController = designer;
        form->SetDesigning(true);
        view->OptionsView().SetFooter(true);
        qty->Summary().SetFooterKind(TqvSummaryKind::Sum);
        Settle();
    }

    Designer designer;
};

TEST_F(DesignedGrid, APressSelectsWhatItHits) {
    EXPECT_EQ(HitAt(2, 50).Code, TqvGridHitCode::DesignSelector);
    EXPECT_EQ(HitAt(18, 66).Code, TqvGridHitCode::Cell) << "beside the triangle";
    EXPECT_EQ(ColorAt(2, 50), Rgb(255, 213, 141));
    const QImage unselected = Site().Picture();

    Click(150, 40);
    Click(240, 290, Shift::Shift);
    EXPECT_THAT(designer.Selected, ElementsAre(city, &Data().Summary().FooterSummaryItems()[0]));
    EXPECT_EQ(city->SortOrder(), TqvDataSortOrder::None);
    const auto is_framed = [&](const TRect& cell) {
        return PartOf(Site().Picture(), cell) != PartOf(unselected, cell);
    };
    EXPECT_TRUE(is_framed({100, 32, 200, 48}) && is_framed({200, 280, 264, 300}));
    EXPECT_FALSE(is_framed({0, 32, 100, 48}));

    Click(2, 50);
    EXPECT_THAT(designer.Selected, ElementsAre(view));
    EXPECT_THAT(ColorAt(2, 50), testing::AnyOf(Rgb(157, 193, 228), Rgb(103, 158, 214)));
    EXPECT_FALSE(is_framed({100, 32, 100, 16}));
}

TEST_F(DesignedGrid, WhatIsPickedInADetailIsItsPatterns) {
    auto& pattern = grid->CreateView<TqvGridTableView>();
    pattern.OptionsView().SetGroupByBox(false);
    pattern.OptionsView().SetFooter(true);
    TqvGridColumn& column = pattern.CreateColumn();
    column.Summary().SetFooterKind(TqvSummaryKind::Count);
    TqvGridLevel& level = view->Level()->Add();
    level.SetGridView(&pattern);
    city->SetGroupIndex(0);

    TqvCustomGridView* const detail = view->ViewData().GetRecordDetailView(level);
    ASSERT_TRUE(detail && detail != &pattern && detail->IsVisible());
    Settle();
    hand.Keys = Shift::Shift;
    for (const TPoint at : {TPoint{30, 8}, {30, detail->Site().Height() - 10}, {2, 18}})
        hand.Click(detail->Site(), at.X, at.Y);
    EXPECT_THAT(designer.Selected,
                ElementsAre(&column, &pattern.DataController().Summary().FooterSummaryItems()[0], &pattern));
}

TEST_F(DesignedGrid, ATabSelectsItsLevel) {
    view->Level()->SetCaption(u"People"_s);
    grid->Levels().Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Top);
    Settle();
    TqvGridLevelTabControl& tabs = *grid->DetailsSiteViewInfo()->TabControl();
    const QImage unselected = tabs.Picture();
    hand.Click(tabs, 15, 10);
    EXPECT_THAT(designer.Selected, ElementsAre(view->Level()));
    EXPECT_NE(tabs.Picture(), unselected);

    Click(150, 40);
    EXPECT_EQ(tabs.Picture(), unselected);
}

TEST_F(DesignedGrid, TheQuickPopupSelectsColumnsToo) {
    view->OptionsCustomize().SetColumnsQuickCustomization(true);
    Click(5, 40);
    const TPoint below_header = Site().ClientToScreen({0, 48});
    hand.Click(below_header + TPoint{35, 8});
    EXPECT_THAT(designer.Selected, ElementsAre(name));
}

TEST_F(DesignedGrid, TakesTheMouseOnlyWhereThereIsSomethingToDesign) {
    const std::pair<TPoint, bool> cases[] = {
        {{2, 50}, true},    {{150, 40}, true},  {{100, 40}, true},
        {{240, 290}, true}, {{50, 290}, false}, {{150, 75}, false},
    };
    for (const auto& [at, is_own] : cases) {
        EXPECT_EQ(Site().Perform({.Msg = CM_DESIGNHITTEST, .At = at}) != 0, is_own) << at.X << ", " << at.Y;
    }
}

TEST_F(DesignedGrid, TellsTheDesignerOfChanges) {
    hand.Drag(Site(), {100, 40}, {140, 40});
    EXPECT_EQ(name->Width(), 140);
    EXPECT_EQ(designer.Modifications, 1);

    TqvGridLevel& level = grid->Levels().Add();
    EXPECT_GT(std::exchange(designer.StructureChanges, 0), 0);
    view->SetName(u"People"_s);
    EXPECT_EQ(designer.StructureChanges, 1);

    designer.Selected = {city, &level, qty};
    Release(city);
    Release(&level);
    EXPECT_THAT(designer.Selected, ElementsAre(qty));

    form->SetDesigning(false);
    view->OptionsView().SetDataRowHeight(30);
    EXPECT_EQ(designer.Modifications, 1);
    EXPECT_EQ(HitAt(2, 50).Code, TqvGridHitCode::Cell);
}

}  // namespace
}  // namespace kwv
