// What reaches the window of a container. Of the keys nothing stays here while there is an inner control.
#include "library/foundation/containers/container.h"
#include "platform/windows/desk.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

namespace {

constexpr int KeyMessages[] = {WM_KEYDOWN, WM_KEYUP, WM_CHAR, CN_KEYDOWN, CN_KEYUP, CN_CHAR};

}  // namespace

// Where dragging begins by itself, a press is nothing else.
void TqvContainer::PressToDrag(TMessage&) { BeginDrag(false); }

void TqvContainer::Dispatch(TMessage& message) {
    const bool is_between_us = inner_control_ && message.Control == inner_control_.Get();
    if (inner_control_ && std::ranges::find(KeyMessages, message.Msg) != std::end(KeyMessages)) {
        inner_control_->Perform(message);
        return;
    }
    if (!is_between_us || (message.Msg != WM_SETFOCUS && message.Msg != WM_KILLFOCUS))
        TqvControl::Dispatch(message);
    if (message.Msg == WM_SETFOCUS && TqvControl::Focused())
        FocusInnerControl();
    if (!styles_)
        return;
    // What it no longer takes from its parent comes from its styles.
    if (message.Msg == CM_PARENTCOLORCHANGED && !ParentColor() && Color() != Style().GetEffectiveColor())
        StyleChanged(Style());
    if (message.Msg == CM_PARENTFONTCHANGED && !ParentFont())
        Style().RefreshFont();
}

void TqvContainer::SetDragMode(kwv::DragMode value) {
    TqvControl::SetDragMode(value);
    if (inner_control_)
        inner_control_->SetDragMode(value);
}

void TqvContainer::SetDragKind(kwv::DragKind value) {
    TqvControl::SetDragKind(value);
    if (inner_control_)
        inner_control_->SetDragKind(value);
}

void TqvContainer::CursorChanged() {
    if (inner_control_)
        inner_control_->SetCursor(Cursor());
}

// The frame isn't part of what the inner control shows its cursor for.
TCursor TqvContainer::GetCurrentCursor(TPoint at) const {
    return inner_control_ && !view_info_->ClientRect.Contains(at) ? crArrow : TqvControl::GetCurrentCursor(at);
}

void TqvContainer::DoContextPopup(TPoint at, bool& handled) {
    constexpr TPoint ByKey{-1, -1};
    if (at == ByKey || CanShowContextPopupAt(at))
        TqvControl::DoContextPopup(at, handled);
    else
        handled = true;
}

// The bars of an inner list stand on the container too.
void TqvContainer::EnabledChanged() {
    const bool is_enabled = IsEnabledInEffect(*this);
    const std::vector<WeakLink<TControl>> children(Controls().begin(), Controls().end());
    for (const auto& child : children)
        if (auto* const bar = dynamic_cast<TqvScrollBar*>(child.Get()))
            bar->SetEnabled(is_enabled);
    if (is_enabled)
        UpdateScrollBars();
    UpdateStateFromCursor();
}

}  // namespace kwv
