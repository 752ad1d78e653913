// How the ends of tabs are cut, in the styles that cut them.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "library/pagecontrol/tab_types.h"
#include "platform/base/event.h"

namespace kwv {

class TqvTabSlants : public TqvInterfacedPersistent {
public:
    using TqvInterfacedPersistent::TqvInterfacedPersistent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvTabSlantKind Kind() const { return kind_; }
    void SetKind(TqvTabSlantKind value);
    TqvTabSlantPositions Positions() const { return positions_; }
    void SetPositions(TqvTabSlantPositions value);

    TNotifyEvent OnChange;

private:
    TqvTabSlantKind kind_ = TqvTabSlantKind::Slant;
    TqvTabSlantPositions positions_ = TqvTabSlantPosition::Left;
};

}  // namespace kwv
