#include "library/grid/filter/filtering_options.h"

#include "library/data/dates/format_controller.h"
#include "library/filtercontrol/filter_dialogs.h"
#include "library/filtercontrol/value_entry.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/filter/grid_filter_value_list.h"
#include "library/grid/filter/recent_filters.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

#include <ranges>

namespace kwv {

namespace {

// One more than is offered, since the present filter is among them.
int KeptFilterCount(int offered) {
    return offered == 0 || offered == std::numeric_limits<int>::max() ? 0 : offered + 1;
}

const TFont* FontOfGrid(const TqvCustomGridView& view) { return view.Control() ? &view.Control()->Font() : nullptr; }

// An entry of older forms, whose value now belongs to a property of another object. It is read and never written.
void AcceptMovedProperty(ExtraEntries& entries, const char* old_name, TPersistent& target, const char* name) {
    const auto read = [&target, name](const Variant& value) {
        const PropertyInfo& property = *target.Class().FindProperty(QLatin1String(name));
        if (property.Kind != PropertyKind::Enumeration)
            return property.Set(target, value);
        for (std::size_t number = 0; number < property.Names.size(); ++number)
            if (value.ToString().compare(QLatin1String(property.Names[number]), Qt::CaseInsensitive) == 0)
                return property.Set(target, int(number));
        throw EReadError(u"Invalid property value"_tr);
    };
    entries.Value(QLatin1String(old_name), read, nullptr, false);
}

}  // namespace

// --- stored forms

const ClassInfo& TqvGridFilterBox::Info() {
    using T = TqvGridFilterBox;
    static const ClassInfo info =
        Describe<T>("TqvGridFilterBox", TqvCustomGridOptions::Info())
            .Property("CustomizeDialog", &T::CustomizeDialog, &T::SetCustomizeDialog, true)
            .Property("MRUItemsListDropDownCount", &T::MRUItemsListDropDownCount, &T::SetMRUItemsListDropDownCount, 0)
            .Property("Position", &T::Position, &T::SetPosition, TqvGridFilterPosition::Bottom)
            .Property("Visible", &T::Visible, &T::SetVisible, TqvGridFilterVisible::NonEmpty);
    return info;
}

const ClassInfo& TqvGridItemFilterPopupOptions::Info() {
    using T = TqvGridItemFilterPopupOptions;
    static const ClassInfo info =
        Describe<T>("TqvGridItemFilterPopupOptions", TqvCustomGridOptions::Info())
            .Property("ApplyMultiSelectChanges", &T::ApplyMultiSelectChanges, &T::SetApplyMultiSelectChanges,
                      TqvGridItemFilterPopupApplyChangesMode::Immediately)
            .Property("DropDownWidth", &T::DropDownWidth, &T::SetDropDownWidth, 0)
            .Property("MaxDropDownItemCount", &T::MaxDropDownItemCount, &T::SetMaxDropDownItemCount, 15)
            .Property("MultiSelect", &T::MultiSelect, &T::SetMultiSelect, true);
    return info;
}

const ClassInfo& TqvCustomGridTableFiltering::Info() {
    using T = TqvCustomGridTableFiltering;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableFiltering", TqvCustomGridOptions::Info())
            .Property("MRUItemsList", &T::MRUItemsList, &T::SetMRUItemsList, true)
            .Property("MRUItemsListCount", &T::MRUItemsListCount, &T::SetMRUItemsListCount, 10);
    return info;
}

const ClassInfo& TqvGridTableFiltering::Info() {
    using T = TqvGridTableFiltering;
    static const ClassInfo info =
        Describe<T>("TqvGridTableFiltering", TqvCustomGridTableFiltering::Info())
            .Property("ColumnFilteredItemsList", &T::ColumnFilteredItemsList, &T::SetColumnFilteredItemsList, false)
            .Property("ColumnMRUItemsList", &T::ColumnMRUItemsList, &T::SetColumnMRUItemsList, true)
            .Property("ColumnMRUItemsListCount", &T::ColumnMRUItemsListCount, &T::SetColumnMRUItemsListCount, 5)
            .Object("ColumnPopup", &T::ColumnPopup);
    return info;
}

void TqvCustomGridTableFiltering::DefineProperties(ExtraEntries& entries) {
    TqvCustomGridOptions::DefineProperties(entries);
    for (const char* const name : {"CustomizeDialog", "MRUItemsListDropDownCount", "Position", "Visible"})
        AcceptMovedProperty(entries, name, GridView().FilterBox(), name);
    AcceptMovedProperty(entries, "DropDownWidth", ItemFilterPopup(), "DropDownWidth");
    AcceptMovedProperty(entries, "MaxDropDownCount", ItemFilterPopup(), "MaxDropDownItemCount");
}

void TqvGridTableFiltering::DefineProperties(ExtraEntries& entries) {
    TqvCustomGridTableFiltering::DefineProperties(entries);
    AcceptMovedProperty(entries, "ColumnPopupDropDownWidth", ColumnPopup(), "DropDownWidth");
    AcceptMovedProperty(entries, "ColumnPopupMaxDropDownItemCount", ColumnPopup(), "MaxDropDownItemCount");
}

// --- the settings

TqvCustomGridTableFiltering::TqvCustomGridTableFiltering(TqvCustomGridTableView& view) : TqvCustomGridOptions(view) {
    formats_ = GetFormatController().FormatChanged.Add([this] { FollowFormats(); });
}

TqvCustomGridTableFiltering::~TqvCustomGridTableFiltering() = default;

TqvCustomGridTableView& TqvCustomGridTableFiltering::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridOptions::GridView());
}

