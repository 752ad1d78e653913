// Grouped by City, with the sum of Qty: Wuhan 25, Xian 31, Yulin 7.
#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/rows/group_row_view_info.h"
#include "library/grid/styles/table_view_styles.h"
#include "tests/library/grid/rows/sample_rows.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

namespace {

using testing::ElementsAre;

class GroupRows : public SampleRows {
protected:
    GroupRows() {
        city->SetGroupIndex(0);
        AddSummary(qty, TqvSummaryKind::Sum);
    }
    TqvDataSummaryItem& AddSummary(const TqvGridColumn* column, TqvSummaryKind kind,
                                   TqvSummaryPosition position = TqvSummaryPosition::Group) {
        return Data().Summary().DefaultGroupSummaryItems().AddItemFor(column, position, kind, "0");
    }
    TqvGridGroupRowViewInfo& Group(int position) const { return RowAt<TqvGridGroupRowViewInfo>(position); }

    // Each text of the row with the x at which it begins, from the left.
    std::string Texts(int position) const {
        std::map<int, QString> texts;
        const auto add = [&](TqvCustomGridCellViewInfo* cell) {
            if (cell && cell->IsCalculated() && !cell->Text.isEmpty() && !cell->Bounds().IsEmpty())
                texts[cell->GetTextRect().Left] = cell->Text;
        };
        const TqvGridGroupRowViewInfo& row = Group(position);
        add(&row.CellViewInfo());
        add(row.BeginningSpacer());
        add(row.EndingSpacer());
        for (const auto& summary : row.SummaryCellViewInfos()) {
            add(summary.get());
            add(&summary->SeparatorViewInfo());
        }
        QString all;
        for (const auto& [left, text] : texts)
            all += u"%1'%2'"_s.arg(left).arg(text);
        return all.toStdString();
    }
};

}  // namespace

TEST_F(GroupRows, ShowCaptionAndSummariesAndOpenByTheirButton) {
    EXPECT_THAT(RowHeights(), ElementsAre(16, 16, 16));
    EXPECT_EQ(Texts(0), "19'City : Wuhan'79' ('89'25'99')'");
    EXPECT_EQ(HitAt(8, 55).Code, TqvGridHitCode::ExpandButton);
    EXPECT_EQ(HitAt(92, 55).SummaryItem.Get(), &Data().Summary().DefaultGroupSummaryItems()[0]);

    Click(8, 55);
    EXPECT_EQ(Rows(), "[Wuhan] Li Bo [Xian] [Yulin]");
    EXPECT_EQ(view->ViewInfo().HeaderViewInfo().Item(0).GetAreaBounds().Width(), 117);
    EXPECT_EQ(CellAt(1, name).Bounds(), (TRect{17, 64, 117, 84}));

    Click(92, 110);
    EXPECT_EQ(Controller().FocusedRowIndex(), 3) << "a summary is part of its row";
    EXPECT_EQ(HitAt(8, 70).Code, TqvGridHitCode::RowLevelIndent);
    Click(8, 70);
    EXPECT_EQ(Controller().FocusedRowIndex(), 3);
    hand.DoubleClick(Site(), 200, 125);
    EXPECT_EQ(Rows(), "[Wuhan] Li Bo [Xian] [Yulin] Di");
}

TEST_F(GroupRows, HaveRoomForTheLettersOfTheirStyles) {
    TFont font = BoxFont();
    font.Height = -20;
    auto* const large = Create<TqvStyle>(form.get());
    large->SetFont(font);
    for (const int part : {TqvGridTableViewStyles::vsGroupSummary, TqvGridTableViewStyles::vsSelection}) {
        view->Styles().SetStyle(part, large);
        EXPECT_THAT(RowHeights(), testing::Each(testing::Ge(FontHeight(font)))) << part;
        view->Styles().SetStyle(part, nullptr);
    }
}

TEST_F(GroupRows, PlaceTheirSummariesAsTheLayoutSays) {
    AddSummary(qty, TqvSummaryKind::Max);
    AddSummary(nullptr, TqvSummaryKind::Count);
    AddSummary(name, TqvSummaryKind::Count);
    using enum TqvGridGroupSummaryLayout;
    // Name is 0 to 117, Qty 217 to 281.
    const std::tuple<TqvGridGroupSummaryLayout, Alignment, const char*> cases[] = {
        {Standard, Alignment::Right, "89'25'99', '109'20'119', '129'2'134', '144'2'149')'"},
        {AlignWithColumns, Alignment::Left, "89'2'94')'103'2'219'25'229', '239'20'"},
        {AlignWithColumns, Alignment::Right, "89'2'94')'103'2'248'25'258', '268'20'"},
        {AlignWithColumns, Alignment::Center, "89'2'94')'103'2'233'25'243', '253'20'"},
        {AlignWithColumnsAndDistribute, Alignment::Left, "89'2'94')'103'2'219'25'248', '258'20'"},
    };
    for (const auto& [layout, alignment, texts] : cases) {
        view->OptionsView().SetGroupSummaryLayout(layout);
        qty->SetGroupSummaryAlignment(alignment);
        EXPECT_EQ(Texts(0), "19'City : Wuhan'79' ('" + std::string(texts));
    }
}

TEST_F(GroupRows, ReportASummaryThatCannotBeWrittenOnceAndGoOn) {
    Data().Summary().DefaultGroupSummaryItems()[0].OnGetText = [](auto&&...) { throw std::runtime_error("no text"); };
    for (int layouts = 0; layouts < 2; ++layouts) {
        view->PostLayoutChange();
        Settle();
    }
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("no text"));
    EXPECT_EQ(Texts(2), "19'City : Yulin'");
}

