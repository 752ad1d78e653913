// The grid as it stands on a form. It keeps the levels and the views, and gives its client area to the view of the
// active level.
//
//     auto& view = grid.CreateView<TqvGridTableView>();
//     grid.Levels().Add().SetGridView(&view);
#pragma once

#include "library/foundation/controls/control.h"
#include "library/grid/control/drag_open.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/control/grid_notifications.h"
#include "library/grid/navigator/navigator_interfaces.h"
#include "library/grid/view/design.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"

namespace kwv {

class TqvCustomGridDetailsSiteViewInfo;
class TqvGridLevelTabControl;
class TqvGridLevelTabs;

class TqvGridControl : public TqvControl {
public:
    explicit TqvGridControl(TComponent* owner = nullptr);
    ~TqvGridControl() override;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- levels and views. They end with the grid.

    // The root, whose items are the top levels.
    TqvGridLevel& Levels() const { return *levels_; }
    // Without the clones.
    const std::vector<TqvCustomGridView*>& Views() const { return views_; }
    // A new view of this grid, which stands on no level yet.
    template <class View>
    View& CreateView() {
        View& view = CreateGridView<View>(OwnerOfParts());
        view.SetControl(this);
        return view;
    }
    // Who owns new levels and views: the grid's owner, so that they are stored with its form, or else the grid.
    TComponent* OwnerOfParts() { return Owner() ? Owner() : this; }

    TqvGridLevel* ActiveLevel() const { return active_level_; }
    // Null means the first visible top level. A hidden level is refused.
    void SetActiveLevel(TqvGridLevel* level);
    TqvCustomGridView* ActiveView() const { return active_level_ ? active_level_->GridView() : nullptr; }

    // The top levels get tabs by `Levels().Options().SetDetailTabsPosition(…)`. This is the look of all tabs.
    TqvGridLevelTabs& LevelTabs() const { return *level_tabs_; }
    // Where tabs, frame and active view stand. Null before the first layout.
    TqvCustomGridDetailsSiteViewInfo* DetailsSiteViewInfo() const {
        BringUpToDate();
        return details_site_.get();
    }
    // A tab, or what the active view has there. The point lies in the grid's client area.
    TqvGridHitTest GetHitTest(TPoint at) const;

    // --- focus

    // The view that gets the keys while the grid has the focus.
    TqvCustomGridView* FocusedView() const { return focused_view_; }
    // A view that can't be focused is refused. For null another one is found while there is any.
    void SetFocusedView(TqvCustomGridView* view);
    // Moves the focus on when the focused view can no longer have it. What that can't store goes, with a message.
    void CheckFocusedView();
    // Whether the focus is anywhere inside the grid.
    bool IsFocused() const override;
    // The same, or it will be there once the form is the active one again.
    bool HasFocusInForm() const;
    // Sites call this when they gain or lose the focus.
    void UpdateContainsFocus();
    // Gives the focus to the form's next control, or its previous one, once the present event is over.
    void FocusNextControl(bool forward);

    // --- opening below a drag

    // How many milliseconds a drag must rest on a tab or an expand button.
    static constexpr int DefaultDragOpenDelay = 750;
    int DragOpenDelay() const { return drag_open_delay_; }
    void SetDragOpenDelay(int value) { drag_open_delay_ = std::max(value, 1); }
    void StartDragOpen(const TqvGridDragOpenTarget& target) { drag_opening_.Start(target, drag_open_delay_); }
    void StopDragOpen() { drag_opening_.Stop(); }

    // --- for a navigator outside the grid, which follows the focused view

    // Null while no view has the focus.
    IqvNavigatorDataSource* NavigatorDataSource() const;
    TqvNavigatorControlNotifier& NavigatorNotifier() { return navigators_; }
    void RefreshNavigator() { navigators_.RefreshNavigatorButtons(); }

    // A form designer sets this. It counts only while the grid is Designing.
    WeakLink<IqvGridDesignController> DesignController;

    // --- changes

    // Changes wait from the first lock to the last unlock. CancelChanges unlocks too, but drops them.
    void LockChanges() { changes_.Lock(); }
    void UnlockChanges() { changes_.Unlock(); }
    void CancelChanges() { changes_.Cancel(); }
    bool IsChangeLocked() const { return changes_.IsLocked(); }
    // The same pair under the names that `Updating` calls. Until its end the layout stays as it is at the beginning.
    void BeginUpdate() {
        BringUpToDate();
        LockChanges();
    }
    void EndUpdate() { UnlockChanges(); }
    void AddChange(TqvGridChange change) { changes_.Add(std::move(change)); }
    void DropChangesOf(const TqvCustomGridView& view) { changes_.DropGathered(view); }
    // The one answer to whether the layout is up to date: afterwards it is, unless an update is under way. What tells
    // where something stands calls this first.
    void BringUpToDate() const {
        if (changes_.IsBehind())
            changes_.CatchUp();
    }

