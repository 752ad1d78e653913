// From text to components. See object_text.h.
#include "platform/base/change_lock.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/objects/collection.h"
#include "platform/objects/object_text.h"
#include "platform/objects/stored_object.h"
#include "platform/objects/stored_values.h"
#include "platform/values/color_names.h"
#include "platform/values/cursor_names.h"

#include <ranges>

namespace kwv {

namespace {

template <class Form>
const Form& Expect(const StoredValue& value) {
    if (const auto* const form = std::get_if<Form>(&value))
        return *form;
    throw EReadError(u"A value of this form doesn't fit here"_tr);
}

// Looks for one entry among those that an object defines, and reads it.
class ExtraReader : public ExtraEntries {
public:
    ExtraReader(const QString& name, const StoredValue& value) : name_(name), value_(value) {}
    bool HasRead() const { return has_read_; }

    void Value(const QString& name, Read read, Write, bool) override {
        if (!IsWanted(name))
            return;
        const auto* const named = std::get_if<StoredName>(&value_);
        read(named ? Variant(named->Name) : Expect<Variant>(value_));
    }
    void Binary(const QString& name, std::function<void(TStream&)> read, std::function<void(TStream&)>, bool) override {
        if (!IsWanted(name))
            return;
        TMemoryStream stream(Expect<Variant>(value_).ToBytes());
        read(stream);
    }

private:
    bool IsWanted(const QString& name) {
        const bool is_wanted = name.compare(name_, Qt::CaseInsensitive) == 0;
        has_read_ |= is_wanted;
        return is_wanted;
    }
    const QString& name_;
    const StoredValue& value_;
    bool has_read_ = false;
};

std::optional<int> IndexOfName(const PropertyInfo& property, const QString& name) {
    for (std::size_t i = 0; i < property.Names.size(); ++i)
        if (name.compare(QLatin1String(property.Names[i]), Qt::CaseInsensitive) == 0)
            return int(i);
    return {};
}

// What a name means to this property.
std::optional<Variant> ValueByName(const PropertyInfo& property, const QString& name) {
    switch (property.Kind) {
        case PropertyKind::Color: return ColorByName(name);
        case PropertyKind::Cursor: return CursorByName(name);
        case PropertyKind::Enumeration: return IndexOfName(property, name);
        default: return {};
    }
}

std::int32_t BitsOf(const PropertyInfo& property, const QStringList& members) {
    std::int32_t bits = 0;
    for (const QString& member : members) {
        const std::optional<int> index = IndexOfName(property, member);
        if (!index)
            throw EReadError(u"%1 is not a member of %2"_tr.arg(member, property.Name));
        bits |= 1 << *index;
    }
    return bits;
}

Variant ValueOf(const PropertyInfo& property, const StoredValue& stored) {
    if (const auto* const name = std::get_if<StoredName>(&stored))
        if (const std::optional<Variant> value = ValueByName(property, name->Name))
            return *value;
    if (property.Kind == PropertyKind::Set)
        return BitsOf(property, Expect<QStringList>(stored));
    if (!property.Names.empty())
        throw EReadError(u"%1 needs one of its names"_tr.arg(property.Name));
    return Expect<Variant>(stored);
}

// The name of a component or handler; "" for Null. A component may be called Empty, which is a value elsewhere.
QString LinkOf(const StoredValue& stored) {
    if (const auto* const value = std::get_if<Variant>(&stored))
        return value->IsNull() ? QString() : ValueText(*value);
    return Expect<StoredName>(stored).Name;
}

TPersistent& PartOf(TPersistent& object, const PropertyInfo& property) {
    if (TPersistent* const part = property.Get(object).ToObject())
        return *part;
    throw EReadError(u"%1 is still empty"_tr.arg(property.Name));
}

QString NoComponent(const QString& name) { return u"There is no component %1"_tr.arg(name); }

bool IsA(const TComponent& component, const QString& class_name) {
    const ClassInfo* info = &component.Class();
    while (info && info->Name() != class_name)
        info = info->Parent();
    return info != nullptr;
}

}  // namespace

class ObjectReader {
public:
    ObjectReader(TComponent& root, const HandlerTable& handlers) : root_(root), handlers_(handlers) {}
    ~ObjectReader();

