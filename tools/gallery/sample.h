// A place to draw in, whose edges show.
#pragma once

#include "platform/base/event.h"
#include "platform/windows/win_control.h"

namespace kwv {

class TSample : public TCustomControl {
public:
    using TCustomControl::TCustomControl;
    Event<TCanvas&, const TRect&> OnDraw;

protected:
    void Paint(TCanvas& canvas) override {
        canvas.Brush.Color = clBtnShadow;
        canvas.FrameRect(ClientRect());
        OnDraw(canvas, ClientRect().Inflated(-1, -1));
    }
};

}  // namespace kwv
