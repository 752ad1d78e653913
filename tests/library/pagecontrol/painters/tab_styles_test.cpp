// What holds for all styles: where tabs lie, what is hit, and that every side and direction is painted whole.
#include "library/pagecontrol/painters/tab_painter.h"
#include "platform/drawing/image_list.h"
#include "platform/drawing/visual_style.h"
#include "tests/library/pagecontrol/tab_stage.h"

namespace kwv {
namespace {

using enum TqvTabPosition;

TRect Transposed(const TRect& rect) { return {rect.Top, rect.Left, rect.Bottom, rect.Right}; }
TRect MirroredDown(const TRect& rect) { return {rect.Left, 200 - rect.Bottom, rect.Right, 200 - rect.Top}; }
TRect MirroredAcross(const TRect& rect) { return Transposed(MirroredDown(Transposed(rect))); }

using TabStyles = TabControlStage;

TEST_F(TabStyles, PlaceTabsAndPage) {
    constexpr struct {
        TqvPCStyleID Style;
        TRect OnTop, OnTheLeft, Page;
        // clang-format off
    } Cases[] = {
        { 1, {54, 2, 106, 20}, {2, 94, 20, 146}, {2, 22, 198, 198}},
        { 2, {55, 0, 107, 20}, {0, 93, 20, 145}, {0, 22, 200, 200}},
        { 3, {62, 0, 114, 20}, {0, 86, 20, 138}, {0, 22, 200, 200}},
        { 5, {56, 3, 105, 20}, {3, 95, 20, 144}, {0, 23, 200, 200}},
        { 6, {56, 3, 105, 20}, {3, 95, 20, 144}, {0, 23, 200, 200}},
        { 7, {54, 2, 106, 20}, {2, 94, 20, 146}, {1, 21, 199, 199}},
        { 8, {57, 3, 106, 20}, {3, 94, 20, 143}, {0, 23, 200, 200}},
        { 9, {55, 0, 116, 16}, {0, 84, 16, 145}, {0, 17, 200, 200}},
        {10, {53, 0, 114, 15}, {0, 86, 15, 147}, {0, 16, 200, 200}},
    };
    // clang-format on
    Fill(3);
    for (const auto& [style, on_top, on_the_left, page] : Cases) {
        control->SetStyle(style);
        const auto expect = [&](TqvTabPosition side, const TRect& tab, const TRect& area) {
            control->SetTabPosition(side);
            EXPECT_EQ(RectOf(1), tab) << "style " << control->Style() << ", side " << int(side);
            EXPECT_EQ(control->CalcDisplayRect(), area) << "style " << control->Style() << ", side " << int(side);
        };
        expect(Top, on_top, page);
        expect(Bottom, MirroredDown(on_top), MirroredDown(page));
        expect(Left, on_the_left, Transposed(page));
        expect(Right, MirroredAcross(on_the_left), MirroredAcross(Transposed(page)));
    }
}

TEST_F(TabStyles, JoinTheCurrentTabToItsPage) {
    constexpr struct {
        TqvPCStyleID Style;
        TPoint At;
        TColor Color;
    } Cases[] = {
        {1, {2, 0}, clBtnHighlight}, {1, {0, 21}, clBtnHighlight}, {1, {100, 20}, clBtnHighlight},
        {1, {1, 21}, cl3DLight},     {1, {100, 21}, cl3DLight},    {1, {54, 10}, clBtnShadow},
        {1, {55, 10}, cl3DDkShadow}, {1, {30, 21}, clBtnFace},     {9, {30, 0}, clBtnShadow},
        {9, {30, 2}, clHighlight},
    };
    Fill(3);
    Show();
    for (const auto& [style, at, color] : Cases) {
        control->SetStyle(style);
        EXPECT_EQ(PixelOf(control->Picture(), at.X, at.Y), ColorToRGB(color)) << at.X << ", " << at.Y;
    }
}

TEST_F(TabStyles, TheBuiltInNativeLookOpensTheCurrentTabIntoItsPage) {
    control->LookAndFeel().SetNativeStyle(true);
    Fill(3);
    control->SetTabIndex(1);
    control->Focusable = false;
    Show();
    const QImage picture = control->Picture();
    const ColorLetters letters = {{PixelOf(picture, 190, 20), '#'}, {PixelOf(picture, 100, 100), '.'}};
    EXPECT_EQ(Letters(PartOf(picture, {49, 19, 57, 22}), letters), R"(
???#....
####....
........
)");
}

TEST_F(TabStyles, NativeTabsOnOtherSidesAreThoseOnTopTurned) {
    control->LookAndFeel().SetNativeStyle(true);
    control->SetOptions(TqvPCOption::NoArrows | TqvPCOption::TopToBottomText);
    control->Focusable = false;
    control->Tabs().SetLines(QStringList(6, QString()));  // one of them is cut off
    control->SetTabIndex(1);
    Show();
    const auto picture_on = [&](TqvTabPosition side) {
        control->SetTabPosition(side);
        // The page that huge tabs leave is enlarged downwards and to the right, on every side.
        return control->TabHeight() == 0 ? control->Picture() : PartOf(control->Picture(), {5, 5, 195, 195});
    };
    for (const int height : {0, 30000}) {
        control->SetTabHeight(height);
        const QImage on_top = picture_on(Top);
        EXPECT_TRUE(picture_on(Bottom) == Rotated(on_top, Rotation::None, true)) << height;
        EXPECT_TRUE(picture_on(Left) == Rotated(on_top, Rotation::Left, true)) << height;
        EXPECT_TRUE(picture_on(Right) == Rotated(on_top, Rotation::Right)) << height;
    }
}

TEST_F(TabStyles, SlantedTabsAreHitWhereTheyShow) {
    control->SetStyle(9);
    Fill(3);
    EXPECT_EQ(control->IndexOfTabAt(59, 14), 0);
    EXPECT_EQ(control->IndexOfTabAt(3, 2), -1);
    control->SetTabIndex(1);
    EXPECT_EQ(control->IndexOfTabAt(59, 14), 1);

    control->SetTabWidth(90);
    control->SetMultiLine(true);
    control->SetTabIndex(-1);
    EXPECT_EQ(control->IndexOfTabAt(40, 14), 2) << "the inner row lies on the feet of the outer one";
    control->SetMultiLine(false);
    control->SetTabWidth(0);
    control->SetTabHeight(30);
    control->SetStyle(10);
    control->Tabs().SetLines({u"1"_s, u"2"_s, u"3"_s});
    control->SetTabIndex(2);
    const TRect current = control->Tabs()[2].GetShownRect();
    EXPECT_EQ(control->IndexOfTabAt(current.Left + 4, current.Bottom - 2), 2) << "it reaches over both others";
}

TEST_F(TabStyles, AnOwnerDrawnTabKeepsToItsShape) {
    Fill(3);
    control->SetOwnerDraw(true);
    control->OnDrawTab = [](TqvCustomTabControl&, TCanvas& canvas, TqvTab& tab, bool& default_draw) {
        default_draw = tab.Index() != 1;
        if (!default_draw)
            canvas.FillRect({0, 0, 200, 200}, clFuchsia);
    };
    Show();
    for (const TqvPCStyleID style : {1, 2, 3, 5, 8, 9}) {
        control->SetStyle(style);
        const QImage picture = control->Picture();
        for (int x = 0; x < 200; ++x)
            for (int y = 0; y < 30; ++y)
                ASSERT_EQ(PixelOf(picture, x, y) == clFuchsia, control->IndexOfTabAt(x, y) == 1)
                    << "style " << style << " at " << x << ", " << y;
    }
}

TEST_F(TabStyles, TheNativeLookIsAskedForThePartOfEachPlaceInTheRow) {
    auto engine = std::make_unique<RecordingStyle>();
    RecordingStyle& style = *engine;
    auto before = SetVisualStyle(std::move(engine));
    control->LookAndFeel().SetNativeStyle(true);
    Fill(3);
    Show();
    const auto parts_with_current = [&](int index) {
        control->SetTabIndex(index);
        control->Invalidate();
        style.Drawn.clear();
        control->Update();
        std::string parts;
        for (const RecordingStyle::Entry& entry : style.Drawn)
            if (entry.What == RecordingStyle::Call::Draw)
                parts += std::to_string(entry.Part.Part) + "." + std::to_string(entry.Part.State) + " ";
        return parts;
    };
    EXPECT_EQ(parts_with_current(0), "9.0 6.3 1.1 3.1 ");
    EXPECT_EQ(parts_with_current(2), "9.0 2.1 1.1 5.3 ");
    EXPECT_EQ(control->CalcDisplayRect(), (TRect{3, 23, 197, 197}));
    control->SetMultiLine(true);
    EXPECT_EQ(parts_with_current(2), "9.0 2.1 1.1 7.3 ");
    control->SetStyle(7);
    EXPECT_EQ(parts_with_current(2), "");
    SetVisualStyle(std::move(before));
}

// Notes where the captions were painted.
class TWatchedTabs : public TqvTabControl {
public:
    using TqvTabControl::TqvTabControl;
    std::map<int, TRect> Captions;

