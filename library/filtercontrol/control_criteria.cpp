#include "library/filtercontrol/control_criteria.h"

#include "library/filtercontrol/filter_control.h"

namespace kwv {

namespace {

// The link of the first item that passes the test. Null when there is none.
template <class Test>
TPersistent* FindLink(const IqvFilterControl* items, Test passes) {
    const int count = items ? items->FilterItemCount() : 0;
    for (int index = 0; index < count; ++index)
        if (passes(index))
            return items->FilterItemLink(index);
    return nullptr;
}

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
    return FindLink(items, [&](int index) { return items->FilterItemLinkID(index) == id; });
}

TPersistent* TqvFilterControlCriteria::GetLinkByName(const QString& name) const {
    const IqvFilterControl* const items = Control.GetFilterControlIntf();
    return FindLink(
        items, [&](int index) { return items->FilterItemLinkName(index).compare(name, Qt::CaseInsensitive) == 0; });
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
