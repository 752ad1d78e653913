// How Describe turns member functions into rows of the property table. Included by class_info.h alone.
#pragma once

#include "platform/objects/class_info.h"

namespace published {

// An enumeration is published with the names of its values, a set with those of its members.
//     template <> struct NamesOf<Align> { static constexpr const char* Names[] = {"alNone", "alTop", …}; };
template <class Value>
concept HasNames = requires { NamesOf<Value>::Names; };

template <class Value>
struct IsSet : std::false_type {};
template <class Member>
struct IsSet<QFlags<Member>> : std::true_type {
    using Of = Member;
};

template <class Value>
constexpr PropertyKind KindOf() {
    if constexpr (std::is_same_v<Value, bool>)
        return PropertyKind::Boolean;
    else if constexpr (IsSet<Value>::value)
        return PropertyKind::Set;
    else if constexpr (std::is_enum_v<Value>)
        return PropertyKind::Enumeration;
    else if constexpr (std::is_integral_v<Value>)
        return PropertyKind::Integer;
    else if constexpr (std::is_floating_point_v<Value>)
        return PropertyKind::Float;
    else if constexpr (std::is_same_v<Value, QString>)
        return PropertyKind::Text;
    else
        return PropertyKind::Value;
}

template <class Value>
std::span<const char* const> NamesFor() {
    if constexpr (IsSet<Value>::value)
        return NamesFor<typename IsSet<Value>::Of>();
    else if constexpr (HasNames<Value>)
        return NamesOf<Value>::Names;
    else
        return {};
}

template <class Value>
Variant ToVariant(const Value& value) {
    if constexpr (IsSet<Value>::value)
        return std::int32_t(value.toInt());
    else if constexpr (std::is_enum_v<Value>)
        return std::int32_t(value);
    else
        return Variant(value);
}

template <class Value>
Value FromVariant(const Variant& variant) {
    if constexpr (std::is_same_v<Value, Variant>)
        return variant;
    else if constexpr (std::is_same_v<Value, bool>)
        return variant.ToBool();
    else if constexpr (IsSet<Value>::value)
        return Value::fromInt(variant.ToInt());
    else if constexpr (std::is_enum_v<Value>)
        return Value(variant.ToInt());
    else if constexpr (std::is_integral_v<Value>) {
        const std::int64_t number = variant.ToInt64();
        if (!std::in_range<Value>(number))
            throw EPropertyConvertError(QStringLiteral("%1 is out of range").arg(number));
        return Value(number);
    } else if constexpr (std::is_floating_point_v<Value>)
        return Value(variant.ToDouble());
    else
        return variant.ToString();
}

}  // namespace published

template <class T>
Describe<T>::Describe(const char* name, const ClassInfo& parent) : ClassInfo(name, &parent) {
    if constexpr (std::is_base_of_v<TComponent, T> && std::is_constructible_v<T, TComponent*>)
        create_ = [](TComponent* owner) -> TPersistent* { return ::Create<T>(owner); };
    else if constexpr (std::is_default_constructible_v<T>)
        create_ = [](TComponent*) -> TPersistent* { return new T; };
}

template <class T>
template <class Value, class Getter>
PropertyInfo& Describe<T>::AddProperty(const char* name, Value (Getter::*get)() const) {
    using Plain = std::decay_t<Value>;
    PropertyInfo property;
    property.Name = name;
    property.Kind = published::KindOf<Plain>();
    property.Names = published::NamesFor<Plain>();
    property.Get = [get](const TPersistent& object) {
        return published::ToVariant<Plain>((static_cast<const T&>(object).*get)());
    };
    properties_.push_back(std::move(property));
    return properties_.back();
}

template <class T>
template <class Value, class Getter, class Setter, class Given>
Describe<T>& Describe<T>::Property(const char* name, Value (Getter::*get)() const, void (Setter::*set)(Given),
                                   std::type_identity_t<std::optional<std::decay_t<Value>>> fallback) {
    using Plain = std::decay_t<Value>;
    static_assert(std::is_same_v<Plain, std::decay_t<Given>>, "getter and setter speak of different types");
    PropertyInfo& property = AddProperty(name, get);
    property.Set = [set](TPersistent& object, const Variant& value) {
        (static_cast<T&>(object).*set)(published::FromVariant<Plain>(value));
    };
    if (fallback)
        property.Default = published::ToVariant<Plain>(*fallback);
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Color(const char* name, TColor (T::*get)() const, void (T::*set)(TColor),
                                std::optional<TColor> fallback) {
    Property(name, get, set, fallback);
    properties_.back().Kind = PropertyKind::Color;
    return *this;
}

template <class T>
template <class Part, class Getter>
Describe<T>& Describe<T>::Object(const char* name, Part& (Getter::*get)()) {
    PropertyInfo property;
    property.Name = name;
    property.Kind = std::is_base_of_v<TCollection, Part> ? PropertyKind::Collection : PropertyKind::Object;
    property.Get = [get](const TPersistent& object) {
        // A part is reached through its owner; reading it changes neither.
        return Variant(static_cast<TPersistent*>(&(const_cast<T&>(static_cast<const T&>(object)).*get)()));
    };
    properties_.push_back(std::move(property));
    return *this;
}

template <class T>
template <class Part, class Getter, class Setter>
Describe<T>& Describe<T>::Reference(const char* name, Part* (Getter::*get)() const, void (Setter::*set)(Part*)) {
    PropertyInfo property;
    property.Name = name;
    property.Kind = PropertyKind::Reference;
    property.Get = [get](const TPersistent& object) {
        return Variant(static_cast<TPersistent*>((static_cast<const T&>(object).*get)()));
    };
    property.Set = [set, name](TPersistent& object, const Variant& value) {
        TPersistent* const given = value.ToObject();
        Part* const part = dynamic_cast<Part*>(given);
        if (given && !part)
            throw EPropertyConvertError(QStringLiteral("%1 can't refer to a %2").arg(QLatin1String(name), given->Class().Name()));
        (static_cast<T&>(object).*set)(part);
    };
    property.Default = Variant(static_cast<TPersistent*>(nullptr));
    properties_.push_back(std::move(property));
    return *this;
}

template <class T>
template <class Signature, class Holder>
Describe<T>& Describe<T>::Event(const char* name, std::function<Signature> Holder::*event) {
    PropertyInfo property;
    property.Name = name;
    property.Kind = PropertyKind::Event;
    property.SetHandler = [event, name](TPersistent& object, const std::any& handler) {
        const auto* const call = std::any_cast<std::function<Signature>>(&handler);
        if (!call)
            throw EPropertyConvertError(QStringLiteral("The handler doesn't fit %1").arg(QLatin1String(name)));
        static_cast<T&>(object).*event = *call;
    };
    property.HasHandler = [event](const TPersistent& object) { return bool(static_cast<const T&>(object).*event); };
    properties_.push_back(std::move(property));
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Stored(bool (T::*is_stored)() const) {
    properties_.back().IsStored = [is_stored](const TPersistent& object) {
        return (static_cast<const T&>(object).*is_stored)();
    };
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Hide(const char* name) {
    PropertyInfo property;
    property.Name = name;
    property.IsStored = [](const TPersistent&) { return false; };
    properties_.push_back(std::move(property));
    return *this;
}
