#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/indicator_view_info.h"
#include "library/grid/layout/row_footers_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using testing::ElementsAre;

class TableLayout : public SampleGrid {
protected:
    TqvGridTableViewInfo& Layout() const { return view->ViewInfo(); }
    TqvGridTableOptionsView& Options() const { return view->OptionsView(); }
    TqvGridColumnHeaderViewInfo& HeaderOf(const TqvGridColumn* column) const {
        return *Layout().HeaderViewInfo().FindItem(*column);
    }
    TqvGridFooterViewInfo& Footer() const { return Layout().FooterViewInfo(); }
    TqvCustomGridRowViewInfo& Row(int position) const { return Layout().RecordsViewInfo().Item(position); }

    // "107 row 1 City"
    std::string Hit(int x, int y) const {
        const TqvGridHitTest hit = HitAt(x, y);
        return std::to_string(int(hit.Code)) + (hit.RowIndex >= 0 ? " row " + std::to_string(hit.RowIndex) : "") +
               (hit.Item ? " " + hit.Item->Caption().toStdString() : "") + (hit.SummaryItem ? " summary" : "");
    }

    // "63.00 at 17" for each group footer below the row: the text of its first cell, and its left.
    Log FootersOf(int position) const {
        Log texts;
        if (const TqvGridRowFootersViewInfo* const footers = Row(position).FootersViewInfo())
            for (const auto& footer : footers->Items())
                texts.push_back(footer->Item(0).Text.toStdString() + " at " + std::to_string(footer->Bounds().Left));
        return texts;
    }

    std::vector<IndicatorGlyph> Glyphs() const {
        std::vector<IndicatorGlyph> glyphs;
        for (const auto& item : Layout().IndicatorViewInfo().Items())
            if (const auto* const of_row = dynamic_cast<TqvGridIndicatorRowItemViewInfo*>(item.get()))
                glyphs.push_back(of_row->GetIndicatorKind());
        return glyphs;
    }
};

// --- the parts

TEST_F(TableLayout, PartsAndRowsStandBelowOneAnother) {
    EXPECT_EQ(Layout().GroupByBoxViewInfo().Bounds(), (TRect{0, 0, 400, 32}));
    EXPECT_EQ(Layout().HeaderViewInfo().Bounds(), (TRect{0, 32, 264, 48}));
    EXPECT_EQ(Row(0).Bounds(), (TRect{0, 48, 264, 68}));
    const TColor line = ColorToRGB(Layout().GetGridLineColor());
    for (const int x : {99, 199, 263}) {
        EXPECT_EQ(ColorAt(x, 80), line) << x;
        EXPECT_NE(ColorAt(x - 1, 80), line) << x;
    }
    EXPECT_EQ(ColorAt(50, 67), line);

    EXPECT_EQ(Hit(50, 10), "201");
    EXPECT_EQ(Hit(50, 40), "202 Name");
    EXPECT_EQ(Hit(98, 40), "203 Name");
    EXPECT_EQ(Hit(102, 40), "203 Name");
    EXPECT_EQ(Hit(104, 40), "202 City");
    EXPECT_EQ(Hit(150, 75), "107 row 1 City");
    EXPECT_EQ(Hit(300, 60), "0");
    name->Options().SetHorzSizing(false);
    EXPECT_EQ(Hit(98, 40), "202 Name");
}

TEST_F(TableLayout, AHiddenHeaderStillPlacesTheColumns) {
    Options().SetHeader(false);
    Options().SetGroupByBox(false);
    EXPECT_TRUE(Layout().HeaderViewInfo().Bounds().IsEmpty());
    EXPECT_EQ(Hit(101, 5), "107 row 0 City");
}

TEST_F(TableLayout, TheGroupByBoxIsAFlightOfStairs) {
    EXPECT_EQ(Layout().GroupByBoxViewInfo().Text, "Drag a column header here to group by that column");
    for (TqvGridColumn* const column : {name, city, qty})
        column->SetGroupIndex(column->Index());
    const TqvGridGroupByBoxViewInfo& box = Layout().GroupByBoxViewInfo();
    EXPECT_EQ(box.Bounds().Height(), 48);
    EXPECT_EQ(box.Text, "");
    // Frame, margins, letters, the sorting mark with its gap, and room for the filter button.
    const int width = 2 + 4 + 4 * 5 + 16 + 2 + 15;
    EXPECT_EQ(box.Item(0).Bounds(), (TRect{6, 8, 6 + width, 24}));
    EXPECT_EQ(box.Item(1).Bounds().TopLeft(), (TPoint{6 + width + 4, 16}));
    EXPECT_EQ(box.Item(2).Bounds().Top, 24);
    EXPECT_EQ(ColorAt(6 + width - 8, 24), ColorToRGB(clBtnText));
    EXPECT_EQ(ColorAt(6 + width + 3, 27), ColorToRGB(clBtnText));
    EXPECT_EQ(Hit(6 + width - 1, 10), "202 Name");  // no sizing edge here
    EXPECT_EQ(HitAt(10, 10).ContainerKind, TqvGridItemContainerKind::GroupByBox);
}

