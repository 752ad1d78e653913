// A rectangle that is published and stored side by side, and tells when it changes.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "platform/drawing/geometry.h"

namespace kwv {

class TqvRect : public TqvInterfacedPersistent {
public:
    using TqvInterfacedPersistent::TqvInterfacedPersistent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TNotifyEvent OnChange;

    const TRect& Rect() const { return rect_; }
    void SetRect(const TRect& value);

    int Left() const { return rect_.Left; }
    int Top() const { return rect_.Top; }
    int Right() const { return rect_.Right; }
    int Bottom() const { return rect_.Bottom; }
    void SetLeft(int value) { SetRect({value, rect_.Top, rect_.Right, rect_.Bottom}); }
    void SetTop(int value) { SetRect({rect_.Left, value, rect_.Right, rect_.Bottom}); }
    void SetRight(int value) { SetRect({rect_.Left, rect_.Top, value, rect_.Bottom}); }
    void SetBottom(int value) { SetRect({rect_.Left, rect_.Top, rect_.Right, value}); }

protected:
    virtual void AdjustNewRect(TRect&) {}  // a last word before it is stored

private:
    TRect rect_;
};

}  // namespace kwv
