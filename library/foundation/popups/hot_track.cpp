#include "library/foundation/popups/hot_track.h"

#include "library/foundation/popups/open_popups.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

bool CanControlHotTrack(const TWinControl& control) {
    const Desk& desk = Desk::Get();
    return desk.ApplicationActive() && control.IsWindowVisible() && desk.WindowAt(desk.Pointer()) == &control &&
           ControlHasWindow(GetParentForm(&control), desk.ActiveForm());
}

}  // namespace kwv
