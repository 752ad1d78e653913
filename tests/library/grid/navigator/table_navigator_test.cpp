// The navigator in a table view, by the mouse.
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_navigator.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/objects/object_text.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/hints.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using enum TqvNavigatorAction;
using testing::ElementsAre;

class TableWithNavigator : public SampleGrid {
protected:
    TableWithNavigator() {
        Clock::Hold(QDateTime::currentDateTime());
        view->OptionsView().SetNavigator(true);
        Settle();
    }
    ~TableWithNavigator() override { Clock::Release(); }

    TqvNavigatorViewInfo& Navigator() const { return view->Navigator().ViewInfo(); }
    TqvControlScrollBar& Bar() const { return *Site().ScrollBar(ScrollBarKind::Horizontal); }

    TRect BoundsOf(TqvNavigatorAction action) const {
        for (const TqvNavigatorButtonViewInfo& shown : Navigator().Buttons())
            if (shown.Button->Action() == action)
                return shown.Bounds;
        return {};
    }
    void MoveTo(TqvNavigatorAction action) { hand.Move(Site(), BoundsOf(action).Left + 7, BoundsOf(action).Top + 8); }
    void Use(TqvNavigatorAction action) { Click(BoundsOf(action).Left + 7, BoundsOf(action).Top + 8); }
    void Wait(int milliseconds) {
        Clock::Advance(milliseconds);
        Settle();
    }

    std::vector<TqvNavigatorAction> Disabled() const {
        std::vector<TqvNavigatorAction> actions;
        for (const TqvNavigatorButtonViewInfo& shown : Navigator().Buttons())
            if (!shown.Enabled)
                actions.push_back(shown.Button->Action());
        return actions;
    }
};

TEST_F(TableWithNavigator, StandsLeftOfABarThatStays) {
    ASSERT_EQ(Navigator().Buttons().size(), 15u);
    EXPECT_EQ(BoundsOf(First), (TRect{0, 283, 15, 300}));
    EXPECT_EQ(BoundsOf(Filter), (TRect{210, 283, 225, 300}));
    EXPECT_EQ(Bar().BoundsRect(), (TRect{275, 283, 400, 300}));
    EXPECT_TRUE(Bar().Visible() && !Bar().Enabled());
    EXPECT_EQ(HitAt(250, 290).Code, TqvGridHitCode::Navigator);
    EXPECT_EQ(ColorAt(250, 290), ColorToRGB(clBtnFace));

    view->NavigatorButtons().Append().SetVisible(true);
    view->OptionsView().SetNavigatorOffset(10);
    EXPECT_EQ(Bar().Left(), 250);

    view->OptionsView().SetScrollBars(ScrollStyle::Vertical);
    FillTo(50);
    Settle();
    EXPECT_FALSE(Bar().Visible());
    EXPECT_EQ(view->ViewInfo().SiteClientBounds(), (TRect{0, 0, 383, 283}));
    EXPECT_EQ(ColorAt(395, 290), ColorToRGB(clBtnFace)) << "the strip reaches below the other bar";

    view->OptionsView().SetNavigator(false);
    EXPECT_EQ(view->ViewInfo().SiteClientBounds().Bottom, 300);
    EXPECT_TRUE(Navigator().Buttons().empty());
}

TEST_F(TableWithNavigator, EnablesWhatTheDataAllows) {
    EXPECT_THAT(Disabled(), ElementsAre(First, PriorPage, Prior, Post, Cancel, GotoBookmark));
    const QImage on_first = PartOf(Site().Picture(), {0, 283, 225, 300});
    hand.Key(u"Down"_s);
    EXPECT_THAT(Disabled(), ElementsAre(Post, Cancel, GotoBookmark));
    EXPECT_NE(PartOf(Site().Picture(), {0, 283, 225, 300}), on_first);

    Use(SaveBookmark);
    Use(Last);
    view->OptionsData().SetDeleting(false);
    EXPECT_THAT(Disabled(), ElementsAre(Next, NextPage, Last, Delete, Post, Cancel));
    view->NavigatorButtons().Refresh().SetEnabled(false);
    Use(GotoBookmark);
    Use(Edit);
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_THAT(Disabled(), ElementsAre(Delete, Edit, Refresh));

    Data().Cancel();
    Data().SetActive(false);
    view->RefreshNavigators();
    EXPECT_EQ(Disabled().size(), 14u) << "only Filter needs no data";
}

