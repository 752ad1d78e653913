#include "library/editors/set/checks/choice_filter_helpers.h"

#include "library/editors/dropdown/combo_box.h"
#include "library/editors/set/checks/check_box_properties.h"

namespace kwv {

// --- Any choice

TqvFilterControlOperators TqvFilterChoiceHelper::GetAllowedOperators(const TqvCustomEditProperties&,
                                                                     const TqvValueType*, FilterOperatorSet) const {
    using enum TqvFilterControlOperator;
    return {Equal, NotEqual, Blanks, NonBlanks};
}

// The source is no combo box, so none of its settings is taken over. Nor do those stay that the editor had for another
// item: in a sorted list the lines would no longer be those of the choices.
void TqvFilterChoiceHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                  const TqvCustomEditProperties& source, EditButtonsUse) const {
    auto& combo = dynamic_cast<TqvCustomComboBoxProperties&>(properties);
    const Updating update(combo);
    combo.Assign(TqvComboBoxProperties());
    for (int index = 0; index < ChoiceCount(source); ++index)
        combo.Items().Add(Choice(source, index).DisplayText);
    combo.SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
    ClearPropertiesEvents(combo);
}

void TqvFilterChoiceHelper::WriteEditValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source,
                                           const Variant& value) const {
    dynamic_cast<TqvCustomComboBox&>(edit).SetItemIndex(IndexOfChoice(source, value));
}

TqvFilterEditValue TqvFilterChoiceHelper::ReadEditValue(TqvCustomEdit& edit,
                                                        const TqvCustomEditProperties& source) const {
    const int index = dynamic_cast<TqvCustomComboBox&>(edit).ItemIndex();
    return Choice(source, index < ChoiceCount(source) ? index : -1);
}

// --- A check box

namespace {

constexpr std::array OfferedStates = {TqvCheckBoxState::Checked, TqvCheckBoxState::Unchecked};

const TqvCustomCheckBoxProperties& CheckBoxOf(const TqvCustomEditProperties& source) {
    return dynamic_cast<const TqvCustomCheckBoxProperties&>(source);
}

}  // namespace

int TqvFilterCheckBoxHelper::ChoiceCount(const TqvCustomEditProperties&) const { return int(OfferedStates.size()); }

TqvFilterEditValue TqvFilterCheckBoxHelper::Choice(const TqvCustomEditProperties& source, int index) const {
    if (index < 0)
        return {Variant::Null(), {}};
    const Variant& value = CheckBoxOf(source).ValueOf(OfferedStates[std::size_t(index)]);
    return {value, source.ComposeDisplayText(value)};
}

int TqvFilterCheckBoxHelper::IndexOfChoice(const TqvCustomEditProperties& source, const Variant& value) const {
    const auto found = std::ranges::find(OfferedStates, CheckBoxOf(source).GetCheckState(value));
    return found == OfferedStates.end() ? -1 : int(found - OfferedStates.begin());
}

}  // namespace kwv
