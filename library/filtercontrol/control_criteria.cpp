#include "library/filtercontrol/control_criteria.h"

#include "library/filtercontrol/filter_control.h"

namespace kwv {

namespace {

// What the link component says about the item with this link.
template <class Answer>
Answer Ask(const TqvCustomFilterControl& control, const TPersistent* link,
           Answer (IqvFilterControl::*question)(int) const, Answer unlisted = {}) {
    const int index = control.IndexOfItem(link);
    return index < 0 ? unlisted : (control.GetFilterControlIntf()->*question)(index);
}

}  // namespace

// --- The filter

std::unique_ptr<TqvFilterCriteriaItem> TqvFilterControlCriteria::MakeItem() {
    return std::make_unique<TqvFilterControlCriteriaItem>(*this);
}

int TqvFilterControlCriteria::GetIDByLink(const TPersistent* link) const {
    return Ask(Control, link, &IqvFilterControl::FilterItemLinkID, -1);
}

QString TqvFilterControlCriteria::GetNameByLink(const TPersistent* link) const {
    return Ask(Control, link, &IqvFilterControl::FilterItemLinkName);
}

TPersistent* TqvFilterControlCriteria::GetLinkByID(int id) const {
    const IqvFilterControl* const items = Control.GetFilterControlIntf();
    const int index = items ? items->IndexOfFilterItemID(id) : -1;
    return index < 0 ? nullptr : items->FilterItemLink(index);
}

TPersistent* TqvFilterControlCriteria::GetLinkByName(const QString& name) const {
    const IqvFilterControl* const items = Control.GetFilterControlIntf();
    const int index = items ? items->IndexOfFilterItemName(name) : -1;
    return index < 0 ? nullptr : items->FilterItemLink(index);
}

// --- A condition

const FilterOperator& TqvFilterControlCriteriaItem::GetOperator() const {
    const FilterOperator* own = &TqvFilterCriteriaItem::GetOperator();
    control_.AdjustOperatorClass(own);
    return *own;
}

QString TqvFilterControlCriteriaItem::GetFieldCaption() const {
    return Ask(control_, GetLink(), &IqvFilterControl::FilterItemCaption);
}

QString TqvFilterControlCriteriaItem::GetFieldName() const {
    return Ask(control_, GetLink(), &IqvFilterControl::FilterItemFieldName);
}

}  // namespace kwv
