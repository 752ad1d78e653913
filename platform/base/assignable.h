// Which values of an object were assigned. One that wasn't comes from elsewhere (a master, a provider, a default), and
// isn't stored. Each value is a field of the object and has a bit here; the bits are its "AssignedValues".
//
//     bool ReadOnly() const { return assigned_.ValueOr(Value::ReadOnly, read_only_, [&] { return Fallback(); }); }
//     void SetReadOnly(bool value) {
//         if (assigned_.Assign(Value::ReadOnly, read_only_, value))
//             Changed();
//     }
//     template <Value which> bool IsStored() const { return assigned_.Has(which); }
#pragma once

#include <type_traits>
#include <utility>

namespace kwv {

// Bits is a QFlags or an unsigned number. What changes something answers whether it did.
template <class Bits>
class Assignable {
public:
    Assignable() = default;
    explicit Assignable(Bits bits) : bits_(bits) {}

    Bits All() const { return bits_; }
    bool Has(Bits which) const { return bool(bits_ & which); }

    bool SetAll(Bits bits) { return std::exchange(bits_, bits) != bits; }
    bool Mark(Bits which, bool is_assigned = true) { return SetAll(is_assigned ? bits_ | which : bits_ & ~which); }

    // Stores the value and marks it. That it is assigned now counts as a change, also when the field held it already.
    template <class Value>
    bool Assign(Bits which, Value& field, const std::type_identity_t<Value>& value) {
        if (Has(which) && field == value)
            return false;
        field = value;
        Mark(which);
        return true;
    }

    // The fallback is a value, or a function that is asked only when it is needed.
    template <class Value, class Fallback>
    Value ValueOr(Bits which, const Value& field, const Fallback& fallback) const {
        if (Has(which))
            return field;
        if constexpr (std::is_invocable_v<const Fallback&>)
            return fallback();
        else
            return fallback;
    }

private:
    Bits bits_{};
};

}  // namespace kwv
