#include "library/editors/set/groups/radio_group_filter_helper.h"

#include "library/editors/set/groups/radio_group_properties.h"

namespace kwv {

namespace {

const TqvCustomRadioGroupProperties& RadioGroupOf(const TqvCustomEditProperties& source) {
    return dynamic_cast<const TqvCustomRadioGroupProperties&>(source);
}

}  // namespace

TqvFilterControlOperators TqvFilterRadioGroupHelper::GetAllowedOperators(const TqvCustomEditProperties& source,
                                                                         const TqvValueType* value_type,
                                                                         FilterOperatorSet set) const {
    using enum TqvFilterControlOperator;
    const TqvFilterControlOperators simple = TqvFilterChoiceHelper::GetAllowedOperators(source, value_type, set);
    return set == FilterOperatorSet::Extended ? simple + TqvFilterControlOperators{InList, NotInList} : simple;
}

int TqvFilterRadioGroupHelper::ChoiceCount(const TqvCustomEditProperties& source) const {
    return RadioGroupOf(source).Items().Count();
}

TqvFilterEditValue TqvFilterRadioGroupHelper::Choice(const TqvCustomEditProperties& source, int index) const {
    return {RadioGroupOf(source).ValueOfItem(index), RadioGroupOf(source).CaptionOfItem(index)};
}

int TqvFilterRadioGroupHelper::IndexOfChoice(const TqvCustomEditProperties& source, const Variant& value) const {
    return RadioGroupOf(source).GetItemIndexOfValue(value);
}

}  // namespace kwv
