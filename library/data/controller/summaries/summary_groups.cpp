#include "library/data/controller/summaries/summary_groups.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/base/change_lock.h"
#include "platform/objects/class_info.h"

namespace kwv {

// ---- links ----

const ClassInfo& TqvDataSummaryGroupItemLink::Info() {
    static const ClassInfo info("TqvDataSummaryGroupItemLink", &TCollectionItem::Info());
    return info;
}

TqvCustomDataController& TqvDataSummaryGroupItemLink::Controller() const {
    return static_cast<TqvDataSummaryGroupItemLinks&>(*Collection()).Summary.Controller;
}

void TqvDataSummaryGroupItemLink::Assign(const TPersistent& source) {
    if (const auto* const other = dynamic_cast<const TqvDataSummaryGroupItemLink*>(&source))
        SetLinkedItem(Controller().FindItemWithSameID(other->Controller(), other->LinkedItem()));
    else
        TqvCustomDataSummaryItem::Assign(source);
}

void TqvDataSummaryGroupItemLink::FieldChanging(const TqvCustomDataField* field) {
    const TqvDataSummaryGroups& groups =
        static_cast<TqvDataSummaryGroupItemLinks&>(*Collection()).Summary.SummaryGroups();
    for (int i = 0; field && i < groups.Count(); ++i)
        groups[i].Links().Forget(*field);
}

TqvDataSummaryGroupItemLinks::TqvDataSummaryGroupItemLinks(TPersistent* owner, TqvDataSummary& summary)
    : TCollection(owner, summary.Controller.GetSummaryGroupItemLinkClass().Class,
                  summary.Controller.GetSummaryGroupItemLinkClass().Make),
      Summary(summary) {}

bool TqvDataSummaryGroupItemLinks::Contain(const TqvCustomDataField& field) const {
    for (int i = 0; i < Count(); ++i)
        if ((*this)[i].Field() == &field)
            return true;
    return false;
}

void TqvDataSummaryGroupItemLinks::Forget(const TqvCustomDataField& field) {
    for (int i = 0; i < Count(); ++i)
        if ((*this)[i].Field() == &field)
            (*this)[i].ForgetField();
}

void TqvDataSummaryGroupItemLinks::Update(TCollectionItem*) { Summary.Changed(false); }

// ---- groups ----

TqvDataSummaryGroup::TqvDataSummaryGroup(TCollection* groups)
    : TCollectionItem(groups), links_(this, static_cast<TqvDataSummaryGroups*>(groups)->Summary),
      items_(links_.Summary, TqvSummaryPosition::Group) {}

const ClassInfo& TqvDataSummaryGroup::Info() {
    using T = TqvDataSummaryGroup;
    static const ClassInfo info = Describe<T>("TqvDataSummaryGroup", TCollectionItem::Info())
                                      .Object("Links", &T::Links)
                                      .Object("SummaryItems", &T::SummaryItems);
    return info;
}

void TqvDataSummaryGroup::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvDataSummaryGroup*>(&source);
    if (!other)
        return TCollectionItem::Assign(source);
    links_.Assign(other->links_);
    items_.Assign(other->items_);
}

TqvDataSummaryGroups::TqvDataSummaryGroups(TqvDataSummary& summary)
    : TCollection(&summary, TqvDataSummaryGroup::Info(),
                  [](TCollection* groups) { return std::make_unique<TqvDataSummaryGroup>(groups); }),
      Summary(summary) {}

TqvDataSummaryGroup* TqvDataSummaryGroups::FindGroupOf(const TqvCustomDataField& field) const {
    for (int i = 0; i < Count(); ++i)
        if ((*this)[i].Links().Contain(field))
            return &(*this)[i];
    return nullptr;
}

void TqvDataSummaryGroups::Update(TCollectionItem*) { Summary.Changed(false); }

}  // namespace kwv
