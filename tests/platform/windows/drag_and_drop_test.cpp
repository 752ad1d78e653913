#include "platform/windows/drag_and_drop.h"
#include "tests/platform/windows/witness.h"

#include <QDialog>
#include <QLabel>
#include <QScrollArea>
#include <QVBoxLayout>

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;

namespace {

class DragAndDrop : public WindowTest {
protected:
    DragAndDrop() : source(Add("source", 10, 10)), target(Add("target", 10, 60)) {
        source->SetDragMode(DragMode::Automatic);
        source->OnEndDrag = [this](TControl&, TControl* end, TPoint) { source->Write("ends on", end); };
        target->OnDragOver = [this](TControl&, TPersistent& dragged, TPoint, DragState state, bool& accept) {
            constexpr const char* names[] = {"enter", "move", "leave"};
            log.push_back(names[int(state)]);
            accept = &dragged == source;
        };
        target->OnDragDrop = [this](TControl&, TPersistent&, TPoint at) {
            log.push_back("drop " + std::to_string(at.X));
        };
        Show();
    }
    TWitness *source, *target;
};

struct Pictured : TDragObject {
    using TDragObject::TDragObject;
    QImage DragPicture(TPoint&) override {
        QImage picture(20, 10, QImage::Format_ARGB32);
        picture.fill(Qt::transparent);
        for (int x = 5; x < 15; ++x)
            picture.setPixelColor(x, 4, Qt::red);
        return picture;
    }
};

}  // namespace

TEST_F(DragAndDrop, GoesFromControlToControl) {
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*source, 7, 5);
    EXPECT_EQ(Desk::Get().Dragged(), nullptr) << "not yet far enough";
    hand.Move(*source, 20, 5);
    EXPECT_EQ(Desk::Get().ScreenCursor(), crNoDrop);
    hand.Move(*target, 30, 5);
    EXPECT_EQ(Desk::Get().ScreenCursor(), crDrag);
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("enter", "leave", "drop 30", "source ends on target"));
    EXPECT_EQ(Desk::Get().ScreenCursor(), crDefault);
}

TEST_F(DragAndDrop, ShowsOfItsPictureWhatIsntTransparent) {
    source->OnStartDrag = [](TControl& control, TDragObject*& object) { object = new Pictured(control); };
    target->Style.DisplayDragImage = true;
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*target, 30, 5);
    hand.Move(*target, 31, 5);
    const QWidgetList windows = QApplication::topLevelWidgets();
    const auto is_picture = [](const QWidget* window) {
        return window->isVisible() && window->windowFlags().testFlag(Qt::WindowTransparentForInput);
    };
    const auto shown = std::ranges::find_if(windows, is_picture);
    ASSERT_NE(shown, windows.end());
    EXPECT_EQ((*shown)->mask(), QRegion(5, 4, 10, 1));
    hand.Release();
}

// As when the drag rests at an edge, and what lies there scrolls.
TEST_F(DragAndDrop, DropsOnWhatHasMovedUnderThePointer) {
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*target, 30, 5);
    target->SetLeft(target->Left() + 150);
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("enter", "leave", "source ends on"));

    const TPoint place = target->ClientToScreen({30, 5});
    target->SetLeft(target->Left() - 150);
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(place);
    target->SetLeft(target->Left() + 150);
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("enter", "leave", "drop 30", "source ends on target"));
}

TEST_F(DragAndDrop, EndsWithoutADropByEscapeOrRefusal) {
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*target, 30, 5);
    hand.Move(*target, 31, 5);
    hand.Key(QStringLiteral("Esc"));
    EXPECT_THAT(TakeLog(), ElementsAre("enter", "move", "leave", "source ends on"));
    hand.Release();
    TakeLog();

    source->OnStartDrag = [this](TControl&, TDragObject*&) { source->EndDrag(false); };
    hand.Drag(*source, {5, 5}, {5, 60});
    EXPECT_THAT(TakeLog(), Not(Contains("enter")));
}

TEST_F(DragAndDrop, LastsUntilItsOwnButtonIsReleased) {
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*target, 30, 5);
    hand.Press(MouseButton::Right);
    hand.Release(MouseButton::Right);
    EXPECT_THAT(TakeLog(), ElementsAre("enter"));
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("leave", "drop 30", "source ends on target"));
}

// As when the press leaves a dialog that asks something first.
TEST_F(DragAndDrop, IsOverWhenTheButtonWasReleasedBeforeThePressArrived) {
    const auto dialog = MakeOwned<TForm>();
    dialog->SetBounds(300, 300, 100, 50);
    TWitness* const pressed[] = {source, target};
    for (TWitness* const control : pressed) {
        dialog->Show();
        SettleActive();
        dialog->OnDeactivate = [this](TPersistent&) { hand.Release(); };
        hand.Move(*control, 5, 5);
        hand.Press();
        EXPECT_FALSE(control->IsDragging());
        EXPECT_EQ(Desk::Get().Capture(), nullptr);
        dialog->OnDeactivate = {};
    }
}

