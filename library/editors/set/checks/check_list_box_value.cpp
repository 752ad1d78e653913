// How the value of a check list box and the states of its items are kept in step.
#include "library/base/errors.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/extended_strings.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/values/formats.h"
#include "platform/values/numbers.h"

namespace kwv {

using Format = TqvCheckStatesValueFormat;

void TqvCustomCheckListBox::SetEditValue(const Variant& value) {
    is_value_from_states_ = false;
    const Variant before = std::exchange(edit_value_, Variant(value));
    SyncStatesFromEditValue();
    ReportIfOtherThan(before);
}

void TqvCustomCheckListBox::SetEditValueFormat(TqvCheckStatesValueFormat value) {
    if (value == format_ || value == Format::Custom)
        return;
    CheckItemCount(GetListItemCount(), value);
    format_ = value;
    {
        const auto lock = items_.LockChanged();
        for (int index = 0; index < GetListItemCount(); ++index)
            items_[index].SetState(items_[index].State());  // Which drops what the format can't hold.
    }
    SyncWithLastSource();
}

// While a form is loading, the format or the handlers may still be missing.
void TqvCustomCheckListBox::CheckItemCount(int count, TqvCheckStatesValueFormat format) const {
    const bool is_custom = OnCheckStatesToEditValue && OnEditValueToCheckStates;
    if (format == Format::Integer && count > MaxChecksInInteger && !is_custom && !Is(ComponentState::Loading))
        throw EqkException(ExtendedEditString("qvSCheckControlIncorrectItemCount"));
}

bool TqvCustomCheckListBox::IsEditValueAcceptable(const Variant& value, bool accept_null) const {
    if (!value.IsText())
        return value.HasValue() ? value.IsNumeric() : accept_null;
    const QString text = value.ToString().trimmed();
    const bool is_plain = !text.startsWith(u'+') && !text.contains(u'e', Qt::CaseInsensitive);
    return is_plain && TryStrToFloat(text, FormatSettings().Signs()).has_value();
}

// --- The two directions

void TqvCustomCheckListBox::ItemsChanged(const TCollectionItem* item) {
    if (IsReleased())
        return;
    if (Is(ComponentState::Reading) && !items_.AreAllUnchecked())
        is_value_from_states_ = true;  // a stored form has the checks in its items
    if (item && inner_->Count() == GetListItemCount())
        inner_->InvalidateItem(item->Index());
    else
        inner_->SetRowCount(GetListItemCount());
    // In these formats the value has nothing of an item but its state.
    const bool has_only_states = (format_ == Format::Integer || format_ == Format::Indices) &&
                                 !OnCheckStatesToEditValue && !OnEditValueToCheckStates;
    if (!item || items_.is_state_changing_ || !has_only_states)
        SyncWithLastSource();
}

void TqvCustomCheckListBox::SyncWithLastSource() {
    if (is_value_from_states_)
        SyncEditValueFromStates();
    else
        SyncStatesFromEditValue();
}

void TqvCustomCheckListBox::SyncStatesFromEditValue() {
    // So it is while most lists are filled, item by item.
    const bool has_no_checks = !edit_value_.HasValue() || (edit_value_.IsInteger() && edit_value_.ToInt64() == 0);
    const bool means_unchecked = !OnEditValueToCheckStates && has_no_checks;
    if (means_unchecked && items_.AreAllUnchecked())
        return;
    TqvCheckStates states(std::size_t(GetListItemCount()), TqvCheckBoxState::Unchecked);
    if (OnEditValueToCheckStates)
        OnEditValueToCheckStates(*this, Variant(edit_value_), states);
    else
        EditValueToCheckStates(edit_value_, items_, format_, states);

    states.resize(std::size_t(GetListItemCount()));  // The handler may have changed either.
    const auto lock = items_.LockChanged();
    for (int index = 0; index < GetListItemCount(); ++index)
        items_[index].SetState(states[std::size_t(index)]);
    items_.are_all_unchecked_ = means_unchecked;
}

void TqvCustomCheckListBox::SyncEditValueFromStates() {
    Variant value;
    if (OnCheckStatesToEditValue)
        OnCheckStatesToEditValue(*this, items_.States(), value);
    else
        value = CheckStatesToEditValue(items_.States(), items_, format_);
    ReportIfOtherThan(std::exchange(edit_value_, value));
}

void TqvCustomCheckListBox::ReportIfOtherThan(const Variant& old_value) {
    if (!Is(ComponentState::Loading) && !IsVariantEqualExact(edit_value_, old_value))
        DoEditValueChanged();
}

}  // namespace kwv
