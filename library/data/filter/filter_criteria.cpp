#include "library/data/filter/filter_criteria.h"

#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/values/dates.h"

#include <bitset>

namespace kwv {

template <>
struct NamesOf<TqvFilterCriteriaOption> {
    static constexpr const char* Names[] = {"fcoCaseInsensitive", "fcoShowOperatorDescription", "fcoSoftNull",
                                            "fcoSoftCompare", "fcoIgnoreNull"};
};

namespace {

void PrepareConditions(const TqvFilterCriteriaItemList& group, TDateTime today) {
    for (const auto& child : group.Children())
        if (const auto* const inner = child->AsGroup())
            PrepareConditions(*inner, today);
        else
            child->AsCondition()->Prepare(today);
}

TqvFilterCriteriaItem* FindCondition(const TqvFilterCriteriaItemList& group, const TPersistent* link) {
    for (const auto& child : group.Children()) {
        TqvFilterCriteriaItem* found = child->AsCondition();
        if (const auto* const inner = child->AsGroup())
            found = FindCondition(*inner, link);
        if (found && found->GetLink() == link)
            return found;
    }
    return nullptr;
}

// A group that has a single child left gives it to the group around it, unless it negates that child. Empty groups go.
void RemoveCondition(const TqvFilterCriteriaItem& condition) {
    TqvFilterCriteriaItemList* group = condition.Parent();
    group->RemoveChild(condition);
    if (group->Parent() && group->Children().size() == 1 && !IsNegated(group->GroupOperator()))
        group->MoveUp(*group->Children().front());
    while (group->Parent() && group->IsEmptyNode()) {
        const TqvFilterCriteriaItemList& empty = *group;
        group = group->Parent();
        group->RemoveChild(empty);
    }
}

}  // namespace

const ClassInfo& TqvFilterCriteria::Info() {
    using T = TqvFilterCriteria;
    static const ClassInfo info =
        Describe<T>("TqvFilterCriteria", TPersistent::Info())
            .Field("MaxValueListCount", &T::MaxValueListCount, 0)
            .Property("Options", &T::Options, &T::SetOptions, TqvFilterCriteriaOptions())
            .Property("PercentWildcard", &T::PercentWildcard, &T::SetPercentWildcard, u'%')
            .Property("UnderscoreWildcard", &T::UnderscoreWildcard, &T::SetUnderscoreWildcard, u'_')
            .Event("OnChanged", &T::OnChanged);
    return info;
}

bool TqvFilterCriteria::IsFilterStored() const {
    return is_saving_component_ || !IsBlank() || root_.GroupOperator() != TqvFilterGroupOperator::And;
}

// ---- the tree ----

TqvFilterCriteriaItem& TqvFilterCriteria::AddCondition(TqvFilterCriteriaItemList* group, TPersistent* link,
                                                       TqvFilterOperatorKind kind, const Variant& value,
                                                       const QString& display_value) {
    return (group ? *group : root_).AddCondition(link, kind, value, display_value);
}

void TqvFilterCriteria::ClearConditions() {
    const Updating updating(*this);
    root_.Clear();
    root_.SetGroupOperator(TqvFilterGroupOperator::And);
}

TqvFilterCriteriaItem* TqvFilterCriteria::FindConditionByLink(const TPersistent* link) {
    return FindCondition(root_, link);
}

void TqvFilterCriteria::RemoveConditionsOfLink(const TPersistent* link) {
    const Updating updating(*this);
    while (const TqvFilterCriteriaItem* const condition = FindConditionByLink(link))
        RemoveCondition(*condition);
}

// ---- rules and records ----

void TqvFilterCriteria::RestoreDefaults() {
    const Updating updating(*this);
    const FilterRules defaults;
    SetOptions(defaults.Options);
    SetPercentWildcard(defaults.Wildcards.Series);
    SetUnderscoreWildcard(defaults.Wildcards.Single);
    LikeSupported = true;
}

void TqvFilterCriteria::StartPass() {
    const TDateTime today = Today();
    if (pass_day_ == today)
        return;
    PrepareConditions(root_, today);
    pass_day_ = today;
}

bool TqvFilterCriteria::MatchRecord(int record) {
    using Answer = std::bitset<1>;
    const auto ask = [record](const TqvFilterCriteriaItem& condition) -> Answer {
        return condition.Prepared().Matches(condition.GetRecordValue(record));
    };
    return Match(Answer(1), ask).any();
}

void TqvFilterCriteria::MarkChanged() {
    pass_day_.reset();
    lock_.Changed();
}

// ---- assignment ----

void TqvFilterCriteria::Assign(const TPersistent& source) {
    if (const auto* const criteria = dynamic_cast<const TqvFilterCriteria*>(&source))
        AssignCriteria(*criteria, false);
    else
        TPersistent::Assign(source);
}

void TqvFilterCriteria::AssignCriteria(const TqvFilterCriteria& source, bool ignore_names) {
    const Updating updating(*this);
    SetDateTimeFormat(source.DateTimeFormat());
    MaxValueListCount = source.MaxValueListCount;
    SetOptions(source.Options());
    SetPercentWildcard(source.PercentWildcard());
    LikeSupported = source.LikeSupported;
    SetUnderscoreWildcard(source.UnderscoreWildcard());
    CopyItems(source, ignore_names);
    CopyEvents(source);
}

// By way of the stored form, because each filter finds the links by their names or numbers in its own world.
void TqvFilterCriteria::CopyItems(const TqvFilterCriteria& source, bool ignore_names) {
    const int version = ignore_names ? WithoutNames : std::min(Version, source.Version);
    TMemoryStream own, others;
    WriteToStream(own, version);
    source.WriteToStream(others, version);
    if (own.Bytes() == others.Bytes())
        return;
    others.SetPosition(0);
    ReadFromStream(others);
}

}  // namespace kwv
