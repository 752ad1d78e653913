// How a filter builder has a masked text entered.
#pragma once

#include "library/editors/text/text_filter_helper.h"

namespace kwv {

class TqvFilterMaskEditHelper : public TqvFilterTextEditHelper {
public:
    // With a mask there is no "like": its wildcards couldn't be typed.
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType* value_type,
                                                  FilterOperatorSet set) const override;
    TqvCustomEditClass GetValueEditClass() const override;
    // An expression types its forced characters here, whichever kind the source has.
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};

inline const TqvFilterMaskEditHelper FilterMaskEditHelper{};

}  // namespace kwv
