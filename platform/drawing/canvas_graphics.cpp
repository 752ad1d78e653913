// Pictures that draw themselves.
#include "platform/drawing/graphic.h"

namespace kwv {

void TCanvas::Draw(int x, int y, const TGraphic& graphic) {
    StretchDraw(RectFromBounds(x, y, graphic.Width(), graphic.Height()), graphic);
}

void TCanvas::StretchDraw(const TRect& rect, const TGraphic& graphic) { graphic.Draw(*this, rect); }

}  // namespace kwv