TEST_F(TableWithNavigator, StepsThroughTheRecords) {
    FillTo(100);
    view->OptionsData().SetAppending(true);
    hand.DoubleClick(Site(), 52, 290);
    const std::pair<TqvNavigatorAction, int> steps[] = {
        {Next, 3}, {NextPage, 10}, {Last, 99}, {Prior, 98}, {PriorPage, 89}, {First, 0}, {Last, 99},
    };
    for (const auto& [action, row] : steps) {
        Use(action);
        EXPECT_EQ(Controller().FocusedRowIndex(), row) << int(action);
    }
    view->NavigatorButtons().Next().Click();
    EXPECT_EQ(Data().RecordCount(), 100) << "Next never appends";
    hand.Key(u"Down"_s);
    EXPECT_EQ(Data().RecordCount(), 101) << "the key still does";
}

TEST_F(TableWithNavigator, NextRepeatsWhileItIsHeldAndClicksOnceMoreAtTheRelease) {
    FillTo(1000);
    view->OnFocusedRecordChanged = [&](auto&&...) { view->Changed(TqvViewChangeKind::Layout); };
    MoveTo(Next);
    hand.Press();
    Wait(750);
    hand.Release();
    EXPECT_EQ(Controller().FocusedRowIndex(), 5);

    MoveTo(Last);
    hand.Press();
    Wait(750);
    hand.Move(Site(), 80, 200);
    hand.Release();
    MoveTo(Next);
    hand.Press();
    hand.Move(Site(), 50, 200);
    Wait(750);
    hand.Release();
    EXPECT_EQ(Controller().FocusedRowIndex(), 5) << "neither repeats, and both are released outside";
    EXPECT_FALSE(Navigator().IsPressed() || Navigator().IsHot() || Site().MouseCapture());
}

TEST_F(TableWithNavigator, AnErrorEndsTheRepeating) {
    view->NavigatorButtons().Next().OnClick = [](auto&) { throw EInvalidOperation(u"failed"_s); };
    MoveTo(Next);
    hand.Press();
    Wait(1000);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("failed"));
    hand.Move(Site(), 50, 200);
    hand.Release();
}

TEST_F(TableWithNavigator, PostsAndCancelsWhatIsTyped) {
    Use(Edit);
    ASSERT_TRUE(Controller().EditingController().IsEditing());
    hand.Type(u"Zoe"_s);
    Use(Post);
    EXPECT_EQ(Rows(), "Zoe An Bo Cy Di");
    EXPECT_FALSE(Data().IsEditing());

    Use(Insert);
    hand.Type(u"Max"_s);
    EXPECT_EQ(Data().RecordCount(), 6);
    Use(Cancel);
    EXPECT_EQ(Rows(), "Zoe An Bo Cy Di");

    view->NewItemRow().SetVisible(true);
    for (const TqvNavigatorAction end : {Cancel, Post}) {
        Click(50, 58);
        hand.Type(u"Max"_s);
        Use(end);
        EXPECT_FALSE(Data().IsEditing());
    }
    EXPECT_EQ(Rows(), "Zoe An Bo Cy Di Max");
}

TEST_F(TableWithNavigator, DeleteAsksOnce) {
    DialogButton answer = DialogButton::Cancel;
    const auto ask = [&](const MessageDialog& question) {
        log.push_back(question.Text.toStdString());
        return answer;
    };
    const InScope<std::function<DialogButton(const MessageDialog&)>> asking(SystemDialogs().ShowMessage, ask);
    Use(Delete);
    answer = DialogButton::Ok;
    Use(Delete);
    EXPECT_EQ(TakeLog().size(), 2u);
    EXPECT_EQ(Rows(), "An Bo Cy Di");

    view->OptionsData().SetDeletingConfirmation(false);
    view->NavigatorButtons().SetConfirmDelete(true);
    answer = DialogButton::Cancel;
    Use(Delete);
    EXPECT_THAT(log, ElementsAre("Delete record?"));
    EXPECT_EQ(Rows(), "An Bo Cy Di");

    SystemDialogs().ShowMessage = [&](const MessageDialog&) {
        Controller().SetFocusedRowIndex(3);
        return DialogButton::Ok;
    };
    Controller().SetFocusedRowIndex(1);
    Use(Delete);
    EXPECT_EQ(Rows(), "An Cy Di") << "the question was about Bo";
}

