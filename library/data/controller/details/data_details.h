// What hangs below the records of a data controller: whether a record shows its details, which kind of them, and the
// objects that show them. They are made when they are first asked for, and go with their record or their relation.
// Other relations may come, go and change places beside them.
//
// A controller can also hang below a record itself, or be the pattern for all controllers that do.
#pragma once

#include "library/data/controller/details/data_relations.h"
#include "library/data/controller/held_record.h"
#include "platform/objects/component.h"

namespace kwv {

class DataDetails {
public:
    explicit DataDetails(TqvCustomDataController& controller);
    ~DataDetails();

    TqvCustomDataRelationList Relations;

    // ---- below its records ----

    bool IsDetailExpanded(int record) const;
    bool ChangeDetailExpanding(int record, bool expanded);  // whether it is so now
    void CollapseDetails();
    std::vector<int> ExpandedRecords() const;
    int GetActiveRelationIndex(int record) const;  // −1: no details are possible
    void ChangeActiveRelationIndex(int record, int relation);
    TComponent* GetDetailLinkObject(int record, int relation);   // null
    TComponent* FindLinkObject(int record, int relation) const;  // only if it is there already
    bool HasDetailLinkObject(int record) const;
    // Whether there are records in the object that shows them. Without such an object the source says so, once for each
    // record, until that or some details change.
    bool HasDetailChildren(int record, int relation) const;
    void ResetDetails(const TPersistent* item);  // all objects of this kind are made anew
    void Clear();                                // releases all objects, and collapses all records
    void ForgetAnswers(int record = -1);         // of the source, about that record or all

    // ---- below a record of another controller ----

    void SetPatternRelation(TqvCustomDataRelation* relation, bool is_pattern);
    void SetMasterRelation(TqvCustomDataRelation* relation, int record);  // −1: as its pattern
    TqvCustomDataRelation* GetMasterRelation() const { return master_relation_.Get(); }
    bool IsDetailMode() const { return bool(master_relation_); }
    TqvCustomDataController* GetMasterDataController() const {
        return master_relation_ ? &master_relation_->GetMasterDataController() : nullptr;
    }
    int GetMasterRecordIndex() const;
    // Whether the record that it was put below has been deleted, or one further up. So its own records are gone too,
    // also from a record source.
    bool HasLostMaster() const;
    bool IsPattern() const { return master_record_ == -1; }
    const TqvCustomDataController& PatternController() const;  // itself, if it is none's detail

    // Which records stand below another one can't be said while a source is changing those above: their numbers may be
    // others now. True: the own records are loaded when the masters know theirs.
    bool AwaitMasters();
    // Loads what has waited for this controller. Answers whether that is still there.
    bool LoadWaiting();

private:
    friend class TqvCustomDataController;
    class LinkObject;
    struct OfRecord;
    using Records = std::vector<std::unique_ptr<OfRecord>>;

    OfRecord* Find(int record) const;  // null
    OfRecord& FindOrAdd(int record);
    bool HasPattern(const TPersistent* item) const;                 // the relation of this item
    TqvCustomDataController* ControllerOf(TComponent* link) const;  // null
    std::vector<WeakLink<TqvCustomDataController>> Below(const TPersistent* item = nullptr) const;
    TComponent* MakeLinkObject(int record, int relation);
    bool PrepareOwnChange();
    void PrepareDetailControllers();
    void RelationsChanged();
    void ReleaseUnrelated();
    void PassRelationsOn(const TPersistent* item, const TqvCustomDataRelationList& relations);
    void RecordsMoved(const RecordShift& shift);
    void DetailChanged();

    TqvCustomDataController& controller_;
    Records records_;  // in their order, without those that never had details
    struct Answer {
        int Record, Relation;
        bool HasDetails;
    };
    mutable std::vector<Answer> answers_;  // of the source, ordered by record and relation
    bool is_making_ = false;
    std::vector<WeakLink<TqvCustomDataController>> waiting_;  // below its records, at any depth
    WeakLink<TqvCustomDataRelation> master_relation_;
    HeldRecord master_record_;  // below which it was put; −1: it is a pattern; NoRecord: it has gone, or there was none
};

}  // namespace kwv
