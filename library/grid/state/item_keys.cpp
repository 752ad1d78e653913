// What items, columns and summaries store of themselves.
#include "library/editors/description/edit_properties.h"
#include "library/grid/columns/column.h"
#include "library/grid/state/stored_keys.h"
#include "library/grid/styles/table_summary_items.h"
#include "library/grid/table/custom_table_view.h"

namespace kwv {

namespace {

using Item = TqvCustomGridTableItem;
using Given = const ValueFromStore&;

// The default editor of a value type serves all items, so this one gets an editor of its own first.
void AlignEditor(Item& item, Alignment alignment) {
    const TqvCustomEditProperties& editor = *item.GetPropertiesForDisplay();
    if (editor.Alignment().Horz() == alignment)
        return;
    if (!item.RepositoryItem() && !item.Properties()) {
        item.SetPropertiesClass(&editor.Class());
        item.SetProperties(editor);
    }
    if (TqvCustomEditProperties* const own = item.GetPropertiesForDisplay())
        own->Alignment().SetHorz(alignment);
}

// An item that is only grouped reports an ascending order too, but no position.
void PlaceAmongSorted(Item& item, int position) {
    if (position < 0 && item.SortOrder() == TqvDataSortOrder::Ascending)
        item.SetSortOrder(TqvDataSortOrder::None);
    else
        item.SetSortIndex(position);
}

// clang-format off
constexpr StoredKey<Item> ItemKeys[] = {
    {"AlignmentHorz",
     [](Item& item) { return Variant(std::uint8_t(item.GetPropertiesForDisplay()->Alignment().Horz())); },
     [](Item& item, Given value) { AlignEditor(item, value.AsOrdinal(Alignment::Center)); },
     [](Item& item) { return item.GetPropertiesForDisplay() != nullptr; }},
    {"Index",
     [](Item& item) { return Variant(item.Index()); },
     [](Item& item, Given value) { item.SetIndex(value.AsInt()); }},
    // Its own setting: a column that is the preview now may be an ordinary one at the next start.
    {"Visible",
     [](Item& item) { return Variant(item.Item::Visible()); },
     [](Item& item, Given value) { item.SetVisible(value.AsBool()); }},
    {"SortOrder",
     [](Item& item) { return Variant(std::uint8_t(item.SortOrder())); },
     [](Item& item, Given value) { item.SetSortOrder(value.AsOrdinal(TqvDataSortOrder::Descending)); }},
    {"SortIndex",
     [](Item& item) { return Variant(item.SortIndex()); },
     [](Item& item, Given value) { PlaceAmongSorted(item, value.AsInt()); }},
    {"WasVisibleBeforeGrouping",
     [](Item& item) { return Variant(item.WasVisibleBeforeGrouping); },
     [](Item& item, Given value) { item.WasVisibleBeforeGrouping = value.AsBool(); }},
};

constexpr StoredKey<TqvGridColumn> ColumnKeys[] = {
    {"GroupIndex",
     [](TqvGridColumn& column) { return Variant(column.GroupIndex()); },
     [](TqvGridColumn& column, Given value) { column.SetGroupIndex(value.AsInt()); }},
    {"Width",
     [](TqvGridColumn& column) { return Variant(column.Width()); },
     [](TqvGridColumn& column, Given value) { column.SetWidth(value.AsInt()); }},
};

// Of a summary item, and of the link of a summary group.
template <class Summary>
constexpr StoredKey<Summary> SummaryKeys[1] = {
    {"Column",
     [](Summary& summary) { return Variant(summary.Column() ? summary.Column()->GetStoredObjectName() : QString()); },
     [](Summary& summary, Given name) { summary.SetLinkedItem(summary.GridView().FindItemByStoredName(name.AsText())); }},
};
// clang-format on

template <class Summary>
StoredKeys<Summary> KeysOf(Summary& summary) {
    return {summary, SummaryKeys<Summary>};
}

}  // namespace

// --- items

QString TqvCustomGridTableItem::GetStoredObjectName() const {
    return view_ && view_->HasStoringName() ? QString::number(id_) : Name();
}

bool TqvCustomGridTableItem::GetStoredProperties(TStrings& names) {
    StoredKeys(*this, ItemKeys).List(names);
    CallHandler(OnGetStoredProperties, *this, names);
    return true;
}

Variant TqvCustomGridTableItem::GetStoredPropertyValue(const QString& name) {
    if (const std::optional<Variant> own = StoredKeys(*this, ItemKeys).Read(name))
        return *own;
    Variant value;
    CallHandler(OnGetStoredPropertyValue, *this, name, value);
    return value;
}

void TqvCustomGridTableItem::SetStoredPropertyValue(const QString& name, const Variant& value) {
    if (!StoredKeys(*this, ItemKeys).Write(name, value))
        CallHandler(OnSetStoredPropertyValue, *this, name, value);
}

// --- columns

bool TqvGridColumn::GetStoredProperties(TStrings& names) {
    StoredKeys(*this, ColumnKeys).List(names);
    return TqvCustomGridTableItem::GetStoredProperties(names);
}

Variant TqvGridColumn::GetStoredPropertyValue(const QString& name) {
    const std::optional<Variant> own = StoredKeys(*this, ColumnKeys).Read(name);
    return own ? *own : TqvCustomGridTableItem::GetStoredPropertyValue(name);
}

void TqvGridColumn::SetStoredPropertyValue(const QString& name, const Variant& value) {
    if (!StoredKeys(*this, ColumnKeys).Write(name, value))
        TqvCustomGridTableItem::SetStoredPropertyValue(name, value);
}

// --- summaries. Their kind and format are published properties.

bool TqvGridTableSummaryItem::GetStoredProperties(TStrings& names) {
    KeysOf(*this).List(names);
    return false;
}

Variant TqvGridTableSummaryItem::GetStoredPropertyValue(const QString& name) {
    return KeysOf(*this).Read(name).value_or(Variant());
}

void TqvGridTableSummaryItem::SetStoredPropertyValue(const QString& name, const Variant& value) {
    KeysOf(*this).Write(name, value);
}

bool TqvGridTableSummaryGroupItemLink::GetStoredProperties(TStrings& names) {
    KeysOf(*this).List(names);
    return true;
}

Variant TqvGridTableSummaryGroupItemLink::GetStoredPropertyValue(const QString& name) {
    return KeysOf(*this).Read(name).value_or(Variant());
}

void TqvGridTableSummaryGroupItemLink::SetStoredPropertyValue(const QString& name, const Variant& value) {
    KeysOf(*this).Write(name, value);
}

}  // namespace kwv
