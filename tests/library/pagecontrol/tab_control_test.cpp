#include "library/base/resource_strings.h"
#include "library/pagecontrol/painters/tab_painter.h"
#include "platform/drawing/image_list.h"
#include "platform/windows/menu.h"
#include "tests/library/pagecontrol/tab_stage.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

// One image of 4 × 2, white but for its upper left pixel.
Owned<TCustomImageList> MarkedImage() {
    QImage picture(4, 2, QImage::Format_RGB32);
    picture.fill(Qt::white);
    picture.setPixelColor(0, 0, Qt::black);
    auto images = MakeOwned<TCustomImageList>();
    images->SetSize(4, 2);
    images->Add(TBitmap(picture), nullptr);
    return images;
}

}  // namespace

using TabControl = TabControlStage;

TEST_F(TabControl, AsksBeforeAChangeAndTellsAfterIt) {
    bool allows = false;
    control->OnChanging = [&](TPersistent&, bool& allow_change) {
        log.push_back("changing");
        allow_change = allows;
    };
    Fill(3);
    EXPECT_EQ(control->TabIndex(), 0);
    control->SetTabIndex(0);
    EXPECT_THAT(TakeLog(), IsEmpty());

    control->SetTabIndex(1);
    EXPECT_EQ(control->TabIndex(), 0);
    allows = true;
    control->SetTabIndex(1);
    EXPECT_THAT(TakeLog(), ElementsAre("changing", "changing", "change"));

    control->Tabs().Insert(0, u"new"_s);
    EXPECT_EQ(control->TabIndex(), 1) << "it is a number";
    control->Tabs()[1].SetVisible(false);
    EXPECT_TRUE(control->Tabs()[2].IsMain());
    control->Tabs().Clear();
    EXPECT_EQ(control->TabIndex(), -1);
    EXPECT_THAT(TakeLog(), IsEmpty());
}

TEST_F(TabControl, ErrorsChangeNothing) {
    Fill(3);
    EXPECT_EQ(ErrorOf([&] { control->Tabs().Delete(3); }), "TqvTabs.Delete: Tab's index (3) out of bounds");
    EXPECT_EQ(ErrorOf([&] { control->Tabs().Insert(4, {}); }), "TqvTabs.Insert: Tab's index (4) out of bounds");
    EXPECT_EQ(ErrorOf([&] { control->VisibleTab(3); }),
              "TqvTabs.GetVisibleTab: TabVisibleIndex (3) must be between 0 and 2");
    EXPECT_EQ(control->Tabs().Count(), 3);

    control->SetStyle(4);
    control->SetTabIndex(3);
    control->SetTabIndex(-2);
    EXPECT_EQ(control->Style(), 1);
    EXPECT_EQ(control->TabIndex(), 0);

    control->SetRotate(true);
    control->SetStyle(10);
    EXPECT_FALSE(control->Rotate());
    EXPECT_EQ(ErrorOf([&] { control->SetRotate(true); }), "OneNote style does not support rotation of tabs");
    EXPECT_FALSE(control->Rotate());
}

TEST_F(TabControl, OnlyStyleZeroFollowsTheLook) {
    const auto painted_style = [&] { return control->TabPainter().PainterClass().StyleID; };
    control->LookAndFeel().SetKind(TqvLookAndFeelKind::Flat);
    EXPECT_EQ(painted_style(), 1);
    control->SetStyle(0);
    EXPECT_EQ(painted_style(), 7);
    control->LookAndFeel().SetKind(TqvLookAndFeelKind::Office11);
    EXPECT_EQ(painted_style(), 8);
    EXPECT_EQ(control->Style(), 0);
}

TEST_F(TabControl, FollowsItsImageListToItsEnd) {
    Fill(2);
    Owned<TCustomImageList> images = MarkedImage();
    control->SetImages(images.get());
    EXPECT_EQ(control->GetTabImageIndex(0), 0);
    EXPECT_EQ(control->GetTabImageIndex(1), -1) << "there is no second image";
    EXPECT_GT(RectOf(0).Width(), 52);
    control->OnGetImageIndex = [](TPersistent&, int tab_index, int& image_index) { image_index = tab_index - 1; };
    EXPECT_EQ(control->GetTabImageIndex(1), 0);
    control->OnGetImageIndex = {};

    images->SetSize(30, 30);
    EXPECT_GT(RectOf(0).Height(), 30);
    images.reset();
    EXPECT_EQ(control->Images(), nullptr);
    EXPECT_EQ(RectOf(0), (TRect{2, 2, 54, 20}));
}

TEST_F(TabControl, TurnsImagesAsTheirCaptions) {
    TqvPCImageList source;
    const auto drawn = [&](int index, Rotation rotation) {
        QImage picture(4, 4, QImage::Format_RGB32);
        picture.fill(Qt::red);
        TCanvas canvas(picture);
        source.Draw(canvas, {0, 0}, index, true, rotation);
        return Letters(picture, {{clBlack, 'K'}, {clWhite, 'W'}, {clRed, '.'}});
    };
    EXPECT_EQ(ErrorOf([&] { drawn(0, Rotation::None); }), "TqvPCImageList.Draw: BaseImages is not assigned");
    const Owned<TCustomImageList> images = MarkedImage();
    source.SetBaseImages(images.get());
    EXPECT_EQ(ErrorOf([&] { drawn(1, Rotation::None); }), "TqvPCImageList.Draw: Index (1) must be between 0 and 0");
    EXPECT_EQ(drawn(0, Rotation::Left), "\nWW..\nWW..\nWW..\nKW..\n");
    EXPECT_EQ(drawn(0, Rotation::Right), "\nWK..\nWW..\nWW..\nWW..\n");
}

