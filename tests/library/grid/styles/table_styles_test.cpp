// Which style gives each part of a table its colour, seen in the picture.
#include "library/grid/columns/column_summary.h"
#include "library/grid/navigator/navigator_glyphs.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/styles/table_view_styles.h"
#include "platform/base/scope.h"
#include "platform/drawing/image_list.h"
#include "platform/objects/class_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

class TableStyles : public SampleGrid {
protected:
    TqvStyle* Colored(TColor color) {
        auto* const style = Create<TqvStyle>(form.get());
        style->SetColor(color);
        return style;
    }

    // A handler for any of the style events: their last argument is the style.
    static auto Choosing(TqvStyle* style) {
        return [style](auto&&... arguments) { std::get<sizeof...(arguments) - 1>(std::tie(arguments...)) = style; };
    }

    TColor ShownAt(int x, int y) {
        view->Changed(TqvViewChangeKind::Layout);
        Settle();
        return ColorAt(x, y);
    }

    // Each step gives the pixel a style that outranks all before it. What the style changes later shows by itself.
    using Step = std::function<void(TqvStyle*)>;
    void ExpectEachToOutrankTheLast(int x, int y, std::initializer_list<Step> steps) {
        for (int number = 1; const Step& step : steps) {
            const TColor color = Rgb(200, 10 * number, 99);
            TqvStyle* const style = Colored(color);
            step(style);
            EXPECT_EQ(ShownAt(x, y), color) << "step " << number;
            for (const TColor later : {clRed, color}) {
                style->SetColor(later);
                Settle();
                EXPECT_EQ(ColorAt(x, y), later) << "later, step " << number;
            }
            ++number;
        }
    }

    TqvGridTableViewStyles& OfView() const { return view->Styles(); }
};

TEST_F(TableStyles, OfACell) {
    auto* const sheet = Create<TqvGridTableViewStyleSheet>(form.get());
    OfView().SetStyleSheet(sheet);
    ExpectEachToOutrankTheLast(180, 78,
                               {
                                   [&](TqvStyle* style) { sheet->Styles().SetContent(style); },
                                   [&](TqvStyle* style) { OfView().SetContent(style); },
                                   [&](TqvStyle* style) { OfView().SetContentOdd(style); },
                                   [&](TqvStyle* style) { OfView().OnGetContentStyle = Choosing(style); },
                                   [&](TqvStyle* style) { city->Styles().SetContent(style); },
                                   [&](TqvStyle* style) { city->Styles().OnGetContentStyle = Choosing(style); },
                               });
}

// As examples/readings makes them from a dark palette.
TEST_F(TableStyles, CanBeReadInADarkWindow) {
    SystemColorTable colors = SystemColors();
    for (const auto& [color, grey] :
         {std::pair{clBtnFace, 45}, {clBtnShadow, 30}, {clBtnHighlight, 67}, {clBtnText, 255}})
        colors[color & 0xFF] = Rgb(grey, grey, grey);
    const SystemColorTable before = SetSystemColors(colors);
    const AtScopeEnd restore([&] { SetSystemColors(before); });
    for (const int part : {TqvGridTableViewStyles::vsGroupByBox, TqvGridTableViewStyles::vsFilterBox})
        EXPECT_EQ(ColorToRGB(OfView().ResolveAttributes(part).TextColor), clWhite) << part;
    EXPECT_EQ(NavigatorImages().Picture(0).pixelColor(2, 1), ToQt(clWhite));
}

TEST_F(TableStyles, OfAHeaderAndOfAFooterCell) {
    ExpectEachToOutrankTheLast(180, 40,
                               {
                                   [&](TqvStyle* style) { OfView().SetHeader(style); },
                                   [&](TqvStyle* style) { OfView().OnGetHeaderStyle = Choosing(style); },
                                   [&](TqvStyle* style) { city->Styles().SetHeader(style); },
                                   [&](TqvStyle* style) { city->Styles().OnGetHeaderStyle = Choosing(style); },
                               });
    view->OptionsView().SetFooter(true);
    city->Summary().SetFooterKind(TqvSummaryKind::Count);
    ExpectEachToOutrankTheLast(180, 290,
                               {
                                   [&](TqvStyle* style) { OfView().SetFooter(style); },
                                   [&](TqvStyle* style) { OfView().OnGetFooterStyle = Choosing(style); },
                                   [&](TqvStyle* style) { OfView().OnGetFooterStyleEx = Choosing(style); },
                                   [&](TqvStyle* style) { OfView().OnGetFooterSummaryStyle = Choosing(style); },
                                   [&](TqvStyle* style) { city->Styles().SetFooter(style); },
                                   [&](TqvStyle* style) { city->Styles().OnGetFooterStyle = Choosing(style); },
                               });
}

TEST_F(TableStyles, OfASummaryInAGroupRow) {
    city->SetGroupIndex(0);
    qty->Summary().SetGroupKind(TqvSummaryKind::Sum);
    qty->Summary().SetSortByGroupSummary(true);
    view->OptionsView().SetGroupSummaryLayout(TqvGridGroupSummaryLayout::AlignWithColumns);
    Controller().SetFocusedRowIndex(2);
    ExpectEachToOutrankTheLast(225, 50,
                               {
                                   [&](TqvStyle* style) { OfView().SetGroup(style); },
                                   [&](TqvStyle* style) { OfView().OnGetGroupStyle = Choosing(style); },
                                   [&](TqvStyle* style) { OfView().SetGroupSummary(style); },
                                   [&](TqvStyle* style) { OfView().OnGetGroupSummaryStyle = Choosing(style); },
                                   [&](TqvStyle* style) { qty->Styles().SetGroupSummary(style); },
                                   [&](TqvStyle* style) { qty->Styles().OnGetGroupSummaryStyle = Choosing(style); },
                                   [&](TqvStyle* style) { OfView().SetGroupSortedSummary(style); },
                               });
}

