// The keys under which a class stores its state, as one table: name, read, write.
#pragma once

#include "platform/objects/string_list.h"
#include "platform/values/variant.h"

#include <algorithm>
#include <span>

namespace kwv {

// A value that comes out of a store, where anybody may have written anything. What it can't be read as is an
// EPropertyConvertError that names its key.
struct ValueFromStore {
    const QString& Key;
    const Variant& Value;

    bool AsBool() const;
    // A number beyond the range is its nearer end.
    int AsInt() const;
    template <class Enum>
    Enum AsOrdinal(Enum last) const {
        const int ordinal = AsInt();
        if (ordinal < 0 || ordinal > int(last))
            Refuse();
        return Enum(ordinal);
    }
    QString AsText() const;

    [[noreturn]] void Refuse() const;
};

template <class Object>
struct StoredKey {
    const char* Name;
    Variant (*Read)(Object&);
    void (*Write)(Object&, const ValueFromStore&);
    // Without it the object always has the key.
    bool (*IsThere)(Object&) = nullptr;
};

template <class Object>
class StoredKeys {
public:
    template <std::size_t Count>
    StoredKeys(Object& object, const StoredKey<Object> (&table)[Count]) : object_(object), table_(table) {}

    void List(TStrings& names) const {
        for (const StoredKey<Object>& key : table_)
            if (IsThere(key))
                names.Add(QString::fromLatin1(key.Name));
    }

    // Nothing, or false, for a key that the object doesn't have.
    std::optional<Variant> Read(const QString& name) const {
        const StoredKey<Object>* const key = Find(name);
        return key ? std::optional(key->Read(object_)) : std::nullopt;
    }
    bool Write(const QString& name, const Variant& value) const {
        const StoredKey<Object>* const key = Find(name);
        if (key)
            key->Write(object_, {name, value});
        return key != nullptr;
    }

private:
    bool IsThere(const StoredKey<Object>& key) const { return !key.IsThere || key.IsThere(object_); }
    const StoredKey<Object>* Find(const QString& name) const {
        const auto found = std::ranges::find_if(table_, [&](const StoredKey<Object>& key) {
            return name.compare(QLatin1String(key.Name), Qt::CaseInsensitive) == 0 && IsThere(key);
        });
        return found == table_.end() ? nullptr : &*found;
    }

    Object& object_;
    std::span<const StoredKey<Object>> table_;
};

}  // namespace kwv
