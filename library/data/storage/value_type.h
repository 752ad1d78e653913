// The kinds of value that a field can have. An application adds one of its own with a constant, and registers it before
// it reads forms or views that name it:
//
//     constexpr TqvValueType PartNumberValueType{"PartNumberValueType", Variant::Kind::Text, CellKind::Text};
//     GetValueTypeClassList().Register(PartNumberValueType);
#pragma once

#include "platform/values/variant.h"

#include <vector>

namespace kwv {

// What lies in a column: see columns.h.
enum class CellKind : std::uint8_t {
    Boolean,
    Int16,
    UInt16,
    Int32,
    Int64,
    Double,
    Currency,
    Date,
    TimeStamp,
    Text,
    Variant,
    Object,
};

struct TqvValueType {
    const char* ClassName;    // by which stored records name it
    Variant::Kind ValueKind;  // Empty: any
    CellKind Cells;

    QString GetCaption() const;  // "Integer"
    bool IsTextType() const { return Cells == CellKind::Text; }
    bool IsDateTimeType() const { return Cells == CellKind::Date || Cells == CellKind::TimeStamp; }

    // Turns the value into one of this type. False, and the value as it was, when that can't be done.
    bool CoerceValue(Variant& value) const;
};

inline constexpr TqvValueType ValueTypes[] = {
    {"TqvStringValueType", Variant::Kind::Text, CellKind::Text},
    {"TqvWideStringValueType", Variant::Kind::WideText, CellKind::Text},
    {"TqvSmallintValueType", Variant::Kind::SmallInt, CellKind::Int16},
    {"TqvIntegerValueType", Variant::Kind::Integer, CellKind::Int32},
    {"TqvWordValueType", Variant::Kind::Word, CellKind::UInt16},
    {"TqvBooleanValueType", Variant::Kind::Boolean, CellKind::Boolean},
    {"TqvFloatValueType", Variant::Kind::Double, CellKind::Double},
    {"TqvCurrencyValueType", Variant::Kind::Currency, CellKind::Currency},
    {"TqvDateTimeValueType", Variant::Kind::Date, CellKind::Date},
    {"TqvLargeIntValueType", Variant::Kind::Int64, CellKind::Int64},
    {"TqvFMTBcdValueType", Variant::Kind::Decimal, CellKind::Variant},
    {"TqvSQLTimeStampValueType", Variant::Kind::TimeStamp, CellKind::TimeStamp},
    {"TqvVariantValueType", Variant::Kind::Empty, CellKind::Variant},
    {"TqvObjectValueType", Variant::Kind::Object, CellKind::Object},
};

// Value types are told apart by their address.
inline constexpr const TqvValueType &TqvStringValueType = ValueTypes[0], &TqvWideStringValueType = ValueTypes[1],
                                    &TqvSmallintValueType = ValueTypes[2], &TqvIntegerValueType = ValueTypes[3],
                                    &TqvWordValueType = ValueTypes[4], &TqvBooleanValueType = ValueTypes[5],
                                    &TqvFloatValueType = ValueTypes[6], &TqvCurrencyValueType = ValueTypes[7],
                                    &TqvDateTimeValueType = ValueTypes[8], &TqvLargeIntValueType = ValueTypes[9],
                                    &TqvFMTBcdValueType = ValueTypes[10], &TqvSQLTimeStampValueType = ValueTypes[11],
                                    &TqvVariantValueType = ValueTypes[12], &TqvObjectValueType = ValueTypes[13];

// The types by which stored forms and views can name those of their columns: all above, and those of the application.
class TqvValueTypeClassList {
public:
    TqvValueTypeClassList();

    const std::vector<const TqvValueType*>& Items() const { return items_; }
    // The type must outlast its registration. One that is listed isn't listed again.
    void Register(const TqvValueType& type);
    void Unregister(const TqvValueType& type);
    // The first with exactly this caption, or null.
    const TqvValueType* FindByCaption(const QString& caption) const;

private:
    std::vector<const TqvValueType*> items_;
};
TqvValueTypeClassList& GetValueTypeClassList();

}  // namespace kwv