    // --- notifications. A handler that ends is forgotten.

    void RegisterNotifications(TqvCustomGridNotifications& handler);
    void UnregisterNotifications(TqvCustomGridNotifications& handler);
    // Answers whether somebody has handled it.
    bool SendNotifications(TqvGridNotificationKind kind, int data = 0);

    // --- events. None of them fires while a form is loading.

    Event<TqvGridControl&, TqvGridLevel* /*level*/> OnActiveLevelChanged;
    // Fires when a record of a master shows the details of another level.
    Event<TqvGridControl&, TqvCustomGridView& /*master*/, int /*record*/, TqvGridLevel&> OnActiveDetailChanged;
    Event<TqvGridControl&, TqvCustomGridView* /*previous*/, TqvCustomGridView* /*focused*/> OnFocusedViewChanged;
    // Fires after a view has been laid out, or with null the whole grid.
    Event<TqvGridControl&, TqvCustomGridView*> OnLayoutChanged;
    // Fires when the records of a top view have changed.
    Event<TqvGridControl&, TqvCustomGridView&> OnDataChanged;

    void SetChildOrder(TComponent& child, int order) override;

protected:
    friend class GridDetails;
    friend class TqvCustomGridView;
    friend class TqvGridLevel;
    friend class TqvGridLevelTabControl;
    friend class TqvGridLevelTabs;

    void Initialize() override;
    void BeforeDestruction() override;
    void Loaded() override;
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void GetTabOrderList(std::vector<TWinControl*>& list) const override;
    bool HasScrollBars() const override { return false; }
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;
    void Dispatch(TMessage& message) override;
    void StoreKeptTyping() override;
    void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) override;
    void DragDrop(TPersistent& source, TPoint at) override;

    void BoundsChanged() override;
    void FocusChanged() override;
    void FontChanged() override;
    void LookAndFeelChanged(TqvLookAndFeelValues changed) override;
    void TranslationChanged() override;

    virtual Owned<TqvGridLevel> CreateRootLevel();
    // Called when a level has changed. It has the active view measured, and the grid laid out, anew.
    virtual void LevelsChanged();
    // Has the whole grid laid out anew.
    void LayoutNeeded();
    virtual void ActiveLevelChanged();
    virtual void ActiveDetailChanged(TqvCustomGridView& master, int record, TqvGridLevel& level);
    virtual void FocusedViewChanged(TqvCustomGridView* previous);
    virtual void ViewLayoutChanged(TqvCustomGridView* view);
    virtual void ViewDataChanged(TqvCustomGridView& view);

private:
    void AddView(TqvCustomGridView& view);
    void RemoveView(TqvCustomGridView& view);
    void LevelLeft(const TqvGridLevel& level);
    void ExecuteChange(const TqvGridChange& change);
    void AwaitLayout();
    void LayOut();
    void HandFocusOn();
    void TakeFocusFrom(TqvCustomGridView& previous);
    void ShowTopLevelOf(TqvCustomGridView& view);
    void MeasureViewsAnew();
    bool HasEvents() const { return !Is(ComponentState::Loading) && !Is(ComponentState::Destroying); }
    TqvCustomGridView* FindFocusableView() const;

    mutable GridChangeQueue changes_{[this](const TqvGridChange& change) { ExecuteChange(change); },
                                     [this] { AwaitLayout(); }};
    GridDragOpening drag_opening_{*this};
    int drag_open_delay_ = DefaultDragOpenDelay;
    // Released with the grid, and freed as late.
    TqvGridLevel* levels_ = nullptr;
    std::vector<TqvCustomGridView*> views_, clones_;
    std::unique_ptr<TqvGridLevelTabs> level_tabs_;
    LatePtr<TqvCustomGridDetailsSiteViewInfo> details_site_;
    WeakLink<TqvGridLevelTabControl> tab_control_;
    std::vector<WeakLink<TqvCustomGridNotifications>> notifications_;
    TqvGridLevel* active_level_ = nullptr;
    TqvCustomGridView* focused_view_ = nullptr;
    bool contains_focus_ = false;
    TqvNavigatorControlNotifier navigators_;
};

}  // namespace kwv
