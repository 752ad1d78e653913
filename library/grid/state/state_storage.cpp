// Stores a view's state in a settings store, and restores it. Each object has one key, with its class and then its
// values in the order in which it lists them:
//
//     [Orders]                         the view
//     StoredClass=TqvGridTableView
//     Footer=True
//     [Orders\Price]                   each of its children
//     StoredClass=TqvGridColumn
//     Width=64
//
// Both ways go through a copy in memory: nothing is written before all has been asked, and nothing is changed before
// the view's former values are known.
#include "library/grid/state/stored_keys.h"
#include "library/grid/view/grid_view.h"
#include "platform/base/change_lock.h"
#include "platform/base/guard.h"
#include "platform/objects/class_info.h"
#include "platform/system/settings_store.h"

#include <QHash>
#include <QSet>

namespace kwv {

namespace {

constexpr QStringView ClassKey = u"StoredClass";

struct ObjectState {
    QString Name, Class;
    std::vector<std::pair<QString, Variant>> Values;
    // The last two are known only of a state that was taken from its object.
    WeakLink<TPersistent> Object = {};
    bool HasPublishedValues = false;
};

// The view comes first.
using ViewState = std::vector<ObjectState>;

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

void SetValues(const ObjectState& target, const ObjectState& source) {
    for (const auto& [key, value] : source.Values) {
        TPersistent* const object = target.Object.Get();
        if (!object)
            return;
        const PropertyInfo* const property = target.HasPublishedValues ? object->Class().FindProperty(key) : nullptr;
        if (property && IsPlain(*property))
            SetPublished(*object, *property, {key, value});
        else if (auto* const stored = dynamic_cast<IqvGridStoredObject*>(object))
            stored->SetStoredPropertyValue(key, value);
    }
}

// Gives a view another state, and can take back as much of that as it has done.
class Restoration {
public:
    explicit Restoration(TqvCustomGridView& view) : view_(view), before_(StateOf(view)) {}

    void Apply(const ViewState& stored) {
        Change(before_.front(), stored.front());
        QHash<QString, const ObjectState*> present;
        for (const ObjectState& child : std::span(before_).subspan(1))
            present[child.Name.toCaseFolded()] = &child;
        for (const ObjectState& child : std::span(stored).subspan(1))
            if (const ObjectState* const found = present.value(child.Name.toCaseFolded()))
                Change(*found, child);
            else if (!view_.IsReleased())
                Create(child);
    }

    bool HasChanges() const { return !changed_.empty(); }

    void TakeBack() {
        for (auto object = created_.rbegin(); object != created_.rend(); ++object)
            if (*object)
                view_.DeleteStoredObject(**object);
        for (const ObjectState* const former : std::exchange(changed_, {}))
            SetValues(*former, *former);
    }

private:
    void Change(const ObjectState& former, const ObjectState& stored) {
        changed_.push_back(&former);
        SetValues(former, stored);
    }

    void Create(const ObjectState& stored) {
        if (TPersistent* const object = view_.CreateStoredChild(stored.Name, stored.Class)) {
            created_.emplace_back(object);
            SetValues(StateOf(*object, stored.Name), stored);
        }
    }

    TqvCustomGridView& view_;
    const ViewState before_;
    std::vector<const ObjectState*> changed_;
    std::vector<WeakLink<TPersistent>> created_;
};

// When the work throws, the remedy runs and the exception goes on.
void OrElse(const std::function<void()>& work, const std::function<void()>& remedy) {
    try {
        work();
    } catch (...) {
        Guarded(remedy);
        throw;
    }
}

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
        if (value_name.compare(ClassKey, Qt::CaseInsensitive) != 0)
            state.Values.emplace_back(value_name, store.Read(value_name));
    return state;
}

}  // namespace

void TqvCustomGridView::StoreTo(TSettingsStore& store, const QString& path) {
    const QString key = KeyOf(*this, path);
    const ViewState state = StateOf(*this);
    if (IsReleased())
        return;
    const auto children = std::span(state).subspan(1);
    CheckNames(children);

    store.OpenKey(key);
    store.DeleteKey();
    WriteObject(store, key, state.front());
    for (const ObjectState& child : children)
        WriteObject(store, Below(key, child.Name), child);
    store.Save();
}

void TqvCustomGridView::RestoreFrom(TSettingsStore& store, const QString& path) {
    const QString key = KeyOf(*this, path);
    ViewState stored{ReadObject(store, key, {})};
    for (const QString& name : store.SubKeys())
        stored.push_back(ReadObject(store, Below(key, name), name));
    if (stored.size() == 1 && stored.front().Values.empty())
        return;

    Restoration restoration(*this);
    const auto run = [&](const std::function<void()>& set_values) {
        const Updating update(*this);
        BeginRestoring();
        OrElse(set_values, [this] { CancelRestoring(); });
        EndRestoring();
    };
    const auto take_back = [&] {
        if (restoration.HasChanges())
            run([&] { restoration.TakeBack(); });
    };
    // A refused value is taken back before the records are arranged by it. A filter that doesn't suit the records
    // fails only then, at the end of the update.
    const auto restore = [&] {
        const Updating update(*this);
        OrElse([&] { run([&] { restoration.Apply(stored); }); }, take_back);
    };
    OrElse(restore, take_back);
}

}  // namespace kwv