TEST_F(TabControl, ListsItsTexts) {
    const auto& products = GetResourceStringsRepository().Products();
    const auto product =
        std::ranges::find(products, u"MorvantPageControl"_s, &TqkResourceStringsRepository::Product::Name);
    ASSERT_NE(product, products.end());
    EXPECT_EQ(product->Strings.size(), 12u);
}

TEST_F(TabControl, LooksAsAFreshPaintingAfterAnySteps) {
    std::mt19937 random(WalkSeed(17));
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    const auto either = [&] { return below(2) == 0; };
    const auto any_color = [&] { return std::array{clDefault, clRed, clYellow}[below(3)]; };
    const auto any_caption = [&] { return QString(below(14), u'a'); };
    const auto any_point = [&] {
        const TabRange shown = control->GetShownRange();
        if (shown.IsEmpty() || below(3) == 0)
            return control->ClientToScreen({either() ? below(210) : 190, either() ? below(210) : 10});
        return MiddleOf(control->VisibleTab(shown.First + below(shown.Last - shown.First + 1)).GetNormalRect());
    };
    TqvTabs& tabs = control->Tabs();
    const Owned<TCustomImageList> images = MarkedImage();
    bool is_down = false;

    const std::vector<std::function<void(TqvTab&)>> steps = {
        [&](TqvTab& tab) { tabs.Count() < 12 ? tabs.Insert(tab.Index(), any_caption()) : tabs.Delete(tab.Index()); },
        [&](TqvTab& tab) { either() ? tabs.Delete(tab.Index()) : tabs.Move(tab.Index(), below(tabs.Count())); },
        [&](TqvTab& tab) { tab.SetCaption(any_caption()); },
        [&](TqvTab& tab) { tab.SetVisible(below(4) != 0); },
        [&](TqvTab& tab) { tab.SetEnabled(below(4) != 0); },
        [&](TqvTab& tab) { tab.SetHighlighted(below(4) == 0); },
        [&](TqvTab& tab) { tab.SetSelected(either()); },
        [&](TqvTab& tab) { tab.SetColor(any_color()); },
        [&](TqvTab&) {
            control->MainTab() < 0 ? void() : control->VisibleTab(control->MainTab()).SetColor(any_color());
        },
        [&](TqvTab& tab) { control->SetTabIndex(below(8) == 0 ? -1 : tab.Index()); },
        [&](TqvTab&) { hand.Move(any_point()); },
        [&](TqvTab&) { hand.Move(any_point()); },
        [&](TqvTab&) { std::exchange(is_down, !is_down) ? hand.Release() : hand.Press(); },
        [&](TqvTab&) { hand.Key(either() ? u"Right"_s : u"Left"_s); },
        [&](TqvTab&) { form->SetActiveControl(either() ? control : nullptr); },
        [&](TqvTab&) {
            control->SetBounds(0, 0, below(5) ? 200 : below(3) * below(30), below(5) ? 200 : below(3) * 9);
        },
        [&](TqvTab&) { control->SetStyle(below(11)); },
        [&](TqvTab&) { control->LookAndFeel().SetNativeStyle(either()); },
        [&](TqvTab&) { control->SetTabPosition(TqvTabPosition(below(4))); },
        [&](TqvTab&) { control->SetRotate(below(3) == 0 && control->TabPainter().PainterClass().CanRotateTabs); },
        [&](TqvTab&) { either() ? control->SetMultiLine(either()) : control->SetScrollOpposite(either()); },
        [&](TqvTab&) { either() ? control->SetShowFrame(either()) : control->SetHideTabs(below(6) == 0); },
        [&](TqvTab&) { control->SetImages(either() ? images.get() : nullptr); },
        [&](TqvTab&) { control->SetOptions(control->Options() ^ TqvPCOption(1 << below(11))); },
    };

    const MenuRunner before = SetMenuRunner([](TPopupMenu&, TPoint) { return nullptr; });
    control->SetHotTrack(true);
    Fill(6);
    Show();
    for (int round = 0; round < 2000 && !HasFailure(); ++round) {
        std::string taken;
        for (int count = 1 + below(4) / 3; count > 0; --count) {
            if (tabs.Count() == 0)
                tabs.Add(any_caption());
            const int step = below(int(steps.size()));
            steps[step](tabs[below(tabs.Count())]);
            taken += " " + std::to_string(step);
        }
        const QImage shown = form->Picture();
        tabs.BeginUpdate();
        tabs.EndUpdate();
        EXPECT_TRUE(shown == form->Picture())
            << "round " << round << ", style " << control->Style() << ", steps" << taken;
    }
    if (is_down)
        hand.Release();
    SetMenuRunner(before);
}

}  // namespace kwv
