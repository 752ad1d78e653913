// The values of the filter row, which are the conditions of the view's filter.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/description/edit_properties.h"
#include "library/editors/view/edit_utilities.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/editing/special_rows.h"
#include "library/grid/table/table_view.h"
#include "platform/base/scope.h"

namespace kwv {

using enum TqvFilterOperatorKind;

namespace {

// Of "3 or 4", neither is what the filter asks.
bool IsOneOfSeveral(const TqvFilterCriteriaItem& condition) {
    const auto is_about_the_same = [&](const auto& child) {
        const TqvFilterCriteriaItem* const other = child->AsCondition();
        return other && other->GetLink() == condition.GetLink();
    };
    return std::ranges::count_if(condition.Parent()->Children(), is_about_the_same) > 1;
}

}  // namespace

// --- reading

TqvFilterCriteriaItem* TqvGridFilterRow::FindCondition(int item) const {
    TqvFilterCriteriaItem* const condition = GridView().Item(item).DataBinding().GetFilterCondition();
    const bool is_shown =
        condition && !IsOneOfSeveral(*condition) && SupportsCondition(condition->OperatorKind(), condition->Value());
    return is_shown ? condition : nullptr;
}

bool TqvGridFilterRow::SupportsCondition(TqvFilterOperatorKind kind, const Variant& value) const {
    return kind == Equal || (kind == Like && value.IsText());
}

Variant TqvGridFilterRow::Value(int item) const {
    const TqvFilterCriteriaItem* const condition = FindCondition(item);
    return condition ? condition->Value() : Variant::Null();
}

QString TqvGridFilterRow::DisplayText(int item) const {
    const TqvFilterCriteriaItem* const condition = FindCondition(item);
    return condition ? condition->DisplayValue() : QString();
}

// --- writing

void TqvGridFilterRow::SetDisplayText(int item, const QString& text) {
    if (TqvFilterCriteriaItem* const condition = FindCondition(item))
        condition->SetDisplayValue(text);
}

void TqvGridFilterRow::SetValue(int item, const Variant& value) {
    const InScope applying(is_applying_value_, true);
    TqvCustomGridTableItem& filtered = GridView().Item(item);
    if (value.IsNull() || value.IsEmpty() || (value.IsText() && value.ToString().isEmpty()))
        return filtered.DataBinding().TakeBackChoice();
    const QString text = DisplayTextOfValue(item, value);
    if (filtered.Index() < 0)
        return;
    TqvDataFilterCriteria& filter = DataController().Filter();
    const Updating update(filter);
    filtered.DataBinding().ReplaceFilterConditions(OperatorKindOfValue(value), value, text);
    filter.SetActive(true);
}

TqvFilterOperatorKind TqvGridFilterRow::OperatorKindOfValue(const Variant& value) const {
    const TqvDataFilterCriteria& filter = DataController().Filter();
    const QString text = value.IsText() ? value.ToString() : QString();
    return text.contains(filter.PercentWildcard()) || text.contains(filter.UnderscoreWildcard()) ? Like : Equal;
}

// The text that the records have for the value, which handlers may have chosen. Without such a record, the editor's.
QString TqvGridFilterRow::DisplayTextOfValue(int item, const Variant& value) {
    const TqvCustomDataController& data = DataController();
    if (value.IsText() && (data.ShowsStoredText(item) || OperatorKindOfValue(value) == Like))
        return value.ToString();
    for (int record = 0; record < data.RecordCount(); ++record)
        if (IsVariantEqualExact(data.GetValue(record, item), value))
            return data.GetFilterDisplayText(record, item);
    const TqvCustomEditProperties* const properties = GridView().Item(item).GetPropertiesForRecord(this);
    return properties ? properties->ComposeDisplayText(value) : QString();
}

}  // namespace kwv
