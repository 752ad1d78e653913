#include "platform/objects/component.h"

#include "platform/base/erase_from_back.h"
#include "platform/base/guard.h"
#include "platform/objects/class_info.h"
#include "platform/objects/inner_loop.h"
#include "platform/objects/released.h"

#include <cstdlib>
#include <cxxabi.h>
#include <unordered_set>

namespace kwv {

namespace {

bool IsIdentifier(const QString& text) {
    return !text.isEmpty() && !text[0].isDigit() &&
           std::ranges::all_of(text, [](QChar c) { return c.isLetter() || c.isDigit() || c == u'_'; });
}

// Those that are gone leave, and those that are there twice stay once.
void Tidy(std::vector<WeakLink<TComponent>>& listeners) {
    std::unordered_set<const TComponent*> seen;
    std::erase_if(listeners, [&](const auto& link) { return !link || !seen.insert(link.Get()).second; });
}

}  // namespace

const ClassInfo& TComponent::Info() {
    static const ClassInfo info = Describe<TComponent>("TComponent", TPersistent::Info())
                                      .Property("Tag", &TComponent::Tag, &TComponent::SetTag, 0);
    return info;
}

TComponent::TComponent(TComponent* owner) {
    NoteMade(*this);
    if (owner)
        owner->InsertComponent(*this);
}

// Whatever Create didn't make (a member, or one whose constructor threw) says goodbye only here.
TComponent::~TComponent() {
    Q_ASSERT_X(!is_created_ || is_released_, "~TComponent", "A component was deleted. Use Release.");
    is_released_ = true;
    SayGoodbye();
    NoteFreed(*this);
}

// --- Owner and names

TComponent* TComponent::FindComponent(const QString& name) const { return by_name_.value(name.toCaseFolded()); }

void TComponent::InsertComponent(TComponent& component) {
    if (component.owner_ == this)
        return;
    ValidateRename(component, component.name_);
    if (component.owner_)
        component.owner_->RemoveComponent(component);
    components_.push_back(&component);
    component.owner_ = this;
    IndexName(component);
    if (Is(ComponentState::Designing))
        component.SetDesigning(true);
    Notification(component, Operation::Insert);
}

void TComponent::RemoveComponent(TComponent& component) {
    if (component.owner_ != this)
        return;
    RemoveFromIndex(component);
    EraseFromBack(components_, &component);
    component.owner_ = nullptr;
    Notification(component, Operation::Remove);
}

void TComponent::IndexName(TComponent& component) {
    if (!component.name_.isEmpty())
        by_name_.insert(component.name_.toCaseFolded(), &component);
}

void TComponent::RemoveFromIndex(const TComponent& component) {
    if (FindComponent(component.name_) == &component)
        by_name_.remove(component.name_.toCaseFolded());
}

void TComponent::SetName(const QString& name) {
    if (name_ == name)
        return;
    if (!name.isEmpty() && !IsIdentifier(name))
        throw EComponentError(u"\"%1\" is not a valid component name"_tr.arg(name));
    if (!owner_) {
        name_ = name;
        return;
    }
    owner_->ValidateRename(*this, name);
    owner_->RemoveFromIndex(*this);
    name_ = name;
    owner_->IndexName(*this);
}

void TComponent::ValidateRename(TComponent& component, const QString& new_name) {
    const TComponent* const other = FindComponent(new_name);
    if (other && other != &component)
        throw EComponentError(u"There is already a component named %1"_tr.arg(new_name));
}

void TComponent::SetStateOfTree(ComponentState state, bool on) {
    SetState(state, on);
    for (TComponent* component : components_)
        component->SetStateOfTree(state, on);
}

// --- Who hears of a death

// Many controls may share one menu, so the list is only searched before it grows.
void TComponent::FreeNotification(TComponent& listener) {
    if (is_released_)
        return;
    if (free_notifies_.size() == free_notifies_.capacity()) {
        Tidy(free_notifies_);
        free_notifies_.reserve(2 * free_notifies_.size() + 1);
    }
    free_notifies_.emplace_back(listener);
}

void TComponent::RemoveFreeNotification(TComponent& listener) {
    std::erase_if(free_notifies_, [&](const auto& link) { return !link || link == &listener; });
}

// --- Begin and end

void RefuseForgottenCall(const std::type_info& its_class, const char* operation) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(its_class.name(), nullptr, nullptr, nullptr), &std::free);
    throw EInvalidOperation(u"%1 overrides %2 and doesn't call the inherited one"_tr.arg(
        QString::fromUtf8(name ? name.get() : its_class.name()), QString::fromLatin1(operation)));
}

void TComponent::Begin() {
    is_created_ = true;
    Initialize();
    if (!is_initialized_)
        RefuseForgottenCall(typeid(*this), "Initialize");
}

void TComponent::BeforeDestruction() {
    SetStateOfTree(ComponentState::Destroying, true);
    CutLinks();
}

// Handlers may throw, release others, and release the owner: each step looks at what is left.
void TComponent::SayGoodbye() {
    TComponent::BeforeDestruction();  // once more: an override may have thrown before it came to this
    Tidy(free_notifies_);
    while (!free_notifies_.empty()) {
        const WeakLink<TComponent> listener = free_notifies_.back();
        free_notifies_.pop_back();
        if (listener)
            Guarded([&] { listener->Notification(*this, Operation::Remove); });
    }
    while (!components_.empty()) {
        TComponent& last = *components_.back();
        if (last.is_released_)
            Guarded([&] { RemoveComponent(last); });  // whoever began to release it waits for us, and will finish
        else
            last.End(is_freed_late_);
    }
    if (owner_)
        Guarded([&] { owner_->RemoveComponent(*this); });
}

void TComponent::End(bool owner_is_freed_late) {
    is_released_ = true;
    is_freed_late_ = owner_is_freed_late || IsFreedLate();
    std::optional<KeepReleased> keep;  // only for these: other components may live in other threads
    if (is_freed_late_)
        keep.emplace();
    Guarded([this] {
        BeforeDestruction();
        if (!Is(ComponentState::Destroying))
            RefuseForgottenCall(typeid(*this), "BeforeDestruction");
    });
    SayGoodbye();
    Guarded([this] { AfterLeaving(); });
    MarkAsLeft();
    if (!is_created_)
        return;
    if (is_freed_late_)
        FreeLater(*this);
    else
        delete this;
}

void Release(TComponent* component) {
    if (component && !component->is_released_)
        component->End(false);
}

// --- The stored form

void TComponent::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    if (this != &root)
        return;
    for (TComponent* component : components_)
        if (component->is_created_ && !component->HasParent())  // a member comes with its class
            report(*component);
}

void TComponent::ReadState(const std::function<void()>& read, TComponent*) { read(); }

void TComponent::Loaded() { SetState(ComponentState::Loading, false); }

void TComponent::LoadingFailed() {
    SetState(ComponentState::Loading, false);
    SetState(ComponentState::Reading, false);
}

}  // namespace kwv
