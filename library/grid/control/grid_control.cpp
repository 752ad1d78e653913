#include "library/grid/control/grid_control.h"

#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"
#include "platform/base/change_lock.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/controls/published.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

const ClassInfo& TqvGridControl::Info() {
    using T = TqvGridControl;
    static const ClassInfo info =
        DescribeControl<T>("TqvGridControl", TqvControl::Info())
            .Hide("Caption")
            .Property("TabStop", &T::TabStop, &T::SetTabStop, true)
            .Property("DragOpenDelay", &T::DragOpenDelay, &T::SetDragOpenDelay, DefaultDragOpenDelay)
            .Property("HasBorder", &T::HasBorder, &T::SetHasBorder, false)
            .Object("LookAndFeel", [](T& grid) -> TqvLookAndFeel& { return grid.LookAndFeel(); })
            .Event("OnActiveLevelChanged", &T::OnActiveLevelChanged)
            .Event("OnDataChanged", &T::OnDataChanged)
            .Event("OnFocusedViewChanged", &T::OnFocusedViewChanged)
            .Event("OnLayoutChanged", &T::OnLayoutChanged);
    return info;
}

// --- life

TqvGridControl::TqvGridControl(TComponent* owner) : TqvControl(owner) {
    Style.ParentBackground = false;
    Style.SetCaption = false;
}

void TqvGridControl::Initialize() {
    TqvControl::Initialize();
    levels_ = CreateRootLevel().release();
    levels_->SetControl(this);
    SetBounds(0, 0, 250, 200);
}

Owned<TqvGridLevel> TqvGridControl::CreateRootLevel() { return MakeOwned<TqvGridLevel>(); }

void TqvGridControl::BeforeDestruction() {
    Guarded([this] { TqvControl::BeforeDestruction(); });
    Release(levels_);
    while (!views_.empty()) {
        TqvCustomGridView& last = *views_.back();
        Release(&last);
        Guarded([&] { last.SetControl(nullptr); });  // one whose own Release has led here is still there
        std::erase(views_, &last);
    }
}

void TqvGridControl::Loaded() {
    TqvControl::Loaded();
    LevelsChanged();
}

void TqvGridControl::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    TqvControl::GetChildren(report, root);
    for (TqvCustomGridView* const view : views_)
        if (view->Owner() == &root)
            report(*view);
    levels_->GetChildren(report, root);
}

// The views are stored before the levels, and the order counts both.
void TqvGridControl::SetChildOrder(TComponent& child, int order) {
    levels_->SetChildOrder(child, order - int(views_.size()));
}

// --- views and levels

void TqvGridControl::AddView(TqvCustomGridView& view) { views_.push_back(&view); }

void TqvGridControl::RemoveView(TqvCustomGridView& view) {
    std::erase(views_, &view);
    changes_.RemoveViewChanges(view);
    if (focused_view_ == &view)
        focused_view_ = nullptr;
    view.Site().SetParent(nullptr);
}

// It can't stay active, whatever a handler says.
void TqvGridControl::LevelLeft(const TqvGridLevel& level) {
    if (active_level_ != &level)
        return CheckFocusedView();
    active_level_ = nullptr;
    if (levels_->GetFirstVisibleItem())
        return SetActiveLevel(nullptr);
    ActiveLevelChanged();
    SetFocusedView(nullptr);
}

void TqvGridControl::SetActiveLevel(TqvGridLevel* level) {
    if (!level)
        level = levels_->GetFirstVisibleItem();
    const auto is_possible = [&] { return !level || (level->Parent() == levels_ && level->Visible()); };
    if (level == active_level_ || !is_possible())
        return;
    if (active_level_)
        active_level_->LeavingFocus();
    if (!is_possible())
        return;
    active_level_ = level;
    const auto show = [this] {
        LevelsChanged();
        ActiveLevelChanged();
    };
    TryFinally(show, [this] { SetFocusedView(ActiveView()); });
}

// --- focus

void TqvGridControl::SetFocusedView(TqvCustomGridView* view) {
    const auto is_possible = [&] { return !view || (view->Control() == this && view->CanFocus()); };
    if (view == focused_view_ || !is_possible())
        return;
    if (focused_view_)
        focused_view_->LeavingFocus();
    if (!view && ActiveView() && !Is(ComponentState::Destroying) && !Is(ComponentState::Designing))
        view = FindFocusableView();
    if (view == focused_view_ || !is_possible())
        return;

    TqvCustomGridView* const previous = std::exchange(focused_view_, view);
    if (previous)
        TakeFocusFrom(*previous);
    if (view && focused_view_ == view)
        view->FocusedChanged(true);
    if (view && focused_view_ == view && view->Level())
        view->Level()->SetActive(true);
    if (focused_view_ != view)
        return;  // a handler has moved the focus on
    if (!view && IsFocused() && CanFocusInForm())
        SetFocus();
    FocusedViewChanged(previous);
}

void TqvGridControl::TakeFocusFrom(TqvCustomGridView& previous) {
    const bool had_focus = IsFocused();
    try {
        previous.FocusedChanged(false);
    } catch (...) {
        Guarded([&] { SetFocusedView(&previous); });
        throw;
    }
    if (had_focus && !IsFocused())
        SetFocus();
}

