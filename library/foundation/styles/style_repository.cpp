#include "library/foundation/styles/style_repository.h"

#include "library/foundation/styles/design_resolution.h"
#include "platform/objects/class_info.h"

namespace kwv {

TqvRepositoryItem::~TqvRepositoryItem() { SetRepository(nullptr); }

void TqvRepositoryItem::SetRepository(TqvStyleRepository* value) {
    if (repository_ == value)
        return;
    if (repository_)
        std::erase(repository_->items_, this);
    repository_ = value;
    if (value)
        value->items_.push_back(this);
}

TComponent* TqvRepositoryItem::GetParentComponent() const { return Repository(); }

void TqvRepositoryItem::SetParentComponent(TComponent* parent) {
    SetRepository(dynamic_cast<TqvStyleRepository*>(parent));
}

void TqvRepositoryItem::BeforeDestruction() {
    SetRepository(nullptr);
    TComponent::BeforeDestruction();
}

const ClassInfo& TqvStyleRepository::Info() {
    static const ClassInfo info = Describe<TqvStyleRepository>("TqvStyleRepository", TComponent::Info())
                                      .Field("Scalable", &TqvStyleRepository::Scalable, false);
    return info;
}

int TqvStyleRepository::ScaleToScreen(int length) const {
    return Scalable ? kwv::ScaleToScreen(length, pixels_per_inch_) : length;
}

void TqvStyleRepository::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    for (TqvRepositoryItem* item : items_)
        if (item->Owner() == &root)
            report(*item);
}

void TqvStyleRepository::DefineProperties(ExtraEntries& entries) { DefineDesignResolution(entries, pixels_per_inch_); }

void TqvStyleRepository::BeforeDestruction() {
    while (!items_.empty())
        Release(items_.back());  // which leaves the list first of all
    TComponent::BeforeDestruction();
}

}  // namespace kwv
