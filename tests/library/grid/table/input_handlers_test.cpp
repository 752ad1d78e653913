#include "tests/library/grid/misbehaving_handlers.h"
#include "tests/library/grid/table/input_test.h"

namespace kwv {
namespace {

using InputHandlers = MisbehavingHandlers<TableInputTest>;

#define VISIT(event) visit(#event, event)

TEST_P(InputHandlers, MayDoSoWhileCellsAreSelectedSearchedCopiedAndDeleted) {
    const auto prepare = [&] {
        FillTo(14);
        view->OptionsSelection().SetCellMultiSelect(true);
        view->OptionsBehavior().SetImmediateEditor(false);
        view->OptionsBehavior().SetIncSearch(true);
    };
    const auto for_each_event = [&](const auto& visit) {
        VISIT(view->OnCanSelectRecord);
        VISIT(view->OnSelectionChanged);
        VISIT(view->OnFocusedItemChanged);
        VISIT(view->OnTopRecordIndexChanged);
        VISIT(view->OnKeyPress);
        VISIT(Data().OnBeforeDelete);
        VISIT(Data().OnAfterDelete);
    };
    const TPoint corner = Site().ClientToScreen({});
    const Steps steps = {
        [&] {
            PressAt(230, MiddleOf(2));
            hand.Move(corner + TPoint{150, MiddleOf(4)});
            hand.Move(corner + TPoint{150, 310});
            Wait(50);
            hand.Release();
        },
        [&] { hand.Type(u"x"_s); },
        [&] { Keys({"Shift+Right", "Shift+Down", "Ctrl+C", "Del"}); },
        [&] { Keys({"Ctrl+A", "Ctrl+C"}); },
    };
    TryEachEvent(prepare, for_each_event, steps);
}

TEST_P(InputHandlers, MayDoSoWhileRecordsAreDragged) {
    const auto prepare = [&] {
        FillTo(14);
        view->SetDragMode(DragMode::Automatic);
        view->OnDragOver = [](auto&&...) {};
        view->OptionsBehavior().SetDragDropText(true);
        view->OptionsBehavior().SetDragFocusing(TqvGridDragFocusing::DragOver);
    };
    const auto for_each_event = [&](const auto& visit) {
        VISIT(view->OnStartDrag);
        VISIT(view->OnGetDragDropText);
        VISIT(view->OnDragOver);
        VISIT(view->OnFocusedRecordChanged);
        VISIT(view->OnTopRecordIndexChanged);
        VISIT(view->OnDragDrop);
        VISIT(view->OnEndDrag);
    };
    const TPoint corner = Site().ClientToScreen({});
    const auto drag = [&] {
        PressAt(230, MiddleOf(0));
        hand.Move(corner + TPoint{230, MiddleOf(1)});
        hand.Move(corner + TPoint{230, 286});
        Wait(20);
        hand.Release();
        EXPECT_FALSE(Desk::Get().Dragged());
    };
    TryEachEvent(prepare, for_each_event, {drag, drag});
}

#undef VISIT

INSTANTIATE_TEST_SUITE_P(, InputHandlers, AllMisdeeds(), NameOfMisdeed);

}  // namespace
}  // namespace kwv
