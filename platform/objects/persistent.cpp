#include "platform/objects/persistent.h"

#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TPersistent::Info() {
    static const ClassInfo info("TPersistent", nullptr);
    return info;
}

void TPersistent::Assign(const TPersistent& source) { source.AssignTo(*this); }

void TPersistent::AssignTo(TPersistent& target) const {
    throw EConvertError(u"Cannot assign a %1 to a %2"_tr.arg(Class().Name(), target.Class().Name()));
}

}  // namespace kwv
