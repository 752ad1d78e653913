// How a filter builder has a text entered. It also serves for the items whose editor has no helper of its own.
#pragma once

#include "library/editors/description/filter_helper.h"

namespace kwv {

class TqvFilterTextEditHelper : public TqvCustomFilterEditHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override;
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
    void WriteEditValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source,
                        const Variant& value) const override;
};

inline const TqvFilterTextEditHelper FilterTextEditHelper{};

}  // namespace kwv
