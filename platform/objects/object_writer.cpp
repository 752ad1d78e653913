// From components to text. See object_text.h.
//
// Values are compared as they would be written: with the ancestor's, or with the default.
#include "platform/base/scope.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/objects/collection.h"
#include "platform/objects/object_text.h"
#include "platform/objects/stored_values.h"
#include "platform/values/color_names.h"
#include "platform/values/cursor_names.h"

namespace kwv {

namespace {

QString EntryText(const QString& path, const QString& value) { return QStringLiteral("%1 = %2\n").arg(path, value); }

// Writes the entries that an object defines beside its properties.
class ExtraWriter : public ExtraEntries {
public:
    ExtraWriter(const QString& path, const TPersistent* ancestor) : path_(path), ancestor_(ancestor) {}
    const QString& Text() const { return text_; }

    void Value(const QString& name, Read, Write write, bool has_data) override {
        if (has_data)
            text_ += EntryText(path_ + name, ValueText(write()));
    }
    void Binary(const QString& name, std::function<void(TStream&)>, std::function<void(TStream&)> write,
                bool has_data) override {
        if (!has_data)
            return;
        TMemoryStream stream;
        write(stream);
        text_ += EntryText(path_ + name, ValueText(Variant::Bytes(stream.Bytes())));
    }
    const TPersistent* Ancestor() const override { return ancestor_; }

private:
    const QString& path_;
    const TPersistent* ancestor_;
    QString text_;
};

QString MembersText(const PropertyInfo& property, std::int32_t bits) {
    QStringList members;
    for (std::size_t i = 0; i < property.Names.size(); ++i)
        if (bits >> i & 1)
            members.append(QLatin1String(property.Names[i]));
    return u'[' + members.join(QStringLiteral(", ")) + u']';
}

// "" where the property has no name for this value.
QString NameOfValue(const PropertyInfo& property, std::int64_t value) {
    switch (property.Kind) {
        case PropertyKind::Color: return ColorName(TColor(value));
        case PropertyKind::Cursor: return CursorName(int(value));
        default: break;
    }
    return value >= 0 && value < std::ssize(property.Names) ? QLatin1String(property.Names[value]) : QString();
}

QString PlainText(const PropertyInfo& property, const Variant& value) {
    switch (property.Kind) {
        case PropertyKind::Set: return MembersText(property, value.ToInt());
        case PropertyKind::Float: return ValueText(value.ToDouble());
        case PropertyKind::Boolean:
        case PropertyKind::Text:
        case PropertyKind::Value: return ValueText(value);
        default: break;
    }
    const QString name = NameOfValue(property, value.ToInt64());
    if (!name.isEmpty())
        return name;
    if (property.Kind == PropertyKind::Color)
        return QStringLiteral("$%1").arg(value.ToInt64(), 8, 16, QLatin1Char('0')).toUpper();
    return QString::number(value.ToInt64());
}

// What is never written without an ancestor, whatever the default.
constexpr struct {
    PropertyKind Kind;
    const char* Text;
} LeftOut[] = {
    {PropertyKind::Text, "''"},       {PropertyKind::Float, "0.0"},      {PropertyKind::Float, "-0.0"},
    {PropertyKind::Collection, "<>"}, {PropertyKind::Reference, "Null"}, {PropertyKind::Event, "Null"},
};

bool IsDefault(const PropertyInfo& property, const QString& text) {
    for (const auto& row : LeftOut)
        if (row.Kind == property.Kind && text == QLatin1String(row.Text))
            return true;
    return !property.Default.IsEmpty() && text == PlainText(property, property.Default);
}

}  // namespace

class ObjectWriter {
public:
    ObjectWriter(TComponent& root, TComponent* ancestor) : root_(root), ancestor_(ancestor) {}

    QString Text() {
        MarkWriting(true);
        const AtScopeEnd unmark([this] { MarkWriting(false); });
        return ObjectText(root_, ancestor_, -1);
    }

private:
    void MarkWriting(bool on) {
        root_.SetStateOfTree(ComponentState::Writing, on);
        if (ancestor_)
            ancestor_->SetStateOfTree(ComponentState::Writing, on);
    }

