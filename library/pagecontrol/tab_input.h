// What mouse and keys do to a tab control. Ordinary tabs become current at the press; tabs that are buttons go down at
// the press, become current at the release, and have a focus of their own for the arrow keys.
//
// Points lie in the control's client area. Any handler on the way may delete tabs, so those that are remembered here
// are weak links.
#pragma once

#include "library/pagecontrol/tab_navigator.h"
#include "library/pagecontrol/tabs.h"
#include "platform/windows/messages.h"

namespace kwv {

class TabInput {
public:
    explicit TabInput(TqvCustomTabControl& control) : control_(control), navigator_(control) {}

    // Visible indexes, or −1.
    int HotTab() const { return VisibleIndexOf(hot_); }
    int PressedTab() const { return VisibleIndexOf(pressed_); }
    int FocusedTab() const { return VisibleIndexOf(focused_); }
    const TabNavigator& Navigator() const { return navigator_; }

    void Press(MouseButton button, TPoint at, ShiftState shift);
    void Move(TPoint at);
    void Release(MouseButton button, TPoint at, ShiftState shift);
    void CancelPress();
    // These two answer whether they have used the input.
    bool Wheel(int delta, TPoint at);
    bool Key(int key, ShiftState shift);

    // Finds the hot tab or button anew.
    void TrackPointer();
    void LayoutChanged();
    void ForgetFocusedTab() { Mark(focused_, nullptr, TabChange::FocusedTab); }

private:
    static int VisibleIndexOf(const WeakLink<TqvTab>& tab) { return tab ? tab->VisibleIndex() : -1; }

    bool IsListening() const;
    bool HasPressableTabs() const;
    std::optional<TqvPCNavigatorButton> ButtonAt(TPoint at) const;
    TqvTab* EnabledTabAt(TPoint at) const;
    void Mark(WeakLink<TqvTab>& mark, TqvTab* tab, TabChange change);
    void ReleaseTab(TqvTab* tab, ShiftState shift);
    void SelectTabByUser(TqvTab& tab, ShiftState shift);
    void RunGoDialog();
    void CloseTab();

    TqvCustomTabControl& control_;
    TabNavigator navigator_;
    WeakLink<TqvTab> hot_;
    WeakLink<TqvTab> pressed_;     // drawn pressed; only tabs that are buttons
    WeakLink<TqvTab> mouse_down_;  // where the left button went down
    WeakLink<TqvTab> focused_;
    bool is_go_dialog_showing_ = false;
    bool ignores_next_go_click_ = false;
};

}  // namespace kwv
