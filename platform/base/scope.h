// Flags and counters that hold for a scope and are put back on every way out of it.
#pragma once

#include "platform/base/weak_link.h"

#include <utility>

namespace kwv {

template <class T>
class InScope {
public:
    InScope(T& variable, T value) : variable_(variable), before_(std::exchange(variable, std::move(value))) {}
    // For a field of an object that a handler may free meanwhile. Controls are freed late, and don't need this.
    InScope(const Linkable& holder, T& field, T value) : InScope(field, std::move(value)) {
        holder_ = LifeWatch(holder);
    }
    ~InScope() {
        if (!HasHolderEnded())
            variable_ = std::move(before_);
    }
    bool HasHolderEnded() const { return holder_.HasEnded(); }

    InScope(const InScope&) = delete;
    InScope& operator=(const InScope&) = delete;

private:
    T& variable_;
    T before_;
    LifeWatch holder_;
};

class CountInScope {
public:
    explicit CountInScope(int& counter) : counter_(counter) { ++counter_; }
    ~CountInScope() { --counter_; }
    CountInScope(const CountInScope&) = delete;
    CountInScope& operator=(const CountInScope&) = delete;

private:
    int& counter_;
};

template <class Work>
class AtScopeEnd {
public:
    explicit AtScopeEnd(Work work) : work_(std::move(work)) {}
    ~AtScopeEnd() { work_(); }
    AtScopeEnd(const AtScopeEnd&) = delete;
    AtScopeEnd& operator=(const AtScopeEnd&) = delete;

private:
    Work work_;
};

}  // namespace kwv
