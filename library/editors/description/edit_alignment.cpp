#include "library/editors/description/edit_alignment.h"

#include "library/editors/description/edit_properties.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvEditAlignment::Info() {
    using Own = TqvEditAlignment;
    static const ClassInfo info = Describe<Own>("TqvEditAlignment", TPersistent::Info())
                                      .Property("Horz", &Own::Horz, &Own::SetHorz)
                                      .Stored(&Own::IsHorzAssigned)
                                      .Property("Vert", &Own::Vert, &Own::SetVert, TqvEditVertAlignment::Top);
    return info;
}

TPersistent* TqvEditAlignment::GetOwner() const { return &owner_; }

void TqvEditAlignment::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvEditAlignment*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    horz_ = other->horz_;
    is_horz_assigned_ = other->is_horz_assigned_;
    vert_ = other->vert_;
    owner_.Changed();
}

Alignment TqvEditAlignment::Horz() const {
    const TqvCustomEditDefaultValuesProvider* const provider = owner_.DefaultValuesProvider();
    return provider && !is_horz_assigned_ ? provider->DefaultAlignment() : horz_;
}

void TqvEditAlignment::SetHorz(Alignment value) {
    if (is_horz_assigned_ && horz_ == value)
        return;
    horz_ = value;
    is_horz_assigned_ = true;
    owner_.Changed();
}

void TqvEditAlignment::SetVert(TqvEditVertAlignment value) {
    if (std::exchange(vert_, value) != value)
        owner_.Changed();
}

void TqvEditAlignment::RevertState() {
    is_horz_assigned_ = false;
    owner_.Changed();
}

}  // namespace kwv
