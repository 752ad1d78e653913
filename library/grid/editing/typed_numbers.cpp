#include "library/grid/editing/typed_numbers.h"

#include "library/data/storage/value_type.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/thousand_separators.h"
#include "library/editors/view/edit_utilities.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/item_data_binding.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

bool HoldsNumbers(const TqvCustomGridTableItem& item) {
    const TqvValueType* const type = item.DataBinding().ValueTypeClass();
    return type && type->Cells >= CellKind::Int16 && type->Cells <= CellKind::Currency;
}

bool HoldsFractions(const TqvCustomGridTableItem& item) {
    const TqvValueType* const type = item.DataBinding().ValueTypeClass();
    return type && (type->Cells == CellKind::Double || type->Cells == CellKind::Currency);
}

}  // namespace

Variant WithPlainNumber(const TqvCustomGridTableItem& item, const Variant& value) {
    if (!value.IsText() || !HoldsNumbers(item))
        return value;
    const std::optional<QString> number = NumberInAmount(value.ToString());
    return number ? Variant(*number) : value;
}

// An editor for numbers does so itself.
bool TypeDecimalSeparator(const TqvCustomGridTableItem& item, TWinControl& focused) {
    const auto* const text = dynamic_cast<const TqvCustomTextEditProperties*>(item.GetPropertiesForEdit());
    if (!text || text->IsOrderedValue() || !HoldsFractions(item))
        return false;
    DropCharacterOfKey();
    SendWMCharToEdit(focused, FormatSettings().DecimalSeparator);
    return true;
}

// An editor for numbers rewrites its text itself.
void RewriteTypedNumber(const TqvCustomGridTableItem& item, TqvCustomEdit& edit, const TFormatSettings& former) {
    auto* const text_edit = dynamic_cast<TqvCustomTextEdit*>(&edit);
    if (!text_edit || !edit.EditModified() || text_edit->ActiveProperties().IsOrderedValue() || !HoldsNumbers(item))
        return;
    const int start = text_edit->SelStart(), length = text_edit->SelLength();
    edit.DataBinding().StoreDisplayValue(InPresentSigns(edit.ComposeDisplayText(), former.Signs()));
    text_edit->SetSelection(start, length);
}

}  // namespace kwv