TEST_F(TableWithNavigator, HandlersTakeThePlaceOfTheAction) {
    TqvNavigatorControlButtons& buttons = view->NavigatorButtons();
    buttons.OnButtonClick = [&](auto&, TqvNavigatorAction action, bool& done) {
        log.push_back(std::to_string(int(action)));
        done = action == Last;
    };
    buttons.NextPage().OnClick = [&](auto&) { log.push_back("own"); };
    for (const TqvNavigatorAction action : {Last, NextPage, Next})
        Use(action);
    EXPECT_THAT(log, ElementsAre("5", "own", "3"));
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
}

TEST_F(TableWithNavigator, AHandlerMayReleaseTheGridWhileAButtonIsHeld) {
    view->NavigatorButtons().OnButtonClick = [&](auto&&...) {
        log.push_back("click");
        Release(grid);
    };
    MoveTo(Next);
    hand.Press();
    Wait(1000);
    hand.Release();
    EXPECT_THAT(log, ElementsAre("click"));
}

TEST_F(TableWithNavigator, ShowsHintsAfterHalfASecond) {
    MoveTo(Last);
    Wait(600);
    EXPECT_FALSE(Navigator().HintWindow());

    view->OptionsBehavior().SetNavigatorHints(true);
    view->NavigatorButtons().Last().SetHint(u"The end|Go to the last record"_s);
    MoveTo(Next);
    Wait(499);
    EXPECT_FALSE(Navigator().HintWindow());
    Wait(1);
    ASSERT_TRUE(Navigator().HintWindow());
    EXPECT_EQ(Navigator().HintWindow()->Caption(), "Next record");
    MoveTo(Last);
    ASSERT_TRUE(Navigator().HintWindow()) << "the next one doesn't wait";
    EXPECT_EQ(Navigator().HintWindow()->Caption(), "The end");
    hand.Move(Site(), 80, 200);
    Wait(200);
    EXPECT_FALSE(Navigator().HintWindow() || Navigator().IsHot());
}

TEST_F(TableWithNavigator, FollowsItsImagesToTheirEnd) {
    auto* const images = Create<TCustomImageList>(form.get());
    view->NavigatorButtons().SetImages(images);
    EXPECT_EQ(BoundsOf(Next).Width(), 15) << "only with an ImageIndex";
    view->NavigatorButtons().Next().SetImageIndex(0);
    images->SetSize(20, 10);
    TBitmap red(20, 10);
    red.Canvas().FillRect({0, 0, 20, 10}, clRed);
    images->Add(red, nullptr);
    Settle();
    EXPECT_EQ(BoundsOf(Next).Width(), 23);
    EXPECT_EQ(ColorAt(55, 291), clRed);

    Release(images);
    EXPECT_EQ(BoundsOf(Next).Width(), 15);
}

TEST_F(TableWithNavigator, AFormStoresVisibleOnlyOnceItWasSet) {
    view->NavigatorButtons().Prior().SetVisible(true);
    view->NavigatorButtons().SetConfirmDelete(true);
    auto& copy = grid->CreateView<TqvGridTableView>();
    copy.Assign(*view);
    const QString text = WriteComponent(copy);
    EXPECT_TRUE(text.contains(u"NavigatorButtons.Prior.Visible = True")) << text.toStdString();
    EXPECT_TRUE(text.contains(u"NavigatorButtons.ConfirmDelete = True"));
    EXPECT_FALSE(text.contains(u"NavigatorButtons.Append") || text.contains(u"NavigatorButtons.Next"));
}

}  // namespace
}  // namespace kwv
