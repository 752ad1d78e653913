// Pictures that draw themselves.
#include "platform/drawing/graphic.h"

namespace kwv {

void TCanvas::Draw(int x, int y, const TGraphic& graphic) {
    StretchDraw({x, y, x + graphic.Width(), y + graphic.Height()}, graphic);
}

void TCanvas::StretchDraw(const TRect& rect, const TGraphic& graphic) { graphic.Draw(*this, rect); }

}  // namespace kwv
