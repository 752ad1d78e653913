#include "library/data/controller/details/data_relations.h"

#include "library/data/controller/data_controller.h"

namespace kwv {

int TqvCustomDataRelation::Index() const {
    const auto& all = relations_.relations_;
    return int(std::ranges::find(all, this, &std::unique_ptr<TqvCustomDataRelation>::get) - all.begin());
}

TqvCustomDataController& TqvCustomDataRelation::GetMasterDataController() const { return relations_.Controller; }

void TqvCustomDataRelation::SetPattern(TqvCustomDataController* pattern) {
    pattern_ = pattern;
    relations_.changes_.Changed();
}

// ---- the list ----

TqvCustomDataRelation* TqvCustomDataRelationList::FindByItem(const TPersistent* item) const {
    const auto found =
        std::ranges::find_if(relations_, [item](const auto& relation) { return relation->Item == item; });
    return found == relations_.end() ? nullptr : found->get();
}

TqvCustomDataRelation& TqvCustomDataRelationList::AddRelation(TPersistent* item) {
    TqvCustomDataRelation& added = *relations_.emplace_back(std::make_unique<TqvCustomDataRelation>(*this, item));
    changes_.Changed();
    return added;
}

void TqvCustomDataRelationList::RemoveRelation(TqvCustomDataRelation& relation) {
    relations_.erase(relations_.begin() + relation.Index());
    changes_.Changed();
}

void TqvCustomDataRelationList::MoveRelation(int from, int to) {
    CheckListIndex(from, Count());
    CheckListIndex(to, Count());
    std::unique_ptr<TqvCustomDataRelation> moved = std::move(relations_[std::size_t(from)]);
    relations_.erase(relations_.begin() + from);
    relations_.insert(relations_.begin() + to, std::move(moved));
    changes_.Changed();
}

void TqvCustomDataRelationList::AssignRelations(const TqvCustomDataRelationList& source) {
    const Updating update(*this);
    auto known = std::exchange(relations_, {});
    for (const auto& relation : source.relations_) {
        const auto found = std::ranges::find(known, relation->Item, [](const auto& one) { return one->Item; });
        if (found == known.end()) {
            AddRelation(relation->Item);
            continue;
        }
        relations_.push_back(std::move(*found));
        known.erase(found);
    }
    changes_.Changed();
}

}  // namespace kwv
