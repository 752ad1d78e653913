#include "library/data/storage/value_type.h"

#include "platform/base/errors.h"

namespace kwv {

QString TqvValueType::GetCaption() const {
    constexpr QLatin1String Prefix("Tqv"), Kind("ValueType");
    QString caption = QString::fromLatin1(ClassName);
    if (caption.startsWith(Prefix))
        caption.remove(0, Prefix.size());
    if (const qsizetype at = caption.indexOf(Kind); at >= 0)
        caption.remove(at, Kind.size());
    return caption;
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

TqvValueTypeClassList& GetValueTypeClassList() {
    static TqvValueTypeClassList list;
    return list;
}

TqvValueTypeClassList::TqvValueTypeClassList() {
    for (const TqvValueType& type : ValueTypes)
        Register(type);
}

void TqvValueTypeClassList::Register(const TqvValueType& type) {
    if (std::ranges::count(items_, &type) == 0)
        items_.push_back(&type);
}

void TqvValueTypeClassList::Unregister(const TqvValueType& type) { std::erase(items_, &type); }

const TqvValueType* TqvValueTypeClassList::FindByCaption(const QString& caption) const {
    const auto found = std::ranges::find(items_, caption, &TqvValueType::GetCaption);
    return found == items_.end() ? nullptr : *found;
}

}  // namespace kwv
