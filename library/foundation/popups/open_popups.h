// The popups that are open now, the oldest first: each may have been opened from inside an earlier one.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

class TqvCustomPopupWindow;

const std::vector<TqvCustomPopupWindow*>& OpenPopupWindows();
void AddOpenPopupWindow(TqvCustomPopupWindow& popup);  // twice the same is a mistake of the program
void RemoveOpenPopupWindow(TqvCustomPopupWindow& popup);
bool IsPopupWindowShown(const TqvCustomPopupWindow& popup);

// Whether the window lies inside the control: as a child at any depth, or in a popup that was opened from there.
bool IsWindowInsideControl(const TControl* control, const TWinControl* window);
// The same, or it is the control's own window.
bool ControlHasWindow(const TControl* control, const TWinControl* window);

}  // namespace kwv
