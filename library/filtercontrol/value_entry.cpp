#include "library/filtercontrol/value_entry.h"

#include "library/data/filter/filter_criteria.h"
#include "library/data/storage/value_type.h"
#include "library/editors/control/inplace_edit_list.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/offered_operators.h"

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

// A helper that names no editor has the item's own.
TqvCustomEdit& CreateFilterValueEdit(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source,
                                     TqvInplaceEditList* list) {
    const TqvCustomEditClass edit_class =
        helper.GetValueEditClass() ? helper.GetValueEditClass() : source.GetEditorClass();
    Owned<TqvCustomEdit> made(list ? nullptr : edit_class(nullptr, EditPlacement::Standalone));
    TqvCustomEdit& edit = list ? list->GetEditByClass(edit_class) : *made;
    helper.PrepareEdit(edit, source);
    return list ? edit : *made.release();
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

}  // namespace kwv