    void Read(const std::vector<StoredObject>& levels);
    void TellLoaded();

private:
    struct Reference {
        WeakLink<TPersistent> Object;
        const PropertyInfo* Property;
        QString Name;
        int Line;
    };

    void ReadLevel(const StoredObject& level);
    void ReadChild(const StoredObject& stored, TComponent& parent);
    void Begin(TComponent& component, const StoredObject& stored);
    void ReadObject(TComponent& component, const StoredObject& stored, TComponent* parent);
    TComponent& MadeBefore(const StoredObject& stored);
    TComponent& Make(const StoredObject& stored);
    void ReadEntry(TPersistent& object, const QString& path, const StoredEntry& entry);
    void SetProperty(TPersistent& object, const PropertyInfo& property, const StoredValue& value);
    void SetHandler(TPersistent& object, const PropertyInfo& property, const QString& name);
    void ReadItems(TCollection& collection, const std::vector<StoredItem>& items);
    void ResolveReferences();
    TComponent* FindTarget(const QString& name);

    TComponent& root_;
    const HandlerTable& handlers_;
    int line_ = 0;            // of what is being read, for errors
    QStringList root_names_;  // one for each level
    std::vector<Reference> references_;
    std::vector<WeakLink<TComponent>> begun_;
    std::vector<WeakLink<TComponent>> read_;  // children before their parent
    std::vector<WeakLink<TComponent>> made_;  // taken back unless all goes well
};

// --- Objects

void ObjectReader::Read(const std::vector<StoredObject>& levels) {
    try {
        for (const StoredObject& level : levels)
            ReadLevel(level);
        ResolveReferences();
    } catch (const EAbort&) {
        throw;
    } catch (const Exception& error) {
        throw ReadErrorAt(line_, error.Message());
    }
}

void ObjectReader::ReadLevel(const StoredObject& level) {
    line_ = level.Line;
    if (!IsA(root_, level.Class))
        throw EReadError(u"This is a %1, not a %2"_tr.arg(level.Class, root_.Class().Name()));
    if (level.IsInherited)
        for (TComponent* component : root_.Components())
            component->SetState(ComponentState::Inherited, true);
    Begin(root_, level);
    root_names_.append(level.Name);
    const bool is_taken = root_.Owner() && root_.Owner()->FindComponent(level.Name);  // by another form of its kind
    if (!level.Name.isEmpty() && !is_taken)
        root_.SetName(level.Name);
    ReadObject(root_, level, nullptr);
}

void ObjectReader::ReadChild(const StoredObject& stored, TComponent& parent) {
    line_ = stored.Line;
    TComponent& child = stored.IsInherited ? MadeBefore(stored) : Make(stored);
    Begin(child, stored);
    if (!stored.IsInherited)
        child.SetName(stored.Name);
    if (child.GetParentComponent() != &parent)
        child.SetParentComponent(&parent);
    ReadObject(child, stored, &parent);
    if (stored.Order >= 0)
        parent.SetChildOrder(child, stored.Order);
}

TComponent& ObjectReader::MadeBefore(const StoredObject& stored) {
    TComponent* const component = root_.FindComponent(stored.Name);
    if (!component || !IsA(*component, stored.Class))
        throw EReadError(u"The ancestor has no %1 named %2"_tr.arg(stored.Class, stored.Name));
    return *component;
}

TComponent& ObjectReader::Make(const StoredObject& stored) {
    const ClassInfo* const info = FindClass(stored.Class);
    if (!info || !info->InheritsFrom(TComponent::Info()) || !info->Create())
        throw EReadError(u"There is no component class %1"_tr.arg(stored.Class));
    TComponent& component = dynamic_cast<TComponent&>(*info->Create()(&root_));
    made_.emplace_back(component);
    return component;
}

void ObjectReader::Begin(TComponent& component, const StoredObject& stored) {
    begun_.emplace_back(component);
    component.SetState(ComponentState::Loading, true);
    component.SetState(ComponentState::Reading, true);
    if (stored.IsInherited && !component.Is(ComponentState::Updating))
        component.BeginUpdating();
}

void ObjectReader::ReadObject(TComponent& component, const StoredObject& stored, TComponent* parent) {
    const auto read = [&] {
        for (const StoredEntry& entry : stored.Entries)
            ReadEntry(component, entry.Path, entry);
        for (const StoredObject& child : stored.Children)
            ReadChild(child, component);
    };
    component.ReadState(read, parent);
    component.SetState(ComponentState::Reading, false);
    read_.emplace_back(component);
}

// --- Entries

void ObjectReader::ReadEntry(TPersistent& object, const QString& path, const StoredEntry& entry) {
    line_ = entry.Line;
    const ClassInfo& info = object.Class();
    if (const PropertyInfo* const property = info.FindProperty(path))
        return SetProperty(object, *property, entry.Value);

    const qsizetype point = path.indexOf(u'.');
    const PropertyInfo* const part = point < 0 ? nullptr : info.FindProperty(path.left(point));
    if (part && part->Kind == PropertyKind::Object)
        return ReadEntry(PartOf(object, *part), path.mid(point + 1), entry);
    if (part && part->Kind == PropertyKind::Collection &&
        PartOf(object, *part).Class().FindProperty(path.mid(point + 1)))
        return ReadEntry(PartOf(object, *part), path.mid(point + 1), entry);

    ExtraReader extra(path, entry.Value);
    object.DefineProperties(extra);
    if (!extra.HasRead())
        throw EReadError(u"A %1 has no property %2"_tr.arg(info.Name(), path));
}

void ObjectReader::SetProperty(TPersistent& object, const PropertyInfo& property, const StoredValue& value) {
    switch (property.Kind) {
        case PropertyKind::Object: throw EReadError(u"%1 is stored by its parts"_tr.arg(property.Name));
        case PropertyKind::Collection:
            return ReadItems(dynamic_cast<TCollection&>(PartOf(object, property)),
                             Expect<std::vector<StoredItem>>(value));
        case PropertyKind::Reference: references_.push_back({object, &property, LinkOf(value), line_}); return;
        case PropertyKind::Event: return SetHandler(object, property, LinkOf(value));
        default: property.Set(object, ValueOf(property, value));
    }
}

void ObjectReader::SetHandler(TPersistent& object, const PropertyInfo& property, const QString& name) {
    if (name.isEmpty())
        return property.SetHandler(object, name, {});
    const auto handler = handlers_.find(name);
    if (handler == handlers_.end())
        throw EReadError(u"There is no handler %1"_tr.arg(name));
    property.SetHandler(object, name, handler->second);
}

void ObjectReader::ReadItems(TCollection& collection, const std::vector<StoredItem>& items) {
    const Updating update(collection);
    collection.Clear();
    for (const StoredItem& entries : items) {
        TCollectionItem& item = collection.Add();
        for (const StoredEntry& entry : entries)
            ReadEntry(item, entry.Path, entry);
    }
}

// --- When everything has been made

void ObjectReader::ResolveReferences() {
    for (const Reference& reference : references_) {
        line_ = reference.Line;
        if (reference.Object) {
            TPersistent* const target = FindTarget(reference.Name);
            reference.Property->Set(*reference.Object, Variant(target));
        }
    }
}

TComponent* ObjectReader::FindTarget(const QString& name) {
    if (name.isEmpty())
        return nullptr;
    if (TComponent* const component = root_.FindComponent(name))
        return component;
    if (root_names_.contains(name))
        return &root_;
    throw EReadError(NoComponent(name));
}

// What several levels have read hears of it once, at its last place.
void ObjectReader::TellLoaded() {
    std::unordered_map<const TComponent*, std::size_t> last_places;
    for (std::size_t place = 0; place < read_.size(); ++place)
        last_places[read_[place].Get()] = place;
    for (std::size_t place = 0; place < read_.size(); ++place)
        if (TComponent* const component = read_[place].Get(); component && last_places[component] == place)
            component->Loaded();
    made_.clear();
}

ObjectReader::~ObjectReader() {
    for (; !made_.empty(); made_.pop_back())
        Release(made_.back().Get());
    for (const auto& component : std::views::reverse(begun_))  // children before their parent
        if (component && component->Is(ComponentState::Loading))
            Guarded([&] { component->LoadingFailed(); });
    for (const auto& component : begun_)
        if (component && component->Is(ComponentState::Updating))
            Guarded([&] { component->EndUpdating(); });
}

void ReadComponent(const QString& text, TComponent& root, const HandlerTable& handlers) {
    ObjectReader reader(root, handlers);
    reader.Read(ParseObjects(text));
    reader.TellLoaded();
}

}  // namespace kwv
