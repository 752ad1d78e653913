// Components: named objects that own others, hear when one they refer to dies, and are stored as trees.
//
// Creation has two steps, because a constructor can't call what descendants override: Create<T>(owner, …) constructs
// and then calls Initialize(). Release() calls BeforeDestruction() and then deletes; nobody writes new or delete.
#pragma once

#include "platform/objects/persistent.h"

#include <QFlags>
#include <QString>
#include <memory>
#include <vector>

enum class ComponentState {
    Loading = 1,        // between the reading of the first property and Loaded()
    Reading = 2,
    Updating = 4,
    Writing = 8,
    Designing = 16,
    Destroying = 32,    // set before the first destructor runs
};
Q_DECLARE_FLAGS(ComponentStates, ComponentState)
Q_DECLARE_OPERATORS_FOR_FLAGS(ComponentStates)

class TComponent : public TPersistent {
public:
    explicit TComponent(TComponent* owner = nullptr);
    ~TComponent() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TComponent* Owner() const { return owner_; }
    TPersistent* GetOwner() const override { return owner_; }
    const std::vector<TComponent*>& Components() const { return components_; }
    TComponent* FindComponent(const QString& name) const;          // ignoring case
    void InsertComponent(TComponent& component);
    void RemoveComponent(TComponent& component);

    QString Name() const { return name_; }
    virtual void SetName(const QString& name);                     // EComponentError: no identifier, or taken
    std::intptr_t Tag = 0;

    ComponentStates State() const { return state_; }
    bool Is(ComponentState state) const { return state_.testFlag(state); }
    void SetDesigning(bool value);                                 // of this one and all it owns

    // Whoever asked hears by Notification when the component dies.
    void FreeNotification(TComponent& listener);
    void RemoveFreeNotification(TComponent& listener);

    // The tree of the stored form: children are reported for a root, in their order.
    virtual void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const;
    virtual TComponent* GetParentComponent() const { return nullptr; }
    virtual void SetParentComponent(TComponent*) {}
    bool HasParent() const { return GetParentComponent() != nullptr; }

protected:
    enum class Operation { Insert, Remove };

    virtual void Initialize() {}
    virtual void BeforeDestruction();                              // marks it and all it owns, then cuts the weak links
    virtual void Loaded();
    virtual void Notification(TComponent& component, Operation operation);
    virtual void ValidateRename(TComponent* component, const QString& old_name, const QString& new_name);

private:
    friend class ObjectReader;
    friend class ObjectWriter;
    friend void Release(TComponent* component);
    template <class T, class... Args>
    friend T* Create(TComponent* owner, Args&&... args);

    TComponent* owner_ = nullptr;
    QString name_;
    ComponentStates state_;
    std::vector<TComponent*> components_;
    std::vector<TComponent*> free_notifies_;
};

// Ends a component: it hears BeforeDestruction, leaves its owner, and is deleted with all it owns.
void Release(TComponent* component);

struct Releaser {
    void operator()(TComponent* component) const { Release(component); }
};
template <class T>
using Owned = std::unique_ptr<T, Releaser>;

// The owner keeps the new component. Without one the caller does, by MakeOwned.
template <class T, class... Args>
T* Create(TComponent* owner, Args&&... args) {
    Owned<T> made(new T(owner, std::forward<Args>(args)...));
    static_cast<TComponent&>(*made).Initialize();
    return made.release();
}
template <class T, class... Args>
Owned<T> MakeOwned(Args&&... args) {
    return Owned<T>(Create<T>(nullptr, std::forward<Args>(args)...));
}
