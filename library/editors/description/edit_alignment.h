// Where an editor's content stands in it.
#pragma once

#include "library/editors/view/edit_kinds.h"
#include "platform/drawing/alignment.h"
#include "platform/objects/persistent.h"

namespace kwv {

class TqvCustomEditProperties;

class TqvEditAlignment : public TPersistent {
public:
    explicit TqvEditAlignment(TqvCustomEditProperties& owner) : owner_(owner) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    void Assign(const TPersistent& source) override;

    // Until it is assigned, that which the data asks for.
    Alignment Horz() const;
    void SetHorz(Alignment value);
    bool IsHorzAssigned() const { return is_horz_assigned_; }
    TqvEditVertAlignment Vert() const { return vert_; }
    void SetVert(TqvEditVertAlignment value);

    // Leaves Horz unassigned again.
    void RevertState();

private:
    TqvCustomEditProperties& owner_;
    Alignment horz_ = Alignment::Left;
    bool is_horz_assigned_ = false;
    TqvEditVertAlignment vert_ = TqvEditVertAlignment::Top;
};

}  // namespace kwv
