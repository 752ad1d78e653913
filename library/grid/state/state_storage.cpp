// Stores a view's state in a settings store, and restores it. Each object has one key, with its class and then its
// values in the order in which it lists them:
//
//     [Orders]                         the view
//     StoredClass=TqvGridTableView
//     Footer=True
//     RemovedSummaries=                what the program sums up, and somebody has taken away
//     [Orders\Price]                   each of its children
//     StoredClass=TqvGridColumn
//     Width=64
//
// Both ways go through a copy in memory: nothing is written before all has been asked, and nothing is changed before
// all has been read. Anybody may have written into the store, a slip or the next version of the program. So each value
// is taken by itself, and what can't be is named in one exception at the end.
#include "library/grid/control/grid_control.h"
#include "library/grid/state/stored_keys.h"
#include "library/grid/state/stored_summaries.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/base/change_lock.h"
#include "platform/base/errors.h"
#include "platform/objects/class_info.h"
#include "platform/system/settings_store.h"
#include "platform/windows/desk.h"

#include <QSet>
#include <map>

namespace kwv {

namespace {

constexpr QStringView ClassKey = u"StoredClass", RemovedKey = u"RemovedSummaries", BetweenNames = u", ";

// --- published properties. Enumerations are stored by name.

bool IsPlain(const PropertyInfo& property) { return property.Kind <= PropertyKind::Value && property.Set; }

Variant GetPublished(const TPersistent& object, const PropertyInfo& property) {
    const Variant value = property.Get(object);
    if (property.Kind != PropertyKind::Enumeration)
        return value;
    return QString::fromLatin1(property.Names[std::size_t(value.ToInt())]);
}

int OrdinalOf(const ValueFromStore& value, std::span<const char* const> names) {
    for (int ordinal = 0; ordinal < int(names.size()); ++ordinal)
        if (value.AsText().compare(QLatin1String(names[std::size_t(ordinal)]), Qt::CaseInsensitive) == 0)
            return ordinal;
    value.Refuse();
}

void SetPublished(TPersistent& object, const PropertyInfo& property, const ValueFromStore& value) {
    switch (property.Kind) {
        case PropertyKind::Enumeration: return property.Set(object, OrdinalOf(value, property.Names));
        case PropertyKind::Boolean: return property.Set(object, value.AsBool());
        case PropertyKind::Integer: return property.Set(object, value.AsInt());
        case PropertyKind::Text: return property.Set(object, value.AsText());
        default: return property.Set(object, value.Value);
    }
}

// --- between objects and states. A handler may end the object at any value.

ObjectState StateOf(TPersistent& object, const QString& given_name) {
    auto* const stored = dynamic_cast<IqvGridStoredObject*>(&object);
    ObjectState state{given_name, object.Class().Name(), {}, object};
    if (stored && given_name.isEmpty())
        state.Name = stored->GetStoredObjectName();

    TStringList keys;
    state.HasPublishedValues = !stored || !stored->GetStoredProperties(keys);
    for (const QString& key : keys.Lines())
        if (const Variant value = state.Object ? stored->GetStoredPropertyValue(key) : Variant(); !value.IsEmpty())
            state.Values.emplace_back(key, value);
    if (state.HasPublishedValues && state.Object)
        for (const PropertyInfo* const property : object.Class().Properties())
            if (IsPlain(*property))
                state.Values.emplace_back(property->Name, GetPublished(object, *property));
    return state;
}

ViewState StateOf(TqvCustomGridView& view) {
    ViewState state{StateOf(view, {})};
    std::vector<std::pair<QString, WeakLink<TPersistent>>> children;
    for (const TqvGridStoredChild& child : view.GetStoredChildren())
        children.emplace_back(child.Name, child.Object);
    for (const auto& [name, child] : children)
        if (child)
            state.push_back(StateOf(*child, name));
    return state;
}

// Those that the program has made, and the view no longer has. None: it stores no summaries.
std::optional<QStringList> RemovedSummaries(TqvCustomGridView& view, const ViewState& present) {
    auto* const table = dynamic_cast<TqvCustomGridTableView*>(&view);
    if (!table || !table->StorageOptions.testFlag(TqvGridStorageOption::Summary))
        return {};
    QStringList names;
    for (const ObjectState& object : present)
        if (const QString name = NameOfSummary(object); !name.isEmpty())
            names += name;
    if (!table->ProgramSummaries)
        table->ProgramSummaries = names;
    QStringList removed = *table->ProgramSummaries;
    removed.removeIf([&](const QString& name) { return names.contains(name); });
    return removed;
}

void SetValue(TPersistent& object, bool has_published_values, const ValueFromStore& value) {
    const PropertyInfo* const property = has_published_values ? object.Class().FindProperty(value.Key) : nullptr;
    if (property && IsPlain(*property))
        SetPublished(object, *property, value);
    else if (auto* const stored = dynamic_cast<IqvGridStoredObject*>(&object))
        stored->SetStoredPropertyValue(value.Key, value.Value);
}

// Gives a view another state, and notes what it can't take.
class Restoration {
public:
    // PlaceOf tells where a value of an object stands. From here on the program's summaries are known, also when there
    // is nothing to restore yet.
    using PlaceOf = std::function<QString(const QString& object, const QString& value)>;
    Restoration(TqvCustomGridView& view, PlaceOf place_of)
        : view_(view), table_(dynamic_cast<TqvCustomGridTableView*>(&view)),
          item_class_(table_ ? table_->GetTableItemClass().Name() : QString()), place_of_(std::move(place_of)),
          present_(StateOf(view)), has_summaries_(RemovedSummaries(view, present_).has_value()) {}

