// What views store of themselves, and how a table view takes it back. A descendant's keys come before its base's.
#include "library/base/hex_text.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/filtercontrol/value_entry.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/filter/recent_filters.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/state/restored_values.h"
#include "library/grid/state/stored_keys.h"
#include "library/grid/table/table_view.h"
#include "platform/base/finally.h"

namespace kwv {

namespace {

using Table = TqvGridTableView;
using Given = const ValueFromStore&;

constexpr std::uint8_t PresentVersion = 1;

bool IsKey(const QString& name, QStringView key) { return name.compare(key, Qt::CaseInsensitive) == 0; }

// Before there were three modes it was a truth value.
TqvGridGroupFootersMode GroupFootersOf(Given value) {
    using enum TqvGridGroupFootersMode;
    if (value.Value.IsText() || value.Value.Type() == Variant::Kind::Boolean)
        return value.AsBool() ? VisibleWhenExpanded : Invisible;
    return value.AsOrdinal(AlwaysVisible);
}

// clang-format off
constexpr StoredKey<Table> TableKeys[] = {
    {"Footer",
     [](Table& view) { return Variant(view.OptionsView().Footer()); },
     [](Table& view, Given value) { view.OptionsView().SetFooter(value.AsBool()); }},
    {"GroupByBox",
     [](Table& view) { return Variant(view.OptionsView().GroupByBox()); },
     [](Table& view, Given value) { view.OptionsView().SetGroupByBox(value.AsBool()); }},
    {"GroupFooters",
     [](Table& view) { return Variant(std::uint8_t(view.OptionsView().GroupFooters())); },
     [](Table& view, Given value) { view.OptionsView().SetGroupFooters(GroupFootersOf(value)); }},
    {"NewItemRow",
     [](Table& view) { return Variant(view.NewItemRow().Visible()); },
     [](Table& view, Given value) { view.NewItemRow().SetVisible(value.AsBool()); }},
};
// clang-format on

// --- the filter's keys. The recent filters are numbered from the latest, and listed from the oldest.

constexpr QStringView FilterActiveKey = u"FilterActive", FilterKey = u"Filter", RecentFilterKey = u"FilterMRUItem";

QString TextOf(const TqvFilterCriteria& filter) {
    TMemoryStream stream;
    filter.WriteToStream(stream);
    return StreamToHexString(stream);
}

// Answers how many of its conditions are about items that aren't there any more.
int ReadFilter(const QString& text, QStringView key, TqvFilterCriteria& filter) {
    TMemoryStream stream;
    HexStringToStream(text, stream);
    stream.SetPosition(0);
    try {
        return filter.ReadFromStream(stream);
    } catch (const EReadError&) {
        throw EReadError(u"The stored value of %1 is damaged"_tr.arg(key));
    }
}

using OwnedFilter = std::unique_ptr<TqvDataFilterCriteria>;

bool IsFilterActive(Given value) {
    try {
        return StringToBoolean(value.AsText());
    } catch (const EPropertyConvertError&) {
        value.Refuse();
    }
}

// Answers whether the key is one of the filter's.
bool HoldFilterValue(Given value, RestoredValues& held) {
    if (IsKey(value.Key, FilterActiveKey))
        held.FilterActive = IsFilterActive(value);
    else if (IsKey(value.Key, FilterKey))
        held.Filter = value.AsText();
    else if (value.Key.startsWith(RecentFilterKey, Qt::CaseInsensitive))
        held.RecentFilters += value.AsText();
    else
        return false;
    return true;
}

// The items that asked for an index come in the order of those numbers, each at its own as nearly as can be. The
// others keep their order, in the places that are left.
GridItemList::Items InRestoredOrder(const GridItemList::Items& items, const RestoredValues& values) {
    GridItemList::Items order = items;
    for (const auto& [index, item] : values.Order)
        std::erase(order, item.Get());
    int first_free = 0;
    for (const auto& [index, item] : values.Order) {
        if (std::ranges::count(items, item.Get()) == 0)
            continue;
        const int place = std::clamp(index, first_free, int(order.size()));
        order.insert(order.begin() + place, item.Get());
        first_free = place + 1;
    }
    return order;
}

}  // namespace

// --- every view

bool TqvCustomGridView::GetStoredProperties(TStrings& names) {
    names.Add(u"Version"_s);
    CallHandler(OnGetStoredProperties, *this, names);
    return true;
}

Variant TqvCustomGridView::GetStoredPropertyValue(const QString& name) {
    Variant value = IsKey(name, u"Version") ? Variant(PresentVersion) : Variant();
    CallHandler(OnGetStoredPropertyValue, *this, name, value);
    return value;
}

void TqvCustomGridView::SetStoredPropertyValue(const QString& name, const Variant& value) {
    if (IsKey(name, u"Version"))
        restored_version_ = ValueFromStore{name, value}.AsInt();
    CallHandler(OnSetStoredPropertyValue, *this, name, value);
}

// --- every view with records

bool TqvCustomGridTableView::GetStoredProperties(TStrings& names) {
    if (StorageOptions.testFlag(TqvGridStorageOption::Filter)) {
        names.Add(FilterActiveKey.toString());
        names.Add(FilterKey.toString());
        for (int left = Filtering().MRUItemsList() ? Filtering().MRUItems().Count() : 0; left > 0; --left)
            names.Add(RecentFilterKey.toString() + QString::number(left - 1));
    }
    return TqvCustomGridView::GetStoredProperties(names);
}

Variant TqvCustomGridTableView::GetStoredPropertyValue(const QString& name) {
    if (StorageOptions.testFlag(TqvGridStorageOption::Filter)) {
        if (IsKey(name, FilterActiveKey))
            return DataController().Filter().Active();
        if (IsKey(name, FilterKey))
            return TextOf(DataController().Filter());
        for (int index = 0; index < Filtering().MRUItems().Count(); ++index)
            if (IsKey(name, RecentFilterKey.toString() + QString::number(index)))
                return TextOf(Filtering().MRUItems().Get(index).Filter());
    }
    return TqvCustomGridView::GetStoredPropertyValue(name);
}

void TqvCustomGridTableView::SetStoredPropertyValue(const QString& name, const Variant& value) {
    RestoredValues alone;
    if (!StorageOptions.testFlag(TqvGridStorageOption::Filter) ||
        !HoldFilterValue({name, value}, restored_ ? *restored_ : alone))
        TqvCustomGridView::SetStoredPropertyValue(name, value);
    else if (!restored_)
        ApplyRestoredFilter(alone);
}

void TqvCustomGridTableView::SetItemIndex(TqvCustomGridTableItem& item, int index) {
    if (!restored_)
        return MoveItem(item, index);
    std::erase_if(restored_->Order, [&](const auto& request) { return request.second == &item; });
    restored_->Order.emplace(index, item);
}

void TqvCustomGridTableView::BeginRestoring() {
    if (pending_)
        throw EInvalidOperation(u"A view can't be restored while it is being restored, read or assigned"_tr);
    TqvCustomGridView::BeginRestoring();
    restored_ = std::make_unique<RestoredValues>();
    pending_ = &restored_->Positions;
}

void TqvCustomGridTableView::CancelRestoring() {
    pending_ = nullptr;
    restored_.reset();
    TqvCustomGridView::CancelRestoring();
}

void TqvCustomGridTableView::EndRestoring() {
    pending_ = nullptr;
    const std::unique_ptr<RestoredValues> values = std::move(restored_);
    for (int index = 0; const auto& item : GridItemList::LinksTo(InRestoredOrder(Items(), *values)))
        if (item)
            MoveItem(*item, index++);
    ApplyPositions(values->Positions);
    const auto apply_filter = [&] {
        if (!IsReleased())
            ApplyRestoredFilter(*values);
    };
    TryFinally(apply_filter, [this] { TqvCustomGridView::EndRestoring(); });
}

// Each is read aside, so that one which is damaged, or doesn't suit the items any more, changes nothing.
void TqvCustomGridTableView::ApplyRestoredFilter(const RestoredValues& values) {
    QStringList faults;
    const auto add_fault = [&](const QString& fault) {
        if (!faults.contains(fault))  // the latest of the recent ones is the view's
            faults += fault;
    };
    const auto read = [&](const QString& text, QStringView key) {
        OwnedFilter filter = DataController().CreateExtraFilter();
        try {
            if (ReadFilter(text, key, *filter) > 0)
                add_fault(u"Conditions about columns that are gone were left out of the filter"_tr);
            RequireFittingValues(*filter, *this);
            WriteValuesAsHere(*filter, *this);
        } catch (const Exception& error) {
            add_fault(error.Message());
            filter.reset();
        }
        return filter;
    };
    std::vector<OwnedFilter> recent;
    for (const QString& text : values.RecentFilters)
        recent.push_back(read(text, RecentFilterKey));
    const OwnedFilter stored = values.Filter ? read(*values.Filter, FilterKey) : nullptr;
    if (stored || !values.Filter) {
        TqvDataFilterCriteria& filter = DataController().Filter();
        const Updating update(filter);
        if (stored)
            filter.CopyItems(*stored, false);
        if (values.FilterActive)
            filter.SetActive(*values.FilterActive);
    }
    for (const OwnedFilter& filter : recent)
        if (filter && !IsReleased())
            Filtering().MRUItems().AddItem(*filter);
    if (!faults.isEmpty())
        throw EReadError(faults.join(u'\n'));
}

// --- the table view

bool TqvGridTableView::GetStoredProperties(TStrings& names) {
    StoredKeys(*this, TableKeys).List(names);
    return TqvCustomGridTableView::GetStoredProperties(names);
}

Variant TqvGridTableView::GetStoredPropertyValue(const QString& name) {
    const std::optional<Variant> own = StoredKeys(*this, TableKeys).Read(name);
    return own ? *own : TqvCustomGridTableView::GetStoredPropertyValue(name);
}

void TqvGridTableView::SetStoredPropertyValue(const QString& name, const Variant& value) {
    if (!StoredKeys(*this, TableKeys).Write(name, value))
        TqvCustomGridTableView::SetStoredPropertyValue(name, value);
}

}  // namespace kwv
