// How a person chooses items: with the mouse, with the arrow keys, by their first letter.
#include "platform/controls/list_box.h"
#include "platform/controls/notices.h"
#include "platform/controls/press_focus.h"

namespace kwv {

// Where several can be selected, Ctrl toggles one and Shift extends from the anchor. Without ExtendedSelect each press
// toggles.
void TListBox::Choose(int index, ShiftState shift) {
    if (multi_select_) {
        const bool extends = ExtendedSelect && shift.testFlag(Shift::Shift) && anchor_ >= 0;
        const bool toggles = !ExtendedSelect || shift.testFlag(Shift::Ctrl);
        if (!toggles)
            ClearSelection();
        if (extends) {
            SelectRange(anchor_, index);
        } else {
            SelectRange(index, index, !toggles || !Selected(index));
            anchor_ = index;
        }
    }
    SetItemIndex(index);
}

// --- mouse. Others hear of the choice when the button is let go.

void TListBox::HandleMouse(const TMessage& message) {
    switch (message.Msg) {
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK: {
            FocusToAct(*this);
            const int pressed = ItemAtPos(message.At, true);
            if (pressed < 0)
                return;
            choosing_ = true;
            return Choose(pressed, message.Shift);
        }
        case WM_MOUSEMOVE:
            if (choosing_)
                DragTo(ItemNear(message.At));
            return;
        default:
            if (std::exchange(choosing_, false))
                NotifyParent(*this, LBN_SELCHANGE);
            return;
    }
}

// Above and below the list it scrolls by one item for each move.
int TListBox::ItemNear(TPoint at) const {
    const TRect client = ClientRect();
    const TPoint nearest{std::clamp(at.X, 0, std::max(client.Right - 1, 0)),
                         std::clamp(at.Y, 0, std::max(client.Bottom - 1, 0))};
    const int inside = ItemAtPos(nearest, true);
    const int beyond = at.Y < 0 ? -1 : at.Y >= client.Bottom ? 1 : 0;
    return inside < 0 ? Count() - 1 : std::clamp(inside + beyond, 0, Count() - 1);
}

void TListBox::DragTo(int index) {
    if (index == current_ || index < 0 || (multi_select_ && !ExtendedSelect))
        return;
    Choose(index, Shift::Shift);
}

// --- keys. Each choice is told at once.

// Letters look for an item. What else edits a text is of no use here.
bool TListBox::NeedsKey(int key, ShiftState shift) {
    const bool is_sign = key == VK_SPACE || key >= '0', edits = key == VK_BACK || key == VK_INSERT || key == VK_DELETE;
    const bool finds = Count() > 0 && !shift.testFlag(Shift::Ctrl);
    return !edits && (finds || !is_sign) && TInnerControl::NeedsKey(key, shift);
}

void TListBox::HandleKeyDown(TMessage& message) {
    const int page = std::max(2, Count() - LastTop()) - 1, column = columns_ > 0 ? RowsInColumn() : 0;
    const int from = current_ < 0 ? top_ - 1 : current_;
    int target = from;
    switch (message.WParam) {
        case VK_UP: target -= 1; break;
        case VK_DOWN: target += 1; break;
        case VK_LEFT: target -= column; break;
        case VK_RIGHT: target += column; break;
        case VK_PRIOR: target -= page; break;
        case VK_NEXT: target += page; break;
        case VK_HOME: target = 0; break;
        case VK_END: target = Count() - 1; break;
        case VK_SPACE:  // with Ctrl it has no character, and yet it marks
            if (message.Shift.testFlag(Shift::Ctrl))
                message.Result = Perform(WM_CHAR, u' ');
            return;
        default: return;
    }
    message.Result = 1;
    if (target == from)
        return ScrollByKey(int(message.WParam));
    MoveTo(std::clamp(target, 0, std::max(Count() - 1, 0)), message.Shift);
}

void TListBox::ScrollByKey(int key) {
    if (key == VK_LEFT || key == VK_RIGHT)
        Perform(WM_HSCROLL, key == VK_LEFT ? SB_LINEUP : SB_LINEDOWN);
}

void TListBox::MoveTo(int index, ShiftState shift) {
    if (index == current_ || index >= Count())
        return;
    const bool only_moves = multi_select_ && (!ExtendedSelect || shift.testFlag(Shift::Ctrl));
    if (only_moves)
        return SetItemIndex(index);
    Choose(index, shift);
    NotifyParent(*this, LBN_SELCHANGE);
}

void TListBox::HandleCharacter(TMessage& message) {
    const QChar character(char16_t(message.WParam));
    if (character == u' ' && (multi_select_ || current_ < 0) && Count() > 0) {
        message.Result = 1;
        Choose(FocusedIndex(), Shift::Ctrl);
        return NotifyParent(*this, LBN_SELCHANGE);
    }
    const int found = AutoComplete && character >= u' ' ? FindItem(character, current_) : -1;
    message.Result = found >= 0;
    if (found >= 0)
        MoveTo(found, {});
}

}  // namespace kwv
