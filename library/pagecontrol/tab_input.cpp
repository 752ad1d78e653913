#include "library/pagecontrol/tab_input.h"

#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

namespace kwv {
namespace {

// How a key moves among the tabs of a row that isn't reversed.
struct KeyMove {
    enum class Kind { Step, FromTheEnd, Round };

    int Key;
    int Step;
    Kind How = Kind::Step;
};

constexpr KeyMove KeyMoves[] = {
    {VK_LEFT, -1},
    {VK_UP, -1},
    {VK_RIGHT, 1},
    {VK_DOWN, 1},
    {VK_HOME, 1, KeyMove::Kind::FromTheEnd},
    {VK_END, -1, KeyMove::Kind::FromTheEnd},
    {VK_TAB, 1, KeyMove::Kind::Round},  // with Ctrl; Shift turns it round
};

std::optional<KeyMove> MoveOfKey(int key, ShiftState shift) {
    const auto* const found = std::ranges::find(KeyMoves, key, &KeyMove::Key);
    if (found == std::end(KeyMoves) || (key == VK_TAB && !shift.testFlag(Shift::Ctrl)))
        return std::nullopt;
    KeyMove move = *found;
    if (key == VK_TAB && shift.testFlag(Shift::Shift))
        move.Step = -move.Step;
    return move;
}

// The first enabled tab on the way from a visible index, or from one end when that is −1.
TqvTab* TabReachedBy(KeyMove move, int from, const TqvTabs& tabs) {
    const int count = tabs.VisibleTabCount();
    if (from < 0 || move.How == KeyMove::Kind::FromTheEnd)
        from = move.Step > 0 ? -1 : count;
    for (int steps = 1; steps <= count; ++steps) {
        int index = from + steps * move.Step;
        if (move.How == KeyMove::Kind::Round)
            index = (index + count) % count;
        if (index < 0 || index >= count)
            break;
        if (TqvTab& tab = tabs.GetVisibleTab(index); tab.IsEnabledInEffect())
            return &tab;
    }
    return nullptr;
}

// Whether the pointer is over it, and it would hear of a move.
bool HasPointer(const TWinControl& control) {
    const Desk& desk = Desk::Get();
    return (!desk.Capture() || desk.Capture() == &control) && desk.WindowAt(desk.Pointer()) == &control;
}

}  // namespace

bool TabInput::IsListening() const { return !control_.HideTabs() && !is_go_dialog_showing_ && !control_.IsReleased(); }
bool TabInput::HasPressableTabs() const { return control_.TabPainter().PainterClass().HasPressableTabs; }

std::optional<TqvPCNavigatorButton> TabInput::ButtonAt(TPoint at) const {
    return control_.TabPainter().GetNavigatorButtonAt(at);
}

TqvTab* TabInput::EnabledTabAt(TPoint at) const {
    const int index = control_.VisibleIndexOfTabAt(at.X, at.Y);
    return index >= 0 && control_.VisibleTab(index).IsEnabledInEffect() ? &control_.VisibleTab(index) : nullptr;
}

void TabInput::Mark(WeakLink<TqvTab>& mark, TqvTab* tab, TabChange change) {
    if (mark == tab)
        return;
    for (const TqvTab* const changed : {std::exchange(mark, tab).Get(), tab})
        if (changed)
            control_.TabChanged(*changed, change);
}

// --- the mouse

void TabInput::TrackPointer() {
    if (!control_.HandleAllocated() || control_.Is(ComponentState::Destroying) || is_go_dialog_showing_)
        return;
    const Desk& desk = Desk::Get();
    const bool tracks = (control_.HotTrack() || control_.TabPainter().AlwaysHotTrack()) && control_.Enabled() &&
                        IsListening() && HasPointer(control_);
    const TPoint at = control_.ScreenToClient(desk.Pointer());
    const bool is_down = desk.Shift().testFlag(Shift::Left);
    const std::optional<TqvPCNavigatorButton> button = tracks && !is_down ? ButtonAt(at) : std::nullopt;
    navigator_.SetHot(button);
    Mark(hot_, tracks && !button && !(is_down && HasPressableTabs()) ? EnabledTabAt(at) : nullptr, TabChange::Hot);
}

void TabInput::LayoutChanged() {
    navigator_.LayoutChanged();
    TrackPointer();
}

void TabInput::Press(MouseButton button, TPoint at, ShiftState shift) {
    const bool ignores_go = std::exchange(ignores_next_go_click_, false);
    if (!IsListening() || button != MouseButton::Left)
        return;
    TrackPointer();
    if (const std::optional<TqvPCNavigatorButton> navigator_button = ButtonAt(at)) {
        if (!ignores_go || navigator_button != TqvPCNavigatorButton::GoDialog)
            navigator_.Press(*navigator_button);
        return;
    }
    TqvTab* const tab = EnabledTabAt(at);
    mouse_down_ = tab;
    if (HasPressableTabs())
        Mark(pressed_, tab, TabChange::Pressed);
    else if (tab)
        SelectTabByUser(*tab, shift);
}

// What the pointer leaves while it is pressed comes up, and stays up.
void TabInput::Move(TPoint at) {
    if (!IsListening())
        return;
    if (navigator_.Pressed() && navigator_.Pressed() != ButtonAt(at))
        navigator_.LetGo();
    if (pressed_ && pressed_ != EnabledTabAt(at))
        Mark(pressed_, nullptr, TabChange::Pressed);
    TrackPointer();
}

void TabInput::Release(MouseButton button, TPoint at, ShiftState shift) {
    if (button != MouseButton::Left)
        return;
    if (!IsListening())
        return CancelPress();
    const std::optional<TqvPCNavigatorButton> below = ButtonAt(at);
    const std::optional<TqvPCNavigatorButton> clicked = below == navigator_.Pressed() ? below : std::nullopt;
    if (clicked == TqvPCNavigatorButton::GoDialog)
        return RunGoDialog();
    navigator_.LetGo();
    ReleaseTab(below ? nullptr : EnabledTabAt(at), shift);
    if (clicked == TqvPCNavigatorButton::Close)
        CloseTab();
}

void TabInput::CancelPress() {
    if (is_go_dialog_showing_)
        return;
    navigator_.LetGo();
    ReleaseTab(nullptr, {});
}

void TabInput::ReleaseTab(TqvTab* tab, ShiftState shift) {
    const bool was_pressed = tab && pressed_ == tab;
    const WeakLink<TqvTab> clicked(std::exchange(mouse_down_, {}) == tab ? tab : nullptr);
    Mark(pressed_, nullptr, TabChange::Pressed);
    if (was_pressed)
        SelectTabByUser(*tab, shift);
    TrackPointer();
    if (VisibleIndexOf(clicked) >= 0 && !control_.IsReleased())
        control_.DoTabClick(clicked->VisibleIndex(), shift);
}

void TabInput::SelectTabByUser(TqvTab& tab, ShiftState shift) {
    const bool toggles = shift.testFlag(Shift::Ctrl) && control_.MultiSelect &&
                         control_.TabPainter().PainterClass().AllowsMultiSelection;
    if (!toggles)
        control_.SetTabIndex(tab.Index());
    else if (tab.IsMain())
        control_.SetTabIndex(-1);
    else
        tab.SetSelected(!tab.Selected());
}

// The button stays down while its menu is open. The press that closes the menu is handed on to the control afterwards:
// if it hits the go button, it must not open the menu again.
void TabInput::RunGoDialog() {
    const AtScopeEnd closed([this] {
        is_go_dialog_showing_ = false;
        ignores_next_go_click_ =
            Desk::Get().IsPending(control_, WM_LBUTTONDOWN) || Desk::Get().IsPending(control_, WM_LBUTTONDBLCLK);
        CancelPress();
    });
    is_go_dialog_showing_ = true;
    control_.ShowGoDialog();
}

// A handler that has closed the tab itself must not cost the next one its life, nor one that became active while it was
// asking.
void TabInput::CloseTab() {
    const int index = control_.TabIndex();
    if (index < 0 || index >= control_.Tabs().Count())
        return;
    const WeakLink<TqvTab> tab(control_.Tabs()[index]);
    if (!control_.CanCloseTab() || !tab || tab->Index() < 0 || control_.IsReleased())
        return;
    control_.SetTabIndex(tab->Index());
    if (tab && control_.TabIndex() == tab->Index())
        control_.CloseActiveTab();
}

bool TabInput::Wheel(int delta, TPoint at) {
    const TabRange shown = control_.GetShownRange();
    if (!IsListening() || control_.MultiLine() || shown.IsEmpty())
        return false;
    const TRect first = control_.VisibleTab(shown.First).GetAdjustedRect();
    const bool is_in_row = control_.Orientation().AreRowsVertical() ? first.Contains({at.X, first.Top})
                                                                    : first.Contains({first.Left, at.Y});
    if (is_in_row)
        navigator_.ScrollTabs(delta < 0 ? TqvPCNavigatorButton::BottomRight : TqvPCNavigatorButton::TopLeft);
    return is_in_row;
}

// --- the keys

bool TabInput::Key(int key, ShiftState shift) {
    const bool is_for_menus = shift.testFlag(Shift::Alt) && !shift.testFlag(Shift::Ctrl);
    if (!IsListening() || control_.VisibleTabCount() == 0 || is_for_menus)
        return false;
    if ((key == VK_RETURN || key == VK_SPACE) && FocusedTab() >= 0) {
        control_.SetTabIndex(focused_->Index());
        return true;
    }

    std::optional<KeyMove> move = MoveOfKey(key, shift);
    if (!move)
        return false;
    if (control_.Orientation().IsRowReversed())
        move->Step = -move->Step;
    TqvTab* const tab = TabReachedBy(*move, FocusedTab() >= 0 ? FocusedTab() : control_.MainTab(), control_.Tabs());
    if (tab && HasPressableTabs() && key != VK_TAB) {
        Mark(focused_, tab, TabChange::FocusedTab);
        control_.ScrollTabIntoView(tab->VisibleIndex());
    } else if (tab) {
        control_.SetTabIndex(tab->Index());
    }
    return true;
}

}  // namespace kwv
