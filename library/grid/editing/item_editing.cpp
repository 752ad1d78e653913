// Editing an item: where its editor gets its value, and where that goes.
#include "library/editors/control/custom_edit.h"
#include "library/editors/description/edit_errors.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/filter_helper.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/item_editor.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/special_rows.h"
#include "library/grid/editing/table_editing_controller.h"
#include "library/grid/editing/typed_numbers.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

TqvEditValueSource ValueSourceOf(const TqvCustomEditProperties* properties) {
    const bool edits_text = properties && properties->UsesDataDisplayText(EditFocus::Focused);
    return edits_text ? TqvEditValueSource::Text : TqvEditValueSource::Value;
}

// Null unless it has the focus.
TqvGridFilterRow* FocusedFilterRow(const TqvGridColumn& column) {
    TqvGridTableView* const view = column.GridView();
    return view && view->Controller().IsFilterRowFocused() ? view->ViewData().FilterRow() : nullptr;
}

// While the filter follows each key, a text stands for all that begin with it.
bool FiltersByBeginning(const TqvGridColumn& column, TqvGridFilterRow& row) {
    return row.GridView().FilterRow().ApplyChanges() == TqvGridFilterRowApplyChangesMode::Immediately &&
           column.AllowsLikeFilter(&row);
}

// Turns a text that was typed for a column of numbers or dates into one. Answers false when it is none: 0.5 is no whole
// number, and nobody who types it looks for 0.
bool MakeComparable(const TqvGridColumn& column, Variant& value) {
    const TqvValueType* const type = column.DataBinding().ValueTypeClass();
    if (!type || type->IsTextType() || !value.IsText() || value.ToString().isEmpty())
        return true;
    const Variant typed = value;
    return type->CoerceValue(value) && (!value.IsInteger() || typed.TryToDouble() == value.ToDouble());
}

}  // namespace

// --- every item

bool TqvCustomGridTableItem::Editing() const { return view_ && view_->Controller().EditingItem() == this; }

void TqvCustomGridTableItem::SetEditing(bool value) {
    if (view_ && (value || Editing()))
        view_->Controller().SetEditingItem(value ? this : nullptr);
}

bool TqvCustomGridTableItem::CanInitEditing() const {
    return view_ && CanFocus(view_->Controller().FocusedRecord()) && CanEdit() && GetFocusedCellViewInfo() &&
           view_->DataController().GetEditOperations().testFlag(TqvDataEditOperation::ShowEditor);
}

bool TqvCustomGridTableItem::InitEditing() { return HasField() && view_->DataController().EditItem(index_); }

Variant TqvCustomGridTableItem::GetEditValue() const {
    const TqvCustomEditProperties* const properties = GetEditingProperties();
    const TqvEditValueSource source =
        properties && HidesText(*properties) ? TqvEditValueSource::Value : ValueSourceOf(properties);
    if (!HasField() || !view_->Controller().FocusedRecord())
        return {};
    const TqvCustomDataController& data = view_->DataController();
    const bool has_record = data.GetEditingRecordIndex() != NoRecord;
    return has_record ? data.GetEditValue(index_, source) : Variant::Null();
}

// The row of a group would take it for its first record.
void TqvCustomGridTableItem::SetEditValue(const Variant& value) {
    if (view_ && view_->Controller().FocusedRecord() && !view_->Controller().FocusedRecordHasCells())
        return;
    // An editor that gives nothing back has held an empty text.
    const TqvEditValueSource source =
        value.HasValue() ? ValueSourceOf(GetEditingProperties()) : TqvEditValueSource::Text;
    if (InitEditing() && HasField())  // a new record has handlers, which may have taken the item away
        view_->DataController().SetEditValue(index_, WithPlainNumber(*this, value), source);
    if (Editing())
        view_->Controller().EditingController().UpdateEditorValue();
}

TqvCustomEditProperties* TqvCustomGridTableItem::GetEditingProperties() const {
    return Editing() ? &view_->Controller().EditingController().Editor()->ActiveProperties() : GetPropertiesForEdit();
}

std::unique_ptr<TqvCustomEditData>& TqvCustomGridTableItem::EditData() const { return editor_->EditData; }

void TqvCustomGridTableItem::SetLastEditingProperties(const TqvCustomEditProperties& properties) {
    if (std::exchange(editor_->LastEditingProperties, &properties) != &properties)
        editor_->EditData.reset();
}

// --- a column, which also stands in the filter row

bool TqvGridColumn::CanFocus(const TqvCustomGridRecord* record) const {
    if (record && GridView() && record == GridView()->ViewData().FilterRow())
        return ActuallyVisible() && CanFilter(FilterBy::AnyMeans);
    return TqvCustomGridTableItem::CanFocus(record);
}

bool TqvGridColumn::CanEdit() const {
    if (const TqvGridFilterRow* const row = FocusedFilterRow(*this))
        return CanFocus(row);
    return TqvCustomGridTableItem::CanEdit() && !CanCellMerging();
}

Variant TqvGridColumn::GetEditValue() const {
    TqvGridFilterRow* const row = FocusedFilterRow(*this);
    if (!row)
        return TqvCustomGridTableItem::GetEditValue();
    Variant value = row->Value(Index());
    if (FiltersByBeginning(*this, *row))
        row->GridView().Controller().StripFilterWildcard(value);
    return value;
}

// What is no value of the column is refused, but not while it may still become one. Only the filter with which the
// typing ends is worth remembering.
void TqvGridColumn::SetEditValue(const Variant& value) {
    TqvGridFilterRow* const row = FocusedFilterRow(*this);
    if (!row)
        return TqvCustomGridTableItem::SetEditValue(value);
    TqvGridTableView& view = *GridView();
    const bool is_typing =
        static_cast<TqvGridTableEditingController&>(view.Controller().EditingController()).IsFilteringWhileTyping();
    Variant wanted = WithPlainNumber(*this, value);
    if (!MakeComparable(*this, wanted)) {
        if (is_typing)
            return;
        throw EqvEditValidationError(EditString("qvSEditValidateErrorText"));
    }
    if (FiltersByBeginning(*this, *row))
        view.Controller().AppendFilterWildcard(wanted);
    if (Index() >= 0)
        row->SetValue(Index(), wanted);
    if (!is_typing && !view.IsDestroying())
        view.Filtering().AddFilterToMRUItems();
}

bool TqvGridColumn::AllowsLikeFilter(TqvCustomGridRecord* record) const {
    const TqvCustomEditProperties* const properties =
        record ? GetPropertiesForRecord(record) : GetPropertiesForDisplay();
    const auto* const helper = properties ? GetFilterEditsController().GetHelperClass(properties->Class()) : nullptr;
    return helper && GridView() &&
           helper->GetAllowedOperators(*properties, DataBinding().ValueTypeClass(), FilterOperatorSet::Simple)
               .Contains(TqvFilterControlOperator::Like);
}

}  // namespace kwv
