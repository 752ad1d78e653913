#include "library/data/storage/value_type.h"

#include "platform/base/errors.h"

namespace kwv {

QString TqvValueType::GetCaption() const {
    return QString::fromLatin1(ClassName).remove(u"Tqv"_qs).remove(u"ValueType"_qs);
}

bool TqvValueType::CoerceValue(Variant& value) const {
    if (!value.HasValue() || ValueKind == Variant::Kind::Empty)
        return true;
    try {
        value = value.As(ValueKind);
        return true;
    } catch (const EVariantError&) {
        return false;
    }
}

const TqvValueType* FindValueTypeByCaption(const QString& caption) {
    for (const TqvValueType& type : ValueTypes)
        if (type.GetCaption() == caption)
            return &type;
    return nullptr;
}

}  // namespace kwv
