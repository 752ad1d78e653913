#include "library/editors/description/edit_repository.h"

#include "library/editors/description/edit_errors.h"
#include "library/editors/description/edit_strings.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

// Released by its start-up step, but not by exit(): the columns and editors that use it may still stand then.
Owned<TqvEditRepository>& DefaultRepository() {
    static auto& repository = *new Owned<TqvEditRepository>;
    return repository;
}

}  // namespace

// --- An item

const ClassInfo& TqvEditRepositoryItem::Info() {
    using Own = TqvEditRepositoryItem;
    static const ClassInfo info = Describe<Own>("TqvEditRepositoryItem", TComponent::Info())
                                      .Object("Properties", &Own::Properties)
                                      .Event("PropertiesEvents", &Own::PropertiesEvents);
    return info;
}

void TqvEditRepositoryItem::Initialize() {
    TComponent::Initialize();
    properties_ = CreateEditProperties(GetEditPropertiesClass(), this);
    properties_->OnPropertiesChanged = [this](TPersistent&) { ApplyPropertiesChange(); };
}

// A listener that fails doesn't keep the others from letting go.
void TqvEditRepositoryItem::BeforeDestruction() {
    TComponent::BeforeDestruction();
    while (!listeners_.empty()) {
        IqvEditRepositoryItemListener& listener = *listeners_.back();
        listeners_.pop_back();
        Guarded([&] { listener.ItemDestroying(*this); });
    }
    SetRepository(nullptr);
}

bool TqvEditRepositoryItem::IsPropertiesClassAccepted(const ClassInfo& properties_class) const {
    return properties_->Class().InheritsFrom(properties_class);
}

void TqvEditRepositoryItem::AttachListener(IqvEditRepositoryItemListener& listener) {
    if (!IsAttached(&listener))
        listeners_.push_back(&listener);
}

void TqvEditRepositoryItem::DetachListener(IqvEditRepositoryItemListener& listener) {
    std::erase(listeners_, &listener);
}

bool TqvEditRepositoryItem::IsAttached(const IqvEditRepositoryItemListener* listener) const {
    return std::ranges::find(listeners_, listener) != listeners_.end();
}

// Each listener may detach any other.
void TqvEditRepositoryItem::ApplyPropertiesChange() {
    const std::vector present(listeners_.rbegin(), listeners_.rend());
    for (IqvEditRepositoryItemListener* const listener : present)
        if (IsAttached(listener))
            listener->ItemPropertiesChanged(*this);
}

void TqvEditRepositoryItem::SetRepository(TqvEditRepository* value) {
    if (repository_ == value)
        return;
    if (repository_)
        std::erase(repository_->items_, this);
    repository_ = value;
    if (repository_)
        repository_->items_.push_back(this);
}

QString TqvEditRepositoryItem::GetBaseName() const {
    const QString kind = Class().Name().section(u"TqvEditRepository"_s, 1);
    return repository_ ? repository_->Name() + kind : kind;
}

TComponent* TqvEditRepositoryItem::GetParentComponent() const { return repository_; }

void TqvEditRepositoryItem::SetParentComponent(TComponent* parent) {
    if (!Is(ComponentState::Loading))
        SetRepository(dynamic_cast<TqvEditRepository*>(parent));
}

void TqvEditRepositoryItem::ReadState(const std::function<void()>& read, TComponent* parent) {
    TComponent::ReadState(read, parent);
    SetRepository(dynamic_cast<TqvEditRepository*>(parent));
}

bool IsRepositoryItemPropertiesMatch(TqvCustomEditProperties* own, const TqvEditRepositoryItem* item,
                                     TqvCustomEditProperties*& found) {
    if (!own || !item || found != &item->Properties() || !item->IsPropertiesClassAccepted(own->Class()))
        return false;
    found = own;
    return true;
}

// --- The repository

const ClassInfo& TqvEditRepository::Info() {
    static const ClassInfo info = Describe<TqvEditRepository>("TqvEditRepository", TComponent::Info());
    return info;
}

void TqvEditRepository::BeforeDestruction() {
    TComponent::BeforeDestruction();
    Clear();
}

TqvEditRepositoryItem& TqvEditRepository::Item(int index) const {
    CheckListIndex(index, Count());
    return *items_[index];
}

void TqvEditRepository::Clear() {
    while (!items_.empty()) {
        TqvEditRepositoryItem* const last = items_.back();
        last->SetRepository(nullptr);
        Release(last);
    }
}

TqvEditRepositoryItem& TqvEditRepository::MakeItemWithOwner(const ClassInfo& item_class, TComponent* owner) {
    if (!item_class.InheritsFrom(TqvEditRepositoryItem::Info()) || !item_class.Create())
        throw EqvEditError(EditString("qvSEditInvalidRepositoryItem"));
    auto& item = static_cast<TqvEditRepositoryItem&>(*item_class.Create()(owner));
    item.SetRepository(this);
    return item;
}

void TqvEditRepository::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    for (TqvEditRepositoryItem* const item : items_)
        if (item->Owner() == &root)
            report(*item);
}

TqvEditRepository& GetDefaultEditRepository() {
    if (!DefaultRepository())
        DefaultRepository() = MakeOwned<TqvEditRepository>();
    return *DefaultRepository();
}

void ReleaseDefaultEditRepository() { DefaultRepository().reset(); }

}  // namespace kwv