TEST_F(TableStyles, OfThePreview) {
    view->Preview().SetColumn(city);
    view->Preview().SetVisible(true);
    Controller().SetFocusedRowIndex(4);
    ExpectEachToOutrankTheLast(140, 75,
                               {
                                   [&](TqvStyle* style) { OfView().SetContentEven(style); },
                                   [&](TqvStyle* style) { OfView().SetPreview(style); },
                                   [&](TqvStyle* style) { OfView().OnGetPreviewStyle = Choosing(style); },
                                   [&](TqvStyle* style) { city->Styles().SetContent(style); },
                               });
}

TEST_F(TableStyles, StripesStayStripesAfterSortingAndFollowTheirStyle) {
    TqvStyle* const stripe = Colored(clYellow);
    OfView().SetContentOdd(stripe);
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    Controller().SetFocusedRowIndex(0);
    const auto colors = [&] {
        Settle();
        return std::vector{ColorAt(180, 78), ColorAt(180, 98), ColorAt(180, 118), ColorAt(180, 138)};
    };
    EXPECT_EQ(colors(), (std::vector<TColor>{clYellow, clWhite, clYellow, clWhite}));
    stripe->SetColor(clAqua);
    EXPECT_EQ(colors(), (std::vector<TColor>{clAqua, clWhite, clAqua, clWhite}));
    Release(stripe);
    EXPECT_EQ(colors(), std::vector<TColor>(4, clWhite));
}

TEST_F(TableStyles, ASelectedCellKeepsItsFontButNeitherColorNorBitmap) {
    TqvStyle* const style = Colored(clYellow);
    TFont bold = BoxFont();
    bold.Style.Bold = true;
    style->SetFont(bold);
    TBitmap tile(2, 2);
    tile.Canvas().FillRect({0, 0, 2, 2}, clLime);
    style->Bitmap().Assign(tile);
    view->BackgroundBitmaps().Content().SetSize(2, 2);  // only then do cells show bitmaps
    city->Styles().SetContent(style);
    OfView().SetSelection(Colored(clRed));
    OfView().SetInactive(Colored(clTeal));
    EXPECT_EQ(ShownAt(180, 78), clLime);
    EXPECT_EQ(ShownAt(180, 58), clRed);
    EXPECT_EQ(OfView().GetDataCellParams(Controller().FocusedRecord(), city).Font, bold);

    form->SetActiveControl(nullptr);
    EXPECT_EQ(ShownAt(180, 58), clTeal);
}

TEST_F(TableStyles, EveryStyleIsPublishedUnderItsOwnIndexAndAssigned) {
    auto* const sheet = Create<TqvGridTableViewStyleSheet>(form.get());
    for (const PropertyInfo* const property : OfView().Class().Properties())
        if (property->Kind == PropertyKind::Reference && property->Name != u"StyleSheet")
            property->Set(OfView(), Variant(Colored(clRed)));
    sheet->Styles().Assign(OfView());
    for (int index = 0; index <= TqvGridTableViewStyles::vsPreview; ++index) {
        EXPECT_NE(OfView().GetStyle(index), nullptr) << index;
        EXPECT_EQ(sheet->Styles().GetStyle(index), OfView().GetStyle(index)) << index;
        // A sheet has no view to ask for the other values.
        EXPECT_EQ(sheet->Styles().ResolveAttributes(index).Color, clRed);
    }
}

TEST_F(TableStyles, OneThatAHandlerHasChosenTakesItsBitmapAlong) {
    const auto tile = [](TBitmap& bitmap, TColor color) {
        TBitmap made(4, 4);
        made.Canvas().FillRect({0, 0, 4, 4}, color);
        bitmap.Assign(made);
    };
    auto* const style = Create<TqvStyle>(form.get());
    tile(style->Bitmap(), clRed);
    tile(view->BackgroundBitmaps().Content(), clAqua);
    city->Styles().OnGetContentStyle = Choosing(style);
    EXPECT_EQ(ShownAt(180, 78), clRed);

    city->Styles().OnGetContentStyle = {};
    Release(style);
    view->PostRepaint();
    Settle();
    EXPECT_EQ(ColorAt(180, 78), clAqua);
}

TEST_F(TableStyles, OneMayBeGivenAnotherColorForEachCell) {
    auto* const style = Colored(clRed);
    int asked = 0;
    OfView().OnGetContentStyle = [&](auto&, TqvCustomGridRecord* record, auto*, TqvStyle*& chosen) {
        ++asked;
        style->SetColor(record->Index() % 2 == 0 ? clRed : clLime);
        chosen = style;
    };
    view->OptionsBehavior().SetAlwaysShowEditor(true);
    name->SetFocused(true);
    Settle();
    asked = 0;
    Settle();
    EXPECT_EQ(asked, 0);
    EXPECT_EQ(ColorAt(180, 98), clRed);
    EXPECT_EQ(ColorAt(180, 118), clLime);
}

}  // namespace
}  // namespace kwv
