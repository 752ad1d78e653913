// A painter that an application has added draws all parts of the editors. This one fills each in a colour of its own.
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/groups/group_box.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/start_up.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/ultra_flat_painter.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

namespace {

constexpr TColor Frame = Rgb(1, 0, 0), HotFrame = Rgb(2, 0, 0), Background = Rgb(3, 0, 0), Ink = Rgb(4, 0, 0),
                 Check = Rgb(5, 0, 0), Box = Rgb(6, 0, 0), Strip = Rgb(7, 0, 0), Panel = Rgb(8, 0, 0),
                 Signs[] = {Rgb(0, 1, 0), Rgb(0, 2, 0), Rgb(0, 3, 0), Rgb(0, 4, 0),
                            Rgb(0, 5, 0), Rgb(0, 6, 0), Rgb(0, 7, 0)};
const ColorLetters PartLetters = {
    {Frame, '-'},    {HotFrame, '='}, {Background, '.'}, {Ink, 'i'},      {Check, 'c'},
    {Box, 'b'},      {Strip, 's'},    {Panel, 'p'},      {Signs[0], 'u'}, {Signs[1], 'd'},
    {Signs[2], 'l'}, {Signs[3], 'r'}, {Signs[4], 'e'},   {Signs[5], 'x'}, {Signs[6], 'n'},
};

struct PartsPainter : TqvUltraFlatLookAndFeelPainter {
    TColor Color(PainterColor which) const override {
        return which == PainterColor::Editor       ? Background
               : which == PainterColor::EditorText ? Ink
                                                   : TqvUltraFlatLookAndFeelPainter::Color(which);
    }
    TColor ContainerBorderColor(bool highlighted) const override { return highlighted ? HotFrame : Frame; }
    void DrawEditButton(TCanvas& canvas, const EditorButton& button) const override {
        canvas.FillRect(button.Rect, Signs[std::size_t(button.Sign)]);
    }
    TSize CheckBoxExtent() const override { return {4, 4}; }
    void DrawCheckBox(TCanvas& canvas, const TRect& rect, TqvButtonState, TqvCheckBoxState) const override {
        canvas.FillRect(rect, Check);
    }
    TRect GroupBoxBorderWidths(bool of_caption, Sides) const override {
        return of_caption ? TRect{3, 1, 3, 1} : TRect{2, 2, 2, 2};
    }
    void DrawGroupBoxCaptionFrame(TCanvas& canvas, const TRect& rect, Sides) const override {
        canvas.FillRect(rect, Box);
    }
    void DrawGroupBoxCaptionBackground(TCanvas& canvas, const TRect& rect, Sides) const override {
        canvas.FillRect(rect, Strip);
    }
    TColor GroupBoxCaptionTextColor(bool) const override { return Ink; }
    void FillGroupBoxContent(TCanvas& canvas, const TRect& rect) const override { canvas.FillRect(rect, Panel); }
    void DrawPanelBorder(TCanvas&, const TRect&) const override {}
};

class AddedPainter : public EditorTest {
protected:
    AddedPainter() {
        ExtendedStylePainterList().Register(u"Parts"_s, painter_);
        Add("Elsewhere", 300, 10)->SetFocus();
    }
    ~AddedPainter() override {
        form.reset();
        ExtendedStylePainterList().Unregister(u"Parts"_s);
    }

    template <class Control>
    std::string PictureOf(Control& control, int width, int height) {
        control.Style().LookAndFeel().SetSkinName(u"Parts"_s);
        control.SetBounds(control.Left(), control.Top(), width, height);
        Show();
        return Letters(control.Picture(), PartLetters);
    }

    const StartUp set{LibraryEditorSetStartUp()};

private:
    const PartsPainter painter_;
};

}  // namespace

TEST_F(AddedPainter, DrawsFrameBackgroundAndButtonsOfAnEditor) {
    auto& edit = AddEditor<TqvButtonEdit>(Variant::Null());
    edit.SetAutoSize(false);
    edit.Properties().Buttons()[0].SetWidth(4);
    edit.Properties().Buttons().Add().SetKind(TqvEditButtonKind::Down);
    edit.Properties().Buttons()[1].SetWidth(4);
    EXPECT_EQ(PictureOf(edit, 16, 6), R"(
????????????????
?--------------?
?-....eeeedddd-?
?-....eeeedddd-?
?--------------?
????????????????
)");
    edit.SetFocus();
    EXPECT_EQ(PixelOf(edit.Picture(), 1, 1), HotFrame);

    auto& spin = AddEditor<TqvSpinEdit>(Variant::Null());
    spin.SetAutoSize(false);
    EXPECT_EQ(PictureOf(spin, 30, 8), R"(
??????????????????????????????
?----------------------------?
?-.........uuuuuuuuuuuuuuuuu-?
?-.........uuuuuuuuuuuuuuuuu-?
?-.iiii....ddddddddddddddddd-?
?-.iiii....ddddddddddddddddd-?
?----------------------------?
??????????????????????????????
)");
}

