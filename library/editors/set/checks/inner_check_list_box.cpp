#include "library/editors/set/checks/inner_check_list_box.h"

#include "library/editors/set/checks/check_list_box.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

constexpr TPoint Nowhere{-1, -1};

}  // namespace

// In an update of the items it may have more rows than there are items.
TqvCustomInnerCheckListBox::TqvCustomInnerCheckListBox(TComponent* owner)
    : TqvCustomInnerListBox(owner), list_(dynamic_cast<TqvCustomCheckListBox&>(*owner)) {
    SetListStyle(ListStyle::VirtualOwnerDraw);
    OnData = [this](TListBox&, int index, QString& text) {
        if (list_.HasItem(index))
            text = list_.Items()[index].Text();
    };
    OnDataObject = [this](TListBox&, int index, TPersistent*& object) {
        if (list_.HasItem(index))
            object = list_.Items()[index].ItemObject;
    };
    OnDataFind = [this](TListBox&, const QString& beginning, int& found) {
        for (int index = 0; index < Count() && found < 0; ++index)
            if (ItemText(index).startsWith(beginning, Qt::CaseInsensitive))
                found = index;
    };
}

bool TqvCustomInnerCheckListBox::ExecuteAction(TAction& action) {
    return TqvCustomInnerListBox::ExecuteAction(action) || list_.DataBinding().ExecuteAction(action);
}

bool TqvCustomInnerCheckListBox::UpdateAction(TAction& action) {
    return TqvCustomInnerListBox::UpdateAction(action) || list_.DataBinding().UpdateAction(action);
}

// --- Rows

void TqvCustomInnerCheckListBox::SetRowCount(int count) {
    const int top = TopIndex(), current = current_item_ ? current_item_->Index() : ItemIndex();
    held_check_ = hot_check_ = pressed_check_ = -1;
    SetCount(count);
    SetItemIndex(current);
    SetTopIndex(top);
}

void TqvCustomInnerCheckListBox::SetItemIndex(int value) {
    TqvCustomInnerListBox::SetItemIndex(value);
    current_item_ = list_.HasItem(ItemIndex()) ? &list_.Items()[ItemIndex()] : nullptr;
}

void TqvCustomInnerCheckListBox::PaintItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    if (!list_.HasItem(index))
        return TqvCustomInnerListBox::PaintItem(canvas, -1, rect, state);
    const SavedState saved(canvas);
    list_.DrawItem(canvas, index, rect, state);
}

// --- Checks

TRect TqvCustomInnerCheckListBox::GetCheckRect(int index) const {
    return list_.RowLayout().PartsOf(ItemRect(index)).Check;
}

int TqvCustomInnerCheckListBox::CheckAtPos(TPoint at) const {
    const int index = ItemAtPos(at, true);
    return index >= 0 && GetCheckRect(index).Contains(at) ? index : -1;
}

TqvButtonState TqvCustomInnerCheckListBox::CheckButtonState(int index) const {
    if (index == pressed_check_)
        return TqvButtonState::Pressed;
    return index == hot_check_ ? TqvButtonState::Hot : TqvButtonState::Normal;
}

void TqvCustomInnerCheckListBox::ToggleItemState(int index) {
    const auto can_toggle = [&] {
        return list_.ShowChecks() && list_.HasItem(index) && list_.Items()[index].Enabled();
    };
    if (!can_toggle() || !list_.DataBinding().TryModify() || !can_toggle())  // The binding may have changed the items.
        return;
    TqvCheckListBoxItem& item = list_.Items()[index];
    const TqvCheckBoxState before = item.State();
    const TqvCheckBoxState next = NextCheckState(before, list_.AllowGrayed && list_.CanStoreGrayed());
    item.SetState(next);
    DoClickCheck(index, before, next);
}

void TqvCustomInnerCheckListBox::DoClickCheck(int index, TqvCheckBoxState previous_state, TqvCheckBoxState new_state) {
    list_.OnClickCheck(list_, index, previous_state, new_state);
}

