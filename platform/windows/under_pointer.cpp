#include "platform/windows/under_pointer.h"

#include "platform/windows/desk.h"

namespace kwv {

// Who is asked last goes through all windows, so most controls are told apart by their own place.
bool IsUnderPointer(const TWinControl& control) {
    const Desk& desk = Desk::Get();
    return control.HitTest(control.ScreenToClient(desk.Pointer())) &&
           control.ContainsControl(desk.WindowAt(desk.Pointer()));
}

}  // namespace kwv