    // Without the removed ones, as the first versions have stored it, a view keeps all summaries that it has.
    void Apply(const ViewState& stored, const std::optional<QStringList>& removed) {
        SetValues(present_.front(), stored.front());
        std::vector<const ObjectState*> summaries;
        for (const ObjectState& child : std::span(stored).subspan(1))
            if (const TPersistent* const item = FindItem(child.Name))
                RestoreItem(*item, child);
            else if (child.Class == item_class_)
                Create(child, child.Name);
            else
                summaries.push_back(&child);
        const std::vector<StoredSummary> with_their_own =
            WithTheirOwn(summaries, std::span(present_).subspan(1), [this](auto& one) { return ColumnOf(one); });
        if (removed && has_summaries_)
            RemoveSummaries(with_their_own, *removed);
        for (const auto& [summary, name, own] : with_their_own)
            if (own)
                SetValues(*own, *summary);
            else if (ValueOf(*summary, u"Column").isEmpty() || ColumnOf(*summary))
                Create(*summary, name);
        PlaceNewItems(stored);
    }

    // Answers whether the work came to its end.
    template <class Work>
    bool Try(const QString& object, const QString& value, const Work& work) {
        try {
            work();
            return true;
        } catch (const EAbort&) {
        } catch (const Exception& error) {
            faults_ += u"%1: %2"_s.arg(place_of_(object, value), error.Message());
        }
        return false;
    }

    void ThrowFaults() const {
        constexpr int MostShown = 5;
        if (faults_.isEmpty())
            return;
        QString message = u"Not all could be restored."_tr + u'\n' + faults_.mid(0, MostShown).join(u'\n');
        if (faults_.size() > MostShown)
            message += u'\n' + u"There are %1 more."_tr.arg(faults_.size() - MostShown);
        throw EReadError(message);
    }

private:
    const TPersistent* FindItem(const QString& stored_name) const {
        return table_ && !view_.IsReleased() ? table_->FindItemByStoredName(stored_name) : nullptr;
    }

    // Of those that aren't stored, only what is new in the program stays.
    void RemoveSummaries(const std::vector<StoredSummary>& stored, const QStringList& removed) {
        for (const ObjectState& own : present_) {
            const QString name = NameOfSummary(own);
            const bool is_stored = std::ranges::find(stored, &own, &StoredSummary::Own) != stored.end();
            const bool is_new = table_->ProgramSummaries->contains(name) && !removed.contains(name);
            if (!name.isEmpty() && !is_stored && !is_new)
                view_.DeleteStoredObject(*own.Object);
        }
    }

    void RestoreItem(const TPersistent& item, const ObjectState& stored) {
        const auto own =
            std::ranges::find_if(present_, [&](const ObjectState& state) { return state.Object.Get() == &item; });
        if (own != present_.end())
            SetValues(*own, stored);
    }

    // A whole arrangement numbers its items from 0 on. Some of them may be gone, and an item that is new since then
    // doesn't take their places: it stays behind the one that it follows in the program.
    void PlaceNewItems(const ViewState& stored) {
        if (!table_ || view_.IsReleased())
            return;
        GridItemList::Items order;
        std::multimap<int, const ObjectState*> places;
        for (const ObjectState& child : stored)
            if (const QString index = ValueOf(child, u"Index"); child.Class == item_class_ || !index.isEmpty())
                places.emplace(index.toInt(), &child);
        for (int place = 0; const auto& [index, child] : places) {
            if (index != place++)
                return;
            if (TqvCustomGridTableItem* const item = table_->FindItemByStoredName(child->Name))
                order.push_back(item);
        }
        const GridItemList::Items& items = table_->Items();
        for (auto item = items.begin(); item != items.end(); ++item)
            if (std::ranges::find(order, *item) == order.end())
                order.insert(item == items.begin() ? order.begin() : std::ranges::find(order, item[-1]) + 1, *item);
        for (int place = 0; TqvCustomGridTableItem* const item : order)
            table_->SetItemIndex(*item, place++);
    }

    const TPersistent* ColumnOf(const ObjectState& summary) const { return FindItem(ValueOf(summary, u"Column")); }

