// The flags that say which settings of an editor's properties are assigned.
#include "library/editors/description/edit_properties.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomEditPropertiesValues::Info() {
    using Own = TqvCustomEditPropertiesValues;
    static const ClassInfo info = Describe<Own>("TqvCustomEditPropertiesValues", TPersistent::Info())
                                      .Property("MaxValue", &Own::MaxValue, &Own::SetMaxValue)
                                      .Stored(&Own::IsMaxValueStored)
                                      .Property("MinValue", &Own::MinValue, &Own::SetMinValue)
                                      .Stored(&Own::IsMinValueStored)
                                      .Property("ReadOnly", &Own::ReadOnly, &Own::SetReadOnly)
                                      .Stored(&Own::IsNeverStored);
    return info;
}

TPersistent* TqvCustomEditPropertiesValues::GetOwner() const { return &owner_; }

void TqvCustomEditPropertiesValues::Assign(const TPersistent& source) {
    if (!source.Class().InheritsFrom(Info()))
        return TPersistent::Assign(source);
    const Updating update(owner_);
    CopyProperties(source, *this);
}

void TqvCustomEditPropertiesValues::RevertToDefaults() {
    const Updating update(owner_);
    for (const PropertyInfo* const flag : Class().Properties())
        flag->Set(*this, false);
}

bool TqvCustomEditPropertiesValues::Has(TqvEditSetting setting) const { return owner_.IsAssigned(setting); }

void TqvCustomEditPropertiesValues::SetFlag(TqvEditSetting setting, bool assigned) {
    if (owner_.Flags().Mark(setting, assigned))
        owner_.Changed();
}

bool TqvCustomEditPropertiesValues::StandsForEmptyValue(TqvEditSetting setting, const char* name) const {
    const PropertyInfo* const published = owner_.Class().FindProperty(QLatin1String(name));
    if (!published || !Has(setting))
        return false;
    const Variant value = published->Get(owner_);
    return value.IsText() ? value.ToString().isEmpty() : value.ToDouble() == 0;
}

}  // namespace kwv
