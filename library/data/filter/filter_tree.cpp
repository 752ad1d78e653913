#include "library/data/filter/filter_criteria.h"

namespace kwv {

void TqvCustomFilterCriteriaItem::Changed() {
    const TqvCustomFilterCriteriaItem* top = this;
    while (top->parent_)
        top = top->parent_;
    if (top == &Criteria.Root())  // else it stands outside the filter, such as one that is being read
        Criteria.MarkChanged();
}

// ---- conditions ----

void TqvFilterCriteriaItem::SetLink(TPersistent* link) {
    if (link_ == link)
        return;
    link_ = link;
    Changed();
}

void TqvFilterCriteriaItem::SetOperatorKind(TqvFilterOperatorKind value) {
    if (kind_ == value)
        return;
    kind_ = value;
    Changed();
}

void TqvFilterCriteriaItem::SetValue(const Variant& value) {
    if (value_.IsSameAs(value))
        return;
    value_ = value;
    Changed();
}

QString TqvFilterCriteriaItem::DisplayValue() const {
    return is_called_blank_ ? FilterString("qvSFilterBlankCaption") : display_value_;
}

void TqvFilterCriteriaItem::SetDisplayValue(const QString& value) {
    if (DisplayValue() == value)
        return;
    display_value_ = value;
    is_called_blank_ = !value_.HasValue() && value == FilterString("qvSFilterBlankCaption");
    Changed();
}

const FilterOperator& TqvFilterCriteriaItem::GetOperator() const {
    return Criteria.IsNullValue(value_) ? BlankOperatorOf(kind_) : OperatorOf(kind_);
}

void TqvFilterCriteriaItem::Prepare(TDateTime today) {
    const FilterOperator& own = GetOperator();
    prepared_ = {&own, Criteria.Rules().Prepared(value_), RangeOf(own.Span, today), Criteria.Rules()};
}

// ---- groups ----

void TqvFilterCriteriaItemList::SetGroupOperator(TqvFilterGroupOperator value) {
    if (operator_ == value)
        return;
    operator_ = value;
    Changed();
}

TqvFilterCriteriaItem& TqvFilterCriteriaItemList::AddCondition(TPersistent* link, TqvFilterOperatorKind kind,
                                                               const Variant& value, const QString& display_value) {
    auto made = Criteria.MakeItem();
    TqvFilterCriteriaItem& condition = *made;
    condition.SetLink(link);
    condition.SetOperatorKind(kind);
    condition.SetValue(value);
    condition.SetDisplayValue(display_value);
    if (display_value.isEmpty() && condition.GetOperator().Comparison == FilterComparison::Blank)
        condition.SetDisplayValue(FilterString("qvSFilterBlankCaption"));
    Add(std::move(made));
    return condition;
}

TqvFilterCriteriaItemList& TqvFilterCriteriaItemList::AddGroup(TqvFilterGroupOperator value) {
    auto made = std::make_unique<TqvFilterCriteriaItemList>(Criteria);
    TqvFilterCriteriaItemList& group = *made;
    group.operator_ = value;
    Add(std::move(made));
    return group;
}

void TqvFilterCriteriaItemList::Add(Node child) {
    child->parent_ = this;
    children_.push_back(std::move(child));
    Changed();
}

TqvFilterCriteriaItemList::Node TqvFilterCriteriaItemList::Take(const TqvCustomFilterCriteriaItem& child) {
    // From the end, where a reader drops what it has just added.
    const auto is_child = [&](const Node& node) { return node.get() == &child; };
    const auto place = std::find_if(children_.rbegin(), children_.rend(), is_child);
    Node taken = std::move(*place);
    children_.erase(std::next(place).base());
    taken->parent_ = nullptr;
    Changed();
    return taken;
}

void TqvFilterCriteriaItemList::RemoveChild(const TqvCustomFilterCriteriaItem& child) { Take(child); }

void TqvFilterCriteriaItemList::Clear() {
    if (children_.empty())
        return;
    children_.clear();
    Changed();
}

void TqvFilterCriteriaItemList::TakeOver(TqvFilterCriteriaItemList& other) {
    operator_ = other.operator_;
    children_ = std::move(other.children_);
    for (const Node& child : children_)
        child->parent_ = this;
    Changed();
}

void TqvFilterCriteriaItemList::MoveUp(TqvCustomFilterCriteriaItem& child) { Parent()->Add(Take(child)); }

}  // namespace kwv