TEST_F(GroupRows, LeaveOutSummariesWithoutAValue) {
    Data().Summary().SetOptions(TqvSummaryOption::NullIgnore);
    AddSummary(nullptr, TqvSummaryKind::Count);
    AddSummary(qty, TqvSummaryKind::Max);
    Data().SetValue(Data().RecordCount() - 1, qty->Index(), Variant::Null());
    EXPECT_EQ(Texts(0), "19'City : Wuhan'79' ('89'25'99', '109'0'114', '124'20'134')'");
    EXPECT_EQ(Texts(2), "19'City : Yulin'79' ('89'0'94')'");
    EXPECT_EQ(Data().Summary().GetGroupRowSummaryText(2), u"(0)"_s);
}

TEST_F(GroupRows, AreHigherAndIndentNothingInTheOffice11Style) {
    view->OptionsView().SetGroupRowStyle(TqvGridGroupRowStyle::Office11);
    EXPECT_THAT(RowHeights(), ElementsAre(32, 32, 32));
    const TRect button = Group(0).ExpandButtonBounds();
    EXPECT_EQ(button, (TRect{3, 65, 14, 76})) << "beside the caption";
    Click(8, 70);
    EXPECT_EQ(CellAt(1, name).Bounds().Left, 0);
    view->OptionsView().SetGroupRowHeight(40);
    EXPECT_THAT(RowHeights(), ElementsAre(40, 20, 20, 40, 40));
}

TEST_F(GroupRows, AreClosedByFootersAsTheModeSays) {
    AddSummary(qty, TqvSummaryKind::Sum, TqvSummaryPosition::Footer);
    Click(8, 55);
    view->OptionsView().SetGroupFooters(TqvGridGroupFootersMode::VisibleWhenExpanded);
    const int footer = RowHeights()[2] - 20;
    EXPECT_GT(footer, 0);
    EXPECT_THAT(RowHeights(), ElementsAre(16, 20, 20 + footer, 16, 16));
    EXPECT_EQ(HitAt(8, 110).Code, TqvGridHitCode::RowLevelIndent);
    EXPECT_EQ(HitAt(250, 110).Code, TqvGridHitCode::GroupFooterCell);

    view->OptionsView().SetGroupFooters(TqvGridGroupFootersMode::AlwaysVisible);
    EXPECT_THAT(RowHeights(), ElementsAre(16, 20, 20 + footer, 16 + footer, 16 + footer));
    EXPECT_TRUE(HitAt(8, 110).Is(TqvGridHitCode::GroupFooterCell));
}

TEST_F(GroupRows, LetHandlersChangeTheCaptionAndDrawOverIt) {
    city->OnGetDisplayText = [](auto&, TqvCustomGridRecord* record, QString& text) {
        if (record && !record->IsData())
            text = text.right(4);
    };
    view->OnCustomDrawGroupCell = [](auto&, TCanvas& canvas, auto&, bool&) { canvas.Brush.Color = clYellow; };
    qty->OnCustomDrawGroupSummaryCell = [](auto&, TCanvas& canvas, TqvGridGroupRow& row, auto*, auto&, auto& cell,
                                           bool& done) {
        done = row.Index() == 1;
        if (done)
            canvas.FillRect(cell.Bounds(), clLime);
    };
    view->OnCustomDrawGroupSummaryCell = [](auto&, TCanvas& canvas, auto&&...) { canvas.Brush.Color = clRed; };
    view->PostLayoutChange();
    EXPECT_EQ(Texts(1), "19'Xian'39' ('49'31'59')'");
    EXPECT_THAT((std::vector{ColorAt(200, 70), ColorAt(50, 70), ColorAt(50, 81)}),
                ElementsAre(clYellow, clLime, clRed));
}

// The background isn't painted below a row, so a gap would show whatever stood there before.
TEST_F(GroupRows, AndDataRowsPaintEveryPixelOfTheirBounds) {
    AddSummary(qty, TqvSummaryKind::Sum, TqvSummaryPosition::Footer);
    name->SetGroupIndex(1);
    grid->SetBounds(0, 0, 400, 700);
    TqvGridTableOptionsView& options = view->OptionsView();
    std::mt19937 random(WalkSeed(5));
    for (int step = 0; step < 80; ++step) {
        {
            const Updating update(*view);
            options.SetGridLines(TqvGridLines(random() % 4));
            options.SetGroupFooters(TqvGridGroupFootersMode(random() % 3));
            options.SetGroupRowStyle(TqvGridGroupRowStyle(random() % 2));
            options.SetRowSeparatorWidth(int(random() % 3));
            grid->LookAndFeel().SetKind(TqvLookAndFeelKind(random() % 4));
        }
        view->ViewData().GetRecord(int(random() % unsigned(view->ViewData().RecordCount()))).ToggleExpanded();
        Controller().SetFocusedRowIndex(-1);

        const auto painted_over = [&](Qt::GlobalColor color) {
            QImage picture(400, 700, QImage::Format_RGB32);
            picture.fill(color);
            TCanvas canvas(picture);
            view->Painter().Paint(canvas);
            return picture.copy(view->ViewInfo().GetClientBounds().ToQt());
        };
        ASSERT_TRUE(painted_over(Qt::magenta) == painted_over(Qt::green)) << step;
    }
}

}  // namespace kwv
