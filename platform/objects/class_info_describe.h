// How Describe turns members of a class into rows of the property table. Included by class_info.h alone.
#pragma once

#include "platform/objects/class_info.h"

namespace kwv {

namespace published {

template <class Value>
concept HasNames = requires { NamesOf<Value>::Names; };
template <class Value>
concept HasFields = requires { FieldsOf<Value>::Fields; };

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
    else if constexpr (std::is_same_v<Value, TColor>)  // nothing else is published as an unsigned 32-bit number
        return PropertyKind::Color;
    else if constexpr (IsSet<Value>::value)
        return PropertyKind::Set;
    else if constexpr (std::is_enum_v<Value>)
        return PropertyKind::Enumeration;
    else if constexpr (std::is_same_v<Value, char>)  // a text of one letter
        return PropertyKind::Text;
    else if constexpr (std::is_integral_v<Value>)
        return PropertyKind::Integer;
    else if constexpr (std::is_floating_point_v<Value>)
        return PropertyKind::Float;
    else if constexpr (std::is_same_v<Value, QString> || std::is_same_v<Value, QChar>)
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
    else if constexpr (std::is_same_v<Value, QChar>)
        return value.isNull() ? QString() : QString(value);
    else if constexpr (std::is_same_v<Value, char>)
        return QString(QLatin1Char(value));
    else
        return Variant(value);
}

// Raises when the number lies outside.
std::int64_t NumberIn(std::int64_t first, std::int64_t last, const Variant& variant);

// Those that stand for a member, or for several of a set. Without names any may.
template <class Value>
std::int32_t MemberNumber(const Variant& variant) {
    const std::size_t names = NamesFor<Value>().size();
    const std::int64_t past_last = IsSet<Value>::value ? std::int64_t(1) << names : std::int64_t(names);
    return names == 0 ? variant.ToInt() : std::int32_t(NumberIn(0, past_last - 1, variant));
}

template <class Value>
Value FromVariant(const Variant& variant) {
    if constexpr (std::is_same_v<Value, Variant>)
        return variant;
    else if constexpr (std::is_same_v<Value, bool>)
        return variant.ToBool();
    else if constexpr (IsSet<Value>::value)
        return Value::fromInt(MemberNumber<Value>(variant));
    else if constexpr (std::is_enum_v<Value>)
        return Value(MemberNumber<Value>(variant));
    else if constexpr (std::is_same_v<Value, char>) {
        const QString text = variant.ToString();
        if (text.size() != 1 || text[0] > u'\xFF')
            throw EPropertyConvertError(u"\"%1\" isn't a single character"_tr.arg(text));
        return text[0].toLatin1();
    } else if constexpr (std::is_integral_v<Value>) {
        using Limits = std::numeric_limits<Value>;
        static_assert(std::in_range<std::int64_t>(Limits::max()));
        return Value(NumberIn(Limits::min(), Limits::max(), variant));
    } else if constexpr (std::is_floating_point_v<Value>)
        return Value(variant.ToDouble());
    else if constexpr (std::is_same_v<Value, QChar>)
        return variant.ToString().isEmpty() ? QChar() : variant.ToString()[0];
    else
        return variant.ToString();
}

// A stored form names a handler that takes other arguments than its event.
[[noreturn]] void RefuseHandler(const QString& name);

}  // namespace published

template <class T>
Describe<T>::Describe(const char* name, const ClassInfo& parent) : ClassInfo(name, &parent) {
    if constexpr (std::is_base_of_v<TComponent, T> && std::is_constructible_v<T, TComponent*>)
        create_ = [](TComponent* owner) -> TPersistent* { return kwv::Create<T>(owner); };
    else if constexpr (!std::is_base_of_v<TComponent, T> && std::is_default_constructible_v<T>)
        create_ = [](TComponent*) -> TPersistent* { return new T; };
}

template <class T>
PropertyInfo& Describe<T>::Append(const QString& name, PropertyKind kind) {
    PropertyInfo& property = properties_.emplace_back();
    property.Name = name;
    property.Kind = kind;
    return property;
}

template <class T>
template <class Value, class Get, class Set>
void Describe<T>::Add(const QString& name, Get get, Set set, const std::optional<Value>& fallback) {
    if constexpr (published::HasFields<Value>) {
        const auto add_field = [&](const auto& field) {
            using FieldValue = std::decay_t<decltype(std::declval<Value>().*field.Member)>;
            const auto member = field.Member;
            Add<FieldValue>(
                name + u'.' + QLatin1String(field.Name), [get, member](const T& object) { return get(object).*member; },
                [get, set, member](T& object, const FieldValue& part) {
                    Value whole = get(object);
                    whole.*member = part;
                    set(object, whole);
                },
                fallback ? std::optional<FieldValue>((*fallback).*member) : std::nullopt);
        };
        std::apply([&](const auto&... fields) { (add_field(fields), ...); }, FieldsOf<Value>::Fields);
    } else {
        PropertyInfo& property = Append(name, published::KindOf<Value>());
        property.Names = published::NamesFor<Value>();
        property.Get = [get](const TPersistent& object) {
            return published::ToVariant<Value>(get(static_cast<const T&>(object)));
        };
        property.Set = [set](TPersistent& object, const Variant& value) {
            set(static_cast<T&>(object), published::FromVariant<Value>(value));
        };
        if (fallback)
            property.Default = published::ToVariant<Value>(*fallback);
    }
}

