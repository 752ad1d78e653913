#include "library/grid/control/grid_control.h"

#include "library/foundation/look/look_and_feel.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/details/top_details_site.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_popup.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"
#include "platform/base/change_lock.h"
#include "platform/base/finally.h"
#include "platform/controls/published.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

namespace {

// That gives the keys back to the view's site, from where they can be handed on.
void ClosePopupOf(const TqvCustomGridView& view) {
    auto* const popup = dynamic_cast<TqvCustomGridPopup*>(Desk::Get().ActiveForm());
    if (popup && &popup->GridView() == &view)
        popup->CloseUp();
}

}  // namespace

const ClassInfo& TqvGridControl::Info() {
    using T = TqvGridControl;
    static const ClassInfo info =
        DescribeControl<T>("TqvGridControl", TqvControl::Info())
            .Hide("Caption")
            .Property("TabStop", &T::TabStop, &T::SetTabStop, true)
            .Property("DragOpenDelay", &T::DragOpenDelay, &T::SetDragOpenDelay, DefaultDragOpenDelay)
            .Property("HasBorder", &T::HasBorder, &T::SetHasBorder, false)
            .Object("LookAndFeel", [](T& grid) -> TqvLookAndFeel& { return grid.LookAndFeel(); })
            .Object("LevelTabs", &T::LevelTabs)
            .Object("RootLevelOptions", [](T& grid) -> TqvGridLevelOptions& { return grid.Levels().Options(); })
            .Object("RootLevelStyles", [](T& grid) -> TqvGridLevelStyles& { return grid.Levels().Styles(); })
            .Event("OnActiveDetailChanged", &T::OnActiveDetailChanged)
            .Event("OnActiveLevelChanged", &T::OnActiveLevelChanged)
            .Event("OnDataChanged", &T::OnDataChanged)
            .Event("OnFocusedViewChanged", &T::OnFocusedViewChanged)
            .Event("OnLayoutChanged", &T::OnLayoutChanged);
    return info;
}

// --- life

TqvGridControl::TqvGridControl(TComponent* owner)
    : TqvControl(owner), level_tabs_(std::make_unique<TqvGridLevelTabs>(*this)) {
    // Without them its cells would stay empty, and nobody would say why.
    if (!RootLookAndFeel())
        throw EInvalidOperation(u"A table needs the editors that StartLibrary() registers; call that first"_tr);
    Style.ParentBackground = false;
    Style.SetCaption = false;
}

TqvGridControl::~TqvGridControl() = default;

void TqvGridControl::Initialize() {
    TqvControl::Initialize();
    levels_ = CreateRootLevel().release();
    levels_->SetControl(this);
    SetBounds(0, 0, 250, 200);
}

Owned<TqvGridLevel> TqvGridControl::CreateRootLevel() { return MakeOwned<TqvGridLevel>(); }

void TqvGridControl::BeforeDestruction() {
    if (focused_view_)
        focused_view_->StoreOrDropTyping();
    Guarded([this] { TqvControl::BeforeDestruction(); });
    details_site_.reset();
    level_tabs_->SetImages(nullptr);
    Release(levels_);
    for (std::vector<TqvCustomGridView*>* const list : {&clones_, &views_})
        while (!list->empty()) {
            TqvCustomGridView& last = *list->back();
            if (!last.Repository())
                Release(&last);
            Guarded([&] { last.SetControl(nullptr); });  // one whose own Release has led here is still there
            std::erase(*list, &last);
        }
}

void TqvGridControl::Loaded() {
    TqvControl::Loaded();
    LevelsChanged();
}

void TqvGridControl::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    TqvControl::GetChildren(report, root);
    for (TqvCustomGridView* const view : views_)
        if (view->Owner() == &root && !view->Repository())
            report(*view);
    levels_->GetChildren(report, root);
}

// The views are stored before the levels, and the order counts both.
void TqvGridControl::SetChildOrder(TComponent& child, int order) {
    const auto is_stored_here = [](const TqvCustomGridView* view) { return !view->Repository(); };
    levels_->SetChildOrder(child, order - int(std::ranges::count_if(views_, is_stored_here)));
}

// --- views and levels

void TqvGridControl::AddView(TqvCustomGridView& view) { (view.IsClone() ? clones_ : views_).push_back(&view); }

