// How a filter builder has one of an editor's few values chosen: from a combo box with their texts.
#pragma once

#include "library/editors/dropdown/drop_down_filter_helpers.h"

namespace kwv {

class TqvFilterChoiceHelper : public TqvFilterComboBoxHelper {
public:
    // Equal, not equal, blank and not blank.
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType* value_type,
                                                  FilterOperatorSet set) const override;
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
    void WriteEditValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source,
                        const Variant& value) const override;
    TqvFilterEditValue ReadEditValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source) const override;
    bool ShowsDisplayText() const override { return true; }

protected:
    virtual int ChoiceCount(const TqvCustomEditProperties& source) const = 0;
    // Also asked for −1, when nothing is chosen.
    virtual TqvFilterEditValue Choice(const TqvCustomEditProperties& source, int index) const = 0;
    // −1 for a value that is none of them.
    virtual int IndexOfChoice(const TqvCustomEditProperties& source, const Variant& value) const = 0;
};

// Offers checked and unchecked. Grayed is asked for as blank.
class TqvFilterCheckBoxHelper : public TqvFilterChoiceHelper {
protected:
    int ChoiceCount(const TqvCustomEditProperties& source) const override;
    TqvFilterEditValue Choice(const TqvCustomEditProperties& source, int index) const override;
    int IndexOfChoice(const TqvCustomEditProperties& source, const Variant& value) const override;
};

inline const TqvFilterCheckBoxHelper FilterCheckBoxHelper{};

}  // namespace kwv