TEST_F(TableLayout, TheFirstHeaderCoversTheIndents) {
    city->SetGroupIndex(0);
    EXPECT_EQ(HeaderOf(name).GetWidth(), 117);
    EXPECT_EQ(HeaderOf(name).GetRealBoundsLeft(), 17);
    Options().SetGroupRowStyle(TqvGridGroupRowStyle::Office11);
    EXPECT_EQ(HeaderOf(name).GetWidth(), 100);
}

// --- a column's header

TEST_F(TableLayout, MarkAndGlyphTakeTheirRoomFromTheCaption) {
    name->HeaderGlyph().Assign(TBitmap(8, 6));
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    struct Case {
        Alignment Glyph, Caption;
        int GlyphLeft, TextLeft, TextRight;
    };
    // The text area is 3 to 97, of which the mark has the last 16.
    for (const Case& it :
         {Case{Alignment::Left, Alignment::Left, 3, 13, 79}, Case{Alignment::Right, Alignment::Left, 73, 3, 71},
          Case{Alignment::Center, Alignment::Left, 38, 3, 79},
          Case{Alignment::Center, Alignment::Center, 26, 34, 56}}) {
        name->SetHeaderGlyphAlignmentHorz(it.Glyph);
        name->SetHeaderAlignmentHorz(it.Caption);
        const TqvGridColumnHeaderViewInfo& header = HeaderOf(name);
        EXPECT_EQ(header.SortingMarkBounds().Left, 81);
        EXPECT_EQ(header.GlyphBounds(), (TRect{it.GlyphLeft, 37, it.GlyphLeft + 8, 43}));
        EXPECT_EQ(header.GetTextAreaBounds(), (TRect{it.TextLeft, 35, it.TextRight, 45}));
    }
}

TEST_F(TableLayout, TheLongestCaptionDecidesAnAutomaticHeaderHeight) {
    qty->SetCaption("Pieces that are left");
    EXPECT_EQ(Layout().HeaderViewInfo().PartHeight(), 16);
    Options().SetHeaderAutoHeight(true);
    EXPECT_EQ(Layout().HeaderViewInfo().PartHeight(), 26);
    EXPECT_EQ(HeaderOf(name).GetHeight(), 26);
    Options().SetHeaderHeight(40);
    EXPECT_EQ(Row(0).Bounds().Top, 72);
}

TEST_F(TableLayout, WithAutomaticWidthsAColumnGrowsOnlyAsFarAsOthersGiveWay) {
    EXPECT_EQ(HeaderOf(city).CheckWidth(5000), 5000);
    Options().SetColumnAutoWidth(true);
    EXPECT_EQ(HeaderOf(city).CheckWidth(5000), 400 - 152 - 20);
    EXPECT_EQ(HeaderOf(qty).CheckWidth(5000), 400 - 20 - 20);
    EXPECT_EQ(HeaderOf(qty).CheckWidth(3), 20);
}

// --- footers

TEST_F(TableLayout, TheFooterShowsSummariesBelowTheirColumns) {
    qty->Summary().SetFooterKind(TqvSummaryKind::Sum);
    Options().SetFooter(true);
    EXPECT_EQ(Footer().Bounds(), (TRect{0, 279, 264, 300}));
    ASSERT_EQ(Footer().Count(), 1);
    EXPECT_EQ(Footer().Item(0).Text, "63.00");
    EXPECT_EQ(Hit(230, 290), "206 Qty summary");
    EXPECT_EQ(Hit(150, 290), "206 City");
    EXPECT_EQ(Hit(150, 279), "205");
    Data().SetValue(0, qty->Index(), 6);
    EXPECT_EQ(Footer().Item(0).Text, "64.00");

    Data().Summary().FooterSummaryItems().AddItemFor(qty, TqvSummaryPosition::Footer, TqvSummaryKind::Max, "0");
    EXPECT_EQ(Footer().Count(), 1);
    Options().SetFooterMultiSummaries(true);
    ASSERT_EQ(Footer().RowCount(), 2);
    EXPECT_EQ(Footer().Item(1).Text, "30");
    EXPECT_EQ(Footer().Item(1).Bounds(), Footer().Item(0).Bounds().MovedBy(0, Footer().ItemHeight()));
    qty->SetVisible(false);
    EXPECT_EQ(Footer().Count(), 0);
    EXPECT_EQ(Footer().Bounds(), (TRect{0, 279, 200, 300}));
}