void TqvGridControl::RemoveView(TqvCustomGridView& view) {
    std::erase(views_, &view);
    std::erase(clones_, &view);
    changes_.RemoveView(view);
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
        ClosePopupOf(*focused_view_);
    if (focused_view_)
        focused_view_->FinishTyping();
    if (!view && ActiveView() && !Is(ComponentState::Destroying) && !Is(ComponentState::Designing))
        view = FindFocusableView();
    if (view == focused_view_ || !is_possible())
        return;

    TqvCustomGridView* const previous = std::exchange(focused_view_, view);
    if (previous)
        TakeFocusFrom(*previous);
    if (view && focused_view_ == view)
        view->FocusedChanged(true);
    if (view && focused_view_ == view && view->Level() && !view->Level()->IsDisplayed())
        ShowTopLevelOf(*view);
    if (focused_view_ != view)
        return;  // a handler has moved the focus on
    if (!view && HasFocusInForm() && CanFocusInForm())
        GetParentForm(this)->SetActiveControl(this);
    FocusedViewChanged(previous);
}

void TqvGridControl::ShowTopLevelOf(TqvCustomGridView& view) {
    TqvGridLevel* top = view.Level();
    while (top->Parent() && !top->IsTop())
        top = top->Parent();
    top->SetActive(true);
    if (view.IsDetail() && top->Active())
        SetFocusedView(&view);
}

void TqvGridControl::TakeFocusFrom(TqvCustomGridView& previous) {
    const bool had_focus = HasFocusInForm();
    try {
        previous.FocusedChanged(false);
    } catch (...) {
        if (!previous.CanFocus())
            return ReportCurrentException();
        Guarded([&] { SetFocusedView(&previous); });
        throw;
    }
    TCustomForm* const form = GetParentForm(this);  // a handler may have taken the grid away
    if (had_focus && form && !HasFocusInForm())
        form->SetActiveControl(this);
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
        SetFocusedView(nullptr);
}

bool TqvGridControl::IsFocused() const { return ContainsControl(Desk::Get().Focus()); }

bool TqvGridControl::HasFocusInForm() const {
    const TCustomForm* const form = GetParentForm(this);
    return form && ContainsControl(form->ActiveControl());
}

void TqvGridControl::FocusChanged() {
    TqvControl::FocusChanged();
    HandFocusOn();
    UpdateContainsFocus();
}

// The grid keeps the focus itself only while no view can take it.
void TqvGridControl::HandFocusOn() {
    if (!Focused() || !focused_view_)
        return;
    TqvGridSite& site = focused_view_->Site();
    const bool waits =
        site.IsParked() && site.IsWindowVisible() && focused_view_->CanFocus() && focused_view_->Level()->IsDisplayed();
    if ((focused_view_->IsVisible() || waits) && site.CanFocus())
        site.SetFocus();
}

