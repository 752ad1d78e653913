// Which repository item edits data of a given type, when a column names no editor of its own. An application changes
// that for all columns by adding an item with a higher version; the library's own have the version −1.
#pragma once

#include "library/editors/description/edit_repository.h"

#include <map>

namespace kwv {

struct TqvValueType;

// An item that ends is gone from here too.
class TqvEditRegisteredRepositoryItems : private IqvEditRepositoryItemListener {
public:
    using TypeKey = std::uintptr_t;

    TqvEditRegisteredRepositoryItems() = default;
    virtual ~TqvEditRegisteredRepositoryItems();
    TqvEditRegisteredRepositoryItems(const TqvEditRegisteredRepositoryItems&) = delete;
    TqvEditRegisteredRepositoryItems& operator=(const TqvEditRegisteredRepositoryItems&) = delete;

    // The item with the highest version for the key, else the default one, else null.
    virtual TqvEditRepositoryItem* FindRepositoryItem(TypeKey key) const;
    // Of the default items, the one with the lowest version.
    virtual TqvEditRepositoryItem* DefaultRepositoryItem() const;

    // Where that version is taken, the item that has it stays.
    virtual void AddForKey(TypeKey key, int version, TqvEditRepositoryItem& item) { Add(keyed_, {key, version}, item); }
    virtual void AddDefault(int version, TqvEditRepositoryItem& item) { Add(defaults_, {0, version}, item); }
    virtual void RemoveForKey(TypeKey key, int version) { Remove(keyed_, {key, version}); }
    virtual void RemoveDefault(int version) { Remove(defaults_, {0, version}); }

    int EntryCount() const { return int(keyed_.size()); }
    int DefaultEntryCount() const { return int(defaults_.size()); }

protected:
    // An entry has come or gone, or the properties of an item have changed.
    virtual void NotifyChanged() {}

private:
    using Place = std::pair<TypeKey, int /*version*/>;
    using Entries = std::map<Place, TqvEditRepositoryItem*>;

    void Add(Entries& entries, Place place, TqvEditRepositoryItem& item);
    void Remove(Entries& entries, Place place);
    bool Holds(const TqvEditRepositoryItem& item) const;
    void ItemDestroying(TqvEditRepositoryItem& sender) override;
    void ItemPropertiesChanged(TqvEditRepositoryItem&) override { NotifyChanged(); }

    Entries keyed_, defaults_;
};

// The same with value types as keys.
class TqvEditDataRegisteredRepositoryItems : public TqvEditRegisteredRepositoryItems {
public:
    // Null is a type without an entry.
    TqvEditRepositoryItem* GetItemForValueType(const TqvValueType* type) const {
        return FindRepositoryItem(KeyOf(type));
    }
    void AddForValueType(const TqvValueType& type, int version, TqvEditRepositoryItem& item) {
        AddForKey(KeyOf(&type), version, item);
    }
    void RemoveForValueType(const TqvValueType& type, int version) { RemoveForKey(KeyOf(&type), version); }

private:
    static TypeKey KeyOf(const TqvValueType* type) { return reinterpret_cast<TypeKey>(type); }
};

// The library's own. It is empty before the start-up and after the shut-down.
TqvEditDataRegisteredRepositoryItems& GetEditDataRegisteredRepositoryItems();

}  // namespace kwv
