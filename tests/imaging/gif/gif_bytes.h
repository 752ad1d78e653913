// A GIF from and to the bytes of a file.
#pragma once

#include "imaging/gif/gif_image.h"
#include "platform/base/stream.h"

namespace kwv {

inline void Load(TGIFImage& gif, const QByteArray& bytes) {
    TMemoryStream stream(bytes);
    gif.LoadFromStream(stream);
}

inline QByteArray Save(const TGIFImage& gif) {
    TMemoryStream stream;
    gif.SaveToStream(stream);
    return stream.Bytes();
}

}  // namespace kwv
