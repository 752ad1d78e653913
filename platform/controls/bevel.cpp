#include "platform/controls/bevel.h"

#include "platform/controls/published.h"

namespace kwv {

const ClassInfo& TBevel::Info() {
    static const ClassInfo info = DescribeControl<TBevel>("TBevel", TControl::Info());
    return info;
}

TBevel::TBevel(TComponent* owner) : TControl(owner) { SetBounds(0, 0, 50, 4); }

void TBevel::PaintIn(TCanvas& canvas) {
    canvas.FillRect({0, 0, Width(), 1}, clBtnShadow);
    canvas.FillRect({0, 1, Width(), 2}, clBtnHighlight);
}

}  // namespace kwv
