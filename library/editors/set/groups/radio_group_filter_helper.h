// How a filter builder has an item of a radio group chosen.
#pragma once

#include "library/editors/set/checks/choice_filter_helpers.h"

namespace kwv {

class TqvFilterRadioGroupHelper : public TqvFilterChoiceHelper {
public:
    // The extended set also has lists of items.
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType* value_type,
                                                  FilterOperatorSet set) const override;

protected:
    int ChoiceCount(const TqvCustomEditProperties& source) const override;
    TqvFilterEditValue Choice(const TqvCustomEditProperties& source, int index) const override;
    int IndexOfChoice(const TqvCustomEditProperties& source, const Variant& value) const override;
};

inline const TqvFilterRadioGroupHelper FilterRadioGroupHelper{};

}  // namespace kwv
