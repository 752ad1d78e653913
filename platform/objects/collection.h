// Ordered items that belong to one object and are stored with it.
#pragma once

#include "platform/objects/persistent.h"

#include <memory>
#include <vector>

class TCollection;

class TCollectionItem : public TPersistent {
public:
    explicit TCollectionItem(TCollection* collection);
    ~TCollectionItem() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TCollection* Collection() const { return collection_; }
    virtual void SetCollection(TCollection* collection);   // moves it to another one, or out of any
    TPersistent* GetOwner() const override;
    int Index() const;
    virtual void SetIndex(int index);
    int Id() const { return id_; }                          // stays when others come and go
    virtual QString DisplayName() const;

protected:
    void Changed(bool all_items);                           // false: only this one

private:
    friend class TCollection;
    TCollection* collection_ = nullptr;
    int id_ = 0;
};

class TCollection : public TPersistent {
public:
    using ItemFactory = std::function<std::unique_ptr<TCollectionItem>(TCollection*)>;

    TCollection(TPersistent* owner, const ClassInfo& item_class, ItemFactory make_item)
        : owner_(owner), item_class_(item_class), make_item_(std::move(make_item)) {}
    ~TCollection() override;

    TPersistent* GetOwner() const override { return owner_; }
    void Assign(const TPersistent& source) override;
    const ClassInfo& ItemClass() const { return item_class_; }

    int Count() const { return int(items_.size()); }
    TCollectionItem& Item(int index) const;                 // EListError
    TCollectionItem* FindItemId(int id) const;
    TCollectionItem& Add();
    TCollectionItem& Insert(int index);
    void Delete(int index);
    void Clear();

    // Changes in between are reported once, as a change of everything.
    virtual void BeginUpdate() { ++update_count_; }
    virtual void EndUpdate();

protected:
    virtual void Update(TCollectionItem* item);             // null: everything may have changed
    virtual void Notify(TCollectionItem& item, bool added);
    int UpdateCount() const { return update_count_; }
    void Changed();

private:
    friend class TCollectionItem;
    TPersistent* owner_;
    const ClassInfo& item_class_;
    ItemFactory make_item_;
    std::vector<std::unique_ptr<TCollectionItem>> items_;
    int next_id_ = 0;
    int update_count_ = 0;
    bool changed_ = false;
};
