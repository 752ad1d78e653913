// Dragging from one control to another inside the program, with a cursor and a picture at the pointer.
//
// The control where it begins may supply an object that says what is dragged; without one it is the control itself.
#pragma once

#include "platform/windows/form.h"

namespace kwv {

class TDragObject : public TPersistent {
public:
    explicit TDragObject(TControl& control) : control_(control) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TControl* Control() const { return control_.Get(); }  // where it began; null when that is gone
    virtual TCursor GetDragCursor(bool accepted, TPoint at);
    virtual QImage DragPicture(TPoint& /*hot_spot*/) { return {}; }
    virtual void Finished(TControl* /*target*/, TPoint /*at*/, bool /*accepted*/) {}

private:
    WeakLink<TControl> control_;
};

// A white sheet on which to draw such a picture. Its window doesn't show yet, so it is as sharp as the sharpest screen.
QImage NewDragPicture(TSize size);

// What CM_DRAG says, in its WParam. The first three are those of DragState.
enum class DragMessage {
    Enter = int(DragState::Enter),
    Move = int(DragState::Move),
    Leave = int(DragState::Leave),
    Drop
};

// One drag from its press to its end. The desk holds it; whoever calls it holds it too, because handlers may end it.
class DragOperation {
public:
    DragOperation(TControl& source, int threshold);
    ~DragOperation();

    // Else the pointer has not yet moved far enough, or the source is still being asked.
    bool IsRunning() const { return object_ != nullptr; }
    ShiftState Buttons() const { return buttons_; }  // held when it began: it lasts until they are released
    bool IsSource(const TControl& control) const { return source_ == &control; }
    TDragObject* Object() const { return object_.get(); }
    void Start();
    void Move();
    bool Key(int key, bool down);  // true: it was for the drag
    void End(bool drop);
    // The button went up in a window that isn't ours, such as a message box. So nothing was dropped here.
    void MissRelease(ShiftState button);

private:
    TControl* Below() const;
    void ChangeTarget(TControl* below);
    void Tell(DragMessage what);
    void ShowPicture();

    WeakLink<TControl> source_;
    WeakLink<TControl> target_;
    TPoint begin_;
    ShiftState buttons_;
    int threshold_;
    bool started_ = false;
    bool over_ = false;
    bool accepted_ = false;
    bool is_supplied_ = false;
    std::unique_ptr<TDragObject> object_;
    Owned<TCustomForm> picture_;
    TPoint hot_spot_;
    TCursor cursor_before_ = crDefault;
};

}  // namespace kwv
