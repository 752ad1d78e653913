// A flag of an object that is set for a scope. Handlers that are called meanwhile may destroy the object.
#pragma once

#include "platform/base/weak_link.h"

namespace kwv {

template <class T>
class FlagWhileAlive {
public:
    FlagWhileAlive(T& holder, bool& flag) : holder_(holder), flag_(flag) { flag = true; }
    ~FlagWhileAlive() {
        if (holder_)
            flag_ = false;
    }
    FlagWhileAlive(const FlagWhileAlive&) = delete;
    FlagWhileAlive& operator=(const FlagWhileAlive&) = delete;

    explicit operator bool() const { return bool(holder_); }  // whether the object is still there

private:
    WeakLink<T> holder_;
    bool& flag_;
};

}  // namespace kwv
