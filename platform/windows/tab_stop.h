// For controls that are one choice together, such as radio buttons. Tab stops at one of them.
#pragma once

namespace kwv {

class OneOfSeveral {
public:
    virtual ~OneOfSeveral() = default;
    // Asked in place of the control's TabStop.
    virtual bool IsStopOfAll() const = 0;
    // Called in place of SetFocus, which chooses the control: Tab only passes by.
    virtual void StopHere() = 0;
};

}  // namespace kwv
