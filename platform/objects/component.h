// Components: named objects that own others, hear when one they refer to dies, and are stored as trees.
//
// Creation has two steps, because a constructor can't call what descendants override: Create<T>(owner, …) constructs
// and then calls Initialize(). Release() says goodbye while the object is still whole, and then frees it, at once
// or late (released.h); nobody writes new or delete.
#pragma once

#include "platform/objects/persistent.h"

#include <QFlags>
#include <QHash>
#include <QString>
#include <memory>
#include <typeinfo>
#include <vector>

namespace kwv {

enum class ComponentState {
    Loading = 1,  // between the reading of the first property and Loaded()
    Reading = 2,
    Updating = 4,  // an inherited form changes what its ancestor has made
    Writing = 8,
    Designing = 16,
    Destroying = 32,  // set before the first destructor runs
    Inherited = 64,   // made by the ancestor's form
};
Q_DECLARE_FLAGS(ComponentStates, ComponentState)
Q_DECLARE_OPERATORS_FOR_FLAGS(ComponentStates)

class TComponent : public TPersistent {
public:
    explicit TComponent(TComponent* owner = nullptr);
    ~TComponent() override;
    TComponent(const TComponent&) = delete;
    TComponent& operator=(const TComponent&) = delete;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TComponent* Owner() const { return owner_; }
    TPersistent* GetOwner() const override { return owner_; }
    const std::vector<TComponent*>& Components() const { return components_; }
    TComponent* FindComponent(const QString& name) const;  // ignoring case
    void InsertComponent(TComponent& component);
    void RemoveComponent(TComponent& component);

    QString Name() const { return name_; }
    virtual void SetName(const QString& name);  // EComponentError: no identifier, or taken in its owner
    // A number for the application's own use.
    std::intptr_t Tag() const { return tag_; }
    virtual void SetTag(std::intptr_t value) { tag_ = value; }
    bool Transient = false;  // never stored with its parent

    ComponentStates State() const { return state_; }
    bool Is(ComponentState state) const { return state_.testFlag(state); }
    // Whether Release has begun. Ask it after a handler where going on would be wrong: before posting a value, say.
    bool IsReleased() const { return is_released_; }
    void SetDesigning(bool value) { SetStateOfTree(ComponentState::Designing, value); }

    // The counterpart of the private operator new. Components end by Release.
    static void operator delete(void* memory) { ::operator delete(memory); }

    // Whoever asked hears by Notification when the component dies. Its owner hears it anyway.
    void FreeNotification(TComponent& listener);
    void RemoveFreeNotification(TComponent& listener);

    // The tree of the stored form. Children are reported for a root, in their order; a root reports what it owns and
    // what has no other parent.
    virtual void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const;
    virtual TComponent* GetParentComponent() const { return nullptr; }
    virtual void SetParentComponent(TComponent*) {}  // read before its properties; may refuse by EAbort
    virtual void SetChildOrder(TComponent&, int) {}  // read after the child
    bool HasParent() const { return GetParentComponent() != nullptr; }

protected:
    enum class Operation { Insert, Remove };

    // The second step of Create. An override calls the inherited one, as those of the other steps do.
    virtual void Initialize() { is_initialized_ = true; }
    // The first step of Release, while the object is whole: marks it and all it owns, then cuts the weak links.
    virtual void BeforeDestruction();
    // The last step of Release: everyone has been told, and what it owned is released.
    virtual void AfterLeaving() {}
    // Whether its memory, and that of all it owns, outlasts Release until no handler can be using it.
    virtual bool IsFreedLate() const { return false; }
    virtual void Loaded();
    virtual void LoadingFailed();  // instead of Loaded, for what was there before
    // A component has come or gone that this one owns, or it goes and this one has asked for its FreeNotification.
    virtual void Notification(TComponent&, Operation) {}
    virtual void ValidateRename(TComponent& component, const QString& new_name);  // asked of the owner

    // Around the reading of its own entries and of its children. The parent is what stands around it in the text.
    virtual void ReadState(const std::function<void()>& read, TComponent* parent);
    // Around all the changes of an inherited form, to what its ancestor has made.
    virtual void BeginUpdating() { SetState(ComponentState::Updating, true); }
    virtual void EndUpdating() { SetState(ComponentState::Updating, false); }

private:
    // Only Create makes components: without Initialize they are half of what they should be.
    static void* operator new(std::size_t size) { return ::operator new(size); }

    friend class ObjectReader;
    friend class ObjectWriter;
    friend void Release(TComponent* component);
    template <class T, class... Args>
    friend T* Create(TComponent* owner, Args&&... args);

    void SetState(ComponentState state, bool on) { state_.setFlag(state, on); }
    void SetStateOfTree(ComponentState state, bool on);  // of this one and all it owns
    void IndexName(TComponent& component);
    void RemoveFromIndex(const TComponent& component);
    void Begin();
    void SayGoodbye();
    void End(bool owner_is_freed_late);

    TComponent* owner_ = nullptr;
    QString name_;
    std::intptr_t tag_ = 0;
    ComponentStates state_;
    bool is_created_ = false;  // by Create, so it must end by Release
    bool is_initialized_ = false;
    bool is_released_ = false;
    bool is_freed_late_ = false;
    std::vector<TComponent*> components_;
    QHash<QString, TComponent*> by_name_;  // the same, as far as they have a name; without case
    std::vector<WeakLink<TComponent>> free_notifies_;
};

// Ends a component. It hears BeforeDestruction, all who refer to it hear Notification, what it owns is released, and it
// leaves its owner; from then on its events are silent. Only then do the destructors run: for a control much later, for
// a member with the object around it. Releasing what is on its way out already does nothing.
void Release(TComponent* component);

// Tells a developer that a class of his own overrides this operation and forgets the inherited one. The program would
// only fail much later, in a place that has nothing to do with the mistake.
[[noreturn]] void RefuseForgottenCall(const std::type_info& its_class, const char* operation);

struct Releaser {
    void operator()(TComponent* component) const { Release(component); }
};
template <class T>
using Owned = std::unique_ptr<T, Releaser>;

// The owner keeps the new component. Without one the caller does, by MakeOwned.
template <class T, class... Args>
T* Create(TComponent* owner, Args&&... args) {
    Owned<T> made(new T(owner, std::forward<Args>(args)...));
    static_cast<TComponent&>(*made).Begin();
    return made.release();
}
template <class T, class... Args>
Owned<T> MakeOwned(Args&&... args) {
    return Owned<T>(Create<T>(nullptr, std::forward<Args>(args)...));
}

}  // namespace kwv
