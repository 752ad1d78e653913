#include "library/grid/control/grid_level.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/synchronization.h"
#include "library/grid/view/grid_strings.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/late_object.h"
#include "platform/base/change_lock.h"
#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"

#include <algorithm>

namespace kwv {

namespace {

DataDetails& DetailsOf(const TqvCustomGridView& view) { return view.DataController().Details(); }

}  // namespace

const ClassInfo& TqvGridLevel::Info() {
    using T = TqvGridLevel;
    static const ClassInfo info = Describe<T>("TqvGridLevel", TComponent::Info())
                                      .Property("Caption", &T::Caption, &T::SetCaption)
                                      .Reference("GridView", &T::GridView, &T::SetGridView)
                                      .Property("ImageIndex", &T::ImageIndex, &T::SetImageIndex, -1)
                                      .Property("MaxDetailHeight", &T::MaxDetailHeight, &T::SetMaxDetailHeight, 0)
                                      .Object("Options", &T::Options)
                                      .Object("Styles", &T::Styles)
                                      .Property("Visible", &T::Visible, &T::SetVisible, true)
                                      .Event("StylesEvents", &T::StylesEvents)
                                      .Event("OnGetGridView", &T::OnGetGridView);
    return info;
}

TqvGridLevel::TqvGridLevel(TComponent* owner) : TComponent(owner) {}

TqvGridLevel::~TqvGridLevel() = default;

void TqvGridLevel::Initialize() {
    TComponent::Initialize();
    options_ = CreateOptions();
    styles_ = CreateStyles();
}

std::unique_ptr<TqvGridLevelOptions> TqvGridLevel::CreateOptions() {
    return std::make_unique<TqvGridLevelOptions>(*this);
}

std::unique_ptr<TqvGridLevelStyles> TqvGridLevel::CreateStyles() { return std::make_unique<TqvGridLevelStyles>(*this); }

void TqvGridLevel::BeforeDestruction() {
    Guarded([this] { GridDesigner(control_).Unselect(*this); });
    TComponent::BeforeDestruction();
    while (!items_.empty()) {
        TqvGridLevel& last = *items_.back();
        Release(&last);
        Guarded([&] { RemoveItem(last); });  // one whose own Release has led here is still there
    }
    Guarded([this] { SetGridView(nullptr); });
    if (parent_)
        parent_->RemoveItem(*this);
    control_ = nullptr;
}

void TqvGridLevel::Changed() {
    if (control_)
        control_->LevelsChanged();
    GridDesigner(control_).StructureChanged();
}

void TqvGridLevel::SetName(const QString& name) {
    TComponent::SetName(name);
    GridDesigner(control_).StructureChanged();
}

// --- the tree

bool TqvGridLevel::IsRoot() const { return control_ && !parent_; }

TqvGridLevel* TqvGridLevel::CreateLevel(TComponent* owner) const { return Create<TqvGridLevel>(owner); }

TqvGridLevel& TqvGridLevel::Add() {
    TqvGridLevel& level = *CreateLevel(control_ ? control_->OwnerOfParts() : Owner());
    AddItem(level);
    return level;
}

void TqvGridLevel::AddItem(TqvGridLevel& level) {
    for (const TqvGridLevel* above = this; above; above = above->parent_)
        if (above == &level || level.IsRoot())
            throw EComponentError(GridString("sqvGridRecursiveLevels"));
    if (level.parent_ == this)
        return;
    if (level.parent_)
        level.parent_->RemoveItem(level);
    if (IsReleased() || level.IsReleased() || level.parent_)
        return;
    WithChangesLocked([&] {
        const int old_count = VisibleCount();
        items_.push_back(&level);
        level.parent_ = this;
        level.SetControl(control_);
        AddDataRelation(level);
        level.UpdateDataRelation();
        ChildVisibilityChanged(level, old_count);
        if (IsRoot() && !control_->ActiveLevel())
            control_->SetActiveLevel(nullptr);
        Changed();
    });
}

void TqvGridLevel::RemoveItem(TqvGridLevel& level) {
    if (level.parent_ != this)
        return;
    level.LeavingFocus();
    if (level.parent_ != this)
        return;
    WithChangesLocked([&] {
        const int old_count = VisibleCount();
        std::erase(items_, &level);
        level.parent_ = nullptr;
        level.SetControl(nullptr);
        if (control_)
            control_->LevelLeft(level);
        RemoveDataRelation(level);
        ChildVisibilityChanged(level, old_count);
        Changed();
    });
}

// The views stay with their grid when the level leaves it.
void TqvGridLevel::SetControl(TqvGridControl* control) {
    control_ = control;
    if (view_ && control)
        view_->SetControl(control);
    for (TqvGridLevel* const child : std::vector(items_))
        child->SetControl(control);
}

void TqvGridLevel::WithChangesLocked(const std::function<void()>& work) const {
    if (!control_)
        return work();
    const Updating lock(*control_);
    work();
}

TqvGridLevel& TqvGridLevel::Item(int index) const {
    CheckListIndex(index, Count());
    return *items_[std::size_t(index)];
}

std::vector<TqvGridLevel*> TqvGridLevel::VisibleItems() const {
    std::vector<TqvGridLevel*> visible;
    std::ranges::copy_if(items_, std::back_inserter(visible), &TqvGridLevel::Visible);
    return visible;
}

int TqvGridLevel::VisibleCount() const { return int(std::ranges::count_if(items_, &TqvGridLevel::Visible)); }

TqvGridLevel* TqvGridLevel::GetFirstVisibleItem() const {
    const auto first = std::ranges::find_if(items_, &TqvGridLevel::Visible);
    return first == items_.end() || (control_ && control_->Is(ComponentState::Destroying)) ? nullptr : *first;
}

int TqvGridLevel::Index() const {
    return parent_ ? int(std::ranges::find(parent_->items_, this) - parent_->items_.begin()) : -1;
}

void TqvGridLevel::SetIndex(int index) {
    if (!parent_)
        return;
    index = std::clamp(index, 0, parent_->Count() - 1);
    if (index == Index())
        return;
    std::erase(parent_->items_, this);
    parent_->items_.insert(parent_->items_.begin() + index, this);
    if (relation_)
        DetailsOf(*parent_->view_).Relations.MoveRelation(relation_->Index(), index);
    Changed();
}

void TqvGridLevel::ChildVisibilityChanged(TqvGridLevel& child, int old_count) {
    if (!view_ || view_->IsDestroying() || VisibleCount() == old_count)
        return;
    std::vector<TqvCustomGridView*> views = view_->Synchronizer().Clones();
    views.insert(views.begin(), view_);
    for (TqvCustomGridView* const view : views)
        view->DetailLevelsChanged(child, old_count, VisibleCount());
}

// --- relations: each level below a view has one in that view's data controller, in the order of the levels

void TqvGridLevel::AddDataRelation(TqvGridLevel& child) {
    if (view_)
        child.relation_ = DetailsOf(*view_).Relations.AddRelation(&child);
}

void TqvGridLevel::RemoveDataRelation(TqvGridLevel& child) {
    if (TqvCustomDataRelation* const relation = std::exchange(child.relation_, {}).Get())
        relation->GetMasterDataController().Details().Relations.RemoveRelation(*relation);
    child.UpdateDataRelation();
}

// Only the view of a visible top level shows records. Any other one is a pattern.
void TqvGridLevel::UpdateDataRelation() {
    if (view_ && !view_->IsDestroying())
        DetailsOf(*view_).SetPatternRelation(is_visible_ ? relation_.Get() : nullptr, !is_visible_ || !IsTop());
}

// --- the view

void TqvGridLevel::SetGridView(TqvCustomGridView* view) {
    if (view == view_ || (view && (IsReleased() || view->IsReleased())))
        return;
    LeavingFocus();
    if (view && view->Level())
        view->Level()->SetGridView(nullptr);
    WithChangesLocked([&] {
        const bool was_focused = view_ && view_->Focused();
        DetachView();
        if (view && !view->IsReleased() && !view->Level() && !view_ && !IsReleased())
            AttachView(*view);
        Changed();
        if (!control_)
            return;
        if (view_ && (was_focused || !control_->FocusedView()))
            view_->SetFocused(true);
        if (control_)
            control_->CheckFocusedView();
    });
}

void TqvGridLevel::DetachView() {
    TqvCustomGridView* const view = std::exchange(view_, nullptr);
    if (!view)
        return;
    view->SetLevel(nullptr);
    for (TqvGridLevel* const child : std::vector(items_))
        RemoveDataRelation(*child);
    DetailsOf(*view).SetPatternRelation(nullptr, true);
    if (view->Repository() && !view->Level())
        view->SetControl(nullptr);
}

void TqvGridLevel::AttachView(TqvCustomGridView& view) {
    if (control_)
        view.SetControl(control_);
    const Updating update(view);
    view_ = &view;
    view.SetLevel(this);
    UpdateDataRelation();
    for (TqvGridLevel* const child : std::vector(items_)) {
        AddDataRelation(*child);
        child->UpdateDataRelation();
    }
    if (!view.IsLoading())
        view.UpdateControl();
}

// The clone has the levels below this one as its details, whichever view is its pattern. Those levels have relations
// only while this one has a view.
Owned<TqvCustomGridView> TqvGridLevel::CreateLinkObject(TqvCustomDataRelation& relation, int record) {
    const KeepLateObjects keep;
    const WeakLink<TqvCustomDataRelation> wanted(relation);
    TqvCustomGridView* chosen = view_;
    if (OnGetGridView) {
        TqvCustomDataController& data = relation.GetMasterDataController();
        TqvCustomGridViewData& rows = static_cast<TqvCustomGridView*>(data.GetOwner())->ViewData();
        CallHandler(OnGetGridView, *this,
                    rows.GetRecordByKind(TqvGridRecordKind::Normal, data.GetRowIndexByRecordIndex(record, false)),
                    chosen);
    }
    if (!chosen || chosen->IsDestroying())
        return nullptr;
    const WeakLink<TqvCustomGridView> pattern(chosen->PatternGridView());
    const auto is_possible = [&] { return wanted && pattern && control_ && is_visible_ && !IsReleased(); };
    if (!is_possible())
        return nullptr;

    Owned<TqvCustomGridView> clone = pattern->CreateClone();
    clone->Synchronizer().BecomeCloneOf(*pattern, *control_, [&] {
        if (!is_possible())
            return;
        clone->SetLevel(this);
        DetailsOf(*clone).Relations.AssignRelations(DetailsOf(view_ ? *view_ : *pattern).Relations);
        DetailsOf(*clone).SetMasterRelation(&relation, record);
    });
    return is_possible() ? std::move(clone) : nullptr;
}

void TqvGridLevel::LeavingFocus() {
    TqvCustomGridView* const focused = control_ ? control_->FocusedView() : nullptr;
    const TqvGridLevel* level = focused ? focused->Level() : nullptr;
    while (level && level != this)
        level = level->parent_;
    if (level && focused != view_)
        focused->StoreBeforeClosing();
    if (view_)
        view_->FinishTyping();
}

// --- whether it is shown

bool TqvGridLevel::Active() const { return control_ && control_->ActiveLevel() == this; }

void TqvGridLevel::SetActive(bool value) {
    if (Active() != value && IsTop())
        control_->SetActiveLevel(value ? this : nullptr);
}

void TqvGridLevel::SetVisible(bool value) {
    if (is_visible_ == value)
        return;
    if (!value)
        LeavingFocus();
    WithChangesLocked([&] {
        const int old_count = parent_ ? parent_->VisibleCount() : 0;
        is_visible_ = value;
        if (value)
            UpdateDataRelation();
        if (parent_)
            parent_->ChildVisibilityChanged(*this, old_count);
        if (!value || (control_ && !control_->ActiveLevel()))
            SetActive(value);
        Changed();
        if (control_)
            control_->CheckFocusedView();
        if (!value)
            UpdateDataRelation();
    });
}

bool TqvGridLevel::IsVisibleWithParents() const {
    return is_visible_ && !IsReleased() && (!parent_ || parent_->IsVisibleWithParents());
}

bool TqvGridLevel::IsDisplayed() const {
    if (!is_visible_ || (IsTop() && !Active()))
        return false;
    return parent_ ? parent_->IsDisplayed() : IsRoot();
}

// --- settings

void TqvGridLevel::SetCaption(const QString& value) {
    if (std::exchange(caption_, value) != value)
        Changed();
}

QString TqvGridLevel::GetDisplayCaption() const {
    return StripLevelCaptionHotkeys ? ParseAccelerator(caption_).Text : caption_;
}

void TqvGridLevel::SetImageIndex(int value) {
    value = std::max(value, -1);
    if (std::exchange(image_index_, value) != value)
        Changed();
}

void TqvGridLevel::SetMaxDetailHeight(int value) {
    value = std::max(value, 0);
    if (std::exchange(max_detail_height_, value) != value)
        Changed();
}

int TqvGridLevel::CheckHeight(int height) const {
    return std::max(max_detail_height_ > 0 ? std::min(height, max_detail_height_) : height, 0);
}

// --- the stored form

void TqvGridLevel::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    TComponent::GetChildren(report, root);
    for (TqvGridLevel* const child : items_)
        if (child->Owner() == &root)
            report(*child);
}

TComponent* TqvGridLevel::GetParentComponent() const {
    if (IsTop())
        return control_;
    return parent_;
}

void TqvGridLevel::SetParentComponent(TComponent* value) {
    if (const auto* const grid = dynamic_cast<TqvGridControl*>(value))
        grid->Levels().AddItem(*this);
    else if (auto* const level = dynamic_cast<TqvGridLevel*>(value))
        level->AddItem(*this);
}

void TqvGridLevel::SetChildOrder(TComponent& child, int order) {
    if (auto* const level = dynamic_cast<TqvGridLevel*>(&child))
        level->SetIndex(order);
}

}  // namespace kwv
