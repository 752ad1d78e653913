// Properties that many editors and columns share: each that names a repository item uses the item's in place of its
// own.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "platform/objects/component.h"

namespace kwv {

class TqvEditRepository;
class TqvEditRepositoryItem;

// A user of a repository item. It detaches itself before it ends.
class IqvEditRepositoryItemListener {
public:
    // The item and its properties are still whole.
    virtual void ItemDestroying(TqvEditRepositoryItem& sender) = 0;
    virtual void ItemPropertiesChanged(TqvEditRepositoryItem& sender) = 0;

protected:
    ~IqvEditRepositoryItemListener() = default;
};

class TqvEditRepositoryItem : public TComponent {
public:
    using TComponent::TComponent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomEditProperties& Properties() const { return *properties_; }
    virtual const ClassInfo& GetEditPropertiesClass() const { return TqvCustomEditProperties::Info(); }
    bool IsPropertiesClassAccepted(const ClassInfo& properties_class) const;
    // Stored forms have this entry. It never fires.
    TNotifyEvent PropertiesEvents;

    // The listener that came last hears first. One that is attached already stays where it is.
    void AttachListener(IqvEditRepositoryItemListener& listener);
    void DetachListener(IqvEditRepositoryItemListener& listener);

    TqvEditRepository* Repository() const { return repository_; }
    void SetRepository(TqvEditRepository* value);
    // What a design tool begins the item's name with: "EditRepository1TextItem".
    virtual QString GetBaseName() const;

    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* parent) override;

protected:
    void Initialize() override;
    void BeforeDestruction() override;
    bool IsFreedLate() const override { return true; }
    void ReadState(const std::function<void()>& read, TComponent* parent) override;
    virtual void ApplyPropertiesChange();

private:
    bool IsAttached(const IqvEditRepositoryItemListener* listener) const;

    std::unique_ptr<TqvCustomEditProperties> properties_;
    std::vector<IqvEditRepositoryItemListener*> listeners_;
    TqvEditRepository* repository_ = nullptr;
};

// The base of the item class for one class of properties.
template <class EditProperties>
class TqvEditRepositoryItemOf : public TqvEditRepositoryItem {
public:
    using TqvEditRepositoryItem::TqvEditRepositoryItem;

    EditProperties& Properties() const { return static_cast<EditProperties&>(TqvEditRepositoryItem::Properties()); }
    const ClassInfo& GetEditPropertiesClass() const override { return EditProperties::Info(); }
};

// When `found` are the item's properties and the item is of the class of `own`, `own` take their place. Answers whether
// they did: an editor that uses the item then works on its own copy.
bool IsRepositoryItemPropertiesMatch(TqvCustomEditProperties* own, const TqvEditRepositoryItem* item,
                                     TqvCustomEditProperties*& found);

// Holds items, and stands around them in a stored form. They end with it, whoever owns them.
class TqvEditRepository : public TComponent {
public:
    using TComponent::TComponent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    int Count() const { return int(items_.size()); }
    TqvEditRepositoryItem& Item(int index) const;
    void Clear();

    // An item that the repository owns itself. A stored form has only those that the form owns.
    TqvEditRepositoryItem& MakeItem(const ClassInfo& item_class) { return MakeItemWithOwner(item_class, this); }
    template <class ItemClass>
    ItemClass& MakeItem() {
        return static_cast<ItemClass&>(MakeItem(ItemClass::Info()));
    }
    virtual TqvEditRepositoryItem& MakeItemWithOwner(const ClassInfo& item_class, TComponent* owner);

    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;

protected:
    void BeforeDestruction() override;

private:
    friend class TqvEditRepositoryItem;

    std::vector<TqvEditRepositoryItem*> items_;
};

// For the items that the library makes itself. It is made when first asked for.
TqvEditRepository& GetDefaultEditRepository();
void ReleaseDefaultEditRepository();

}  // namespace kwv
