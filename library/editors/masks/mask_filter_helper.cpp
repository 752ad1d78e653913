#include "library/editors/masks/mask_filter_helper.h"

#include "library/editors/masks/mask_edit.h"

namespace kwv {

TqvFilterControlOperators TqvFilterMaskEditHelper::GetAllowedOperators(const TqvCustomEditProperties& source,
                                                                       const TqvValueType* value_type,
                                                                       FilterOperatorSet set) const {
    const TqvFilterControlOperators operators = TqvFilterTextEditHelper::GetAllowedOperators(source, value_type, set);
    const auto* const masked = dynamic_cast<const TqvCustomMaskEditProperties*>(&source);
    if (!masked || !masked->IsMasked())
        return operators;
    return operators - TqvFilterControlOperators{TqvFilterControlOperator::Like, TqvFilterControlOperator::NotLike};
}

TqvCustomEditClass TqvFilterMaskEditHelper::GetValueEditClass() const { return EditOf<TqvMaskEdit>::Create; }

void TqvFilterMaskEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                    const TqvCustomEditProperties& source,
                                                    EditButtonsUse buttons) const {
    TqvFilterTextEditHelper::PrepareEditProperties(properties, source, buttons);
    auto* const copy = dynamic_cast<TqvCustomMaskEditProperties*>(&properties);
    if (!copy)
        return;
    if (copy->MaskKind() == TqvEditMaskKind::RegExpr)
        copy->SetMaskKind(TqvEditMaskKind::RegExprEx);
    copy->SetAutoSelect(!copy->IsMasked());
}

}  // namespace kwv
