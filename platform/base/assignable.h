// A value that was given, or not yet: then whoever asks falls back on another source.
#pragma once

#include <utility>

namespace kwv {

template <class T>
class Assignable {
public:
    Assignable() = default;
    explicit Assignable(T initial) : value_(std::move(initial)) {}

    const T& Value() const { return value_; }
    const T& ValueOr(const T& other) const { return assigned_ ? value_ : other; }
    bool IsAssigned() const { return assigned_; }

    // Answers whether anything changed: the value, or that there is one now.
    bool Assign(T value) {
        if (assigned_ && value_ == value)
            return false;
        value_ = std::move(value);
        assigned_ = true;
        return true;
    }
    bool Unassign() { return std::exchange(assigned_, false); }

private:
    T value_{};
    bool assigned_ = false;
};

}  // namespace kwv
