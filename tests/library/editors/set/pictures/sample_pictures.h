// Pictures of one colour, as values and on the clipboard.
#pragma once

#include "platform/values/variant.h"
#include "platform/windows/dialogs.h"

#include <QBuffer>
#include <QImage>
#include <QMimeData>

namespace kwv {

inline QImage PlainImage(int width, int height, QColor color = Qt::red) {
    QImage image(width, height, QImage::Format_RGB32);
    image.fill(color);
    return image;
}

inline QByteArray FileOf(const QImage& image, const char* type = "bmp") {
    QBuffer file;
    image.save(&file, type);
    return file.data();
}

inline Variant BitmapValue(int width, int height) { return Variant::Bytes(FileOf(PlainImage(width, height))); }

inline void PutOnClipboard(const QImage& image) {
    auto data = std::make_unique<QMimeData>();
    data->setImageData(image);
    SetClipboardData(std::move(data));
}

}  // namespace kwv
