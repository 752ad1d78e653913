// A canvas for layouts that are made while nothing is being painted.
#pragma once

#include "platform/drawing/canvas.h"

namespace kwv {

// It measures as every other canvas does. What is drawn on it is lost.
class MeasuringCanvas {
public:
    operator TCanvas&() { return canvas_; }

private:
    QImage pixel_{1, 1, QImage::Format_RGB32};
    TCanvas canvas_{pixel_};
};

}  // namespace kwv
