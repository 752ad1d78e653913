// How a filter builder has a value chosen from a popup.
#pragma once

#include "library/editors/masks/mask_filter_helper.h"

namespace kwv {

// The base of the helpers of all drop-down editors.
class TqvFilterDropDownEditHelper : public TqvFilterMaskEditHelper {
public:
    bool KeepsEditButtons() const override { return true; }
};

class TqvFilterComboBoxHelper : public TqvFilterDropDownEditHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override;
    // The value editor offers the items, and takes any text: a condition may ask for what is no item.
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};

inline const TqvFilterComboBoxHelper FilterComboBoxHelper{};

}  // namespace kwv