// Whoever is asked may fail, or ask the user first.
// What was still dragged would drop with the next click.
TEST_F(DragAndDrop, EndsWithADialogThatHasHadTheRelease) {
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*target, 30, 5);
    TakeLog();
    const auto dialog = MakeOwned<TForm>();
    InNextLoop([&] {
        hand.Release();
        dialog->Result = mrCancel;
    });
    dialog->ShowModal();
    EXPECT_EQ(Desk::Get().Dragged(), nullptr);
    EXPECT_THAT(TakeLog(), Contains("source ends on"));
}

// One of Qt's own tells nobody that it opens, as a message box does.
TEST_F(DragAndDrop, DropsNothingThatWasLetGoInAWindowOfQts) {
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*target, 30, 5);
    {
        QDialog box(form->Widget());
        box.setModal(true);
        box.show();
        SettleActive();
        hand.Release();
    }
    SettleActive();
    hand.Move(*target, 31, 5);
    EXPECT_EQ(Desk::Get().Dragged(), nullptr);
    const Log told = TakeLog();
    EXPECT_THAT(told, Contains("source ends on"));
    EXPECT_THAT(told, Not(Contains("drop 31")));
}

TEST_F(DragAndDrop, DropsOnlyOnWhatIsInSight) {
    const TPoint place = target->ClientToScreen({30, 5});
    const auto drag = [&] {
        hand.Move(*source, 5, 5);
        hand.Press();
        hand.Move(*target, 30, 5);
        hand.Release();
        return TakeLog();
    };
    {
        QDialog dialog(form->Widget());
        dialog.setGeometry(place.X - 20, place.Y - 10, 100, 60);
        dialog.show();
        SettleActive();
        EXPECT_THAT(drag(), Not(Contains("enter")));
    }
    const auto tools = MakeOwned<TForm>();
    tools->SetStaysOnTop(true);
    tools->SetBounds(place.X - 20, place.Y - 10, 100, 60);
    tools->Show();
    SettleActive();
    EXPECT_THAT(drag(), Not(Contains("enter")));
    tools->Hide();
    EXPECT_THAT(drag(), Contains("drop 30"));

    // A host has scrolled the target to where its status bar is.
    QWidget host;
    QScrollArea area;
    QLabel status;
    form->Widget()->setFixedSize(200, 700);
    area.setWidget(form->Widget());
    auto* const layout = new QVBoxLayout(&host);
    layout->addWidget(&area);
    layout->addWidget(&status);
    area.setFixedSize(220, 55);
    status.setFixedSize(220, 60);
    host.move(100, 100);
    host.show();
    SettleActive();
    EXPECT_THAT(drag(), Not(Contains("enter")));
    area.setFixedSize(220, 155);
    Settle();
    EXPECT_THAT(drag(), Contains("drop 30"));
    area.takeWidget();
    area.setParent(nullptr);
    status.setParent(nullptr);
}

TEST_F(DragAndDrop, EndsWhereSomebodyFails) {
    source->OnStartDrag = [](TControl&, TDragObject*&) { throw Exception(u"can't start"_s); };
    hand.Drag(*source, {5, 5}, {5, 60});
    EXPECT_THAT(TakeLog(), ElementsAre("target up")) << "an ordinary release";

    bool asked = false;
    source->OnStartDrag = [&](TControl&, TDragObject*&) {
        InNextLoop([&] {
            hand.Move(*target, 5, 5);
            asked = true;
        });
        Desk::Get().RunLoop([&] { return asked; });
    };
    hand.Drag(*source, {5, 5}, {5, 60});
    EXPECT_THAT(TakeLog(), ElementsAre("enter", "move", "leave", "drop 5", "source ends on target"));

    source->OnStartDrag = {};
    target->OnDragDrop = [](TControl&, TPersistent&, TPoint) { throw Exception(u"can't take it"_s); };
    hand.Drag(*source, {5, 5}, {5, 60});
    EXPECT_THAT(TakeLog(), Contains("source ends on")) << "nobody has got it";
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("can't start", "can't take it"));
    EXPECT_EQ(Desk::Get().ScreenCursor(), crDefault);
}

TEST_F(DragAndDrop, OutlivesTheWindowWhereItBegan) {
    const auto popup = MakeOwned<TForm>();
    popup->SetKind(WindowKind::Popup);
    popup->SetBounds(400, 100, 100, 50);
    source->SetParent(popup.get());
    popup->Show();
    SettleActive();
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(*source, 25, 5);
    popup->Hide();
    Settle();
    hand.Move(*target, 30, 5);
    hand.Release();
    EXPECT_THAT(TakeLog(), Contains("drop 30"));
    EXPECT_EQ(Desk::Get().Dragged(), nullptr);
}

}  // namespace kwv
