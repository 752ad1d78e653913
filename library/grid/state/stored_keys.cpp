#include "library/grid/state/stored_keys.h"

#include "platform/base/errors.h"
#include "platform/values/numbers.h"

#include <limits>

namespace kwv {

bool ValueFromStore::AsBool() const {
    try {
        return Value.ToBool();
    } catch (const EVariantError&) {
        Refuse();
    }
}

int ValueFromStore::AsInt() const {
    using Limits = std::numeric_limits<int>;
    const auto number = TryStrToInt(AsText());
    if (!number)
        Refuse();
    return int(std::clamp<std::int64_t>(*number, Limits::min(), Limits::max()));
}

QString ValueFromStore::AsText() const {
    if (!Value.IsArray())
        return Value.ToString();
    QString text;
    for (const Variant& byte : Value.ToArray())
        text += QChar(std::uint8_t(byte.ToInt()));
    return text;
}

void ValueFromStore::Refuse() const {
    constexpr int LongestShown = 40;
    throw EPropertyConvertError(u"\"%1\" is not a valid stored value of %2"_tr.arg(AsText().left(LongestShown), Key));
}

}  // namespace kwv
