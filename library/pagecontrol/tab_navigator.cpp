#include "library/pagecontrol/tab_navigator.h"

#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {
namespace {

constexpr int FirstRepeatDelay = 300;  // milliseconds
constexpr int RepeatInterval = 150;

bool IsArrow(TqvPCNavigatorButton button) {
    return button == TqvPCNavigatorButton::TopLeft || button == TqvPCNavigatorButton::BottomRight;
}

}  // namespace

TabNavigator::TabNavigator(TqvCustomTabControl& control) : control_(control), timer_(&control) {
    timer_.Transient = true;
    timer_.SetEnabled(false);
    timer_.SetOnTimer([this](TPersistent&) { Repeat(); });
}

TqvPCNavigatorButtonState TabNavigator::StateOf(Button button) const {
    using enum TqvPCNavigatorButtonState;
    if (!IsEnabled(button))
        return Disabled;
    return pressed_ == button ? Pressed : hot_ == button ? Hot : Normal;
}

int TabNavigator::StepOf(Button arrow) const {
    return (arrow == Button::BottomRight) != control_.Orientation().IsRowReversed() ? 1 : -1;
}

bool TabNavigator::IsEnabled(Button button) const {
    if (!IsArrow(button))
        return button == Button::GoDialog || control_.MainTab() >= 0;
    const TabLayout& layout = control_.Layout();
    if (StepOf(button) < 0)
        return layout.Shown.First > 0;
    return !layout.AllTabsFit && layout.Shown.First < control_.VisibleTabCount() - 1;
}

void TabNavigator::Mark(std::optional<Button>& mark, std::optional<Button> button) {
    if (mark == button)
        return;
    for (const std::optional<Button> changed : {std::exchange(mark, button), button})
        if (changed)
            control_.TabPainter().InvalidateNavigatorButton(*changed);
}

void TabNavigator::SetHot(std::optional<Button> button) {
    Mark(hot_, button && IsEnabled(*button) && button != pressed_ ? button : std::nullopt);
}

void TabNavigator::Press(Button button) {
    if (pressed_ == button || !IsEnabled(button))
        return;
    Mark(pressed_, button);
    if (!IsArrow(button))
        return;
    timer_.SetInterval(FirstRepeatDelay);
    timer_.SetEnabled(true);
    ScrollTabs(button);
}

void TabNavigator::Repeat() {
    timer_.SetInterval(RepeatInterval);
    if (pressed_ && IsArrow(*pressed_))
        ScrollTabs(*pressed_);
}

void TabNavigator::LetGo() {
    timer_.SetEnabled(false);
    Mark(pressed_, std::nullopt);
}

void TabNavigator::ScrollTabs(Button arrow) {
    if (IsEnabled(arrow))
        control_.SetFirstShownTab(control_.FirstShownTab() + StepOf(arrow));
}

void TabNavigator::LayoutChanged() {
    if (pressed_ && !(control_.Layout().NavigatorButtons.testFlag(*pressed_) && IsEnabled(*pressed_)))
        LetGo();
}

}  // namespace kwv
