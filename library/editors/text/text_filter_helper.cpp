#include "library/editors/text/text_filter_helper.h"

#include "library/editors/text/text_edit.h"

namespace kwv {

TqvCustomEditClass TqvFilterTextEditHelper::GetValueEditClass() const { return EditOf<TqvTextEdit>::Create; }

void TqvFilterTextEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                    const TqvCustomEditProperties& source,
                                                    EditButtonsUse buttons) const {
    const Updating update(properties);
    TqvCustomFilterEditHelper::PrepareEditProperties(properties, source, buttons);
    properties.SetAutoSelect(true);
    if (auto* const text = dynamic_cast<TqvCustomTextEditProperties*>(&properties)) {
        text->SetHideSelection(true);
        text->SetViewStyle(TqvTextEditViewStyle::Normal);
    }
}

void TqvFilterTextEditHelper::WriteEditValue(TqvCustomEdit& edit, const TqvCustomEditProperties&,
                                             const Variant& value) const {
    edit.SetEditValue(value);
}

}  // namespace kwv
