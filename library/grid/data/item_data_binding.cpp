#include "library/grid/data/item_data_binding.h"

#include "library/data/storage/value_type.h"
#include "library/editors/set/repository/registered_items.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/filter/grid_filter_value_list.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

TqvGridDefaultValuesProvider::TqvGridDefaultValuesProvider(TqvGridItemDataBinding& binding)
    : TqvCustomEditDefaultValuesProvider(&binding) {}

TqvGridItemDataBinding& TqvGridDefaultValuesProvider::Binding() const {
    return static_cast<TqvGridItemDataBinding&>(*GetOwner());
}

bool TqvGridDefaultValuesProvider::IsDisplayFormatDefined(DisplayFormatUse) const {
    const TqvCustomGridTableItem& item = Binding().Item();
    return item.OnGetDataText || (item.Index() >= 0 && Binding().DataController().GetItemTextStored(item.Index()));
}

// Only a column of whole numbers can lose the fraction of none.
TqvDataNumberKind TqvGridDefaultValuesProvider::DefaultValueKind() const {
    const TqvValueType* const type = Binding().ValueTypeClass();
    const bool is_whole = type && type->Cells >= CellKind::Int16 && type->Cells <= CellKind::Int64;
    return is_whole ? TqvDataNumberKind::Integer : TqvDataNumberKind::Float;
}

TqvGridItemDataBinding::TqvGridItemDataBinding(TqvCustomGridTableItem& item) : item_(item), view_(*item.GridView()) {}

TqvGridItemDataBinding::~TqvGridItemDataBinding() = default;

const ClassInfo& TqvGridItemDataBinding::Info() {
    using Own = TqvGridItemDataBinding;
    static const ClassInfo info = Describe<Own>("TqvGridItemDataBinding", TPersistent::Info())
                                      .Property("ValueType", &Own::ValueType, &Own::SetValueType)
                                      .Stored(&Own::IsValueTypeStored);
    return info;
}

TPersistent* TqvGridItemDataBinding::GetOwner() const { return &item_; }

void TqvGridItemDataBinding::Assign(const TPersistent& source) {
    const auto* const binding = dynamic_cast<const TqvGridItemDataBinding*>(&source);
    if (!binding)
        return TPersistent::Assign(source);
    SetData(binding->Data());
    SetValueTypeClass(binding->ValueTypeClass());
}

TqvGridDataController& TqvGridItemDataBinding::DataController() const { return view_.DataController(); }

TqvGridDefaultValuesProvider& TqvGridItemDataBinding::DefaultValuesProvider() {
    if (!provider_)
        provider_ = DataController().CreateDefaultValuesProvider(*this);
    return *provider_;
}

void TqvGridItemDataBinding::SetData(TPersistent* value) {
    if (data_ == value)
        return;
    data_ = value;
    item_.Changed(TqvViewChangeKind::Properties);
}

const TqvValueType* TqvGridItemDataBinding::ValueTypeClass() const {
    return item_.Index() < 0 ? nullptr : DataController().GetItemValueTypeClass(item_.Index());
}

void TqvGridItemDataBinding::SetValueTypeClass(const TqvValueType* value) {
    if (item_.Index() < 0 || value == ValueTypeClass())
        return;
    const ChangingGridView changing(view_);
    DataController().SetItemValueTypeClass(item_.Index(), value);
}

QString TqvGridItemDataBinding::ValueType() const {
    return ValueTypeClass() ? ValueTypeClass()->GetCaption() : QString();
}

void TqvGridItemDataBinding::SetValueType(const QString& caption) {
    SetValueTypeClass(GetValueTypeClassList().FindByCaption(caption));
}

const TqvValueType* TqvGridItemDataBinding::GetDefaultValueTypeClass() const { return &TqvStringValueType; }

TqvEditRepositoryItem* TqvGridItemDataBinding::GetDefaultRepositoryItem() const {
    return GetEditDataRegisteredRepositoryItems().GetItemForValueType(ValueTypeClass());
}

}  // namespace kwv