    void TabContentPainted(TCanvas&, TqvTab& tab, const TabContentData& content) override {
        Captions[tab.Index()] = content.CaptionRect;
    }
};

struct Variant {
    const char* Name;
    bool Rotate = false, Downwards = false, Images = false, Rows = false;
};

class EveryTabStyle : public TabStage<TWatchedTabs> {
protected:
    static constexpr TColor Ink = Rgb(200, 0, 0);

    EveryTabStyle() {
        images_->AddMasked(TBitmap(16, 16), clFuchsia);
        control->OnDrawTabEx = [](TqvCustomTabControl&, TqvTab&, TFont& font) { font.Color = Ink; };
    }

    void Check(TqvTabPosition side, const Variant& variant) {
        control->SetTabPosition(side);
        control->SetRotate(variant.Rotate);
        control->SetOptions(TqvPCOptions(control->Options()).setFlag(TqvPCOption::TopToBottomText, variant.Downwards));
        control->SetImages(variant.Images ? images_.get() : nullptr);
        control->SetMultiLine(variant.Rows);
        // The slope of a neighbour may reach over the blank at the start.
        control->Tabs().SetLines(QStringList(variant.Rows ? 7 : 2, u" a 中"_s));
        control->SetTabIndex(0);

        const QImage picture = PaintedOver(clFuchsia);
        EXPECT_TRUE(picture == PaintedOver(clLime)) << "a pixel stays unpainted";

        const bool is_vertical = (side == Left || side == Right) != variant.Rotate;
        const Rotation back = !is_vertical ? Rotation::None : variant.Downwards ? Rotation::Left : Rotation::Right;
        ASSERT_EQ(std::ssize(control->Captions), control->Tabs().Count());
        for (const auto& [index, caption] : control->Captions) {
            const QImage upright = Rotated(picture.copy(caption.ToQt()), back);
            EXPECT_EQ(Letters(upright.copy(0, 5, upright.width(), 1), {{Ink, '#'}}), "\n?????####??????#########?\n")
                << "tab " << index;
        }
        const int last = control->Tabs().Count() - 1;
        hand.Click(MiddleOf(control->Captions[last]));
        EXPECT_EQ(control->TabIndex(), last);
    }

private:
    QImage PaintedOver(TColor color) {
        control->Captions.clear();
        QImage picture(200, 200, QImage::Format_RGB32);
        picture.fill(ToQt(color));
        TCanvas canvas(picture);
        control->TabPainter().Paint(canvas);
        return picture;
    }

    Owned<TCustomImageList> images_ = MakeOwned<TCustomImageList>();
};

TEST_F(EveryTabStyle, IsWholeReadableAndClickableOnEverySide) {
    constexpr Variant Variants[] = {
        {.Name = "plain"},
        {.Name = "rotated", .Rotate = true},
        {.Name = "downwards", .Downwards = true},
        {.Name = "rotated downwards with images", .Rotate = true, .Downwards = true, .Images = true},
        {.Name = "images", .Images = true},
        {.Name = "rows", .Rows = true},
    };
    Show();
    for (const int style : {0, 1, 2, 3, 5, 6, 7, 8, 9, 10}) {
        control->LookAndFeel().SetNativeStyle(style == 0);
        control->SetStyle(style);
        ASSERT_EQ(control->TabPainter().IsNativePainting(), style == 0);
        for (const TqvTabPosition side : {Top, Bottom, Left, Right}) {
            for (const Variant& variant : Variants) {
                SCOPED_TRACE(testing::Message() << "style " << style << ", side " << int(side) << ", " << variant.Name);
                if (!variant.Rotate || style != 10)
                    Check(side, variant);
            }
        }
    }
}

}  // namespace
}  // namespace kwv
