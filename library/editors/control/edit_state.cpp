#include "library/editors/control/edit_state.h"

#include "library/editors/control/custom_edit.h"

namespace kwv {

TqvCustomEditData::TqvCustomEditData(TqvCustomEdit& edit) : edit_(edit) {}

void TqvCustomEditData::Clear() {
    is_cleared_ = true;
    if (edit_)
        edit_->CheckClearedEditData();
}

TqvEditChangeEventsCatcher::Lock::Lock(TqvEditChangeEventsCatcher& catcher, Pending pending)
    : catcher_(catcher), pending_(pending) {
    if (catcher_.locks_++ == 0)
        catcher_.is_change_pending_ = catcher_.is_value_change_pending_ = catcher_.is_click_pending_ = false;
}

TqvEditChangeEventsCatcher::Lock::~Lock() noexcept(false) {
    if (--catcher_.locks_ > 0 || pending_ == Pending::Drop)
        return;
    // While one exception is on its way, a second one from a handler would end the program.
    if (std::uncaught_exceptions() > exceptions_before_)
        Guarded([this] { catcher_.FirePending(); });
    else
        catcher_.FirePending();
}

// The first handler may lock again, which clears the flags.
void TqvEditChangeEventsCatcher::FirePending() {
    const bool has_value_changed = is_value_change_pending_, is_clicked = is_click_pending_;
    if (is_change_pending_ && edit_.IsLive())
        edit_.FireOnChange();
    if (has_value_changed && edit_.IsLive())
        edit_.FireOnEditValueChanged();
    if (is_clicked && edit_.IsLive())
        edit_.Click();
}

}  // namespace kwv
