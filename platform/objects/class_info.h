// What a class tells about itself: name, ancestor, how to make one, and the table of its published properties. The
// same table serves stored forms, assignment, defaults, and store and restore.
//
//     const ClassInfo& TToggle::Info() {
//         static const ClassInfo info = Describe<TToggle>("TToggle", TCustomControl::Info())
//             .Property("Down", &TToggle::Down, &TToggle::SetDown, false)
//             .Property("Font", &TToggle::Font, &TToggle::SetFont).Stored(&TToggle::IsFontStored)
//             .Field("Hint", &TToggle::Hint, QString())
//             .Object("Style", &TToggle::Style)
//             .Event("OnChange", &TToggle::OnChange);
//         return info;
//     }
#pragma once

#include "platform/base/fields_of.h"
#include "platform/base/names_of.h"
#include "platform/objects/component.h"
#include "platform/values/colors.h"
#include "platform/values/variant.h"

#include <any>
#include <span>
#include <type_traits>

namespace kwv {

class TCollection;

enum class PropertyKind : std::uint8_t {
    Integer,
    Float,
    Boolean,
    Text,
    Color,
    Cursor,
    Enumeration,  // stored by name
    Set,          // of an enumeration: bits, stored as names in brackets
    Value,        // a Variant
    Object,       // a persistent of its own, whose properties are stored behind a point
    Collection,
    Reference,  // to another component, stored by its name
    Event,      // a handler, stored by its name
};

struct PropertyInfo {
    QString Name;  // "Down", or "Font.Height" for a field of a value
    PropertyKind Kind = PropertyKind::Integer;
    std::function<Variant(const TPersistent&)> Get;
    std::function<void(TPersistent&, const Variant&)> Set;  // none for objects, collections and events
    Variant Default;                                        // Empty: has none and is always stored
    std::function<bool(const TPersistent&)> IsStored;       // none: always, unless it is the default
    std::span<const char* const> Names;                     // of an enumeration or a set, by value
    // Of an event. A handler that was set under a name keeps it; one that code has set has none. An empty std::any
    // takes the handler away.
    std::function<void(TPersistent&, const QString& name, const std::any& handler)> SetHandler;
    std::function<QString(const TPersistent&)> HandlerName;
    std::function<AnyEvent&(TPersistent&)> Event;  // none where the event has a setter
    bool IsPublished = true;                       // false: hides the one that an ancestor publishes
};

class ClassInfo {
public:
    using Factory = std::function<TPersistent*(TComponent* owner)>;

    ClassInfo(const char* name, const ClassInfo* parent) : name_(name), parent_(parent) {}

    QString Name() const { return QString::fromLatin1(name_); }
    const ClassInfo* Parent() const { return parent_; }
    bool InheritsFrom(const ClassInfo& other) const;   // from itself too
    const Factory& Create() const { return create_; }  // none for abstract classes

    const std::vector<PropertyInfo>& OwnProperties() const { return properties_; }
    std::vector<const PropertyInfo*> Properties() const;          // ancestors first; later ones replace earlier
    const PropertyInfo* FindProperty(const QString& name) const;  // ignoring case
    // Those that have no setter, with its ancestors' and with those that aren't published.
    const std::vector<const PropertyInfo*>& Events() const;

    bool operator==(const ClassInfo& other) const { return this == &other; }

protected:
    const char* name_;
    const ClassInfo* parent_;
    Factory create_;
    std::vector<PropertyInfo> properties_;

private:
    mutable std::optional<std::vector<const PropertyInfo*>> events_;  // found when first asked for
};

// Collects the table of a class.
template <class T>
class Describe : public ClassInfo {
public:
    Describe(const char* name, const ClassInfo& parent);

    // By getter and setter. The last argument is the default; without one the property is always stored.
    template <class Value, class Getter, class Setter, class Given>
    Describe& Property(const char* name, Value (Getter::*get)() const, void (Setter::*set)(Given),
                       std::type_identity_t<std::optional<std::decay_t<Value>>> fallback = {});
    template <class Value, class Holder>
    Describe& Field(const char* name, Value Holder::* field, std::type_identity_t<std::optional<Value>> fallback = {});
    Describe& Color(const char* name, TColor (T::*get)() const, void (T::*set)(TColor),
                    std::optional<TColor> fallback = {});

    // A part that is stored behind a point, or a collection. The getter answers a reference, or a pointer where there
    // may be none.
    template <class Getter>
    Describe& Object(const char* name, Getter get);
    template <class Part, class Getter, class Setter>
    Describe& Reference(const char* name, Part* (Getter::*get)() const, void (Setter::*set)(Part*));
    template <class Handler, class Holder>
    Describe& Event(const char* name, Handler Holder::* event);
    template <class Handler, class Getter, class Setter, class Given>
    Describe& Event(const char* name, const Handler& (Getter::*get)() const, void (Setter::*set)(Given));

    // For the property named last.
    Describe& Stored(bool (T::*is_stored)() const);
    Describe& StoredUnless(bool (T::*is_inherited)() const);
    Describe& As(PropertyKind kind);  // where the type doesn't tell: a cursor

    Describe& Unpublished();  // copied, but in no stored form

    Describe& Hide(const char* name);  // an inherited property that isn't published here
    // Takes over the rows of a table that was written for an ancestor of T. Later rows replace or hide them.
    Describe& Include(const ClassInfo& table);

private:
    template <class Value, class Get, class Set>
    void Add(const QString& name, Get get, Set set, const std::optional<Value>& fallback);
    template <class Handler, class Get, class Set>
    void AddEvent(const char* name, Get get, Set set);
    PropertyInfo& Append(const QString& name, PropertyKind kind);

    std::size_t last_ = 0;  // where the rows of the last property begin
};

// Sets every property of the target that the source publishes too, events excepted; parts and collections by Assign.
void CopyProperties(const TPersistent& source, TPersistent& target);

// Gives the target the handlers that the source has for the events that both know.
void CopyHandlers(const TPersistent& source, TPersistent& target);
// Has the owner told when an event of the object is given another handler. The owner may be the object itself.
void WatchHandlers(TPersistent& object, EventOwner& owner);

// Classes that stored forms may name.
void RegisterClass(const ClassInfo& info);
void UnregisterClass(const ClassInfo& info);
const ClassInfo* FindClass(const QString& name, Qt::CaseSensitivity sensitivity = Qt::CaseSensitive);

}  // namespace kwv

#include "platform/objects/class_info_describe.h"