void TqvCustomGridTableFiltering::Assign(const TPersistent& source) {
    TqvCustomGridOptions::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvCustomGridTableFiltering*>(&source)) {
        SetItemFilteredValuesList(other->ItemFilteredValuesList());
        SetItemMRUValuesList(other->ItemMRUValuesList());
        SetItemMRUValuesListCount(other->ItemMRUValuesListCount());
        ItemFilterPopup().Assign(other->ItemFilterPopup());
    }
}

std::unique_ptr<TqvGridItemFilterPopupOptions> TqvCustomGridTableFiltering::CreateItemFilterPopup() const {
    return std::make_unique<TqvGridItemFilterPopupOptions>(GridView());
}

TqvGridItemFilterPopupOptions& TqvCustomGridTableFiltering::ItemFilterPopup() const {
    if (!item_filter_popup_)
        item_filter_popup_ = CreateItemFilterPopup();
    return *item_filter_popup_;
}

void TqvCustomGridTableFiltering::SetItemMRUValuesListCount(int value) {
    if (!Change(item_mru_values_list_count_, std::max(value, 0), TqvViewChangeKind::Properties))
        return;
    for (TqvCustomGridTableItem* const item : GridView().Items())
        item->DataBinding().FilterMRUValueItems().SetMaxCount(item_mru_values_list_count_);
}

// --- the filters used last

std::unique_ptr<TqvGridFilterMRUItems> TqvCustomGridTableFiltering::CreateMRUItems() const {
    return std::make_unique<TqvGridFilterMRUItems>(GridView().Filtering());
}

TqvGridFilterMRUItems& TqvCustomGridTableFiltering::MRUItems() const {
    if (!mru_items_) {
        mru_items_ = CreateMRUItems();
        mru_items_->SetMaxCount(KeptFilterCount(mru_items_list_count_));
    }
    return *mru_items_;
}

void TqvCustomGridTableFiltering::SetMRUItemsListCount(int value) {
    if (!Change(mru_items_list_count_, std::max(value, 0), TqvViewChangeKind::Properties))
        return;
    MRUItems().SetMaxCount(KeptFilterCount(mru_items_list_count_));
    MRUItems().RefreshVisibleItems();
}

bool TqvCustomGridTableFiltering::IsMRUItemsListAvailable() const {
    return mru_items_list_ && !MRUItems().VisibleItems().empty();
}

void TqvCustomGridTableFiltering::AddFilterToMRUItems(const TqvFilterCriteria* filter) {
    MRUItems().AddItem(filter ? *filter : GridView().DataController().Filter());
}

void TqvCustomGridTableFiltering::FollowFormats() {
    TqvCustomGridTableView& view = GridView();
    TqvCustomDataController& data = view.DataController();
    if (view.IsDestroying())
        return;
    const std::list<TqvGridFilterMRUItem> recent = MRUItems().Items();
    MRUItems().Clear();
    for (const TqvGridFilterMRUItem& item : recent | std::views::reverse) {
        const std::unique_ptr<TqvDataFilterCriteria> filter = data.CreateExtraFilter();
        item.ApplyTo(*filter);
        WriteValuesAsHere(*filter, view);
        MRUItems().Add({data, *filter});
    }
    if (!data.Filter().IsBlank())
        WriteValuesAsHere(data.Filter(), view);
    MRUItems().RefreshVisibleItems();
}

void TqvCustomGridTableFiltering::FilterCriteriaChanged() { MRUItems().RefreshVisibleItems(); }

// The filter box gains or loses a button.
void TqvCustomGridTableFiltering::VisibleMRUItemsCountChanged(int old_count, int new_count) {
    if (mru_items_list_ && (old_count == 0 || new_count == 0))
        Changed(TqvViewChangeKind::Size);
}

// --- the dialogs

void TqvCustomGridTableFiltering::ShowFilterDialog(TqvCustomGridTableItem* item) {
    TqvCustomGridTableView& view = GridView();
    if (view.FireFilterDialogShow(item) || view.IsReleased() || (item && view.IndexOfItem(item) < 0))
        return;
    if (item && !IsCriteriaUnsupportedByFilterDialog(view.DataController().Filter()))
        ShowCustomDialog(*item);
    else if (!view.FireFilterCustomization() && !view.IsReleased())
        ShowFilterBuilder();
}

void TqvCustomGridTableFiltering::ShowFilterBuilder() {
    TqvCustomGridTableView& view = GridView();
    const TNotifyEvent applied = [this](TPersistent&) { ActivateAndRememberFilter(); };
    ExecuteFilterControlDialog(&view, view.LookAndFeel(), applied, view.OnFilterControlDialogShow, clDefault, {},
                               FontOfGrid(view));
}

void TqvCustomGridTableFiltering::ShowCustomDialog(TqvCustomGridTableItem& item) {
    TqvCustomGridTableView& view = GridView();
    const TqvCustomEditProperties* const properties = item.GetPropertiesForDisplay();
    if (properties && ExecuteFilterDialog(view.DataController().Filter(), &item, *properties, item.GetFilterCaption(),
                                          item.DataBinding().ValueTypeClass(), view.LookAndFeel(), FontOfGrid(view)))
        ActivateAndRememberFilter();
}

void TqvCustomGridTableFiltering::ActivateAndRememberFilter() {
    TqvDataFilterCriteria& filter = GridView().DataController().Filter();
    if (GridView().IsReleased() || filter.IsBlank())
        return;
    filter.SetActive(true);
    AddFilterToMRUItems();
}

}  // namespace kwv
