// A control inside a container. The container hears of all that happens to it, with points in its own coordinates: of
// keys and characters first, so that it can take them; of the mouse, clicks, drags and the focus afterwards. Without a
// container it is a plain control.
#pragma once

#include "library/foundation/containers/container.h"
#include "platform/base/scope.h"

namespace kwv {

template <class Base>
class TqvInnerControl : public Base, public IqvContainerInnerControl {
public:
    using Base::Base;
    using Base::Control;

    TWinControl& Control() override { return *this; }
    TqvContainer* Container() const override { return container_.Get(); }
    void SetContainer(TqvContainer* value) { container_ = value; }

protected:
    void WndProc(TMessage& message) override;
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;

    bool NeedsKey(int key, ShiftState shift) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyUp(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    virtual bool IsForContainerOnly(QChar) const { return false; }  // this character, if the container leaves it
    // Whether Tab is a character here, as in a memo with WantTabs, rather than a key that moves the focus.
    virtual bool TypesTabs() const { return false; }

    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void DoClick() override;
    void DblClick() override;

    // The container's scroll bars lie over its strips.
    void StripsChanged() override {
        Tell([](TqvContainer& container) { container.UpdateScrollBars(); });
    }

    // It is the container that is dragged.
    void PressToDrag(TMessage& press) override { container_ ? container_->BeginDrag(false) : Base::PressToDrag(press); }
    void DragOver(TPersistent& source, TPoint place, DragState state, bool& accept) override;
    void DragDrop(TPersistent& source, TPoint place) override;
    TControl* DropTarget() override { return container_ ? container_->DropTarget() : Base::DropTarget(); }

private:
    // False: the control was released, and the input ends here.
    template <class Call>
    bool Tell(Call call) {
        if (container_)
            call(*container_);
        return !this->IsReleased();
    }
    template <class Call>
    void TellAt(TPoint at, Call call) {
        Tell([&](TqvContainer& container) { call(container, container.ScreenToClient(this->ClientToScreen(at))); });
    }

    WeakLink<TqvContainer> container_;
};

// --- messages

template <class Base>
void TqvInnerControl<Base>::WndProc(TMessage& message) {
    bool is_used = false;
    if (!Tell([&](TqvContainer& container) { is_used = container.HandleInnerControlMenuKey(message); }) || is_used)
        return;
    Base::WndProc(message);
}

// Between the container and its inner control the focus doesn't change hands.
template <class Base>
void TqvInnerControl<Base>::Dispatch(TMessage& message) {
    const bool focus_moves =
        (message.Msg == WM_SETFOCUS || message.Msg == WM_KILLFOCUS) && message.Control != Container();
    Base::Dispatch(message);
    if (focus_moves)
        Tell([](TqvContainer& container) { container.FocusChanged(); });
}

template <class Base>
void TqvInnerControl<Base>::DefaultHandler(TMessage& message) {
    bool is_used = false;
    if (Tell([&](TqvContainer& container) { is_used = container.InnerControlDefaultHandler(message); }) && !is_used)
        Base::DefaultHandler(message);
}

// --- keys. The character of Tab belongs to its key, which has moved the focus.

template <class Base>
bool TqvInnerControl<Base>::NeedsKey(int key, ShiftState shift) {
    return (container_ && container_->NeedsKey(key, shift)) || Base::NeedsKey(key, shift);
}

template <class Base>
void TqvInnerControl<Base>::KeyDown(int& key, ShiftState shift) {
    if (Tell([&](TqvContainer& container) { container.KeyDown(key, shift); }) && key != 0)
        Base::KeyDown(key, shift);
}

template <class Base>
void TqvInnerControl<Base>::KeyUp(int& key, ShiftState shift) {
    if (key == VK_TAB && !TypesTabs())
        key = 0;
    else if (Tell([&](TqvContainer& container) { container.KeyUp(key, shift); }) && key != 0)
        Base::KeyUp(key, shift);
}

template <class Base>
void TqvInnerControl<Base>::KeyPress(QChar& key) {
    if (key == u'\t' && !TypesTabs())
        key = {};
    if (key.isNull() || !Tell([&](TqvContainer& container) { container.KeyPress(key); }))
        return;
    if (IsForContainerOnly(key))
        key = {};
    if (!key.isNull())
        Base::KeyPress(key);
}

// --- mouse

template <class Base>
void TqvInnerControl<Base>::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    Base::MouseDown(button, shift, x, y);
    TellAt({x, y}, [&](TqvContainer& container, TPoint at) {
        const InScope pressed(container.is_inner_control_pressed_, true);
        container.MouseDown(button, shift, at.X, at.Y);
    });
}

template <class Base>
void TqvInnerControl<Base>::MouseMove(ShiftState shift, int x, int y) {
    Base::MouseMove(shift, x, y);
    TellAt({x, y}, [&](TqvContainer& container, TPoint at) { container.MouseMove(shift, at.X, at.Y); });
}

template <class Base>
void TqvInnerControl<Base>::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    Base::MouseUp(button, shift, x, y);
    TellAt({x, y}, [&](TqvContainer& container, TPoint at) { container.MouseUp(button, shift, at.X, at.Y); });
}

template <class Base>
bool TqvInnerControl<Base>::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    bool is_used = false;
    if (!Tell([&](TqvContainer& container) { is_used = container.DoMouseWheel(shift, delta, screen); }))
        return true;
    return is_used || Base::DoMouseWheel(shift, delta, screen);
}

template <class Base>
void TqvInnerControl<Base>::DoClick() {
    Base::DoClick();
    Tell([](TqvContainer& container) { container.Click(); });
}

template <class Base>
void TqvInnerControl<Base>::DblClick() {
    Base::DblClick();
    Tell([](TqvContainer& container) { container.DblClick(); });
}

// --- something is dragged over it

template <class Base>
void TqvInnerControl<Base>::DragOver(TPersistent& source, TPoint place, DragState state, bool& accept) {
    Base::DragOver(source, place, state, accept);
    TellAt(place, [&](TqvContainer& container, TPoint at) { container.DragOver(source, at, state, accept); });
}

template <class Base>
void TqvInnerControl<Base>::DragDrop(TPersistent& source, TPoint place) {
    Base::DragDrop(source, place);
    TellAt(place, [&](TqvContainer& container, TPoint at) { container.DragDrop(source, at); });
}

}  // namespace kwv
