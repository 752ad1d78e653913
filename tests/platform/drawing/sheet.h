// A small white image to draw on, and its picture as letters. White is a full stop.
#pragma once

#include "platform/drawing/canvas.h"
#include "tests/support/picture.h"

namespace kwv {

inline QImage Sheet(int width, int height, int scale = 1) {
    QImage sheet(width * scale, height * scale, QImage::Format_RGB32);
    sheet.setDevicePixelRatio(scale);
    sheet.fill(Qt::white);
    return sheet;
}

inline std::string Show(const QImage& picture) {
    return Letters(picture, {{clWhite, '.'},
                             {clBlack, 'K'},
                             {clRed, 'R'},
                             {clBlue, 'B'},
                             {ColorToRGB(clWindowFrame), 'W'},
                             {ColorToRGB(clBtnShadow), 'S'},
                             {ColorToRGB(cl3DDkShadow), 'D'},
                             {ColorToRGB(cl3DLight), 'L'},
                             {ColorToRGB(clBtnFace), 'F'}});
}

}  // namespace kwv
