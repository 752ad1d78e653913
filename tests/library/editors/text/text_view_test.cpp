// Text cells: where their letters stand, how large they want to be, and that an editor looks the same.
#include "library/editors/text/text_view.h"
#include "tests/library/editors/text/text_editor_test.h"

namespace kwv {

namespace {

class TextCells : public TextEditorTest {
protected:
    TextCells() {
        style->SetFont(BoxFont());
        style->SetColor(clWindow);
        style->LookAndFeel().SetNativeStyle(false);
    }
    std::unique_ptr<TqvCustomEditViewData> ViewData(TqvEditPaintOptions options = {}) {
        auto view_data = properties.CreateViewData(*style, EditPlacement::Inplace);
        view_data->InplaceBorderExtent = {1, 1, 1, 1};
        view_data->PaintFlags = options;
        return view_data;
    }
    const QImage& Paint(TqvCustomEditViewData& view_data, const Variant& value, TSize size = {100, 18}) {
        picture = QImage(size.Width, size.Height, QImage::Format_RGB32);
        picture.fill(Qt::white);
        TCanvas canvas(picture);
        view_data.ComputeLayout(canvas, {0, 0, size.Width, size.Height}, {}, cell);
        view_data.EditValueToDrawValue(canvas, value, cell);
        cell.Paint(canvas);
        return picture;
    }
    TSize SizeOf(const Variant& value, const TqvEditSizeProperties& limits = {}) {
        TCanvas canvas(picture);
        return properties.GetEditSize(canvas, *style, EditPlacement::Inplace, value, limits);
    }
    std::optional<EditHint> Hint() {
        TCanvas canvas(picture);
        return cell.GetHintInfo(canvas, cell.Origin + TPoint{5, 5});
    }

    TqvTextEditProperties properties;
    std::unique_ptr<TqvCustomEditStyle> style = CreateCellStyle(properties.GetStyleClass());
    TqvCustomTextEditViewInfo cell;
    QImage picture{1, 1, QImage::Format_RGB32};
};

}  // namespace

TEST_F(TextCells, AnEditorInPlaceShowsItsLettersOnTheSamePixels) {
    auto& edit = AddEdit(u"abc", EditPlacement::Inplace);
    edit.SetBounds({1, 1, 99, 17});
    Show();
    const struct {
        Alignment Horz;
        TqvEditVertAlignment Vert;
        TPoint Corner;
    } rows[] = {
        {Alignment::Left, TqvEditVertAlignment::Top, {2, 3}},
        {Alignment::Right, TqvEditVertAlignment::Bottom, {83, 7}},
        {Alignment::Center, TqvEditVertAlignment::Center, {42, 5}},
    };
    for (const auto& [horz, vert, corner] : rows) {
        SCOPED_TRACE(int(horz));
        properties.Alignment().SetHorz(horz);
        properties.Alignment().SetVert(vert);
        properties.SetUseLeftAlignmentOnEditing(false);
        const TRect letters = DrawnPart(Paint(*ViewData(), u"abc"));
        EXPECT_EQ(letters, (TRect{0, 0, 14, 7}.MovedBy(corner)));

        edit.AssignOwnProperties(properties);
        edit.SetSelStart(0);
        AddEdit().SetFocus();  // no caret
        EXPECT_EQ(DrawnPart(edit.Picture()).MovedBy(1, 1), letters);
    }

    const QString too_long(40, u'a');
    edit.SetEditValue(too_long);
    Settle();
    EXPECT_EQ(DrawnPart(edit.Picture()).MovedBy(1, 1), DrawnPart(Paint(*ViewData(), too_long)));
}

TEST_F(TextCells, ASizeHoldsTheWholeText) {
    EXPECT_EQ(SizeOf(u"abc"), (TSize{18, 12}));
    EXPECT_EQ(SizeOf(Variant::Null()), (TSize{3, 12}));
    EXPECT_EQ(SizeOf(u"aaa bbb ccc", {.Width = 40}), (TSize{40, 22}));
    EXPECT_EQ(SizeOf(u"aaa bbb ccc", {.MaxLineCount = 1, .Width = 40}), (TSize{40, 12}));
    EXPECT_EQ(AddEdit(u"a text that is much too long for one row of it").Height(), 18);
}

TEST_F(TextCells, ALongTextIsWrappedOrShortenedAndIsItsOwnHint) {
    const QString text = u"aa bb cc"_s;
    properties.Alignment().SetVert(TqvEditVertAlignment::Bottom);
    Paint(*ViewData(), text);
    EXPECT_FALSE(Hint());

    cell.Origin = {200, 100};
    EXPECT_EQ(DrawnPart(Paint(*ViewData(), text, {20, 18})).Right, 18) << "cut at the margin";
    EXPECT_EQ(Hint().value().Text, text);
    EXPECT_EQ(Hint().value().Rect, (TRect{202, 102, 218, 116}));

    EXPECT_EQ(DrawnPart(Paint(*ViewData(TqvEditPaintOption::MultiLine), text, {20, 40})), (TRect{2, 9, 11, 36}));
    EXPECT_FALSE(Hint());
    EXPECT_EQ(DrawnPart(Paint(*ViewData(TqvEditPaintOption::MultiLine), text, {20, 19})), (TRect{2, 3, 11, 10}))
        << "from the top, and no half row";
    EXPECT_TRUE(Hint().value().IsMultiLine);

    Paint(*ViewData(TqvEditPaintOption::EndEllipsis), text, {34, 18});
    EXPECT_EQ(PixelOf(picture, 27, 10), clBlack) << "a dot in the place of the second blank";
}

// The sanitizer reports the memory that the rows of the first text would leave behind.
TEST_F(TextCells, ALongTextCanFollowAnother) {
    const auto view_data = ViewData(TqvEditPaintOption::MultiLine);
    for (const QString& text : {u"aaaa bbbb cccc"_s, u"dddd eeee ffff gggg"_s}) {
        Paint(*view_data, text, {30, 60});
        EXPECT_EQ(cell.TextRows().Count(), text.count(u' ') + 1);
    }
}

TEST_F(TextCells, AMovedCellTakesItsTextAlong) {
    const TRect before = DrawnPart(Paint(*ViewData(), u"abc"));
    cell.Offset(7, 2);
    picture.fill(Qt::white);
    TCanvas canvas(picture);
    cell.Paint(canvas);
    EXPECT_EQ(DrawnPart(picture), before.MovedBy(7, 2));
}

TEST_F(TextCells, AHighlightColourThatIsMissingIsTheInverseOfTheOther) {
    const auto view_data = ViewData();
    const auto colors = [&](TColor letters, TColor background) {
        view_data->Selection = {1, 1, letters, background};
        Paint(*view_data, u"abc");
        return std::pair(PixelOf(picture, 8, 5), PixelOf(picture, 11, 5));
    };
    EXPECT_EQ(colors(clDefault, clDefault), std::pair(ColorToRGB(clHighlightText), ColorToRGB(clHighlight)));
    EXPECT_EQ(colors(clRed, clDefault), std::pair(clRed, clAqua));
    EXPECT_EQ(colors(clDefault, clBlue), std::pair(clYellow, clBlue));
    style->SetColor(clHighlight);
    EXPECT_EQ(colors(clDefault, clDefault), std::pair(clWhite, clBlack));
}

}  // namespace kwv
