// A reference that reads null once its object is gone: for whatever points to something that a handler may end.
#pragma once

#include <memory>

namespace kwv {

// What a WeakLink can point to. Links are cut when the object begins to die, at the latest in this destructor.
class Linkable {
public:
    Linkable() = default;
    Linkable(const Linkable&) {}  // a copy is another object, nobody links to it yet
    Linkable& operator=(const Linkable&) { return *this; }

    // Whether it has been released and has told everyone: only its memory is still there.
    bool HasLeft() const { return has_left_; }

protected:
    ~Linkable() {
        if (alive_)
            *alive_ = false;
    }
    void CutLinks() { *Alive() = false; }  // links made from now on are null as well
    void MarkAsLeft() { has_left_ = true; }

private:
    template <class>
    friend class WeakLink;

    const std::shared_ptr<bool>& Alive() const {
        if (!alive_)
            alive_ = std::make_shared<bool>(true);
        return alive_;
    }
    mutable std::shared_ptr<bool> alive_;
    bool has_left_ = false;
};

template <class T>
class WeakLink {
public:
    WeakLink() = default;
    WeakLink(T* target) : target_(target) {
        if (target)
            alive_ = static_cast<const Linkable*>(target)->Alive();
    }
    WeakLink(T& target) : WeakLink(&target) {}

    T* Get() const { return alive_ && *alive_ ? target_ : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    friend bool operator==(const WeakLink& link, const T* other) { return link.Get() == other; }

private:
    T* target_ = nullptr;
    std::shared_ptr<bool> alive_;
};

// Tells whether an object has ended since this was made. For one that can't be linked, or was ending already, it never
// has.
class LifeWatch {
public:
    LifeWatch() = default;
    template <class T>
    explicit LifeWatch(const T& object) {
        if constexpr (std::is_convertible_v<const T*, const Linkable*>)
            link_ = static_cast<const Linkable&>(object);
        was_there_ = bool(link_);
    }
    bool HasEnded() const { return was_there_ && !link_; }

private:
    WeakLink<const Linkable> link_;
    bool was_there_ = false;
};

}  // namespace kwv
