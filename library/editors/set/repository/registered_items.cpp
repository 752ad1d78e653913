#include "library/editors/set/repository/registered_items.h"

#include <limits>

namespace kwv {

TqvEditRegisteredRepositoryItems::~TqvEditRegisteredRepositoryItems() {
    for (const Entries* const entries : {&keyed_, &defaults_})
        for (const auto& [place, item] : *entries)
            item->DetachListener(*this);
}

TqvEditRepositoryItem* TqvEditRegisteredRepositoryItems::FindRepositoryItem(TypeKey key) const {
    const auto behind = keyed_.upper_bound({key, std::numeric_limits<int>::max()});
    const bool is_there = behind != keyed_.begin() && std::prev(behind)->first.first == key;
    return is_there ? std::prev(behind)->second : DefaultRepositoryItem();
}

TqvEditRepositoryItem* TqvEditRegisteredRepositoryItems::DefaultRepositoryItem() const {
    return defaults_.empty() ? nullptr : defaults_.begin()->second;
}

void TqvEditRegisteredRepositoryItems::Add(Entries& entries, Place place, TqvEditRepositoryItem& item) {
    if (item.IsReleased() || !entries.emplace(place, &item).second)
        return;
    item.AttachListener(*this);
    NotifyChanged();
}

void TqvEditRegisteredRepositoryItems::Remove(Entries& entries, Place place) {
    const auto removed = entries.extract(place);
    if (!removed)
        return;
    if (!Holds(*removed.mapped()))
        removed.mapped()->DetachListener(*this);
    NotifyChanged();
}

bool TqvEditRegisteredRepositoryItems::Holds(const TqvEditRepositoryItem& item) const {
    const auto has_it = [&](const auto& entry) { return entry.second == &item; };
    return std::ranges::any_of(keyed_, has_it) || std::ranges::any_of(defaults_, has_it);
}

void TqvEditRegisteredRepositoryItems::ItemDestroying(TqvEditRepositoryItem& sender) {
    for (Entries* const entries : {&keyed_, &defaults_})
        std::erase_if(*entries, [&](const auto& entry) { return entry.second == &sender; });
    NotifyChanged();
}

TqvEditDataRegisteredRepositoryItems& GetEditDataRegisteredRepositoryItems() {
    static TqvEditDataRegisteredRepositoryItems items;
    return items;
}

}  // namespace kwv
