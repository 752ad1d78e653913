// The edit whose handlers are just being told what somebody types there. A table beside it asks, when one of them
// begins to edit the focused record: a button or a timer may do the same, and nobody is typing then.
#pragma once

#include "platform/base/scope.h"
#include "platform/windows/win_control.h"

namespace kwv {

// On the stack of an edit around such an event. Null: it was changed by code.
class TellsOfTyping {
public:
    explicit TellsOfTyping(const TWinControl* edit) : telling_(edit_, edit) {}
    // Null at any other time.
    static const TWinControl* Edit() { return edit_.Get(); }

private:
    static inline WeakLink<const TWinControl> edit_;
    const InScope<WeakLink<const TWinControl>> telling_;
};

}  // namespace kwv