// The nearest master of the focused view, or else the active view, or else the first top one.
TqvCustomGridView* TqvGridControl::FindFocusableView() const {
    for (TqvCustomGridView* view = focused_view_; view && (view = view->MasterGridView());)
        if (view->CanFocus())
            return view;
    if (ActiveView() && ActiveView()->CanFocus())
        return ActiveView();
    for (const TqvGridLevel* const level : levels_->Items())
        if (level->GridView() && level->GridView()->CanFocus())
            return level->GridView();
    return nullptr;
}

void TqvGridControl::CheckFocusedView() {
    if (focused_view_ && !focused_view_->CanFocus())
        SetFocusedView(ActiveView() && ActiveView()->CanFocus() ? ActiveView() : nullptr);
}

bool TqvGridControl::IsFocused() const { return ContainsControl(Desk::Get().Focus()); }

void TqvGridControl::FocusChanged() {
    TqvControl::FocusChanged();
    HandFocusOn();
    UpdateContainsFocus();
}

// The grid keeps the focus itself only while no view can take it.
void TqvGridControl::HandFocusOn() {
    if (Focused() && focused_view_ && focused_view_->IsVisible() && focused_view_->Site().CanFocus())
        focused_view_->Site().SetFocus();
}

void TqvGridControl::UpdateContainsFocus() {
    const bool contains = focused_view_ ? focused_view_->IsControlFocused() : IsFocused();
    if (Is(ComponentState::Destroying) || std::exchange(contains_focus_, contains) == contains)
        return;
    const Updating lock(*this);
    for (TqvCustomGridView* const view : std::vector(views_))
        if (view->IsVisible())
            view->Controller().ControlFocusChanged();
}

// Tab stops once in the grid: at the site of the focused view, or else at the grid itself.
void TqvGridControl::GetTabOrderList(std::vector<TWinControl*>& list) const {
    if (focused_view_ && focused_view_->Site().Parent()) {
        std::erase(list, this);
        focused_view_->UpdateTabStop(true);
    }
    TqvControl::GetTabOrderList(list);
}

void TqvGridControl::FocusNextControl(bool forward) {
    if (TCustomForm* const form = GetParentForm(this); form && IsFocused())
        Desk::Get().Post(*form, WM_NEXTDLGCTL, forward ? 0 : 1);
}

// --- changes and layout

void TqvGridControl::ExecuteChange(const TqvGridChange& change) {
    if (Is(ComponentState::Destroying))
        return;
    const KeepLateObjects keep;
    if (change.GridView)
        return change.GridView->ExecuteChange(change);
    if (change.Kind == TqvGridChange::Layout)
        return LayOut();
    if (change.Kind != TqvGridChange::Size)
        return Invalidate();
    const Updating lock(*this);
    if (TqvCustomGridView* const view = ActiveView())
        view->PostSizeChange({.ViewOnly = false, .KeepMaster = change.Scope.KeepMaster});
    if (!ActiveView() || !ActiveView()->IsVisible())
        LayoutNeeded();
}

void TqvGridControl::LevelsChanged() { AddChange(TqvGridChange(TqvGridChange::Size)); }

void TqvGridControl::LayoutNeeded() { AddChange(TqvGridChange(TqvGridChange::Layout)); }

void TqvGridControl::LayOut() {
    if (Is(ComponentState::Loading))
        return;
    for (TqvCustomGridView* const view : std::vector(views_))
        if (view != ActiveView() && view->Site().Parent() == this)
            view->ViewInfo().UpdateVisibility(false);
    if (TqvCustomGridView* const view = ActiveView(); view && view->IsVisible() && !view->IsLoading()) {
        const AtScopeEnd repaint([view] { view->Painter().Invalidate(); });
        view->ViewInfo().Calculate(GetClientBounds());
    }
    HandFocusOn();
    ViewLayoutChanged(nullptr);
}

void TqvGridControl::MeasureViewsAnew() {
    const Updating lock(*this);
    for (TqvCustomGridView* const view : std::vector(views_))
        view->Changed(TqvViewChangeKind::Size);
}

void TqvGridControl::BoundsChanged() {
    TqvControl::BoundsChanged();
    LevelsChanged();
}

void TqvGridControl::FontChanged() {
    TqvControl::FontChanged();
    MeasureViewsAnew();
}

void TqvGridControl::LookAndFeelChanged(TqvLookAndFeelValues) { MeasureViewsAnew(); }

void TqvGridControl::TranslationChanged() { MeasureViewsAnew(); }

// Seen only while there is no active view.
void TqvGridControl::Paint(TCanvas& canvas) {
    TqvControl::Paint(canvas);
    canvas.FillRect(GetClientBounds(), Painter().Color(PainterColor::Content));
}

// --- events

void TqvGridControl::ActiveLevelChanged() {
    if (HasEvents())
        OnActiveLevelChanged(*this, active_level_);
}

IqvNavigatorDataSource* TqvGridControl::NavigatorDataSource() const {
    return focused_view_ ? focused_view_->NavigatorDataSource() : nullptr;
}

void TqvGridControl::FocusedViewChanged(TqvCustomGridView* previous) {
    RefreshNavigator();
    if (HasEvents())
        OnFocusedViewChanged(*this, previous, focused_view_);
}

void TqvGridControl::ViewLayoutChanged(TqvCustomGridView* view) {
    if (HasEvents())
        OnLayoutChanged(*this, view);
}

void TqvGridControl::ViewDataChanged(TqvCustomGridView& view) {
    if (HasEvents())
        OnDataChanged(*this, view);
}

}  // namespace kwv