template <class T>
template <class Value, class Getter, class Setter, class Given>
Describe<T>& Describe<T>::Property(const char* name, Value (Getter::*get)() const, void (Setter::*set)(Given),
                                   std::type_identity_t<std::optional<std::decay_t<Value>>> fallback) {
    using Plain = std::decay_t<Value>;
    static_assert(std::is_same_v<Plain, std::decay_t<Given>>, "getter and setter speak of different types");
    last_ = properties_.size();
    Add<Plain>(
        QLatin1String(name), [get](const T& object) -> Plain { return (object.*get)(); },
        [set](T& object, const Plain& value) { (object.*set)(value); }, fallback);
    return *this;
}

template <class T>
template <class Value, class Holder>
Describe<T>& Describe<T>::Field(const char* name, Value Holder::* field,
                                std::type_identity_t<std::optional<Value>> fallback) {
    last_ = properties_.size();
    Add<Value>(
        QLatin1String(name), [field](const T& object) { return object.*field; },
        [field](T& object, const Value& value) { object.*field = value; }, fallback);
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Color(const char* name, TColor (T::*get)() const, void (T::*set)(TColor),
                                std::optional<TColor> fallback) {
    return Property(name, get, set, fallback);
}

template <class T>
template <class Getter>
Describe<T>& Describe<T>::Object(const char* name, Getter get) {
    using Answer = std::invoke_result_t<Getter, T&>;
    using Part = std::remove_pointer_t<std::remove_reference_t<Answer>>;
    last_ = properties_.size();
    const bool is_collection = std::is_base_of_v<TCollection, Part>;
    Append(QLatin1String(name), is_collection ? PropertyKind::Collection : PropertyKind::Object).Get =
        [get](const TPersistent& object) {
            // A part is reached through its owner; reading it changes neither.
            T& owner = const_cast<T&>(static_cast<const T&>(object));
            if constexpr (std::is_pointer_v<Answer>)
                return Variant(static_cast<TPersistent*>(std::invoke(get, owner)));
            else
                return Variant(static_cast<TPersistent*>(&std::invoke(get, owner)));
        };
    return *this;
}

template <class T>
template <class Part, class Getter, class Setter>
Describe<T>& Describe<T>::Reference(const char* name, Part* (Getter::*get)() const, void (Setter::*set)(Part*)) {
    last_ = properties_.size();
    PropertyInfo& property = Append(QLatin1String(name), PropertyKind::Reference);
    property.Get = [get](const TPersistent& object) {
        return Variant(static_cast<TPersistent*>((static_cast<const T&>(object).*get)()));
    };
    property.Set = [set](TPersistent& object, const Variant& value) {
        TPersistent* const given = value.ToObject();
        Part* const part = dynamic_cast<Part*>(given);
        if (given && !part)
            throw EPropertyConvertError(u"A %1 doesn't fit here"_tr.arg(given->Class().Name()));
        (static_cast<T&>(object).*set)(part);
    };
    return *this;
}

template <class T>
template <class Handler, class Get, class Set>
void Describe<T>::AddEvent(const char* name, Get get, Set set) {
    last_ = properties_.size();
    PropertyInfo& property = Append(QLatin1String(name), PropertyKind::Event);
    property.SetHandler = [set](TPersistent& object, const QString& handler_name, const std::any& given) {
        const auto* const handler = std::any_cast<Handler>(&given);
        if (!handler && given.has_value())
            published::RefuseHandler(handler_name);
        set(static_cast<T&>(object), handler ? handler->Named(handler_name) : Handler());
    };
    property.HandlerName = [get](const TPersistent& object) { return get(static_cast<const T&>(object)).Name(); };
}

template <class T>
template <class Handler, class Holder>
Describe<T>& Describe<T>::Event(const char* name, Handler Holder::* event) {
    AddEvent<Handler>(
        name, [event](const T& object) -> const Handler& { return object.*event; },
        [event](T& object, const Handler& handler) { object.*event = handler; });
    properties_.back().Event = [event](TPersistent& object) -> AnyEvent& { return static_cast<T&>(object).*event; };
    return *this;
}

template <class T>
template <class Handler, class Getter, class Setter, class Given>
Describe<T>& Describe<T>::Event(const char* name, const Handler& (Getter::*get)() const, void (Setter::*set)(Given)) {
    AddEvent<Handler>(
        name, [get](const T& object) -> const Handler& { return (object.*get)(); },
        [set](T& object, Handler handler) { (object.*set)(std::move(handler)); });
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Stored(bool (T::*is_stored)() const) {
    for (std::size_t row = last_; row < properties_.size(); ++row)
        properties_[row].IsStored = [is_stored](const TPersistent& object) {
            return (static_cast<const T&>(object).*is_stored)();
        };
    return *this;
}

template <class T>
Describe<T>& Describe<T>::StoredUnless(bool (T::*is_inherited)() const) {
    for (std::size_t row = last_; row < properties_.size(); ++row)
        properties_[row].IsStored = [is_inherited](const TPersistent& object) {
            return !(static_cast<const T&>(object).*is_inherited)();
        };
    return *this;
}

template <class T>
Describe<T>& Describe<T>::As(PropertyKind kind) {
    properties_.back().Kind = kind;
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Unpublished() {
    for (std::size_t row = last_; row < properties_.size(); ++row)
        properties_[row].IsPublished = false;
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Hide(const char* name) {
    last_ = properties_.size();
    Append(QLatin1String(name), PropertyKind::Value).IsPublished = false;
    return *this;
}

template <class T>
Describe<T>& Describe<T>::Include(const ClassInfo& table) {
    properties_.insert(properties_.end(), table.OwnProperties().begin(), table.OwnProperties().end());
    return *this;
}

}  // namespace kwv
