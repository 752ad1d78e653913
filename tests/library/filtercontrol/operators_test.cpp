// The operators that are offered, and the check of a value.
#include "library/data/storage/value_type.h"
#include "library/editors/text/text_filter_helper.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/offered_operators.h"
#include "library/filtercontrol/value_entry.h"

#include <gtest/gtest.h>

namespace kwv {
namespace {

using Offered = TqvFilterControlOperator;

TEST(OfferedOperators, HaveTheKindsAndCaptionsOfFilters) {
    const struct {
        int Number, Kind;
        const char* Caption;
        FilterOperand Operand;
    } cases[] = {
        {1, 0, "equals", FilterOperand::One},          {8, 7, "not like", FilterOperand::One},
        {9, 0, "is blank", FilterOperand::None},       {10, 1, "is not blank", FilterOperand::None},
        {11, 8, "between", FilterOperand::Pair},       {14, 11, "not in", FilterOperand::List},
        {15, 12, "is yesterday", FilterOperand::None}, {36, 33, "is future", FilterOperand::None},
    };
    for (const auto& one : cases) {
        const auto offered = Offered(one.Number);
        EXPECT_EQ(int(FilterControlOperatorToKind(offered)), one.Kind) << one.Caption;
        EXPECT_EQ(GetFilterControlOperatorCaption(offered).toStdString(), one.Caption);
        EXPECT_EQ(OperandOf(offered), one.Operand) << one.Caption;
        const bool is_null = one.Number != 1;  // It tells only for the two comparisons that have a blank.
        EXPECT_EQ(OperatorKindToFilterControlOperator(TqvFilterOperatorKind(one.Kind), is_null), offered);
    }
    EXPECT_TRUE(GetFilterControlOperatorCaption(Offered::None).isEmpty());
    EXPECT_TRUE(GetFilterControlOperatorCaption(Offered(37)).isEmpty());
}

TEST(FilterValue, IsConvertedPassedOrRefused) {
    const auto checked = [](Variant value, Offered comparison, const TqvValueType* type) {
        CheckFilterValue(value, comparison, type, FilterTextEditHelper);
        return value;
    };
    EXPECT_TRUE(checked(u"12", Offered::Equal, &TqvIntegerValueType).IsSameAs(12));
    EXPECT_TRUE(checked(u"", Offered::Equal, &TqvIntegerValueType).IsNull());
    EXPECT_TRUE(checked(u"", Offered::Equal, &TqvWideStringValueType).IsSameAs(u""));
    EXPECT_TRUE(checked(u"abc", Offered::Like, &TqvIntegerValueType).IsSameAs(u"abc"));
    EXPECT_TRUE(checked(u"", Offered::Equal, nullptr).IsSameAs(u""));
    EXPECT_THROW(checked(u"abc", Offered::Equal, &TqvIntegerValueType), EqvFilterControlError);

    const struct : TqvFilterTextEditHelper {
        bool IsValueAcceptable(const TqvValueType&, Variant&) const override { throw EConvertError(u"Its own"_s); }
    } failing{};
    Variant value = 1;
    EXPECT_THROW(CheckFilterValue(value, Offered::Equal, &TqvIntegerValueType, failing), EqvFilterControlError);
}

}  // namespace
}  // namespace kwv