void TqvCustomInnerCheckListBox::KeyPress(QChar& key) {
    if (key == u' ' && list_.ShowChecks()) {
        if (ItemIndex() < 0)
            SetItemIndex(FocusedIndex());
        ToggleItemState(ItemIndex());
    }
    TqvCustomInnerListBox::KeyPress(key);
}

// --- The mouse

void TqvCustomInnerCheckListBox::Dispatch(TMessage& message) {
    const int msg = message.Msg;
    if (msg == WM_LBUTTONDOWN || msg == WM_LBUTTONDBLCLK)
        return HandlePress(message);
    TqvCustomInnerListBox::Dispatch(message);
    if (msg == WM_CANCELMODE)
        held_check_ = -1;
    if (msg == WM_CANCELMODE || msg == CM_MOUSELEAVE)
        FollowMouse(Nowhere, {});
    else if (msg == WM_HSCROLL || msg == WM_VSCROLL || msg == WM_MOUSEWHEEL)
        FollowMouse(ScreenToClient(Desk::Get().Pointer()), Desk::Get().Shift());
}

// A press that may change nothing still brings the focus, and is still reported.
void TqvCustomInnerCheckListBox::HandlePress(TMessage& message) {
    press_ = {};
    if (!list_.DataBinding().TryModify()) {
        SetFocus();
        return MouseDown(MouseButton::Left, message.Shift, message.At.X, message.At.Y);
    }
    const int item = ItemAtPos(message.At, true);
    press_ = {item, CheckAtPos(message.At) >= 0, item >= 0 && ItemRect(item).Bottom > ClientRect().Bottom};
    TqvCustomInnerListBox::Dispatch(message);
}

void TqvCustomInnerCheckListBox::PressToDrag(TMessage& press) {
    if (CheckAtPos(press.At) >= 0)
        Dispatch(press);
    else
        TqvCustomInnerListBox::PressToDrag(press);
}

// Where the release may not find the check, since the list drags or has scrolled, the press itself toggles.
void TqvCustomInnerCheckListBox::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomInnerListBox::MouseDown(button, shift, x, y);
    if (button != MouseButton::Left || shift.testFlag(Shift::Double) || !press_.IsOnCheck)
        return;
    if (DragMode() == kwv::DragMode::Automatic || press_.IsItemCut)
        return ToggleItemState(press_.Item);
    held_check_ = press_.Item;
    FollowMouse({x, y}, shift);
}

void TqvCustomInnerCheckListBox::MouseMove(ShiftState shift, int x, int y) {
    TqvCustomInnerListBox::MouseMove(shift, x, y);
    if (!shift.testFlag(Shift::Left))
        held_check_ = -1;
    FollowMouse({x, y}, shift);
}

void TqvCustomInnerCheckListBox::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    const int released = button == MouseButton::Left ? std::exchange(held_check_, -1) : -1;
    FollowMouse({x, y}, shift);
    TqvCustomInnerListBox::MouseUp(button, shift, x, y);
    if (released >= 0 && released == CheckAtPos({x, y}))
        ToggleItemState(released);
}

void TqvCustomInnerCheckListBox::DoClick() {
    if (list_.ShowChecks() || list_.DataBinding().TryModify())
        TqvCustomInnerListBox::DoClick();
}

void TqvCustomInnerCheckListBox::DblClick() {
    TqvCustomInnerListBox::DblClick();
    if (press_.IsOnCheck || list_.AllowDblClickToggle)
        ToggleItemState(press_.Item);
}

void TqvCustomInnerCheckListBox::FollowMouse(TPoint at, ShiftState shift) {
    const int check = CheckAtPos(at);
    MoveHighlight(pressed_check_, check == held_check_ ? check : -1);
    MoveHighlight(hot_check_, shift & AnyButton ? -1 : check);
}

void TqvCustomInnerCheckListBox::MoveHighlight(int& highlighted, int index) {
    const int before = std::exchange(highlighted, index);
    if (before == index)
        return;
    for (const int changed : {before, index})
        if (changed >= 0)
            InvalidateRect(GetCheckRect(changed));
}

}  // namespace kwv
