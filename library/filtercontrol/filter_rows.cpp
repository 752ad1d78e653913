#include "library/filtercontrol/filter_rows.h"

namespace kwv {

using Part = TqvFilterControlPart;

int TqvCustomRowViewInfo::Level() const { return parent_ ? parent_->Level() + 1 : 0; }

bool TqvCustomRowViewInfo::IsLast() const { return !parent_ || parent_->Children().back().get() == this; }

// --- A group

void TqvGroupViewInfo::SetGroupOperator(TqvFilterGroupOperator value) {
    operator_ = value;
    IsOutdated = true;
}

template <class Row>
Row& TqvGroupViewInfo::Add(std::unique_ptr<Row> row) {
    Row& added = *row;
    added.parent_ = this;
    children_.push_back(std::move(row));
    return added;
}

TqvGroupViewInfo& TqvGroupViewInfo::AddGroup() { return Add(std::make_unique<TqvGroupViewInfo>()); }

TqvConditionViewInfo& TqvGroupViewInfo::AddCondition(std::shared_ptr<FilterItem> item) {
    return Add(std::make_unique<TqvConditionViewInfo>(std::move(item)));
}

void TqvGroupViewInfo::Remove(const TqvCustomRowViewInfo& child) {
    std::erase_if(children_, [&](const auto& row) { return row.get() == &child; });
}

void TqvGroupViewInfo::ListRows(std::vector<TqvCustomRowViewInfo*>& rows) {
    rows.push_back(this);
    for (const auto& child : children_) {
        if (TqvGroupViewInfo* const group = child->AsGroup())
            group->ListRows(rows);
        else
            rows.push_back(child.get());
    }
}

std::vector<FilterRowPart> TqvGroupViewInfo::Parts() const { return {{Part::Button}, {Part::GroupOperator}}; }

// --- A condition

void TqvConditionViewInfo::SetItem(std::shared_ptr<FilterItem> item) {
    RenewItem(std::move(item));
    values_.clear();
    if (item_->AllowedOperators.Contains(TqvFilterControlOperator::Like))
        return SetOperator(TqvFilterControlOperator::Like);
    const std::vector<TqvFilterControlOperator> allowed = ListOf(item_->AllowedOperators);
    SetOperator(allowed.empty() ? operator_ : allowed.front());
}

void TqvConditionViewInfo::RenewItem(std::shared_ptr<FilterItem> item) {
    item_ = std::move(item);
    EditData.reset();
    IsOutdated = true;
}

void TqvConditionViewInfo::SetOperator(TqvFilterControlOperator value) {
    operator_ = value;
    IsOutdated = true;
    if (!HasValues())
        values_.clear();
    if (Operand() != FilterOperand::List || values_.empty())
        values_.resize(Operand() == FilterOperand::Pair ? 2 : 1);
}

void TqvConditionViewInfo::SetValues(const std::vector<TqvFilterEditValue>& values) {
    Q_ASSERT(Operand() == FilterOperand::List || values.size() == values_.size());
    values_.clear();
    for (const TqvFilterEditValue& value : values)
        values_.push_back({value.Value, value.DisplayText});
    IsOutdated = true;
}

void TqvConditionViewInfo::SetValue(int index, const TqvFilterEditValue& value) {
    CheckListIndex(index, ValueCount());
    values_[std::size_t(index)] = {value.Value, value.DisplayText};
    IsOutdated = true;
}

void TqvConditionViewInfo::AddValue() {
    if (Operand() != FilterOperand::List)
        return;
    values_.emplace_back();
    IsOutdated = true;
}

void TqvConditionViewInfo::DeleteValue(int index) {
    if (Operand() != FilterOperand::List || index < 0 || index >= ValueCount())
        return;
    values_.erase(values_.begin() + index);
    IsOutdated = true;
}

std::vector<FilterRowPart> TqvConditionViewInfo::Parts() const {
    std::vector<FilterRowPart> parts = {{Part::Button}, {Part::Item}, {Part::Operator}};
    for (int index = 0; HasValues() && index < ValueCount(); ++index)
        parts.push_back({Part::Value, index});
    if (Operand() == FilterOperand::List)
        parts.push_back({Part::AddValue});
    return parts;
}

}  // namespace kwv
