// The tabs below a master row, and those of the grid itself.
#include "library/foundation/styles/style.h"
#include "platform/drawing/image_list.h"
#include "tests/library/grid/details/sample_details.h"

namespace kwv {
namespace {

using ::testing::ElementsAre;
using Position = TqvGridDetailTabsPosition;

class LevelTabs : public SampleDetails {
protected:
    LevelTabs() {
        notes = &AddLevel(*view->Level(), u"&Notes"_s);
        view->Level()->Options().SetDetailTabsPosition(Position::Top);
        Fill(Detail(Li), 2);
        Fill(Detail(Li, 1), 1);
        Fill(Detail(An), 1);
        Expand(Li);
        Expand(An);
    }

    TqvGridLevelTabControl& Tabs(int row) const { return *DetailsSite(row).TabControl(); }
    std::array<int, 2> Active() const { return {view->Details().ActiveIndex(Li), view->Details().ActiveIndex(An)}; }

    TqvGridLevelTabControl& AddTopLevel() {
        view->Level()->SetCaption(u"&People"_s);
        stock = &AddLevel(grid->Levels(), u"&Stock"_s);
        grid->Levels().Options().SetDetailTabsPosition(Position::Top);
        return *grid->DetailsSiteViewInfo()->TabControl();
    }

    void RestADragOn(TPoint screen) {
        TWitness* const source = Add("source", 0, 320);
        source->TakesFocus = false;
        source->SetDragMode(DragMode::Automatic);
        hand.Move(*source, 5, 5);
        hand.Press();
        hand.Move(*source, 30, 5);
        hand.Move(screen);
        Clock::Advance(grid->DragOpenDelay());
        Settle();
        hand.Release();
        Release(source);
    }

