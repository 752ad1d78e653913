#include "library/pagecontrol/tab_slants.h"

#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvTabSlants::Info() {
    using T = TqvTabSlants;
    static const ClassInfo info =
        Describe<T>("TqvTabSlants", TPersistent::Info())
            .Property("Kind", &T::Kind, &T::SetKind, TqvTabSlantKind::Slant)
            .Property("Positions", &T::Positions, &T::SetPositions, TqvTabSlantPositions(TqvTabSlantPosition::Left));
    return info;
}

void TqvTabSlants::Assign(const TPersistent& source) {
    if (dynamic_cast<const TqvTabSlants*>(&source))
        CopyProperties(source, *this);
    else
        TqvInterfacedPersistent::Assign(source);
}

void TqvTabSlants::SetKind(TqvTabSlantKind value) {
    if (std::exchange(kind_, value) != value)
        OnChange(*this);
}

void TqvTabSlants::SetPositions(TqvTabSlantPositions value) {
    if (std::exchange(positions_, value) != value)
        OnChange(*this);
}

}  // namespace kwv
