#include "library/foundation/popups/open_popups.h"

#include "library/foundation/popups/custom_popup_window.h"

namespace kwv {

namespace {

std::vector<TqvCustomPopupWindow*>& Popups() {
    static std::vector<TqvCustomPopupWindow*> popups;
    return popups;
}

bool IsInside(const TControl* inner, const TControl* outer) {
    while (inner && inner != outer)
        inner = inner->Parent();
    return inner;
}

}  // namespace

const std::vector<TqvCustomPopupWindow*>& OpenPopupWindows() { return Popups(); }

void AddOpenPopupWindow(TqvCustomPopupWindow& popup) {
    Q_ASSERT_X(!IsPopupWindowShown(popup), "AddOpenPopupWindow", "The popup is open already");
    Popups().push_back(&popup);
}

void RemoveOpenPopupWindow(TqvCustomPopupWindow& popup) {
    Q_ASSERT_X(IsPopupWindowShown(popup), "RemoveOpenPopupWindow", "The popup isn't open");
    std::erase(Popups(), &popup);
}

bool IsPopupWindowShown(const TqvCustomPopupWindow& popup) { return std::ranges::count(Popups(), &popup) > 0; }

bool IsWindowInsideControl(const TControl* control, const TWinControl* window) {
    return window != control && ControlHasWindow(control, window);
}

// Each popup leads on to the control that opened it, which can only lie in an earlier one.
bool ControlHasWindow(const TControl* control, const TWinControl* window) {
    if (!control)
        return false;
    auto popup = Popups().rbegin();
    while (!IsInside(window, control)) {
        popup = std::find(popup, Popups().rend(), GetParentForm(window));
        if (popup == Popups().rend())
            return false;
        window = (*popup++)->OwnerControl();
    }
    return true;
}

}  // namespace kwv
