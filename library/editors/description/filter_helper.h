// What a filter builder needs to know of a kind of editor: which comparisons make sense, and how a value for them is
// entered. Each kind has a helper, a constant object without state, which its folder registers at start-up.
#pragma once

#include "library/base/registered_classes.h"
#include "library/editors/description/edit_properties.h"

namespace kwv {

struct TqvValueType;

// The comparisons that a filter builder offers. Stored conditions hold these numbers.
// clang-format off
enum class TqvFilterControlOperator : std::uint8_t {
    None,
    Equal, NotEqual, Less, LessEqual, Greater, GreaterEqual, Like, NotLike, Blanks, NonBlanks,
    Between, NotBetween, InList, NotInList,
    Yesterday, Today, Tomorrow,
    Last7Days, LastWeek, Last14Days, LastTwoWeeks, Last30Days, LastMonth, LastYear, Past,
    ThisWeek, ThisMonth, ThisYear,
    Next7Days, NextWeek, Next14Days, NextTwoWeeks, Next30Days, NextMonth, NextYear, Future,
};
// clang-format on
static_assert(int(TqvFilterControlOperator::Future) == 36);

class TqvFilterControlOperators {
public:
    using Operator = TqvFilterControlOperator;

    constexpr TqvFilterControlOperators(std::initializer_list<Operator> members = {}) {
        for (const Operator member : members)
            bits_ |= Bit(member);
    }
    // Both ends belong to it.
    static constexpr TqvFilterControlOperators Range(Operator first, Operator last) {
        return FromBits(2 * Bit(last) - Bit(first));
    }

    constexpr bool Contains(Operator member) const { return bits_ & Bit(member); }
    constexpr TqvFilterControlOperators operator+(TqvFilterControlOperators other) const {
        return FromBits(bits_ | other.bits_);
    }
    constexpr TqvFilterControlOperators operator-(TqvFilterControlOperators other) const {
        return FromBits(bits_ & ~other.bits_);
    }
    constexpr bool operator==(const TqvFilterControlOperators&) const = default;

private:
    static constexpr std::uint64_t Bit(Operator member) { return std::uint64_t(1) << int(member); }
    static constexpr TqvFilterControlOperators FromBits(std::uint64_t bits) {
        TqvFilterControlOperators set;
        set.bits_ = bits;
        return set;
    }

    std::uint64_t bits_ = 0;
};

// The filter dialog has one value for each condition. The filter builder also has ranges and lists.
enum class FilterOperatorSet : std::uint8_t { Simple, Extended };
enum class EditButtonsUse : std::uint8_t { Drop, Keep };

struct TqvFilterEditValue {
    Variant Value;
    QString DisplayText;
};

// "Source" are the properties of the item that is filtered. The value editor may be of another kind: a check box is
// filtered through a combo box.
class TqvCustomFilterEditHelper {
public:
    virtual ~TqvCustomFilterEditHelper() = default;

    // The value type is null when the item has none.
    virtual TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source,
                                                          const TqvValueType* value_type, FilterOperatorSet set) const;

    // --- the value editor
    virtual TqvCustomEditClass GetValueEditClass() const { return nullptr; }
    virtual void PrepareEdit(TqvCustomEdit& edit, const TqvCustomEditProperties& source) const;
    // Makes the value editor's properties a copy of the source that can be edited. Of its handlers only those stay that
    // read or draw a value.
    virtual void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                                       EditButtonsUse buttons) const;
    virtual void ClearPropertiesEvents(TqvCustomEditProperties& properties) const;
    virtual bool KeepsDefaultValuesProvider(const TqvCustomEditProperties& /*source*/) const { return true; }
    virtual bool KeepsEditButtons() const { return false; }

    // --- the value
    virtual void WriteEditValue(TqvCustomEdit&, const TqvCustomEditProperties& /*source*/, const Variant&) const {}
    virtual TqvFilterEditValue ReadEditValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source) const;
    // May convert the value to the type.
    virtual bool IsValueAcceptable(const TqvValueType& value_type, Variant& value) const;
    // Whether a condition shows the text that was stored with its value, in place of formatting the value.
    virtual bool ShowsDisplayText() const { return false; }
};

// A helper is registered for a published class of properties. It then serves all that derives from the custom class
// behind it, but not that class itself. Of several helpers, that of the nearest ancestor is found.
class TqvFilterEditsController {
public:
    void Register(const ClassInfo& properties_class, const TqvCustomFilterEditHelper& helper);
    void Unregister(const ClassInfo& properties_class, const TqvCustomFilterEditHelper& helper);
    // Null when there is none.
    const TqvCustomFilterEditHelper* GetHelperClass(const ClassInfo& properties_class) const;

private:
    TqvRegisteredClassList<TqvCustomFilterEditHelper> helpers_;
};
TqvFilterEditsController& GetFilterEditsController();

}  // namespace kwv
