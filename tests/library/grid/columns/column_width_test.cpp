// Widths of columns: their limits, sharing the view's width, and best fit. In the box font a letter is 5 pixels wide.
#include "library/editors/set/pictures/image_properties.h"
#include "library/editors/text/text_edit_properties.h"
#include "library/foundation/styles/style.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/styles/table_view_styles.h"
#include "tests/library/grid/sample_grid.h"

#include <QBuffer>

namespace kwv {
namespace {

class ColumnWidth : public SampleGrid {
protected:
    // As the header shows them: a column ends where the next one's header is hit, or nothing.
    std::vector<int> ShownWidths() const {
        std::vector<int> widths(std::size_t(view->VisibleColumnCount()));
        for (int x = 0; x < 400; ++x)
            if (const TqvCustomGridTableItem* const item = HitAt(x, 58).Item.Get())
                ++widths[std::size_t(item->VisibleIndex())];
        return widths;
    }

    void SetName(int record, int letters) { Data().SetValue(record, 0, Variant::Text(QString(letters, u'x'))); }
    // The editor's margins, those of the cell, and the grid line.
    static int WidthFor(int letters, int letter_width = 5) { return letters * letter_width + 3 + 2 + 1; }

    TqvStyle* LargeLetters() {
        auto* const style = Create<TqvStyle>(form.get());
        TFont font = BoxFont();
        font.Height *= 2;
        style->SetFont(font);
        return style;
    }
};

TEST_F(ColumnWidth, StaysAboveItsMinimumUnlessItIsFixed) {
    name->SetWidth(5);
    EXPECT_EQ(name->Width(), 20);
    name->SetMinWidth(50);
    EXPECT_EQ(name->Width(), 50);
    name->SetMinWidth(-3);
    EXPECT_EQ(std::pair(name->MinWidth(), name->Width()), std::pair(0, 50));

    city->Options().SetHorzSizing(false);
    city->SetWidth(5);
    EXPECT_EQ(std::pair(city->MinWidth(), city->Width()), std::pair(5, 5));
    EXPECT_FALSE(city->CanHorzSize());
    EXPECT_EQ(ShownWidths(), (std::vector{50, 5, 64}));

    name->SetWidth(INT_MAX);  // the sum of the widths must not overflow
    qty->SetWidth(INT_MAX);
    Settle();
    EXPECT_EQ(HitAt(399, 58).Item.Get(), name);
}

TEST_F(ColumnWidth, AutomaticWidthsShareTheView) {
    view->OptionsView().SetColumnAutoWidth(true);
    EXPECT_EQ(ShownWidths(), (std::vector{152, 151, 97}));
    EXPECT_EQ(name->Width(), 100);

    qty->Options().SetHorzSizing(false);
    EXPECT_EQ(ShownWidths(), (std::vector{168, 168, 64}));
}

TEST_F(ColumnWidth, AForcedWidthIsTakenFromTheColumnsBehindIt) {
    view->OptionsView().SetColumnAutoWidth(true);
    city->ForceWidth(200);
    EXPECT_EQ(ShownWidths(), (std::vector{152, 200, 48}));
    qty->ForceWidth(100);  // the last one takes it from all the others
    EXPECT_EQ(ShownWidths().back(), 100);
    EXPECT_EQ(name->Width() + city->Width(), 300);
}

TEST_F(ColumnWidth, ADoubleClickOnTheEdgeFitsTheWidestTextAlsoInTheLastRecord) {
    FillTo(1000);
    SetName(999, 30);
    int events = 0;
    view->OnColumnSizeChanged = [&](TqvGridTableView&, TqvGridColumn& column) { events += &column == name; };
    hand.DoubleClick(Site(), 99, 40);
    EXPECT_EQ(name->Width(), WidthFor(30));
    EXPECT_EQ(events, 1);
    EXPECT_EQ(name->SortOrder(), TqvDataSortOrder::None);
    EXPECT_EQ(view->ViewData().GetRecordFromList(500), nullptr);

    // The last letter is whole, and stands at the edge.
    Controller().SetTopRowIndex(988);
    Settle();
    EXPECT_EQ(ColorAt(WidthFor(30) - 6, 274), clBlack);
    EXPECT_EQ(ColorAt(WidthFor(30) - 3, 274), clWhite);
}

TEST_F(ColumnWidth, BestFitKeepsToItsLimits) {
    FillTo(100);
    SetName(0, 40);
    SetName(90, 20);
    SetName(99, 12);
    view->OptionsBehavior().SetBestFitMaxRecordCount(10);
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(40));
    Controller().SetTopRowIndex(81);
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(20));
    view->OptionsBehavior().SetBestFitMaxRecordCount(INT_MAX);
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(20));
    name->SetBestFitMaxWidth(70);
    name->ApplyBestFit();
    EXPECT_EQ(name->Width(), 70);

    name->SetWidth(30);
    name->Options().SetHorzSizing(false);
    name->ApplyBestFit({.CheckSizingAbility = true});
    EXPECT_EQ(name->Width(), 30);
}