    TqvGridTableView *notes = nullptr, *stock = nullptr;
};

TEST_F(LevelTabs, SwitchTheDetailOfTheirRowAlone) {
    grid->OnActiveDetailChanged = [&](auto&, auto&, int record, TqvGridLevel& level) {
        log.push_back(std::to_string(record) + level.Caption().toStdString());
    };
    for (const Position position : {Position::Top, Position::Left}) {
        view->Level()->Options().SetDetailTabsPosition(position);
        const TRect strip = Tabs(0).BoundsRect(), frame = DetailsSite(0).GetFrameBounds();
        EXPECT_EQ(position == Position::Top ? strip.Bottom : strip.Right,
                  position == Position::Top ? frame.Top : frame.Left);
        EXPECT_EQ(Detail(Li).Site().Height(), 56);

        hand.Click(MiddleOfTab(Tabs(0), 1));
        EXPECT_THAT(Active(), ElementsAre(1, 0));
        EXPECT_TRUE(Detail(Li, 1).Site().IsWindowVisible());
        EXPECT_FALSE(Detail(Li).Site().IsWindowVisible());
        EXPECT_EQ(Tabs(0).BoundsRect().TopLeft(), strip.TopLeft());
        hand.Click(MiddleOfTab(Tabs(0), 0));
        EXPECT_THAT(TakeLog(), ElementsAre("0&Notes", "0&Orders"));
    }
    RestADragOn(MiddleOfTab(Tabs(1), 1));
    EXPECT_THAT(Active(), ElementsAre(0, 1));
}

TEST_F(LevelTabs, TakeTheirAcceleratorsInTheFocusedRowAndOnlyWithAlt) {
    EXPECT_EQ(Tabs(0).Tabs().Get(1), u"&Notes"_s);
    EXPECT_EQ(Tabs(1).Tabs().Get(1), u"Notes"_s);
    Controller().SetFocusedRowIndex(An);
    hand.Type(u"n"_s);
    EXPECT_THAT(Active(), ElementsAre(0, 0));
    hand.Key(u"Alt+N"_s);  // from the editor that the letter has opened
    EXPECT_THAT(Active(), ElementsAre(0, 1));

    Detail(Li).Controller().SetFocusedRowIndex(1);
    hand.Key(u"Alt+N"_s);
    EXPECT_TRUE(Detail(Li, 1).Site().HoldsFocus());

    Add("elsewhere", 0, 320)->SetFocus();
    hand.Key(u"Alt+O"_s);
    EXPECT_THAT(Active(), ElementsAre(1, 1));
}

TEST_F(LevelTabs, AreLeftOutForEmptyDetailsOnRequest) {
    Fill(Detail(Bo, 1), 1);
    view->Level()->Options().SetTabsForEmptyDetails(false);
    EXPECT_EQ(Tabs(0).Tabs().Count(), 2);
    EXPECT_EQ(Tabs(1).Tabs().Count(), 1);
    EXPECT_EQ(view->Details().ActiveIndex(Bo), 1);
    EXPECT_FALSE(view->ViewData().GetRecord(Cy).Expandable());
    Fill(Detail(An, 1), 1);
    EXPECT_EQ(Tabs(1).Tabs().Count(), 2);
}

TEST_F(LevelTabs, StayWhenTheSwitchFails) {
    hand.Type(u"x"_s);
    Data().OnBeforePost = [](auto&) { throw EInvalidOperation(u"not now"_s); };
    hand.Click(MiddleOfTab(Tabs(0), 1));
    EXPECT_THAT(std::exchange(errors, {}), ::testing::Contains("not now"));
    EXPECT_EQ(Tabs(0).TabIndex(), 0);
    EXPECT_THAT(Active(), ElementsAre(0, 0));
    Data().OnBeforePost = nullptr;
}

TEST_F(LevelTabs, HaveTheColoursOfTheirStyles) {
    const auto style_of = [&](TColor color) {
        auto* const style = Create<TqvStyle>(form.get());
        style->SetColor(color);
        return style;
    };
    notes->Level()->Styles().OnGetOwnTabStyle = [red = style_of(clRed)](auto&, TqvCustomGridRecord* master,
                                                                        TqvStyle*& style) {
        if (master->RecordIndex() == An)
            style = red;
    };
    view->Level()->Styles().SetTab(style_of(clLime));
    view->Level()->Styles().SetTabsBackground(style_of(clAqua));
    EXPECT_EQ(Tabs(0).Tabs()[1].Color(), clLime);
    EXPECT_EQ(Tabs(1).Tabs()[1].Color(), clRed);
    EXPECT_EQ(Tabs(0).PixelAt(300, 2), ColorToRGB(clAqua));
}

TEST_F(LevelTabs, ShowTheImagesOfTheirLevelsWhileThoseLast) {
    auto* const images = Create<TCustomImageList>(form.get());
    TBitmap red(16, 16);
    red.Canvas().FillRect({0, 0, 16, 16}, clRed);
    images->AddMasked(red, clBlue);
    const int plain = DetailsSite(0).Bounds().Height(), width = Tabs(0).Tabs()[1].GetShownRect().Width();
    grid->LevelTabs().SetImages(images);
    notes->Level()->SetImageIndex(0);
    const TRect tab = Tabs(0).Tabs()[1].GetShownRect();
    EXPECT_EQ(Tabs(0).PixelAt(tab.Left + 10, (tab.Top + tab.Bottom) / 2), ColorToRGB(clRed));
    EXPECT_GT(DetailsSite(0).Bounds().Height(), plain);

    const int with_images = DetailsSite(0).Bounds().Height();
    auto* const larger = Create<TCustomImageList>(form.get());
    larger->SetSize(16, 40);
    images->Assign(*larger);
    EXPECT_EQ(DetailsSite(0).Bounds().Height(), with_images + 24);

    Release(images);
    Settle();
    EXPECT_EQ(DetailsSite(0).Bounds().Height(), plain);
    EXPECT_EQ(Tabs(0).Tabs()[1].GetShownRect().Width(), width);
}

TEST_F(LevelTabs, AreScrolledAsBeforeWhenTheirRowComesBack) {
    FillTo(100);
    for (int count = 0; count < 4; ++count)
        AddLevel(*view->Level(), QString(20, u'x'));
    Expand(Li);
    Tabs(0).SetFirstShownTab(2);
    Controller().SetTopRowIndex(50);
    Controller().SetTopRowIndex(0);
    EXPECT_EQ(Tabs(0).FirstShownTab(), 2);
}

TEST_F(LevelTabs, OfTheGridSwitchItsViews) {
    TqvGridLevelTabControl& tabs = AddTopLevel();
    EXPECT_EQ(Site().BoundsRect(), (TRect{0, tabs.Height(), 400, 300}));
    hand.Click(MiddleOfTab(tabs, 1));
    EXPECT_TRUE(stock->Site().HoldsFocus());
    EXPECT_FALSE(Site().IsWindowVisible());
    hand.Key(u"Alt+P"_s);
    EXPECT_EQ(Focus(), "Li");
    RestADragOn(MiddleOfTab(tabs, 1));
    EXPECT_EQ(grid->ActiveView(), stock);

    Detail(An).SetFocused(true);
    EXPECT_EQ(tabs.TabIndex(), 0);
    EXPECT_TRUE(Detail(An).Focused());

    view->Level()->SetVisible(false);
    EXPECT_TRUE(stock->Site().IsWindowVisible());
    EXPECT_EQ(tabs.Tabs().Count(), 1);
    grid->Levels().Options().SetDetailTabsPosition(Position::None);
    EXPECT_EQ(stock->Site().BoundsRect(), (TRect{0, 0, 400, 300}));
}

TEST_F(SampleDetails, NotificationsComeFromEveryViewAndMayTakeAKey) {
    using Kind = TqvGridNotificationKind;
    struct Follower : TqvCustomGridNotifications {
        TqvGridNotificationKinds NotificationKinds() const override {
            return Kind::KeyDown | Kind::FocusedRecordChanged | Kind::ContextPopup;
        }
        void Notify(Kind kind, int data, bool& handled) override {
            Heard.emplace_back(kind, data);
            handled = data == VK_DOWN;
        }
        std::vector<std::pair<Kind, int>> Heard;
    } first, second;
    Expand(Li);
    Detail(Li).Controller().SetFocusedRowIndex(0);
    grid->RegisterNotifications(first);
    grid->RegisterNotifications(second);
    EXPECT_THAT(FocusAfterEach("Down", 1), ElementsAre("Li a"));
    Detail(Li).Controller().SetFocusedRowIndex(1);
    Data().AppendNewRecord();
    hand.Key(u"Menu"_s);
    EXPECT_EQ(first.Heard.front(), std::pair(Kind::KeyDown, int(VK_DOWN)));
    EXPECT_EQ(second.Heard.front(), std::pair(Kind::FocusedRecordChanged, 0));
    EXPECT_EQ(second.Heard.back(), std::pair(Kind::ContextPopup, 1));
}

}  // namespace
}  // namespace kwv
