// Whatever happens in the middle of a drag, or in a handler at its end, nothing of the drag is left.
#include "tests/library/grid/customize/customizing_grid.h"
#include "tests/library/grid/misbehaving_handlers.h"

namespace kwv {
namespace {

enum class Gesture { MoveHeader, SizeColumn, SizeRow, DragFromForm, DragInPopup, ScrollUnderDrag };

class InterruptedDrags : public CustomizingGrid, public testing::WithParamInterface<Gesture> {
protected:
    // Each concerns the column Name.
    void Begin() {
        switch (GetParam()) {
            case Gesture::MoveHeader: return Carry({50, InHeader}, {170, InBox});
            case Gesture::SizeColumn: return Carry({99, InHeader}, {139, InHeader});
            case Gesture::SizeRow:
                view->OptionsView().SetIndicator(true);
                Customize().SetDataRowSizing(true);
                return Carry({5, 148}, {5, 160});
            case Gesture::DragFromForm:
                name->SetVisible(false);
                OpenForm();
                return Carry(OnEntry(0), {120, InHeader});
            case Gesture::DragInPopup: OpenPopup(); return Carry(OnCaption(0, 5), OnCaption(2, 2));
            case Gesture::ScrollUnderDrag: city->SetWidth(550); return Carry({50, InHeader}, {392, InHeader});
        }
    }

    void FinishAndCheck(const WeakLink<TqvGridTableView>& its_view, const WeakLink<TqvGridControl>& its_grid) {
        Clock::Advance(100);
        hand.Move(Desk::Get().Pointer() + TPoint{1, 0});
        hand.Release();
        std::erase(errors, "failed");
        EXPECT_EQ(FloatingWindows(), 0);
        EXPECT_EQ(Desk::Get().Capture(), nullptr);
        EXPECT_EQ(Desk::Get().ScreenCursor(), crDefault);
        EXPECT_FALSE(its_view && (Controller().IsDragging() || Site().Overlay || view->IsUpdateLocked()));
        EXPECT_FALSE(its_grid && grid->IsChangeLocked());
        grid = its_grid.Get();
        BeginAnew();
        EXPECT_EQ(std::ranges::count_if(Desk::Get().Forms(), &TCustomForm::Visible), 1);
    }

    const std::vector<std::function<void()>> misdeeds = {
        [] { throw EInvalidOperation(u"failed"_s); },
        [this] { Release(name); },
        [this] { Release(view); },
        [this] { Release(grid); },
        [this] { view->ClearItems(); },
        [this] { Data().SetRecordCount(1); },
        [this] { view->Level()->SetGridView(nullptr); },
        [this] { Controller().SetCustomization(!Controller().Customization()); },
    };
};

TEST_P(InterruptedDrags, InTheMiddle) {
    for (const auto& misdeed : misdeeds) {
        SCOPED_TRACE(&misdeed - misdeeds.data());
        const WeakLink<TqvGridTableView> its_view(view);
        const WeakLink<TqvGridControl> its_grid(grid);
        Begin();
        Guarded(misdeed);
        Settle();
        FinishAndCheck(its_view, its_grid);
    }
}

// The first to fire is the painting of the drag image, a step of scrolling, or the event of the drop.
TEST_P(InterruptedDrags, InAHandler) {
    for (const auto& misdeed : misdeeds) {
        SCOPED_TRACE(&misdeed - misdeeds.data());
        const WeakLink<TqvGridTableView> its_view(view);
        const WeakLink<TqvGridControl> its_grid(grid);
        bool has_fired = false;
        const auto once = [&](auto&&...) {
            if (!std::exchange(has_fired, true))
                misdeed();
        };
        view->OnColumnPosChanged = view->OnColumnSizeChanged = once;
        view->OnLeftPosChanged = once;
        if (GetParam() == Gesture::MoveHeader || GetParam() == Gesture::SizeRow)
            view->OnCustomDrawColumnHeader = [&](auto&&...) {
                if (Controller().IsDragging() || view->OptionsView().DataRowHeight() != 20)
                    once();
            };
        Begin();
        FinishAndCheck(its_view, its_grid);
        EXPECT_TRUE(has_fired);
    }
}

INSTANTIATE_TEST_SUITE_P(, InterruptedDrags,
                         testing::Values(Gesture::MoveHeader, Gesture::SizeColumn, Gesture::SizeRow,
                                         Gesture::DragFromForm, Gesture::DragInPopup, Gesture::ScrollUnderDrag));

using CustomizingHandlers = MisbehavingHandlers<CustomizingGrid>;

TEST_P(CustomizingHandlers, MayMisbehaveWhenTheFormOpensOrAColumnIsTicked) {
    const auto for_each_event = [this](auto visit) {
        visit("OnCustomization", view->OnCustomization);
        visit("OnColumnPosChanged", view->OnColumnPosChanged);
    };
    TryEachEvent([] {}, for_each_event,
                 {[this] { OpenForm(); }, [this] { OpenPopup(); }, [this] { Tick(2); }, [this] { Tick(2); }});
}

INSTANTIATE_TEST_SUITE_P(, CustomizingHandlers, AllMisdeeds(), NameOfMisdeed);

}  // namespace
}  // namespace kwv