    QString ObjectText(TComponent& component, TComponent* ancestor, int order);
    QString ChildrenText(const TComponent& parent, const TComponent* ancestor);
    bool HasMoved(const TComponent& component, const TComponent& original) const;
    std::vector<TComponent*> ChildrenOf(const TComponent& parent, const TComponent& root) const;
    bool AreInOrder(const std::vector<TComponent*>& children, const TComponent& ancestor) const;
    QString Entries(TPersistent& object, TPersistent* ancestor, const QString& path = {}) const;
    QString PropertyEntry(const PropertyInfo& property, TPersistent& object, TPersistent* ancestor,
                          const QString& path) const;
    QString ValueOf(const PropertyInfo& property, const TPersistent& object) const;
    QString ItemsText(const TCollection& collection) const;
    QString ReferenceText(TPersistent* target) const;

    TComponent& root_;
    TComponent* ancestor_;
};

QString WriteComponent(TComponent& root, TComponent* ancestor) { return ObjectWriter(root, ancestor).Text(); }

// --- Objects

QString ObjectWriter::ObjectText(TComponent& component, TComponent* ancestor, int order) {
    const QString body = Entries(component, ancestor) + ChildrenText(component, ancestor);
    const bool has_changed = !ancestor || !body.isEmpty() || order >= 0 || HasMoved(component, *ancestor);
    if (!has_changed && &component != &root_)
        return {};
    QString head = ancestor ? QStringLiteral("inherited ") : QStringLiteral("object ");
    if (!component.Name().isEmpty())
        head += component.Name() + QStringLiteral(": ");
    head += component.Class().Name();
    if (order >= 0)
        head += QStringLiteral(" [%1]").arg(order);
    return Nested(head, body, QStringLiteral("end\n"));
}

// Whether it stands in another parent than its original.
bool ObjectWriter::HasMoved(const TComponent& component, const TComponent& original) const {
    const TComponent* const parent = component.GetParentComponent();
    const TComponent* const parent_before = original.GetParentComponent();
    if (!parent || !parent_before || parent == &root_ || parent_before == ancestor_)
        return (parent == &root_) != (parent_before == ancestor_);
    return parent->Name() != parent_before->Name();
}

std::vector<TComponent*> ObjectWriter::ChildrenOf(const TComponent& parent, const TComponent& root) const {
    std::vector<TComponent*> children;
    const auto add = [&](TComponent& child) {
        if (!child.Transient)
            children.push_back(&child);
    };
    parent.GetChildren(add, root);
    return children;
}

// Reading leaves the ancestor's children in their places and puts new ones behind them.
bool ObjectWriter::AreInOrder(const std::vector<TComponent*>& children, const TComponent& ancestor) const {
    QStringList names, names_as_read;
    for (const TComponent* original : ChildrenOf(ancestor, *ancestor_)) {
        if (!root_.FindComponent(original->Name()))
            throw EWriteError(u"An inherited form can't leave out %1"_tr.arg(original->Name()));
        names_as_read.append(original->Name());
    }
    for (const TComponent* child : children) {
        names.append(child->Name());
        if (!names_as_read.contains(child->Name()))
            names_as_read.append(child->Name());
    }
    return names == names_as_read;
}

QString ObjectWriter::ChildrenText(const TComponent& parent, const TComponent* ancestor) {
    const std::vector<TComponent*> children = ChildrenOf(parent, root_);
    const bool say_place = ancestor && !AreInOrder(children, *ancestor);
    QString text;
    for (int i = 0; i < int(children.size()); ++i) {
        TComponent& child = *children[i];
        if (ancestor_ && child.Name().isEmpty())
            throw EWriteError(u"A %1 in an inherited form needs a name"_tr.arg(child.Class().Name()));
        TComponent* const original = ancestor_ ? ancestor_->FindComponent(child.Name()) : nullptr;
        text += ObjectText(child, original, say_place ? i : -1);
    }
    return text;
}

// --- Entries

QString ObjectWriter::Entries(TPersistent& object, TPersistent* ancestor, const QString& path) const {
    QString text;
    for (const PropertyInfo* property : object.Class().Properties())
        text += PropertyEntry(*property, object, ancestor, path);
    ExtraWriter extra(path, ancestor);
    object.DefineProperties(extra);
    return text + extra.Text();
}

QString ObjectWriter::PropertyEntry(const PropertyInfo& property, TPersistent& object, TPersistent* ancestor,
                                    const QString& path) const {
    const PropertyInfo* const original = ancestor ? ancestor->Class().FindProperty(property.Name) : nullptr;
    // A value isn't stored while it is the usual one, as an empty date is. Beside another in the ancestor that counts.
    const bool was_stored = original && original->IsStored && original->IsStored(*ancestor);
    const bool is_usual_again = property.Kind == PropertyKind::Value && was_stored;
    if (property.IsStored && !property.IsStored(object) && !is_usual_again)
        return {};
    if (property.Kind == PropertyKind::Object) {
        TPersistent* const part = property.Get(object).ToObject();
        TPersistent* const original_part = original ? original->Get(*ancestor).ToObject() : nullptr;
        if (!part)
            return {};
        const bool is_comparable = original_part && original_part->Class() == part->Class();  // else it is made anew
        return Entries(*part, is_comparable ? original_part : nullptr, path + property.Name + u'.');
    }
    const QString value = ValueOf(property, object);
    // What the ancestor doesn't store follows something else there. Here it stands for itself, even if it is the same.
    const bool follows = original && original->IsStored && !original->IsStored(*ancestor);
    const bool is_usual = original ? !follows && value == ValueOf(*original, *ancestor) : IsDefault(property, value);
    QString text = is_usual ? QString() : EntryText(path + property.Name, value);
    if (property.Kind == PropertyKind::Collection) {  // what it publishes itself stands behind a point
        TPersistent& collection = *property.Get(object).ToObject();
        TPersistent* const original_collection = original ? original->Get(*ancestor).ToObject() : nullptr;
        for (const PropertyInfo* own : collection.Class().Properties())
            text += PropertyEntry(*own, collection, original_collection, path + property.Name + u'.');
    }
    return text;
}

QString ObjectWriter::ValueOf(const PropertyInfo& property, const TPersistent& object) const {
    if (property.Kind == PropertyKind::Event) {
        const QString handler = property.HandlerName(object);
        return handler.isEmpty() ? QStringLiteral("Null") : handler;
    }
    const Variant value = property.Get(object);
    if (property.Kind == PropertyKind::Reference)
        return ReferenceText(value.ToObject());
    if (property.Kind == PropertyKind::Collection)
        return ItemsText(dynamic_cast<const TCollection&>(*value.ToObject()));
    return PlainText(property, value);
}

QString ObjectWriter::ItemsText(const TCollection& collection) const {
    QString items;
    for (int i = 0; i < collection.Count(); ++i)
        items += Nested(QStringLiteral("item"), Entries(collection.Item(i), nullptr), QStringLiteral("end\n"));
    return items.isEmpty() ? QStringLiteral("<>") : Nested(QStringLiteral("<"), items, QStringLiteral(">"));
}

// Only what belongs to the same tree, and has a name, can be found again.
QString ObjectWriter::ReferenceText(TPersistent* target) const {
    const auto* const component = dynamic_cast<TComponent*>(target);
    const auto belongs_to = [component](const TComponent* root) {
        return component && root && (component == root || component->Owner() == root);
    };
    if (!belongs_to(&root_) && !belongs_to(ancestor_))
        return QStringLiteral("Null");
    const QString name = component == ancestor_ ? root_.Name() : component->Name();
    return name.isEmpty() ? QStringLiteral("Null") : name;
}

}  // namespace kwv