TEST_F(TableLayout, AGroupFooterShowsTheGroupThatItCloses) {
    qty->Summary().SetGroupFooterKind(TqvSummaryKind::Sum);
    qty->Summary().SetGroupFooterFormat("0");
    city->SetGroupIndex(0);
    name->SetGroupIndex(1);
    view->ViewData().ExpandAll(Recurse::Yes);
    // Row 4 is Li's record, the last of [Li] and of [Wuhan].
    Options().SetGroupFooters(TqvGridGroupFootersMode::VisibleWhenExpanded);
    EXPECT_THAT(FootersOf(4), ElementsAre("5 at 34", "25 at 17"));
    Options().SetGroupFooters(TqvGridGroupFootersMode::AlwaysVisible);
    EXPECT_THAT(FootersOf(4), ElementsAre("5 at 17", "25 at 0"));
    view->ViewData().CollapseAll(Recurse::Yes);
    EXPECT_THAT(FootersOf(1), ElementsAre("31 at 0"));
    EXPECT_EQ(Hit(270, Row(1).Bounds().Bottom - 10), "208 Qty summary");
}

TEST_F(TableLayout, ASummaryThatFailsIsReportedOnceAndAfterTheLayout) {
    qty->Summary().SetFooterKind(TqvSummaryKind::Sum);
    TqvDataSummaryItem& sum = Data().Summary().FooterSummaryItems()[0];
    sum.OnGetText = [](auto&&...) { throw std::runtime_error("no text"); };
    Options().SetFooter(true);
    EXPECT_EQ(Layout().VisibleRecordCount(), 5);
    EXPECT_THAT(errors, testing::IsEmpty());
    view->PostLayoutChange();
    Settle();
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("no text"));
    sum.SetFormat("0");
    Settle();
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("no text"));
}

// --- the indicator

TEST_F(TableLayout, TheIndicatorStaysWhereTheColumnsScroll) {
    Options().SetIndicator(true);
    Options().SetFooter(true);
    qty->SetWidth(400);
    Controller().SetLeftPos(96);
    EXPECT_EQ(Hit(5, 10), "201");
    EXPECT_EQ(Hit(11, 40), "212");
    EXPECT_EQ(Hit(11, 75), "209 row 1");
    EXPECT_EQ(Hit(12, 75), "107 row 1 Name");
    EXPECT_EQ(Hit(16, 75), "107 row 1 City");
    EXPECT_EQ(Hit(5, 200), "211");

    Options().SetIndicator(false);
    EXPECT_EQ(Layout().GetContentBounds().Left, 0);
    view->OptionsCustomize().SetColumnsQuickCustomization(true);
    EXPECT_EQ(Layout().GetContentBounds().Left, 12);
}

TEST_F(TableLayout, TheIndicatorShowsTheStateOfEachRow) {
    using enum IndicatorGlyph;
    Options().SetIndicator(true);
    Click(5, 75);
    EXPECT_THAT(Glyphs(), ElementsAre(None, Arrow, None, None, None));
    Data().Edit();
    EXPECT_THAT(Glyphs(), ElementsAre(None, Edit, None, None, None));
    Data().Cancel();
    view->OptionsSelection().SetMultiSelect(true);
    Controller().SelectAll();
    EXPECT_THAT(Glyphs(), ElementsAre(MultiDot, MultiArrow, MultiDot, MultiDot, MultiDot));
}

// --- sizes

TEST_F(TableLayout, TheViewTellsTheSizeThatItNeeds) {
    const TqvGridViewHeight roomy = Layout().CalculateHeight({400, 1000}), tight = Layout().CalculateHeight({400, 115});
    EXPECT_EQ(roomy.Height, 148);
    EXPECT_TRUE(roomy.IsFullyVisible);
    EXPECT_EQ(tight.Height, 108);
    EXPECT_FALSE(tight.IsFullyVisible);
    EXPECT_EQ(Site().BoundsRect(), (TRect{0, 0, 400, 300}));
    EXPECT_EQ(Layout().CalculateWidth({1000, 1000}), 264);
    EXPECT_EQ(Layout().GetNearestViewHeight(115, 0), 108);
    EXPECT_EQ(Layout().GetNearestViewHeight(1000, 1), 168);
    EXPECT_EQ(Layout().GetPageRecordCount(), 12);

    grid->SetBounds(0, 0, 400, 50);
    EXPECT_EQ(Layout().GetPageRecordCount(), 1);
    EXPECT_EQ(Layout().VisibleRecordCount(), 1);
    EXPECT_FALSE(Layout().RecordsViewInfo().IsFirstRowFullyVisible());
}

TEST_F(TableLayout, AViewWithoutRowsSaysSoBelowItsColumns) {
    const auto text = [&] { return DrawnPart(PartOf(Site().Picture(), {0, 48, 400, 300})); };
    Data().SetRecordCount(0);
    Options().SetNoDataToDisplayInfoText("none");
    EXPECT_EQ(text().Left, (264 - 20) / 2);
    Options().SetNoDataToDisplayInfoText("");
    EXPECT_TRUE(text().IsEmpty());
}

}  // namespace
}  // namespace kwv
