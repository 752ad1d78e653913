// Sets a member for a scope, as InScope does a variable, but of an object that may die meanwhile.
//
//     const MemberInScope updating(*this, is_updating_, true);
#pragma once

#include "platform/base/weak_link.h"

#include <utility>

namespace kwv {

template <class T>
class MemberInScope {
public:
    MemberInScope(Linkable& owner, T& member, std::type_identity_t<T> value)
        : owner_(owner), member_(member), before_(std::exchange(member, std::move(value))) {}
    ~MemberInScope() {
        if (owner_)
            member_ = std::move(before_);
    }
    MemberInScope(const MemberInScope&) = delete;
    MemberInScope& operator=(const MemberInScope&) = delete;

private:
    WeakLink<Linkable> owner_;
    T& member_;
    T before_;
};

}  // namespace kwv
