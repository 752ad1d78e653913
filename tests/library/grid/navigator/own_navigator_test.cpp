// A navigator that an application puts on a control of its own, with an information panel, beside a grid.
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

class Bar : public TqvControl, public IqvNavigatorInfoPanel {
public:
    Bar(TComponent* owner, TqvGridControl& grid) : TqvControl(owner) {
        LookAndFeel().SetMaster(&grid.LookAndFeel());
        Buttons.OnGetControl = [&grid] { return grid.NavigatorDataSource(); };
        grid.NavigatorNotifier().AddNavigator(host_);
    }

    bool Visible() const override { return true; }
    QString GetInfoText() const override { return u"Record 17 of 250"_s; }
    TqvViewParams GetViewParams() const override { return {nullptr, clYellow, BoxFont(), clBlue}; }
    void Click() override { ++PanelClicks; }

private:
    struct Host : IqvNavigatorOwner2 {
        explicit Host(Bar& bar) : Own(bar) {}
        Bar& Own;

        TqvCustomNavigatorButtons& GetNavigatorButtons() const override { return Own.Buttons; }
        TComponent& GetNavigatorOwner() const override { return Own; }
        TWinControl& GetNavigatorControl() const override { return Own; }
        TRect GetNavigatorBounds() const override { return Own.ClientRect(); }
        const TqvLookAndFeel& GetNavigatorLookAndFeel() const override { return Own.LookAndFeel(); }
        bool GetNavigatorFocused() const override { return Own.Focused(); }
        bool GetNavigatorShowHint() const override { return false; }
        bool GetNavigatorTabStop() const override { return Own.TabStop(); }
        IqvNavigatorInfoPanel* GetNavigatorInfoPanel() const override { return &Own; }
        void NavigatorChanged(TqvNavigatorChangeKind) override {}
        void NavigatorStateChanged() override { Own.Navigator.RefreshEnabledStates(); }
        void RefreshNavigator() override { Own.Navigator.Update(); }
    } host_{*this};

    void Paint(TCanvas& canvas) override { Navigator.Paint(canvas); }
    void MouseDown(MouseButton, ShiftState, int x, int y) override { Navigator.MouseDown({x, y}); }
    void MouseUp(MouseButton, ShiftState, int x, int y) override { Navigator.MouseUp({x, y}); }

public:
    TqvNavigatorControlButtons Buttons{host_};
    TqvNavigatorViewInfo Navigator{host_, TqvNavigatorViewInfo::Placement::Alone};
    int PanelClicks = 0;
};

class OwnNavigator : public SampleGrid {
protected:
    OwnNavigator() {
        bar.SetBounds(0, 310, 400, 20);
        bar.SetParent(form.get());
        Settle();
    }
    const TqvNavigatorButtonViewInfo& Button(int index) const { return bar.Navigator.Buttons().at(std::size_t(index)); }
    TRect Panel() const { return bar.Navigator.InfoPanelViewInfo().Bounds; }

    Bar& bar = *Create<Bar>(form.get(), *grid);
};

// The panel is measured as 18 letters, and the 15 buttons share the 85 pixels that are left, 5 for each.
TEST_F(OwnNavigator, ThePanelStandsBehindTheButtonsThatLeadBackward) {
    EXPECT_EQ(Panel(), (TRect{60, 0, 150, 20}));
    EXPECT_EQ(Button(14).Bounds, (TRect{370, 0, 390, 20}));
    EXPECT_EQ(bar.PixelAt(63, 3), clYellow);
    hand.Click(bar, 100, 10);
    hand.Drag(bar, {100, 10}, {160, 10});
    EXPECT_EQ(bar.PanelClicks, 1);
    EXPECT_EQ(Controller().FocusedRowIndex(), 0);

    for (int index = 0; index < NavigatorButtonCount; ++index) {
        bar.Buttons.Button(TqvNavigatorAction(index)).SetVisible(false);
        EXPECT_EQ(Panel().Left == 0, index >= 2) << index;
    }
    EXPECT_EQ(Panel(), bar.ClientRect());
}

TEST_F(OwnNavigator, FollowsTheFocusedViewOfTheGrid) {
    hand.Click(bar, 160, 10);
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_TRUE(Button(0).Enabled);
    Controller().SetFocusedRowIndex(0);
    EXPECT_FALSE(Button(0).Enabled);

    EXPECT_TRUE(Button(14).Enabled);
    Release(view);
    EXPECT_FALSE(Button(14).Enabled);
}

TEST_F(OwnNavigator, TheButtonThatWasPressedLastHasTheFocusFrame) {
    const auto has_frame = [&](int index) {
        const TRect& face = Button(index).Bounds;
        return bar.PixelAt(face.Left + 4, face.Top + 4) != bar.PixelAt(face.Left + 3, face.Top + 3);
    };
    bar.SetTabStop(true);
    EXPECT_FALSE(has_frame(0));
    bar.SetFocus();
    bar.Invalidate();
    EXPECT_TRUE(has_frame(0));
    hand.Click(bar, 160, 10);
    EXPECT_TRUE(has_frame(3) && !has_frame(0));
}

}  // namespace
}  // namespace kwv
