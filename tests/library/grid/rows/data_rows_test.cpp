// Data rows: their cells, heights and preview, and what handlers and the mouse do with them.
#include "library/editors/set/pictures/image_properties.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/view/grid_hints.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/values/dates.h"
#include "tests/library/grid/rows/sample_rows.h"

#include <QBuffer>

namespace kwv {

namespace {

using testing::ElementsAre;

class DataRows : public SampleRows {
protected:
    TqvGridColumn& AddPreview() {
        TqvGridColumn& note = AddColumn("Note");
        view->Preview().SetColumn(&note);
        view->Preview().SetVisible(true);
        return note;
    }
    THintWindow* HintAt(int x, int y) {
        hand.Move(Site(), x, y);
        Settle();
        return Controller().Hints().Window();
    }

    // Three rows of a cell that is 100 wide.
    const QString long_text = "aaaaaaaaaaaa bbbbbbbbbbbb cccccccccccc";
};

// Counts how often one is decoded.
class Photograph : public TJPEGImage {
public:
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<Photograph>("Photograph", TJPEGImage::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    static inline int Decoded = 0;

protected:
    QImage Decode(const QByteArray& bytes) const override { return ++Decoded, TJPEGImage::Decode(bytes); }
};

}  // namespace

TEST_F(DataRows, HaveCellsOnlyForTheColumnsInView) {
    for (int count = 0; count < 20; ++count)
        AddColumn("More");
    const auto columns_with_cells = [&] {
        std::vector<int> indexes;
        for (int index = 0; index < view->VisibleColumnCount(); ++index)
            if (RowAt(1).CellViewInfo(index))
                indexes.push_back(index);
        return indexes;
    };
    EXPECT_THAT(columns_with_cells(), ElementsAre(0, 1, 2, 3, 4));
    Controller().SetLeftPos(210);
    EXPECT_THAT(columns_with_cells(), ElementsAre(2, 3, 4, 5, 6));
    EXPECT_EQ(CellAt(1, qty).Bounds(), (TRect{-10, 68, 54, 88}));
    EXPECT_EQ(CellAt(1, qty).Text, "30");
    EXPECT_TRUE(LooksFresh());
}

TEST_F(DataRows, StillShowWithoutAColumn) {
    view->OptionsView().SetColumnAutoWidth(true);
    for (TqvGridColumn* const column : {name, city, qty})
        column->SetVisible(false);
    EXPECT_THAT(RowHeights(), ElementsAre(20, 20, 20, 20, 20));
    EXPECT_EQ(ColorAt(200, RowAt(1).Bounds().Bottom - 1), LineColor());
    Click(200, RowAt(2).Bounds().Top);
    EXPECT_EQ(Controller().FocusedRowIndex(), 2);
}

TEST_F(DataRows, HighlightAllButTheFocusedCellOrElseOnlyThat) {
    view->OptionsBehavior().SetImmediateEditor(false);
    Click(150, 75);
    EXPECT_EQ(Controller().FocusedItem(), city);
    EXPECT_THAT((std::vector{ColorAt(50, 80), ColorAt(150, 80), ColorAt(50, 60)}),
                ElementsAre(SelectionColor(), clWhite, clWhite));
    view->OptionsSelection().SetInvertSelect(false);
    EXPECT_THAT((std::vector{ColorAt(50, 80), ColorAt(150, 80)}), ElementsAre(clWhite, SelectionColor()));
    EXPECT_EQ(ColorAt(50, 68), ColorAt(51, 68)) << "the focus frame goes around the cell alone";
    EXPECT_NE(ColorAt(150, 68), ColorAt(151, 68));

    Add("other", 0, 320)->SetFocus();
    EXPECT_EQ(ColorAt(150, 80), ColorToRGB(view->LookAndFeelPainter().Color(PainterColor::Inactive)));
    EXPECT_EQ(ColorAt(150, 68), ColorAt(151, 68));
}

TEST_F(DataRows, ShowTheContentBitmapExceptWhereTheyAreSelected) {
    TBitmap tile;
    tile.SetSize(4, 4);
    tile.Canvas().FillRect({0, 0, 4, 4}, clLime);
    view->BackgroundBitmaps().Content().Assign(tile);
    EXPECT_EQ(ColorAt(150, 60), SelectionColor());
    EXPECT_EQ(Shown({100, 68, 106, 74}, {{clLime, '.'}}), R"(
......
......
......
..KKKK
..KKKK
..KKKK
)");
}

// --- heights

TEST_F(DataRows, GrowOnlyWhereTheirOwnTextNeedsIt) {
    view->OptionsView().SetCellAutoHeight(true);
    SetText(1, city, long_text);
    EXPECT_THAT(RowHeights(), ElementsAre(20, 20, 20, 20, 20)) << "a height that is assigned holds";
    view->OptionsView().SetDataRowHeight(0);
    EXPECT_THAT(RowHeights(), ElementsAre(15, 35, 15, 15, 15));
    EXPECT_EQ(ColorAt(103, 48 + 15 + 25), clBlack) << "the third line";

    view->OptionsView().SetCellTextMaxLineCount(2);
    EXPECT_THAT(RowHeights(), ElementsAre(15, 25, 15, 15, 15));
    name->SetWidth(500);
    EXPECT_THAT(RowHeights(), ElementsAre(15, 25, 15, 15, 15)) << "a column out of view counts too";
    city->SetWidth(300);
    EXPECT_THAT(RowHeights(), ElementsAre(15, 15, 15, 15, 15));
}

TEST_F(DataRows, HaveRoomForTheLettersOfTheirStyles) {
    using Parts = TqvGridTableViewStyles;
    TFont font = BoxFont();
    font.Height = -20;
    auto* const large = Create<TqvStyle>(form.get());
    large->SetFont(font);
    const int as_high_as_large = 15 - FontHeight(BoxFont()) + FontHeight(font);
    view->OptionsView().SetDataRowHeight(0);
    for (const int part : {Parts::vsContentEven, Parts::vsContentOdd, Parts::vsInactive, Parts::vsSelection}) {
        view->Styles().SetStyle(part, large);
        EXPECT_THAT(RowHeights(), testing::Each(as_high_as_large)) << part;
        view->Styles().SetStyle(part, nullptr);
    }

    // Where each has its own height, that follows the selection.
    view->OptionsView().SetCellAutoHeight(true);
    view->Styles().SetSelection(large);
    Site().SetFocus();
    Controller().SetFocusedRowIndex(1);
    EXPECT_THAT(RowHeights(), ElementsAre(15, as_high_as_large, 15, 15, 15));
    hand.Key("Down");
    EXPECT_THAT(RowHeights(), ElementsAre(15, 15, as_high_as_large, 15, 15));
    view->OptionsSelection().SetMultiSelect(true);
    hand.Key("Shift+Down");
    EXPECT_THAT(RowHeights(), ElementsAre(15, 15, as_high_as_large, as_high_as_large, 15));
    EXPECT_TRUE(LooksFresh());
    Add("other", 0, 320)->SetFocus();
    EXPECT_THAT(RowHeights(), testing::Each(15));
}

TEST_F(DataRows, TakeTheHeightThatAHandlerGivesTheirHighestCell) {
    view->OnGetCellHeight = [&](auto&, TqvCustomGridRecord& record, TqvCustomGridTableItem& item, auto&, int& height) {
        height = record.Index() == 1 && &item == qty ? 40 : record.Index() == 2 ? -9 : 8;
    };
    Settle();
    EXPECT_THAT(RowHeights(), ElementsAre(9, 41, 1, 9, 9));
}

// --- preview

TEST_F(DataRows, HaveAPreviewOfFixedHeightBelowOrAboveTheCells) {
    TqvGridColumn& note = AddPreview();
    view->Preview().SetAutoHeight(false);
    SetText(1, &note, "x");
    EXPECT_THAT(RowHeights(), testing::Each(55));
    EXPECT_EQ(RowAt(1).PreviewViewInfo()->Bounds(), (TRect{0, 123, 264, 158}));
    EXPECT_EQ(DrawnPart(PartOf(Site().Picture(), {0, 123, 263, 157})), (TRect{20, 3, 24, 10}));
    const TqvGridHitTest hit = HitAt(150, 130);
    EXPECT_EQ(std::tuple(hit.Code, hit.RowIndex, hit.Item.Get()), std::tuple(TqvGridHitCode::Preview, 1, &note));
    Click(150, 130);
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_EQ(ColorAt(150, 130), SelectionColor());

    view->Preview().SetPlace(TqvGridPreviewPlace::Top);
    EXPECT_EQ(RowAt(1).PreviewViewInfo()->Bounds(), (TRect{0, 103, 264, 138}));
    EXPECT_EQ(CellAt(1, city).Bounds(), (TRect{100, 138, 200, 158}));
    EXPECT_NE(ColorAt(150, 137), LineColor());
}

TEST_F(DataRows, HaveAsMuchPreviewAsItsTextNeeds) {
    TqvGridColumn& note = AddPreview();
    SetText(1, &note, "one line");
    SetText(2, &note, long_text + ' ' + long_text);
    SetText(3, &note, (long_text + ' ').repeated(9));
    EXPECT_THAT(RowHeights(), ElementsAre(20, 35, 45, 55, 20));
    view->Preview().SetLeftIndent(150);
    EXPECT_THAT(RowHeights(), ElementsAre(20, 35, 55, 55, 20));
}

// A part of a date or a number would read like another one, so it always ends in dots. That of a text does when asked.
// Each has room for eleven letters, of which the tenth is a blank.
TEST_F(DataRows, ShowWhereADateIsCut) {
    TqvGridColumn& date = AddColumn("Date", 60, TqvDateTimeValueType);
    Data().SetValue(1, date.Index(), DateValue{EncodeDate(2026, 6, 17) + 0.5});
    SetText(1, city, Data().GetDisplayText(1, date.Index()));
    city->SetWidth(60);
    const auto row_of_pixels = [&](const TqvGridColumn* column) {
        const TRect cell = CellAt(1, column).Bounds();
        return Shown({cell.Left, cell.Top + 5, cell.Right, cell.Top + 6});
    };
    EXPECT_EQ(row_of_pixels(&date), "\nWWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWWW-\n");
    EXPECT_EQ(row_of_pixels(city), "\nWWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWKKKKWWWWWWWWWWWWW-\n");
    view->OptionsView().SetCellEndEllipsis(true);
    EXPECT_EQ(row_of_pixels(city), row_of_pixels(&date));
}

// --- hints

TEST_F(DataRows, ShowACutTextAsAHintOverItsCell) {
    view->OptionsView().SetDataRowHeight(0);
    SetText(1, city, long_text);
    EXPECT_FALSE(HintAt(150, 70)) << "only with CellHints";
    view->OptionsBehavior().SetCellHints(true);
    THintWindow* const hint = HintAt(151, 70);
    ASSERT_TRUE(hint);
    EXPECT_EQ(hint->Caption(), long_text);
    EXPECT_TRUE(hint->BoundsRect().Contains(Site().ClientToScreen({103, 66})));
    EXPECT_GT(hint->Width(), long_text.size() * 5);
    EXPECT_FALSE(HintAt(50, 70)) << "this one fits";
}

TEST_F(DataRows, ShowTheHintThatAHandlerGives) {
    city->OnGetCellHint = [](auto&, TqvCustomGridRecord& record, auto&, TPoint, QString& text, bool&, TRect&) {
        if (record.Index() == 2)
            text = "On the river";
    };
    EXPECT_FALSE(HintAt(150, 75));
    ASSERT_TRUE(HintAt(150, 95));
    EXPECT_EQ(Controller().Hints().Window()->Caption(), "On the river");
}

// --- handlers

TEST_F(DataRows, LetAHandlerChangeOrDrawOneCellAlone) {
    view->OnCustomDrawCell = [&](auto&, TCanvas& canvas, TqvGridTableDataCellViewInfo& cell, bool&) {
        if (cell.Text == u"An") {
            canvas.Brush.Color = clYellow;
            canvas.Font.Color = clRed;
        }
        EXPECT_NE(cell.Text, u"20") << "the column has drawn it";
    };
    qty->OnCustomDrawCell = [](auto&, TCanvas& canvas, TqvGridTableDataCellViewInfo& cell, bool& done) {
        done = cell.Text == u"20";
        if (done)
            canvas.FillRect(cell.Bounds(), clLime);
    };
    const QImage before = Site().Picture();
    Site().Invalidate();
    QImage after = Site().Picture();
    EXPECT_THAT((std::vector{ColorAt(50, 80), ColorAt(3, 73), ColorAt(203, 93), ColorAt(263, 93)}),
                ElementsAre(clYellow, clRed, clLime, LineColor()));
    for (const TRect cell : {TRect{0, 68, 99, 87}, TRect{200, 88, 263, 107}})
        TCanvas(after).DrawImage(cell, before, cell);
    EXPECT_TRUE(after == before);

    view->OnCustomDrawCell = {};
    Site().Invalidate();
    EXPECT_EQ(ColorAt(50, 80), clWhite) << "nothing stays in the cell";
}

TEST_F(DataRows, ShowAtOnceWhatAnotherHandlerSays) {
    const QImage before = Site().Picture();
    name->OnGetDisplayText = [](auto&, auto*, QString& text) { text = u"abcd"_s; };
    Settle();
    const QImage renamed = Site().Picture();
    EXPECT_FALSE(renamed == before);
    view->OnCustomDrawCell = [](auto&, TCanvas& canvas, auto&, bool&) { canvas.Brush.Color = clYellow; };
    Settle();
    EXPECT_EQ(ColorAt(50, 80), clYellow);
    view->OnCustomDrawCell = nullptr;
    Settle();
    EXPECT_TRUE(Site().Picture() == renamed);
}

TEST_F(DataRows, DecodeAPhotographOnce) {
    TqvGridColumn& photo = AddColumn("Photo");
    photo.DataBinding().SetValueTypeClass(&TqvVariantValueType);
    photo.UseProperties<TqvImageProperties>().SetPictureClass(&Photograph::Info());
    view->OptionsView().SetCellAutoHeight(true);
    const int count = Data().RecordCount();
    for (int record = 0; record < count; ++record) {
        QImage image(8, 8, QImage::Format_RGB32);
        image.fill(qRgb(40 * record, 0, 0));
        QBuffer file;
        image.save(&file, "jpeg");
        Data().SetValue(record, photo.Index(), Variant::Bytes(file.data()));
    }
    Photograph::Decoded = 0;
    Settle();
    EXPECT_EQ(Photograph::Decoded, count) << "measured and laid out";

    Click(50, 75);
    hand.Key(u"Down"_s);
    SetText(1, name, u"changed"_s);
    Settle();
    city->SetWidth(70);
    Settle();
    EXPECT_EQ(Photograph::Decoded, count);
    EXPECT_TRUE(LooksFresh());
}

TEST_F(DataRows, TellOfClicksAndDoubleClicks) {
    const auto write = [&](const char* what) {
        return [this, what](auto&, TqvGridTableDataCellViewInfo& cell, MouseButton, ShiftState, bool& handled) {
            log.push_back(what + cell.Text.toStdString());
            handled = true;
        };
    };
    view->OnCellClick = write("click ");
    view->OnCellDblClick = write("double ");
    view->OnFocusedRecordChanged = [&](auto&&...) { view->PostLayoutChange(); };
    Click(150, 75);
    EXPECT_THAT(TakeLog(), ElementsAre("click Xian")) << "though the cell that was pressed has been replaced";

    hand.Drag(Site(), {50, 95}, {50, 115});
    EXPECT_THAT(TakeLog(), ElementsAre());

    view->OnCellClick = [&](auto&&...) { Controller().SetFocusedRowIndex(0); };
    hand.DoubleClick(Site(), 50, 135);
    EXPECT_THAT(TakeLog(), ElementsAre("double Di"));
    EXPECT_EQ(Controller().FocusedRowIndex(), 0) << "a double click that is handled focuses nothing";
}

TEST_F(DataRows, ARecordThatComesUnderTheMouseIsNotClicked) {
    view->OnCellClick = [&](auto&, auto& cell, auto&&...) {
        log.push_back("click " + cell.Text.toStdString());
        Data().DeleteRecordAt(0);
    };
    view->OnCellDblClick = [&](auto&, auto& cell, auto&&...) { log.push_back("double " + cell.Text.toStdString()); };
    hand.DoubleClick(Site(), 50, 95);
    EXPECT_THAT(TakeLog(), ElementsAre("click Bo", "double Bo", "click Bo"));

    qty->SetSortOrder(TqvDataSortOrder::Descending);
    AddRecord("Ed", "Yulin", 3);
    AddRecord("Fu", "Yulin", 2);
    EXPECT_EQ(Rows(), "Bo Di Ed Fu Cy");
    hand.Move(Site(), 50, 75);
    hand.Press();
    Data().SetValue(3, qty->Index(), 50);
    hand.Release();
    EXPECT_EQ(Rows(), "Ed Di Fu Cy") << "the handler has deleted Bo, who has come to that place";
    EXPECT_THAT(TakeLog(), ElementsAre("click Di"));
}

}  // namespace kwv