void TqvGridControl::UpdateContainsFocus() {
    const bool contains = focused_view_ ? focused_view_->IsControlFocused() : IsFocused();
    if (Is(ComponentState::Destroying) || std::exchange(contains_focus_, contains) == contains)
        return;
    const Updating lock(*this);
    if (details_site_)
        details_site_->ShowHotkeysChanged();
    for (const std::vector<TqvCustomGridView*>& views : {views_, clones_})
        for (TqvCustomGridView* const view : views)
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
    // The popup of a cell may have the keys. The form goes on from the cell then.
    if (TCustomForm* const form = GetParentForm(this); form && HasFocusInForm())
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

// Painting comes after all that is posted.
void TqvGridControl::AwaitLayout() {
    Desk::Get().PostWork([grid = WeakLink<TqvGridControl>(*this)] {
        if (grid)
            grid->changes_.CatchUp();
    });
}

void TqvGridControl::LevelsChanged() { AddChange(TqvGridChange(TqvGridChange::Size)); }

void TqvGridControl::LayoutNeeded() { AddChange(TqvGridChange(TqvGridChange::Layout)); }

void TqvGridControl::LayOut() {
    if (Is(ComponentState::Loading))
        return;
    for (TqvCustomGridView* const view : std::vector(views_))
        if (view != ActiveView() && view->Site().Parent() == this)
            view->ViewInfo().UpdateVisibility(false);
    details_site_ = MakeLate<TqvGridTopDetailsSiteViewInfo>(*this, tab_control_);
    TqvCustomGridDetailsSiteViewInfo& site = *details_site_;  // a handler may have the grid laid out anew
    site.CalculateFromBounds(GetClientBounds());
    if (!site.TabControl() && !site.IsDestroying())
        Release(tab_control_.Get());
    Invalidate();
    site.Show();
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

void TqvGridControl::Paint(TCanvas& canvas) {
    BringUpToDate();
    TqvControl::Paint(canvas);
    if (details_site_)
        details_site_->Paint(canvas);
    else
        canvas.FillRect(GetClientBounds(), Painter().Color(PainterColor::Content));
}

// --- its tabs

TqvGridHitTest TqvGridControl::GetHitTest(TPoint at) const {
    const KeepLateObjects keep;
    BringUpToDate();
    return (details_site_ ? details_site_->GetHitTest(at) : std::nullopt).value_or(TqvGridHitTest());
}

void TqvGridControl::Dispatch(TMessage& message) {
    const KeepLateObjects keep;
    if (message.Msg == CM_DIALOGCHAR && message.Shift.testFlag(Shift::Alt) && IsFocused() && details_site_ &&
        details_site_->ProcessDialogChar(QChar(char16_t(message.WParam))))
        message.Result = 1;
    else
        TqvControl::Dispatch(message);
}

void TqvGridControl::StoreKeptTyping() {
    const KeepLateObjects keep;
    if (ActiveView())
        ActiveView()->StoreTyping();
    TqvControl::StoreKeptTyping();
}

void TqvGridControl::DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) {
    const TqvGridHitTest hit = GetHitTest(at);
    if (state != DragState::Leave && hit.Code == TqvGridHitCode::Tab)
        StartDragOpen(*TqvGridDragOpenTarget::At(hit));
    else
        StopDragOpen();
    TqvControl::DragOver(source, at, state, accept);
}

void TqvGridControl::DragDrop(TPersistent& source, TPoint at) {
    StopDragOpen();
    TqvControl::DragDrop(source, at);
}

// --- notifications

void TqvGridControl::RegisterNotifications(TqvCustomGridNotifications& handler) {
    UnregisterNotifications(handler);
    notifications_.emplace_back(handler);
}

void TqvGridControl::UnregisterNotifications(TqvCustomGridNotifications& handler) {
    std::erase_if(notifications_, [&](const auto& known) { return !known || known == &handler; });
}

bool TqvGridControl::SendNotifications(TqvGridNotificationKind kind, int data) {
    if (kind == TqvGridNotificationKind::ContextPopup && Is(ComponentState::Designing))
        return false;
    bool handled = false;
    for (const auto& handler : std::vector(notifications_))
        if (!handled && handler && !IsReleased() && handler->NotificationKinds().testFlag(kind))
            handler->Notify(kind, data, handled);
    return handled;
}

// --- events

void TqvGridControl::ActiveLevelChanged() {
    if (HasEvents())
        CallHandler(OnActiveLevelChanged, *this, active_level_);
}

void TqvGridControl::ActiveDetailChanged(TqvCustomGridView& master, int record, TqvGridLevel& level) {
    if (HasEvents())
        CallHandler(OnActiveDetailChanged, *this, master, record, level);
}

IqvNavigatorDataSource* TqvGridControl::NavigatorDataSource() const {
    return focused_view_ ? focused_view_->NavigatorDataSource() : nullptr;
}

void TqvGridControl::FocusedViewChanged(TqvCustomGridView* previous) {
    RefreshNavigator();
    if (HasEvents())
        CallHandler(OnFocusedViewChanged, *this, previous, focused_view_);
}

void TqvGridControl::ViewLayoutChanged(TqvCustomGridView* view) {
    if (HasEvents())
        CallHandler(OnLayoutChanged, *this, view);
}

void TqvGridControl::ViewDataChanged(TqvCustomGridView& view) {
    if (tab_control_ && !levels_->Options().TabsForEmptyDetails())
        LayoutNeeded();
    if (HasEvents())
        CallHandler(OnDataChanged, *this, view);
}

}  // namespace kwv
