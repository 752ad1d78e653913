// A control that is taken from its parent for a while, and then put back as it was.
#pragma once

#include "platform/windows/form.h"

namespace kwv {

class BorrowedControl {
public:
    // Remembers how the control stands.
    explicit BorrowedControl(TControl& control);

    // Null once it is gone.
    TControl* Control() const { return control_.Get(); }
    // Shows it there: unaligned, and a form without its border.
    void MoveTo(TWinControl& new_parent) const;
    // If its old parent is gone, it is left without one.
    void GiveBack() const;

private:
    WeakLink<TControl> control_;
    WeakLink<TWinControl> parent_;
    std::vector<WeakLink<TControl>> siblings_in_front_;
    TRect bounds_;
    Align align_;
    bool was_visible_;
    int tab_order_ = -1;
    BorderStyle form_border_style_ = BorderStyle::None;
};

}  // namespace kwv
