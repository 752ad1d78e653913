#include "library/foundation/containers/container_border.h"

#include "library/base/geometry.h"

namespace kwv {

TRect InflateRectAtEdges(const TRect& rect, int width, TqvBorders edges) {
    const auto at = [&](Sides side) { return edges & side ? width : 0; };
    return InflateRectEdges(rect, at(Sides::Left), at(Sides::Top), at(Sides::Right), at(Sides::Bottom));
}

void PaintContainerShadow(TCanvas& canvas, const TRect& frame) {
    const TRect shadow = frame.MovedBy(ContainerShadowWidth, ContainerShadowWidth);
    for (const TRect& strip : {TRect{shadow.Left, frame.Bottom, frame.Right, shadow.Bottom},
                               TRect{frame.Right, shadow.Top, shadow.Right, shadow.Bottom}}) {
        canvas.FillRect(strip, clBtnShadow);
        canvas.ExcludeClip(strip);
    }
}

}  // namespace kwv