TEST_F(AddedPainter, DrawsTheChecksOfABoxAndOfAList) {
    auto& box = AddEditor<TqvCheckBox>(false);
    box.SetAutoSize(false);
    EXPECT_EQ(PictureOf(box, 12, 8), R"(
????????????
????????????
????cccc????
????cccc????
????cccc????
????cccc????
????????????
????????????
)");
    TqvCheckListBox& list = *Create<TqvCheckListBox>(form.get());
    list.Style().LookAndFeel().SetNativeStyle(false);
    list.SetParent(form.get());
    list.Style().SetFont(BoxFont());
    list.Items().Add(u"A"_s);
    EXPECT_EQ(PictureOf(list, 16, 12), R"(
????????????????
?--------------?
?-............-?
?-.........iii-?
?-.........iii-?
?-.cccc....iii-?
?-.cccc....iii-?
?-.cccc....iii-?
?-.cccc....iii-?
?-.........iii-?
?--------------?
????????????????
)");
}

TEST_F(AddedPainter, HasNoLightLettersWhereItsDarkGroundIsMissing) {
    struct LightInk : PartsPainter {
        TColor Color(PainterColor which) const override {
            return which == PainterColor::EditorText ? clWhite : PartsPainter::Color(which);
        }
    };
    static const LightInk light;
    ExtendedStylePainterList().Register(u"Light"_s, light);
    auto& edit = AddEditor<TqvButtonEdit>(Variant::Null());
    auto& box = AddEditor<TqvCheckBox>(false);
    box.SetParentColor(true);
    for (const TqvCustomEdit* const editor : std::initializer_list<TqvCustomEdit*>{&edit, &box})
        editor->Style().LookAndFeel().SetSkinName(u"Light"_s);
    EXPECT_EQ(edit.GetActiveDisplayFont().Color, clWhite);
    EXPECT_EQ(box.GetActiveDisplayFont().Color, clBlack);
    form.reset();
    ExtendedStylePainterList().Unregister(u"Light"_s);
}

TEST_F(AddedPainter, DrawsAGroupBoxWithItsCaptionInAStrip) {
    auto& box = AddEditor<TqvGroupBox>(Variant::Null());
    box.SetCaption(u"Ab"_s);
    TWitness& child = *Add("Child", 0, 0);
    child.SetAlign(Align::Client);
    child.SetParent(&box);
    EXPECT_EQ(PictureOf(box, 24, 22), R"(
ssssssssssssssssssssssss
ssssssssssssssssssssssss
sssiiiisiiiissssssssssss
sssiiiisiiiissssssssssss
sssiiiisiiiissssssssssss
sssiiiisiiiissssssssssss
sssiiiisiiiissssssssssss
sssiiiisiiiissssssssssss
sssiiiisiiiissssssssssss
ssssssssssssssssssssssss
ssssssssssssssssssssssss
ssssssssssssssssssssssss
bbbbbbbbbbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbbbbbbbbbb
bbbb????????????????bbbb
bbbb????????????????bbbb
bbbbbbbbbbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbbbbbbbbbb
)");

    // Handlers choose the height of the strip, and paint the rest.
    box.OnMeasureCaptionHeight = [](auto&, auto&, int& height) { height += 2; };
    box.OnCustomDrawContentBackground = [](auto&, TCanvas& canvas, const TRect& rect, auto&, bool& done) {
        canvas.FillRect(rect, Check);
        done = true;
    };
    box.SetAlignment(TqvCaptionAlignment::BottomRight);
    EXPECT_EQ(child.BoundsRect(), (TRect{4, 4, 20, 4}));
    EXPECT_EQ(PixelOf(box.Picture(), 1, 7), Check);
    EXPECT_EQ(PixelOf(box.Picture(), 1, 8), Strip);
    EXPECT_EQ(PixelOf(box.Picture(), 11, 10), Ink);

    box.OnCustomDrawContentBackground = {};
    box.SetCaption({});
    box.PanelStyle().SetActive(true);
    EXPECT_EQ(PixelOf(box.Picture(), 1, 1), Panel);
}

TEST_F(AddedPainter, MayBeTakenAwayByTheHandlersOfAGroupBox) {
    auto& box = AddEditor<TqvGroupBox>(Variant::Null());
    box.SetCaption(u"Ab"_s);
    PictureOf(box, 24, 22);
    const auto leave = [&] { box.Style().LookAndFeel().SetSkinName({}); };
    box.OnCustomDrawContentBackground = [&](auto&...) { leave(); };
    box.Invalidate();
    Show();
    EXPECT_NE(PixelOf(box.Picture(), 1, 1), Strip);
    box.OnMeasureCaptionHeight = [&](auto&...) { leave(); };
    PictureOf(box, 24, 22);
    EXPECT_NE(PixelOf(box.Picture(), 1, 1), Strip);
}

}  // namespace kwv
