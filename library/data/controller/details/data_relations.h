// The kinds of details that the records of a data controller have, such as the levels below a level of a grid. Each
// kind has a pattern: a data controller without a record, which says what the details of every record are like.
#pragma once

#include "platform/base/change_lock.h"
#include "platform/objects/persistent.h"

#include <memory>
#include <vector>

namespace kwv {

class TqvCustomDataController;
class TqvCustomDataRelationList;

class TqvCustomDataRelation : public Linkable {
public:
    TqvCustomDataRelation(TqvCustomDataRelationList& relations, TPersistent* item)
        : Item(item), relations_(relations) {}

    TPersistent* const Item;

    int Index() const;
    TqvCustomDataController& GetMasterDataController() const;
    TqvCustomDataController* Pattern() const { return pattern_.Get(); }  // null: there are no such details now

private:
    friend class DataDetails;
    void SetPattern(TqvCustomDataController* pattern);

    TqvCustomDataRelationList& relations_;
    WeakLink<TqvCustomDataController> pattern_;
};

class TqvCustomDataRelationList {
public:
    TqvCustomDataRelationList(TqvCustomDataController& controller, std::function<void()> changed)
        : Controller(controller), changes_(std::move(changed)) {}

    TqvCustomDataController& Controller;

    int Count() const { return int(relations_.size()); }
    TqvCustomDataRelation& operator[](int index) const { return *relations_.at(std::size_t(index)); }
    TqvCustomDataRelation* FindByItem(const TPersistent* item) const;  // null

    TqvCustomDataRelation& AddRelation(TPersistent* item);
    void RemoveRelation(TqvCustomDataRelation& relation);  // and destroys it
    void MoveRelation(int from, int to);
    // For the same items, in their order and without their patterns. Those that are there already stay.
    void AssignRelations(const TqvCustomDataRelationList& source);

    void BeginUpdate() { changes_.BeginUpdate(); }
    void EndUpdate() { changes_.EndUpdate(); }

private:
    friend class TqvCustomDataRelation;

    std::vector<std::unique_ptr<TqvCustomDataRelation>> relations_;
    ChangeLock changes_;
};

}  // namespace kwv