    void SetValues(const ObjectState& target, const ObjectState& stored) {
        for (const auto& [key, value] : stored.Values)
            if (TPersistent* const object = target.Object.Get())
                Try(stored.Name, key, [&] { SetValue(*object, target.HasPublishedValues, {key, value}); });
    }

    void Create(const ObjectState& stored, const QString& name) {
        Try(stored.Name, {}, [&] {
            if (TPersistent* const object = view_.IsReleased() ? nullptr : view_.CreateStoredChild(name, stored.Class))
                SetValues(StateOf(*object, name), stored);
        });
    }

    TqvCustomGridView& view_;
    TqvCustomGridTableView* const table_;
    const QString item_class_;
    const PlaceOf place_of_;
    const ViewState present_;
    const bool has_summaries_;
    QStringList faults_;
};

// --- between states and stores

QString Below(const QString& path, const QString& name) { return path.isEmpty() ? name : path + u'\\' + name; }

QString KeyOf(const TqvCustomGridView& view, const QString& path) {
    if (view.GetStoredObjectName().isEmpty())
        throw EInvalidOperation(u"A view is stored under its Name or its StoringName, and has neither"_tr);
    return Below(path, view.GetStoredObjectName());
}

void CheckNames(std::span<const ObjectState> children) {
    QSet<QString> taken{QString()};
    for (const ObjectState& child : children) {
        if (taken.contains(child.Name.toCaseFolded()))
            throw EInvalidOperation(u"Each column needs a Name of its own, unless its view has a StoringName"_tr);
        taken += child.Name.toCaseFolded();
    }
}

void WriteObject(TSettingsStore& store, const QString& key, const ObjectState& state) {
    store.OpenKey(key);
    store.Write(ClassKey.toString(), state.Class);
    for (const auto& [name, value] : state.Values)
        store.Write(name, value);
}

ObjectState ReadObject(TSettingsStore& store, const QString& key, const QString& name) {
    store.OpenKey(key);
    ObjectState state{name, store.Read(ClassKey.toString()).ToString(), {}};
    for (const QString& value_name : store.Names())
        if (value_name.compare(ClassKey, Qt::CaseInsensitive) != 0 &&
            value_name.compare(RemovedKey, Qt::CaseInsensitive) != 0)
            state.Values.emplace_back(value_name, store.Read(value_name));
    return state;
}

}  // namespace

void TqvCustomGridView::StoreTo(TSettingsStore& store, const QString& path) {
    const QString key = KeyOf(*this, path);
    const ViewState state = StateOf(*this);
    if (IsReleased())
        return;
    const std::optional<QStringList> removed = RemovedSummaries(*this, state);
    const auto children = std::span(state).subspan(1);
    CheckNames(children);

    const KeepOpenedKey opened(store);
    store.OpenKey(key);
    store.DeleteKey();
    WriteObject(store, key, state.front());
    if (removed)
        store.Write(RemovedKey.toString(), removed->join(BetweenNames));
    for (const ObjectState& child : children)
        WriteObject(store, Below(key, child.Name), child);
    store.Save();
}

void TqvCustomGridView::RestoreFrom(TSettingsStore& store, const QString& path) {
    const QString key = KeyOf(*this, path);
    const KeepOpenedKey opened(store);
    ViewState stored{ReadObject(store, key, {})};
    for (const QString& name : store.SubKeys())
        stored.push_back(ReadObject(store, Below(key, name), name));
    Restoration restoration(*this, [&](const QString& object, const QString& value) {
        store.OpenKey(object.isEmpty() ? key : Below(key, object));
        return store.PlaceOf(value);
    });
    if (stored.size() == 1 && stored.front().Values.empty())
        return;
    // A column or an edge that somebody is dragging belongs to the arrangement that goes.
    if (Desk& desk = Desk::Get(); Control() && desk.Capture() && Control()->ContainsControl(desk.Capture()))
        desk.CancelCapture();
    store.OpenKey(key);
    const Variant names = store.Read(RemovedKey.toString());
    const auto removed =
        names.IsEmpty() ? std::nullopt : std::optional(names.ToString().split(BetweenNames.toString()));
    const auto restore = [&] {
        BeginRestoring();
        try {
            restoration.Apply(stored, removed);
        } catch (...) {
            CancelRestoring();
            throw;
        }
        EndRestoring();
    };
    // When the update ends, the records are arranged by what was restored. The inner one lets that happen also when
    // something couldn't be restored; the outer one hears of a filter that fails only there, at the records.
    const bool is_arranged = restoration.Try({}, {}, [&] {
        const Updating update(*this);
        restoration.Try({}, {}, restore);
    });
    // The view goes on without such a filter.
    if (!is_arranged && !IsReleased() && StorageOptions.testFlag(TqvGridStorageOption::Filter))
        SetStoredPropertyValue(u"FilterActive"_s, false);
    restoration.ThrowFaults();
}

}  // namespace kwv
