#include "library/filtercontrol/offered_operators.h"

#include "library/data/filter/filter_criteria.h"
#include "library/filtercontrol/filter_control_strings.h"

namespace kwv {

namespace {

using Offered = TqvFilterControlOperator;
using Kind = TqvFilterOperatorKind;

// Both enumerations have the same order. None stands before it, and the two blanks stand between its halves.
constexpr int BeforeBlanks = int(Offered::Equal) - int(Kind::Equal);
constexpr int AfterBlanks = int(Offered::Between) - int(Kind::Between);
static_assert(int(Offered::NotLike) - int(Kind::NotLike) == BeforeBlanks);
static_assert(int(Offered::Future) - int(Kind::Future) == AfterBlanks);

bool IsBlankTest(Offered value) { return value == Offered::Blanks || value == Offered::NonBlanks; }

// Its row in the filters' own table, which has the caption and the operand.
const FilterOperator& DescriptionOf(Offered value) {
    const Kind kind = FilterControlOperatorToKind(value);
    return IsBlankTest(value) ? BlankOperatorOf(kind) : OperatorOf(kind);
}

}  // namespace

Kind FilterControlOperatorToKind(Offered value) {
    switch (value) {
        case Offered::None:
        case Offered::Blanks: return Kind::Equal;
        case Offered::NonBlanks: return Kind::NotEqual;
        default: return Kind(int(value) - (value < Offered::Blanks ? BeforeBlanks : AfterBlanks));
    }
}

Offered OperatorKindToFilterControlOperator(Kind kind, bool value_is_null) {
    if (value_is_null && kind == Kind::Equal)
        return Offered::Blanks;
    if (value_is_null && kind == Kind::NotEqual)
        return Offered::NonBlanks;
    return Offered(int(kind) + (kind < Kind::Between ? BeforeBlanks : AfterBlanks));
}

Offered OperatorOfCondition(const TqvFilterCriteriaItem& condition) {
    return OperatorKindToFilterControlOperator(condition.OperatorKind(),
                                               condition.Criteria.IsNullValue(condition.Value()));
}

QString GetFilterControlOperatorCaption(Offered value) {
    if (value == Offered::None || value > Offered::Future)
        return {};
    return GetLibraryResourceString(DescriptionOf(value).Caption);
}

QString GroupOperatorCaption(TqvFilterGroupOperator value) {
    constexpr StringOf<FilterControlStrings> Captions[] = {"qvSFilterBoolOperatorAnd", "qvSFilterBoolOperatorOr",
                                                           "qvSFilterBoolOperatorNotAnd", "qvSFilterBoolOperatorNotOr"};
    return FilterControlString(Captions[std::size_t(value)]);
}

FilterOperand OperandOf(Offered value) { return DescriptionOf(value).Operand; }

std::vector<Offered> ListOf(TqvFilterControlOperators operators) {
    std::vector<Offered> list;
    for (int number = 0; number <= int(Offered::Future); ++number)
        if (operators.Contains(Offered(number)))
            list.push_back(Offered(number));
    return list;
}

}  // namespace kwv
