#include "library/grid/options/item_options.h"
#include "library/pagecontrol/tab_sheet.h"
#include "platform/base/library_texts.h"
#include "platform/windows/title_bar.h"
#include "platform/windows/work_area.h"
#include "tests/library/grid/customize/customizing_grid.h"
#include "tests/support/longer_runs.h"

#include <QVBoxLayout>
#include <QWidget>

namespace kwv {
namespace {

class CustomizationForm : public CustomizingGrid {
protected:
    std::string Listed() const {
        QStringList texts;
        for (int index = 0; index < Form().ItemsListBox().Count(); ++index)
            texts << Form().ItemsListBox().InnerListBox().ItemText(index);
        return texts.join(u' ').toStdString();
    }
    // A place in the view. The form leaves it when it is beyond the screen, as half of the scene is at 200 %.
    TRect OnScreen(const TRect& in_view) const {
        const TRect place = in_view.MovedBy(Site().ClientToScreen({0, 0}));
        return MoveRectIntoWorkArea(place, place.TopLeft());
    }
    void Wait(int milliseconds) {
        Clock::Advance(milliseconds);
        Settle();
    }
};

TEST_F(CustomizationForm, OpensInTheLowerRightCornerButBelowTheHeader) {
    OpenForm();
    EXPECT_EQ(Form().BoundsRect(), OnScreen(TRect{220, 48, 400, 348}.MovedBy(0, TitleBarHeight(*form))));
    EXPECT_EQ(Form().Caption(), u"Customization");
    EXPECT_EQ(Form().ItemsPage().Caption(), u"Columns");
    SetLibraryTextTranslator([](const QString& text) { return u'[' + text + u']'; });
    EXPECT_EQ(Form().Caption(), u"[Customization]");
    EXPECT_EQ(Form().ItemsPage().Caption(), u"[Columns]");
    SetLibraryTextTranslator({});
    EXPECT_EQ(HitAt(OnForm.X, OnForm.Y).Code, TqvGridHitCode::CustomizationForm);
    const TPoint on_frame = Form().ScreenToClient(Form().ItemsListBox().ClientToScreen({0, 50}));
    EXPECT_EQ(PixelOf(Form().Picture(), on_frame.X, on_frame.Y), ColorToRGB(clBtnShadow));

    Controller().SetCustomization(false);
    form->SetHeight(420);
    grid->SetBounds(0, 0, 400, 400);
    OpenForm();
    EXPECT_EQ(Form().BoundsRect(), OnScreen({220, 100, 400, 400}));

    auto& unseen = grid->CreateView<TqvGridTableView>();
    unseen.Controller().SetCustomization(true);
    EXPECT_FALSE(unseen.Controller().Customization());

    Controller().SetCustomization(false);
    const TRect screen = Desk::Get().WorkArea({});
    form->SetBounds(screen.Right - 100, screen.Bottom - 100, form->Width(), form->Height());
    OpenForm();
    EXPECT_EQ(Form().BoundsRect().Intersected(screen), Form().BoundsRect()) << "the grid's corner isn't on the screen";
}

TEST_F(CustomizationForm, ListsTheHiddenColumnsThatCanComeBackByTheirCaptions) {
    const auto add_hidden = [&](const char* caption) -> TqvGridColumn& {
        TqvGridColumn& column = AddColumn(caption);
        column.SetVisible(false);
        return column;
    };
    add_hidden("Zone");
    add_hidden("Fixed").Options().SetMoving(false);
    add_hidden("Secret").SetVisibleForCustomization(false);
    OpenForm();
    add_hidden("x").SetAlternateCaption("area");
    TqvGridColumn& twin = add_hidden("City");
    city->SetVisible(false);
    EXPECT_EQ(Listed(), "area City City Zone");

    twin.SetCaption("Born");
    Release(city);
    EXPECT_EQ(Listed(), "area Born Zone");
    Customize().SetColumnMoving(false);
    EXPECT_EQ(Listed(), "");
    Customize().SetColumnMoving(true);
    EXPECT_TRUE(Form().ItemsListBox().IsWindowVisible());
}

TEST_F(CustomizationForm, TakesColumnsAndGivesThemBack) {
    OpenForm();
    Drag({150, InHeader}, OnForm);
    EXPECT_EQ(Columns(), "Name Qty");
    EXPECT_EQ(Listed(), "City");

    Drag(OnEntry(0), OnForm);
    Drag(OnEntry(0), {100, InRows});
    EXPECT_EQ(TakeLog(), Log{"moved City"});
    Drag(OnEntry(0), {20, InHeader});
    EXPECT_EQ(Columns(), "City Name Qty");
    EXPECT_EQ(Listed(), "");

    Drag({50, InHeader}, {100, InRows});  // while the form is open, that hides too
    Drag(OnEntry(0), {100, InBox});
    EXPECT_EQ(Columns(), "Name Qty | City");
    Drag({15, 15}, OnForm);
    EXPECT_EQ(Columns(), "Name Qty");
    EXPECT_EQ(log, Log(4, "moved City"));
}

TEST_F(CustomizationForm, KnowsWhichEntryIsPressed) {
    city->SetVisible(false);
    OpenForm();
    EXPECT_EQ(Form().ItemsListBox().GetPressedItem(), nullptr);
    MoveTo(OnEntry(0));
    hand.Press();
    EXPECT_EQ(Form().ItemsListBox().GetPressedItem(), city);
    hand.Release();
    EXPECT_EQ(Form().ItemsListBox().GetPressedItem(), nullptr);
}

TEST_F(CustomizationForm, AnEntryIsDraggedWithTheLeftButtonUntilEsc) {
    city->SetVisible(false);
    qty->SetVisible(false);
    OpenForm();
    MoveTo(OnEntry(0));
    hand.Press(MouseButton::Right);
    MoveTo({20, InHeader});
    EXPECT_FALSE(Controller().IsDragging());
    hand.Release(MouseButton::Right);

    const int height = Form().ItemsListBox().ItemHeight();
    const TPoint low = OnEntry(0) + TPoint{0, height / 2 - 1};
    Carry(low, low + TPoint{2, 0});
    EXPECT_FALSE(Controller().IsDragging());
    MoveTo(low + TPoint{0, 2});  // near, but on the next entry
    EXPECT_EQ(Controller().MovingItem(), city);
    EXPECT_EQ(Form().ItemsListBox().ItemIndex(), 0);
    EXPECT_EQ(MiddleOf(InView(*Moving().DragImage())), OnEntry(0) + (TPoint{0, 2}));

    MoveTo({20, InHeader});
    EXPECT_EQ(FloatingWindows(), 3);
    hand.Key(u"Esc"_s);
    EXPECT_EQ(FloatingWindows(), 0);
    hand.Release();
    EXPECT_EQ(Columns(), "Name");
}

TEST_F(CustomizationForm, ADragStoresWhatWasTypedOrDoesNotBegin) {
    city->SetVisible(false);
    OpenForm();
    Click(130, 55);
    hand.Type(u"x"_s);
    hand.Drag(Site(), OnEntry(0), {20, InHeader});
    EXPECT_THAT(std::exchange(errors, {}), testing::SizeIs(1));
    EXPECT_EQ(Columns(), "Name Qty");
    EXPECT_FALSE(Controller().IsDragging());

    Click(130, 55);
    hand.Key(u"Ctrl+A"_s);
    hand.Type(u"42"_s);
    hand.Drag(Site(), OnEntry(0), {20, InHeader});
    EXPECT_EQ(Columns(), "City Name Qty");
    EXPECT_EQ(view->ViewData().GetRecord(0).DisplayText(qty->Index()), u"42");
}

TEST_F(CustomizationForm, EndsWhenItIsClosedOrItsViewGoes) {
    const std::function<void()> endings[] = {
        [&] { Form().Perform(WM_CLOSE); },
        [&] { Release(&Form()); },
        [&] { view->Level()->SetGridView(nullptr); },
        [&] { grid->SetVisible(false), Wait(100); },
    };
    for (const auto& end : endings) {
        view->OnCustomization = [&](TPersistent&) { log.push_back(Controller().Customization() ? "open" : "closed"); };
        OpenForm();
        Wait(300);
        const WeakLink<TForm> window(&Form());
        end();
        Settle();
        EXPECT_FALSE(window);
        EXPECT_EQ(log, (Log{"open", "closed"})) << &end - endings;
        BeginAnew();
    }
}

TEST_F(CustomizationForm, HidesWhileTheWindowOfItsViewIsMinimized) {
    OpenForm();
    form->Widget()->showMinimized();
    Settle();
    Wait(100);
    ASSERT_TRUE(Controller().Customization());
    EXPECT_FALSE(Form().Visible());

    form->Widget()->showNormal();
    form->Show();
    SettleActive();
    Wait(100);
    EXPECT_TRUE(Form().Visible());
    EXPECT_TRUE(form->Active());
}

TEST_F(CustomizationForm, ServesAGridInAQtLayoutWhileThatIsShown) {
    QWidget host;
    const auto hosted = MakeOwned<TCustomForm>();
    hosted->SetFont(BoxFont());
    hosted->SetClientSize(400, 300);
    grid->SetParent(hosted.get());
    form->Hide();
    (new QVBoxLayout(&host))->addWidget(hosted->Widget());
    host.setGeometry(100, 100, 440, 340);
    host.show();
    SettleActive();

    city->SetVisible(false);
    view->ShowLayoutCustomization();
    SettleActive();
    EXPECT_EQ(Form().BoundsRect(), OnScreen(TRect{220, 48, 400, 348}.MovedBy(0, TitleBarHeight(*hosted))));
    Drag(OnEntry(0), {20, InHeader});
    EXPECT_EQ(Columns(), "City Name Qty");
    Wait(100);
    EXPECT_TRUE(Controller().Customization());

    hosted->Widget()->hide();  // as a page of a QTabWidget is
    Wait(100);
    EXPECT_FALSE(Controller().Customization());
}

// On a display these come from outside: tests/support/on_display.sh, with KWV_DRAGS=100.
TEST_F(CustomizationForm, EachOfManyDragsArrivesOnce) {
    OpenForm();
    const int count = NumberFromOutside("KWV_DRAGS", 4);
    for (int drag = 0; drag < count; ++drag) {
        TqvGridColumn& last = view->Column(2);
        last.SetVisible(false);
        hand.Drag(Site(), OnEntry(0), {20, InHeader});
        ASSERT_EQ(TakeLog(), Log{"moved " + last.Caption().toStdString()}) << drag;
        ASSERT_EQ(last.VisibleIndex(), 0) << drag;
    }
}

}  // namespace
}  // namespace kwv
