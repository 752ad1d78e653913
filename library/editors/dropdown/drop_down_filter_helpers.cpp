#include "library/editors/dropdown/drop_down_filter_helpers.h"

#include "library/editors/dropdown/combo_box.h"

namespace kwv {

TqvCustomEditClass TqvFilterComboBoxHelper::GetValueEditClass() const { return EditOf<TqvComboBox>::Create; }

void TqvFilterComboBoxHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                    const TqvCustomEditProperties& source,
                                                    EditButtonsUse buttons) const {
    const Updating update(properties);
    TqvFilterDropDownEditHelper::PrepareEditProperties(properties, source, buttons);
    auto* const combo = dynamic_cast<TqvCustomComboBoxProperties*>(&properties);
    if (!combo)
        return;
    combo->SetButtonGlyph(nullptr);
    combo->SetDropDownRows(8);
    combo->SetDropDownListStyle(TqvEditDropDownListStyle::EditList);
    combo->SetPopupAlignment(Alignment::Left);
    combo->ImmediateDropDown = false;
    combo->Revertable = false;
}

}  // namespace kwv
