// A view's life, its settings, and its place in the grid. Its changes stand in grid_view_changes.cpp.
#include "library/foundation/popups/open_popups.h"
#include "library/grid/details/synchronization.h"
#include "library/grid/details/view_repository.h"
#include "library/grid/view/grid_view.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/foundation/look/painters.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_hints.h"
#include "library/grid/view/grid_options.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_styles.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"
#include "library/grid/view/view_info_cache.h"
#include "platform/objects/class_info.h"
#include "platform/objects/released_memory.h"
#include "platform/windows/desk.h"
#include "platform/windows/menu.h"

namespace kwv {

const ClassInfo& TqvCustomGridView::Info() {
    using View = TqvCustomGridView;
    static const ClassInfo info =
        Describe<View>("TqvCustomGridView", TqvControlChildComponent::Info())
            .Property("DragMode", &View::DragMode, &View::SetDragMode, kwv::DragMode::Manual)
            .Reference("PopupMenu", &View::PopupMenu, &View::SetPopupMenu)
            .Property("Synchronization", &View::Synchronization, &View::SetSynchronization, true)
            .Event("DataControllerEvents", &View::DataControllerEvents)
            .Event("StylesEvents", &View::StylesEvents)
            .Event("OnCustomization", &View::OnCustomization)
            .Event("OnDblClick", &View::OnDblClick)
            .Event("OnDragDrop", &View::OnDragDrop)
            .Event("OnDragOver", &View::OnDragOver)
            .Event("OnEndDrag", &View::OnEndDrag)
            .Event("OnGetStoredProperties", &View::OnGetStoredProperties)
            .Event("OnGetStoredPropertyValue", &View::OnGetStoredPropertyValue)
            .Event("OnInitStoredObject", &View::OnInitStoredObject)
            .Event("OnKeyDown", &View::OnKeyDown)
            .Event("OnKeyPress", &View::OnKeyPress)
            .Event("OnKeyUp", &View::OnKeyUp)
            .Event("OnMouseDown", &View::OnMouseDown)
            .Event("OnMouseEnter", &View::OnMouseEnter)
            .Event("OnMouseLeave", &View::OnMouseLeave)
            .Event("OnMouseMove", &View::OnMouseMove)
            .Event("OnMouseUp", &View::OnMouseUp)
            .Event("OnMouseWheel", &View::OnMouseWheel)
            .Event("OnMouseWheelDown", &View::OnMouseWheelDown)
            .Event("OnMouseWheelUp", &View::OnMouseWheelUp)
            .Event("OnSetStoredPropertyValue", &View::OnSetStoredPropertyValue)
            .Event("OnStartDrag", &View::OnStartDrag);
    return info;
}

// --- life

TqvCustomGridView::TqvCustomGridView(TComponent* owner)
    : TqvControlChildComponent(owner), synchronizer_(std::make_unique<GridSynchronizer>(*this)) {}

TqvCustomGridView::~TqvCustomGridView() {
    const FreeLateObjectsSilently silently;
    controller_.reset();  // it may hold a trial layout
    view_info_.reset();
    view_data_.reset();
}

void TqvCustomGridView::Initialize() {
    TqvControlChildComponent::Initialize();
    CreateOptions();
    CreateHandlers();
    for (TPersistent* const part : PartsWithEvents())
        WatchHandlers(*part, *this);
}

std::vector<TPersistent*> TqvCustomGridView::PartsWithEvents() {
    return {this, data_controller_.get(), &data_controller_->Filter(), styles_.get()};
}

void TqvCustomGridView::CreateOptions() {
    background_bitmaps_ = CreateBackgroundBitmaps();
    options_behavior_ = CreateOptionsBehavior();
    options_data_ = CreateOptionsData();
    options_selection_ = CreateOptionsSelection();
    options_view_ = CreateOptionsView();
    styles_ = CreateStyles();
}

void TqvCustomGridView::CreateHandlers() {
    controller_ = CreateController();
    data_controller_ = CreateDataController();
    painter_ = CreatePainter();
    view_data_ = CreateViewData();
    view_info_ = CreateViewInfo();
    view_info_cache_ = CreateViewInfoCache();
    site_ = CreateSite().release();
    view_info_->CreateViewInfos();
    data_controller_->OnUpdateControl = [this](const TqvUpdateControlInfo& info) {
        const KeepLateObjects keep;
        if (!IsDestroying())
            DataChanged(info);
    };
}

std::unique_ptr<TqvCustomGridBackgroundBitmaps> TqvCustomGridView::CreateBackgroundBitmaps() {
    return std::make_unique<TqvCustomGridBackgroundBitmaps>(*this);
}

std::unique_ptr<TqvCustomGridOptionsBehavior> TqvCustomGridView::CreateOptionsBehavior() {
    return std::make_unique<TqvCustomGridOptionsBehavior>(*this);
}

std::unique_ptr<TqvCustomGridOptionsData> TqvCustomGridView::CreateOptionsData() {
    return std::make_unique<TqvCustomGridOptionsData>(*this);
}

std::unique_ptr<TqvCustomGridOptionsSelection> TqvCustomGridView::CreateOptionsSelection() {
    return std::make_unique<TqvCustomGridOptionsSelection>(*this);
}

std::unique_ptr<TqvCustomGridOptionsView> TqvCustomGridView::CreateOptionsView() {
    return std::make_unique<TqvCustomGridOptionsView>(*this);
}

std::unique_ptr<TqvCustomGridViewStyles> TqvCustomGridView::CreateStyles() {
    return std::make_unique<TqvCustomGridViewStyles>(this);
}

std::unique_ptr<TqvCustomGridViewInfoCache> TqvCustomGridView::CreateViewInfoCache() {
    return std::make_unique<TqvCustomGridViewInfoCache>(*this);
}

Owned<TqvGridSite> TqvCustomGridView::CreateSite() { return MakeOwned<TqvGridSite>(*this); }

std::unique_ptr<TqvCustomGridViewInfo> TqvCustomGridView::CreateTrialViewInfo() {
    std::unique_ptr<TqvCustomGridViewInfo> trial = CreateViewInfo();
    trial->is_trial_ = true;
    trial->calculated_for_ = view_info_->marks_;
    trial->CreateViewInfos();
    return trial;
}

// Any step may reach a handler that throws, and none may be left out.
void TqvCustomGridView::BeforeDestruction() {
    const WeakLink<TqvCustomGridView> master(site_ && IsClone() && IsOpen() ? MasterGridView() : nullptr);
    if (site_) {
        view_info_->MarkOutdated();
        controller_->Hints().HideHint();
        Guarded([this] { site_->FinishDragAndDrop(false); });
        Guarded([this] { controller_->SetCustomization(false); });
        data_controller_->Details().Clear();
        Guarded([this] { SetFocused(false); });
        if (level_ && !IsClone())
            Guarded([this] { level_->SetGridView(nullptr); });
        level_ = nullptr;
        Guarded([this] { SetControl(nullptr); });
        synchronizer_->Leave();
        if (repository_)
            repository_->RemoveView(*this);
        Release(site_);
        released_site_ = TakeReleased(*site_);
    }
    TqvControlChildComponent::BeforeDestruction();
    if (TqvGridControl* const grid = std::exchange(locked_grid_, {}).Get())
        grid->UnlockChanges();
    if (master) {  // it is still expanded, and gets a new clone
        master->ViewInfo().MarkOutdated();
        master->PostSizeChange();
    }
}

void TqvCustomGridView::Loaded() {
    TqvControlChildComponent::Loaded();
    RefreshSizes();
    data_controller_->FlushPendingNotifications();
    if (!IsReleased())
        UpdateControl();
}

void TqvCustomGridView::BeginUpdating() {
    BeginUpdate();
    TqvControlChildComponent::BeginUpdating();
}

void TqvCustomGridView::EndUpdating() {
    TqvControlChildComponent::EndUpdating();
    EndUpdate();
}

void TqvCustomGridView::SetName(const QString& name) {
    TqvControlChildComponent::SetName(name);
    GridDesigner(grid_).StructureChanged();
}

bool TqvCustomGridView::IsLoading() const { return Is(ComponentState::Loading); }

bool TqvCustomGridView::IsDestroying() const {
    if (IsReleased() || Is(ComponentState::Destroying))
        return true;
    const TqvCustomGridView* const master = data_controller_ ? MasterGridView() : nullptr;
    return master && !IsPattern() && master->IsDestroying();
}

// --- settings

void TqvCustomGridView::Assign(const TPersistent& source) {
    const auto* const view = dynamic_cast<const TqvCustomGridView*>(&source);
    if (!view)
        return TqvControlChildComponent::Assign(source);
    if (view == this)
        return;
    const Updating update(*this);
    AssignDataController(*view);
    AssignViewProperties(*view);
    AssignDataSettings(*view);
    synchronizer_->Changed();
}

void TqvCustomGridView::AssignDataController(const TqvCustomGridView& source) {
    data_controller_->Assign(source.DataController());
}

void TqvCustomGridView::AssignViewProperties(const TqvCustomGridView& source) {
    background_bitmaps_->Assign(source.BackgroundBitmaps());
    SetDragMode(source.DragMode());
    options_behavior_->Assign(source.OptionsBehavior());
    options_data_->Assign(source.OptionsData());
    options_selection_->Assign(source.OptionsSelection());
    options_view_->Assign(source.OptionsView());
    SetPopupMenu(source.PopupMenu());
    styles_->Assign(source.Styles());
    SetSynchronization(source.Synchronization());
    CopyHandlers(source, *this);
    UpdateControl();
}

void TqvCustomGridView::AssignEvents(TqvCustomGridView& source) {
    const std::vector<TPersistent*> parts = PartsWithEvents(), models = source.PartsWithEvents();
    for (std::size_t index = 0; index < std::min(parts.size(), models.size()); ++index)
        CopyHandlers(*models[index], *parts[index]);
}

DragMode TqvCustomGridView::DragMode() const { return site_->DragMode(); }

void TqvCustomGridView::SetDragMode(kwv::DragMode value) {
    if (DragMode() == value)
        return;
    site_->SetDragMode(value);
    Changed(TqvViewChangeKind::Properties);
}

TPopupMenu* TqvCustomGridView::PopupMenu() const { return site_->PopupMenu(); }

void TqvCustomGridView::SetPopupMenu(TPopupMenu* value) {
    if (PopupMenu() == value)
        return;
    site_->SetPopupMenu(value);
    Changed(TqvViewChangeKind::Properties);
}

// --- grid and level

TqvGridControl* TqvCustomGridView::Control() const { return grid_; }

void TqvCustomGridView::SetControl(TqvControl* control) {
    auto* grid = dynamic_cast<TqvGridControl*>(control);
    if (grid && (IsReleased() || grid->IsReleased()))
        grid = nullptr;
    if (grid == grid_)
        return;
    if (level_ && !IsClone() && level_->Control() && level_->Control() != grid)
        level_->SetGridView(nullptr);
    if (grid_)
        grid_->RemoveView(*this);
    grid_ = grid;
    TqvControlChildComponent::SetControl(grid);
    if (grid)
        grid->AddView(*this);
}

void TqvCustomGridView::SetLevel(TqvGridLevel* level) {
    const bool has_left_one = std::exchange(level_, level) != level && controller_->Customization();
    if (!IsVisible())
        view_info_->UpdateVisibility(false);
    if (has_left_one)
        Guarded([this] { controller_->SetCustomization(false); });
}

TComponent* TqvCustomGridView::GetParentComponent() const {
    return repository_ ? repository_ : TqvControlChildComponent::GetParentComponent();
}

void TqvCustomGridView::SetParentComponent(TComponent* value) {
    if (auto* const repository = dynamic_cast<TqvGridViewRepository*>(value))
        repository->AddView(*this);
    else
        TqvControlChildComponent::SetParentComponent(value);
}

TqvLookAndFeel* TqvCustomGridView::LookAndFeel() const { return grid_ ? &grid_->LookAndFeel() : nullptr; }

const TqvCustomLookAndFeelPainter& TqvCustomGridView::LookAndFeelPainter() const {
    return grid_ ? grid_->Painter() : StandardPainter();
}

bool TqvCustomGridView::IsMaster() const { return level_ && level_->HasVisibleItems(); }
bool TqvCustomGridView::IsDetail() const { return data_controller_->Details().IsDetailMode(); }
bool TqvCustomGridView::IsPattern() const { return data_controller_->Details().IsPattern(); }

bool TqvCustomGridView::IsDetailOf(const TqvCustomGridView& view) const {
    const TqvCustomGridView* const master = MasterGridView();
    return master && (master == &view || master->IsDetailOf(view));
}

TqvCustomGridView* TqvCustomGridView::MasterGridView() const {
    const TqvCustomDataController* const master = data_controller_->Details().GetMasterDataController();
    return master ? dynamic_cast<TqvCustomGridView*>(master->GetOwner()) : nullptr;
}

int TqvCustomGridView::MasterRecordIndex() const { return data_controller_->Details().GetMasterRecordIndex(); }

int TqvCustomGridView::MasterRowIndex() const {
    const int record = MasterRecordIndex();
    return record < 0 ? -1
                      : data_controller_->Details().GetMasterDataController()->GetRowIndexByRecordIndex(record, false);
}

bool TqvCustomGridView::IsVisible() const {
    if (IsDestroying() || !level_ || !level_->IsDisplayed() || IsPattern())
        return false;
    const TqvCustomGridView* const master = MasterGridView();
    return master ? master->IsVisible() && master->IsDetailVisible(*this) : !IsClone();
}

bool TqvCustomGridView::IsOpen() const {
    const TqvCustomGridView* const master = MasterGridView();
    return master ? master->IsDetailOpen(*this) : !IsClone();
}

// --- where things stand

TqvGridSite& TqvCustomGridView::Site() const {
    BringUpToDate();
    return *site_;
}

TqvCustomGridViewInfo& TqvCustomGridView::ViewInfo() const {
    BringUpToDate();
    return *view_info_;
}

// The handlers that sort and sum up records may ask too, while there are no rows to lay out.
void TqvCustomGridView::BringUpToDate() const {
    if (grid_ && data_controller_->IsInfoReady())
        grid_->BringUpToDate();
}

TqvGridHitTest TqvCustomGridView::GetHitTest(TPoint at) const { return ViewInfo().GetHitTest(at); }

// --- patterns and clones

bool TqvCustomGridView::IsClone() const { return synchronizer_->Pattern() != nullptr; }
TqvCustomGridView& TqvCustomGridView::PatternGridView() { return IsClone() ? *synchronizer_->Pattern() : *this; }
const std::vector<TqvCustomGridView*>& TqvCustomGridView::Clones() const { return synchronizer_->Clones(); }
bool TqvCustomGridView::Synchronization() const { return synchronizer_->IsOn(); }
void TqvCustomGridView::SetSynchronization(bool value) { synchronizer_->SetOn(value); }

Owned<TqvCustomGridView> TqvCustomGridView::CreateClone() const {
    if (create_same_)
        return Owned<TqvCustomGridView>(create_same_());
    if (!Class().Create())
        throw EComponentError(u"A view of the class %1 can't be cloned"_tr.arg(Class().Name()));
    return Owned<TqvCustomGridView>(static_cast<TqvCustomGridView*>(Class().Create()(nullptr)));
}

// --- focus

bool TqvCustomGridView::Focused() const { return grid_ && grid_->FocusedView() == this; }

void TqvCustomGridView::SetFocused(bool value) {
    if (grid_ && Focused() != value)
        grid_->SetFocusedView(value ? this : nullptr);
}

bool TqvCustomGridView::CanFocus() const {
    if (IsDestroying() || !level_ || !level_->Control() || !level_->IsVisibleWithParents() || IsPattern())
        return false;
    if (IsClone() && synchronizer_->Pattern()->IsReleased())  // with which it goes
        return false;
    return IsOpen() && (!MasterGridView() || MasterGridView()->CanFocus());
}

void TqvCustomGridView::StoreOrDropTyping() noexcept {
    Guarded([this] { LeavingFocus(); });
}

void TqvCustomGridView::FinishTyping() { MayRefuse() ? LeavingFocus() : StoreOrDropTyping(); }

void TqvCustomGridView::StoreBeforeClosing() { MayRefuse() ? StoreTyping() : StoreOrDropTyping(); }

bool TqvCustomGridView::IsControlFocused() const { return grid_ && !IsDesigning() && HasFocusedControl(); }

bool TqvCustomGridView::HasFocusedControl() const {
    return grid_ && (grid_->IsFocused() || controller_->IsFocused() || ControlHasWindow(site_, Desk::Get().Focus()));
}

bool TqvCustomGridView::AllowsTabStop() const { return grid_ && grid_->TabStop(); }

void TqvCustomGridView::UpdateTabStop(bool value) { site_->SetTabStop(value && AllowsTabStop()); }

void TqvCustomGridView::FocusedChanged(bool focused) {
    if (!focused)
        return controller_->ViewLostFocus();
    synchronizer_->CatchUp();
    data_controller_->BeforeViewRefresh();
    controller_->FocusChanged();
    if (const TqvCustomGridView* const master = Focused() ? MasterGridView() : nullptr)
        master->Controller().FocusedDetailChanged(*this);
}

}  // namespace kwv
