#include "library/filtercontrol/filter_item.h"

#include "library/editors/control/custom_edit.h"
#include "library/filtercontrol/filter_link.h"
#include "library/filtercontrol/value_entry.h"

namespace kwv {

namespace {

// Only an editor can tell which class of properties it has.
const ClassInfo& EditPropertiesClass(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source) {
    const TqvCustomEditClass edit_class = NamedValueEditClass(helper, source);
    if (!edit_class)
        return source.Class();
    return Owned<TqvCustomEdit>(edit_class(nullptr, EditPlacement::Inplace))->GetPropertiesClass();
}

}  // namespace

FilterItem::FilterItem(const IqvFilterControl& items, int index, const TqvCustomEditProperties& default_properties)
    : Link(items.FilterItemLink(index)), Caption(items.FilterItemCaption(index)),
      ValueType(items.FilterItemValueType(index)),
      Properties(items.FilterItemProperties(index) ? items.FilterItemProperties(index) : &default_properties),
      Helper(FilterHelperOf(*Properties)),
      AllowedOperators(Helper.GetAllowedOperators(*Properties, ValueType, FilterOperatorSet::Extended)),
      EditProperties(CreateEditProperties(EditPropertiesClass(Helper, *Properties))) {
    Helper.PrepareEditProperties(*EditProperties, *Properties, EditButtonsUse::Keep);
    EditProperties->SetDefaultValuesProvider(nullptr);  // With one they would expect the texts that the data makes.
}

}  // namespace kwv
