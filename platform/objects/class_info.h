// What a class tells about itself: name, ancestor, how to make one, and the table of its published properties. The
// same table serves stored forms, assignment, defaults, and store and restore.
//
//     const ClassInfo& TToggle::Info() {
//         static const ClassInfo info = Describe<TToggle>("TToggle", TCustomControl::Info())
//             .Property("Down", &TToggle::Down, &TToggle::SetDown, false)
//             .Object("Style", &TToggle::Style)
//             .Event("OnChange", &TToggle::OnChange);
//         return info;
//     }
#pragma once

#include "platform/drawing/colors.h"
#include "platform/objects/component.h"
#include "platform/values/variant.h"

#include <any>
#include <span>
#include <type_traits>

class TCollection;

enum class PropertyKind : std::uint8_t {
    Integer, Float, Boolean, Text, Color, Cursor,
    Enumeration,   // stored by name
    Set,           // of an enumeration: bits, stored as names in brackets
    Value,         // a Variant
    Object,        // a persistent of its own, whose properties are stored behind a point
    Collection,
    Reference,     // to another component, stored by its name
    Event,         // a handler, stored by its name
};

struct PropertyInfo {
    const char* Name = nullptr;
    PropertyKind Kind = PropertyKind::Integer;
    std::function<Variant(const TPersistent&)> Get;
    std::function<void(TPersistent&, const Variant&)> Set;            // none: can only be read
    Variant Default;                                                  // Empty: has none and is always stored
    std::function<bool(const TPersistent&)> IsStored;                 // none: always, unless it is the default
    std::span<const char* const> Names;                               // of an enumeration or a set, by value
    std::function<void(TPersistent&, const std::any&)> SetHandler;    // of an event
    std::function<bool(const TPersistent&)> HasHandler;
};

class ClassInfo {
public:
    using Factory = std::function<TPersistent*(TComponent* owner)>;

    ClassInfo(const char* name, const ClassInfo* parent) : name_(name), parent_(parent) {}

    QString Name() const { return QString::fromLatin1(name_); }
    const ClassInfo* Parent() const { return parent_; }
    bool InheritsFrom(const ClassInfo& other) const;
    const Factory& Create() const { return create_; }                 // none for abstract classes

    const std::vector<PropertyInfo>& OwnProperties() const { return properties_; }
    std::vector<const PropertyInfo*> Properties() const;              // ancestors first; a later one replaces an earlier
    const PropertyInfo* FindProperty(const QString& name) const;      // ignoring case

    bool operator==(const ClassInfo& other) const { return this == &other; }

protected:
    const char* name_;
    const ClassInfo* parent_;
    Factory create_;
    std::vector<PropertyInfo> properties_;
};

// Specialised for each enumeration that is published, with the names of its values in order:
//     template <> struct NamesOf<Align> { static constexpr const char* Names[] = {"alNone", "alTop"}; };
template <class Enumeration>
struct NamesOf;

// Collects the table of a class. Getters and setters are pointers to its member functions.
template <class T>
class Describe : public ClassInfo {
public:
    Describe(const char* name, const ClassInfo& parent);

    // The last argument is the default; without one the property is always stored.
    template <class Value, class Getter, class Setter, class Given>
    Describe& Property(const char* name, Value (Getter::*get)() const, void (Setter::*set)(Given),
                       std::type_identity_t<std::optional<std::decay_t<Value>>> fallback = {});
    Describe& Color(const char* name, TColor (T::*get)() const, void (T::*set)(TColor),
                    std::optional<TColor> fallback = {});

    template <class Part, class Getter>
    Describe& Object(const char* name, Part& (Getter::*get)());
    template <class Part, class Getter, class Setter>
    Describe& Reference(const char* name, Part* (Getter::*get)() const, void (Setter::*set)(Part*));
    template <class Signature, class Holder>
    Describe& Event(const char* name, std::function<Signature> Holder::*event);

    Describe& Stored(bool (T::*is_stored)() const);                   // for the property named last
    Describe& Hide(const char* name);                                 // an inherited property that isn't published here

private:
    template <class Value, class Getter>
    PropertyInfo& AddProperty(const char* name, Value (Getter::*get)() const);
};

// Classes that stored forms may name.
void RegisterClass(const ClassInfo& info);
void UnregisterClass(const ClassInfo& info);
const ClassInfo* FindClass(const QString& name, Qt::CaseSensitivity sensitivity = Qt::CaseSensitive);

#include "platform/objects/class_info_describe.h"
