#include "library/data/controller/details/data_details.h"

#include "library/data/controller/data_controller.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"

namespace kwv {

// Releases its object as Owned does, but somebody else may have done so before.
class DataDetails::LinkObject {
public:
    explicit LinkObject(Owned<TComponent> object = {}) : object_(object.release()) {}
    LinkObject(LinkObject&& other) noexcept : object_(std::exchange(other.object_, {})) {}
    LinkObject& operator=(LinkObject other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }
    ~LinkObject() { Release(Get()); }

    TComponent* Get() const { return object_.Get(); }

private:
    WeakLink<TComponent> object_;
};

struct DataDetails::OfRecord : Linkable {
    struct Link {
        const TPersistent* Item;  // of its relation
        LinkObject Object;
    };

    int Record = 0;
    bool IsExpanded = false;
    const TPersistent* ActiveItem = nullptr;  // of the relation that it shows; null: none was chosen
    std::vector<Link> Links;                  // those that have been asked for
};

namespace {

// Below this controller, at any depth. null
TqvCustomDataController* FindPattern(const TqvCustomDataController& master, const TPersistent* item) {
    const TqvCustomDataRelationList& relations = master.Details().Relations;
    if (const TqvCustomDataRelation* const relation = relations.FindByItem(item))
        return relation->Pattern();
    for (int i = 0; i < relations.Count(); ++i)
        if (const TqvCustomDataController* const pattern = relations[i].Pattern())
            if (TqvCustomDataController* const found = FindPattern(*pattern, item))
                return found;
    return nullptr;
}

TqvCustomDataController& RootOf(TqvCustomDataController& controller) {
    const TqvCustomDataRelation* const relation = controller.Details().GetMasterRelation();
    return relation ? RootOf(relation->GetMasterDataController()) : controller;
}

}  // namespace

DataDetails::DataDetails(TqvCustomDataController& controller)
    : Relations(controller, [this] { RelationsChanged(); }), controller_(controller) {}

DataDetails::~DataDetails() { Clear(); }

// ---- the details of a record ----

DataDetails::OfRecord* DataDetails::Find(int record) const {
    controller_.CheckRecord(record);
    const auto found = std::ranges::lower_bound(records_, record, {}, [](const auto& one) { return one->Record; });
    return found != records_.end() && (*found)->Record == record ? found->get() : nullptr;
}

DataDetails::OfRecord& DataDetails::FindOrAdd(int record) {
    if (OfRecord* const known = Find(record))
        return *known;
    auto added = std::make_unique<OfRecord>();
    added->Record = record;
    const auto place = std::ranges::upper_bound(records_, record, {}, [](const auto& one) { return one->Record; });
    return **records_.insert(place, std::move(added));
}

bool DataDetails::IsDetailExpanded(int record) const {
    const OfRecord* const details = Find(record);
    return details && details->IsExpanded && GetActiveRelationIndex(record) >= 0;
}

bool DataDetails::ChangeDetailExpanding(int record, bool expanded) {
    if (IsDetailExpanded(record) == expanded)
        return true;
    if (GetActiveRelationIndex(record) < 0)
        return false;
    const WeakLink<OfRecord> details(FindOrAdd(record));  // a handler may move or delete the record
    if (!PrepareOwnChange() || !details || !controller_.CanChangeDetailExpanding(details->Record, expanded) || !details)
        return false;
    details->IsExpanded = expanded;
    if (const int shown = GetActiveRelationIndex(details->Record); shown >= 0)
        details->ActiveItem = Relations[shown].Item;
    controller_.Change(ViewChange::Layout);
    if (!details)
        return false;
    (expanded ? controller_.OnDetailExpanded : controller_.OnDetailCollapsed)(controller_, details->Record);
    return true;
}

void DataDetails::CollapseDetails() {
    if (!PrepareOwnChange())
        return;
    std::vector<LinkObject> gone;  // last, when all are collapsed
    for (const auto& details : records_) {
        details->IsExpanded = false;
        if (controller_.ReleasesDetailsOnCollapseAll())
            for (OfRecord::Link& link : std::exchange(details->Links, {}))
                gone.push_back(std::move(link.Object));
    }
    controller_.Change(ViewChange::Layout);
}

std::vector<int> DataDetails::ExpandedRecords() const {
    std::vector<int> expanded;
    for (const auto& details : records_)
        if (details->IsExpanded)
            expanded.push_back(details->Record);
    return expanded;
}

bool DataDetails::HasPattern(const TPersistent* item) const {
    const TqvCustomDataRelation* const relation = PatternController().Details().Relations.FindByItem(item);
    return relation && relation->Pattern();
}

// The one that was chosen, or else the first that has a pattern.
int DataDetails::GetActiveRelationIndex(int record) const {
    const OfRecord* const details = Find(record);
    const TqvCustomDataRelation* const active = details ? Relations.FindByItem(details->ActiveItem) : nullptr;
    const int chosen = active ? active->Index() : controller_.GetDefaultActiveRelationIndex();
    const TqvCustomDataRelationList& patterns = PatternController().Details().Relations;
    const int count = std::min(patterns.Count(), Relations.Count());
    if (count > 0 && patterns[std::clamp(chosen, 0, count - 1)].Pattern())
        return std::clamp(chosen, 0, count - 1);
    for (int i = 0; i < count; ++i)
        if (patterns[i].Pattern())
            return i;
    return -1;
}

void DataDetails::ChangeActiveRelationIndex(int record, int relation) {
    const int before = GetActiveRelationIndex(record);
    if (before < 0 || before == relation)
        return;
    const WeakLink<OfRecord> details(FindOrAdd(record));
    const TPersistent* const item = Relations[std::clamp(relation, 0, Relations.Count() - 1)].Item;
    if (!PrepareOwnChange() || !details)
        return;
    details->ActiveItem = item;
    controller_.Change(ViewChange::Layout);
}

// ---- the objects that show them ----

TqvCustomDataController* DataDetails::ControllerOf(TComponent* link) const {
    return link ? controller_.GetDetailDataController(*link) : nullptr;
}

// The controllers of all details, or of those of one relation.
std::vector<WeakLink<TqvCustomDataController>> DataDetails::Below(const TPersistent* item) const {
    std::vector<WeakLink<TqvCustomDataController>> below;
    for (const auto& details : records_)
        for (const OfRecord::Link& link : details->Links)
            if (!item || link.Item == item)
                below.emplace_back(ControllerOf(link.Object.Get()));
    return below;
}

TComponent* DataDetails::FindLinkObject(int record, int relation) const {
    const OfRecord* const details = Find(record);
    if (!details || relation < 0 || relation >= Relations.Count())
        return nullptr;
    const auto found = std::ranges::find(details->Links, Relations[relation].Item, &OfRecord::Link::Item);
    return found == details->Links.end() ? nullptr : found->Object.Get();
}

bool DataDetails::HasDetailLinkObject(int record) const {
    const OfRecord* const details = Find(record);
    return details &&
           std::ranges::any_of(details->Links, [](const auto& link) { return link.Object.Get() != nullptr; });
}

// When the record moves while its object is made, the one that has come in its place gets a second chance.
TComponent* DataDetails::GetDetailLinkObject(int record, int relation) {
    if (TComponent* const link = FindLinkObject(record, relation))
        return link;
    const WeakLink<TqvCustomDataController> alive(controller_);
    for (int attempt = 0; attempt < 2 && alive; ++attempt) {
        if (is_making_ || record >= controller_.RecordCount() || GetActiveRelationIndex(record) < 0)
            return nullptr;
        if (TComponent* const link = MakeLinkObject(record, relation))
            return link;
    }
    return nullptr;
}

TComponent* DataDetails::MakeLinkObject(int record, int relation) {
    CheckListIndex(relation, Relations.Count());
    const WeakLink<OfRecord> details(FindOrAdd(record));
    const InScope making(controller_, is_making_, true);
    const TPersistent* const item = Relations[relation].Item;
    Owned<TComponent> made = controller_.CreateDetailLinkObject(Relations[relation], record);
    if (!made || !details || details->Record != record || !Relations.FindByItem(item))
        return nullptr;
    std::erase_if(details->Links, [item](const auto& link) { return link.Item == item; });  // one that has ended
    return details->Links.emplace_back(item, LinkObject(std::move(made))).Object.Get();
}

bool DataDetails::HasDetailChildren(int record, int relation) const {
    if (const TqvCustomDataController* const detail = ControllerOf(FindLinkObject(record, relation)))
        return detail->RecordCount() > 0;
    const auto place = [&] {
        return std::ranges::lower_bound(answers_, std::pair(record, relation), {},
                                        [](const Answer& answer) { return std::pair(answer.Record, answer.Relation); });
    };
    if (const auto known = place(); known != answers_.end() && known->Record == record && known->Relation == relation)
        return known->HasDetails;
    const bool has_details = controller_.source_records_.HasDetails(record, relation);
    answers_.insert(place(), {record, relation, has_details});
    return has_details;
}

void DataDetails::ForgetAnswers(int record) {
    std::erase_if(answers_, [record](const Answer& answer) { return record < 0 || answer.Record == record; });
}

// It may have got a record from another one. What is loaded while its object is made is no change.
void DataDetails::DetailChanged() {
    if (!is_making_)
        ForgetAnswers();
}

void DataDetails::ResetDetails(const TPersistent* item) {
    if (!Relations.FindByItem(item)) {
        for (const auto& detail : Below())
            if (detail)
                detail->Details().ResetDetails(item);
        return;
    }
    std::vector<LinkObject> gone;
    for (const auto& details : records_)
        for (OfRecord::Link& link : details->Links)
            if (link.Item == item)
                gone.push_back(std::move(link.Object));
    controller_.Change(ViewChange::Layout);
}

// ---- changes ----

// Answers whether the controller is still there. What is typed into the new-item row next belongs to the same record.
bool DataDetails::PrepareOwnChange() {
    const WeakLink<TqvCustomDataController> alive(controller_);
    if (controller_.IsNewItemRowEditing())
        controller_.PostUnlessBlank(RecordEditing::Typing::GoesOn);
    else
        controller_.PrepareDetailChange();
    return bool(alive);
}

void DataDetails::PrepareDetailControllers() {
    for (const auto& detail : Below())
        if (detail)
            detail->PrepareDetailChange();
}

// What shows the details may ask for others while it goes.
void DataDetails::Clear() {
    ForgetAnswers();
    const Records gone = std::exchange(records_, {});
}

void DataDetails::RelationsChanged() {
    const WeakLink<TqvCustomDataController> alive(controller_);
    const Updating update(controller_);
    ForgetAnswers();
    ReleaseUnrelated();
    if (!alive)
        return;
    if (master_relation_ && IsPattern())
        RootOf(controller_).Details().PassRelationsOn(master_relation_->Item, Relations);
    else
        controller_.Refresh();
}

// What a record has shown until now isn't replaced by other details unasked: it is collapsed.
void DataDetails::ReleaseUnrelated() {
    std::vector<LinkObject> gone;
    for (const auto& details : records_) {
        if (!HasPattern(details->ActiveItem)) {
            details->IsExpanded = false;
            details->ActiveItem = nullptr;
        }
        const auto ended = std::ranges::stable_partition(
            details->Links, [this](const OfRecord::Link& link) { return HasPattern(link.Item); });
        for (OfRecord::Link& link : ended)
            gone.push_back(std::move(link.Object));
        details->Links.erase(ended.begin(), ended.end());
    }
}

// To all details of this kind, at any depth.
void DataDetails::PassRelationsOn(const TPersistent* item, const TqvCustomDataRelationList& relations) {
    const bool is_here = Relations.FindByItem(item) != nullptr;
    for (const auto& detail : Below(is_here ? item : nullptr))
        if (detail && is_here)
            detail->Details().Relations.AssignRelations(relations);
        else if (detail)
            detail->Details().PassRelationsOn(item, relations);
}

void DataDetails::RecordsMoved(const RecordShift& shift) {
    Records deleted;  // what shows them goes last, when all are in order
    for (std::unique_ptr<OfRecord>& details : records_) {
        details->Record = shift.NumberOf(details->Record);
        if (details->Record < 0)
            deleted.push_back(std::move(details));
    }
    if (!deleted.empty())
        std::erase(records_, nullptr);
    if (!shift.KeepsOrder())
        std::ranges::sort(records_, {}, [](const auto& details) { return details->Record; });

    for (Answer& answer : answers_)
        answer.Record = shift.NumberOf(answer.Record);
    std::erase_if(answers_, [](const Answer& answer) { return answer.Record < 0; });
    if (!shift.KeepsOrder())
        std::ranges::stable_sort(answers_, {}, &Answer::Record);
}

// ---- as a detail ----

void DataDetails::SetPatternRelation(TqvCustomDataRelation* relation, bool is_pattern) {
    const Updating update(controller_);
    SetMasterRelation(relation, -1);
    if (is_pattern)
        master_record_ = HeldRecord(controller_, -1);
    controller_.ReloadData();  // a pattern shows none
}

void DataDetails::SetMasterRelation(TqvCustomDataRelation* relation, int record) {
    const WeakLink<TqvCustomDataRelation> old = std::exchange(master_relation_, relation);
    const HeldRecord old_record = std::exchange(
        master_record_, relation ? HeldRecord(relation->GetMasterDataController(), record) : HeldRecord());
    if (old == relation && old_record == record)
        return;
    const Updating update(controller_);
    if (old && old->Pattern() == &controller_)
        old->SetPattern(nullptr);
    if (old ? old_record != -1 : old_record >= 0)  // it was a detail
        controller_.SetCustomDataSource(nullptr);
    if (relation && record < 0)
        relation->SetPattern(&controller_);
    else if (relation)
        controller_.SetCustomDataSource(PatternController().CustomDataSource());
}

int DataDetails::GetMasterRecordIndex() const { return master_relation_ ? std::max(int(master_record_), -1) : -1; }

bool DataDetails::HasLostMaster() const {
    const TqvCustomDataController* const master = GetMasterDataController();
    return master && !IsPattern() && (GetMasterRecordIndex() < 0 || master->Details().HasLostMaster());
}

const TqvCustomDataController& DataDetails::PatternController() const {
    if (!master_relation_)
        return controller_;
    const TqvCustomDataController* const pattern = FindPattern(RootOf(controller_), master_relation_->Item);
    return pattern ? *pattern : controller_;
}

bool DataDetails::AwaitMasters() {
    DataDetails* changing = nullptr;  // the uppermost one
    for (auto* master = IsPattern() ? nullptr : GetMasterDataController(); master;
         master = master->Details().GetMasterDataController())
        if (master->source_records_.IsBusy() || master->source_records_.IsOutdated())
            changing = &master->Details();
    if (!changing)
        return false;
    auto& waiting = changing->waiting_;
    if (std::ranges::none_of(waiting, [this](const auto& known) { return known == &controller_; }))
        waiting.emplace_back(controller_);
    return true;
}

bool DataDetails::LoadWaiting() {
    if (waiting_.empty())
        return true;
    const WeakLink<TqvCustomDataController> alive(controller_);
    for (const auto& detail : std::exchange(waiting_, {}))
        if (detail && !detail->Details().AwaitMasters())
            Guarded([&] { detail->ReloadData(); });
    return bool(alive);
}

}  // namespace kwv
