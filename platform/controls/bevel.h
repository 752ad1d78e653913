// An etched line that parts the controls of a form. It has no window.
#pragma once

#include "platform/windows/control.h"

namespace kwv {

class TBevel : public TControl {
public:
    explicit TBevel(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

protected:
    void PaintIn(TCanvas& canvas) override;  // along its upper edge
};

}  // namespace kwv
