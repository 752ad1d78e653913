#include "library/foundation/controls/control_hint.h"

#include "platform/windows/desk.h"

namespace kwv {

bool PrepareControlHint(TControl& control, Owned<THintWindow>& window, TRect& rect, QString& text) {
    const Desk& desk = Desk::Get();
    if (!desk.OnShowHint)
        return true;
    THintInfo info;
    info.HintControl = &control;
    info.HintWindowClass = window ? &window->Class() : nullptr;
    info.HintPos = rect.TopLeft();
    info.HintMaxWidth = desk.WorkArea(rect.TopLeft()).Width();
    info.HintColor = desk.Metrics.HintColor;
    info.CursorPos = control.ScreenToClient(desk.Pointer());
    info.CursorRect = control.ClientRect();
    info.HideTimeout = desk.Metrics.HintHidePause;
    info.HintStr = text;
    const WeakLink<TControl> alive(control);
    bool can_show = true;
    desk.OnShowHint(info.HintStr, can_show, info);
    if (!alive || !can_show || info.HintStr.isEmpty())
        return false;
    text = info.HintStr;
    rect = FitHintWindow(window, info);
    return true;
}

}  // namespace kwv
