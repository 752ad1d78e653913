#include "library/filtercontrol/row_criteria.h"

#include "library/data/filter/filter_criteria.h"
#include "library/data/values/order.h"
#include "library/filtercontrol/filter_control_strings.h"

namespace kwv {

namespace {

// A filter keeps the texts of several values as one.
constexpr QChar TextSeparator = u';';

bool HasSeveralValues(FilterOperand operand) {
    return operand == FilterOperand::Pair || operand == FilterOperand::List;
}

// --- To rows

// The stored value may be one that the item's editor has no text for.
QString ComposeText(const FilterItem& item, const Variant& value) {
    try {
        return item.Properties->ComposeDisplayText(value);
    } catch (const Exception&) {
        return {};
    }
}

std::vector<TqvFilterEditValue> ValuesOf(const TqvFilterCriteriaItem& condition, const TqvConditionViewInfo& row) {
    if (!HasSeveralValues(row.Operand()))
        return {{condition.Value(), condition.DisplayValue()}};
    if (!condition.Value().IsArray())
        FailToBuildFilter();
    const Variant::Array& stored = condition.Value().ToArray();
    if (row.Operand() == FilterOperand::Pair && stored.size() != 2)
        FailToBuildFilter();

    // When a text has the separator in it, there is no telling which piece belongs to which value.
    const QStringList texts = condition.DisplayValue().split(TextSeparator);
    const bool do_texts_fit = texts.size() == std::ssize(stored);
    std::vector<TqvFilterEditValue> values;
    for (const Variant& value : stored)
        values.push_back({value, do_texts_fit ? texts[std::ssize(values)].trimmed() : ComposeText(row.Item(), value)});
    return values;
}

void AddConditionRow(TqvGroupViewInfo& group, const TqvFilterCriteriaItem& condition, const FindFilterItem& find_item) {
    std::shared_ptr<FilterItem> item = find_item(condition.GetLink());
    if (!item)
        FailToBuildFilter();
    TqvConditionViewInfo& row = group.AddCondition(std::move(item));
    row.SetOperator(OperatorOfCondition(condition));
    row.SetValues(ValuesOf(condition, row));
}

// --- To conditions

// An empty text reads "blank" too, except where it is asked for by name: after "equals", in a range and in a list.
QString TextOf(const TqvValueInfo& value, const TqvConditionViewInfo& row) {
    using enum TqvFilterControlOperator;
    if (row.Operator() == Blanks || row.Operator() == NonBlanks)
        return FilterString("qvSFilterBlankCaption");
    const bool keeps_empty_text =
        row.Operator() == Equal || row.Operator() == NotEqual || HasSeveralValues(row.Operand());
    const bool is_blank = keeps_empty_text ? value.Value.IsNull() : IsSoftNullVariant(value.Value);
    return is_blank ? FilterString("qvSFilterBlankCaption") : value.Text;
}

void AddConditionItem(TqvFilterCriteriaItemList& list, const TqvConditionViewInfo& row) {
    Variant::Array values;
    QStringList texts;
    for (const TqvValueInfo& value : row.Values()) {
        values.push_back(value.Value);
        texts += TextOf(value, row);
    }
    const FilterRules& rules = list.Criteria.Rules();  // Where case doesn't count, "a" comes before "Z".
    if (row.Operand() == FilterOperand::Pair &&
        CompareVariants(rules.Prepared(values[0]), rules.Prepared(values[1])) >= 0) {
        std::ranges::reverse(values);
        std::ranges::reverse(texts);
    }
    list.AddCondition(row.Item().Link, FilterControlOperatorToKind(row.Operator()),
                      HasSeveralValues(row.Operand()) ? Variant(values) : values.front(), texts.join(TextSeparator));
}

}  // namespace

void BuildRowsFromCriteria(const TqvFilterCriteriaItemList& list, TqvGroupViewInfo& group,
                           const FindFilterItem& find_item) {
    group.SetGroupOperator(list.GroupOperator());
    for (const auto& child : list.Children()) {
        if (const TqvFilterCriteriaItemList* const inner = child->AsGroup())
            BuildRowsFromCriteria(*inner, group.AddGroup(), find_item);
        else
            AddConditionRow(group, *child->AsCondition(), find_item);
    }
}

void BuildCriteriaFromRows(TqvFilterCriteriaItemList& list, const TqvGroupViewInfo& group) {
    list.SetGroupOperator(group.GroupOperator());
    for (const auto& child : group.Children()) {
        if (const TqvGroupViewInfo* const inner = child->AsGroup())
            BuildCriteriaFromRows(list.AddGroup(inner->GroupOperator()), *inner);
        else
            AddConditionItem(list, *child->AsCondition());
    }
}

}  // namespace kwv
