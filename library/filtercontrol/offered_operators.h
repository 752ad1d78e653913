// The operators that a person is offered, and how they stand to those of a filter. There are two more of them: a filter
// has no "is blank" and "is not blank", but compares with Null.
#pragma once

#include "library/data/filter/filter_tree.h"
#include "library/editors/description/filter_helper.h"

namespace kwv {

TqvFilterOperatorKind FilterControlOperatorToKind(TqvFilterControlOperator value);
TqvFilterControlOperator OperatorKindToFilterControlOperator(TqvFilterOperatorKind kind, bool value_is_null);
// The operator that stands for a condition of a filter.
TqvFilterControlOperator OperatorOfCondition(const TqvFilterCriteriaItem& condition);

// Empty for None.
QString GetFilterControlOperatorCaption(TqvFilterControlOperator value);
QString GroupOperatorCaption(TqvFilterGroupOperator value);

// How many values a person enters for it.
FilterOperand OperandOf(TqvFilterControlOperator value);

// The operators whose value is a pattern.
constexpr TqvFilterControlOperators LikeOperators{TqvFilterControlOperator::Like, TqvFilterControlOperator::NotLike};

// The members of a set, in the order in which they are offered.
std::vector<TqvFilterControlOperator> ListOf(TqvFilterControlOperators operators);

}  // namespace kwv
