#include "library/filtercontrol/value_entry.h"

#include "library/data/filter/filter_criteria.h"
#include "library/data/storage/value_type.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/offered_operators.h"

#include <cmath>

namespace kwv {

namespace {

bool IsAcceptable(Variant& value, const TqvValueType& value_type, const TqvCustomFilterEditHelper& helper) {
    try {
        return helper.IsValueAcceptable(value_type, value);
    } catch (const std::exception&) {
        return false;
    }
}

}  // namespace

const TqvCustomFilterEditHelper& FilterHelperOf(const TqvCustomEditProperties& properties) {
    const TqvCustomFilterEditHelper* const helper = GetFilterEditsController().GetHelperClass(properties.Class());
    return helper ? *helper : FilterTextEditHelper;
}

TqvCustomEditClass FilterValueEditClass(const TqvCustomFilterEditHelper& helper,
                                        const TqvCustomEditProperties& source) {
    const TqvCustomEditClass named = helper.GetValueEditClass();
    return named ? named : source.GetEditorClass();
}

void AdmitWildcards(TqvCustomEdit& edit, const TqvFilterCriteria& filter, TqvFilterControlOperator comparison) {
    auto* const text = dynamic_cast<TqvCustomTextEditProperties*>(&edit.Properties());
    if (!text)
        return;
    for (const QChar wildcard : {filter.PercentWildcard(), filter.UnderscoreWildcard()}) {
        text->ExtraValidChars.remove(wildcard);
        if (LikeOperators.Contains(comparison))
            text->ExtraValidChars += wildcard;
    }
}

void CheckFilterValue(Variant& value, TqvFilterControlOperator comparison, const TqvValueType* value_type,
                      const TqvCustomFilterEditHelper& helper) {
    if (!value_type)
        return;
    if (value.IsText() && value.ToString().isEmpty() && !value_type->IsTextType())
        value = Variant::Null();
    if (!value.IsNull() && !LikeOperators.Contains(comparison) && !IsAcceptable(value, *value_type, helper))
        RaiseFilterControlError(FilterControlString("qvSFilterDialogInvalidValue"));
}

TqvFilterEditValue ReadFilterValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source,
                                   TqvFilterControlOperator comparison, const TqvValueType* value_type,
                                   const TqvCustomFilterEditHelper& helper) {
    TqvFilterEditValue entered = helper.ReadEditValue(edit, source);
    const std::optional<double> typed = entered.Value.TryToDouble();
    CheckFilterValue(entered.Value, comparison, value_type, helper);
    const std::optional<double> kept = entered.Value.TryToDouble();
    if (typed && kept && *kept != *typed && *kept == std::round(*kept))
        entered.DisplayText = source.ComposeDisplayText(entered.Value);
    return entered;
}

}  // namespace kwv
