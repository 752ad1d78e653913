// Pictures in another size, smoothly: each new pixel is a weighted sum of the old ones around it.
#pragma once

#include "platform/drawing/geometry.h"

#include <QImage>

QImage StretchLanczos3(const QImage& picture, TSize size);
