// The buttons at one end of a single row of tabs: two arrows that scroll it, the go button and the close button. This
// is which of them is hot, pressed or disabled; where they lie is the painter's affair.
#pragma once

#include "library/pagecontrol/tab_types.h"
#include "platform/windows/timer.h"

#include <optional>

namespace kwv {

class TqvCustomTabControl;

class TabNavigator {
public:
    using Button = TqvPCNavigatorButton;

    explicit TabNavigator(TqvCustomTabControl& control);

    TqvPCNavigatorButtonState StateOf(Button button) const;
    std::optional<Button> Pressed() const { return pressed_; }

    // A button that is disabled or pressed doesn't become hot.
    void SetHot(std::optional<Button> button);
    // An arrow scrolls at once, and again and again until it is let go.
    void Press(Button button);
    void LetGo();
    // Scrolls by one tab, if the row can go on in that direction. The arrow needn't be shown.
    void ScrollTabs(Button arrow);
    // Lets go of a button that the new layout hides or disables.
    void LayoutChanged();

private:
    int StepOf(Button arrow) const;
    bool IsEnabled(Button button) const;
    void Mark(std::optional<Button>& mark, std::optional<Button> button);
    void Repeat();

    TqvCustomTabControl& control_;
    std::optional<Button> hot_;
    std::optional<Button> pressed_;
    TTimer timer_;
};

}  // namespace kwv
