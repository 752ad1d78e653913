// The focus that a press, or an accelerator, brings to a control before the control acts.
#pragma once

#include "platform/windows/form.h"

namespace kwv {

// Raises when the control doesn't get the focus: whoever has it refuses to be left, or a handler sends it elsewhere.
// So the press or the key does nothing more.
inline void FocusToAct(TWinControl& control) {
    if (!control.CanFocus())
        return;
    control.SetFocus();
    const TCustomForm* const form = GetParentForm(&control);
    if (form && form->ActiveControl() != &control)
        throw EAbort();
}

}  // namespace kwv
