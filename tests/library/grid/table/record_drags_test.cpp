#include "library/grid/rows/record_view_info.h"
#include "library/grid/view/grid_cursors.h"
#include "platform/windows/drag_and_drop.h"
#include "tests/library/grid/table/input_test.h"

namespace kwv {
namespace {

using testing::ElementsAre;

class RecordDrags : public TableInputTest {
protected:
    RecordDrags() {
        view->SetDragMode(DragMode::Automatic);
        view->OnDragOver = [](auto&&...) {};
    }
    void BeginDragAt(int row) {
        PressAt(50, MiddleOf(row));
        hand.Move(Site(), 70, MiddleOf(row));
        ASSERT_TRUE(Desk::Get().Dragged());
    }
};

TEST_F(RecordDrags, TakeTheWholeSelectionAlongAndHighlightTheRowBelow) {
    view->OptionsSelection().SetMultiSelect(true);
    view->OnDragDrop = [&](auto&&...) { log.push_back(SelectedRows()); };
    Keys({"Shift+Down"});
    BeginDragAt(0);
    EXPECT_EQ(Desk::Get().ScreenCursor(), GridMultiDragCursor);
    hand.Move(Site(), 70, MiddleOf(3));
    EXPECT_TRUE(IsHighlighted(3, 1));
    hand.Move(Site(), 70, MiddleOf(4));
    EXPECT_TRUE(IsHighlighted(4, 1) && !IsHighlighted(3, 1));
    hand.Release();
    EXPECT_THAT(log, ElementsAre("0-1"));
    EXPECT_FALSE(IsHighlighted(4, 1));
    EXPECT_EQ(Controller().FocusedRowIndex(), 0);

    hand.Drag(Site(), {50, 200}, {50, MiddleOf(3)});
    EXPECT_EQ(log.size(), 1u) << "only a record can be dragged";

    // Somebody marks one row more, and takes all away at once. The system calls the second press a double click.
    ClickRow(0);
    QWidget& site = *form->Widget();
    SetMouseManner({Qt::ControlModifier, 50});
    ClickMouse(site, {50, MiddleOf(2)});
    SetMouseManner({{}, 50});
    PressMouse(site, {50, MiddleOf(2)});
    MoveMouse(site, {70, MiddleOf(3)});
    ReleaseMouse(site, {70, MiddleOf(3)});
    SetMouseManner({});
    EXPECT_EQ(log.back(), "0 2");
}

TEST_F(RecordDrags, FocusTheRowBelowWhenTheOptionSays) {
    for (const TqvGridDragFocusing when : {TqvGridDragFocusing::DragOver, TqvGridDragFocusing::DragDrop}) {
        view->OptionsBehavior().SetDragFocusing(when);
        BeginDragAt(1);
        hand.Move(Site(), 70, MiddleOf(3));
        EXPECT_EQ(Controller().FocusedRowIndex(), when == TqvGridDragFocusing::DragOver ? 3 : 1);
        hand.Release();
        EXPECT_EQ(Controller().FocusedRowIndex(), 3);
    }
}

TEST_F(RecordDrags, PostTheRecordInEditAndShowTheTextOfItsCell) {
    view->OptionsBehavior().SetDragDropText(true);
    view->OnGetDragDropText = [](auto&, auto*, auto*, QString& text) { text += u'!'; };
    hand.Type(u"Zed"_s);
    Keys({"Return"});
    BeginDragAt(0);
    EXPECT_FALSE(Data().IsEditing());
    EXPECT_EQ(Rows(), "Zed An Bo Cy Di");
    TPoint hot_spot;
    const QImage picture = Desk::Get().Dragged()->DragPicture(hot_spot);
    EXPECT_EQ(picture.deviceIndependentSize(), QSize(4 * 5 + 35, 10 + 10));
    EXPECT_EQ(PixelOf(picture, 31, 10), ColorToRGB(clGrayText));
    hand.Release();
}

TEST_F(RecordDrags, ScrollNearTheEdgesUntilTheyLeave) {
    FillTo(100);
    BeginDragAt(2);
    hand.Move(Site(), 70, 290);
    for (int step = 0; step < 3; ++step)
        Wait(20);
    EXPECT_EQ(Controller().TopRowIndex(), 3);
    hand.Move(Site(), 70, 55);
    Wait(20);
    hand.Move(*form, 420, 340);
    Wait(100);
    EXPECT_EQ(Controller().TopRowIndex(), 2);
    hand.Release();
}

TEST_F(RecordDrags, OpenTheGroupOnWhoseButtonTheyRest) {
    city->SetGroupIndex(0);
    const int delay = grid->DragOpenDelay();
    const TRect button = view->ViewData().GetRecord(1).ViewInfo()->ExpandButtonBounds();
    BeginDragAt(0);
    hand.Move(Site(), button.Left + 2, button.Top + 2);
    Wait(delay - 1);
    hand.Move(Site(), 70, button.Top + 2);
    Wait(delay);
    EXPECT_EQ(Rows(), "[Wuhan] [Xian] [Yulin]");

    hand.Move(Site(), button.Left + 2, button.Top + 2);
    Wait(delay - 1);
    const WeakLink<TqvCustomGridRecord> before = view->ViewData().GetRecord(1);
    Data().DeleteRecordAt(1);
    ASSERT_FALSE(before);
    hand.Move(Site(), button.Left + 3, button.Top + 3);
    Wait(1);
    EXPECT_EQ(Rows(), "[Wuhan] [Xian] Cy [Yulin]");
    hand.Release();
}

}  // namespace
}  // namespace kwv
