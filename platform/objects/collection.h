// Ordered items that belong to one object and are stored with it.
#pragma once

#include "platform/base/change_lock.h"
#include "platform/objects/persistent.h"

#include <memory>
#include <vector>

namespace kwv {

class TCollection;

// Made by its collection alone, which is known in the constructor already.
class TCollectionItem : public TPersistent {
public:
    explicit TCollectionItem(TCollection* collection) : collection_(collection) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TCollection* Collection() const { return collection_; }
    TPersistent* GetOwner() const override;
    int Index() const;                 // −1 while it is being made
    virtual void SetIndex(int index);  // EListError

protected:
    void Changed(bool all_items);  // false: only this one

private:
    TCollection* collection_;
};

class TCollection : public TPersistent {
public:
    using ItemFactory = std::function<std::unique_ptr<TCollectionItem>(TCollection*)>;

    TCollection(TPersistent* owner, const ClassInfo& item_class, ItemFactory make_item)
        : owner_(owner), item_class_(item_class), make_item_(std::move(make_item)) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TPersistent* GetOwner() const override { return owner_; }
    void Assign(const TPersistent& source) override;  // from a collection: new items that take over the values
    const ClassInfo& ItemClass() const { return item_class_; }

    int Count() const { return int(items_.size()); }
    TCollectionItem& Item(int index) const;  // EListError
    TCollectionItem& Add() { return Insert(Count()); }
    TCollectionItem& Insert(int index);
    void Delete(int index);
    void Clear();

    // Changes in between are reported once, as a change of everything.
    virtual void BeginUpdate() { changes_.BeginUpdate(); }
    virtual void EndUpdate() { changes_.EndUpdate(); }

protected:
    virtual void Update(TCollectionItem*) {}  // null: everything may have changed
    virtual void Notify(TCollectionItem&, bool /*added*/) {}
    bool IsUpdating() const { return changes_.IsLocked(); }
    void Changed(TCollectionItem* item = nullptr);

private:
    friend class TCollectionItem;

    TPersistent* owner_;
    const ClassInfo& item_class_;
    ItemFactory make_item_;
    std::vector<std::unique_ptr<TCollectionItem>> items_;
    ChangeLock changes_{[this] { Update(nullptr); }};
};

}  // namespace kwv