TEST_F(ColumnWidth, BestFitMeasuresWhatIsShown) {
    view->OptionsView().SetHeader(false);
    SetName(1, 10);
    SetName(2, 15);
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(15));
    Data().SetValue(0, 0, Variant::Text(u"one line\r\nand a much longer one that isn't shown"_s));
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(15));
    view->Styles().SetContentOdd(LargeLetters());
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(10, 10));
    view->Styles().SetContentOdd(nullptr);

    FillTo(200);
    name->Styles().OnGetContentStyle = [large = LargeLetters()](auto&, TqvCustomGridRecord* record, auto*,
                                                                TqvStyle*& style) {
        style = record->RecordIndex() == 2 ? large : nullptr;
    };
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(15, 10));
    name->Styles().OnGetContentStyle = nullptr;

    name->OnGetDisplayText = [](auto&, TqvCustomGridRecord* record, QString& text) {
        if (record && record->RecordIndex() == 150)
            text = QString(25, u'y');
    };
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(25));
    EXPECT_EQ(view->ViewData().GetRecordFromList(150), nullptr);
    name->OnGetDisplayText = nullptr;

    name->OnGetDataText = [](auto&, int record, QString& text) { text += record == 2 ? u"zzz"_s : QString(); };
    EXPECT_EQ(name->GetBestFitWidth(), WidthFor(18));
    name->OnGetDataText = nullptr;

    city->SetGroupIndex(0);  // the rows of collapsed groups aren't shown
    EXPECT_LT(name->GetBestFitWidth(), WidthFor(1));
}

TEST_F(ColumnWidth, BestFitMeasuresEachLineThatHasRoom) {
    struct Case {
        int RowHeight, MaxLineCount, Letters;
    };
    view->OptionsView().SetHeader(false);
    Data().SetValue(0, 0, Variant::Text(u"one\r\nand two\r\nand a third"_s));
    for (const bool is_auto : {false, true})
        for (const Case& it : is_auto ? std::vector<Case>{{0, 0, 11}, {0, 2, 7}}
                                      : std::vector<Case>{{0, 0, 3}, {20, 0, 3}, {30, 0, 7}, {30, 1, 3}, {40, 0, 11}}) {
            view->OptionsView().SetCellAutoHeight(is_auto);
            view->OptionsView().SetDataRowHeight(it.RowHeight);
            view->OptionsView().SetCellTextMaxLineCount(it.MaxLineCount);
            EXPECT_EQ(name->GetBestFitWidth(), WidthFor(it.Letters)) << it.RowHeight << ", " << it.MaxLineCount;
        }
}

// A picture of 800 × 400 is shown as large as its row allows, and where rows grow with it, as the view does.
TEST_F(ColumnWidth, BestFitMeasuresAPictureAsItIsShown) {
    QImage photograph(800, 400, QImage::Format_RGB32);
    photograph.fill(Qt::red);
    QBuffer file;
    ASSERT_TRUE(photograph.save(&file, "png"));
    name->DataBinding().SetValueTypeClass(&TqvVariantValueType);
    name->UseProperties<TqvImageProperties>();
    Data().SetValue(0, 0, Variant::Bytes(file.data()));
    view->OptionsView().SetDataRowHeight(43);
    name->ApplyBestFit();
    EXPECT_EQ(name->Width(), 80 + 3);

    view->OptionsView().SetDataRowHeight(0);
    view->OptionsView().SetCellAutoHeight(true);
    name->ApplyBestFit();
    EXPECT_LT(name->Width(), 2 * Site().Height());
    EXPECT_GT(name->Width(), Site().Height());
}

TEST_F(ColumnWidth, BestFitMakesRoomForHeaderAndFooter) {
    qty->SetCaption(QString(20, u'q'));
    const int for_header = qty->GetBestFitWidth();
    EXPECT_GT(for_header, 100);
    qty->Summary().SetFooterKind(TqvSummaryKind::Sum);
    qty->Summary().SetFooterFormat(u"0.000000000000000' in all, and no more'"_s);
    EXPECT_EQ(qty->GetBestFitWidth(), for_header);
    view->OptionsView().SetFooter(true);
    EXPECT_GT(qty->GetBestFitWidth(), 180);
    qty->SetVisible(false);
    EXPECT_LT(qty->GetBestFitWidth(), 40);
}

TEST_F(ColumnWidth, AHandlerMayPullAnythingAwayUnderBestFit) {
    const std::function<void()> deeds[] = {
        [&] { Release(name); },
        [&] { Release(view); },
        [&] { Release(grid); },
        [&] { Data().SetRecordCount(1); },
        [&] { name->SetPropertiesClass(nullptr); },
        [&] { throw EAbort(); },
    };
    for (const auto& deed : deeds) {
        Release(grid);
        MakeSample();
        name->UseProperties<TqvTextEditProperties>();
        FillTo(40);
        int calls = 0;
        name->Styles().OnGetContentStyle = [&](auto&, TqvCustomGridRecord* record, auto*, auto*&) {
            if (record->Index() == 30 && ++calls == 1)
                deed();
        };
        Guarded([&] { name->ApplyBestFit({.FireEvents = true}); });
        EXPECT_EQ(calls, 1);
        const WeakLink<TqvGridControl> alive = grid;
        Settle();
        grid = alive.Get();
    }
}

TEST_F(ColumnWidth, BestFitOfSharedWidthsHoldsAlsoWhileTheLayoutWaits) {
    view->OptionsView().SetColumnAutoWidth(true);
    {
        const Updating update(*view);
        view->BestFitItems();
    }
    EXPECT_EQ(city->Width(), city->GetBestFitWidth());

    grid->Levels().Add().SetActive(true);
    city->SetWidth(300);
    qty->ApplyBestFit();
    EXPECT_EQ(city->Width(), 300);
}

}  // namespace
}  // namespace kwv
